using System.Numerics;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Camera-facing strip mesh: two vertices per point, expanded in the shader. The normal holds the tangent; the second
/// UV holds the side and half width.
/// </summary>
sealed class Ribbon
{
    readonly List<Vector3> positions = [];
    readonly List<Vector3> tangents = [];
    readonly List<Color> colors = [];
    readonly List<Vector2> uvs = [];
    readonly List<Vector2> sides = [];
    readonly List<int> indices = [];

    public Mesh Mesh { get; } = new("ribbon") { IsRibbon = true };

    /// <summary>Fewer than two points draw nothing.</summary>
    public void Build(ReadOnlySpan<Vector3> points, Gradient? gradient, float from, float to, float repeats)
    {
        Clear();
        var length = 0f;
        for (var i = 1; i < points.Length; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        var passed = 0f;
        for (var i = 0; i < points.Length && length > 0; i++)
        {
            if (i > 0)
                passed += Vector3.Distance(points[i - 1], points[i]);
            var part = passed / length;
            var tangent = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            var halfWidth = (from + (to - from) * part) / 2;
            for (var side = -1; side <= 1; side += 2)
            {
                positions.Add(points[i]);
                tangents.Add(tangent.LengthSquared() > 0 ? Vector3.Normalize(tangent) : Vector3.UnitY);
                colors.Add(gradient?.Evaluate(part) ?? Color.White);
                uvs.Add(new Vector2(part * repeats, side * 0.5f + 0.5f));
                sides.Add(new Vector2(side, halfWidth));
            }
            if (i > 0)
                indices.AddRange([i * 2 - 2, i * 2 - 1, i * 2, i * 2, i * 2 - 1, i * 2 + 1]);
        }
        Mesh.SetPositions(Span(positions));
        Mesh.SetNormals(Span(tangents));
        Mesh.SetColors(Span(colors));
        Mesh.SetUvs(Span(uvs));
        Mesh.SetUvs2(Span(sides));
        Mesh.SetTriangles(Span(indices));
        Mesh.Bounds = Scenes.Bounds.Of(points).Expanded(Math.Max(from, to) / 2);
    }

    void Clear()
    {
        positions.Clear();
        tangents.Clear();
        colors.Clear();
        uvs.Clear();
        sides.Clear();
        indices.Clear();
    }

    static ReadOnlySpan<T> Span<T>(List<T> list) => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list);
}
