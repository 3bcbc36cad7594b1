using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Items;

/// <summary>
/// Draws a model on clear ground as the game would show it, but without a window or a graphics card: as large as fits,
/// under one light for all. What lies in the second part of the mesh shines by itself.
/// </summary>
static class ModelPicture
{
    const int Size = 256;

    /// <summary>Points across one pixel, each way: what makes the edges soft.</summary>
    const int Fine = 2;

    const int Across = Size * Fine;
    const float Margin = 0.03f;

    static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.45f, 0.7f, -0.7f));
    static readonly Vector3 Behind = Vector3.Normalize(new Vector3(0.8f, 0.1f, 0.35f));
    static readonly Vector3 SunLight = new(1.25f, 1.1f, 0.9f);
    static readonly Vector3 Above = new(0.5f, 0.58f, 0.7f);
    static readonly Vector3 Below = new(0.2f, 0.17f, 0.16f);
    static readonly Vector3 Edge = new(0.35f, 0.45f, 0.6f);

    /// <param name="eye">How the eye is turned that looks at the model: three angles in degrees.</param>
    public static Picture Draw(Mesh mesh, Vector3 eye)
    {
        var towardsEye = Quaternion.Inverse(Angles.ToRotation(eye));
        var points = Array.ConvertAll(mesh.Positions.ToArray(), at => Vector3.Transform(at, towardsEye));
        Fit(points);
        var colors = new Vector3[Across * Across];
        var depths = new float[Across * Across];
        Array.Fill(depths, float.PositiveInfinity);
        for (var part = 0; part < mesh.SubMeshCount; part++)
        {
            var indices = mesh.GetTriangles(part);
            for (var i = 0; i < indices.Length; i += 3)
            {
                var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
                var normal = Vector3.Transform(mesh.Normals[a], towardsEye);
                if (normal.Z >= 0)
                    continue;
                var light = part == 0 ? LightOn(normal) : Vector3.One;
                Fill(
                    [points[a], points[b], points[c]],
                    [Shine(mesh.Colors[a], light), Shine(mesh.Colors[b], light), Shine(mesh.Colors[c], light)],
                    colors,
                    depths
                );
            }
        }
        return Soften(colors, depths);
    }

    /// <summary>Into the middle of the picture, in its points.</summary>
    static void Fit(Vector3[] points)
    {
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        var scale = Across * (1 - 2 * Margin) / Math.Max(max.X - min.X, max.Y - min.Y);
        var middle = (min + max) / 2;
        foreach (ref var point in points.AsSpan())
            point = (point - middle) * scale + new Vector3(Across / 2f, Across / 2f, 0);
    }

    static Vector3 LightOn(Vector3 normal) =>
        Vector3.Lerp(Below, Above, normal.Y * 0.5f + 0.5f)
        + SunLight * Math.Max(Vector3.Dot(normal, Sun), 0)
        + Edge * Math.Max(Vector3.Dot(normal, Behind), 0);

    /// <summary>Colours are given as they look; light adds up in another measure, as in the shaders.</summary>
    static Vector3 Shine(Color color, Vector3 light) =>
        new Vector3(color.R * color.R, color.G * color.G, color.B * color.B) * light;

    static void Fill(ReadOnlySpan<Vector3> corners, ReadOnlySpan<Vector3> shines, Vector3[] colors, float[] depths)
    {
        var (a, b, c) = (corners[0], corners[1], corners[2]);
        var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        if (MathF.Abs(area) < 1e-6f)
            return;
        var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        for (var y = (int)MathF.Ceiling(min.Y - 0.5f); y + 0.5f <= max.Y; y++)
        for (var x = (int)MathF.Ceiling(min.X - 0.5f); x + 0.5f <= max.X; x++)
        {
            var (px, py) = (x + 0.5f, y + 0.5f);
            var shareB = ((px - a.X) * (c.Y - a.Y) - (py - a.Y) * (c.X - a.X)) / area;
            var shareC = ((b.X - a.X) * (py - a.Y) - (b.Y - a.Y) * (px - a.X)) / area;
            if (shareB < 0 || shareC < 0 || shareB + shareC > 1)
                continue;
            var depth = a.Z + (b.Z - a.Z) * shareB + (c.Z - a.Z) * shareC;
            ref var nearest = ref depths[x + y * Across];
            if (depth >= nearest)
                continue;
            nearest = depth;
            colors[x + y * Across] = shines[0] * (1 - shareB - shareC) + shines[1] * shareB + shines[2] * shareC;
        }
    }

    /// <summary>Each pixel is the mean of its points; colours are multiplied by how much of it is covered.</summary>
    static Picture Soften(Vector3[] colors, float[] depths)
    {
        var pixels = new byte[Size * Size * 4];
        for (var i = 0; i < Size * Size; i++)
        {
            var sum = Vector4.Zero;
            for (var j = 0; j < Fine * Fine; j++)
            {
                var at = (i / Size * Fine + j / Fine) * Across + i % Size * Fine + j % Fine;
                if (float.IsFinite(depths[at]))
                    sum += new Vector4(Vector3.SquareRoot(Vector3.Min(colors[at], Vector3.One)), 1);
            }
            sum *= 255f / (Fine * Fine);
            for (var channel = 0; channel < 4; channel++)
                pixels[i * 4 + channel] = (byte)MathF.Round(sum[channel]);
        }
        return new Picture(Size, Size, pixels);
    }
}
