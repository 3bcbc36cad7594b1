/*
 * Draws the raider's clothes, mantle and mask over the shared human base and keeps the result as
 * one mesh. HumanBody.Build receives the drawing steps as callbacks, each adding shapes to the
 * same MeshBuilder. Colour and bone are state on that builder: they apply to whatever is drawn
 * next, so the order of statements within a step matters. Shapes that must bend with the torso are
 * weighted afterwards by vertex range, while the mantle, pauldron and head follow a single bone
 * each.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>
/// Raider mesh: black hides, bare arms and a skull mask. Horns, mane and spikes give a silhouette that reads as hostile
/// from afar.
/// </summary>
static class RaiderBody
{
    /// <summary>
    /// The colours stand above Dressed because static initialisers run in textual order and the
    /// callbacks that draw the mesh read them.
    /// </summary>
    static readonly Color Hide = Color.Lerp(Palette.Slate, HumanBody.Leather, 0.3f);
    static readonly Color Mane = Palette.Slate * 0.72f;
    static readonly Color Rag = Color.Lerp(Palette.Bone, HumanBody.Leather, 0.45f);
    static readonly Color Paint = Color.FromHex("#7A2B22");

    public static Mesh Dressed { get; } =
        HumanBody.Build(
            "raider",
            static body => HumanBody.Legs(body, Hide * 0.85f),
            static body => HumanBody.Boots(body, Hide * 0.9f, Mane),
            Torso,
            Shoulders,
            Head
        );

    static void Torso(MeshBuilder body)
    {
        HumanBody.Jacket(body, Hide, HumanBody.Leather);
        foreach (var side in HumanBody.Sides)
        {
            // The sleeves are drawn piece by piece so that the upper arm and forearm can take a
            // skin colour, with a rag cuff and a hide-coloured hand.
            body.Color = HumanBody.Skin * 0.86f;
            HumanBody.UpperArm(body, side);
            HumanBody.Forearm(body, side);
            body.Color = Rag;
            HumanBody.Cuff(body, side, 0.948f);
            body.Color = Hide;
            HumanBody.Hand(body, side);
        }
        // Marks where the belt strips begin. Weigh at the end of the method starts here, which
        // leaves the jacket and arms with the weights their helpers gave them.
        var first = body.VertexCount;
        // Torn strips on the belt; the front one is longest and red.
        for (var i = 0; i < 13; i++)
        {
            var angle = i * MathF.Tau / 13;
            // The remainder cycles through 1, 2, 3, 0, giving lengths 0.255, 0.31, 0.365 and 0.2
            // for strips 1 to 4. The longest of these stays below the front strip's 0.4.
            var length = i == 0 ? 0.4f : 0.2f + 0.055f * (i * 5 % 4);
            body.Color =
                i == 0 ? Paint
                : i % 2 == 0 ? Hide * 0.8f
                : Hide * 1.15f;
            // Turning the frame about the vertical axis lets each strip be drawn as if it hung at
            // the front, with local +z pointing outwards. The angle is converted because At takes
            // degrees.
            using (body.At(new Vector3(0, 0.99f, 0), new Vector3(0, angle * 180 / MathF.PI, 0)))
            {
                // The waist is wider than it is deep: the distance is 0.152 at the front, where
                // the sine is 0, and nears 0.202 at the sides.
                var waist = 0.152f + 0.05f * MathF.Abs(MathF.Sin(angle));
                // The lower edge flares out by 0.055 and is cut askew: on the front strip one
                // corner hangs 0.4 down and the other 0.344.
                body.Sheet(
                    new Vector3(0.055f, 0, waist),
                    new Vector3(-0.055f, 0, waist),
                    new Vector3(-0.03f, -length, waist + 0.055f),
                    new Vector3(0.04f, -length * 0.86f, waist + 0.055f)
                );
            }
        }
        // Chest strap with trophies.
        body.Color = HumanBody.Leather;
        using (body.At(new Vector3(0, 1.24f, 0.152f), new Vector3(0, 0, 38)))
            body.Box(default, new Vector3(0.05f, 0.42f, 0.02f));
        body.Color = Palette.Bone;
        // The trophies follow the strap's 38 degree slant: x runs 0.065, 0, -0.065 while the upper
        // end rises through 1.17, 1.25 and 1.33.
        for (var i = -1; i <= 1; i++)
            body.Post(
                new Vector3(i * -0.065f, 1.25f + i * 0.08f, 0.17f),
                new Vector3(i * -0.065f + 0.01f, 1.18f + i * 0.08f, 0.185f),
                0.014f,
                0.002f,
                4
            );
        // Covers the strips, strap and trophies together, so it has to come after the last of
        // them.
        body.Weigh(HumanBody.TorsoWeights, first);
    }

    /// <summary>Fur mantle and a spiked pauldron on the leading arm.</summary>
    static void Shoulders(MeshBuilder body)
    {
        body.Bone = HumanBody.Skeleton["Chest"];
        for (var row = 0; row < 2; row++)
        for (var i = 0; i < 11; i++)
        {
            // The second row is turned by half a step, about 16 degrees, so its tufts fall between
            // those of the first.
            var (sin, cos) = MathF.SinCos((i + row * 0.5f) * MathF.Tau / 11);
            // Varies the tuft length so that the edge looks ragged: i = 0 to 3 gives 1, 1.54, 1.36
            // and 1.18, then the pattern repeats. It scales just the tip's x and z, not its
            // height.
            var reach = 1 + 0.18f * (i * 3 % 4);
            body.Color = Mane * (row == 0 ? 0.85f : 1.1f);
            body.Post(
                new Vector3(sin * 0.1f, 1.5f + row * 0.035f, cos * 0.08f),
                new Vector3(
                    sin * (0.25f - row * 0.04f) * reach,
                    1.4f + 0.08f * MathF.Abs(sin) + row * 0.05f,
                    cos * (cos > 0 ? 0.19f : 0.13f) * reach
                ),
                0.07f,
                0.004f,
                5
            );
        }
        // From here on the shapes follow the upper arm instead of the chest, so the pauldron and
        // its spikes lift with the arm. Left is negative x.
        body.Bone = HumanBody.Skeleton["LeftArm"];
        body.Color = Palette.Stone * 0.7f;
        body.Ball(new Vector3(-0.235f, 1.425f, 0), new Vector3(0.2f, 0.17f, 0.22f));
        body.Color = Palette.Bone * 0.95f;
        // Tips are derived from the base: at x = -0.3 the tip lies at x -0.385 and height 1.575,
        // at x = -0.2 at -0.25 and 1.59, so outer spikes splay further and end lower.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-0.2f, 0.03f), (-0.27f, -0.03f), (-0.3f, 0.05f)])
            body.Post(
                new Vector3(x, 1.46f, z),
                new Vector3(x * 1.35f + 0.02f, 1.62f + x * 0.15f, z * 1.6f),
                0.024f,
                0,
                5
            );
    }

    static void Head(MeshBuilder body)
    {
        body.Bone = HumanBody.Skeleton["Head"];
        body.Color = Hide * 0.8f;
        body.Ball(new Vector3(0, 1.69f, -0.012f), new Vector3(0.27f, 0.3f, 0.27f));
        // Stag skull mask.
        body.Color = Palette.Bone;
        body.Box(new Vector3(0, 1.735f, 0.108f), new Vector3(0.19f, 0.1f, 0.075f), new Vector2(0.8f, 0.5f));
        // The turn about x is 10 degrees short of upside down, which brings the box's local top
        // end to the bottom of the mask.
        using (body.At(new Vector3(0, 1.635f, 0.125f), new Vector3(170, 0, 0)))
            body.Box(default, new Vector3(0.165f, 0.13f, 0.09f), new Vector2(0.5f, 0.75f));
        body.Color = Palette.Slate * 0.4f;
        body.Box(new Vector3(0, 1.618f, 0.172f), new Vector3(0.03f, 0.05f, 0.02f), 0.4f);
        // Multiplying x positions and roll angles by side mirrors the two halves. The colour is
        // set again at the start of each pass because the previous one ended on the horns.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Color = Palette.Slate * 0.4f;
            using (body.At(new Vector3(side * 0.045f, 1.694f, 0.148f), new Vector3(0, 0, side * 20)))
                body.Box(default, new Vector3(0.056f, 0.036f, 0.03f), 0.8f);
            // War paint.
            body.Color = Paint;
            body.Box(new Vector3(side * 0.045f, 1.745f, 0.142f), new Vector3(0.022f, 0.05f, 0.012f), 0.7f);
            body.Box(new Vector3(side * 0.047f, 1.638f, 0.163f), new Vector3(0.02f, 0.07f, 0.014f), 0.7f);
            body.Color = Palette.Bone * 0.92f;
            // Each path point needs its own radius, four of each here. The horn sweeps out to
            // 0.185, then bends back to 0.165 at its thin tip.
            body.Tube(
                [
                    new Vector3(side * 0.07f, 1.77f, 0.09f),
                    new Vector3(side * 0.145f, 1.84f, 0.05f),
                    new Vector3(side * 0.185f, 1.93f, 0.06f),
                    new Vector3(side * 0.165f, 2.03f, 0.1f),
                ],
                [0.028f, 0.025f, 0.018f, 0.002f],
                5
            );
        }
    }
}
