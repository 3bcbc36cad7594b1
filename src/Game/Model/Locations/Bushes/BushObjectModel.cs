using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Points;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Bushes;

public sealed class BushObjectDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Radius of the hiding trigger, in metres.</summary>
    public float Radius { get; } = node.GetFloat("radius");
}

/// <summary>A hiding place. Only its existence is saved; the scene positions it on every load.</summary>
public sealed class BushObjectModel(BushObjectDescription description) : ILocationObject, IIndexed
{
    readonly Vector3Property position = new(default);
    readonly BoundsProperty bounds = new(default);

    public string Id => description.Id;

    public string UId { get; private set; } = "";

    public string LocationObjectId => Id;

    public BushObjectDescription Description => description;

    public LocationObjectEvents Events => field ??= new(this);

    /// <summary>Y is always 0.</summary>
    public Vector3 Position => position.Value;

    public void SetPosition(Vector3 value) => position.Value = value.OnGround();

    public void SetBounds(Bounds value) => bounds.Value = value;

    public void SetUId(string uid) => UId = uid;

    public T GetProperty<T>(string key)
        where T : class, IModel =>
        (T)(
            key switch
            {
                PropertyKeys.Position => (IModel)position,
                PropertyKeys.Bounds => bounds,
                _ => throw new KeyNotFoundException($"A bush has no \"{key}\"."),
            }
        );

    public void Serialize(ISerializeWriter writer) => writer.WriteDict(EmptyRaw.Default);
}

public sealed class BushObjects(IEntity location, DataNode saved) : IndexedCollection<BushObjectModel>(location, saved)
{
    protected override BushObjectModel? BuildItem(string uid, string descriptionId, DataNode saved) =>
        Location.Context.References.BushObjects.TryGetValue(descriptionId, out var description)
            ? new BushObjectModel(description)
            : null;

    protected override string GetItemId(BushObjectModel item) => item.Id;

    protected override string GetDescriptionId(BushObjectModel item) => item.Id;
}

/// <summary>The position of the bush that the player is hiding in, or the origin.</summary>
public sealed class PlayerBushPointOfInterest(DataNode node) : PointOfInterest(node)
{
    public override Vector3 Generate(in PointQuery query) =>
        query.Player.Character().Bushes.FirstOrDefault()?.GetPosition() ?? Vector3.Zero;
}
