using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Points;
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

[DslEntityScope(EntityScope.External)]
public sealed class BuildingBrokenRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => ((IBuilding)entity).IsBroken;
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

/// <summary>A price paid by picking up the furniture at the cell given by the arguments. It has no refund.</summary>
[DslEntityScope(EntityScope.Location), DslRequiresArgument("player")]
public sealed class BuildingPrice(DataNode node) : Price(node)
{
    public override bool Check(IEntity entity, IArguments arguments)
    {
        var (player, x, y) = Read(arguments);
        return entity.Builder().CheckRemoveFurniture(player, x, y) == ECheckRemoveFurnitureState.OK;
    }

    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        var (player, x, y) = Read(arguments);
        entity.Builder().RemoveFurniture(player, entity, x, y, sendEvent: true);
        return null;
    }

    static (IEntity Player, int X, int Y) Read(IArguments arguments) =>
        (arguments.GetEntity("player")!, (int)arguments.GetLong("position_x"), (int)arguments.GetLong("position_y"));
}

/// <summary>The number of pieces of one furniture kind; 0 for an entity without a base.</summary>
public sealed class FurnitureCountAmount(DataNode node) : Amount(node)
{
    [DslField(type: "builder_furnitures")]
    readonly string furnitureId = node.GetString("furniture_id");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.TryGet<BuilderModel>("builder")?.Furnitures.OfKind(furnitureId).Count ?? 0;
}

/// <summary>The piece of one furniture kind that is nearest to a point, or the point itself if there is none.</summary>
public sealed class ClosestFurnitureBuildingPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");

    [DslField(type: "builder_furnitures")]
    readonly string building = node.GetString("building");

    public override Vector3 Generate(in PointQuery query)
    {
        var origin = point.Generate(query);
        return query
            .Location.Builder.Furnitures.OfKind(building)
            .Select(query.Location.GetWorldPosition)
            .DefaultIfEmpty(origin)
            .MinBy(position => Vector3.DistanceSquared(position, origin));
    }
}

sealed class BuildingRequirementTypes : TypeTable<IRequirement>
{
    public BuildingRequirementTypes()
    {
        Add<FurnitureRequirement>("furniture_requirement");
        Add<FurnitureWorkbenchRequirement>("furniture_workbench");
        Add<BuildingBrokenRequirement>("building_broken");
        Add<TotemWorkingTimeRequirement>("totem_working_time");
        Add<PlayerCollectionRequirement>("player_collection");
    }
}

sealed class BuildingPriceTypes : TypeTable<IPrice>
{
    public BuildingPriceTypes() => Add<BuildingPrice>("remove_building");
}

sealed class BuildingAmountTypes : TypeTable<IAmount>
{
    public BuildingAmountTypes() => Add<FurnitureCountAmount>("furniture_count");
}

sealed class BuildingPointTypes : TypeTable<IPointOfInterest>
{
    public BuildingPointTypes() => Add<ClosestFurnitureBuildingPointOfInterest>("closest_furniture_building");
}
