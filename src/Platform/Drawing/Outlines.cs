/*
 * Measures the winding of a simple polygon and cuts it into triangles, one ear at a time.
 * Triangulate needs clockwise corners, because IsEar reads the signs of its cross products that
 * way; the sign of Area tells a caller whether to reverse them first.
 */
using System.Numerics;

namespace Emberhold.Platform.Drawing;

/// <summary>Helpers for simple polygons, convex or concave.</summary>
static class Outlines
{
    /// <summary>Twice the signed area; positive for counter-clockwise winding.</summary>
    public static float Area(ReadOnlySpan<Vector2> corners)
    {
        var sum = 0f;
        // For the counter-clockwise unit square starting at the origin the terms are 0, 1, 1 and
        // 0, giving 2.
        for (var i = 0; i < corners.Length; i++)
            sum += Cross(corners[i], corners[(i + 1) % corners.Length]);
        return sum;
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Ear-clipping triangulation of a clockwise outline.</summary>
    public static List<(Vector2 A, Vector2 B, Vector2 C)> Triangulate(Vector2[] outline)
    {
        var remaining = outline.ToList();
        var triangles = new List<(Vector2 A, Vector2 B, Vector2 C)>();
        while (remaining.Count > 2)
        {
            // If no corner qualifies, index 0 is clipped, so the loop always ends: n corners give
            // n - 2 triangles.
            var ear = Enumerable.Range(0, remaining.Count).FirstOrDefault(i => IsEar(remaining, i), 0);
            triangles.Add(
                (
                    remaining[(ear + remaining.Count - 1) % remaining.Count],
                    remaining[ear],
                    remaining[(ear + 1) % remaining.Count]
                )
            );
            remaining.RemoveAt(ear);
        }
        return triangles;
    }

    static bool IsEar(List<Vector2> outline, int at)
    {
        var (a, b, c) = (
            outline[(at + outline.Count - 1) % outline.Count],
            outline[at],
            outline[(at + 1) % outline.Count]
        );
        // Clockwise turns are negative; reflex and straight corners are rejected.
        if (Cross(b - a, c - b) >= 0)
            return false;
        // Another corner inside or on the triangle blocks the ear. Corners equal in value to a, b
        // or c are ignored.
        foreach (var point in outline)
            if (
                point != a
                && point != b
                && point != c
                && Cross(b - a, point - a) <= 0
                && Cross(c - b, point - b) <= 0
                && Cross(a - c, point - c) <= 0
            )
                return false;
        return true;
    }
}
