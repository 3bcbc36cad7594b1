using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core;

public static class BoundsExtensions
{
    /// <summary>
    /// Returns the ground point <paramref name="offset"/> outside the box, on the side that faces
    /// <paramref name="reference"/>.
    /// </summary>
    public static Vector3 GetXZApproachPoint(this Bounds box, Vector3 reference, float offset)
    {
        var center = new Vector3(box.Center.X, 0, box.Center.Z);
        var way = new Vector3(reference.X, 0, reference.Z) - center;
        way = way.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(way);
        var toEdge = MathF.Min(Reach(box.Extents.X, way.X), Reach(box.Extents.Z, way.Z));
        return center + way * (toEdge + offset);

        // Distance to the face along the direction; infinite when parallel to it.
        static float Reach(float extent, float way) =>
            MathF.Abs(way) > 1e-6f ? extent / MathF.Abs(way) : float.PositiveInfinity;
    }
}
