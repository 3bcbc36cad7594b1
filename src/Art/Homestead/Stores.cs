using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Homestead;

/// <summary>What stands about where people live.</summary>
public static class Stores
{
    static readonly Color Wood = Color.FromHex("#7A5C40");
    static readonly Color DarkWood = Color.FromHex("#54402E");
    static readonly Color CutWood = Color.FromHex("#B08D5C");
    static readonly Color Canvas = Color.FromHex("#A89C80");

    /// <summary>Planks within a frame.</summary>
    public static Mesh Crate()
    {
        var builder = new MeshBuilder { Color = Wood };
        builder.Box(new Vector3(0, 0.4f, 0), new Vector3(0.74f, 0.74f, 0.74f));
        builder.Color = DarkWood;
        foreach (var x in new[] { -0.37f, 0.37f })
        foreach (var z in new[] { -0.37f, 0.37f })
            builder.Box(new Vector3(x, 0.4f, z), new Vector3(0.1f, 0.82f, 0.1f));
        foreach (var y in new[] { 0.05f, 0.76f })
        foreach (var side in new[] { -0.37f, 0.37f })
        {
            builder.Box(new Vector3(0, y, side), new Vector3(0.74f, 0.09f, 0.09f));
            builder.Box(new Vector3(side, y, 0), new Vector3(0.09f, 0.09f, 0.74f));
        }
        return builder.Build("crate");
    }

    public static Mesh Barrel()
    {
        var builder = new MeshBuilder { Color = Wood };
        builder.Lathe([new(0.26f, 0), new(0.34f, 0.3f), new(0.34f, 0.55f), new(0.27f, 0.85f)], 10);
        builder.Color = Palette.Slate;
        foreach (var (radius, height) in new[] { (0.325f, 0.18f), (0.325f, 0.66f) })
            builder.Lathe([new(radius, height), new(radius + 0.01f, height + 0.07f)], 10, capped: false);
        return builder.Build("barrel");
    }

    public static Mesh Sack()
    {
        var builder = new MeshBuilder { Color = Canvas };
        builder.Lathe([new(0.3f, 0), new(0.36f, 0.16f), new(0.3f, 0.42f), new(0.1f, 0.55f), new(0.16f, 0.66f)], 8);
        builder.Shake(0.035f, 4);
        return builder.Build("sack");
    }

    /// <summary>Split logs between two posts.</summary>
    public static Mesh Woodpile()
    {
        var random = new RandomSource(9);
        var builder = new MeshBuilder();
        for (var row = 0; row < 4; row++)
        for (var i = 0; i < 7 - row % 2; i++)
        {
            var at = new Vector3(
                -0.75f + i * 0.25f + row % 2 * 0.125f,
                0.12f + row * 0.21f,
                random.Range(-0.04f, 0.04f)
            );
            builder.Color = DarkWood * random.Range(0.9f, 1.2f);
            builder.Post(at - new Vector3(0, 0, 0.35f), at + new Vector3(0, 0, 0.35f), 0.12f, 0.12f, 6);
        }
        builder.Paint((_, normal, color) => MathF.Abs(normal.Z) > 0.9f ? CutWood * random.Range(0.9f, 1.1f) : color);
        builder.Color = Wood;
        foreach (var x in new[] { -0.95f, 0.95f })
            builder.Post(new Vector3(x, 0, 0), new Vector3(x, 1.1f, 0), 0.05f, 0.04f, 5);
        return builder.Build("woodpile");
    }

    /// <summary>Two rails; one piece is 2 m long.</summary>
    public static Mesh Fence()
    {
        var builder = new MeshBuilder { Color = DarkWood };
        builder.Post(new Vector3(-1, 0, 0), new Vector3(-1, 1, 0), 0.07f, 0.05f, 5);
        builder.Post(new Vector3(-1, 0.45f, 0.05f), new Vector3(1, 0.4f, 0.05f), 0.04f, 0.04f, 5);
        builder.Post(new Vector3(-1, 0.82f, 0.05f), new Vector3(1, 0.86f, 0.05f), 0.04f, 0.04f, 5);
        return builder.Build("fence");
    }

    /// <summary>Canvas over a ridge pole, open to the front.</summary>
    public static Mesh Tent()
    {
        var builder = new MeshBuilder { Color = Canvas };
        var (width, height, depth) = (1.5f, 1.9f, 1.7f);
        foreach (var side in new[] { -1f, 1f })
        {
            var (foot, back) = (new Vector3(side * width, 0, -depth), new Vector3(side * width, 0, depth));
            var (top, topBack) = (new Vector3(0, height, -depth), new Vector3(0, height, depth));
            builder.Color = side < 0 ? Canvas : Canvas * 0.92f;
            builder.Sheet(foot, top, topBack, back);
        }
        builder.Color = Canvas * 0.8f;
        builder.Triangle(new(-width, 0, depth), new(width, 0, depth), new(0, height, depth));
        builder.Triangle(new(width, 0, depth), new(-width, 0, depth), new(0, height, depth));
        builder.Color = DarkWood;
        foreach (var z in new[] { -depth - 0.05f, depth + 0.05f })
            builder.Post(new Vector3(0, 0, z), new Vector3(0, height + 0.15f, z), 0.05f, 0.04f, 5);
        return builder.Build("tent");
    }
}
