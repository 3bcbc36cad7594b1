using System.Buffers;
using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Items;

/// <summary>
/// Software rasteriser for item icons: draws a mesh on a transparent background, scaled to fit, with fixed lighting and
/// no GPU. The second submesh is unlit.
/// </summary>
static class ModelPicture
{
    const int Size = 192;

    /// <summary>Supersampling factor per axis.</summary>
    const int Fine = 2;

    const int Across = Size * Fine;
    const float Margin = 0.03f;

    static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.45f, 0.7f, -0.7f));
    static readonly Vector3 Behind = Vector3.Normalize(new Vector3(0.8f, 0.1f, 0.35f));
    static readonly Vector3 SunLight = new(1.25f, 1.1f, 0.9f);
    static readonly Vector3 Above = new(0.5f, 0.58f, 0.7f);
    static readonly Vector3 Below = new(0.2f, 0.17f, 0.16f);
    static readonly Vector3 Edge = new(0.35f, 0.45f, 0.6f);

    /// <param name="eye">Euler angles of the camera, in degrees.</param>
    public static Picture Draw(Mesh mesh, Vector3 eye)
    {
        var towardsEye = Quaternion.Inverse(Angles.ToRotation(eye));
        var points = Array.ConvertAll(mesh.Positions.ToArray(), at => Vector3.Transform(at, towardsEye));
        Fit(points);
        // Colour and depth buffer: linear RGB in XYZ, depth in W.
        var seen = ArrayPool<Vector4>.Shared.Rent(Across * Across);
        Array.Fill(seen, new Vector4(float.PositiveInfinity));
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
                Fill(points[a], points[b], points[c], Shine(a), Shine(b), Shine(c), seen);

                // Vertex colours are gamma-encoded; lighting is linear, as in the shaders.
                Vector4 Shine(int corner)
                {
                    Vector4 color = mesh.Colors[corner];
                    return new Vector4((color * color).AsVector3() * light, points[corner].Z);
                }
            }
        }
        var picture = Soften(seen);
        ArrayPool<Vector4>.Shared.Return(seen);
        return picture;
    }

    /// <summary>Centres and scales the points into sample coordinates.</summary>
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

    // Skips tiered compilation, because an inventory renders many icons at once.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Fill(Vector3 a, Vector3 b, Vector3 c, Vector4 shineA, Vector4 shineB, Vector4 shineC, Vector4[] seen)
    {
        var (toB, toC) = (b - a, c - a);
        var area = toB.X * toC.Y - toB.Y * toC.X;
        if (MathF.Abs(area) < 1e-6f)
            return;
        var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        (toB, toC, shineB, shineC) = (toB / area, toC / area, shineB - shineA, shineC - shineA);
        for (var y = (int)MathF.Ceiling(min.Y - 0.5f); y + 0.5f <= max.Y; y++)
        for (var x = (int)MathF.Ceiling(min.X - 0.5f); x + 0.5f <= max.X; x++)
        {
            var (right, up) = (x + 0.5f - a.X, y + 0.5f - a.Y);
            var shareB = right * toC.Y - up * toC.X;
            var shareC = up * toB.X - right * toB.Y;
            if (shareB < 0 || shareC < 0 || shareB + shareC > 1)
                continue;
            var shine = shineA + shineB * shareB + shineC * shareC;
            ref var nearest = ref seen[x + y * Across];
            if (shine.W < nearest.W)
                nearest = shine;
        }
    }

    /// <summary>Box-filters the samples into pixels with premultiplied alpha.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static Picture Soften(Vector4[] seen)
    {
        var pixels = new byte[Size * Size * 4];
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            var (sum, count) = (Vector4.Zero, 0);
            for (var i = 0; i < Fine * Fine; i++)
            {
                var point = seen[(y * Fine + i / Fine) * Across + x * Fine + i % Fine];
                if (float.IsInfinity(point.W))
                    continue;
                sum += Vector4.Min(point, Vector4.One);
                count++;
            }
            if (count == 0)
                continue;
            var share = 255f * count / (Fine * Fine);
            var color = Vector4.SquareRoot(sum / count) * share;
            var pixel = pixels.AsSpan((x + y * Size) * 4, 4);
            (pixel[0], pixel[1], pixel[2]) = ((byte)(color.X + 0.5f), (byte)(color.Y + 0.5f), (byte)(color.Z + 0.5f));
            pixel[3] = (byte)(share + 0.5f);
        }
        return new Picture(Size, Size, pixels);
    }
}
