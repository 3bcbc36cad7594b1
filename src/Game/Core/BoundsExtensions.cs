using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core;

public static class BoundsExtensions
{
    /// <summary>
    /// Where to stand on the ground to use what is in the box: beside the edge that faces the visitor, at a distance from it.
    /// </summary>
    public static Vector3 GetXZApproachPoint(this Bounds box, Vector3 reference, float offset)
    {
        var center = new Vector3(box.Center.X, 0, box.Center.Z);
        var way = new Vector3(reference.X, 0, reference.Z) - center;
        way = way.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(way);
        var toEdge = MathF.Min(Reach(box.Extents.X, way.X), Reach(box.Extents.Z, way.Z));
        return center + way * (toEdge + offset);

        // How far to go until that side is reached; going along a side never reaches it.
        static float Reach(float extent, float way) =>
            MathF.Abs(way) > 1e-6f ? extent / MathF.Abs(way) : float.PositiveInfinity;
    }
}
