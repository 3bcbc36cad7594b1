using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Combat.Throwing;

/// <summary>
/// A thrown item, exposed as a location object to collision and explosion handlers. The code that simulates its flight
/// writes its "position". Never saved.
/// </summary>
public sealed class ThrowableItem : LocationEntity
{
    public ThrowableItem(string itemId, EntityContext context)
        : base(itemId, context) => AddProperty("position", new Vector3Property(default));

    public override void Serialize(ISerializeWriter writer) { }
}
