using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Swamp vegetation.</summary>
public static class MirePlants
{
    /// <summary>A clump of tall blades along the waterline.</summary>
    public static Mesh Sedge(int seed)
    {
        var builder = new MeshBuilder();
        Blades(builder, new RandomSource(seed), 6, 1.1f, Color.FromHex("#4E5C3A"), Color.FromHex("#9AA060"));
        return builder.Build($"sedge {seed}");
    }

    /// <summary>Pale reeds with cattails, tall enough to stand out as something to gather.</summary>
    public static Mesh Reeds(int seed)
    {
        var (builder, random) = (new MeshBuilder(), new RandomSource(seed));
        Blades(builder, random, 16, 1.5f, Color.FromHex("#8A8A4A"), Color.FromHex("#DCC884"));
        for (var i = 0; i < 6; i++)
        {
            var lean = Angles.Direction(i * 60 + random.Range(0f, 40f));
            var top = lean * random.Range(0.15f, 0.45f) + new Vector3(0, random.Range(1.4f, 1.8f), 0);
            builder.Color = Color.FromHex("#B8AC68");
            builder.Post(lean * 0.1f, top, 0.02f, 0.015f, 3, capped: false);
            builder.Color = Color.FromHex("#6A3E28");
            builder.Post(top * 0.84f, top, 0.06f, 0.05f, 5);
        }
        return builder.Build($"reeds {seed}");
    }

    /// <summary>A bare, crooked tree hung with lichen, 6 to 8 m high.</summary>
    public static Mesh DeadTree(int seed)
    {
        var (builder, random) = (new MeshBuilder(), new RandomSource(seed));
        var bark = Color.FromHex("#4E4840");
        var trunk = new Vector3[5];
        for (var i = 1; i < trunk.Length; i++)
            trunk[i] =
                trunk[i - 1]
                + new Vector3(random.Range(-0.4f, 0.4f), random.Range(1.4f, 1.9f), random.Range(-0.4f, 0.4f));
        builder.Color = bark;
        builder.Tube(trunk, [0.36f, 0.25f, 0.19f, 0.12f, 0.03f], 6, capped: false);
        for (var i = 0; i < 8; i++)
        {
            var outward = Angles.Direction(i * 137.5f + random.Range(-20f, 20f));
            var start = Vector3.Lerp(trunk[1 + i % 3], trunk[2 + i % 3], random.Value * 0.7f);
            var elbow = start + outward * random.Range(0.7f, 1.2f) + new Vector3(0, 0.25f, 0);
            var tip = elbow + Angles.Direction(i * 137.5f + 40) * 0.7f + new Vector3(0, random.Range(0.4f, 0.9f), 0);
            builder.Color = bark * random.Range(0.95f, 1.25f);
            builder.Tube([start, elbow, tip], [0.1f, 0.065f, 0.015f], 4, capped: false);
            builder.Color = Color.FromHex("#8A9A78") * random.Range(0.85f, 1.1f);
            builder.Post(elbow, elbow - new Vector3(0, random.Range(0.6f, 1.3f), 0), 0.15f, 0, 3);
        }
        return builder.Build($"dead tree {seed}");
    }

    static void Blades(MeshBuilder builder, RandomSource random, int count, float height, Color root, Color tip)
    {
        var first = builder.VertexCount;
        for (var i = 0; i < count; i++)
        {
            var lean = Angles.Direction(i * 137.5f) * random.Range(0.3f, 1f);
            builder.Post(
                lean * 0.18f,
                lean * 0.5f + new Vector3(0, height * random.Range(0.65f, 1f), 0),
                0.05f,
                0,
                3,
                capped: false
            );
        }
        builder.Paint((at, _, _) => Color.Lerp(root, tip, at.Y / height), first);
    }
}
