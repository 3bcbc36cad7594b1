/*
 * Applies one nested requirement to the containers of a location; LootRequirementTypes registers
 * it under the key "location_loot".
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Loot;

/// <summary>Met if every loot object of the location meets the requirement.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationLootEntityRequirement(DataNode node) : Requirement(node)
{
    [DslEntityScope(EntityScope.None)]
    readonly IRequirement requirement = node.GetDescription<IRequirement>("requirement");

    /// <summary>
    /// The entity must be a LocationModel, or the cast throws. A location without containers
    /// passes, and the first container that fails ends the check.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        ((LocationModel)entity).LootObjects.All(loot => requirement.Check(loot, arguments));
}

sealed class LootRequirementTypes : TypeTable<IRequirement>
{
    public LootRequirementTypes() => Add<LocationLootEntityRequirement>("location_loot");
}
