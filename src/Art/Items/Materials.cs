/*
 * Adds one crafting material per public method to the caller's MeshBuilder, placed close to the
 * ground plane around the origin. The methods share no state except the builder itself: its
 * current colour applies to shapes added later, and its transforms from At and Within nest and
 * last until their using scope ends. Where a step reworks finished geometry, the vertex count is
 * noted first so that earlier vertices stay untouched. Variation comes from loop indices and
 * constant arguments. Pelt supplies the outline that Hide draws at two scales.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Items;

/// <summary>Models of raw and processed crafting materials.</summary>
static class Materials
{
    public static void Wood(MeshBuilder item)
    {
        // The lower axes are 0.15 apart and the upper one is about 0.148 from both (0.075 across,
        // 0.128 up). That is just over twice the 0.072 given to each log, so the logs almost touch
        // without cutting into each other.
        Timber.Log(item, new Vector3(-0.075f, 0.07f, -0.27f), new Vector3(-0.075f, 0.07f, 0.27f), 0.072f);
        Timber.Log(item, new Vector3(0.075f, 0.07f, -0.23f), new Vector3(0.075f, 0.07f, 0.27f), 0.072f);
        Timber.Log(item, new Vector3(0, 0.198f, -0.275f), new Vector3(0, 0.198f, 0.24f), 0.072f);
    }

    /// <summary>A curled sheet of birch bark: pale outside, brown inside.</summary>
    public static void Bark(MeshBuilder item)
    {
        const int parts = 11;
        const float half = 0.17f;
        // Each pass joins the previous spiral point to the next one, so neighbouring strips share
        // an edge and the sheet has no gaps.
        var before = Spiral(0);
        for (var i = 1; i <= parts; i++)
        {
            var next = Spiral(i);
            var (a, b) = (before - new Vector3(half, 0, 0), next - new Vector3(half, 0, 0));
            var (c, d) = (next + new Vector3(half, 0, 0), before + new Vector3(half, 0, 0));
            // The factor alternates between 0.95 for odd and 0.85 for even strips, which keeps the
            // bends readable.
            item.Color = ItemColors.BarkInside * (0.85f + i % 2 * 0.1f);
            item.Quad(a, b, c, d);
            item.Color = ItemColors.BirchBark * (0.96f + i % 2 * 0.06f);
            // The same four corners in reverse order give the sheet its second face, so inside and
            // outside can differ in colour.
            item.Quad(d, c, b, a);
            // Marks go on strips 2, 4, 6, 8 and 10. The fraction of i * 0.37 scatters them along
            // x: strip 2 gives 0.74, so x is 0.24 * 0.17 * 1.3 = 0.053. The offset stays within
            // 0.111, and with the mark's half length of 0.045 it remains inside the sheet's 0.17.
            if (i % 2 == 0)
                Mark((before + next) / 2, next - before, (i * 0.37f % 1 - 0.5f) * half * 1.3f);
            before = next;
        }

        static Vector3 Spiral(int part)
        {
            // Eleven steps of 0.68 radians make 7.48, more than a full turn of 6.28, while the
            // radius shrinks from 0.15 to 0.0675. The end therefore curls inside the start instead
            // of running into it.
            var (sin, cos) = MathF.SinCos(-1.2f + part * 0.68f);
            var radius = 0.15f - part * 0.0075f;
            return new Vector3(0, 0.15f + sin * radius, cos * radius);
        }

        // The dark horizontal marks of birch bark.
        void Mark(Vector3 middle, Vector3 along, float x)
        {
            // The cross product points towards the axis of the spiral, so the negative factor
            // moves the mark 0.004 out of the pale face, which would otherwise lie in the same
            // plane.
            var outwards = Vector3.Normalize(Vector3.Cross(along, Vector3.UnitX)) * -0.004f;
            var (side, up) = (new Vector3(0.045f, 0, 0), along * 0.12f);
            var at = middle + outwards + new Vector3(x, 0, 0);
            item.Color = Palette.Slate;
            item.Sheet(at - side - up, at - side + up, at + side + up, at + side - up);
        }
    }

    public static void Stone(MeshBuilder item)
    {
        item.Color = Palette.Stone;
        item.Rock(new Vector3(0, 0.1f, 0), new Vector3(0.3f, 0.23f, 0.26f), 4);
        item.Color = Palette.Stone * 0.88f;
        item.Rock(new Vector3(0.17f, 0.06f, -0.08f), new Vector3(0.17f, 0.12f, 0.15f), 9);
        item.Color = Palette.Stone * 1.1f;
        item.Rock(new Vector3(-0.13f, 0.045f, -0.14f), new Vector3(0.13f, 0.09f, 0.12f), 12, detail: 0);
    }

    /// <summary>Sharp shards with a trace of chalk.</summary>
    public static void Flint(MeshBuilder item)
    {
        Shard(new Vector3(-0.01f, 0, 0.02f), new Vector3(-8, 20, 8), 1);
        Shard(new Vector3(0.11f, 0, -0.03f), new Vector3(0, 75, -24), 0.68f);
        Shard(new Vector3(-0.1f, 0, -0.06f), new Vector3(0, -30, 30), 0.5f);

        void Shard(Vector3 at, Vector3 angles, float scale)
        {
            // The transform ends with each call, so the three shards are placed independently and
            // not relative to one another.
            using var _ = item.At(at, angles, scale);
            Vector3 tip = new(0.02f, 0.3f, 0);
            // Foot and waist are matched by index: both need the same number of points in the same
            // order around the shard.
            ReadOnlySpan<Vector3> foot =
            [
                new(-0.09f, 0, -0.03f),
                new(-0.02f, 0.02f, -0.08f),
                new(0.08f, 0, -0.03f),
                new(0.06f, 0, 0.06f),
                new(-0.06f, 0, 0.06f),
            ];
            ReadOnlySpan<Vector3> waist =
            [
                new(-0.1f, 0.13f, 0),
                new(0.01f, 0.16f, -0.065f),
                new(0.085f, 0.11f, -0.01f),
                new(0.05f, 0.15f, 0.05f),
                new(-0.05f, 0.12f, 0.05f),
            ];
            for (var i = 0; i < foot.Length; i++)
            {
                // The remainder leads from the last point back to the first, 4 to 0, and closes
                // the ring.
                var next = (i + 1) % foot.Length;
                // Side 1 is the chalky one. The other sides grow lighter with i while the facets
                // above them grow darker, so that edges stay visible between them.
                item.Color = i == 1 ? Palette.Bone * 0.9f : ItemColors.Flint * (0.85f + i * 0.09f);
                item.Quad(foot[i], waist[i], waist[next], foot[next]);
                item.Color = ItemColors.Flint * (1.3f - i * 0.12f);
                item.Triangle(waist[i], tip, waist[next]);
            }
        }
    }

    /// <summary>A hank tied in the middle.</summary>
    public static void Fibre(MeshBuilder item)
    {
        // The constant argument and the fixed order of draws, one for colour and two for the ends,
        // determine the look; an extra draw would alter the strands after it.
        var random = new RandomSource(3);
        for (var i = 0; i < 17; i++)
        {
            // Turning by 137.5 degrees per strand while the distance grows with the square root
            // spreads the strands evenly over a disc. Strand 4, for example, lies at sqrt(4 / 17)
            // = 0.49 of the full radius.
            var direction = Angles.Direction(i * 137.5f) * MathF.Sqrt(i / 17f);
            item.Color = Color.Lerp(ItemColors.Green, ItemColors.Linen, random.Range(0.15f, 0.75f));
            item.Tube(
                [
                    new Vector3(
                        direction.X * 0.085f,
                        direction.Z * 0.06f + 0.08f,
                        -0.27f + random.Range(-0.04f, 0.04f)
                    ),
                    new Vector3(direction.X * 0.075f, direction.Z * 0.06f + 0.08f, -0.12f),
                    new Vector3(direction.X * 0.032f, direction.Z * 0.032f + 0.08f, 0),
                    new Vector3(direction.X * 0.075f, direction.Z * 0.06f + 0.08f, 0.12f),
                    new Vector3(direction.X * 0.09f, direction.Z * 0.06f + 0.08f, 0.27f + random.Range(-0.04f, 0.04f)),
                ],
                [0.006f, 0.013f, 0.012f, 0.013f, 0.005f],
                4
            );
        }
        // At z = 0 the strands are drawn in to at most 0.032 from the middle, plus 0.012 of their
        // own thickness, so a tie of radius 0.055 encloses them.
        item.Color = Palette.Rust;
        item.Post(new Vector3(0, 0.08f, -0.022f), new Vector3(0, 0.08f, 0.022f), 0.055f, 0.055f, 8);
    }

    /// <summary>Hardened drops on a piece of bark.</summary>
    public static void Resin(MeshBuilder item)
    {
        // The quarter turn about X lays the model flat: outlines are written in local x and y, and
        // negative local z points up, which is why the drops have negative z.
        using var flat = item.At(new Vector3(0, 0.02f, 0), new Vector3(90, 0, 0));
        item.Color = Timber.Bark;
        item.Extrude(
            [new(-0.13f, 0), new(-0.15f, 0.2f), new(-0.09f, 0.34f), new(0.1f, 0.32f), new(0.14f, 0.14f), new(0.1f, 0)],
            0.03f
        );
        Drop(new Vector3(-0.045f, 0.15f, -0.035f), 1);
        Drop(new Vector3(0.06f, 0.19f, -0.03f), 0.7f);
        Drop(new Vector3(0.055f, 0.06f, -0.03f), 0.5f);

        void Drop(Vector3 at, float scale)
        {
            // This nests inside the flat transform, and the scale covers the highlight too, so it
            // keeps its place on smaller drops.
            using var _ = item.At(at, default, scale);
            item.Color = Palette.Amber;
            item.Lathe(
                [new(0, -0.1f), new(0.055f, -0.075f), new(0.068f, -0.03f), new(0.045f, 0.04f), new(0, 0.13f)],
                7,
                false
            );
            item.Color = Color.FromHex("#FFE0A0");
            // The highlight's centre is about 0.062 from the drop's axis, where the drop is about
            // 0.061 wide, so part of it stands out of the surface.
            item.Ball(new Vector3(-0.022f, -0.01f, -0.058f), new Vector3(0.022f, 0.04f, 0.02f), 0);
        }
    }

    public static void Charcoal(MeshBuilder item)
    {
        ReadOnlySpan<(Vector3 At, Vector3 Angles, float Length)> pieces =
        [
            (new(-0.08f, 0.05f, 0), new(0, 12, 0), 0.15f),
            (new(0.08f, 0.05f, 0.03f), new(0, -20, 0), 0.13f),
            (new(0.01f, 0.14f, 0), new(8, 60, 0), 0.14f),
        ];
        foreach (var (at, angles, length) in pieces)
        {
            using var _ = item.At(at, angles);
            item.Color = Palette.Slate * 1.35f;
            item.Post(new Vector3(0, 0, -length), new Vector3(0, 0, length), 0.06f, 0.055f, 6);
            item.Color = Palette.Stone * 0.85f;
            // The core is thinner but 0.004 longer at both ends, so it shows as a lighter disc
            // inside a dark rim.
            item.Post(new Vector3(0, 0, -length - 0.004f), new Vector3(0, 0, length + 0.004f), 0.042f, 0.038f, 6);
            // Cracks across the grain.
            item.Color = Palette.Slate * 0.6f;
            // The values are fractions of the half length, so the cracks move with the size of the
            // piece. Their radius of 0.061 just exceeds the 0.06 of the surface.
            foreach (var z in (ReadOnlySpan<float>)[-0.4f, 0.25f])
                item.Post(new Vector3(0, 0, z * length), new Vector3(0, 0, z * length + 0.009f), 0.061f, 0.061f, 6);
        }
    }

    public static void Bone(MeshBuilder item)
    {
        item.Color = Palette.Bone;
        item.Tube(
            [new(0, 0, -0.19f), new(0, 0, -0.12f), new(0, 0, 0.12f), new(0, 0, 0.19f)],
            [0.045f, 0.026f, 0.026f, 0.045f],
            7
        );
        // Two balls per end, 0.076 apart and 0.088 high, overlap and merge into a knuckle.
        foreach (var end in (ReadOnlySpan<float>)[-0.2f, 0.2f])
        foreach (var side in (ReadOnlySpan<float>)[-0.038f, 0.038f])
            item.Ball(new Vector3(0, side, end), new Vector3(0.085f, 0.088f, 0.095f));
    }

    /// <summary>A barred hawk feather.</summary>
    public static void Feather(MeshBuilder item)
    {
        const int parts = 9;
        for (var i = 0; i < parts; i++)
        {
            var (z, next) = (-0.12f + i * 0.042f, -0.12f + (i + 1) * 0.042f);
            // Parts 1, 4 and 7 are dark bars. Part 7 also passes the second test, but the first
            // one wins, so Stone is left for part 8 alone.
            item.Color =
                i % 3 == 1 ? ItemColors.DarkLeather
                : i > 6 ? Palette.Stone
                : Palette.Bone;
            Vane(1, z, next, i);
            // This darkens the builder's own colour for the narrower vane; the next pass sets it
            // afresh, so the factor does not build up.
            item.Color *= 0.86f;
            Vane(-0.62f, z, next, i);
        }
        item.Color = Palette.Bone;
        item.Tube([new(0, 0.02f, -0.25f), new(0, 0, -0.1f), new(0, 0, 0.24f)], [0.006f, 0.007f, 0.002f], 4);

        void Vane(float side, float z, float next, int part)
        {
            // The width at the end of a part equals the width at the start of the next. The outer
            // edge starts 0.035 ahead of the shaft but ends only 0.03 ahead, leaving a slit of
            // 0.005 between barbs. The last part ends level with the shaft.
            var (wide, wideNext) = (Width(part) * side, Width(part + 1) * side);
            item.Sheet(
                new Vector3(0, 0, z),
                new Vector3(0.012f, wide, z + 0.035f),
                new Vector3(0.012f, wideNext, next + (part == parts - 1 ? 0 : 0.03f)),
                new Vector3(0, 0, next)
            );
        }

        // Half a sine wave: about 0.017 at part 0, close to 0.075 near part 4 and zero at part 9,
        // so the feather has a blunt base and a pointed tip.
        static float Width(int part) => 0.075f * MathF.Sin((part + 0.7f) / (parts + 0.7f) * MathF.PI);
    }

    /// <summary>A large lump and a small cut piece.</summary>
    public static void Fat(MeshBuilder item)
    {
        item.Color = Color.FromHex("#EADBB4");
        // Noted before the boxes are added, so that Shake distorts just these two; the streak and
        // the cut piece come later and keep their straight edges.
        var lump = item.VertexCount;
        item.Box(new Vector3(0, 0.08f, 0), new Vector3(0.3f, 0.16f, 0.22f), 0.86f);
        item.Box(new Vector3(0.02f, 0.2f, 0.01f), new Vector3(0.2f, 0.1f, 0.16f), 0.8f);
        item.Shake(0.014f, 5, lump);
        item.Color = Color.FromHex("#C98E78");
        // Slightly wider and deeper than the lump, so the streak shows on its sides.
        item.Box(new Vector3(0, 0.062f, -0.004f), new Vector3(0.304f, 0.022f, 0.222f), 0.98f);
        item.Color = Color.FromHex("#F2E7C8");
        item.Box(new Vector3(-0.12f, 0.04f, -0.19f), new Vector3(0.09f, 0.08f, 0.08f), 0.9f);
    }

    /// <summary>Sinew wound on a bone bobbin.</summary>
    public static void Sinew(MeshBuilder item)
    {
        using var flat = item.At(new Vector3(0, 0.04f, 0), new Vector3(90, 0, 0));
        item.Color = Palette.Bone;
        item.Extrude(
            [
                new(-0.1f, 0),
                new(-0.06f, 0.07f),
                new(-0.06f, 0.3f),
                new(-0.1f, 0.37f),
                new(-0.03f, 0.345f),
                new(0.03f, 0.345f),
                new(0.1f, 0.37f),
                new(0.06f, 0.3f),
                new(0.06f, 0.07f),
                new(0.1f, 0),
                new(0.03f, 0.025f),
                new(-0.03f, 0.025f),
            ],
            0.024f
        );
        // Each turn is 0.023 high, the same as the step, so the turns join without gaps. They
        // cover 0.085 to 0.292, inside the bobbin's straight part from 0.07 to 0.3.
        for (var i = 0; i < 9; i++)
        {
            item.Color = Color.FromHex("#C58F6E") * (0.92f + i % 3 * 0.1f);
            var slant = i % 2 * 0.012f;
            // Squeezes the round turn into an oval around the flat bobbin. It is undone after each
            // pass; otherwise the turns would get ever flatter.
            using var _ = item.Within(Matrix4x4.CreateScale(1, 1, 0.42f));
            item.Post(
                new Vector3(0, 0.085f + i * 0.023f, 0),
                new Vector3(slant * 0.3f, 0.108f + i * 0.023f, 0),
                0.08f + slant,
                0.076f + slant,
                8
            );
        }
    }

    /// <summary>A raw hide stretched out fur side down.</summary>
    public static void Hide(MeshBuilder item)
    {
        using var flat = item.At(new Vector3(0, 0.015f, 0), new Vector3(90, 0, 0));
        item.Color = Color.FromHex("#7A5A40");
        item.Extrude(Pelt(1), 0.03f);
        item.Color = Color.FromHex("#B4685A");
        // The smaller pelt is raised by 0.008 along negative local z, so the flesh side lies on
        // top and leaves a rim of the first layer visible.
        using (item.At(new Vector3(0, 0.025f, -0.008f)))
            item.Extrude(Pelt(0.86f), 0.03f);
        item.Color = Color.FromHex("#96503F");
        item.Extrude([new(-0.02f, 0.1f), new(0.02f, 0.1f), new(0.012f, 0.32f), new(-0.012f, 0.32f)], 0.05f);
    }

    /// <summary>A tied roll.</summary>
    public static void Leather(MeshBuilder item)
    {
        ReadOnlySpan<(float Radius, Color Color)> layers =
        [
            (0.1f, ItemColors.Leather),
            (0.082f, ItemColors.DarkLeather),
            (0.066f, ItemColors.Leather * 1.25f),
            (0.046f, ItemColors.DarkLeather),
            (0.03f, ItemColors.Leather * 1.25f),
        ];
        for (var i = 0; i < layers.Length; i++)
        {
            // Each inner layer is thinner and 0.003 longer at both ends than the one around it, so
            // the ends show rings like a rolled sheet.
            var half = new Vector3(0, 0, 0.21f + i * 0.003f);
            item.Color = layers[i].Color;
            item.Post(
                new Vector3(0, 0.1f, 0) - half,
                new Vector3(0, 0.1f, 0) + half,
                layers[i].Radius,
                layers[i].Radius,
                9
            );
        }
        item.Color = ItemColors.Leather * 1.1f;
        // The flap starts under the roll's lowest line at x = 0 and reaches 0.2, which is 0.1
        // beyond the roll's side.
        item.Box(new Vector3(0.1f, 0.012f, 0), new Vector3(0.2f, 0.024f, 0.42f), new Vector2(0.96f, 1));
        item.Color = ItemColors.Cord;
        foreach (var z in (ReadOnlySpan<float>)[-0.09f, 0.09f])
            item.Post(new Vector3(0, 0.1f, z - 0.012f), new Vector3(0, 0.1f, z + 0.012f), 0.108f, 0.108f, 9);
    }

    /// <summary>A coil with one loose end.</summary>
    public static void Rope(MeshBuilder item)
    {
        for (var coil = 0; coil < 4; coil++)
        {
            var points = new Vector3[15];
            var radii = new float[points.Length];
            for (var i = 0; i < points.Length; i++)
            {
                // Dividing by 14 for 15 points puts the last point on the first, so the ring
                // closes and needs no caps. The 40 degrees per coil move the seam around.
                var direction = Angles.Direction(i * 360f / (points.Length - 1) + coil * 40);
                points[i] = direction * (0.16f - coil % 2 * 0.018f) + new Vector3(0, 0.03f + coil * 0.043f, 0);
                radii[i] = 0.027f;
            }
            // Taken before the tube is added, so each coil is painted once; painting from zero
            // would multiply the stripes onto the lower coils again.
            var first = item.VertexCount;
            item.Color = ItemColors.Cord;
            item.Tube(points, radii, 6, capped: false);
            // Stripes suggest two twisted strands.
            item.Paint(
                (at, _, color) =>
                    color * (0.82f + 0.3f * (MathF.Sin(MathF.Atan2(at.X, at.Z) * 14 + at.Y * 60) * 0.5f + 0.5f)),
                first
            );
        }
        item.Color = ItemColors.Cord * 1.1f;
        // Begins on top of the uppermost coil, about 0.141 from the axis, then crosses the ring
        // and hangs down outside it.
        item.Tube(
            [new(0.1f, 0.19f, 0.1f), new(0.02f, 0.215f, -0.05f), new(-0.02f, 0.17f, -0.2f), new(-0.04f, 0.03f, -0.26f)],
            [0.027f, 0.027f, 0.026f, 0.02f],
            6
        );
        item.Color = Palette.Rust;
        item.Post(new(-0.035f, 0.06f, -0.25f), new(-0.037f, 0.04f, -0.257f), 0.031f, 0.031f, 6);
    }

    /// <summary>Folded cloth with a woven stripe.</summary>
    public static void Cloth(MeshBuilder item)
    {
        for (var i = 0; i < 4; i++)
        {
            // Layers are 0.052 apart but 0.046 thick, which leaves a dark gap between folds; every
            // second one is shifted sideways by 0.014.
            var (y, slip) = (0.03f + i * 0.052f, i % 2 * 0.014f);
            item.Color = ItemColors.Linen * (0.88f + i * 0.05f);
            item.Box(new Vector3(slip, y, 0), new Vector3(0.36f, 0.046f, 0.27f), 0.985f);
            item.Color = Palette.Rust;
            // The stripe is 0.002 higher and 0.003 deeper than the cloth, so it covers the surface
            // instead of sharing its planes.
            item.Box(new Vector3(slip + 0.1f, y, 0), new Vector3(0.034f, 0.048f, 0.273f), 0.985f);
        }
    }

    /// <summary>Outline of a four-legged pelt.</summary>
    static Vector2[] Pelt(float scale)
    {
        // The right half from top to bottom. The order matters, because the mirrored half is
        // appended in reverse.
        ReadOnlySpan<Vector2> half =
        [
            new(0.035f, 0.5f),
            new(0.06f, 0.42f),
            new(0.19f, 0.455f),
            new(0.215f, 0.39f),
            new(0.12f, 0.33f),
            new(0.115f, 0.2f),
            new(0.145f, 0.13f),
            new(0.235f, 0.06f),
            new(0.2f, 0),
            new(0.1f, 0.045f),
            new(0.03f, 0.035f),
        ];
        var outline = new Vector2[half.Length * 2];
        for (var i = 0; i < half.Length; i++)
        {
            // Scales about the middle of the pelt at y = 0.25, so a smaller pelt stays centred: at
            // 0.86 the top moves from 0.5 to 0.465 and the bottom from 0 to 0.035.
            var point = (half[i] - new Vector2(0, 0.25f)) * scale + new Vector2(0, 0.25f);
            outline[i] = point;
            // Fills from the end, so the outline runs down the right and back up the left without
            // crossing itself. Point 0 at x = 0.035 is mirrored into slot 21 at x = -0.035.
            outline[^(i + 1)] = point with { X = -point.X };
        }
        return outline;
    }

    public static void Planks(MeshBuilder item)
    {
        // Each plank lies 0.042 above the previous one, just over its thickness of 0.04, and is
        // turned 13 degrees further.
        for (var i = 0; i < 3; i++)
            using (item.At(new Vector3(0, 0.02f + i * 0.042f, 0), new Vector3(0, 60 + i * 13, 0)))
                item.Block(Carpentry.Shade(Timber.Cut, i * 2), default, new Vector3(0.16f, 0.04f, 0.62f));
    }
}
