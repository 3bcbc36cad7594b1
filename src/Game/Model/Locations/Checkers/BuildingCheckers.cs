using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>Passes during a raid for an intact structure that the owner carries a destruct tool for.</summary>
public class SiegeWallChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        if (
            args.Target is null
            || !args.Location.IsSiege
            || args.TargetAs<IBuilding>() is not { IsBroken: false } building
        )
            return false;
        if (building.FindDestructTool(args.Character, out _, out _))
            return true;
        if (building.Description.DestructTools is { Count: > 0 } tools)
            args.Reasoner.AddRequiredTool(tools.GetAt(0).Key);
        else
            args.Reasoner.AddReason(Reasons.LowPriority, Reasons.BreakWallsNotifyDialog);
        return false;
    }
}

public sealed class SiegeFurnitureChecker(string id, DataNode node) : SiegeWallChecker(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        base.OnCheck(args)
        && args.TargetAs<IFurnitureBuilding>() is var furniture
        && furniture.FurnitureDescription.DamageRequirement.Check(furniture, args.Context.CreateArguments());
}

/// <summary>Passes for junk or a broken structure at home, if the player has room for what it yields.</summary>
public sealed class DisassembleBuildingChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args.Target is not null
        && args.TargetAs<IBuilding>() is ({ IsBroken: true } or JunkFurnitureBuilding) and var building
        && args.Context.IsAtHome
        && args.Reasoner.RequireRoom(
            building.Description.DisassembleRequirement.Check(args.Player, args.Context.CreateArguments())
        );
}

public sealed class BuildingIsBrokenChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.TargetAs<IBuilding>().IsBroken;
}

/// <summary>Passes for an intact structure.</summary>
public sealed class UseCollectionChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args.Target is not null && !args.TargetAs<IBuilding>().IsBroken;
}

/// <summary>Passes until the player has completed the collection.</summary>
public sealed class PlayerCollectionChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField(type: "player_collections")]
    readonly string collectionId = node.GetString("collection_id");

    protected override bool OnCheck(in CheckArgs args) => !args.Player.Collections[collectionId].IsCompleted;
}

sealed class BuildingCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public BuildingCheckerTypes()
    {
        Add<SiegeWallChecker>("wall_siege");
        Add<SiegeFurnitureChecker>("furniture_siege");
        Add<DisassembleBuildingChecker>("disassemble_building");
        Add<BuildingIsBrokenChecker>("building_is_broken");
        Add<UseCollectionChecker>("use_collection", "bunker_collection_door_checker");
        Add<PlayerCollectionChecker>("player_collection");
    }
}
