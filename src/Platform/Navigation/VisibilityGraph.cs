using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// Pathfinding by weighted A* over a visibility graph of obstacle corners. In dense areas a corner links only to the
/// nearest corners in each direction. Adding or removing an obstacle recomputes only the corners that can see it.
/// </summary>
sealed class VisibilityGraph(FootprintGrid grid)
{
    const int PerFootprint = Footprint.MaxCorners;

    /// <summary>Once this many corners are visible, they occlude corners behind them.</summary>
    const int DenseLinkCount = 12;

    /// <summary>Paths may be this much longer than optimal, which avoids expanding ties.</summary>
    const float HeuristicWeight = 1.02f;

    readonly Stack<int> freeSlots = [];
    readonly List<int> stale = [];
    readonly List<Footprint> near = [];
    readonly List<Link> fromPoint = [];
    readonly PriorityQueue<int, float> open = new();
    readonly float[] ownSight = new float[Horizon.Sectors];
    readonly List<(int From, Link Link)> pairs = [];
    Corner[] corners = [];
    Link[] links = [];
    int linkCount;
    float[] sights = [];
    bool hasChanged;
    int query;

    struct Corner
    {
        /// <summary>Null while the slot is unused.</summary>
        public Footprint? Owner;
        public Vector2 Position;

        /// <summary>Corners visible from this one.</summary>
        public List<Link>? Visible;
        public bool IsFree;
        public bool IsStale;
        public int FirstLink;
        public int Region;

        // A* state from the last query that visited this corner.
        public int Query;
        public int Previous;
        public float Length;
    }

    public void Add(Footprint footprint)
    {
        if (!freeSlots.TryPop(out var slot))
        {
            slot = corners.Length / PerFootprint;
            var size = Math.Max(64, slot * 2);
            for (var i = size - 1; i > slot; i--)
                freeSlots.Push(i);
            Array.Resize(ref corners, size * PerFootprint);
            Array.Resize(ref sights, size * PerFootprint * Horizon.Sectors);
        }
        footprint.Slot = slot;
        grid.Add(footprint);
        InvalidateAround(footprint);
        for (var i = 0; i < footprint.Corners.Length; i++)
        {
            ref var corner = ref corners[slot * PerFootprint + i];
            corner.Position = footprint.Corners[i];
            corner.Owner = footprint;
            MarkStale(slot * PerFootprint + i);
        }
    }

    public void Remove(Footprint footprint)
    {
        grid.Remove(footprint);
        InvalidateAround(footprint);
        for (var i = 0; i < footprint.Corners.Length; i++)
        {
            ref var corner = ref corners[footprint.Slot * PerFootprint + i];
            corner.Owner = null;
            corner.IsFree = false;
            corner.Visible?.Clear();
        }
        freeSlots.Push(footprint.Slot);
    }

    /// <summary>Recomputes stale corners. Returns false when nothing has changed.</summary>
    public bool Refresh()
    {
        if (!hasChanged)
            return false;
        hasChanged = false;
        // Allow corners slightly outside the ground, for paths along its edge.
        foreach (var index in stale)
            corners[index].IsFree =
                corners[index].Owner is not null && grid.IsFree(corners[index].Position, 2 * Footprint.Clearance);
        foreach (var index in stale)
        {
            ref var corner = ref corners[index];
            corner.IsStale = false;
            corner.Visible ??= [];
            if (corner.IsFree)
                FindVisible(corner.Position, HorizonOf(index), corner.Visible);
            else
                corner.Visible.Clear();
        }
        stale.Clear();
        RebuildLinks();
        return true;
    }

    /// <summary>Finds the corners visible from a point.</summary>
    public void FindVisible(Vector2 position, List<Link> visible) =>
        FindVisible(position, new Horizon(position, ownSight), visible);

    /// <summary>Whether a point is in the same connected region as the start, which sees these corners.</summary>
    public bool IsConnected(List<Link> fromStart, Vector2 point)
    {
        if (fromStart.Count == 0)
            return false;
        // One visible corner tells the region.
        FindVisible(point, new Horizon(point, ownSight), fromPoint, limit: 1);
        return fromPoint.Count > 0 && Root(fromPoint[0].To) == Root(fromStart[0].To);
    }

    /// <summary>
    /// Appends the corners of the shortest path, excluding its endpoints. Returns false when there is none.
    /// </summary>
    public bool FindPath(List<Link> fromStart, Vector2 end, List<Vector2> path)
    {
        query++;
        open.Clear();
        foreach (var link in fromStart)
            Relax(link, -1, link.Length, end);
        while (open.TryDequeue(out var index, out var estimate))
        {
            ref var corner = ref corners[index];
            // Stale queue entry: a shorter route was found after it was enqueued.
            if (estimate > Estimate(corner, end) + 1e-3f)
                continue;
            if (IsTangent(index, end) && grid.IsClear(end, corner.Position))
            {
                AddRoute(index, path);
                return true;
            }
            foreach (var link in LinksOf(index))
                Relax(link, index, corner.Length + link.Length, end);
        }
        return false;
    }

    void AddRoute(int last, List<Vector2> path)
    {
        var first = path.Count;
        for (; last >= 0; last = corners[last].Previous)
            path.Add(corners[last].Position);
        path.Reverse(first, path.Count - first);
    }

    /// <summary>Whether the corner is at the edge of its obstacle as seen from the point, so that a path can turn there.</summary>
    bool IsTangent(int index, Vector2 point)
    {
        var (left, right) = corners[index].Owner!.TangentsFrom(point);
        return index % PerFootprint == left || index % PerFootprint == right;
    }

    void Relax(Link link, int previous, float length, Vector2 end)
    {
        ref var corner = ref corners[link.To];
        if (corner.Query == query && corner.Length <= length)
            return;
        corner.Query = query;
        corner.Previous = previous;
        corner.Length = length;
        open.Enqueue(link.To, Estimate(corner, end));
    }

    static float Estimate(in Corner corner, Vector2 end) =>
        corner.Length + Vector2.Distance(corner.Position, end) * HeuristicWeight;

    /// <summary>Finds the visible corners, nearest cells first, until it has at least this many.</summary>
    void FindVisible(Vector2 position, Horizon horizon, List<Link> visible, int limit = int.MaxValue)
    {
        near.Clear();
        visible.Clear();
        horizon.Clear();
        var search = grid.BeginSearch();
        for (var ring = 0; grid.Collect(position, ring, horizon, search, near); ring++)
        {
            foreach (var footprint in near)
            {
                if (visible.Count >= limit)
                    return;
                if (horizon.IsHidden(footprint.Min, footprint.Max))
                    continue;
                var (left, right) = footprint.TangentsFrom(position);
                AddIfVisible(footprint, right, horizon);
                AddIfVisible(footprint, left, horizon);
                horizon.Occlude(footprint.Outline[right], footprint.Outline[left], footprint.MaxDistance(position));
            }
            near.Clear();
            // In dense areas, farther corners in about the same direction are reached through these.
            if (visible.Count > DenseLinkCount)
                foreach (var link in visible)
                    horizon.Occlude(corners[link.To].Position, link.Length);
        }
        foreach (var link in visible)
            horizon.Open(corners[link.To].Position, link.Length);

        void AddIfVisible(Footprint footprint, int corner, Horizon horizon)
        {
            var index = footprint.Slot * PerFootprint + corner;
            var target = corners[index].Position;
            if (!corners[index].IsFree || horizon.IsHidden(target) || !grid.IsClear(position, target))
                return;
            visible.Add(new Link(index, Vector2.Distance(position, target)));
        }
    }

    Horizon HorizonOf(int index) =>
        new(corners[index].Position, sights.AsSpan(index * Horizon.Sectors, Horizon.Sectors));

    /// <summary>Marks stale every corner that may see the footprint or lies inside it.</summary>
    void InvalidateAround(Footprint footprint)
    {
        hasChanged = true;
        for (var index = 0; index < corners.Length; index++)
        {
            ref var corner = ref corners[index];
            if (corner.Owner is null || corner.IsStale)
                continue;
            if (
                corner.IsFree
                    ? !HorizonOf(index).IsHidden(footprint.Min, footprint.Max)
                    : footprint.MinDistance(corner.Position) <= 0
            )
                MarkStale(index);
        }
    }

    void MarkStale(int index)
    {
        if (!corners[index].IsStale)
            stale.Add(index);
        corners[index].IsStale = true;
    }

    /// <summary>Makes the links symmetric and computes connected regions with union-find.</summary>
    void RebuildLinks()
    {
        pairs.Clear();
        for (var i = 0; i < corners.Length; i++)
            (corners[i].Region, corners[i].FirstLink) = (i, 0);
        for (var i = 0; i < corners.Length; i++)
        {
            if (!corners[i].IsFree)
                continue;
            foreach (var link in corners[i].Visible!)
            {
                if (link.To < i && Sees(link.To, i))
                    continue;
                pairs.Add((i, link));
                corners[i].FirstLink++;
                corners[link.To].FirstLink++;
                corners[Root(i)].Region = Root(link.To);
            }
        }
        // Prefix sums; filling each range from its end leaves FirstLink at its start.
        var total = 0;
        for (var i = 0; i < corners.Length; i++)
            corners[i].FirstLink = total += corners[i].FirstLink;
        if (links.Length < total)
            links = new Link[total * 3 / 2];
        foreach (var (from, link) in pairs)
        {
            links[--corners[from].FirstLink] = link;
            links[--corners[link.To].FirstLink] = link with { To = from };
        }
        linkCount = total;
    }

    bool Sees(int corner, int other)
    {
        foreach (var link in corners[corner].Visible!)
            if (link.To == other)
                return true;
        return false;
    }

    ReadOnlySpan<Link> LinksOf(int index)
    {
        var end = index + 1 < corners.Length ? corners[index + 1].FirstLink : linkCount;
        return links.AsSpan(corners[index].FirstLink, end - corners[index].FirstLink);
    }

    int Root(int index)
    {
        while (corners[index].Region != index)
            index = corners[index].Region = corners[corners[index].Region].Region;
        return index;
    }
}

/// <summary>An edge of the visibility graph.</summary>
readonly record struct Link(int To, float Length);
