using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// Finds the free place that is nearest to a point. Where the point itself is not free, that lies on the edge of a
/// footprint or of the ground, as far as no other footprint covers the edge.
/// </summary>
sealed class NearestPlace(FootprintGrid grid)
{
    /// <summary>Places found on an edge that another footprint cuts lie this far from the cut.</summary>
    const float Margin = 0.002f;

    readonly List<Footprint> ring = [];
    readonly List<Footprint> beside = [];
    readonly List<(float Enter, float Leave)> covered = [];
    Vector2 point;
    Vector2 found;
    float best;
    Func<Vector2, bool>? isWanted;

    /// <summary>Within the distance. With a condition, the nearest place that meets it.</summary>
    public bool TryFind(Vector2 point, float distance, Func<Vector2, bool>? isWanted, out Vector2 place)
    {
        place = point;
        if (grid.IsFree(point) && (isWanted is null || isWanted(point)))
            return true;
        (this.point, this.isWanted, best, found) = (point, isWanted, distance, new Vector2(float.NaN));
        var (min, max) = (grid.Min, grid.Max);
        ConsiderEdge(min, new Vector2(max.X, min.Y));
        ConsiderEdge(new Vector2(max.X, min.Y), max);
        ConsiderEdge(max, new Vector2(min.X, max.Y));
        ConsiderEdge(new Vector2(min.X, max.Y), min);
        var search = grid.BeginSearch();
        for (var i = 0; FootprintGrid.NearestOf(i) <= best; i++)
        {
            ring.Clear();
            if (!grid.Collect(point, i, default, search, ring))
                break;
            foreach (var footprint in ring)
            {
                if (footprint.NearestOf(point) > best)
                    continue;
                var last = footprint.Corners[^1];
                foreach (var next in footprint.Corners)
                {
                    ConsiderEdge(last, next);
                    last = next;
                }
            }
        }
        place = found;
        return !float.IsNaN(found.X);
    }

    /// <summary>Looks for the nearest place on one edge.</summary>
    void ConsiderEdge(Vector2 from, Vector2 to)
    {
        var edge = to - from;
        var length = edge.Length();
        var nearest = Math.Clamp(Vector2.Dot(point - from, edge) / (length * length), 0, 1);
        if (!(Vector2.Distance(point, from + edge * nearest) <= best))
            return;
        beside.Clear();
        covered.Clear();
        grid.Collect(Vector2.Min(from, to), Vector2.Max(from, to), beside);
        foreach (var footprint in beside)
            if (footprint.Covers(from, to, out var enter, out var leave))
                covered.Add((enter, leave));
        covered.Sort(static (a, b) => a.Enter.CompareTo(b.Enter));
        var free = 0f;
        foreach (var (enter, leave) in covered)
        {
            ConsiderGap(from, edge, nearest, free, enter, Margin / length);
            free = MathF.Max(free, leave);
        }
        ConsiderGap(from, edge, nearest, free, 1, Margin / length);
    }

    void ConsiderGap(Vector2 from, Vector2 edge, float nearest, float begin, float end, float margin)
    {
        if (end - begin < 2 * margin)
            return;
        var place = from + edge * Math.Clamp(nearest, begin + margin, end - margin);
        var distance = Vector2.Distance(point, place);
        if (distance > best || !grid.IsFree(place) || (isWanted is not null && !isWanted(place)))
            return;
        (best, found) = (distance, place);
    }
}
