/*
 * Approximates a sphere by starting from the 20 faces of an icosahedron and splitting triangles
 * into four, pushing the new corners out to radius 1. The result is a plain list of triangles that
 * repeat shared corners. A zero or negative detail returns the 20 starting faces.
 */
using System.Numerics;

namespace Emberhold.Platform.Drawing;

/// <summary>Unit icosphere.</summary>
static class Icosphere
{
    /// <summary>Returns 20 triangles, times four for each subdivision level.</summary>
    public static List<(Vector3 A, Vector3 B, Vector3 C)> Sides(int detail)
    {
        var golden = (1 + MathF.Sqrt(5)) / 2;
        Vector3[] corners =
        [
            new(-1, golden, 0),
            new(1, golden, 0),
            new(-1, -golden, 0),
            new(1, -golden, 0),
            new(0, -1, golden),
            new(0, 1, golden),
            new(0, -1, -golden),
            new(0, 1, -golden),
            new(golden, 0, -1),
            new(golden, 0, 1),
            new(-golden, 0, -1),
            new(-golden, 0, 1),
        ];
        // The order of corners makes the cross product of B - A and C - A point outwards; keep it
        // when editing.
        ReadOnlySpan<(int A, int B, int C)> sides =
        [
            (0, 11, 5),
            (0, 5, 1),
            (0, 1, 7),
            (0, 7, 10),
            (0, 10, 11),
            (1, 5, 9),
            (5, 11, 4),
            (11, 10, 2),
            (10, 7, 6),
            (7, 1, 8),
            (3, 9, 4),
            (3, 4, 2),
            (3, 2, 6),
            (3, 6, 8),
            (3, 8, 9),
            (4, 9, 5),
            (2, 4, 11),
            (6, 2, 10),
            (8, 6, 7),
            (9, 8, 1),
        ];
        var found = new List<(Vector3 A, Vector3 B, Vector3 C)>();
        foreach (var (a, b, c) in sides)
            found.Add((Vector3.Normalize(corners[a]), Vector3.Normalize(corners[b]), Vector3.Normalize(corners[c])));
        for (; detail > 0; detail--)
        {
            var finer = new List<(Vector3 A, Vector3 B, Vector3 C)>(found.Count * 4);
            foreach (var (a, b, c) in found)
            {
                // The sum is the same for either direction of an edge, so neighbouring triangles
                // get identical midpoints and no cracks.
                var (ab, bc, ca) = (Vector3.Normalize(a + b), Vector3.Normalize(b + c), Vector3.Normalize(c + a));
                // Three corner triangles and the middle one keep the parent's winding. Detail 2
                // gives 20 * 4 * 4 = 320.
                finer.AddRange([(a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca)]);
            }
            found = finer;
        }
        return found;
    }
}
