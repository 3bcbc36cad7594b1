using System.Numerics;

namespace Emberhold.Game.Core.Geometry;

/// <summary>Geometry in the horizontal XZ plane.</summary>
public static class GroundPlane
{
    public static Vector3 OnGround(this Vector3 point) => point with { Y = 0 };

    /// <summary>Returns the distance between two points, ignoring height.</summary>
    public static float GroundDistance(this Vector3 from, Vector3 to) => (to - from).OnGround().Length();
}
