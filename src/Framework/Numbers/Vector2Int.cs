/*
 * Does vector arithmetic on whole numbers. Subtraction and negation are built from addition and
 * scaling, and SqrMagnitude from Dot, so a change to one of those carries over to the rest.
 */
namespace Emberhold.Framework.Numbers;

/// <summary>An integer 2D vector. Lengths and quotients are truncated.</summary>
public readonly record struct Vector2Int(int X, int Y)
{
    public static readonly Vector2Int Zero = new(0, 0);
    public static readonly Vector2Int One = new(1, 1);
    public static readonly Vector2Int Right = new(1, 0);
    public static readonly Vector2Int Left = new(-1, 0);
    public static readonly Vector2Int Up = new(0, 1);
    public static readonly Vector2Int Down = new(0, -1);

    /// <summary>
    /// Truncates toward zero, so (2.7, -2.7) becomes (2, -2). NaN, infinity and values outside the
    /// int range become int.MinValue.
    /// </summary>
    public Vector2Int(float x, float y)
        : this(((double)x).ToInt(), ((double)y).ToInt()) { }

    /// <summary>
    /// Computed in int, so a component of 46341 or more already exceeds the range.
    /// </summary>
    public int SqrMagnitude => Dot(this, this);

    /// <summary>
    /// Hypot works in double, which avoids the int limit of SqrMagnitude. The cast drops the
    /// fraction: (2, 2) has length 2.83 and gives 2.
    /// </summary>
    public int Magnitude => (int)double.Hypot(X, Y);

    /// <summary>Non-zero only for vectors that lie along an axis, or nearly so.</summary>
    public Vector2Int Normalized => this / Magnitude;

    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.X + b.X, a.Y + b.Y);

    public static Vector2Int operator -(Vector2Int a, Vector2Int b) => a + -b;

    public static Vector2Int operator -(Vector2Int a) => a * -1;

    public static Vector2Int operator *(Vector2Int a, int factor) => new(a.X * factor, a.Y * factor);

    public static Vector2Int operator *(int factor, Vector2Int a) => a * factor;

    /// <summary>Division by 0 gives the zero vector.</summary>
    public static Vector2Int operator /(Vector2Int a, int divisor) =>
        divisor == 0 ? Zero : new(a.X / divisor, a.Y / divisor);

    public static int Dot(Vector2Int a, Vector2Int b) => a.X * b.X + a.Y * b.Y;

    public override string ToString() => $"({X}, {Y})";
}
