/*
 * Models small valuables from tapered tubes, rocks and turned profiles, each method adding one
 * item to the caller's MeshBuilder. Tube, Ball, Post and Rock use the current Color, whereas
 * Turned and Pole take theirs as an argument.
 */
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>Valuables and ornaments.</summary>
static class Trophies
{
    /// <summary>The snout points along -z.</summary>
    public static void BoarSkull(MeshBuilder item)
    {
        item.Color = Palette.Bone;
        item.Tube(
            [new(0, 0.1f, 0.1f), new(0, 0.09f, 0.03f), new(0, 0.04f, -0.08f), new(0, 0.01f, -0.22f)],
            [0.07f, 0.105f, 0.068f, 0.046f],
            6
        );
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Color changes several times per side, so each pass sets it anew. The dark eye balls
            // are centred just below the surface of the bone, so only their outer part shows, as a
            // socket.
            item.Color = Carpentry.Soot;
            item.Ball(new(side * 0.062f, 0.108f, -0.03f), new(0.055f), detail: 0);
            item.Ball(new(side * 0.018f, 0.012f, -0.218f), new(0.026f), detail: 0);
            item.Color = Palette.Bone * 0.85f;
            item.Post(new(side * 0.07f, 0.02f, 0.04f), new(side * 0.025f, -0.04f, -0.19f), 0.035f, 0.018f, 4);
            item.Color = Palette.Snow;
            // The tusk first swings outwards and then up, from y -0.02 to 0.13, and its last
            // radius of 0 makes it pointed.
            item.Tube(
                [
                    new(side * 0.035f, -0.02f, -0.16f),
                    new(side * 0.1f, 0, -0.18f),
                    new(side * 0.13f, 0.07f, -0.17f),
                    new(side * 0.11f, 0.13f, -0.14f),
                ],
                [0.02f, 0.02f, 0.013f, 0],
                5
            );
        }
    }

    public static void Amber(MeshBuilder item)
    {
        item.Color = Palette.Amber;
        item.Rock(new(0, 0.13f, 0), new(0.22f, 0.3f, 0.18f), 31, rough: 0.12f, detail: 0);
        item.Color = Palette.Amber * 0.88f;
        // The smaller, darker piece overlaps the large one, and both reach slightly below y 0, so
        // neither seems to float.
        item.Rock(new(0.13f, 0.05f, -0.07f), new(0.13f, 0.12f, 0.12f), 32, rough: 0.12f, detail: 0);
    }

    public static void BerryDye(MeshBuilder item)
    {
        var dye = Color.FromHex("#9C2F48");
        item.Turned(Carpentry.Clay, default, 9, new(0.08f, 0), new(0.13f, 0.08f), new(0.1f, 0.17f), new(0.12f, 0.2f));
        // The dye's surface has a radius of 0.1 and stays inside the rim of 0.12.
        item.Turned(dye, new(0, 0.2f, 0), 9, new(0.1f, 0), new(0.1f, 0.004f));
        // Needed for the drip, which is a Tube and would not get the colour passed to Turned.
        item.Color = dye;
        item.Tube(
            [new(0.03f, 0.202f, -0.1f), new(0.03f, 0.165f, -0.105f), new(0.035f, 0.09f, -0.125f)],
            [0.022f, 0.016f, 0.012f],
            4
        );
        item.Pole(Timber.Cut, new(0.02f, 0.18f, 0), new(0.12f, 0.36f, 0.04f), 0.014f);
    }
}
