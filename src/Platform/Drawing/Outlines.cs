using System.Numerics;

namespace Emberhold.Platform.Drawing;

/// <summary>Helpers for simple polygons, convex or concave.</summary>
static class Outlines
{
    /// <summary>Twice the signed area; positive for counter-clockwise winding.</summary>
    public static float Area(ReadOnlySpan<Vector2> corners)
    {
        var sum = 0f;
        for (var i = 0; i < corners.Length; i++)
            sum += Cross(corners[i], corners[(i + 1) % corners.Length]);
        return sum;
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Ear-clipping triangulation of a clockwise outline.</summary>
    public static List<(Vector2 A, Vector2 B, Vector2 C)> Cut(Vector2[] outline)
    {
        var left = outline.ToList();
        var cut = new List<(Vector2 A, Vector2 B, Vector2 C)>();
        while (left.Count > 2)
        {
            var ear = Enumerable.Range(0, left.Count).FirstOrDefault(i => IsEar(left, i), 0);
            cut.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            left.RemoveAt(ear);
        }
        return cut;
    }

    static bool IsEar(List<Vector2> outline, int at)
    {
        var (a, b, c) = (
            outline[(at + outline.Count - 1) % outline.Count],
            outline[at],
            outline[(at + 1) % outline.Count]
        );
        if (Cross(b - a, c - b) >= 0)
            return false;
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
