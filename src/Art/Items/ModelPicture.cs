/*
 * Turns a mesh into a small picture on the CPU and keeps finished sprites by path. On a cache miss
 * SharedIcon builds the mesh and calls Draw, which rotates the points into view space, lets Fit
 * scale them to the sample grid, and passes lit front faces to RasterizeTriangle. That method
 * keeps the nearest sample in a pooled buffer, which Downsample then averages into pixels. View
 * space looks along positive Z, so a smaller Z is nearer, and infinite depth marks an empty
 * sample.
 */
using System.Buffers;
using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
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
    const int Supersampling = 2;

    const int SamplesPerSide = Size * Supersampling;
    /// <summary>
    /// Share of the picture left free on each side: the longer side of a model fills 0.94 * 384,
    /// about 361 samples.
    /// </summary>
    const float Margin = 0.03f;

    /// <summary>
    /// Light directions are in view space, like the normals passed to LightOn, so the lighting
    /// stays put whatever the camera angles are.
    /// </summary>
    static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.45f, 0.7f, -0.7f));
    static readonly Vector3 RimDirection = Vector3.Normalize(new Vector3(0.8f, 0.1f, 0.35f));
    static readonly Vector3 SunLight = new(1.25f, 1.1f, 0.9f);
    static readonly Vector3 SkyLight = new(0.5f, 0.58f, 0.7f);
    static readonly Vector3 GroundLight = new(0.2f, 0.17f, 0.16f);
    static readonly Vector3 RimLight = new(0.35f, 0.45f, 0.6f);

    /// <summary>
    /// The path alone decides a hit: size, mesh and angles of a later call with the same path are
    /// ignored. Simultaneous misses may draw twice, but callers all receive the one stored sprite.
    /// </summary>
    static readonly ConcurrentDictionary<string, Sprite> Icons = [];

    /// <summary>
    /// Draws an icon once and shares it from then on, because every scene shows most of them. The path is the cache key.
    /// </summary>
    /// <param name="size">In UI units.</param>
    public static Sprite SharedIcon(string path, float size, Func<Mesh> mesh, Vector3 cameraAngles) =>
        Icons.GetOrAdd(
            path,
            path =>
                Sprite.FromPicture(path[(path.LastIndexOf('/') + 1)..], new Vector2(size), Draw(mesh(), cameraAngles))
        );

    /// <param name="cameraAngles">Euler angles of the camera, in degrees.</param>
    public static Picture Draw(Mesh mesh, Vector3 cameraAngles)
    {
        var viewRotation = Quaternion.Inverse(Angles.ToRotation(cameraAngles));
        var points = Array.ConvertAll(mesh.Positions.ToArray(), at => Vector3.Transform(at, viewRotation));
        Fit(points);
        // Colour and depth buffer: linear RGB in XYZ, depth in W.
        var samples = ArrayPool<Vector4>.Shared.Rent(SamplesPerSide * SamplesPerSide);
        // A rented array can hold old data, so it must be reset. Infinity loses to any real depth.
        Array.Fill(samples, new Vector4(float.PositiveInfinity));
        for (var part = 0; part < mesh.SubMeshCount; part++)
        {
            var indices = mesh.GetTriangles(part);
            for (var i = 0; i < indices.Length; i += 3)
            {
                var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
                // The first corner's normal stands for the whole triangle, both for skipping faces
                // turned away and for light, so corners of a triangle should share one normal.
                var normal = Vector3.Transform(mesh.Normals[a], viewRotation);
                if (normal.Z >= 0)
                    continue;
                var light = part == 0 ? LightOn(normal) : Vector3.One;
                RasterizeTriangle(points[a], points[b], points[c], Shade(a), Shade(b), Shade(c), samples);

                // Vertex colours are gamma-encoded; lighting is linear, as in the shaders.
                Vector4 Shade(int corner)
                {
                    // Squaring approximates gamma decoding, 0.5 becoming 0.25; Downsample reverses
                    // it with a square root. Alpha is dropped, and depth takes its slot.
                    Vector4 color = mesh.Colors[corner];
                    return new Vector4((color * color).AsVector3() * light, points[corner].Z);
                }
            }
        }
        var picture = Downsample(samples);
        ArrayPool<Vector4>.Shared.Return(samples);
        return picture;
    }

    /// <summary>Centres and scales the points into sample coordinates.</summary>
    static void Fit(Vector3[] points)
    {
        // Needs at least one point, as the first one starts the bounds.
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        // One factor for all axes, taken from the larger of width and height, keeps proportions
        // and depth order.
        var scale = SamplesPerSide * (1 - 2 * Margin) / Math.Max(max.X - min.X, max.Y - min.Y);
        var middle = (min + max) / 2;
        foreach (ref var point in points.AsSpan())
            point = (point - middle) * scale + new Vector3(SamplesPerSide / 2f, SamplesPerSide / 2f, 0);
    }

    static Vector3 LightOn(Vector3 normal) =>
        Vector3.Lerp(GroundLight, SkyLight, normal.Y * 0.5f + 0.5f)
        + SunLight * Math.Max(Vector3.Dot(normal, Sun), 0)
        + RimLight * Math.Max(Vector3.Dot(normal, RimDirection), 0);

    // Skips tiered compilation, because an inventory renders many icons at once.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void RasterizeTriangle(
        Vector3 a,
        Vector3 b,
        Vector3 c,
        Vector4 colorA,
        Vector4 colorB,
        Vector4 colorC,
        Vector4[] samples
    )
    {
        var (toB, toC) = (b - a, c - a);
        // Twice the signed area. Edge-on triangles are dropped before the division, and dividing
        // by the sign as well makes the weights positive inside for either winding.
        var area = toB.X * toC.Y - toB.Y * toC.X;
        if (MathF.Abs(area) < 1e-6f)
            return;
        var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        (toB, toC, colorB, colorC) = (toB / area, toC / area, colorB - colorA, colorC - colorA);
        // Samples are tested at their centres: a minimum of 3.2 starts at 3 (centre 3.5), one of
        // 3.6 at 4. Nothing is clamped to the grid, so this relies on Fit.
        for (var y = (int)MathF.Ceiling(min.Y - 0.5f); y + 0.5f <= max.Y; y++)
        for (var x = (int)MathF.Ceiling(min.X - 0.5f); x + 0.5f <= max.X; x++)
        {
            var (right, up) = (x + 0.5f - a.X, y + 0.5f - a.Y);
            var weightB = right * toC.Y - up * toC.X;
            var weightC = up * toB.X - right * toB.Y;
            if (weightB < 0 || weightC < 0 || weightB + weightC > 1)
                continue;
            var sample = colorA + colorB * weightB + colorC * weightC;
            ref var nearest = ref samples[x + y * SamplesPerSide];
            // On equal depth the triangle drawn first stays.
            if (sample.W < nearest.W)
                nearest = sample;
        }
    }

    /// <summary>Box-filters the samples into pixels with premultiplied alpha.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static Picture Downsample(Vector4[] samples)
    {
        var pixels = new byte[Size * Size * 4];
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            var (sum, count) = (Vector4.Zero, 0);
            for (var i = 0; i < Supersampling * Supersampling; i++)
            {
                var point = samples[
                    (y * Supersampling + i / Supersampling) * SamplesPerSide + x * Supersampling + i % Supersampling
                ];
                if (float.IsInfinity(point.W))
                    continue;
                // Clamps overbright light before averaging, so that one sample cannot outweigh its
                // neighbours.
                sum += Vector4.Min(point, Vector4.One);
                count++;
            }
            if (count == 0)
                continue;
            // Three covered samples of four give 191.25, stored as alpha 191. The colour averages
            // covered samples only and is then multiplied by coverage, so edges do not darken
            // twice.
            var coverage = 255f * count / (Supersampling * Supersampling);
            var color = Vector4.SquareRoot(sum / count) * coverage;
            var pixel = pixels.AsSpan((x + y * Size) * 4, 4);
            (pixel[0], pixel[1], pixel[2]) = ((byte)(color.X + 0.5f), (byte)(color.Y + 0.5f), (byte)(color.Z + 0.5f));
            pixel[3] = (byte)(coverage + 0.5f);
        }
        return new Picture(Size, Size, pixels);
    }
}
