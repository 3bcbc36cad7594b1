using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

public static class BoundsExtensions
{
    /// <summary>
    /// Returns the ground point <paramref name="offset"/> outside the box, on the side that faces
    /// <paramref name="reference"/>.
    /// </summary>
    public static Vector3 GetXZApproachPoint(this Bounds box, Vector3 reference, float offset)
    {
        var center = new Vector3(box.Center.X, 0, box.Center.Z);
        var direction = new Vector3(reference.X, 0, reference.Z) - center;
        direction = direction.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(direction);
        var toEdge = MathF.Min(DistanceToFace(box.Extents.X, direction.X), DistanceToFace(box.Extents.Z, direction.Z));
        return center + direction * (toEdge + offset);

        // Distance to the face along the direction; infinite when parallel to it.
        static float DistanceToFace(float extent, float direction) =>
            MathF.Abs(direction) > 1e-6f ? extent / MathF.Abs(direction) : float.PositiveInfinity;
    }
}
