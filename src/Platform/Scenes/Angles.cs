using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>Degrees and rotations. Yaw 0 looks along +z, yaw 90 along +x.</summary>
public static class Angles
{
    const float ToRadians = MathF.PI / 180;
    const float ToDegrees = 180 / MathF.PI;

    /// <summary>Three angles in degrees, turned about z, then x, then y.</summary>
    public static Quaternion ToRotation(Vector3 angles) =>
        Quaternion.CreateFromYawPitchRoll(angles.Y * ToRadians, angles.X * ToRadians, angles.Z * ToRadians);

    public static Quaternion ToRotation(float x, float y, float z) => ToRotation(new Vector3(x, y, z));

    public static Quaternion Turn(float yaw) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * ToRadians);

    /// <summary>Each within 0 to 360, x within -90 to 90 turned to 270 to 360 and 0 to 90.</summary>
    public static Vector3 FromRotation(Quaternion q)
    {
        var sinX = 2 * (q.W * q.X - q.Y * q.Z);
        // Looking straight up or down, yaw and roll are one: all of it is given to yaw.
        if (MathF.Abs(sinX) > 0.99999f)
            return new Vector3(sinX > 0 ? 90 : 270, Normalise(2 * MathF.Atan2(q.Y, q.W) * ToDegrees), 0);
        return new Vector3(
            Normalise(MathF.Asin(sinX) * ToDegrees),
            Normalise(MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * ToDegrees),
            Normalise(MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * ToDegrees)
        );
    }

    /// <summary>The rotation whose +z shows along the way and whose +y is as near to up as can be.</summary>
    public static Quaternion Look(Vector3 way)
    {
        var yaw = MathF.Atan2(way.X, way.Z);
        var pitch = -MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z));
        return Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }

    /// <summary>0 to 360 from +z towards +x.</summary>
    public static float YawOf(Vector3 way) => Normalise(MathF.Atan2(way.X, way.Z) * ToDegrees);

    public static Vector3 Direction(float yaw) => new(MathF.Sin(yaw * ToRadians), 0, MathF.Cos(yaw * ToRadians));

    /// <summary>Between two ways, 0 to 180; 0 when one of them leads nowhere.</summary>
    public static float Between(Vector3 one, Vector3 other)
    {
        var sizes = MathF.Sqrt(one.LengthSquared() * other.LengthSquared());
        return sizes < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(one, other) / sizes, -1, 1)) * ToDegrees;
    }

    /// <summary>Into 0 (with) to 360 (without).</summary>
    public static float Normalise(float degrees)
    {
        var rest = degrees % 360;
        if (rest < 0)
            rest += 360;
        return rest >= 360 ? 0 : rest;
    }

    /// <summary>The shorter way from one to the other, -180 to 180.</summary>
    public static float Difference(float from, float to)
    {
        var way = Normalise(to - from);
        return way > 180 ? way - 360 : way;
    }
}
