using System.Numerics;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;

namespace Emberhold.Client.Scene.Construction;

/// <summary>Furniture grid. Shares its cells with the floors, and finds the start cells of drafts.</summary>
public sealed class BuilderGridFurniture(BuilderController builder, BuilderGridFoundation floors)
    : BuilderGrid(builder, floors.CellSize, floors.GridSizeX, floors.GridSizeZ, border: 1)
{
    /// <summary>Half the side of the square in which a place is searched, in cells.</summary>
    const int SearchRadius = 4;

    BuilderModel Model => Builder.LocationModel.Builder;

    Vector3 PlayerPosition => Builder.BattleController.Character.Position;

    public override Vector3 GetGridCellPosition(BuilderCellCoords cell) =>
        base.GetGridCellPosition(cell) with
        {
            Y = HasFloor(cell) ? BuilderGridFoundation.FloorHeight : 0,
        };

    public override float GetGridCellRotation(BuilderCellCoords cell) => 0;

    public override BuilderCellCoords? GetFreeCellCoords(BuilderCellCoords start) =>
        SpiralCheck(start, static _ => true);

    /// <summary>
    /// Returns the nearest cell with room for the first draft. It has a floor if the player stands on one, so that the draft does
    /// not start behind the wall. Traps start outside the window nearest to the player.
    /// </summary>
    public BuilderCellCoords FindStart(StructureView view, BuilderCellCoords cell)
    {
        if (Builder.GetFurniture(view) is TrapFurnitureBuildingDescription && FindWindow() is { } window)
            return FindNearest(window, outside => !HasFloor(outside) && HasRoom(view, outside)) ?? cell;
        var player = GetGridCellCoords(PlayerPosition);
        var isNear = Math.Abs(cell.X - player.X) <= SearchRadius && Math.Abs(cell.Z - player.Z) <= SearchRadius;
        var isIndoors = isNear && HasFloor(player) && !(HasFloor(cell) && HasRoom(view, cell));
        var onFloor = isIndoors
            ? FindNearest(player, beside => beside != player && HasFloor(beside) && HasRoom(view, beside))
            : null;
        // What needs bare ground starts outside.
        return onFloor ?? FindNearest(cell, near => HasRoom(view, near)) ?? cell;
    }

    /// <summary>Returns the nearest cell for the next draft of a row, which stays indoors or outdoors.</summary>
    public BuilderCellCoords FindNext(StructureView view, BuilderCellCoords last) =>
        FindNearest(last, next => HasFloor(next) == HasFloor(last) && HasRoom(view, next)) ?? last;

    /// <summary>Returns the nearest place to a point where new furniture can be placed, or null.</summary>
    public Vector3? FindSite(StructureView view, Vector3 near)
    {
        var free = FindNearest(
            GetGridCellCoords(near),
            cell => Check(view, cell) == ECheckPlaceFurnitureState.OK && !FacesWall(view, cell)
        );
        return free is { } site ? GetGridCellPosition(site) : null;
    }

    /// <summary>Checks whether new furniture can be placed on a cell, including its price.</summary>
    public ECheckPlaceFurnitureState Check(StructureView view, BuilderCellCoords cell)
    {
        var (x, y) = ToModel(cell);
        return Builder.IsBlocked(view, cell)
            ? ECheckPlaceFurnitureState.ERROR_PLACE
            : Model.CheckBuildFurniture(Builder.Manager.Player!, x, y, Builder.GetFurniture(view));
    }

    /// <summary>Returns the nearest cell that meets the condition, or null.</summary>
    static BuilderCellCoords? FindNearest(BuilderCellCoords center, Func<BuilderCellCoords, bool> condition) =>
        (
            from x in Enumerable.Range(-SearchRadius, 2 * SearchRadius + 1)
            from z in Enumerable.Range(-SearchRadius, 2 * SearchRadius + 1)
            orderby x * x + z * z
            let cell = center.Shifted(x, z)
            where condition(cell)
            select (BuilderCellCoords?)cell
        ).FirstOrDefault();

    bool HasFloor(BuilderCellCoords cell) => floors.Grid.ContainsKey(cell);

    /// <summary>
    /// Checks that the furniture fits, leaves the doors free and can be reached from its front. Ignores the price, so that a
    /// draft can start without its materials.
    /// </summary>
    bool HasRoom(StructureView view, BuilderCellCoords cell)
    {
        var (x, y) = ToModel(cell);
        return !Builder.IsBlocked(view, cell)
            && Model.HasRoomFor(Builder.GetFurniture(view), x, y)
            && !Builder.GetFootprint(view, cell).Any(IsAtDoor)
            && !FacesWall(view, cell);
    }

    /// <summary>Checks whether a wall would stand close before the front of a station, where it is used. Drafts face -z.</summary>
    bool FacesWall(StructureView view, BuilderCellCoords cell)
    {
        var (x, y) = ToModel(cell);
        return Builder.GetFurniture(view) is WorkbenchFurnitureBuildingDescription station
            && Enumerable
                .Range(x, station.SizeX)
                .Select(column => WallLattice.FoundamentToWallCoords(column, y, side: 0))
                .Any(wall => Model.GetWallModel(wall.X, wall.Y) is not null);
    }

    bool IsAtDoor(BuilderCellCoords cell)
    {
        var (x, y) = ToModel(cell);
        return Enumerable
            .Range(0, 4)
            .Select(side => WallLattice.FoundamentToWallCoords(x, y, side))
            .Any(wall => Model.GetWallModel(wall.X, wall.Y)?.Id == GradeableBuilding.DoorId);
    }

    BuilderCellCoords? FindWindow() =>
        Model
            .Walls.Where(static wall => wall.Id == GradeableBuilding.WindowId)
            .Select(wall => (Vector3?)Builder.LocationModel.GetWorldPosition(wall))
            .MinBy(window => Vector3.DistanceSquared(window!.Value, PlayerPosition))
            is { } nearest
            ? GetGridCellCoords(nearest)
            : null;
}
