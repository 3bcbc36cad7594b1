/*
 * Builds meshes for caps, coats, trousers, footwear, mittens and two bags by appending simple
 * solids to the MeshBuilder passed in. A public method sets item.Color, adds the shapes that take
 * it, and leaves shared parts to the private helpers: Coat and Hoop for upper garments, Trousers
 * for legs, Pair for things worn in twos, Trim for fur rings. The colour is state carried on the
 * builder and most helpers change it, so callers set their own again afterwards. Y points up and
 * the front of a garment faces negative Z.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>Clothing and bag models: a nettle cloth set and a fur set.</summary>
static class Clothes
{
    static readonly Color Cloth = Color.FromHex("#9A9468");
    static readonly Color Dyed = Palette.Rust * 1.05f;
    static readonly Color Pelt = Color.FromHex("#6F5139");

    public static void ClothCap(MeshBuilder item)
    {
        item.Color = Dyed;
        // Profile points are radius and height. The last has radius 0, so the crown closes by
        // itself; its open foot at 0.03 is hidden by the brim, which spans 0 to 0.06.
        item.Lathe(
            [new(0.128f, 0.03f), new(0.134f, 0.08f), new(0.108f, 0.15f), new(0.05f, 0.19f), new(0, 0.196f)],
            10,
            false
        );
        item.Color = Dyed * 0.72f;
        item.Lathe([new(0.132f, 0), new(0.146f, 0.012f), new(0.144f, 0.05f), new(0.128f, 0.06f)], 10);
        item.Color = ItemColors.Linen;
        // The bobble spans heights 0.175 to 0.235, so it sinks a little into the crown, which ends
        // at 0.196, and leaves no gap.
        item.Ball(new Vector3(0, 0.205f, 0), new Vector3(0.06f));
    }

    public static void FurCap(MeshBuilder item)
    {
        item.Color = ItemColors.Leather;
        item.Lathe([new(0.13f, 0.08f), new(0.128f, 0.15f), new(0.1f, 0.21f), new(0, 0.235f)], 10, false);
        Trim(item, new Vector3(0, 0.075f, 0), 0.135f, 0.135f, 0.042f);
        // Ear flaps.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The colour is set again on both passes because Trim leaves it on fur and the first
            // pass leaves it on cord.
            item.Color = ItemColors.Leather * 0.9f;
            item.Box(new Vector3(side * 0.142f, 0.005f, 0), new Vector3(0.04f, 0.1f, 0.11f), new Vector2(1, 1.4f));
            item.Color = ItemColors.Fur;
            item.Box(new Vector3(side * 0.146f, -0.055f, 0), new Vector3(0.06f, 0.05f, 0.12f), 0.9f);
            item.Color = ItemColors.Cord;
            item.Post(new Vector3(side * 0.146f, -0.07f, 0), new Vector3(side * 0.13f, -0.15f, 0), 0.008f, 0.012f, 5);
        }
    }

    public static void ClothShirt(MeshBuilder item)
    {
        // The hem is at 0.15, higher than the 0.06 of the fur and mail coats, so the shirt comes
        // out shorter. The dyed band has to start above that hem.
        Coat(item, Cloth, 0.15f);
        item.Color = Dyed;
        Hoop(item, 0.19f, 0.235f, 0.006f);
        item.Color = ItemColors.DarkLeather;
        foreach (var y in (ReadOnlySpan<float>)[0.54f, 0.5f, 0.46f])
            item.Box(new Vector3(0, y, -0.118f), new Vector3(0.05f, 0.011f, 0.02f));
        item.Color = ItemColors.Linen;
        using (item.Within(Matrix4x4.CreateScale(1, 1, 0.7f)))
            item.Lathe([new(0.085f, 0.6f), new(0.1f, 0.61f), new(0.09f, 0.645f)], 9, false);
    }

    public static void FurCoat(MeshBuilder item)
    {
        Coat(item, Pelt, 0.06f);
        item.Color = ItemColors.DarkLeather;
        Hoop(item, 0.27f, 0.31f, 0.012f);
        item.Color = Palette.Amber;
        // The buckle is centred at 0.29, halfway up the belt (0.27 to 0.31). The belt's front lies
        // near z = -0.133 (radius 0.202 times the 0.66 flattening), so the buckle's back at
        // -0.1345 just clears it.
        item.Box(new Vector3(0, 0.29f, -0.142f), new Vector3(0.05f, 0.05f, 0.015f));
        Trim(item, new Vector3(0, 0.62f, 0), 0.105f, 0.08f, 0.05f);
        // The ring's radii follow the flattened hem made by Coat, which is 0.2 wide and 0.2 * 0.66
        // = 0.132 deep. Change them together with Coat's profile or its Z scale.
        Trim(item, new Vector3(0, 0.065f, 0), 0.195f, 0.135f, 0.038f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            item.Color = ItemColors.Fur;
            // The cuff runs along the last stretch of Coat's sleeve and is wider (0.068 against
            // 0.058), so it swallows the sleeve's end at (0.33, 0.19).
            item.Post(new Vector3(side * 0.318f, 0.225f, 0), new Vector3(side * 0.336f, 0.165f, 0), 0.068f, 0.068f, 7);
        }
        item.Color = ItemColors.Fur;
        item.Box(new Vector3(0, 0.45f, -0.126f), new Vector3(0.05f, 0.27f, 0.03f), 0.9f);
    }

    public static void MailCoat(MeshBuilder item)
    {
        var mail = Color.FromHex("#7A8490");
        Coat(item, mail, 0.06f);
        item.Color = mail * 0.65f;
        // Rows of mail are 0.07 apart but leave out the stretch from 0.216 to 0.37, where the belt
        // goes. The belt also has a larger offset, 0.014 against 0.008.
        foreach (var y in (ReadOnlySpan<float>)[0.13f, 0.2f, 0.37f, 0.44f, 0.51f])
            Hoop(item, y, y + 0.016f, 0.008f);
        item.Color = ItemColors.DarkLeather;
        Hoop(item, 0.27f, 0.31f, 0.014f);
        item.Color = Palette.Rust * 1.2f;
        item.Box(new Vector3(0, 0.45f, -0.13f), new Vector3(0.11f, 0.13f, 0.02f));
        Trim(item, new Vector3(0, 0.62f, 0), 0.105f, 0.08f, 0.05f);
        Trim(item, new Vector3(0, 0.065f, 0), 0.195f, 0.135f, 0.038f);
        item.Color = Palette.Stone;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            item.Ball(new Vector3(side * 0.2f, 0.57f, 0), new Vector3(0.17f, 0.1f, 0.18f));
    }

    public static void ClothTrousers(MeshBuilder item)
    {
        Trousers(item, ItemColors.DyedNettle * 1.15f);
        item.Color = ItemColors.Cord;
        // A tube takes one radius per point, so both arrays must keep the same length. The two
        // cord ends differ in length so that they hang unevenly.
        item.Tube(
            [new(-0.01f, 0.51f, -0.1f), new(-0.03f, 0.46f, -0.115f), new(-0.035f, 0.4f, -0.11f)],
            [0.008f, 0.008f, 0.006f],
            5
        );
        item.Tube(
            [new(0.01f, 0.51f, -0.1f), new(0.03f, 0.47f, -0.115f), new(0.03f, 0.42f, -0.11f)],
            [0.008f, 0.008f, 0.006f],
            5
        );
        item.Color = Dyed;
        item.Box(new Vector3(0.09f, 0.25f, -0.071f), new Vector3(0.075f, 0.075f, 0.02f));
    }

    public static void FurTrousers(MeshBuilder item)
    {
        Trousers(item, Pelt);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            item.Color = ItemColors.Fur;
            // The fur cuff is 0.088 to 0.09 in radius, against about 0.07 for the leg inside it,
            // and leans inwards with the leg.
            item.Post(new Vector3(side * 0.112f, 0, 0), new Vector3(side * 0.11f, 0.055f, 0), 0.088f, 0.09f, 8);
            item.Color = ItemColors.Leather;
            item.Box(new Vector3(side * 0.095f, 0.26f, -0.072f), new Vector3(0.095f, 0.11f, 0.03f), 0.85f);
        }
    }

    /// <summary>Plaited bark shoes lined with moss.</summary>
    public static void BarkShoes(MeshBuilder item) =>
        Pair(
            item,
            static shoe =>
            {
                shoe.Color = ItemColors.BarkInside;
                shoe.Box(new Vector3(0, 0.045f, -0.02f), new Vector3(0.125f, 0.09f, 0.3f), new Vector2(0.92f, 0.9f));
                shoe.Color = ItemColors.BirchBark;
                // Four pale strips sit at z = -0.135, -0.065, 0.005 and 0.075. They are 0.03 deep
                // and slightly wider than the dark body, which shows through the 0.04 gaps and
                // gives the plaited look.
                for (var i = 0; i < 4; i++)
                    shoe.Box(
                        new Vector3(0, 0.05f, -0.135f + i * 0.07f),
                        new Vector3(0.132f, 0.09f, 0.03f),
                        new Vector2(0.92f, 1)
                    );
                shoe.Color = ItemColors.BirchBark * 0.9f;
                shoe.Box(new Vector3(0, 0.1f, -0.1f), new Vector3(0.1f, 0.04f, 0.12f), new Vector2(0.7f, 0.75f));
                shoe.Color = Palette.Moss * 1.1f;
                shoe.Ball(new Vector3(0, 0.09f, 0.045f), new Vector3(0.115f, 0.07f, 0.16f));
            }
        );

    public static void FurBoots(MeshBuilder item) =>
        Pair(
            item,
            static boot =>
            {
                boot.Color = ItemColors.Leather;
                boot.Box(new Vector3(0, 0.06f, -0.03f), new Vector3(0.13f, 0.1f, 0.28f), new Vector2(0.85f, 0.66f));
                boot.Post(new Vector3(0, 0.07f, 0.04f), new Vector3(0, 0.27f, 0.045f), 0.072f, 0.085f, 8);
                boot.Color = Palette.Slate;
                boot.Box(new Vector3(0, 0.01f, -0.03f), new Vector3(0.14f, 0.024f, 0.3f));
                // Trim leaves the colour on fur, so the cord colour has to be set after this call.
                Trim(boot, new Vector3(0, 0.29f, 0.045f), 0.078f, 0.078f, 0.035f);
                boot.Color = ItemColors.Cord;
                // The shaft widens from 0.072 to 0.085 on its way up and is at most about 0.08 in
                // radius at these two heights, so cords of 0.082 lie just outside it.
                foreach (var y in (ReadOnlySpan<float>)[0.12f, 0.18f])
                    boot.Post(new Vector3(0, y, 0.042f), new Vector3(0, y + 0.016f, 0.042f), 0.082f, 0.083f, 8);
            }
        );

    /// <summary>
    /// A turn of 180 degrees stands in for mirroring. It moves the thumb to the other side, and
    /// works because the mitten and its cuff have the same shape front and back.
    /// </summary>
    public static void ClothMittens(MeshBuilder item) =>
        Pair(
            item,
            static mitten =>
            {
                Mitten(mitten, Cloth);
                mitten.Color = Dyed;
                mitten.Box(new Vector3(0, 0.03f, 0), new Vector3(0.115f, 0.06f, 0.07f), 0.95f);
            },
            leftYaw: 180
        );

    public static void FurMittens(MeshBuilder item) =>
        Pair(
            item,
            static mitten =>
            {
                Mitten(mitten, ItemColors.Leather);
                mitten.Color = ItemColors.Fur;
                mitten.Box(new Vector3(0, 0.035f, 0), new Vector3(0.145f, 0.085f, 0.1f), 0.9f);
            },
            leftYaw: 180
        );

    /// <summary>A plaited birch bark bag on one strap.</summary>
    public static void Satchel(MeshBuilder item)
    {
        for (var row = 0; row < 4; row++)
        for (var column = 0; column < 5; column++)
        {
            // Neighbouring tiles differ in row plus column by one, so the two barks alternate like
            // a chessboard. Tiles are 0.001 smaller than their spacing, which leaves a fine seam.
            item.Color = (row + column) % 2 == 0 ? ItemColors.BirchBark : ItemColors.BarkInside;
            item.Box(
                new Vector3(-0.136f + column * 0.068f, 0.035f + row * 0.062f, 0),
                new Vector3(0.067f, 0.061f, 0.13f)
            );
        }
        item.Color = ItemColors.Leather;
        // The lid spans 0.242 to 0.272 and so covers the top row of tiles, which ends at 0.2515.
        item.Box(new Vector3(0, 0.257f, 0), new Vector3(0.36f, 0.03f, 0.15f), 0.95f);
        item.Box(new Vector3(0, 0.2f, -0.072f), new Vector3(0.2f, 0.11f, 0.02f), new Vector2(1.35f, 1));
        item.Color = Palette.Bone;
        item.Box(new Vector3(0, 0.165f, -0.087f), new Vector3(0.045f, 0.02f, 0.015f));
        item.Color = ItemColors.DarkLeather;
        item.Tube(
            [new(-0.17f, 0.24f, 0), new(-0.13f, 0.42f, 0), new(0, 0.5f, 0), new(0.13f, 0.42f, 0), new(0.17f, 0.24f, 0)],
            [0.014f, 0.014f, 0.014f, 0.014f, 0.014f],
            5
        );
    }

    /// <summary>A leather pack with a blanket rolled up on top.</summary>
    public static void Backpack(MeshBuilder item)
    {
        item.Color = ItemColors.Leather;
        item.Box(new Vector3(0, 0.2f, 0), new Vector3(0.36f, 0.4f, 0.22f), 0.88f);
        item.Color = ItemColors.Leather * 1.2f;
        item.Box(new Vector3(0, 0.34f, -0.025f), new Vector3(0.35f, 0.15f, 0.23f), 0.94f);
        item.Color = ItemColors.DarkLeather;
        foreach (var x in (ReadOnlySpan<float>)[-0.09f, 0.09f])
            item.Box(new Vector3(x, 0.26f, -0.135f), new Vector3(0.032f, 0.26f, 0.024f));
        item.Color = Palette.Bone;
        foreach (var x in (ReadOnlySpan<float>)[-0.09f, 0.09f])
            item.Box(new Vector3(x, 0.22f, -0.15f), new Vector3(0.048f, 0.035f, 0.014f));
        item.Color = ItemColors.Leather * 0.85f;
        item.Box(new Vector3(0, 0.09f, -0.14f), new Vector3(0.22f, 0.14f, 0.07f), 0.9f);
        item.Color = Palette.Spruce * 1.3f;
        // The blanket's radius is 0.07 and its axis is at 0.47, so it rests on the pack's top at
        // 0.4. Move both together.
        item.Post(new Vector3(-0.22f, 0.47f, 0), new Vector3(0.22f, 0.47f, 0), 0.07f, 0.07f, 9);
        item.Color = ItemColors.Linen;
        // This thinner roll is 0.003 longer at both ends, so it shows only as a pale disc in the
        // ends of the blanket.
        item.Post(new Vector3(-0.223f, 0.47f, 0), new Vector3(0.223f, 0.47f, 0), 0.04f, 0.04f, 9);
        item.Color = ItemColors.DarkLeather;
        foreach (var x in (ReadOnlySpan<float>)[-0.1f, 0.1f])
            item.Post(new Vector3(x - 0.014f, 0.47f, 0), new Vector3(x + 0.014f, 0.47f, 0), 0.077f, 0.077f, 9);
    }

    /// <summary>Torso and both sleeves, as if on a hanger.</summary>
    static void Coat(MeshBuilder item, Color color, float hem)
    {
        item.Color = color;
        // Only the torso is flattened front to back; the scope ends before the sleeves, which stay
        // round. The hem must stay below 0.3, the next height in the profile, or the torso would
        // fold back on itself.
        using (item.Within(Matrix4x4.CreateScale(1, 1, 0.66f)))
            item.Lathe(
                [new(0.2f, hem), new(0.18f, 0.3f), new(0.205f, 0.48f), new(0.175f, 0.57f), new(0.08f, 0.62f)],
                10
            );
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            item.Color = color * 1.1f;
            // The sleeve starts at x = 0.13, inside the torso, whose radius there is about 0.185,
            // so the shoulder joint is hidden.
            item.Tube(
                [
                    new(side * 0.13f, 0.54f, 0),
                    new(side * 0.21f, 0.51f, 0),
                    new(side * 0.28f, 0.36f, 0),
                    new(side * 0.33f, 0.19f, 0),
                ],
                [0.07f, 0.082f, 0.068f, 0.058f],
                7
            );
        }
    }

    /// <summary>
    /// Adds a band round a Coat in the current colour. The offset is added to a base radius near
    /// 0.19, so a larger one lies further out: 0.012 gives 0.203 at the foot and 0.201 at the top.
    /// The Z scale must equal the one in Coat, or the band would cut into the torso or float off
    /// it.
    /// </summary>
    static void Hoop(MeshBuilder item, float foot, float top, float offset)
    {
        using var _ = item.Within(Matrix4x4.CreateScale(1, 1, 0.66f));
        item.Lathe([new(0.191f + offset, foot), new(0.189f + offset, top)], 10, capped: false);
    }

    static void Trousers(MeshBuilder item, Color color)
    {
        item.Color = color;
        // The hips start at 0.33, close to where the legs meet. A leg's centre is 0.112 - 0.08y
        // from the middle and its radius 0.07 + 0.05y, which are equal at about y = 0.32.
        using (item.Within(Matrix4x4.CreateScale(1, 1, 0.62f)))
            item.Lathe([new(0.15f, 0.33f), new(0.172f, 0.4f), new(0.15f, 0.52f)], 10);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The leg on the negative side is 8% lighter, so the two stay distinguishable where
            // they overlap.
            item.Color = color * (side < 0 ? 1.08f : 1);
            item.Post(new Vector3(side * 0.112f, 0, 0), new Vector3(side * 0.08f, 0.4f, 0), 0.07f, 0.09f, 8);
        }
        item.Color = ItemColors.DarkLeather;
        // The waistband repeats the flattening of the hips and is slightly wider than they are, so
        // it wraps them; it also reaches 0.01 above their top at 0.52.
        using (item.Within(Matrix4x4.CreateScale(1, 1, 0.62f)))
            item.Lathe([new(0.158f, 0.49f), new(0.155f, 0.53f)], 10);
    }

    static void Mitten(MeshBuilder item, Color color)
    {
        item.Color = color;
        item.Box(new Vector3(0, 0.13f, 0), new Vector3(0.105f, 0.15f, 0.062f), new Vector2(1.12f, 0.95f));
        // This box continues the palm. The palm's top is 0.105 * 1.12 = 0.1176 wide and 0.062 *
        // 0.95 = 0.059 deep at height 0.205, which is the size and height of this box's foot.
        // Change either one and a step appears.
        item.Box(new Vector3(0, 0.235f, 0), new Vector3(0.1176f, 0.06f, 0.059f), new Vector2(0.62f, 0.7f));
        // The thumb's transform is nested in the one Pair has opened, so it turns along with the
        // whole mitten.
        using (item.At(new Vector3(0.06f, 0.13f, 0), new Vector3(0, 0, -28)))
            item.Box(new Vector3(0, 0.02f, 0), new Vector3(0.044f, 0.1f, 0.05f), 0.75f);
    }

    /// <summary>Draws a left and a right copy, slightly staggered.</summary>
    /// <param name="leftYaw">Yaw in degrees that turns the right copy into the left one.</param>
    static void Pair(MeshBuilder item, Action<MeshBuilder> draw, float leftYaw = 0)
    {
        // Both copies are turned 6 degrees, in opposite directions. The callback runs twice and so
        // must set its own colours, since the second run starts with whatever colour the first one
        // left.
        using (item.At(new Vector3(-0.1f, 0, 0), new Vector3(0, leftYaw - 6, 0)))
            draw(item);
        using (item.At(new Vector3(0.1f, 0, 0.03f), new Vector3(0, 6, 0)))
            draw(item);
    }

    /// <summary>Draws a thick, slightly uneven ring of fur.</summary>
    static void Trim(MeshBuilder item, Vector3 center, float radiusX, float radiusZ, float thickness)
    {
        const int parts = 10;
        item.Color = ItemColors.Fur;
        // Remembers where the ring starts, so that the shading below leaves earlier shapes of the
        // model alone.
        var first = item.VertexCount;
        var points = new Vector3[parts + 1];
        var radii = new float[parts + 1];
        // One point more than there are parts: the last falls on the first again, up to rounding,
        // and closes the ring.
        for (var i = 0; i <= parts; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / parts);
            points[i] = center + new Vector3(sin * radiusX, 0, cos * radiusZ);
            // Even points get 0.94 of the thickness and odd ones 1.06, so 0.05 becomes 0.047 and
            // 0.053. The number of parts must stay even, or the first and last radius would differ
            // and leave a step at the seam.
            radii[i] = thickness * (0.94f + i % 2 * 0.12f);
        }
        item.Tube(points, radii, 6, capped: false);
        // Shades by slope: faces pointing up get 1.02 of the fur colour, faces pointing down 0.78.
        item.Paint(static (_, normal, color) => color * (0.9f + normal.Y * 0.12f), first);
    }
}
