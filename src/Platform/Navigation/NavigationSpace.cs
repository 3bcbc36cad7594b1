using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// Pathfinding and nearest-point queries over all walkable surfaces. Results always reflect the current obstacles. An
/// area mask filters the surfaces.
/// </summary>
public sealed class NavigationSpace
{
    public const int AllAreas = -1;

    /// <summary>Changed obstacles, applied lazily on the next query.</summary>
    readonly HashSet<NavigationObstacle> moved = [];

    internal List<WalkableSurface> Surfaces { get; } = [];

    internal HashSet<NavigationObstacle> Obstacles { get; } = [];

    /// <summary>Finds the nearest walkable point within a 3D distance.</summary>
    public bool TryFindNearest(Vector3 point, float distance, out Vector3 nearest, int areas = AllAreas) =>
        FindSurface(point, distance, areas, out nearest) is not null;

    /// <summary>
    /// Returns false when there is no ground at the start. An unreachable end gives a <see cref="PathStatus.Partial"/>
    /// path to the nearest reachable point.
    /// </summary>
    /// <param name="tolerance">
    /// Search radius for that point around an unreachable end; without one, the path stays at the start. The search is
    /// slow over long distances.
    /// </param>
    public bool FindPath(
        Vector3 from,
        Vector3 to,
        NavigationPath path,
        int areas = AllAreas,
        float tolerance = float.PositiveInfinity
    )
    {
        path.Points.Clear();
        path.Status = PathStatus.Invalid;
        FindSurface(from, float.PositiveInfinity, areas, out _)?.FindPath(from, to, tolerance, path);
        return path.Status != PathStatus.Invalid;
    }

    internal void Changed(NavigationObstacle obstacle) => moved.Add(obstacle);

    /// <summary>Removes immediately; deferring would leak obstacles in scenes that never query a path.</summary>
    internal void Remove(NavigationObstacle obstacle)
    {
        moved.Remove(obstacle);
        if (Obstacles.Remove(obstacle))
            foreach (var surface in Surfaces)
                surface.UpdateObstacle(obstacle);
    }

    WalkableSurface? FindSurface(Vector3 point, float distance, int areas, out Vector3 nearest)
    {
        ApplyChanges();
        nearest = point;
        WalkableSurface? best = null;
        foreach (var surface in Surfaces)
        {
            if (!surface.IsOn || (areas & (1 << surface.Area)) == 0)
                continue;
            if (!surface.TryFindNearest(point, distance, out var found))
                continue;
            best = surface;
            nearest = found;
            distance = Vector3.Distance(point, found);
        }
        return best;
    }

    void ApplyChanges()
    {
        foreach (var obstacle in moved)
        {
            Obstacles.Add(obstacle);
            foreach (var surface in Surfaces)
                surface.UpdateObstacle(obstacle);
        }
        moved.Clear();
    }
}
