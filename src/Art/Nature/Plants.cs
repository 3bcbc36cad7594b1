using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Undergrowth meshes.</summary>
public static class Plants
{
    public static Mesh Fern(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 7; i++)
        {
            var direction = Angles.Direction(i * 51.4f + random.Range(-12f, 12f));
            var side = new Vector3(direction.Z, 0, -direction.X);
            var length = random.Range(0.55f, 0.85f);
            Vector3 before = default;
            var width = 0.05f;
            for (var part = 1; part <= 3; part++)
            {
                var along = part / 3f;
                var at = direction * (length * along) + new Vector3(0, 0.5f * MathF.Sin(along * 2.4f) * length, 0);
                var wide = part == 3 ? 0.01f : 0.13f * (1.2f - along * 0.6f);
                builder.Color = Color.Lerp(Palette.Spruce, Palette.Moss, 0.25f + along * 0.6f);
                builder.Sheet(before - side * width, at - side * wide, at + side * wide, before + side * width);
                (before, width) = (at, wide);
            }
        }
        return builder.Build($"fern {seed}");
    }

    public static Mesh Bush(int seed, bool berries)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        var foliage = new Foliage(builder, random, Palette.Spruce * 0.75f, Color.FromHex("#7F8F50"));
        for (var i = 0; i < 6; i++)
        {
            var direction = i == 0 ? Vector3.Zero : Angles.Direction(i * 72 + random.Range(-15f, 15f)) * 0.42f;
            var half = new Vector3(0.42f, 0.38f, 0.42f) * (i == 0 ? 1.15f : random.Range(0.75f, 1f));
            foliage.Add(direction + new Vector3(0, half.Y * 0.8f, 0), half);
        }
        var leaves = foliage.Grow(30, 0.17f, down: 1.3f);
        if (berries)
            foreach (var (at, direction) in leaves)
                if (direction.Y > 0.1f && random.Value < 0.4f)
                {
                    builder.Color = Color.FromHex("#C23A32") * random.Range(0.9f, 1.15f);
                    builder.Ball(at + direction * 0.05f, new Vector3(0.085f), detail: 0);
                }
        return builder.Build($"bush {seed}");
    }

    public static Mesh Mushrooms(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 4; i++)
        {
            var at = new Vector3(random.Range(-0.2f, 0.2f), 0, random.Range(-0.2f, 0.2f));
            using (builder.At(at, new Vector3(random.Range(-12f, 12f), 0, 0), random.Range(0.6f, 1.2f)))
            {
                builder.Color = Palette.Bone;
                builder.Post(Vector3.Zero, new Vector3(0, 0.12f, 0), 0.025f, 0.02f, 5, capped: false);
                builder.Color = Palette.Rust;
                builder.Lathe([new(0.02f, 0.1f), new(0.09f, 0.11f), new(0.06f, 0.16f), new(0, 0.18f)], 7, false);
            }
        }
        return builder.Build($"mushrooms {seed}");
    }

    /// <summary>Upright stalks with paired leaves.</summary>
    public static Mesh Nettles(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 9; i++)
        {
            var foot = Angles.Direction(i * 137.5f) * (0.08f + i * 0.045f);
            var height = random.Range(0.5f, 0.8f);
            builder.Color = Palette.Moss * 0.8f;
            builder.Post(foot, foot + new Vector3(0, height, 0), 0.014f, 0.008f, 4, capped: false);
            builder.Color = Color.Lerp(Color.FromHex("#4E8458"), Color.FromHex("#88B470"), random.Value);
            for (var pair = 1; pair <= 5; pair++)
            {
                var joint = foot + new Vector3(0, height * pair / 5, 0);
                Leaf(builder, joint, pair * 90 + i * 31, 0.28f - pair * 0.032f, 0.055f);
                Leaf(builder, joint, pair * 90 + i * 31 + 180, 0.28f - pair * 0.032f, 0.055f);
            }
        }
        return builder.Build($"nettles {seed}");
    }

    /// <summary>Low leaves and pale flowers.</summary>
    public static Mesh Herbs(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 7; i++)
        {
            var foot = Angles.Direction(i * 137.5f) * (0.05f + i * 0.04f);
            builder.Color = Color.Lerp(Palette.Moss, Palette.Bone, random.Range(0.05f, 0.25f));
            for (var leaf = 0; leaf < 4; leaf++)
                Leaf(builder, foot, leaf * 90 + i * 40, 0.17f, 0.05f);
            var top = foot + new Vector3(0, random.Range(0.2f, 0.36f), 0);
            builder.Post(foot, top, 0.009f, 0.006f, 4, capped: false);
            builder.Color = i % 3 == 0 ? Palette.Amber : Palette.Bone;
            builder.Ball(top, new Vector3(0.085f, 0.05f, 0.085f), 0);
        }
        return builder.Build($"herbs {seed}");
    }

    /// <summary>A pointed, slightly drooping leaf.</summary>
    static void Leaf(MeshBuilder builder, Vector3 joint, float yaw, float length, float width)
    {
        var direction = Angles.Direction(yaw);
        var side = new Vector3(direction.Z, 0, -direction.X) * width;
        var middle = joint + direction * (length * 0.45f) + new Vector3(0, length * 0.25f, 0);
        builder.Sheet(joint, middle - side, joint + direction * length, middle + side);
    }

    /// <summary>A wide, dark bush that can hide a crouching person.</summary>
    public static Mesh Thicket(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        var foliage = new Foliage(builder, random, Color.FromHex("#28453E"), Color.FromHex("#5C8A68"));
        for (var i = 0; i < 6; i++)
        {
            var half = new Vector3(0.62f, 0.62f, 0.62f) * random.Range(0.8f, 1.05f);
            var offset = i == 0 ? new Vector3(0, 0.15f, 0) : Angles.Direction(i * 72 + random.Range(-15f, 15f)) * 0.72f;
            foliage.Add(offset + new Vector3(0, half.Y * 0.8f, 0), half);
        }
        foliage.Grow(30, 0.27f, down: 1.2f);
        return builder.Build($"thicket {seed}");
    }
}
