using System.Numerics;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Client.Scene.Construction;

/// <summary>
/// The walls, on the doubled lattice of <see cref="WallLattice"/>. Successive drafts follow the outline of the floor, so
/// confirming repeatedly walls a room in.
/// </summary>
public sealed class BuilderGridWall(BuilderController builder, BuilderGridFoundation floors)
    : BuilderGrid(builder, cellSize: 1, 2 * floors.GridSizeX + 1, 2 * floors.GridSizeZ + 1, border: 2)
{
    static readonly (int X, int Z)[] Sides = [(0, 1), (1, 0), (0, -1), (-1, 0)];

    BuilderCellCoords lastStart;
    BuilderCellCoords checkedCell;
    BuilderCellCoords lastBuiltCell;

    /// <summary>+1 or -1: the direction along its axis in which the line of walls continues.</summary>
    int buildDirection = 1;

    IEnumerable<BuilderCellCoords> FloorEdges => floors.Grid.Keys.SelectMany(EdgesOf);

    public override float GetGridCellRotation(BuilderCellCoords cell) => RunsAlongX(cell) ? 0 : 90;

    /// <summary>Returns the nearest edge of the floor cell under the point.</summary>
    public override BuilderCellCoords GetGridCellCoords(Vector3 position) =>
        EdgesOf(floors.GetGridCellCoords(position))
            .MinBy(edge => Vector3.DistanceSquared(GetGridCellPosition(edge), position));

    public override bool IsFree(BuilderCellCoords cell) => base.IsFree(cell) && CountFloorsBeside(cell) > 0;

    public override void AddStructure(IBuilding model, StructureView view, BuilderCellCoords cell, int rotationIndex)
    {
        base.AddStructure(model, view, cell, rotationIndex);
        lastBuiltCell = cell;
    }

    public override BuilderCellCoords? GetFreeCellCoords(BuilderCellCoords start)
    {
        if (PathCheck(start) is not { } found)
            return null;
        checkedCell = found;
        buildDirection = ChooseDirection(found);
        return found;
    }

    /// <summary>Finds the nearest edge on the floor's outline where the model accepts the wall.</summary>
    public BuilderCellCoords? GetExternalFreeCellCoords(BuilderCellCoords start, StructureView view) =>
        Nearest(
            start,
            FloorEdges.Where(edge =>
                IsOutline(edge)
                && Builder.Tool.TryCompleteBuildingInModel(view, out _, checkOnly: true, edge) == ECheckBuilding.OK
            )
        );

    static bool RunsAlongX(BuilderCellCoords cell) => cell.Z % 2 == 0;

    static IEnumerable<BuilderCellCoords> EdgesOf(BuilderCellCoords floor) =>
        Sides.Select(side => new BuilderCellCoords(2 * floor.X + 1 + side.X, 2 * floor.Z + 1 + side.Z));

    /// <summary>Offsets a wall cell along and across its own axis.</summary>
    static BuilderCellCoords Step(BuilderCellCoords wall, int along, int across) =>
        RunsAlongX(wall) ? wall.Shifted(along, across) : wall.Shifted(across, along);

    /// <summary>The three walls that meet one end of a wall: straight on, then the two turns.</summary>
    static BuilderCellCoords[] Continuations(BuilderCellCoords wall, int direction) =>
        [Step(wall, 2 * direction, 0), Step(wall, direction, 1), Step(wall, direction, -1)];

    static BuilderCellCoords? Nearest(BuilderCellCoords start, IEnumerable<BuilderCellCoords> cells) =>
        cells.Cast<BuilderCellCoords?>().MinBy(cell => cell!.Value.DistanceSquared(start));

    int CountFloorsBeside(BuilderCellCoords wall)
    {
        return WallLattice.CheckWallCoords(wall.X, wall.Z) ? Count(0) + Count(1) : 0;

        int Count(int side)
        {
            var (x, z) = WallLattice.WallToFoundamentCoords(wall.X, wall.Z, side);
            return floors.Grid.ContainsKey(new(x, z)) ? 1 : 0;
        }
    }

    bool IsOutline(BuilderCellCoords wall) => CountFloorsBeside(wall) == 1;

    BuilderCellCoords? PathCheck(BuilderCellCoords start)
    {
        var isNewStart = start != lastStart;
        lastStart = start;
        if (IsFree(start))
            return start;
        if (isNewStart)
            return Nearest(start, FloorEdges.Where(IsFree));
        foreach (var direction in (ReadOnlySpan<int>)[buildDirection, -buildDirection])
            if (Array.FindAll(Continuations(checkedCell, direction), IsFree) is [var first, ..] candidates)
                return candidates.FirstOrDefault(IsOutline, first);
        return Nearest(checkedCell, FloorEdges.Where(IsFree));
    }

    /// <summary>Leads away from the last wall if the two touch, and otherwise towards the more open end.</summary>
    int ChooseDirection(BuilderCellCoords wall)
    {
        if (Touches(1) || Touches(-1))
            return (RunsAlongX(wall) ? wall.X - lastBuiltCell.X : wall.Z - lastBuiltCell.Z) < 0 ? -1 : 1;
        return Openness(1) >= Openness(-1) ? 1 : -1;

        bool Touches(int end) => Step(wall, end, 0).DistanceSquared(lastBuiltCell) <= 1;

        int Openness(int end) =>
            Continuations(wall, end)
                .Select(
                    (next, index) =>
                        !IsFree(next) ? 0
                        : index == 0 ? 3
                        : 1
                )
                .Sum();
    }
}
