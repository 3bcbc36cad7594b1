/*
 * Builds trees, stumps and dead wood from posts, lathed shapes and painted foliage. The growing
 * trees and most of the ground pieces draw from a RandomSource made from their seed, so the order
 * of the draws decides the shape and must stay put for a seed to keep its look. Trunks come first
 * and crowns after them, and VertexCount, read in between, marks where the later Shake and Paint
 * passes begin. Foot merges a finished Stump into a larger mesh, and Snowed recolours a copy of
 * any mesh given to it.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Nature;

/// <summary>Northern tree meshes, deterministic per seed.</summary>
public static class Trees
{
    /// <summary>
    /// PaintNeedles recognises branches by comparing with this exact colour, so a pine branch drawn
    /// in a scaled version of it would be painted as needles.
    /// </summary>
    static readonly Color Bark = Color.FromHex("#4A3B31");
    static readonly Color BirchBark = Color.FromHex("#CFCABC");
    static readonly Color Needles = Palette.Spruce;
    static readonly Color Underside = Color.FromHex("#4A5C42");
    static readonly Color NeedleTips = Color.FromHex("#5B7A52");

    /// <summary>Tiers of drooping branches around a straight trunk, 7 to 10 m high.</summary>
    public static Mesh Spruce(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder { Color = Bark };
        var height = random.Range(7f, 10f);
        // The trunk stops at half the height because the skirts hide it from there on, and it
        // needs no cap for the same reason.
        builder.Post(Vector3.Zero, new Vector3(0, height * 0.5f, 0), 0.2f, 0.1f, 6, capped: false);

        var skirts = 6;
        var width = height * random.Range(0.23f, 0.27f);
        for (var i = 0; i < skirts; i++)
        {
            var part = i / (float)(skirts - 1);
            // Each tier starts below the top of the one before it, so no trunk shows between them.
            // At a height of 8, the first tier spans 0.96 to 3.04 and the second already starts at
            // about 2.02. The last ends at 0.98 of the full height.
            var foot = height * (0.12f + 0.66f * part);
            var top = foot + height * (0.26f - 0.06f * part);
            var radius = width * (1 - 0.8f * part) * random.Range(0.92f, 1.08f);
            Skirt(builder, random, foot, top, radius);
        }
        return builder.Build($"spruce {seed}");
    }

    /// <summary>A tall, bare, rust-coloured trunk with clumps of needles at the top.</summary>
    public static Mesh Pine(int seed)
    {
        var random = new RandomSource(seed);
        var height = random.Range(8f, 11f);
        var lean = new Vector3(random.Range(-0.5f, 0.5f), 0, random.Range(-0.5f, 0.5f));
        var builder = new MeshBuilder { Color = Bark };
        // The middle takes 0.4 of the lean at 0.45 of the height, and both posts share this point
        // and the radius 0.18, so the change of colour shows no step.
        var middle = lean * 0.4f + new Vector3(0, height * 0.45f, 0);
        var top = lean + new Vector3(0, height * 0.92f, 0);
        builder.Post(Vector3.Zero, middle, 0.24f, 0.18f, 6, capped: false);
        builder.Color = Palette.Rust * 0.9f;
        builder.Post(middle, top, 0.18f, 0.07f, 6, capped: false);

        // Remembers where the crown begins, so that shaking and needle paint leave the trunk
        // alone.
        var clouds = builder.VertexCount;
        for (var i = 0; i < 7; i++)
        {
            var part = i / 6f;
            var direction = Direction(i * 137.5f + random.Range(-20f, 20f));
            // Branches start 0.3 of the way up the rust-coloured part and reach its top. Going up,
            // their length shrinks from 1.25 to about 0.19 and the needle clumps shrink with them,
            // which rounds off the crown.
            var trunk = Vector3.Lerp(middle, top, 0.3f + 0.7f * part);
            var at = trunk + direction * (1.25f * (1 - 0.85f * part)) + new Vector3(0, 0.25f, 0);
            builder.Color = Bark;
            builder.Post(trunk - new Vector3(0, 0.3f, 0), at, 0.06f, 0.03f, 4, capped: false);
            builder.Color = Needles;
            builder.Ball(at, new Vector3(2.15f, 1.05f, 2.15f) * random.Range(0.85f, 1.15f) * (1.2f - 0.45f * part));
        }
        builder.Shake(0.17f, seed, clouds);
        PaintNeedles(builder, clouds);
        return builder.Build($"pine {seed}");
    }

    /// <summary>A pale, slender trunk with a light crown, golden in autumn.</summary>
    public static Mesh Birch(int seed, bool golden = true)
    {
        var random = new RandomSource(seed);
        var height = random.Range(5.5f, 7.5f);
        var builder = new MeshBuilder { Color = BirchBark };
        Vector3[] trunk =
        [
            Vector3.Zero,
            new(random.Range(-0.15f, 0.15f), height * 0.35f, random.Range(-0.15f, 0.15f)),
            new(random.Range(-0.4f, 0.4f), height * 0.7f, random.Range(-0.4f, 0.4f)),
            new(random.Range(-0.5f, 0.5f), height * 0.95f, random.Range(-0.5f, 0.5f)),
        ];
        // The four radii pair up with the four trunk points, so the two lists must keep the same
        // length.
        builder.Tube(trunk, [0.12f, 0.1f, 0.06f, 0.02f], 5, capped: false);
        builder.Color = Palette.Slate;
        for (var i = 0; i < 7; i++)
        {
            // Dark marks stay on the lowest stretch of trunk. Each box sits 0.1 out from the axis,
            // close to the bark's radius of 0.12 to 0.1, and the random yaw decides which side it
            // is on.
            var at = Vector3.Lerp(trunk[0], trunk[1], random.Range(0.1f, 1f));
            using (builder.At(at, new Vector3(0, random.Range(0f, 360f), 0)))
                builder.Box(new Vector3(0, 0, 0.1f), new Vector3(0.09f, 0.035f, 0.03f));
        }

        var leaf = golden ? Color.FromHex("#D09A3C") : Palette.Moss * 1.15f;
        var foliage = new Foliage(builder, random, leaf * 0.76f, leaf * 1.08f);
        for (var i = 0; i < 8; i++)
        {
            var part = i / 7f;
            var stem = Vector3.Lerp(trunk[1], trunk[3], 0.25f + 0.75f * part);
            var at =
                stem
                + Direction(i * 137.5f) * (0.75f * (1.15f - part) * random.Range(0.8f, 1.1f))
                + new Vector3(0, 0.25f, 0);
            builder.Color = BirchBark * 0.8f;
            builder.Post(stem - new Vector3(0, 0.3f, 0), at, 0.035f, 0.015f, 4, capped: false);
            foliage.Add(at, new Vector3(0.78f, 0.62f, 0.78f) * random.Range(0.8f, 1.05f) * (1.1f - 0.35f * part));
        }
        // Grow is called once, after all eight clumps have been added.
        foliage.Grow(44, 0.27f, down: 1.9f);
        return builder.Build($"birch {seed}");
    }

    public static Mesh Stump(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder { Color = Bark };
        builder.Lathe([new(0.42f, 0), new(0.28f, 0.14f), new(0.24f, 0.42f)], 8, capped: false);
        builder.Color = Color.FromHex("#B99A6B");
        // This thin disc covers the open top of the uncapped lathe and gives it a pale cut face.
        builder.Post(new Vector3(0, 0.41f, 0), new Vector3(0, 0.43f, 0), 0.24f, 0.22f, 8);
        // Shaking comes before the roots are added, so they keep their straight shape.
        builder.Shake(0.03f, seed);
        builder.Color = Bark;
        // Each end of a root draws its own angle within a 60 degree window, so roots run a little
        // askew, yet at least 60 degrees stay free between neighbouring windows.
        for (var i = 0; i < 3; i++)
            builder.Post(
                Direction(i * 120 + random.Range(0f, 60f)) * 0.25f + new Vector3(0, 0.08f, 0),
                Direction(i * 120 + random.Range(0f, 60f)) * 0.62f,
                0.09f,
                0.03f,
                5
            );
        return builder.Build($"stump {seed}");
    }

    /// <summary>A stump on a bed of fallen needles, with ferns or loose leaves around it.</summary>
    public static Mesh Foot(int seed, Color bed, float stump, int ferns, int leaves)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        using (builder.At(default, scale: stump))
            builder.Add(Stump(seed));
        Ground.AddBed(builder, default, leaves > 0 ? 0.45f : 0.9f, bed, seed);
        builder.Color = Color.White * 0.8f;
        for (var i = 0; i < ferns; i++)
            using (
                builder.At(
                    Direction(i * 137.5f + seed * 40) * random.Range(0.6f, 1f),
                    new Vector3(0, random.Range(0f, 360f), 0),
                    random.Range(0.45f, 0.75f)
                )
            )
                builder.Add(Forest.Undergrowth[i % 3]);
        for (var i = 0; i < leaves; i++)
            using (
                builder.At(
                    Direction(i * 137.5f) * (0.35f + MathF.Sqrt((float)i / leaves)) + new Vector3(0, 0.03f, 0),
                    new Vector3(0, random.Range(0f, 360f), 0),
                    random.Range(0.7f, 1.2f)
                )
            )
            {
                builder.Color = bed * random.Range(0.9f, 1.7f);
                builder.Triangle(new Vector3(-0.07f, 0, 0), new Vector3(0, 0, 0.13f), new Vector3(0.07f, 0, -0.02f));
            }
        return builder.Build($"tree foot {seed}");
    }

    /// <summary>A pile of fallen branches.</summary>
    public static Mesh Deadwood(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 5; i++)
        {
            var direction = Direction(random.Range(-20f, 20f));
            // The integer division sorts the branches into layers: three at the bottom at x -0.2,
            // 0 and 0.2, then two higher ones at -0.1 and 0.1, above the grooves between them.
            var at = new Vector3(
                i % 3 * 0.2f - 0.2f + i / 3 * 0.1f,
                0.07f + i / 3 * 0.12f,
                random.Range(-0.15f, 0.15f)
            );
            var length = random.Range(0.5f, 0.85f);
            builder.Color = Color.FromHex("#94795A") * random.Range(0.8f, 1.15f);
            // The length counts from the middle to one end, so a whole branch measures 1 to 1.7.
            builder.Post(at - direction * length, at + direction * length, 0.08f, 0.05f, 5);
            var fork = at + direction * (length * 0.3f);
            builder.Post(fork, fork + Direction(i % 2 * 90 - 45) * 0.35f + new Vector3(0, 0.12f, 0), 0.03f, 0.012f, 4);
        }
        return builder.Build($"deadwood {seed}");
    }

    static void Skirt(MeshBuilder builder, RandomSource random, float foot, float top, float radius)
    {
        const int points = 9;
        var from = builder.VertexCount;
        var yaw = random.Range(0f, 360f);
        var rim = new Vector3[points * 2];
        for (var i = 0; i < rim.Length; i++)
        {
            // Every second point is pulled in and up, forming the gaps between branches.
            var gap = i % 2 == 1;
            var reach = radius * (gap ? 0.66f : random.Range(0.92f, 1.12f));
            rim[i] =
                Direction(yaw + i * 360f / rim.Length) * reach + new Vector3(0, gap ? foot + radius * 0.16f : foot, 0);
        }
        var tip = new Vector3(random.Range(-0.05f, 0.05f), top, random.Range(-0.05f, 0.05f));
        // The inner apex lies above the rim, so the underside is hollow and looks like hanging
        // branches.
        var under = new Vector3(0, foot + radius * 0.42f, 0);
        for (var i = 0; i < rim.Length; i++)
        {
            var next = rim[(i + 1) % rim.Length];
            builder.Color = Needles;
            builder.Triangle(next, tip, rim[i]);
            builder.Color = Underside;
            // The corners run opposite to the upper triangle, which makes this face look down and
            // lets the paint pass tell the two apart by normal.Y.
            builder.Triangle(rim[i], under, next);
        }
        builder.Paint(
            (at, normal, color) =>
            {
                // The clamp is needed because branch tips reach up to 1.12 of the radius. Squaring
                // keeps the light tint near the tips: halfway out it is about 0.19, at the rim
                // 0.75.
                var outward = Math.Clamp(new Vector2(at.X, at.Z).Length() / radius, 0, 1);
                return normal.Y > 0 ? Color.Lerp(color * 0.8f, NeedleTips, outward * outward * 0.75f) : color;
            },
            from
        );
    }

    static void PaintNeedles(MeshBuilder builder, int from) =>
        builder.Paint(
            (_, normal, color) => color == Bark ? color : Color.Lerp(color * 0.6f, NeedleTips, normal.Y * 0.5f + 0.4f),
            from
        );

    static Vector3 Direction(float degrees) => Platform.Scenes.Angles.Direction(degrees);

    /// <summary>A mossy trunk lying along x, about 4 m long.</summary>
    public static Mesh FallenTrunk(int seed)
    {
        var builder = new MeshBuilder();
        Timber.Log(builder, new Vector3(-2, 0.3f, 0), new Vector3(2, 0.26f, 0.1f), 0.36f);
        builder.Color = Bark;
        builder.Post(new Vector3(0.6f, 0.4f, 0), new Vector3(1.1f, 1.1f, 0.3f), 0.1f, 0.04f, 5);
        builder.Color = Palette.Moss * 0.9f;
        for (var i = 0; i < 4; i++)
            builder.Rock(
                new Vector3(i * 0.85f - 1.4f, 0.5f, i % 2 * 0.1f),
                new Vector3(0.9f, 0.36f, 0.6f),
                seed + i,
                detail: 0
            );
        return builder.Build($"fallen trunk {seed}");
    }

    /// <summary>A copy with snow on its upward faces.</summary>
    public static Mesh Snowed(Mesh mesh)
    {
        var builder = new MeshBuilder();
        builder.Add(mesh);
        builder.Paint(
            static (at, normal, color) =>
                Color.Lerp(
                    color,
                    Palette.Snow,
                    Math.Clamp((normal.Y - 0.42f + MeshBuilder.Scatter(at, 1).X * 0.18f) * 4, 0, 0.95f)
                )
        );
        return builder.Build($"snowy {mesh.Name}");
    }
}
