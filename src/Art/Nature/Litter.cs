using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Ground clutter: needles, leaves, twigs, pebbles, moss and flowers.</summary>
public static class Litter
{
    public const float Patch = 6;

    /// <summary>Draw distance in metres.</summary>
    const float DrawDistance = 26;

    /// <summary>Flat enough to lie under floors.</summary>
    public static readonly Mesh[] Low = [MakeFlat(6, 30), MakeFlat(7, 50), MakeFlat(8, 16)];

    public static readonly Mesh[] Leafy = [MakeFlat(9, 170), MakeFlat(10, 110)];

    static readonly Material Lit = new("lit", "litter");
    static readonly Mesh[] Open = [Make(1, isForest: false), Make(2, isForest: false)];
    static readonly Mesh[] Shaded = [Make(3, isForest: true), Make(4, isForest: true), Make(5, isForest: true)];

    /// <summary>Covers a square around the parent with patches, skipping wet ground.</summary>
    public static void Strew(
        SceneObject parent,
        float size,
        int seed,
        Func<Vector3, bool> isForest,
        Func<Vector3, bool>? isDry = null
    )
    {
        var random = new RandomSource(seed);
        for (var x = -size / 2; x < size / 2; x += Patch)
        for (var z = -size / 2; z < size / 2; z += Patch)
        {
            var at = new Vector3(x + Patch / 2, 0, z + Patch / 2);
            if (isDry?.Invoke(at) == false)
                continue;
            var meshes = isForest(at) ? Shaded : Open;
            var patch = new SceneObject("litter");
            patch.Transform.SetLocalPose(at, Angles.FromYaw(random.Range(0, 4) * 90));
            patch.AddComponent(
                new MeshRenderer(meshes[random.Range(0, meshes.Length)], Lit)
                {
                    CastsShadow = false,
                    DrawDistance = DrawDistance,
                }
            );
            patch.SetParent(parent);
        }
    }

    static Mesh Make(int seed, bool isForest)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        if (isForest)
            Needles(builder, random, 9);
        else
            Flowers(builder, random, 4);
        Moss(builder, random, 4);
        Stones(builder, random, 9);
        Twigs(builder, random, 9);
        Leaves(builder, random, 34);
        return builder.Build($"litter {seed}");
    }

    static void Needles(MeshBuilder builder, RandomSource random, int count)
    {
        for (var i = 0; i < count; i++)
        {
            builder.Color = Color.Lerp(Color.FromHex("#5A4632"), Color.FromHex("#6E5238"), random.Value);
            // Stagger the heights to avoid z-fighting.
            Heap(builder, random, random.Range(0.35f, 1.1f), 0.012f + i * 0.002f);
        }
    }

    static void Moss(MeshBuilder builder, RandomSource random, int count)
    {
        for (var i = 0; i < count; i++)
        {
            builder.Color = Color.Lerp(Palette.Spruce, Palette.Moss, random.Range(0.5f, 1f));
            Heap(builder, random, random.Range(0.12f, 0.32f), random.Range(0.05f, 0.09f));
        }
    }

    static void Stones(MeshBuilder builder, RandomSource random, int count)
    {
        for (var i = 0; i < count; i++)
        {
            builder.Color = Palette.Stone * random.Range(0.7f, 1f);
            var (at, size) = (RandomPosition(random, 0), random.Range(0.03f, 0.09f));
            builder.Post(at, at + new Vector3(size * 0.3f, size * 0.6f, 0), size, 0, 5, capped: false);
        }
    }

    static void Twigs(MeshBuilder builder, RandomSource random, int count)
    {
        for (var i = 0; i < count; i++)
        {
            builder.Color = Color.FromHex("#6A5340") * random.Range(0.85f, 1.25f);
            var (at, direction) = (
                RandomPosition(random, 0.02f),
                Angles.Direction(random.Range(0f, 360f)) * random.Range(0.08f, 0.26f)
            );
            builder.Post(at - direction, at + direction, 0.016f, 0.007f, 3, capped: false);
        }
    }

    static void Leaves(MeshBuilder builder, RandomSource random, int count)
    {
        for (var i = 0; i < count; i++)
        {
            builder.Color = Color.Lerp(Palette.Rust * 0.9f, Color.FromHex("#B98A3A"), random.Value);
            var direction = Angles.Direction(random.Range(0f, 360f)) * random.Range(0.04f, 0.075f);
            var (at, side) = (RandomPosition(random, 0.022f), new Vector3(direction.Z, 0, -direction.X) * 0.6f);
            var lift = new Vector3(0, random.Range(0, 0.03f), 0);
            builder.Quad(at - direction, at - side + lift, at + direction, at + side);
        }
    }

    /// <summary>Groups of three.</summary>
    static void Flowers(MeshBuilder builder, RandomSource random, int groups)
    {
        for (var group = 0; group < groups; group++)
        {
            var middle = RandomPosition(random, 0);
            for (var i = 0; i < 3; i++)
            {
                var foot = middle + Angles.Direction(i * 120) * random.Range(0.05f, 0.25f);
                var top = foot + new Vector3(0.02f, random.Range(0.14f, 0.26f), 0);
                builder.Color = Palette.Moss;
                builder.Post(foot, top, 0.007f, 0.007f, 3, capped: false);
                builder.Color = group % 2 == 0 ? Palette.Bone : Color.FromHex("#9A7FB0");
                builder.Post(top, top + new Vector3(0, 0.03f, 0), 0.042f, 0, 5, capped: false);
            }
        }
    }

    static Vector3 RandomPosition(RandomSource random, float height) =>
        new(random.Range(-Patch / 2, Patch / 2), height, random.Range(-Patch / 2, Patch / 2));

    /// <summary>An irregular low cone.</summary>
    static void Heap(MeshBuilder builder, RandomSource random, float radius, float height)
    {
        const int sides = 7;
        var at = RandomPosition(random, 0.004f);
        var rim = new Vector3[sides];
        for (var i = 0; i < sides; i++)
            rim[i] = at + Angles.Direction(i * 360f / sides) * radius * random.Range(0.65f, 1.15f);
        for (var i = 0; i < sides; i++)
            builder.Triangle(at + new Vector3(0, height, 0), rim[i], rim[(i + 1) % sides]);
    }

    static Mesh MakeFlat(int seed, int leaves)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        Stones(builder, random, 7);
        Twigs(builder, random, 5);
        Leaves(builder, random, leaves);
        return builder.Build($"flat litter {seed}");
    }
}
