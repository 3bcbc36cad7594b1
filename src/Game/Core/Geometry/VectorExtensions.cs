using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Geometry;

/// <summary>Headings of directions, in degrees from 0 to 360, growing towards +x.</summary>
public static class VectorExtensions
{
    /// <summary>0 is +y.</summary>
    public static float Angle(this Vector2 direction) => Angles.YawOf(new Vector3(direction.X, 0, direction.Y));

    public static float AngleXY(this Vector3 direction) => new Vector2(direction.X, direction.Y).Angle();

    /// <summary>Euler angles that face the direction on the ground plane.</summary>
    public static Vector3 RotationVector(this Vector3 direction) => new(0, Angles.YawOf(direction), 0);
}
