using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>Angle and rotation helpers, in degrees. Yaw 0 faces +z, yaw 90 faces +x.</summary>
public static class Angles
{
    const float ToRadians = MathF.PI / 180;
    const float ToDegrees = 180 / MathF.PI;

    /// <summary>Converts Euler angles in degrees, applied in the order z, x, y.</summary>
    public static Quaternion ToRotation(Vector3 angles) =>
        Quaternion.CreateFromYawPitchRoll(angles.Y * ToRadians, angles.X * ToRadians, angles.Z * ToRadians);

    public static Quaternion ToRotation(float x, float y, float z) => ToRotation(new Vector3(x, y, z));

    public static Quaternion FromYaw(float yaw) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * ToRadians);

    /// <summary>Returns Euler angles in 0..360; a negative pitch maps to 270..360.</summary>
    public static Vector3 FromRotation(Quaternion q)
    {
        var sinX = 2 * (q.W * q.X - q.Y * q.Z);
        // Gimbal lock: yaw and roll share an axis, so assign it all to yaw.
        if (MathF.Abs(sinX) > 0.99999f)
            return new Vector3(sinX > 0 ? 90 : 270, Normalise(2 * MathF.Atan2(q.Y, q.W) * ToDegrees), 0);
        return new Vector3(
            Normalise(MathF.Asin(sinX) * ToDegrees),
            Normalise(MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * ToDegrees),
            Normalise(MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * ToDegrees)
        );
    }

    /// <summary>Returns the rotation whose +z points along the direction, without roll.</summary>
    public static Quaternion LookRotation(Vector3 direction)
    {
        var yaw = MathF.Atan2(direction.X, direction.Z);
        var pitch = -MathF.Atan2(direction.Y, MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z));
        return Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }

    /// <summary>Yaw of a direction, 0..360 from +z towards +x.</summary>
    public static float YawOf(Vector3 direction) => Normalise(MathF.Atan2(direction.X, direction.Z) * ToDegrees);

    public static Vector3 Direction(float yaw) => new(MathF.Sin(yaw * ToRadians), 0, MathF.Cos(yaw * ToRadians));

    /// <summary>Unsigned angle between two vectors, 0..180; 0 if either is zero.</summary>
    public static float Between(Vector3 one, Vector3 other)
    {
        var sizes = MathF.Sqrt(one.LengthSquared() * other.LengthSquared());
        return sizes < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(one, other) / sizes, -1, 1)) * ToDegrees;
    }

    /// <summary>Wraps an angle into [0, 360).</summary>
    public static float Normalise(float degrees)
    {
        var rest = degrees % 360;
        if (rest < 0)
            rest += 360;
        return rest >= 360 ? 0 : rest;
    }

    /// <summary>Shortest signed difference between two angles, -180..180.</summary>
    public static float Difference(float from, float to)
    {
        var delta = Normalise(to - from);
        return delta > 180 ? delta - 360 : delta;
    }
}
