/*
 * Keeps a flat X/Z map of the ground and answers nearest-point and path queries on it. Build
 * replaces the ground, its bounds and the map, then passes the world's obstacles through
 * UpdateObstacle, which keeps the map and the footprint table in step. Queries drop the height,
 * search the map and put the result back on the ground with downward rays. Without a map they find
 * nothing.
 */
using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// The navigable ground of a location: the bounding rectangle of its ground colliders, at their height, minus all
/// <see cref="NavigationObstacle"/>s. Used only while enabled.
/// </summary>
public sealed class WalkableSurface : Component
{
    /// <summary>Agent radius plus a small margin.</summary>
    const float WalkerRadius = 0.35f;

    const float WalkerHeight = 1.8f;

    /// <summary>
    /// Footprints as they were added to the map. A moved obstacle must be taken out with its old
    /// footprint, not its current one.
    /// </summary>
    readonly Dictionary<NavigationObstacle, Footprint> footprints = [];
    readonly List<Vector2> points = [];
    Collider[] ground = [];
    GroundMap? map;
    Bounds bounds;

    /// <summary>Area index from 0 to 31, matched against query masks.</summary>
    public int Area { get; set; }

    /// <summary>Rebuilds the surface from the colliders immediately.</summary>
    public void Build(params ReadOnlySpan<Collider> colliders)
    {
        // Must precede the obstacle loop, or UpdateObstacle would remove footprints of the old map
        // from the new one.
        footprints.Clear();
        ground = colliders.ToArray();
        map = null;
        if (ground.Length == 0)
            return;
        bounds = ground[0].Bounds;
        foreach (var collider in ground)
            bounds = bounds.With(collider.Bounds);
        map = new GroundMap(Flat(bounds.Min), Flat(bounds.Max));
        foreach (var obstacle in World.Navigation.Obstacles)
            UpdateObstacle(obstacle);
    }

    protected override void OnAwake() => World.Navigation.Surfaces.Add(this);

    protected override void OnDestroyed() => World.Navigation.Surfaces.Remove(this);

    /// <summary>Updates the footprint of an added, removed or moved obstacle.</summary>
    internal void UpdateObstacle(NavigationObstacle obstacle)
    {
        if (footprints.Remove(obstacle, out var old))
            map?.Remove(old);
        if (
            map is null
            || !obstacle.IsOn
            || obstacle.FootprintOn(bounds, WalkerRadius, WalkerHeight) is not { } footprint
        )
            return;
        footprints.Add(obstacle, footprint);
        map.Add(footprint);
    }

    internal bool TryFindNearest(Vector3 point, float distance, out Vector3 found)
    {
        found = point;
        if (map is null || !map.TryFindNearest(Flat(point), distance, out var flat))
            return false;
        found = ProjectToGround(flat);
        // The map search ignores height, so the distance is checked again in 3D: a point 3 m above
        // flat ground fails with a distance of 2.
        return Vector3.Distance(point, found) <= distance;
    }

    internal void FindPath(Vector3 from, Vector3 to, float tolerance, NavigationPath path)
    {
        path.Points.Clear();
        path.Status = map?.FindPath(Flat(from), Flat(to), points, tolerance) ?? PathStatus.Invalid;
        if (path.Status == PathStatus.Invalid)
            return;
        foreach (var flat in points)
            path.Points.Add(ProjectToGround(flat));
    }

    Vector3 ProjectToGround(Vector2 flat)
    {
        var point = new Vector3(flat.X, bounds.Max.Y, flat.Y);
        if (bounds.Extents.Y == 0)
            return point;
        var height = float.NegativeInfinity;
        // Rays start 1 above the top and end 1 below the bottom: for ground from 0 to 4, from 5
        // down to -1. The highest hit wins.
        foreach (var collider in ground)
            if (collider.Raycast(point + Vector3.UnitY, -Vector3.UnitY, bounds.Size.Y + 2, out var hit))
                height = MathF.Max(height, hit.Point.Y);
        return float.IsFinite(height) ? point with { Y = height } : point;
    }

    static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}
