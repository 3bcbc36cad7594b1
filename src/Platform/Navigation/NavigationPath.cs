using System.Numerics;

namespace Emberhold.Platform.Navigation;

public enum PathStatus
{
    /// <summary>There is no ground at its start; it has no corners.</summary>
    Invalid,

    /// <summary>It leads to the nearest place that can be reached.</summary>
    Partial,

    Complete,
}

/// <summary>A way along the ground. Keep one and ask with it again and again: nothing new is made then.</summary>
public sealed class NavigationPath
{
    public PathStatus Status { get; internal set; }

    /// <summary>From the start to the end; straight in between.</summary>
    public IReadOnlyList<Vector3> Corners => Points;

    internal List<Vector3> Points { get; } = [];
}
