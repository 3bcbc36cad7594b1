using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// Where one can walk, and how to get there. Answers hold for the obstacles of this very moment. A mask of areas leaves out
/// surfaces; all of them are asked when none is given.
/// </summary>
public sealed class NavigationSpace
{
    public const int AllAreas = -1;

    /// <summary>They are looked at when somebody asks for a way.</summary>
    readonly HashSet<NavigationObstacle> moved = [];

    internal List<WalkableSurface> Surfaces { get; } = [];

    internal HashSet<NavigationObstacle> Obstacles { get; } = [];

    /// <summary>The nearest walkable place within the distance, in all three directions.</summary>
    public bool TryFindNearest(Vector3 point, float distance, out Vector3 nearest, int areas = AllAreas) =>
        FindSurface(point, distance, areas, out nearest) is not null;

    /// <summary>
    /// False when there is no ground at its start. A path that cannot reach its end leads to the nearest place that can be
    /// reached and is <see cref="PathStatus.Partial"/>.
    /// </summary>
    public bool FindPath(Vector3 from, Vector3 to, NavigationPath path, int areas = AllAreas)
    {
        path.Points.Clear();
        path.Status = PathStatus.Invalid;
        FindSurface(from, float.PositiveInfinity, areas, out _)?.FindPath(from, to, path);
        return path.Status != PathStatus.Invalid;
    }

    internal void Changed(NavigationObstacle obstacle) => moved.Add(obstacle);

    /// <summary>At once: where nobody ever asks for a way, those that are gone would pile up.</summary>
    internal void Remove(NavigationObstacle obstacle)
    {
        moved.Remove(obstacle);
        if (Obstacles.Remove(obstacle))
            foreach (var surface in Surfaces)
                surface.Read(obstacle);
    }

    WalkableSurface? FindSurface(Vector3 point, float distance, int areas, out Vector3 nearest)
    {
        ReadMoves();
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

    void ReadMoves()
    {
        foreach (var obstacle in moved)
        {
            Obstacles.Add(obstacle);
            foreach (var surface in Surfaces)
                surface.Read(obstacle);
        }
        moved.Clear();
    }
}
