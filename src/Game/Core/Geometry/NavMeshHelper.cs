/*
 * Answers navmesh queries against the current world: snapping a point, and finding a path that
 * ends near a target. Both path searches write into one scratch path per thread and copy its
 * corners into an array before returning, so callers own their result. FindPath accepts a partial
 * path that ends close enough, while FindPathToReachablePoint compares complete paths to several
 * endpoints and keeps the shortest.
 */
using System.Numerics;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

/// <summary>Navmesh snapping and pathfinding helpers.</summary>
public static class NavMeshHelper
{
    /// <summary>Maximum distance in metres that a spawn point is moved to reach the navmesh.</summary>
    public const float SpawnSnapRadius = 5;

    const float MaxSpokeSnapRadius = 0.5f;

    const float Cos120 = -0.5f;
    const float Sin120 = 0.8660254f;

    /// <summary>
    /// Created on first use, because an initializer on a thread-static field runs for one thread
    /// only. The next search overwrites its contents.
    /// </summary>
    [ThreadStatic]
    static NavigationPath? scratchPath;

    static NavigationPath ScratchPath => scratchPath ??= new NavigationPath();

    public static bool TrySnapToNavMesh(Vector3 position, float maxDistance, out Vector3 snapped) =>
        World.Current.Navigation.TryFindNearest(position, maxDistance, out snapped);

    public static bool IsPointOnNavMesh(Vector3 point, float maxDistance) =>
        TrySnapToNavMesh(point, maxDistance, out _);

    /// <summary>
    /// Returns a complete or partial path that ends within <paramref name="indent"/> of the target, seen from above, or null.
    /// </summary>
    public static Vector3[]? FindPath(
        Vector3 ownerPosition,
        Vector3 targetPosition,
        float indent,
        int areaMask = NavigationSpace.AllAreas
    )
    {
        var path = ScratchPath;
        if (!World.Current.Navigation.FindPath(ownerPosition, targetPosition, path, areaMask, indent))
            return null;
        // A partial path can stop anywhere, so its last corner is checked against the target.
        return path.Corners[^1].GroundDistance(targetPosition) <= indent ? [.. path.Corners] : null;
    }

    /// <summary>
    /// Returns the shortest complete path to the target. If the target is off the navmesh, also tries three points
    /// around it within the offset.
    /// </summary>
    public static Vector3[]? FindPathToReachablePoint(
        Vector3 fromPosition,
        Vector3 toPosition,
        float maxOffsetFromTarget
    )
    {
        var snapRadius = maxOffsetFromTarget - 0.001f;
        if (!TrySnapToNavMesh(toPosition, snapRadius, out var nearest))
            return null;
        Vector3[]? best = null;
        var bestLength = float.MaxValue;
        TryCandidatePath(fromPosition, nearest, ref best, ref bestLength);
        // Within 1 cm the target itself is reachable. Otherwise the spokes are tried, also when
        // the target is on the navmesh but has no complete path.
        if (best is not null && Vector3.DistanceSquared(nearest, toPosition) < 0.0001f)
            return best;

        // Spoke length plus snap radius stays 1 mm below the allowed offset: for 2 m, the radius
        // is 0.5 and the spoke 1.499.
        snapRadius = MathF.Min(snapRadius * 0.5f, MaxSpokeSnapRadius);
        var spokeDistance = maxOffsetFromTarget - snapRadius - 0.001f;
        var toStart = new Vector2(fromPosition.X - toPosition.X, fromPosition.Z - toPosition.Z);
        // A start directly above or below the target gives no direction for the first spoke.
        if (!(spokeDistance > 0) || !(toStart.LengthSquared() > 0.0001f))
            return best;
        var spoke = Vector2.Normalize(toStart) * spokeDistance;
        // The first spoke points towards the start, the other two are it turned by 120 degrees
        // either way.
        TrySpoke(spoke.X, spoke.Y);
        TrySpoke(Cos120 * spoke.X - Sin120 * spoke.Y, Sin120 * spoke.X + Cos120 * spoke.Y);
        TrySpoke(Cos120 * spoke.X + Sin120 * spoke.Y, -Sin120 * spoke.X + Cos120 * spoke.Y);
        return best;

        void TrySpoke(float x, float z)
        {
            var placement = toPosition + new Vector3(x, 0, z);
            if (TrySnapToNavMesh(placement, snapRadius, out var endpoint))
                TryCandidatePath(fromPosition, endpoint, ref best, ref bestLength);
        }
    }

    static void TryCandidatePath(Vector3 fromPosition, Vector3 endpoint, ref Vector3[]? best, ref float bestLength)
    {
        var path = ScratchPath;
        if (
            !World.Current.Navigation.FindPath(fromPosition, endpoint, path, tolerance: 0)
            || path.Status != PathStatus.Complete
        )
            return;
        var length = ComputePathLength(path.Corners);
        // On a tie the earlier candidate stays.
        if (length >= bestLength)
            return;
        bestLength = length;
        // The array is reused when the corner count matches; it has not left the calling search
        // yet.
        if (best?.Length != path.Corners.Count)
            best = new Vector3[path.Corners.Count];
        for (var i = 0; i < best.Length; i++)
            best[i] = path.Corners[i];
    }

    /// <summary>
    /// Includes height differences; zero for fewer than two corners.
    /// </summary>
    public static float ComputePathLength(IReadOnlyList<Vector3> corners)
    {
        var length = 0f;
        for (var i = 1; i < corners.Count; i++)
            length += Vector3.Distance(corners[i - 1], corners[i]);
        return length;
    }
}
