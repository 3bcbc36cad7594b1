/*
 * Supplies single-precision vector maths for the ground plane, and a rectangle built from two such
 * vectors. The degree versions of the rotation and angle methods convert and delegate to the
 * radian ones, so the clockwise convention rests on RotationRad and AngleRad, which must agree.
 * Operators work component by component, and a float operand applies to both components.
 */
using System.Numerics;

namespace Emberhold.Replication.Geometry;

/// <summary>A point or direction on the ground plane: (x, y) is the world point (x, 0, y). Angles run clockwise.</summary>
public readonly struct Vector2D(float x, float y) : IEquatable<Vector2D>
{
    public static readonly Vector2D Zero = new(0, 0);
    public static readonly Vector2D One = new(1, 1);
    public static readonly Vector2D Up = new(0, 1);
    public static readonly Vector2D Down = new(0, -1);
    public static readonly Vector2D Left = new(-1, 0);
    public static readonly Vector2D Right = new(1, 0);

    public readonly float x = x;
    public readonly float y = y;

    public float Magnitude => MathF.Sqrt(SqrMagnitude);

    public float SqrMagnitude => x * x + y * y;

    /// <summary>
    /// A zero vector yields Zero instead of a division by zero. So does one so short that its
    /// squared length underflows to 0, such as (1e-30, 0).
    /// </summary>
    public Vector2D Normalized => Magnitude is > 0 and var length ? this / length : Zero;

    public static Vector2D FromWorld(Vector3 point) => new(point.X, point.Z);

    public Vector3 ToWorld() => new(x, 0, y);

    public static float Dot(Vector2D a, Vector2D b) => a.x * b.x + a.y * b.y;

    /// <summary>
    /// Positive if b lies counter-clockwise from a, the opposite sign to AngleRad: Cross(Right, Up)
    /// is 1.
    /// </summary>
    public static float Cross(Vector2D a, Vector2D b) => a.x * b.y - a.y * b.x;

    public static float Distance(Vector2D a, Vector2D b) => (b - a).Magnitude;

    /// <summary>
    /// Avoids the square root, which is enough for comparing distances.
    /// </summary>
    public static float SqrDistance(Vector2D a, Vector2D b) => (b - a).SqrMagnitude;

    public static Vector2D RotationRad(Vector2D v, float rad)
    {
        var (sin, cos) = ((float)Math.Sin(rad), (float)Math.Cos(rad));
        // Turning Up, (0, 1), by 90 degrees has sin 1 and cos close to 0, which gives about (1,
        // 0), so positive angles turn clockwise.
        return new(v.x * cos + v.y * sin, v.y * cos - v.x * sin);
    }

    public static Vector2D Rotation(Vector2D v, float angle) => RotationRad(v, angle * MathF.PI / 180);

    /// <summary>
    /// Swaps components instead of using sine and cosine, so the result has no rounding error.
    /// </summary>
    public static Vector2D Rotation90Clockwise(Vector2D v) => new(v.y, -v.x);

    public static Vector2D Rotation90CounterClockwise(Vector2D v) => new(-v.y, v.x);

    /// <summary>The signed angle that turns a onto b.</summary>
    public static float AngleRad(Vector2D a, Vector2D b) => (float)Math.Atan2(a.y * b.x - a.x * b.y, Dot(a, b));

    /// <summary>
    /// Lies between -180 and 180, and the inputs need not be normalized. Angle(Up, Right) is 90 and
    /// Angle(Right, Up) is -90.
    /// </summary>
    public static float Angle(Vector2D a, Vector2D b) => AngleRad(a, b) * 180 / MathF.PI;

    /// <summary>The heading in degrees: 0 is up and 90 is right.</summary>
    public static float DirectionAngle(Vector2D direction) => Angle(Up, direction);

    /// <summary>
    /// The inverse of DirectionAngle: 90 gives about (1, 0), with length 1.
    /// </summary>
    public static Vector2D AngleToDirection(float angle) => Rotation(Up, angle);

    public static Vector2D operator +(Vector2D a, Vector2D b) => new(a.x + b.x, a.y + b.y);

    public static Vector2D operator +(Vector2D a, float n) => new(a.x + n, a.y + n);

    public static Vector2D operator -(Vector2D a, Vector2D b) => new(a.x - b.x, a.y - b.y);

    public static Vector2D operator -(Vector2D a, float n) => new(a.x - n, a.y - n);

    /// <summary>
    /// Scales each component and is not a dot product: (1, 2) * (3, 4) is (3, 8), while Dot gives
    /// 11.
    /// </summary>
    public static Vector2D operator *(Vector2D a, Vector2D b) => new(a.x * b.x, a.y * b.y);

    public static Vector2D operator *(Vector2D a, float n) => new(a.x * n, a.y * n);

    /// <summary>
    /// A zero divisor gives infinity or NaN and does not throw, unlike the integer division in
    /// Int2.
    /// </summary>
    public static Vector2D operator /(Vector2D a, Vector2D b) => new(a.x / b.x, a.y / b.y);

    public static Vector2D operator /(Vector2D a, float n) => new(a.x / n, a.y / n);

    public static Vector2D operator -(Vector2D a) => new(-a.x, -a.y);

    public static bool operator ==(Vector2D a, Vector2D b) => a.x - b.x == 0 && a.y - b.y == 0;

    public static bool operator !=(Vector2D a, Vector2D b) => !(a == b);

    /// <summary>
    /// Uses float.Equals, for which NaN equals NaN, so such a vector can still be found in a hash
    /// set. The == operator returns false for it, because NaN minus NaN is not 0.
    /// </summary>
    public bool Equals(Vector2D other) => x.Equals(other.x) && y.Equals(other.y);

    public override bool Equals(object? obj) => obj is Vector2D other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(x, y);

    public override string ToString() => FormattableString.Invariant($"({x}, {y})");
}

/// <summary>An axis-aligned rectangle. Swapped corners give a negative size.</summary>
public readonly record struct AARect2D(Vector2D LeftBottom, Vector2D RightTop)
{
    public float Width => RightTop.x - LeftBottom.x;

    public float Height => RightTop.y - LeftBottom.y;

    public Vector2D Center => LeftBottom + (RightTop - LeftBottom) * 0.5f;
}
