using System.Numerics;

namespace Emberhold.Platform.Navigation;

public enum PathStatus
{
    /// <summary>No ground at the start; the path has no corners.</summary>
    Invalid,

    /// <summary>The path ends at the nearest reachable point.</summary>
    Partial,

    Complete,
}

/// <summary>Result of a path query. Reuse an instance to avoid allocations.</summary>
public sealed class NavigationPath
{
    public PathStatus Status { get; internal set; }

    /// <summary>Waypoints from start to end.</summary>
    public IReadOnlyList<Vector3> Corners => Points;

    internal List<Vector3> Points { get; } = [];
}
