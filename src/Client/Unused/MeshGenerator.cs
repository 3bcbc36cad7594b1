using System.Numerics;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Noise;
using Emberhold.Platform.Physics;

namespace Emberhold.Client.Unused;

/// <summary>Fractal noise, remapped by a curve.</summary>
public sealed record NoiseParam
{
    public float Scale { get; init; } = 0.15f;

    public Vector2 Offset { get; init; }

    public int Octaves { get; init; } = 4;

    /// <summary>Amplitude factor per octave.</summary>
    public float Persistance { get; init; } = 0.2f;

    /// <summary>Frequency factor per octave.</summary>
    public float Lacunarity { get; init; } = 1;

    public Curve RemapCurve { get; init; } = Curve.EaseInOut;

    public bool RandomizeOffset { get; init; } = true;

    /// <summary>As the mask of another noise, lets grass grow where this one is low.</summary>
    public bool InvertCurve { get; init; }

    public float GetNoiseValue(float x, float y)
    {
        var (total, amplitude, point) = (0f, 1f, (Offset + new Vector2(x, y)) * Scale);
        for (var octave = 0; octave < Octaves; octave++, amplitude *= Persistance, point *= Lacunarity)
            total += amplitude * CoherentNoise.Sway(point.X, point.Y);
        return RemapCurve.Evaluate(total);
    }

    /// <summary>Accepts a point at random, with the fourth power of the noise as probability.</summary>
    /// <param name="mask">A second noise that scales the first.</param>
    public bool CheckValidNoiseValue(float x, float z, NoiseParam? mask = null)
    {
        var value = GetNoiseValue(x, z);
        if (mask?.GetNoiseValue(x, z) is { } second)
            value *= (mask.InvertCurve ? 1 - second : second) * 2;
        return RandomSource.Cosmetic.Value < MathF.Pow(value, 4);
    }
}

/// <summary>One kind of flat grass quad.</summary>
public sealed record GrassData
{
    public int Amount { get; init; } = 1000;

    public NoiseParam GrassGrowthNoise { get; init; } = new();

    /// <summary>Texture rectangle: left, right, bottom, top.</summary>
    public Vector4 UVPos { get; init; }

    public Vector2 Size { get; init; } = Vector2.One;

    public Between ScaleMinMax { get; init; } = 1;

    public Material? Material { get; init; }
}

/// <param name="Position">The centre of the cluster's square.</param>
public sealed record ClusterData(Vector3 Position, Mesh Mesh);

/// <summary>Scatters flat grass over a ground collider with a Halton sequence, one mesh per square cluster.</summary>
public static class MeshGenerator
{
    const int AttemptsPerRoot = 20;

    /// <param name="clusterSize">Edge length of a cluster; 0 makes a single one.</param>
    public static ClusterData[] GenerateGrassMesh(
        Vector2 size,
        Vector2 offset,
        GrassData grass,
        Collider ground,
        int clusterSize
    )
    {
        var (random, corner, noise) = (RandomSource.Cosmetic, offset - size / 2, grass.GrassGrowthNoise);
        if (noise.RandomizeOffset)
            noise = noise with { Offset = new Vector2(random.Range(-10000, 10000), random.Range(-10000, 10000)) };
        var roots = new List<Vector2>();
        for (var attempt = 0; roots.Count < grass.Amount; attempt++)
        {
            var point = corner + size * new Vector2(HaltonSequence(attempt + 20, 2), HaltonSequence(attempt + 20, 3));
            if (
                ground.Raycast(new Vector3(point.X, 50, point.Y), -Vector3.UnitY, 100, out _)
                && noise.CheckValidNoiseValue(point.X, point.Y)
            )
                roots.Add(point);
            if (attempt > AttemptsPerRoot * grass.Amount)
            {
                Log.Info("Can't fill all amount. Too many itteration.");
                break;
            }
        }
        return
        [
            .. roots
                .GroupBy(root =>
                    clusterSize > 0
                        ? corner + (Vector2.Truncate((root - corner) / clusterSize) + new Vector2(0.5f)) * clusterSize
                        : default
                )
                .Select(cluster => new ClusterData(
                    new Vector3(cluster.Key.X, 0, cluster.Key.Y),
                    CreateMesh(cluster, grass)
                )),
        ];
    }

    /// <summary>The radical inverse of the index; 0 for indices below 1.</summary>
    public static float HaltonSequence(int index, int radix)
    {
        var result = 0f;
        for (var fraction = 1f / radix; index >= 1; index /= radix, fraction /= radix)
            result += fraction * (index % radix);
        return result;
    }

    /// <summary>Quads in world space, far to near along z.</summary>
    static Mesh CreateMesh(IEnumerable<Vector2> roots, GrassData grass)
    {
        var (positions, uvs, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        var (random, uv) = (RandomSource.Cosmetic, grass.UVPos);
        foreach (var root in roots.OrderByDescending(root => root.Y))
        {
            var (size, first) = (grass.Size * grass.ScaleMinMax.Sample(), positions.Count);
            var (x, z) = (root.X + random.Range(-0.1f, 0.1f) - size.X / 2, root.Y + random.Range(-0.1f, 0.1f));
            positions.AddRange([
                new(x, 0, z),
                new(x + size.X, 0, z),
                new(x, 0, z + size.Y),
                new(x + size.X, 0, z + size.Y),
            ]);
            uvs.AddRange([new(uv.X, uv.Z), new(uv.Y, uv.Z), new(uv.X, uv.W), new(uv.Y, uv.W)]);
            triangles.AddRange([first, first + 2, first + 1, first + 2, first + 3, first + 1]);
        }
        return ProceduralMeshHelper.CreateUpFacingMesh("grass", [.. positions], [.. uvs], [.. triangles]);
    }
}
