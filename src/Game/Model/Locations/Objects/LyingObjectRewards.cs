/*
 * Lets data-driven rewards add a generic object to a location or take one away. Creation looks up
 * the description, builds the model that its ModelType names, adds it to the location's objects
 * and then runs the fillers on it; removal searches the same collection by description id. Both
 * return EmptyResult whatever happened, so the result doesn't tell whether an object was created
 * or removed.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Places an object, such as a letter, in the location.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class CreateLyingObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "location_objects")]
    readonly string objectId = node.GetString("object_id");

    /// <summary>Initial state in save format, such as the position.</summary>
    [DslField("set", Required = true)]
    readonly DataNode state = node.GetNode("set");

    /// <summary>Prevents a second object with the same id.</summary>
    readonly bool unique = node.GetBool("unique");

    readonly List<IObjectComponentFiller> fillers = node.GetDescriptionList<IObjectComponentFiller>("fillers");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var objects = entity.LocationObjects();
        // A duplicate is reported to analytics and skipped, and the award still returns normally.
        // Without the unique flag the id isn't checked, and the new object gets its own uid.
        if (unique && objects.ContainsKey(objectId))
            AnalyticsService.TrackClientError($"CreateLyingObjectReward::OnAward Object {objectId} already exists");
        else
        {
            var description = entity.Context.References.LocationObjectDescriptions[objectId];
            var created = FactoryManager.Factory.Build<LocationObjectModel>(
                description.ModelType,
                objects.GetNextStringIndex(),
                entity.Context,
                description,
                state
            );
            objects.AddItem(created);
            // Fillers run after AddItem, so the object is already in the collection. The cast
            // requires the entity to be a LocationModel.
            foreach (var filler in fillers)
                filler.FillFromData((LocationModel)entity, created);
        }
        return EmptyResult();
    }
}

/// <summary>Removes the first object with the id.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class RemoveLyingObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "location_objects")]
    readonly string objectId = node.GetString("object_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var objects = entity.LocationObjects();
        // The pattern doesn't match null or an empty list, so in those cases nothing is removed.
        if (objects[objectId] is [var first, ..])
            objects.RemoveItem(first);
        return EmptyResult();
    }
}

sealed class LyingObjectRewardTypes : TypeTable<IReward>
{
    public LyingObjectRewardTypes()
    {
        Add<CreateLyingObjectReward>("create_lying_object");
        Add<RemoveLyingObjectReward>("remove_lying_object");
    }
}
