using System.Globalization;

namespace Emberhold.Framework.Numbers;

/// <summary>
/// A point or way on the ground as client and server tell it each other: the world's x and z. Angles are in degrees from
/// up (0, 1), and grow clockwise.
/// </summary>
public readonly struct Vector2D(float x, float y) : IEquatable<Vector2D>
{
    public static readonly Vector2D Zero = new(0, 0);
    public static readonly Vector2D One = new(1, 1);
    public static readonly Vector2D Up = new(0, 1);
    public static readonly Vector2D Down = new(0, -1);
    public static readonly Vector2D Left = new(-1, 0);
    public static readonly Vector2D Right = new(1, 0);

    public float X { get; } = x;

    public float Y { get; } = y;

    public float Magnitude => MathF.Sqrt(SqrMagnitude);

    public float SqrMagnitude => X * X + Y * Y;

    /// <summary>Nothing stays nothing.</summary>
    public Vector2D Normalized => Magnitude is var length && length > 0 ? this / length : Zero;

    public static float Dot(Vector2D a, Vector2D b) => a.X * b.X + a.Y * b.Y;

    public static float Cross(Vector2D a, Vector2D b) => a.X * b.Y - a.Y * b.X;

    public static float Distance(Vector2D a, Vector2D b) => (b - a).Magnitude;

    public static float SqrDistance(Vector2D a, Vector2D b) => (b - a).SqrMagnitude;

    public static Vector2D RotationRad(Vector2D v, float rad)
    {
        var (sin, cos) = Math.SinCos(rad);
        var (s, c) = ((float)sin, (float)cos);
        return new Vector2D(v.X * c + v.Y * s, v.Y * c - v.X * s);
    }

    public static Vector2D Rotation(Vector2D v, float angle) => RotationRad(v, angle * MathF.PI / 180);

    public static Vector2D Rotation90Clockwise(Vector2D v) => new(v.Y, -v.X);

    public static Vector2D Rotation90CounterClockwise(Vector2D v) => new(-v.Y, v.X);

    /// <summary>By how much the first has to be turned to point like the second.</summary>
    public static float AngleRad(Vector2D a, Vector2D b) => (float)Math.Atan2(-Cross(a, b), Dot(a, b));

    public static float Angle(Vector2D a, Vector2D b) => AngleRad(a, b) * 180 / MathF.PI;

    public static float DirectionAngle(Vector2D direction) => Angle(Up, direction);

    public static Vector2D AngleToDirection(float angle) => Rotation(Up, angle);

    public static Vector2D operator +(Vector2D a, Vector2D b) => new(a.X + b.X, a.Y + b.Y);

    public static Vector2D operator -(Vector2D a, Vector2D b) => new(a.X - b.X, a.Y - b.Y);

    public static Vector2D operator *(Vector2D a, Vector2D b) => new(a.X * b.X, a.Y * b.Y);

    public static Vector2D operator /(Vector2D a, Vector2D b) => new(a.X / b.X, a.Y / b.Y);

    public static Vector2D operator -(Vector2D a) => new(-a.X, -a.Y);

    /// <summary>A number stands for the vector with that number in both places.</summary>
    public static implicit operator Vector2D(float both) => new(both, both);

    /// <summary>True when nothing lies between them; endless ones are never equal.</summary>
    public static bool operator ==(Vector2D a, Vector2D b) => a.X - b.X == 0 && a.Y - b.Y == 0;

    public static bool operator !=(Vector2D a, Vector2D b) => !(a == b);

    public bool Equals(Vector2D other) => X.Equals(other.X) && Y.Equals(other.Y);

    public override bool Equals(object? obj) => obj is Vector2D other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(X, Y);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X}, {Y})");
}
