using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// A short way between obstacles is straight from corner to corner. Each corner knows the corners in sight, in a thicket
/// only the nearest in every direction; when an obstacle comes or goes, only what sees it looks around anew.
/// </summary>
sealed class CornerGraph(FootprintGrid grid)
{
    const int PerFootprint = Footprint.MaxCorners;

    /// <summary>With more corners than these in sight, nobody looks past them.</summary>
    const int Plenty = 12;

    /// <summary>A way that may be this much longer than the best is taken without trying all that are as good.</summary>
    const float Haste = 1.02f;

    readonly Stack<int> freeSlots = [];
    readonly List<int> stale = [];
    readonly List<Footprint> near = [];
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
        public Vector2 Place;

        /// <summary>What it found when it looked around.</summary>
        public List<Link>? Seen;
        public bool IsUsed;
        public bool IsFree;
        public bool IsStale;
        public int FirstLink;
        public int Region;

        // What the last query that came here found out.
        public int Query;
        public int Before;
        public float Length;
        public int EndQuery;
        public float ToEnd;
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
        MarkWhatSees(footprint);
        for (var i = 0; i < footprint.Corners.Length; i++)
        {
            ref var corner = ref corners[slot * PerFootprint + i];
            corner.Place = footprint.Corners[i];
            corner.IsUsed = true;
            MarkStale(slot * PerFootprint + i);
        }
    }

    public void Remove(Footprint footprint)
    {
        grid.Remove(footprint);
        MarkWhatSees(footprint);
        for (var i = 0; i < footprint.Corners.Length; i++)
        {
            ref var corner = ref corners[footprint.Slot * PerFootprint + i];
            corner.IsUsed = corner.IsFree = false;
            corner.Seen?.Clear();
        }
        freeSlots.Push(footprint.Slot);
    }

    /// <summary>Brings all corners in line with what stands on the ground now. False when nothing has changed.</summary>
    public bool Refresh()
    {
        if (!hasChanged)
            return false;
        hasChanged = false;
        // Whoever squeezes past at the very edge of the ground turns a hair outside of it.
        foreach (var index in stale)
            corners[index].IsFree = corners[index].IsUsed && grid.IsFree(corners[index].Place, 2 * Footprint.Clearance);
        foreach (var index in stale)
        {
            ref var corner = ref corners[index];
            corner.IsStale = false;
            corner.Seen ??= [];
            if (corner.IsFree)
                LookAround(corner.Place, HorizonOf(index), corner.Seen);
            else
                corner.Seen.Clear();
        }
        stale.Clear();
        Join();
        return true;
    }

    /// <summary>The corners that a way from this point can turn at.</summary>
    public void LookAround(Vector2 place, List<Link> seen) => LookAround(place, new Horizon(place, ownSight), seen);

    /// <summary>Whether two places that see these corners can be reached from one another.</summary>
    public bool AreConnected(List<Link> one, List<Link> other) =>
        one.Count > 0 && other.Count > 0 && Root(one[0].To) == Root(other[0].To);

    /// <summary>The corners of the shortest way, without its two ends. False when there is none.</summary>
    public bool FindWay(Vector2 start, List<Link> fromStart, Vector2 end, List<Link> fromEnd, List<Vector2> way)
    {
        query++;
        open.Clear();
        foreach (var link in fromEnd)
        {
            ref var corner = ref corners[link.To];
            (corner.EndQuery, corner.ToEnd) = (query, link.Length);
        }
        foreach (var link in fromStart)
            Reach(link, -1, link.Length, end);
        var (last, shortest) = (-1, float.PositiveInfinity);
        while (open.TryDequeue(out var index, out var least) && least < shortest)
        {
            ref var corner = ref corners[index];
            // It was reached on a shorter way since it was put on the list.
            if (least > Estimate(corner, end) + 1e-3f)
                continue;
            if (corner.EndQuery == query && corner.Length + corner.ToEnd < shortest)
                (last, shortest) = (index, corner.Length + corner.ToEnd);
            foreach (var link in LinksOf(index))
                Reach(link, index, corner.Length + link.Length, end);
        }
        if (last < 0)
            return false;
        var first = way.Count;
        for (; last >= 0; last = corners[last].Before)
            way.Add(corners[last].Place);
        way.Reverse(first, way.Count - first);
        return true;
    }

    void Reach(Link link, int before, float length, Vector2 end)
    {
        ref var corner = ref corners[link.To];
        if (corner.Query == query && corner.Length <= length)
            return;
        corner.Query = query;
        corner.Before = before;
        corner.Length = length;
        open.Enqueue(link.To, Estimate(corner, end));
    }

    static float Estimate(in Corner corner, Vector2 end) => corner.Length + Vector2.Distance(corner.Place, end) * Haste;

    void LookAround(Vector2 place, Horizon horizon, List<Link> seen)
    {
        seen.Clear();
        horizon.Clear();
        var search = grid.BeginSearch();
        for (var ring = 0; grid.Collect(place, ring, horizon, search, near); ring++)
        {
            foreach (var footprint in near)
            {
                if (horizon.IsHidden(footprint.Min, footprint.Max))
                    continue;
                var (left, right) = footprint.SeenFrom(place);
                AddIfSeen(footprint, right, horizon);
                AddIfSeen(footprint, left, horizon);
                horizon.Cover(footprint.Outline[right], footprint.Outline[left], footprint.FurthestOf(place));
            }
            near.Clear();
            // In a thicket, what lies further away in about the same direction is reached by way of these corners.
            if (seen.Count > Plenty)
                foreach (var link in seen)
                    horizon.Cover(corners[link.To].Place, link.Length);
        }
        foreach (var link in seen)
            horizon.Open(corners[link.To].Place, link.Length);

        void AddIfSeen(Footprint footprint, int corner, Horizon horizon)
        {
            var index = footprint.Slot * PerFootprint + corner;
            var target = corners[index].Place;
            if (!corners[index].IsFree || horizon.IsHidden(target) || !grid.IsClear(place, target))
                return;
            seen.Add(new Link(index, Vector2.Distance(place, target)));
        }
    }

    Horizon HorizonOf(int index) => new(corners[index].Place, sights.AsSpan(index * Horizon.Sectors, Horizon.Sectors));

    /// <summary>Whoever may see the footprint has to look around anew, and whoever stands in it.</summary>
    void MarkWhatSees(Footprint footprint)
    {
        hasChanged = true;
        for (var index = 0; index < corners.Length; index++)
        {
            ref var corner = ref corners[index];
            if (!corner.IsUsed || corner.IsStale)
                continue;
            if (
                corner.IsFree
                    ? !HorizonOf(index).IsHidden(footprint.Min, footprint.Max)
                    : footprint.NearestOf(corner.Place) <= 0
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

    /// <summary>
    /// Who sees is seen, but each looks only as far as it must: here both learn of it. What is linked is one region.
    /// </summary>
    void Join()
    {
        pairs.Clear();
        for (var i = 0; i < corners.Length; i++)
            (corners[i].Region, corners[i].FirstLink) = (i, 0);
        for (var i = 0; i < corners.Length; i++)
        {
            if (!corners[i].IsFree)
                continue;
            foreach (var link in corners[i].Seen!)
            {
                if (link.To < i && Sees(link.To, i))
                    continue;
                pairs.Add((i, link));
                corners[i].FirstLink++;
                corners[link.To].FirstLink++;
                corners[Root(i)].Region = Root(link.To);
            }
        }
        // Each one's links follow those of the one before; filling them in from the end leaves the first.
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
        foreach (var link in corners[corner].Seen!)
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

/// <summary>A corner in sight.</summary>
readonly record struct Link(int To, float Length);
