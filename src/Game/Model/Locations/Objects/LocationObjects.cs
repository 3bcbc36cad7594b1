/*
 * Turns saved nodes into a location's generic objects and names the classes they are built from.
 * BuildItem finds the description by id, and the description's ModelType then picks the model
 * class registered in LocationObjectTypes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Locations.Loot;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A location's generic objects.</summary>
public sealed class LocationObjects(IEntity location, EntityContext context, DataNode saved)
    : IndexedCollection<LocationObjectModel>(location, saved)
{
    /// <summary>
    /// An id without a description gives null instead of an exception.
    /// </summary>
    protected override LocationObjectModel? BuildItem(string uid, string descriptionId, DataNode saved) =>
        context.References.LocationObjectDescriptions.TryGetValue(descriptionId, out var description)
            ? FactoryManager.Factory.Build<LocationObjectModel>(description.ModelType, uid, context, description, saved)
            : null;

    /// <summary>
    /// The item id is the description id, not the uid, so several objects can share it;
    /// RemoveLyingObjectReward takes the first of them.
    /// </summary>
    protected override string GetItemId(LocationObjectModel item) => item.Id;

    protected override string GetDescriptionId(LocationObjectModel item) => item.Id;
}

sealed class LocationObjectTypes : TypeTable<LocationObjectModel>
{
    public LocationObjectTypes()
    {
        Add<LocationObjectModel>("");
        // Both type names build the same class.
        Add<LyingObjectModel>("lying", "throw_weapon");
        Add<LootObjectModel>("loot");
        Add<TriggerDoorObjectModel>("trigger_door");
        Add<LockedTriggerDoorObjectModel>("locked_trigger_door");
        Add<TrapLocationObjectModel>("trap_model");
    }
}

sealed class LocationObjectDescriptionTypes : TypeTable<LocationObjectDescription>
{
    public LocationObjectDescriptionTypes() => Add<LocationObjectDescription>("", "lying", "throw_weapon", "loot");
}
