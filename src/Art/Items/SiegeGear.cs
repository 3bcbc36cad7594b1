/*
 * Models throwing items, an axe and siege materials by adding simple shapes to the caller's
 * MeshBuilder. Some helpers take a colour as an argument, while Tube, Post, Box, Rock and Extrude
 * use the builder's current one, so the order of statements decides the colours. Parts that cover
 * others are made slightly larger, which keeps their surfaces apart.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>Models of throwable items, siege tools and their materials.</summary>
static class SiegeGear
{
    public static void ThrowingStone(MeshBuilder item)
    {
        item.Color = Palette.Stone * 1.25f;
        item.Rock(default, new Vector3(0.2f, 0.17f, 0.22f), 5, rough: 0.12f);
        item.Turned(ItemColors.Cord, default, 8, new(0.105f, -0.015f), new(0.105f, 0.015f));
    }

    public static void PitchPot(MeshBuilder item)
    {
        item.Turned(
            Carpentry.Clay,
            default,
            8,
            new(0.06f, -0.11f),
            new(0.125f, -0.03f),
            new(0.11f, 0.05f),
            new(0.055f, 0.1f),
            new(0.07f, 0.13f)
        );
        // Follows the pot's shoulder a few thousandths further out, so the soot lies over the
        // clay.
        item.Turned(Carpentry.Soot, default, 8, new(0.114f, 0.045f), new(0.062f, 0.1f));
        item.Color = ItemColors.Linen;
        item.Tube([new(0, 0.12f, 0), new(0.01f, 0.18f, 0), new(0.06f, 0.21f, 0)], [0.04f, 0.03f, 0.02f], 5);
        item.Color = Palette.Amber;
        // The second radius is zero, so the post ends in a point like a flame.
        item.Post(new Vector3(0.06f, 0.2f, 0), new Vector3(0.075f, 0.29f, 0), 0.035f, 0, 5);
    }

    public static void IronAxe(MeshBuilder tool)
    {
        tool.Pole(Timber.Wood, new(0, 0, -0.26f), new(0, 0, 0.56f), 0.023f, 6);
        tool.Pole(ItemColors.DarkLeather, new(0, 0, -0.22f), new(0, 0, 0.06f), 0.029f, 6);
        tool.Block(Carpentry.Iron * 1.4f, new(0, 0.005f, 0.47f), new(0.06f, 0.1f, 0.1f));
        // Uses the colour the builder holds after the head is added. The scale narrows the blade's
        // depth at the top to 0.24 * 0.4 = 0.096 and widens it to 0.047, which suits the head of
        // 0.1 by 0.06.
        tool.Box(new Vector3(0, -0.11f, 0.46f), new Vector3(0.018f, 0.14f, 0.24f), new Vector2(2.6f, 0.4f));
        tool.Color = Carpentry.Steel * 1.25f;
        // The top of the edge measures 0.004 * 4.5 = 0.018 by 0.25 * 0.96 = 0.24, exactly the
        // blade's lower end; change both together.
        tool.Box(new Vector3(0, -0.197f, 0.46f), new Vector3(0.004f, 0.035f, 0.25f), new Vector2(4.5f, 0.96f));
    }

    public static void Charge(MeshBuilder item)
    {
        foreach (var (index, point) in Carpentry.Ring(3, 0.055f, -0.15f))
            item.Pole(Carpentry.Shade(Color.FromHex("#B23A28"), index), point, point with { Y = 0.15f }, 0.052f, 7);
        // The sticks reach 0.055 + 0.052 = 0.107 from the axis, so cords at 0.108 just enclose
        // them.
        foreach (var height in (ReadOnlySpan<float>)[-0.1f, 0.07f])
            item.Turned(ItemColors.Cord, default, 8, new(0.108f, height), new(0.108f, height + 0.03f));
        item.Color = Palette.Bone;
        item.Tube([new(0, 0.14f, 0), new(0.015f, 0.23f, 0), new(0.08f, 0.27f, 0)], [0.012f, 0.011f, 0.01f], 4);
    }

    public static void Saltpetre(MeshBuilder item)
    {
        item.Stone(Palette.Stone, new(0, 0.04f, 0), new(0.3f, 0.12f, 0.26f), 3);
        // Scaling the ring point makes each crystal lean outwards. Y is replaced because it would
        // be scaled too; the index gives tips at 0.2, 0.25 or 0.3.
        foreach (var (index, point) in Carpentry.Ring(7, 0.07f, 0.05f))
        {
            item.Color = Carpentry.Shade(Color.FromHex("#F3EEC8"), index);
            item.Tube(
                [
                    point,
                    (point * 1.5f) with
                    {
                        Y = 0.15f + index % 3 * 0.04f,
                    },
                    (point * 1.7f) with
                    {
                        Y = 0.2f + index % 3 * 0.05f,
                    },
                ],
                [0.035f, 0.04f, 0.002f],
                4
            );
        }
    }

    public static void PunchedCard(MeshBuilder item)
    {
        item.Color = Color.FromHex("#E4CF9A");
        item.Extrude(
            [new(-0.2f, -0.11f), new(-0.2f, 0.07f), new(-0.16f, 0.11f), new(0.2f, 0.11f), new(0.2f, -0.11f)],
            0.01f
        );
        // Four rows of nine positions. The test holds when i leaves 0, 1 or 6 on division by 7,
        // giving a fixed, irregular-looking pattern of 16 holes. For i = 13, 169 % 7 is 1, so row
        // 1, column 4 is punched.
        for (var i = 0; i < 36; i++)
            if (i * i % 7 < 2)
                item.Block(
                    Carpentry.Soot,
                    new(i % 9 * 0.038f - 0.145f, i / 9 * 0.046f - 0.072f, 0),
                    new(0.018f, 0.03f, 0.014f)
                );
    }

    public static void Powder(MeshBuilder item)
    {
        item.Turned(
            ItemColors.Linen,
            default,
            8,
            new(0.1f, 0),
            new(0.15f, 0.07f),
            new(0.125f, 0.17f),
            new(0.145f, 0.2f)
        );
        // The sack is about 0.13 wide here, so the band at 0.133 lies just outside it.
        item.Turned(ItemColors.DarkLeather, default, 8, new(0.133f, 0.15f), new(0.13f, 0.175f));
        // Starts inside the sack's rim of 0.145 and closes at radius zero, forming a heap.
        item.Turned(Carpentry.Soot * 1.6f, default, 8, new(0.125f, 0.2f), new(0.05f, 0.26f), new(0, 0.28f));
    }
}
