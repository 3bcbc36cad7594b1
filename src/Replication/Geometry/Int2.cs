/*
 * Provides a two-dimensional integer vector with component-wise arithmetic, in which up is
 * positive y. The record struct supplies value equality, and each operator returns a new vector.
 */
namespace Emberhold.Replication.Geometry;

public readonly record struct Int2(int x, int y)
{
    public static readonly Int2 Zero = new(0, 0);
    public static readonly Int2 One = new(1, 1);
    public static readonly Int2 Up = new(0, 1);
    public static readonly Int2 Down = new(0, -1);
    public static readonly Int2 Left = new(-1, 0);
    public static readonly Int2 Right = new(1, 0);

    public static Int2 operator +(Int2 a, Int2 b) => new(a.x + b.x, a.y + b.y);

    public static Int2 operator +(Int2 a, int n) => new(a.x + n, a.y + n);

    public static Int2 operator -(Int2 a, Int2 b) => new(a.x - b.x, a.y - b.y);

    public static Int2 operator -(Int2 a, int n) => new(a.x - n, a.y - n);

    public static Int2 operator *(Int2 a, Int2 b) => new(a.x * b.x, a.y * b.y);

    public static Int2 operator *(Int2 a, int n) => new(a.x * n, a.y * n);

    public static Int2 operator /(Int2 a, Int2 b) => new(a.x / b.x, a.y / b.y);

    /// <summary>
    /// Integer division drops the fraction towards zero, so (-3, 3) / 2 gives (-1, 1). Dividing by
    /// 0 throws a DivideByZeroException.
    /// </summary>
    public static Int2 operator /(Int2 a, int n) => new(a.x / n, a.y / n);

    public static Int2 operator -(Int2 a) => new(-a.x, -a.y);

    /// <summary>
    /// Multiplying x makes the order of the components count: (1, 2) gives 399 and (2, 1) gives
    /// 795.
    /// </summary>
    public override int GetHashCode() => (x * 397) ^ y;

    public override string ToString() => FormattableString.Invariant($"({x}, {y})");
}
