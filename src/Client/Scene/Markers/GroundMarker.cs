using System.Numerics;

namespace Emberhold.Client.Scene.Markers;

/// <summary>The height of markers that lie on the ground.</summary>
public static class GroundMarker
{
    /// <summary>The highest ground in a swamp. All other places are flat.</summary>
    const float SwampHeight = 0.15f;

    /// <summary>Raises a marker in a swamp above the water and the land around it, which would cover it.</summary>
    public static Vector3 AboveSwamp(Vector3 position) =>
        MathF.Abs(position.Y) < 0.01f ? position : position with { Y = Math.Max(position.Y, SwampHeight) };
}
