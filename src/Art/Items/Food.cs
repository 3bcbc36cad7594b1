/*
 * Builds the meshes of food, drinks and medicine by appending coloured solids to the MeshBuilder
 * passed in. Public methods draw one item each, and private helpers hold the parts that are shared
 * or long: Yarrow, which draws its leaves with Leaf, goes into the tea, the herbs and the
 * poultice, and Skin makes both waterskins. The order of calls matters, because a shape takes the
 * colour set before it. Shake and Paint are given a vertex count noted earlier, so that they spare
 * what was drawn before it.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Items;

/// <summary>Models of food, drinks and medicine.</summary>
static class Food
{
    static readonly Color Raw = Color.FromHex("#B0483F");
    static readonly Color Roasted = Color.FromHex("#8A4E2A");

    /// <summary>A handful of berries with a few leaves.</summary>
    public static void Berries(MeshBuilder item)
    {
        // The fixed seed is meant to give the berries the same tints whenever the model is built.
        var random = new RandomSource(5);
        for (var i = 0; i < 13; i++)
        {
            // Berries 0 to 7 form the bottom ring, 8 to 11 the second, and 12 sits on top. Their
            // centres are at heights 0.045, 0.105 and 0.165, and with a size of 0.09 the bottom
            // ring rests on the ground.
            var layer =
                i < 8 ? 0
                : i < 12 ? 1
                : 2;
            // Eight berries stand 45 degrees apart and four 90 degrees apart. For berry 8 this
            // gives 740, the same as 20 degrees, which turns the second ring against the first.
            // The angle of the last one has no effect, as its distance is 0.
            var around = i < 8 ? i * 45f : i * 90f + 20;
            var at =
                Angles.Direction(around)
                * (
                    layer == 0 ? 0.105f
                    : layer == 1 ? 0.056f
                    : 0
                );
            item.Color = Color.FromHex("#C8362F") * random.Range(0.85f, 1.15f);
            item.Ball(at + new Vector3(0, 0.045f + layer * 0.06f, 0), new Vector3(0.09f));
        }
        item.Color = ItemColors.Green;
        Leaf(item, new Vector3(0.02f, 0.17f, -0.02f), 70, 0.17f, 0.045f);
        Leaf(item, new Vector3(-0.02f, 0.17f, -0.02f), 250, 0.15f, 0.04f);
        Leaf(item, new Vector3(0, 0.17f, 0.02f), 345, 0.13f, 0.04f);
    }

    public static void Mushrooms(MeshBuilder item)
    {
        Mushroom(new Vector3(-0.04f, 0, 0), new Vector3(0, 0, 6), 1, Palette.Rust * 1.1f);
        Mushroom(new Vector3(0.11f, 0, -0.05f), new Vector3(0, 0, -14), 0.68f, Palette.Rust * 1.25f);
        Mushroom(new Vector3(0.05f, 0, 0.1f), new Vector3(10, 0, -5), 0.55f, Palette.Rust);

        void Mushroom(Vector3 at, Vector3 angles, float scale, Color cap)
        {
            // The scope closes at the end of each call, so the position, tilt and scale of one
            // mushroom do not carry over to the next.
            using var _ = item.At(at, angles, scale);
            item.Color = Palette.Bone;
            item.Lathe([new(0.04f, 0), new(0.045f, 0.05f), new(0.03f, 0.15f)], 7);
            item.Color = Palette.Bone * 0.75f;
            // The underside runs from the top of the stem (0.03, 0.15) to the rim of the cap
            // (0.115, 0.135). These points are repeated in the stem and cap profiles and must be
            // changed together.
            item.Lathe([new(0.03f, 0.15f), new(0.115f, 0.135f)], 9, capped: false);
            item.Color = cap;
            item.Lathe(
                [new(0.115f, 0.135f), new(0.122f, 0.155f), new(0.085f, 0.215f), new(0.03f, 0.24f), new(0, 0.243f)],
                9,
                false
            );
        }
    }

    public static void RoastedMushrooms(MeshBuilder item)
    {
        item.Color = Timber.Wood;
        item.Post(new Vector3(0, 0, -0.3f), new Vector3(0, 0, 0.32f), 0.012f, 0.005f, 5);
        ReadOnlySpan<float> sizes = [1, 0.9f, 0.78f];
        // Mushrooms sit at z = -0.19, -0.04 and 0.11. The turn of 90 degrees lays their upright
        // profile along the stick, and both size and brightness fall from one to the next.
        for (var i = 0; i < sizes.Length; i++)
            using (item.At(new Vector3(0, 0, -0.19f + i * 0.15f), new Vector3(90, 0, 0), sizes[i]))
            {
                item.Color = Roasted * (1.05f - i * 0.05f);
                item.Lathe([new(0.045f, -0.09f), new(0.04f, -0.02f)], 7);
                item.Lathe(
                    [
                        new(0.035f, -0.03f),
                        new(0.105f, -0.035f),
                        new(0.112f, -0.012f),
                        new(0.07f, 0.045f),
                        new(0, 0.06f),
                    ],
                    9,
                    false
                );
                item.Color = Palette.Slate;
                // A thin dark band just outside the cap's widest ring, which has radius 0.112, so
                // that it shows as a scorched edge.
                item.Lathe([new(0.113f, -0.022f), new(0.114f, -0.01f)], 9, false);
            }
    }

    public static void RawMeat(MeshBuilder item) => Steak(item, Raw, Color.FromHex("#EBCDB6"));

    /// <summary>A drumstick.</summary>
    public static void CookedMeat(MeshBuilder item)
    {
        item.Color = Palette.Bone;
        item.Post(new Vector3(0, 0, -0.27f), new Vector3(0, 0, 0), 0.022f, 0.022f, 6);
        foreach (var side in (ReadOnlySpan<float>)[-0.024f, 0.024f])
            item.Ball(new Vector3(0, side, -0.28f), new Vector3(0.06f));
        // Taken after the bone is drawn, so Shake and Paint below change only the meat.
        var meat = item.VertexCount;
        item.Color = Roasted * 1.1f;
        // Turns the upright profile to lie along Z: the narrow end closes round the bone and the
        // thick end points to positive Z.
        using (item.At(default, new Vector3(90, 0, 0)))
            item.Lathe(
                [
                    new(0.03f, -0.17f),
                    new(0.07f, -0.1f),
                    new(0.125f, 0.02f),
                    new(0.13f, 0.1f),
                    new(0.085f, 0.19f),
                    new(0, 0.225f),
                ],
                9,
                false
            );
        item.Shake(0.012f, 3, meat);
        // The underside is tested first, so it is dark even at the thick end; elsewhere that end
        // is lightened beyond z = 0.12.
        item.Paint(
            (at, normal, color) =>
                color
                * (
                    normal.Y < -0.2f ? 0.68f
                    : at.Z > 0.12f ? 1.2f
                    : 1
                ),
            meat
        );
    }

    /// <summary>Strips hanging from a drying stick.</summary>
    public static void DriedMeat(MeshBuilder item)
    {
        item.Color = Timber.Wood;
        item.Post(new Vector3(-0.2f, 0.36f, 0), new Vector3(0.2f, 0.37f, 0), 0.015f, 0.012f, 6);
        for (var i = 0; i < 4; i++)
        {
            var x = -0.135f + i * 0.09f;
            // The remainder is 0, 1, 2 and 3 for the four strips, so their lengths are 0.3, 0.275,
            // 0.25 and 0.225.
            var length = 0.3f - i * 37 % 4 * 0.025f;
            item.Color = Color.FromHex("#7C3528") * (0.9f + i % 2 * 0.22f);
            // Depth of the strip at the five edges of its four pieces. It needs one value more
            // than there are pieces, because a piece also reads the next one.
            ReadOnlySpan<float> waves = [0, 0.02f, -0.014f, 0.012f, -0.006f];
            for (var part = 0; part < 4; part++)
            {
                // A piece ends exactly where the next begins, in height, depth and width, so the
                // strip has no gaps. With length 0.3 the first piece runs from 0.385 down to 0.31
                // and narrows from 0.037 to 0.035 on either side, and the second starts with those
                // values.
                var (top, foot) = (0.385f - part * length / 4, 0.385f - (part + 1) * length / 4);
                // The shift of -0.022 brings the strip's top in front of the stick, which is at
                // most 0.015 thick in radius.
                var (front, next) = (waves[part] - 0.022f, waves[part + 1] - 0.022f);
                var (wide, narrow) = (0.037f - part * 0.002f, 0.035f - part * 0.002f);
                item.Sheet(
                    new(x - narrow, foot, next),
                    new(x - wide, top, front),
                    new(x + wide, top, front),
                    new(x + narrow, foot, next)
                );
            }
        }
    }

    public static void Broth(MeshBuilder item)
    {
        Bowl(item, Color.FromHex("#D69A45"));
        item.Color = Palette.Bone;
        item.Post(new Vector3(0.02f, 0.1f, 0.02f), new Vector3(0.17f, 0.27f, 0.06f), 0.018f, 0.018f, 6);
        foreach (var side in (ReadOnlySpan<float>)[-0.02f, 0.02f])
            item.Ball(new Vector3(0.175f + side, 0.28f - side * 0.6f, 0.06f), new Vector3(0.055f));
        item.Color = Palette.Moss * 1.2f;
        foreach (var (x, z) in new[] { (-0.07f, -0.03f), (-0.02f, 0.07f), (-0.03f, -0.09f) })
            item.Box(new Vector3(x, 0.142f, z), new Vector3(0.035f, 0.008f, 0.02f));
    }

    /// <summary>Tea in a carved wooden cup.</summary>
    public static void HerbalTea(MeshBuilder item)
    {
        item.Color = Timber.Wood;
        item.Lathe([new(0.07f, 0), new(0.115f, 0.05f), new(0.12f, 0.12f), new(0.105f, 0.18f)], 9);
        item.Color = Timber.Cut;
        item.Lathe([new(0.105f, 0.18f), new(0.09f, 0.182f)], 9, capped: false);
        item.Color = Color.FromHex("#93A04A");
        // The tea's surface at 0.1815 lies just under the rim's inner edge at 0.182, and its
        // radius of 0.092 reaches slightly beneath the rim, so no gap shows between them.
        item.Post(new Vector3(0, 0.17f, 0), new Vector3(0, 0.1815f, 0), 0.092f, 0.092f, 9);
        item.Color = Timber.Wood * 0.85f;
        // Both ends of the handle lie inside the cup's wall, which hides where they stop.
        item.Tube(
            [new(0.1f, 0.15f, 0), new(0.175f, 0.155f, 0), new(0.185f, 0.1f, 0), new(0.11f, 0.06f, 0)],
            [0.016f, 0.018f, 0.018f, 0.014f],
            6
        );
        // The scale of 0.7 shrinks the flower head as well; a lower height alone would shorten
        // only the stalk and leaves.
        using (item.At(new Vector3(-0.02f, 0.18f, 0.01f), new Vector3(-14, 0, 16), 0.7f))
            Yarrow(item, 0.19f);
    }

    /// <summary>A tied bunch of yarrow.</summary>
    public static void Herbs(MeshBuilder item)
    {
        ReadOnlySpan<(float X, float Z, float Height)> stalks =
        [
            (0, 0, 0.4f),
            (-0.5f, 0.2f, 0.36f),
            (0.55f, 0.1f, 0.35f),
            (-0.2f, -0.5f, 0.3f),
            (0.3f, -0.45f, 0.31f),
        ];
        foreach (var (x, z, height) in stalks)
            using (item.At(new Vector3(x * 0.02f, 0, z * 0.02f), new Vector3(z * 32, 0, -x * 34)))
                Yarrow(item, height);
        item.Color = Palette.Rust;
        item.Lathe([new(0.03f, 0.09f), new(0.034f, 0.1f), new(0.034f, 0.12f), new(0.03f, 0.13f)], 7, false);
    }

    public static void Waterskin(MeshBuilder item) => Skin(item, full: false);

    public static void FullWaterskin(MeshBuilder item) => Skin(item, full: true);

    /// <summary>A roll with a loose end.</summary>
    public static void Bandage(MeshBuilder item)
    {
        ReadOnlySpan<float> layers = [0.115f, 0.095f, 0.075f, 0.055f, 0.034f];
        for (var i = 0; i < layers.Length; i++)
        {
            // Inner layers have a smaller radius but are 0.003 longer at both ends than the layer
            // around them. Their ends therefore stand out, and the alternating tints read as the
            // rings of a roll.
            var half = new Vector3(0, 0, 0.1f + i * 0.003f);
            item.Color = i % 2 == 0 ? Palette.Bone * 1.05f : Palette.Bone * 0.72f;
            item.Post(new Vector3(0, 0.115f, 0) - half, new Vector3(0, 0.115f, 0) + half, layers[i], layers[i], 11);
        }
        item.Color = Palette.Bone;
        item.Sheet(
            new(0.01f, 0.002f, -0.1f),
            new(0.01f, 0.002f, 0.1f),
            new(0.15f, 0.012f, 0.1f),
            new(0.15f, 0.012f, -0.1f)
        );
        item.Color = Palette.Bone * 0.93f;
        // Starts on the edge where the first sheet ends, at x = 0.15 and height 0.012, so the two
        // join into one strip with a slanted end.
        item.Sheet(
            new(0.15f, 0.012f, -0.1f),
            new(0.15f, 0.012f, 0.1f),
            new(0.25f, 0.002f, 0.08f),
            new(0.23f, 0.002f, -0.1f)
        );
        item.Color = Palette.Rust * 1.1f;
        // The cross reaches out to z = -0.116, in front of the innermost layer's end at -0.112, so
        // the roll does not cover it.
        using (item.At(new Vector3(0, 0.115f, -0.113f)))
        {
            item.Box(new Vector3(0, 0, 0), new Vector3(0.085f, 0.026f, 0.006f));
            item.Box(new Vector3(0, 0, 0), new Vector3(0.026f, 0.085f, 0.006f));
        }
    }

    /// <summary>Yarrow paste on a cloth pad.</summary>
    public static void Poultice(MeshBuilder item)
    {
        for (var i = 0; i < 2; i++)
            using (item.At(new Vector3(0, 0.012f + i * 0.02f, 0), new Vector3(0, i * 38, 0)))
            {
                item.Color = ItemColors.Linen * (0.95f + i * 0.12f);
                item.Box(Vector3.Zero, new Vector3(0.3f, 0.022f, 0.3f), 0.96f);
            }
        var paste = item.VertexCount;
        item.Color = Color.FromHex("#8A9A4C");
        item.Lathe([new(0.125f, 0.04f), new(0.11f, 0.075f), new(0.06f, 0.1f), new(0, 0.105f)], 9, false);
        // Runs before the yarrow is added, and starts at the paste, so that both cloth and flower
        // keep their shape.
        item.Shake(0.012f, 7, paste);
        using (item.At(new Vector3(-0.02f, 0.09f, 0.02f), new Vector3(-20, 0, 30), 0.75f))
            Yarrow(item, 0.14f);
    }

    static void Steak(MeshBuilder item, Color meat, Color fat)
    {
        ReadOnlySpan<Vector2> outline =
        [
            new(-0.2f, 0.02f),
            new(-0.17f, 0.15f),
            new(-0.06f, 0.22f),
            new(0.08f, 0.2f),
            new(0.19f, 0.1f),
            new(0.2f, -0.03f),
            new(0.12f, -0.12f),
            new(0, -0.1f),
            new(-0.09f, -0.15f),
            new(-0.17f, -0.1f),
        ];
        Span<Vector2> inner = stackalloc Vector2[outline.Length];
        // The outlines are drawn upright in X and Y; this lays the finished steak flat.
        using var _ = item.At(new Vector3(0, 0.04f, 0), new Vector3(90, 0, 0));
        item.Color = fat;
        item.Extrude(outline, 0.08f);
        for (var i = 0; i < outline.Length; i++)
            inner[i] = outline[i] * 0.85f + new Vector2(0.004f, -0.008f);
        item.Color = meat;
        // Depth grows from layer to layer: 0.08 for the rim, then 0.092, 0.097 for the streaks of
        // fat and 0.102 for the bone. With equal depths the faces would lie in one plane and
        // flicker.
        item.Extrude(inner, 0.092f);
        item.Color = fat;
        item.Extrude([new(-0.1f, 0.02f), new(-0.02f, 0.07f), new(0.09f, 0.05f), new(-0.01f, 0.045f)], 0.097f);
        item.Extrude([new(0.02f, -0.06f), new(0.08f, -0.02f), new(0.13f, -0.03f), new(0.08f, -0.035f)], 0.097f);
        item.Color = Palette.Bone;
        item.Extrude(
            [new(-0.14f, -0.05f), new(-0.12f, 0), new(-0.07f, 0), new(-0.05f, -0.05f), new(-0.09f, -0.085f)],
            0.102f
        );
    }

    static void Bowl(MeshBuilder item, Color filling)
    {
        item.Color = Timber.Wood;
        item.Lathe([new(0.08f, 0), new(0.155f, 0.055f), new(0.19f, 0.15f)], 10);
        item.Color = Timber.Cut;
        item.Lathe([new(0.19f, 0.15f), new(0.168f, 0.152f)], 10, capped: false);
        item.Lathe([new(0.168f, 0.152f), new(0.16f, 0.13f)], 10, capped: false);
        item.Color = filling;
        // The filling's top at 0.1505 lies below the rim's inner edge at 0.152, and its radius of
        // 0.17 reaches under the rim to close the gap.
        item.Post(new Vector3(0, 0.12f, 0), new Vector3(0, 0.1505f, 0), 0.168f, 0.17f, 10);
    }

    /// <summary>A leather waterskin with a horn spout.</summary>
    static void Skin(MeshBuilder item, bool full)
    {
        // Start of the body, needed by Shake for the empty skin.
        var skin = item.VertexCount;
        item.Color = full ? ItemColors.Leather : ItemColors.Leather * 1.15f;
        // A full skin bulges to 0.175 * 0.72 = 0.126 from its middle plane, an empty one only to
        // 0.15 * 0.24 = 0.036.
        using (item.Within(Matrix4x4.CreateScale(1, 1, full ? 0.72f : 0.24f)))
            item.Lathe(
                full
                    ?
                    [
                        new(0.06f, 0),
                        new(0.145f, 0.04f),
                        new(0.175f, 0.13f),
                        new(0.14f, 0.25f),
                        new(0.06f, 0.34f),
                        new(0.035f, 0.37f),
                    ]
                    :
                    [
                        new(0.1f, 0),
                        new(0.15f, 0.03f),
                        new(0.135f, 0.1f),
                        new(0.085f, 0.2f),
                        new(0.05f, 0.3f),
                        new(0.032f, 0.35f),
                    ],
                9
            );
        if (!full)
            item.Shake(0.022f, 2, skin);
        item.Color = ItemColors.Cord;
        // The cord covers the joint between neck and spout. The empty neck ends at 0.35 and the
        // horn starts at 0.36, and the cord spans 0.345 to 0.365.
        item.Post(new Vector3(0, 0.345f, 0), new Vector3(0, 0.365f, 0), 0.046f, 0.046f, 8);
        item.Color = Palette.Bone;
        item.Post(new Vector3(0, 0.36f, 0), new Vector3(0, 0.42f, 0), 0.032f, 0.038f, 7);
        item.Color = ItemColors.DarkLeather;
        item.Tube(
            [
                new(0.04f, 0.35f, 0),
                new(0.14f, 0.4f, 0),
                new(0.215f, 0.3f, 0),
                new(0.205f, 0.15f, 0),
                new(0.15f, 0.08f, 0),
            ],
            [0.011f, 0.011f, 0.011f, 0.011f, 0.011f],
            5
        );
        // An empty skin is finished here; only a full one gets the stopper and the drop.
        if (!full)
            return;
        item.Color = Timber.Cut;
        item.Post(new Vector3(0, 0.42f, 0), new Vector3(0, 0.455f, 0), 0.028f, 0.022f, 7);
        // A water drop distinguishes the full icon from the empty one.
        item.Color = Color.FromHex("#6FB2D6");
        // Places the drop at the front of the body, whose depth there is close to 0.126.
        using (item.At(new Vector3(-0.045f, 0.14f, -0.12f), new Vector3(-8, 0, 0)))
            item.Lathe(
                [new(0, -0.055f), new(0.036f, -0.035f), new(0.042f, -0.005f), new(0.022f, 0.04f), new(0, 0.08f)],
                7,
                false
            );
    }

    /// <summary>Draws one stalk.</summary>
    static void Yarrow(MeshBuilder item, float height)
    {
        // Height sets the length of the stalk and leaves, but the flower head has a fixed size.
        // Its cone starts 0.03 below the top, so a stalk has to be taller than that.
        item.Color = ItemColors.Green;
        item.Post(Vector3.Zero, new Vector3(0, height, 0), 0.009f, 0.006f, 5, capped: false);
        // Leaves sit at 35, 48, 61 and 74% of the height. Turning 137.5 degrees from one to the
        // next, the golden angle, keeps them from lining up above each other.
        for (var i = 0; i < 4; i++)
            Leaf(item, new Vector3(0, height * (0.35f + i * 0.13f), 0), i * 137.5f, height * 0.3f, 0.018f);
        item.Color = ItemColors.Green * 0.85f;
        item.Lathe([new(0.01f, height - 0.03f), new(0.06f, height)], 7, capped: false);
        item.Color = Palette.Bone * 1.08f;
        item.Lathe([new(0.064f, height), new(0.058f, height + 0.016f), new(0, height + 0.026f)], 7, capped: false);
        item.Color = Palette.Amber;
        foreach (var yaw in (ReadOnlySpan<float>)[0, 120, 240])
            item.Ball(Angles.Direction(yaw) * 0.03f + new Vector3(0, height + 0.022f, 0), new Vector3(0.018f), 0);
    }

    /// <summary>
    /// Adds one four-cornered leaf in the current colour; the caller chooses the colour first.
    /// </summary>
    static void Leaf(MeshBuilder item, Vector3 joint, float yaw, float length, float width)
    {
        var direction = Angles.Direction(yaw);
        // Swapping X and Z and negating one gives a level vector at right angles to the leaf. It
        // is added on both sides, so the leaf is twice as wide as the width given.
        var side = new Vector3(direction.Z, 0, -direction.X) * width;
        // The middle is raised by 22% of the length while joint and tip stay level, so the leaf
        // arches. With length 0.17 the widest part is 0.085 out and about 0.037 up.
        var middle = joint + direction * (length * 0.5f) + new Vector3(0, length * 0.22f, 0);
        item.Sheet(joint, middle - side, joint + direction * length, middle + side);
    }
}
