using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.LocationObjects;
using Emberhold.Game.Model.Properties;

namespace Emberhold.Game.Model.Items;

/// <summary>
/// An item in the air. Whatever it touches, and whoever waits for it to burst, knows it as an object of the location; its
/// "position" is written by whoever lets it fly. It is never saved.
/// </summary>
public sealed class ThrowableItem : Entity, ILocationObject
{
    public ThrowableItem(string itemId, EntityContext context)
        : base(itemId, context) => AddProperty("position", new Vector3Property(default));

    public string UId { get; set; } = "";

    public string LocationObjectId => Id;

    public LocationObjectEvents Events { get; } = new();

    public T GetProperty<T>(string key)
        where T : class, IModel => Get<T>(key);

    public override void Serialize(ISerializeWriter writer) { }
}
