/*
 * Sorts colliders into three bounding-box trees and answers ray, sphere and box queries from them.
 * Moved only queues a collider; SyncTransforms brings the trees up to date at the start of each
 * public query and during Step, so several moves between queries cost one update. The trees yield
 * rough candidates, which the queries then filter by layer and exact shape. Step advances the
 * bodies, syncs the trees and passes the colliders moved since the last step to the contact
 * tracker.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Spatial queries over all enabled colliders, always using current transforms. Directions need not be normalized; a
/// zero direction hits nothing. Solid colliders are two-sided, triggers are included on request, and colliders
/// containing the origin are skipped.
/// </summary>
public sealed class PhysicsSpace
{
    /// <summary>Distance a collider can move before its AABB tree leaf is reinserted.</summary>
    const float TreeMargin = 0.2f;

    readonly DynamicAabbTree<Collider> solids = new();
    readonly DynamicAabbTree<Collider> sensors = new();
    readonly DynamicAabbTree<Collider> passiveTriggers = new();
    /// <summary>
    /// Waiting for a tree update and emptied by each sync, while moved collects until the next
    /// Step. A query between steps empties only this one, so contacts still learn of the move.
    /// </summary>
    readonly List<Collider> queued = [];
    readonly ContactTracker contacts;
    List<Collider> moved = [];
    /// <summary>
    /// Swapped with moved in each step, so both lists keep their capacity.
    /// </summary>
    List<Collider> compared = [];

    internal PhysicsSpace(World world)
    {
        contacts = new ContactTracker(world, this);
        Bodies = new BodySolver(this);
    }

    public static Vector3 Gravity => new(0, -9.81f, 0);

    internal BodySolver Bodies { get; }

    /// <summary>Finds the nearest collider on a ray.</summary>
    public bool Raycast(
        Vector3 origin,
        Vector3 direction,
        float distance,
        int mask,
        out Hit hit,
        bool withTriggers = false
    ) => SphereCast(origin, 0, direction, distance, mask, out hit, withTriggers);

    /// <summary>Finds the first collider hit by a moving sphere.</summary>
    public bool SphereCast(
        Vector3 origin,
        float radius,
        Vector3 direction,
        float distance,
        int mask,
        out Hit hit,
        bool withTriggers = false
    )
    {
        hit = default;
        if (!TryNormalise(ref direction))
            return false;
        SyncTransforms();
        var sphere = Convex.Sphere(origin, radius);
        // The distance is passed by reference and shrinks with each hit. After a solid hit at 5,
        // the sensors are swept only up to 5; one found at 3 replaces the hit and limits the
        // passive triggers to 3.
        var found = FindFirst(solids, sphere, direction, ref distance, mask, ref hit);
        if (withTriggers)
        {
            // The compound OR always runs the search. A short-circuit OR would skip the triggers
            // once a solid was hit, even if one of them is nearer.
            found |= FindFirst(sensors, sphere, direction, ref distance, mask, ref hit);
            found |= FindFirst(passiveTriggers, sphere, direction, ref distance, mask, ref hit);
        }
        return found;
    }

    /// <summary>Replaces the list's contents with all hits on a ray, nearest first.</summary>
    public void RaycastAll(
        Vector3 origin,
        Vector3 direction,
        float distance,
        int mask,
        List<Hit> hits,
        bool withTriggers = false
    )
    {
        // Cleared before the direction is checked, so a zero direction leaves an empty list and
        // not old hits.
        hits.Clear();
        if (!TryNormalise(ref direction))
            return;
        SyncTransforms();
        var point = Convex.Sphere(origin, 0);
        // Here the distance is passed by value, so each tree is swept over the full length.
        FindAll(solids, point, direction, distance, mask, hits);
        if (withTriggers)
        {
            FindAll(sensors, point, direction, distance, mask, hits);
            FindAll(passiveTriggers, point, direction, distance, mask, hits);
        }
        // The sort is not stable: hits at equal distance come in no fixed order.
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    /// <summary>Whether a sphere touches any collider.</summary>
    public bool Overlaps(Vector3 center, float radius, int mask, bool withTriggers = false)
    {
        SyncTransforms();
        var sphere = Convex.Sphere(center, radius);
        return AnyTouches(solids, sphere, mask)
            || (withTriggers && (AnyTouches(sensors, sphere, mask) || AnyTouches(passiveTriggers, sphere, mask)));
    }

    internal void Add(Collider collider)
    {
        // Only queues the collider. It gets its leaf in the next sync, which the queries run
        // before they search.
        Moved(collider);
        Body.Of(collider)?.ShapeChanged();
    }

    internal void Remove(Collider collider)
    {
        // The collider leaves its tree and body first and its contacts are ended last. If it is
        // still queued, the next sync skips it as long as it is not on.
        LeaveTree(collider);
        Bodies.Release(collider);
        Body.Of(collider)?.ShapeChanged();
        contacts.EndAll(collider);
    }

    internal void Moved(Collider collider)
    {
        // The two flags keep a collider from being listed twice without searching the lists. They
        // are separate because a sync clears only IsQueued and a step clears HasMoved.
        if (!collider.IsQueued)
            queued.Add(collider);
        collider.IsQueued = true;
        if (!collider.HasMoved)
            moved.Add(collider);
        collider.HasMoved = true;
    }

    internal void Step()
    {
        // The order matters: contacts must be compared after the bodies have moved and the trees
        // have caught up, or they would lag a step behind.
        Bodies.Step();
        SyncTransforms();
        (moved, compared) = (compared, moved);
        // Cleared after the swap and before contacts are raised. A collider moved during Raise
        // then goes into the fresh list for the next step, not into the one being read.
        foreach (var collider in compared)
            collider.HasMoved = false;
        // Drops colliders that are in no tree, either removed since they moved or with bounds that
        // are not finite.
        compared.RemoveAll(static collider => collider.Leaf < 0);
        contacts.Raise(compared);
        compared.Clear();
    }

    internal void Dispose() => Bodies.Dispose();

    internal void ReleaseDying() => contacts.EndDying();

    /// <summary>Broad phase: collects the sensors near the box and, on request, the other kinds of collider.</summary>
    internal void CollectNear(Bounds box, bool withPassive, bool withSolids, List<Collider> found)
    {
        // Neither syncs nor tests exact bounds. Step has synced before it raises contacts, and
        // callers must filter the result themselves.
        Collect(sensors, box, found);
        if (withPassive)
            Collect(passiveTriggers, box, found);
        if (withSolids)
            Collect(solids, box, found);
    }

    /// <summary>Collects the solid colliders whose bounds overlap the box.</summary>
    internal void CollectSolids(Bounds box, int mask, List<Collider> found)
    {
        // The tree overlap is only rough, so the collider's own bounds are tested against the box
        // below. The exact shape is not tested.
        SyncTransforms();
        var query = solids.Overlap(box);
        while (query.Next(out var collider))
            if (IsIn(mask, collider) && collider.Bounds.Intersects(box))
                found.Add(collider);
    }

    /// <summary>Returns false for near-zero or non-finite directions.</summary>
    internal static bool TryNormalise(ref Vector3 direction)
    {
        var length = direction.Length();
        // Written as a negated comparison so that NaN is rejected too. Components of about 1e20
        // overflow to an infinite length and also fail. A direction of (0, 3, 4) has length 5 and
        // becomes (0, 0.6, 0.8).
        if (!(length > 1e-5f) || !float.IsFinite(length))
            return false;
        direction /= length;
        return true;
    }

    void SyncTransforms()
    {
        foreach (var collider in queued)
        {
            // Cleared even if the collider is off, otherwise Moved could not queue it when it is
            // added again.
            collider.IsQueued = false;
            if (!collider.IsOn)
                continue;
            Bodies.Release(collider);
            // NaN bounds would corrupt the tree and hide other colliders.
            if (!float.IsFinite(collider.Bounds.Max.LengthSquared()))
                LeaveTree(collider);
            else if (collider.Leaf < 0)
                collider.Leaf = TreeOf(collider).Add(collider, collider.Bounds, TreeMargin);
            else
                TreeOf(collider).Move(collider.Leaf, collider.Bounds, TreeMargin);
        }
        queued.Clear();
    }

    void LeaveTree(Collider collider)
    {
        // Looks up the tree by the collider's present kind, so IsSensor and IsTrigger must not
        // change while it has a leaf, or the leaf would be removed from the wrong tree.
        if (collider.Leaf >= 0)
            TreeOf(collider).Remove(collider.Leaf);
        // A negative leaf means the collider is in no tree, so a second call does nothing.
        collider.Leaf = -1;
    }

    /// <summary>
    /// The sensor test comes first, so a sensor goes into its own tree whatever IsTrigger says.
    /// </summary>
    DynamicAabbTree<Collider> TreeOf(Collider collider) =>
        collider.IsSensor ? sensors
        : collider.IsTrigger ? passiveTriggers
        : solids;

    /// <summary>
    /// Each layer is one bit: layer 3 needs bit value 8 in the mask, and a mask of 0 matches
    /// nothing. The shift uses only the low five bits, so layers must lie between 0 and 31.
    /// </summary>
    static bool IsIn(int mask, Collider collider) => (mask & (1 << collider.Object.Layer)) != 0;

    static bool FindFirst(
        DynamicAabbTree<Collider> tree,
        in Convex sphere,
        Vector3 direction,
        ref float maxDistance,
        int mask,
        ref Hit hit
    )
    {
        var found = false;
        var query = tree.Sweep(sphere.Bounds, direction, maxDistance);
        while (query.Next(out var collider))
        {
            // A negative distance marks a collider that contains the origin. It is skipped without
            // shortening the sweep, so colliders behind it can still be hit.
            if (
                !IsIn(mask, collider)
                || !collider.Cast(sphere, direction, maxDistance, out var candidate)
                || candidate.Distance < 0
            )
                continue;
            // Written only on success, so a hit from a tree searched earlier survives if this one
            // finds nothing nearer.
            hit = candidate;
            query.MaxDistance = maxDistance = candidate.Distance;
            found = true;
        }
        return found;
    }

    static void FindAll(
        DynamicAabbTree<Collider> tree,
        in Convex point,
        Vector3 direction,
        float maxDistance,
        int mask,
        List<Hit> hits
    )
    {
        var query = tree.Sweep(point.Bounds, direction, maxDistance);
        // Cast returns one hit, so a collider appears at most once, even if the ray passes through
        // several triangles of a mesh.
        while (query.Next(out var collider))
            if (IsIn(mask, collider) && collider.Cast(point, direction, maxDistance, out var hit) && hit.Distance >= 0)
                hits.Add(hit);
    }

    static bool AnyTouches(DynamicAabbTree<Collider> tree, in Convex sphere, int mask)
    {
        var query = tree.Overlap(sphere.Bounds);
        while (query.Next(out var collider))
            if (IsIn(mask, collider) && collider.Touches(sphere, 0))
                return true;
        return false;
    }

    static void Collect(DynamicAabbTree<Collider> tree, Bounds box, List<Collider> found)
    {
        // Leaves are padded by up to the tree margin, so this can return colliders that lie
        // slightly outside the box.
        var query = tree.Overlap(box);
        while (query.Next(out var collider))
            found.Add(collider);
    }
}
