using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// Best-first search for the nearest free point. If the query point is blocked, the result lies on an uncovered part of
/// a footprint edge or the ground's border.
/// </summary>
sealed class NearestPointSearch(FootprintGrid grid)
{
    /// <summary>Distance kept from the intersection of two edges.</summary>
    const float Margin = 0.002f;

    readonly List<Footprint> ring = [];
    readonly List<Footprint> beside = [];
    readonly List<(float Enter, float Leave)> covered = [];

    /// <summary>Edges keyed by their minimum distance, and candidate points (stored with equal ends).</summary>
    readonly PriorityQueue<(Vector2 From, Vector2 To), float> open = new();

    /// <summary>Finds the nearest free point within the distance that passes the optional filter.</summary>
    public bool TryFind(Vector2 point, float distance, Func<Vector2, bool>? filter, out Vector2 result)
    {
        result = point;
        if (grid.IsFree(point) && (filter is null || filter(point)))
            return true;
        open.Clear();
        var (min, max) = (grid.Min, grid.Max);
        AddEdge(point, min, new Vector2(max.X, min.Y));
        AddEdge(point, new Vector2(max.X, min.Y), max);
        AddEdge(point, max, new Vector2(min.X, max.Y));
        AddEdge(point, new Vector2(min.X, max.Y), min);
        var search = grid.BeginSearch();
        var hasMore = true;
        for (var i = 0; hasMore; i++)
        {
            ring.Clear();
            hasMore = grid.Collect(point, i, default, search, ring);
            foreach (var footprint in ring)
            {
                var last = footprint.Corners[^1];
                foreach (var next in footprint.Corners)
                {
                    AddEdge(point, last, next);
                    last = next;
                }
            }
            // Later rings hold nothing closer than this.
            var known = hasMore ? MathF.Min(FootprintGrid.MinDistance(i + 1), distance) : distance;
            while (open.TryPeek(out var edge, out var minDistance) && minDistance <= known)
            {
                open.Dequeue();
                if (edge.From != edge.To)
                    AddCandidates(point, edge.From, edge.To);
                else if (grid.IsFree(edge.From) && (filter is null || filter(edge.From)))
                {
                    result = edge.From;
                    return true;
                }
            }
            if (known >= distance)
                return false;
        }
        return false;
    }

    void AddEdge(Vector2 point, Vector2 from, Vector2 to) =>
        open.Enqueue((from, to), Vector2.Distance(point, Vector2.Lerp(from, to, NearestOn(point, from, to))));

    /// <summary>Enqueues the nearest point of each free part of an edge.</summary>
    void AddCandidates(Vector2 point, Vector2 from, Vector2 to)
    {
        beside.Clear();
        covered.Clear();
        grid.Collect(Vector2.Min(from, to), Vector2.Max(from, to), beside);
        foreach (var footprint in beside)
            if (footprint.ClipSegment(from, to, out var enter, out var leave))
                covered.Add((enter, leave));
        covered.Sort(static (a, b) => a.Enter.CompareTo(b.Enter));
        covered.Add((1, 1));
        var nearest = NearestOn(point, from, to);
        var margin = Margin / Vector2.Distance(from, to);
        var begin = 0f;
        foreach (var (enter, leave) in covered)
        {
            if (enter - begin >= 2 * margin)
            {
                var result = Vector2.Lerp(from, to, Math.Clamp(nearest, begin + margin, enter - margin));
                open.Enqueue((result, result), Vector2.Distance(point, result));
            }
            begin = MathF.Max(begin, leave);
        }
    }

    /// <summary>Parameter from 0 to 1 of the closest point on a segment.</summary>
    static float NearestOn(Vector2 point, Vector2 from, Vector2 to) =>
        Math.Clamp(Vector2.Dot(point - from, to - from) / Vector2.DistanceSquared(from, to), 0, 1);
}
