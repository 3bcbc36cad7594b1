using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Construction;

/// <summary>Met if any piece of one furniture kind meets a requirement.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class FurnitureRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "builder_furnitures")]
    readonly string furnitureId = node.GetString("furniture_id");

    [DslEntityScope(EntityScope.External), DslGivesArgument]
    readonly IRequirement requirement = node.GetDescription<IRequirement>("requirement");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Builder().Furnitures.OfKind(furnitureId).Any(requirement.Check);
}

/// <summary>Checks a requirement on the workbench of a piece of furniture.</summary>
[DslEntityScope(EntityScope.External)]
public sealed class FurnitureWorkbenchRequirement(DataNode node) : Requirement(node)
{
    readonly IRequirement requirement = node.TryGetDescription<IRequirement>("requirement");

    public override bool Check(IEntity entity, IArguments arguments) =>
        requirement.Check(entity.Get<IWorkbench>(PropertyKeys.Workbench), arguments);
}

/// <summary>Met if a totem workbench has worked for at least the given seconds.</summary>
[DslEntityScope(EntityScope.External)]
public sealed class TotemWorkingTimeRequirement(DataNode node) : Requirement(node)
{
    readonly double time = node.GetDouble("time");

    public override bool Check(IEntity entity, IArguments arguments) => ((TotemWorkbench)entity).WorkingTime >= time;
}

/// <summary>Met if one of the player's collections is completed.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class PlayerCollectionRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "player_collections")]
    readonly string collection = node.GetString("collection");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Get<PlayerCollectionModels>("collections")[collection].IsCompleted;
}

/// <summary>The number of pieces of one furniture kind; 0 for an entity without a base.</summary>
public sealed class FurnitureCountAmount(DataNode node) : Amount(node)
{
    [DslField(type: "builder_furnitures")]
    readonly string furnitureId = node.GetString("furniture_id");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.TryGet<BuilderModel>("builder")?.Furnitures.OfKind(furnitureId).Count ?? 0;
}

sealed class BuildingRequirementTypes : TypeTable<IRequirement>
{
    public BuildingRequirementTypes()
    {
        Add<FurnitureRequirement>("furniture_requirement");
        Add<FurnitureWorkbenchRequirement>("furniture_workbench");
        Add<TotemWorkingTimeRequirement>("totem_working_time");
        Add<PlayerCollectionRequirement>("player_collection");
    }
}

sealed class BuildingAmountTypes : TypeTable<IAmount>
{
    public BuildingAmountTypes() => Add<FurnitureCountAmount>("furniture_count");
}
