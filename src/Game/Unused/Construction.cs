/*
 * Building rules that are configured from data nodes: rewards that act on a building, a
 * requirement, a price paid in furniture, and a point of interest. Each rule reads its settings
 * from its node at construction and keeps them in readonly fields, then gets the entity and
 * arguments on each call. Changes land in the location's builder or in the building's own
 * components, not in the rule. The type tables at the end bind the rule classes to string keys,
 * with one table per rule interface.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Points;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Unused;

/// <summary>Removes the awarded structure from the base, if it is still there.</summary>
[DslEntityScope(EntityScope.External), DslRequiresArgument("location")]
public sealed class RemoveBuildingReward(DataNode node) : Reward(node)
{
    readonly bool useFx = node.GetBool("use_fx");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The awarded entity must be an IBuilding, while the builder that owns it is reached
        // through the "location" argument.
        var building = (IBuilding)entity;
        var builder = arguments.GetEntity("location")!.Builder();
        // The collections are tested in order and at most one removal runs. A building found in
        // none of them changes nothing, and the caller gets the same empty result.
        if (builder.Walls.ContainsBuilding(building))
            builder.RemoveWall((GradeableBuilding)building, sendEvent: true, useFx);
        else if (builder.Foundaments.ContainsBuilding(building))
            builder.RemoveFoundament((GradeableBuilding)building, sendEvent: true, useFx);
        else if (builder.Furnitures.ContainsBuilding(building))
            builder.UnsetFurniture((IFurnitureBuilding)building, sendEvent: true, useFx);
        return EmptyRewardResult.Instance;
    }
}

/// <summary>Completes the collection of the "building" argument and awards the entity its reward.</summary>
[DslRequiresArgument("building")]
public sealed class CompleteCollectionBuildingReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Two entities are involved: the collection belongs to the "building" argument, and the
        // awarded entity is passed on as the receiver.
        arguments.GetEntity("building")!.Get<BuildingCollection>("collection").Complete(entity, arguments);
        return EmptyResult();
    }
}

/// <summary>Unlocks the awarded entity if its unlock requirement is met.</summary>
[DslEntityScope(EntityScope.External)]
public sealed class UnlockContainerBuildingReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Nothing is tested here. The model gets the entity and arguments to decide with, and the
        // result is empty whatever it decides.
        entity.Get<UnlockModel>("unlock").Unlock(entity, arguments);
        return EmptyResult();
    }
}

/// <summary>Advances a timer of the awarded workbench by its reduce time.</summary>
[DslEntityScope(EntityScope.External)]
public sealed class WorkbenchReduceReward(DataNode node) : Reward(node)
{
    [DslAllowedValues("", "grow", "incubate")]
    readonly string timer = node.GetString("timer");

    /// <summary>
    /// The player comes from the entity's context, so no "player" argument is needed. The entity
    /// must be an IWorkbench.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        ((IWorkbench)entity).Reduce(entity.Context.Player, timer);
        return EmptyResult();
    }
}

/// <summary>Makes an enclosure building recompute its food consumption.</summary>
[DslRequiresArgument("player")]
public sealed class PetWorkbenchRecountReward(DataNode node) : Reward(node)
{
    /// <summary>
    /// Unlike the workbench timer reward, this one takes the player from the arguments.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Get<PetWorkbench>("workbench").RecountChildsAndConsumption(arguments.GetEntity("player")!);
        return EmptyResult();
    }
}

/// <summary>
/// Met while the building reports itself broken. The entity must be an IBuilding, or the cast
/// throws.
/// </summary>
[DslEntityScope(EntityScope.External)]
public sealed class BuildingBrokenRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => ((IBuilding)entity).IsBroken;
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

    /// <summary>
    /// Does not repeat the test made by Check, so call Check first. The null result means there is
    /// no undo action to run.
    /// </summary>
    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        var (player, x, y) = Read(arguments);
        entity.Builder().RemoveFurniture(player, entity, x, y, sendEvent: true);
        return null;
    }

    /// <summary>
    /// Shared by Check and Pay so that both address the same cell.
    /// </summary>
    static (IEntity Player, int X, int Y) Read(IArguments arguments) =>
        (arguments.GetEntity("player")!, (int)arguments.GetLong("position_x"), (int)arguments.GetLong("position_y"));
}

/// <summary>The piece of one furniture kind that is nearest to a point, or the point itself if there is none.</summary>
public sealed class ClosestFurnitureBuildingPointOfInterest(DataNode node) : PointOfInterest(node)
{
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");

    [DslField(type: "builder_furnitures")]
    readonly string building = node.GetString("building");

    /// <summary>
    /// Squared distances order the pieces as real distances would, without a square root. With the
    /// origin at (0,0,0) and pieces at (3,0,4) and (1,0,1), the values are 25 and 2, so the second
    /// wins. On a tie the first piece listed wins. DefaultIfEmpty must stay before MinBy, which
    /// throws on an empty sequence of Vector3.
    /// </summary>
    public override Vector3 Generate(in PointQuery query)
    {
        // Generated once, so that the fallback and every distance refer to the same point.
        var origin = point.Generate(query);
        return query
            .Location.Builder.Furnitures.OfKind(building)
            .Select(query.Location.GetWorldPosition)
            .DefaultIfEmpty(origin)
            .MinBy(position => Vector3.DistanceSquared(position, origin));
    }
}

sealed class UnusedBuildingRequirementTypes : TypeTable<IRequirement>
{
    public UnusedBuildingRequirementTypes()
    {
        Add<BuildingBrokenRequirement>("building_broken");
    }
}

sealed class UnusedBuildingPriceTypes : TypeTable<IPrice>
{
    public UnusedBuildingPriceTypes()
    {
        // The reward table uses this key too, for a different class. The two do not share a table,
        // since one is for prices and the other for rewards.
        Add<BuildingPrice>("remove_building");
    }
}

sealed class UnusedBuildingPointTypes : TypeTable<IPointOfInterest>
{
    public UnusedBuildingPointTypes()
    {
        Add<ClosestFurnitureBuildingPointOfInterest>("closest_furniture_building");
    }
}

sealed class UnusedBuildingRewardTypes : TypeTable<IReward>
{
    public UnusedBuildingRewardTypes()
    {
        Add<RemoveBuildingReward>("remove_building");
        Add<CompleteCollectionBuildingReward>("complete_collection_building");
        Add<UnlockContainerBuildingReward>("unlock_container_building");
        Add<WorkbenchReduceReward>("reduce_workbench");
        Add<PetWorkbenchRecountReward>("pet_workbench_recount");
    }
}
