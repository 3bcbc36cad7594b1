using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>2D pathfinding on a rectangle of ground with obstacles. Points are (x, z).</summary>
sealed class GroundMap
{
    /// <summary>A start inside an obstacle is moved to free ground within this distance.</summary>
    const float StartSnapDistance = 2;

    readonly FootprintGrid grid;
    readonly VisibilityGraph graph;
    readonly NearestPointSearch nearest;
    readonly Func<Vector2, bool> isReachable;
    readonly List<Link> fromStart = [];
    Vector2 start;
    Vector2 end;
    Vector2 cachedStart;
    bool isStartCached;

    public GroundMap(Vector2 min, Vector2 max)
    {
        grid = new FootprintGrid(min, max);
        graph = new VisibilityGraph(grid);
        nearest = new NearestPointSearch(grid);
        isReachable = IsReachable;
    }

    public void Add(Footprint footprint) => graph.Add(footprint);

    public void Remove(Footprint footprint) => graph.Remove(footprint);

    public bool TryFindNearest(Vector2 point, float distance, out Vector2 position) =>
        nearest.TryFind(point, distance, null, out position);

    /// <summary>Finds the shortest path, including both endpoints.</summary>
    public PathStatus FindPath(Vector2 from, Vector2 to, List<Vector2> path, float tolerance = float.PositiveInfinity)
    {
        path.Clear();
        if (!TryFindNearest(from, StartSnapDistance, out start))
            return PathStatus.Invalid;
        isStartCached &= !graph.Refresh() && start == cachedStart;
        end = to;
        path.Add(start);
        var status = PathStatus.Complete;
        if (!grid.IsFree(end) || !grid.IsClear(start, end))
        {
            // Stuck agents query many paths from one position, so its visibility is cached.
            if (!isStartCached)
                graph.FindVisible(start, fromStart);
            (isStartCached, cachedStart) = (true, start);
            if (!grid.IsFree(end) || !graph.IsConnected(fromStart, end) || !graph.FindPath(fromStart, end, path))
            {
                status = PathStatus.Partial;
                if (!nearest.TryFind(to, tolerance, isReachable, out var position))
                    position = start;
                end = position;
                if (!grid.IsClear(start, end))
                    graph.FindPath(fromStart, end, path);
            }
        }
        path.Add(end);
        Straighten(path);
        return status;
    }

    /// <summary>String pulling: removes corners that can be skipped.</summary>
    void Straighten(List<Vector2> path)
    {
        for (var i = 1; i < path.Count - 1; )
        {
            if (!grid.IsClear(path[i - 1], path[i + 1]))
            {
                i++;
                continue;
            }
            path.RemoveAt(i);
            i = Math.Max(1, i - 1);
        }
    }

    bool IsReachable(Vector2 position) => grid.IsClear(start, position) || graph.IsConnected(fromStart, position);
}
