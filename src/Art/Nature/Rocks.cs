/*
 * Builds low-poly rocks, earth banks, ore, drifted snow and footprints out of a few primitive
 * shapes. The mesh methods start a RandomSource from their seed, set the builder's current colour,
 * add shapes under it and end with Build, so the order of the random draws is part of the result:
 * a draw added or moved in the middle changes the shapes that follow for existing seeds. Footprint
 * differs in drawing into a builder that the caller owns and finishes. Weather is a last pass that
 * recolours what Boulder has already added.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

public static class Rocks
{
    static readonly Color Pale = Color.FromHex("#AAA698");
    static readonly Color Cut = Color.FromHex("#B4AE9E");
    static readonly Color DarkEarth = Color.FromHex("#3A352C");

    /// <summary>Half buried and cracked: a main block with others leaning on it, mossy on top and dark at the foot.</summary>
    public static Mesh Boulder(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder { Color = Pale };
        var size = new Vector3(random.Range(1.2f, 2f), random.Range(0.9f, 1.5f), random.Range(1.1f, 1.8f));
        // The tilt lasts only for the using block, so the leaning stones below are placed in
        // untilted space.
        using (builder.At(new Vector3(0, size.Y * 0.25f, 0), new Vector3(12, seed * 70, -9)))
            builder.Rock(default, size * new Vector3(0.85f, 1, 0.85f), seed, 0.3f);
        for (var i = 0; i < 3; i++)
        {
            var reach = size * new Vector3(0.34f, 0, 0.34f);
            // Multiplying a direction by reach gives an ellipse that follows the main block's
            // footprint. The stones stand 120 degrees apart and climb, with centres at 0.08, 0.15
            // and 0.22 of the block's height.
            var at = Angles.Direction(i * 120 + seed * 50) * reach + new Vector3(0, size.Y * (0.08f + i * 0.07f), 0);
            builder.Color = Pale * (0.9f + i * 0.08f);
            using (builder.At(at, new Vector3(i * 25 - 20, i * 70, 15)))
                builder.Rock(default, size * random.Range(0.5f, 0.66f), seed + 50 + i, 0.3f);
        }
        // Weathering has to follow all the stones, because it scales the colours they were given
        // and reads their final normals and heights.
        Weather(builder, seed);
        return builder.Build($"boulder {seed}");
    }

    /// <summary>Cut slabs, low enough to walk over, with bright fresh faces.</summary>
    public static Mesh Ledge(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 3; i++)
        {
            var size = new Vector3(random.Range(0.9f, 1.5f), random.Range(0.16f, 0.34f), random.Range(0.6f, 0.9f));
            // Subtracting 0.03 from half the thickness sinks the underside slightly below ground,
            // which helps hide the gap that the random tilt would open. Centres are 0.9 apart and
            // slabs at least 0.9 wide, so before turning they touch or overlap.
            var at = new Vector3(i * 0.9f - 0.9f, size.Y / 2 - 0.03f, random.Range(-0.35f, 0.35f));
            using (builder.At(at, new Vector3(random.Range(-5f, 5f), random.Range(-28f, 28f), random.Range(-5f, 5f))))
            {
                builder.Color = Cut * random.Range(0.84f, 1);
                builder.Box(default, size, top: 0.94f);
            }
        }
        return builder.Build($"ledge {seed}");
    }

    /// <summary>A low rib of dark rock along x that breaks through the snow. Walkers pass over it.</summary>
    public static Mesh Rib(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 3; i++)
            builder.Rock(
                new Vector3(i * 1.1f - 1.1f, 0, random.Range(-0.15f, 0.15f)),
                new Vector3(random.Range(1.8f, 2.4f), random.Range(0.5f, 0.8f), random.Range(0.8f, 1.1f)),
                seed + i,
                0.3f
            );
        // The current colour is ignored, so none is set before the rocks are added. Steep faces
        // range from 0.85 brightness up to 1.17 just below the snow limit, and Max stops downward
        // faces from getting darker than 0.85.
        builder.Paint(
            static (_, normal, _) =>
                normal.Y > 0.8f ? Palette.Snow : Color.FromHex("#525D6E") * (0.85f + 0.4f * Math.Max(normal.Y, 0))
        );
        return builder.Build($"rock rib {seed}");
    }

    /// <summary>Drifted snow along x: a long windward slope, and a blue lee side below a sharp, winding crest.</summary>
    public static Mesh SnowMound(int seed)
    {
        const int steps = 7;
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        var (length, height, bend) = (random.Range(2.4f, 3.6f), random.Range(0.5f, 0.85f), random.Range(0f, 6f));
        var crest = new Vector3[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            // The half sine is zero at both ends, so the crest starts and finishes at ground level
            // and is highest near the middle.
            var rise = MathF.Sin(MathF.PI * i / steps);
            crest[i] = new((i / (float)steps - 0.5f) * length, height * rise, MathF.Sin(i * 0.9f + bend) * 0.25f);
        }
        for (var i = 0; i < steps; i++)
        {
            var (from, to) = (crest[i], crest[i + 1]);
            builder.Color = Palette.Snow * random.Range(0.95f, 1.02f);
            // Both quads run along +x first and then towards -z, so the two slopes have the same
            // winding and both face upwards. Swapping corners in one of them would turn it over.
            builder.Quad(Foot(from, 1.5f), Foot(to, 1.5f), to, from);
            builder.Color = Color.FromHex("#92A9CE") * random.Range(0.92f, 1.05f);
            builder.Quad(from, to, Foot(to, -0.55f), Foot(from, -0.55f));
        }
        return builder.Build($"snow mound {seed}");

        // The foot's distance grows with the crest's height, so the mound narrows to a point at
        // its ends. A crest 0.8 high puts the windward foot 1.2 towards +z and the lee foot 0.44
        // towards -z. The foot lies 0.05 below ground to hide the edge.
        static Vector3 Foot(Vector3 crest, float reach) => new(crest.X * 1.1f, -0.05f, crest.Z + crest.Y * reach);
    }

    /// <summary>A bank of earth and stones along x, about 6 m long, with a mossy back.</summary>
    public static Mesh Bank(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder();
        for (var i = 0; i < 3; i++)
            builder.Rock(
                new Vector3(i * 1.9f - 1.9f, 0, random.Range(-0.3f, 0.3f)),
                new Vector3(random.Range(3f, 4f), random.Range(1.5f, 2.4f), random.Range(2f, 2.8f)),
                seed + i
            );
        // This must run before the loose stones are added, since it replaces colours outright and
        // would cover their grey. Moss begins at a normal.Y of 0.35 and is complete at 0.6.
        builder.Paint(
            static (at, normal, _) =>
                Color.Lerp(DarkEarth * 1.3f, Palette.Moss * 0.72f, Math.Clamp((normal.Y - 0.35f) * 4, 0, 1))
                * (0.8f + 0.2f * Math.Clamp(at.Y, 0, 1))
        );
        builder.Color = Pale * 0.85f;
        for (var i = 0; i < 4; i++)
            builder.Rock(
                new Vector3(random.Range(-2.6f, 2.6f), 0.15f, random.Range(-1.5f, -1f)),
                new Vector3(random.Range(0.5f, 1f), random.Range(0.4f, 0.8f), 0.7f),
                seed + 10 + i,
                detail: 0
            );
        return builder.Build($"bank {seed}");
    }

    public static Mesh Pebbles(int seed)
    {
        var random = new RandomSource(seed);
        var builder = new MeshBuilder { Color = Palette.Stone };
        for (var i = 0; i < 5; i++)
        {
            var at = new Vector3(random.Range(-0.5f, 0.5f), 0.03f, random.Range(-0.5f, 0.5f));
            // One random factor scales all three axes, so pebbles differ in size but keep their
            // flat proportions.
            builder.Rock(at, new Vector3(0.3f, 0.18f, 0.26f) * random.Range(0.4f, 1f), seed + i, detail: 0);
        }
        return builder.Build($"pebbles {seed}");
    }

    /// <summary>A dent in snow: a dark hollow with a bright rim on the far side.</summary>
    public static void Footprint(MeshBuilder builder)
    {
        const int sides = 8;
        var rim = new Vector3[sides];
        for (var i = 0; i < sides; i++)
            rim[i] = Angles.Direction(i * 360f / sides) * new Vector3(0.085f, 0, 0.16f);
        for (var i = 0; i < sides; i++)
        {
            // The remainder joins the last rim point to the first and closes the ring.
            var next = rim[(i + 1) % sides];
            builder.Color = (i < 4 ? Color.FromHex("#7890B4") : Color.FromHex("#8FA6C6")).WithAlpha(0.85f);
            builder.Triangle(default, rim[i], next);
            builder.Color = Palette.Snow.WithAlpha(0.6f);
            builder.Quad(rim[i], rim[i] * 1.3f, next * 1.3f, next);
        }
    }

    /// <summary>Moss in patches on level faces, and grime near the ground.</summary>
    static void Weather(MeshBuilder builder, int seed) =>
        builder.Paint(
            (at, normal, color) =>
            {
                var noise = MeshBuilder.Scatter(normal, seed).X;
                // Cover rises from none at a normal.Y of 0.4 to full at 0.9, and the noise then
                // keeps it at 0.8 or removes it altogether, which makes patches with hard edges.
                var cover = Math.Clamp((normal.Y - 0.4f) * 2, 0, 1) * (noise > 0.35f ? 0.8f : 0);
                // The second factor is the grime: 0.72 at ground level, rising to full brightness
                // at a height of 0.56.
                var shade = (0.78f + 0.22f * normal.Y + noise * 0.05f) * Math.Clamp(0.72f + at.Y * 0.5f, 0, 1);
                return Color.Lerp(color * shade, Palette.Moss, cover);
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
            // Steps of 137.5 degrees, the golden angle, keep successive lumps from lining up. The
            // height falls with the square of the reach to follow the domed rock: the first lump
            // is at about 0.61 and the last, at a reach of 0.64, at about 0.25.
            var at = Angles.Direction(i * 137.5f) * reach + new Vector3(0, 0.62f - reach * reach * 0.9f, 0);
            builder.Rock(at, new Vector3(random.Range(0.3f, 0.46f)), seed + i, detail: 0);
        }
        return builder.Build($"ore {seed}");
    }
}
