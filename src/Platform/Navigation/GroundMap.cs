using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>2D pathfinding on a rectangle of ground with obstacles. Points are (x, z).</summary>
sealed class GroundMap
{
    /// <summary>A start inside an obstacle is moved to free ground within this distance.</summary>
    const float StartReach = 2;

    readonly FootprintGrid grid;
    readonly CornerGraph graph;
    readonly NearestPlace nearest;
    readonly Func<Vector2, bool> isReachable;
    readonly List<Link> fromStart = [];
    readonly List<Link> fromEnd = [];
    Vector2 start;
    Vector2 end;
    Vector2 lookedFrom;
    bool hasLooked;

    public GroundMap(Vector2 min, Vector2 max)
    {
        grid = new FootprintGrid(min, max);
        graph = new CornerGraph(grid);
        nearest = new NearestPlace(grid);
        isReachable = IsReachable;
    }

    public void Add(Footprint footprint) => graph.Add(footprint);

    public void Remove(Footprint footprint) => graph.Remove(footprint);

    public bool TryFindNearest(Vector2 point, float distance, out Vector2 place) =>
        nearest.TryFind(point, distance, null, out place);

    /// <summary>Finds the shortest path, including both endpoints.</summary>
    public PathStatus FindWay(Vector2 from, Vector2 to, List<Vector2> way)
    {
        way.Clear();
        if (!TryFindNearest(from, StartReach, out start))
            return PathStatus.Invalid;
        hasLooked &= !graph.Refresh() && start == lookedFrom;
        end = to;
        way.Add(start);
        var status = PathStatus.Complete;
        if (!grid.IsFree(end) || !grid.IsClear(start, end))
        {
            // Stuck agents query many paths from one position, so its visibility is cached.
            if (!hasLooked)
                graph.LookAround(start, fromStart);
            (hasLooked, lookedFrom) = (true, start);
            if (!grid.IsFree(end) || !GoAround(way))
            {
                status = PathStatus.Partial;
                if (!nearest.TryFind(to, float.PositiveInfinity, isReachable, out var place))
                    place = start;
                end = place;
                if (!grid.IsClear(start, end))
                    graph.FindWay(start, fromStart, end, fromEnd, way);
            }
        }
        way.Add(end);
        Straighten(way);
        return status;
    }

    /// <summary>String pulling: removes corners that can be skipped.</summary>
    void Straighten(List<Vector2> way)
    {
        for (var i = 1; i < way.Count - 1; )
        {
            if (!grid.IsClear(way[i - 1], way[i + 1]))
            {
                i++;
                continue;
            }
            way.RemoveAt(i);
            i = Math.Max(1, i - 1);
        }
    }

    bool GoAround(List<Vector2> way)
    {
        graph.LookAround(end, fromEnd);
        return graph.AreConnected(fromStart, fromEnd) && graph.FindWay(start, fromStart, end, fromEnd, way);
    }

    /// <summary>Leaves the point's visible corners in fromEnd for the following search.</summary>
    bool IsReachable(Vector2 place)
    {
        if (grid.IsClear(start, place))
            return true;
        graph.LookAround(place, fromEnd);
        return graph.AreConnected(fromStart, fromEnd);
    }
}
