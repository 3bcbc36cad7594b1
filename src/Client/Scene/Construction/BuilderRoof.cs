using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction;

/// <summary>Finds the cells that intact walls enclose, by a flood fill from outside the base.</summary>
/// <param name="intactWalls">A snapshot, so the walls may change while the job runs.</param>
/// <param name="sizeX">The size of the wall grid.</param>
public sealed class BuilderRoofChecker(HashSet<BuilderCellCoords> intactWalls, int sizeX, int sizeZ) : ThreadedJob
{
    static readonly (int X, int Z)[] Steps = [(1, 0), (-1, 0), (0, 1), (0, -1)];

    /// <summary>Seed cell of the flood fill. The default corner cell lies in the border, where nothing can be built.</summary>
    public BuilderCellCoords Origin { get; init; } = new(1, 1);

    /// <summary>Null until the job has succeeded.</summary>
    public HashSet<BuilderCellCoords>? Result { get; private set; }

    /// <summary>Returns the centres of the enclosed floor cells, in wall grid coordinates.</summary>
    public HashSet<BuilderCellCoords> FindRoof()
    {
        HashSet<BuilderCellCoords> covered = [];
        for (var x = 1; x < sizeX; x += 2)
        for (var z = 1; z < sizeZ; z += 2)
            covered.Add(new(x, z));

        var open = new Stack<BuilderCellCoords>([Origin]);
        covered.Remove(open.Peek());
        while (open.TryPop(out var cell))
            foreach (var (x, z) in Steps)
                if (!intactWalls.Contains(cell.Shifted(x, z)) && covered.Remove(cell.Shifted(2 * x, 2 * z)))
                    open.Push(cell.Shifted(2 * x, 2 * z));
        return covered;
    }

    protected override void ThreadFunction() => Result = FindRoof();
}

/// <summary>A piece of roof over one cell. Its mesh follows the slopes of the whole roof.</summary>
public sealed class RoofTile : Component
{
    /// <summary>
    /// Gets the distance from the eaves, in metres, at the nine points of a 1 m grid over the cell: row by row along z, from -x to x.
    /// </summary>
    public required Func<IReadOnlyList<int>, Mesh> Draw { get; init; }

    public required IReadOnlyList<MeshRenderer> Renderers { get; init; }

    public void Fit(IReadOnlyList<int> fromEaves)
    {
        foreach (var renderer in Renderers)
            renderer.Mesh = Draw(fromEaves);
    }
}

/// <summary>Keeps a roof tile over every enclosed cell. Requests made during a check lead to one further check.</summary>
public sealed class BuilderRoof(BuilderGridWall walls, SceneObject root, Template tileTemplate)
{
    readonly Dictionary<BuilderCellCoords, SceneObject> tiles = [];
    BuilderRoofChecker? check;
    bool isRequested;

    public IReadOnlyCollection<BuilderCellCoords> Covered => tiles.Keys;

    public bool IsUpToDate => check is null && !isRequested;

    public bool Covers(BuilderCellCoords floor) => tiles.ContainsKey(new(2 * floor.X + 1, 2 * floor.Z + 1));

    public void RequestUpdate() => isRequested = true;

    public void Update()
    {
        if (check is not null && check.Update())
        {
            if (check.Result is { } covered)
                Generate(covered);
            else
                AnalyticsService.TrackClientError($"The roof check failed: {check.Error}");
            check = null;
        }
        if (check is not null || !isRequested)
            return;
        isRequested = false;
        check = new BuilderRoofChecker(
            [.. walls.Grid.Where(wall => !wall.Value.Building!.IsBroken).Select(wall => wall.Key)],
            walls.GridSizeX,
            walls.GridSizeZ
        );
        check.Start();
    }

    void Generate(HashSet<BuilderCellCoords> covered)
    {
        foreach (var (cell, tile) in tiles)
            if (!covered.Contains(cell) && tiles.Remove(cell))
                tile.Destroy();
        foreach (var cell in covered)
            if (!tiles.ContainsKey(cell))
                tiles[cell] = tileTemplate.Create(walls.GetGridCellPosition(cell), Quaternion.Identity, root);
        var fromEaves = MeasureFromEaves(covered);
        foreach (var (cell, tile) in tiles)
            tile.GetComponent<RoofTile>()?.Fit([.. Points(cell).Select(point => fromEaves[point])]);
    }

    /// <summary>The corners, the middles of the sides and the centre of a cell; points of the wall grid are 1 m apart.</summary>
    static IEnumerable<BuilderCellCoords> Points(BuilderCellCoords cell)
    {
        for (var z = -1; z <= 1; z++)
        for (var x = -1; x <= 1; x++)
            yield return cell.Shifted(x, z);
    }

    /// <summary>Distance from the edge of the covered cells, at all their points.</summary>
    static Dictionary<BuilderCellCoords, int> MeasureFromEaves(HashSet<BuilderCellCoords> covered)
    {
        var points = covered.SelectMany(Points).ToHashSet();
        var distances = new Dictionary<BuilderCellCoords, int>();
        List<BuilderCellCoords> ring = [.. points.Where(point => !CellsAround(point).All(covered.Contains))];
        for (var distance = 0; ring.Count > 0; distance++)
        {
            foreach (var point in ring)
                distances[point] = distance;
            ring =
            [
                .. ring.SelectMany(Points)
                    .Where(point => points.Contains(point) && !distances.ContainsKey(point))
                    .Distinct(),
            ];
        }
        return distances;
    }

    /// <summary>The cells, at odd coordinates, that a point belongs to.</summary>
    static IEnumerable<BuilderCellCoords> CellsAround(BuilderCellCoords point) =>
        Points(point).Where(static cell => cell.X % 2 != 0 && cell.Z % 2 != 0);
}
