/*
 * Keeps a box as its center and half its size, so overlap and containment tests only compare
 * center distances per axis, while the corners are derived when building or joining boxes.
 */
using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>Axis-aligned bounding box (AABB).</summary>
public readonly record struct Bounds(Vector3 Center, Vector3 Extents)
{
    public Vector3 Min => Center - Extents;

    public Vector3 Max => Center + Extents;

    public Vector3 Size => Extents * 2;

    /// <summary>
    /// Needs min &lt;= max on each axis: 2 and 6 give center 4, extent 2; swapped they give extent
    /// -2, which contains no point.
    /// </summary>
    public static Bounds Between(Vector3 min, Vector3 max) => new((min + max) / 2, (max - min) / 2);

    /// <summary>Encloses the points; an empty box at the origin if there are none.</summary>
    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        if (points.Length == 0)
            return default;
        // Starting from a point, not from zero, keeps the origin out of the box.
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
        {
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return Between(min, max);
    }

    /// <summary>
    /// A default box counts as a point at the origin, so joining one stretches the result to there.
    /// </summary>
    public Bounds With(Bounds other) => Between(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>
    /// Grows each side, so the size rises by twice the amount.
    /// </summary>
    public Bounds Expanded(float by) => this with { Extents = Extents + new Vector3(by) };

    /// <summary>Returns the AABB of this box after a transform.</summary>
    public Bounds Transformed(in Matrix4x4 matrix)
    {
        // Absolute rows add up the farthest corner's reach: a unit-extent cube turned 45° about y
        // gets x extent 0.71 + 0.71 = 1.41.
        var extents =
            Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * Extents.X
            + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * Extents.Y
            + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * Extents.Z;
        return new Bounds(Vector3.Transform(Center, matrix), extents);
    }

    public bool Contains(Vector3 point)
    {
        var offset = Vector3.Abs(point - Center);
        return offset.X <= Extents.X && offset.Y <= Extents.Y && offset.Z <= Extents.Z;
    }

    public bool Intersects(Bounds other)
    {
        var offset = Vector3.Abs(other.Center - Center);
        var reach = Extents + other.Extents;
        // Boxes that only touch count as intersecting.
        return offset.X <= reach.X && offset.Y <= reach.Y && offset.Z <= reach.Z;
    }

    /// <summary>Returns the closest point in the box.</summary>
    public Vector3 Nearest(Vector3 point) => Vector3.Clamp(point, Min, Max);
}
