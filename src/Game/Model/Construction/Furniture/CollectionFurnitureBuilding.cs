/*
 * Ties a piece of furniture to a goal that is reached by handing in items. The description names
 * the goal by id, and the constructor looks it up and attaches a BuildingCollection that holds the
 * saved progress.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Construction.Furniture;

public sealed class CollectionFurnitureBuildingDescription(string id, DataNode node)
    : FurnitureBuildingDescription(id, node)
{
    [DslField("collection", "builder_collections", Required = true)]
    public string CollectionId { get; } = node.GetString("collection");

    /// <summary>The furniture that takes its place once the collection is completed; empty for none.</summary>
    [DslField(type: "builder_furnitures")]
    public string ReplaceFurnitureId { get; } = node.GetString("replace_furniture_id");
}

/// <summary>A construction site that the player supplies with materials.</summary>
public sealed class CollectionFurnitureBuilding : FurnitureBuilding<CollectionFurnitureBuildingDescription>
{
    public CollectionFurnitureBuilding(
        EntityContext context,
        CollectionFurnitureBuildingDescription description,
        DataNode saved
    )
        : base(context, description, saved)
    {
        var goal = context.References.BuilderCollections[description.CollectionId];
        Collection = AddSaved("collection", node => new BuildingCollection(goal, node));
        // Passes progress on as a change of the building, so code that listens only to the
        // building's Changed event also learns of items handed in.
        Collection.Changed += _ => CallChanged();
    }

    public BuildingCollection Collection { get; }
}
