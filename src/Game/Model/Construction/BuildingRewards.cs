using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction;

/// <summary>
/// Builds furniture at the cell given by the arguments, without a placement check. The player pays for it. With "cells" it
/// is a gift, which takes the first of them that has room.
/// </summary>
[DslEntityScope(EntityScope.Location), DslRequiresArgument("player")]
public sealed class AddBuildingReward(DataNode node) : Reward(node)
{
    [DslField(type: "builder_furnitures")]
    readonly string buildingId = node.GetString("building_id");

    readonly List<(int X, int Y)> cells = node.GetVector2List("cells")
        .ConvertAll(static cell => (cell.X.ToInt(), cell.Y.ToInt()));

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        if (cells.Count > 0)
        {
            Give(entity, arguments.GetEntity("player")!);
            return EmptyResult();
        }
        entity
            .Builder()
            .BuildFurniture(
                arguments.GetEntity("player")!,
                entity,
                (int)arguments.GetLong("position_x"),
                (int)arguments.GetLong("position_y"),
                (int)arguments.GetLong("rotation_index"),
                entity.Context.References.BuilderFurnitures[buildingId],
                sendEvent: true
            );
        return EmptyResult();
    }

    void Give(IEntity location, IEntity player)
    {
        var (builder, furniture) = (location.Builder(), location.Context.References.BuilderFurnitures[buildingId]);
        foreach (var (x, y) in cells)
            if (builder.HasRoomFor(furniture, x, y))
            {
                builder.BuildFurniture(player, location, x, y, 0, furniture, sendEvent: true, isFree: true);
                return;
            }
    }
}

/// <summary>Awards a reward to every piece of one furniture kind.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class FurnitureReward(DataNode node) : Reward(node)
{
    [DslField(type: "builder_furnitures")]
    readonly string furniture = node.GetString("furniture");

    [DslEntityScope(EntityScope.External)]
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // A copy, because the reward may remove the piece.
        foreach (var piece in entity.Builder().Furnitures.OfKind(furniture).ToArray())
            reward.Award(piece, arguments);
        return EmptyResult();
    }
}

/// <summary>Replaces the pieces of one kind that meet a requirement. The player pays each replacement's build price.</summary>
[DslEntityScope(EntityScope.Location), DslRequiresArgument("player")]
public sealed class ReplaceTotemBuildingReward(DataNode node) : Reward(node)
{
    [DslField(type: "builder_furnitures")]
    readonly string furnitureId = node.GetString("furniture_id");

    [DslField(type: "builder_furnitures")]
    readonly string replaceFurnitureId = node.GetString("replace_furniture_id");

    [DslEntityScope(EntityScope.External), DslGivesArgument]
    readonly IRequirement requirement = node.TryGetDescription<IRequirement>("requirement");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var builder = entity.Builder();
        var player = arguments.GetEntity("player")!;
        var replacement = entity.Context.References.BuilderFurnitures[replaceFurnitureId];
        foreach (var piece in builder.Furnitures.OfKind(furnitureId).Where(requirement.Check).ToArray())
        {
            builder.UnsetFurniture(piece, sendEvent: true, useFx: false);
            builder.BuildFurniture(player, entity, piece.X, piece.Y, piece.Rotation, replacement, sendEvent: true);
        }
        return EmptyResult();
    }
}

/// <summary>Restores the health of all structures that still stand.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class MendBuildingsReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var builder = entity.Builder();
        foreach (var building in (List<IBuilding>)[.. builder.Foundaments, .. builder.Walls, .. builder.Furnitures])
            if (!building.IsBroken && building.Health < building.Description.Health)
                building.Repair();
        return EmptyResult();
    }
}

/// <param name="Pet">The new pet, in its cell.</param>
public sealed record AddPetRewardResult(string Type, PetInventoryStack Pet) : RewardResult(Type);

/// <summary>Adds an adult pet to the enclosure. Does nothing if that is full, so check for room first.</summary>
[DslRequiresArgument("workbench")]
public sealed class AddPetReward(DataNode node) : Reward(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stack = node.GetString("stack");

    readonly int gender = node.GetInt("gender");
    readonly int rank = node.GetInt("rank");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        ((PetWorkbench)arguments.GetEntity("workbench")!).AddPet(entity, stack, gender, rank) is { } pet
            ? new AddPetRewardResult(Type, pet)
            : EmptyResult();
}

sealed class BuildingRewardTypes : TypeTable<IReward>
{
    public BuildingRewardTypes()
    {
        Add<AddBuildingReward>("add_building");
        Add<FurnitureReward>("furniture");
        Add<ReplaceTotemBuildingReward>("replace_totem_building");
        Add<MendBuildingsReward>("mend_buildings");
        Add<AddPetReward>("add_pet");
    }
}
