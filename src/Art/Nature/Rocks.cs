using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

public static class Rocks
{
    /// <summary>Half buried, with moss on upward faces.</summary>
    public static Mesh Boulder(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder { Color = Palette.Stone };
        var size = new Vector3(random.Range(1.2f, 2f), random.Range(0.9f, 1.5f), random.Range(1.1f, 1.8f));
        builder.Rock(new Vector3(0, size.Y * 0.25f, 0), size, seed);
        if (random.Value < 0.6f)
            builder.Rock(new Vector3(size.X * 0.55f, 0.1f, size.Z * 0.2f), size * 0.45f, seed + 50);
        PaintMoss(builder, random);
        return builder.Build($"boulder {seed}");
    }

    public static Mesh Pebbles(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder { Color = Palette.Stone };
        for (var i = 0; i < 5; i++)
        {
            var at = new Vector3(random.Range(-0.5f, 0.5f), 0.03f, random.Range(-0.5f, 0.5f));
            builder.Rock(at, new Vector3(0.3f, 0.18f, 0.26f) * random.Range(0.4f, 1f), seed + i, detail: 0);
        }
        return builder.Build($"pebbles {seed}");
    }

    static void PaintMoss(MeshBuilder builder, RandomSource random) =>
        builder.Paint(
            (_, normal, color) =>
            {
                var moss = Math.Clamp((normal.Y - 0.55f) * 2, 0, 0.85f);
                return Color.Lerp(color * random.Range(0.94f, 1.04f), Palette.Moss * 0.85f, moss);
            }
        );

    /// <summary>A low outcrop studded with lumps of ore.</summary>
    public static Mesh Ore(int seed, Color stone, Color ore)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder { Color = stone };
        builder.Rock(new Vector3(0, 0.2f, 0), new Vector3(1.7f, 1.1f, 1.5f), seed);
        for (var i = 0; i < 9; i++)
        {
            var reach = 0.12f + i * 0.065f;
            builder.Color = ore * random.Range(0.8f, 1.15f);
            var at = Angles.Direction(i * 137.5f) * reach + new Vector3(0, 0.62f - reach * reach * 0.9f, 0);
            builder.Rock(at, new Vector3(random.Range(0.3f, 0.46f)), seed + i, detail: 0);
        }
        return builder.Build($"ore {seed}");
    }
}
