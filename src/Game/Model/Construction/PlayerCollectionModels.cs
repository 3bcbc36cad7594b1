using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Construction;

/// <summary>The collections that belong to the player rather than to a location. Each is a part named by its id.</summary>
public sealed class PlayerCollectionModels : Entity
{
    readonly PreservedEntries unknown;

    public PlayerCollectionModels(EntityContext context, DataNode saved)
        : base("collections", context)
    {
        foreach (var (id, description) in context.References.PlayerCollections)
            AddProperty(id, new BuildingCollection(description, saved.TryGetNode(id)));
        unknown = new PreservedEntries(saved, Parts.ContainsKey);
    }

    public BuildingCollection this[string id] => Get<BuildingCollection>(id);

    public override void Serialize(ISerializeWriter writer) => unknown.Write(writer, Parts);
}
