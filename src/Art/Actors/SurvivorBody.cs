/*
 * Draws the survivor's head, cap and torso over the shared human base and keeps the result as one
 * mesh. HumanBody.Build receives the steps as callbacks that add shapes to one MeshBuilder, whose
 * current colour and bone apply to what is drawn next. Cap and Collar rely on this: they inherit
 * the bone from their caller, and Collar its colour too. The toggles are instead weighted by
 * vertex range, so that they bend with the jacket.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>Survivor mesh: beard, rust-red cap and a wool-lined green jacket.</summary>
static class SurvivorBody
{
    /// <summary>
    /// Both colours stay above Dressed, because static initialisers run in textual order and the
    /// drawing callbacks read them.
    /// </summary>
    static readonly Color Hair = Color.FromHex("#4A3428");
    static readonly Color Cloth = Color.Lerp(Palette.Spruce, Palette.Stone, 0.12f);

    public static Mesh Dressed { get; } =
        HumanBody.Build(
            "survivor",
            static body => HumanBody.Legs(body, Color.FromHex("#4C4A48")),
            static body => HumanBody.Boots(body, HumanBody.Leather, Palette.Bone * 0.85f),
            Torso,
            Head
        );

    static void Head(MeshBuilder body)
    {
        body.Bone = HumanBody.Skeleton["Head"];
        // Rotated by half a segment so that the face is a single flat side.
        using (body.At(new Vector3(0, 0, 0.022f), new Vector3(0, 22.5f, 0)))
        {
            body.Color = HumanBody.Skin;
            body.Lathe(
                [new(0.062f, 1.56f), new(0.1f, 1.615f), new(0.114f, 1.68f), new(0.112f, 1.76f)],
                8,
                capped: false
            );
            body.Color = Hair;
            // The beard encloses the jaw: its radius is 0.114 at height 1.612, where the skin is
            // about 0.1, and it still stands slightly proud at its upper edge.
            body.Lathe([new(0.03f, 1.525f), new(0.086f, 1.548f), new(0.114f, 1.612f), new(0.112f, 1.642f)], 8);
        }
        // Still in the hair colour left from the beard, so it must come before the switch to skin.
        // Its centre lies behind the face's, which keeps the face uncovered.
        body.Ball(new Vector3(0, 1.68f, -0.015f), new Vector3(0.232f, 0.19f, 0.2f));
        body.Color = HumanBody.Skin;
        body.Box(new Vector3(0, 1.674f, 0.14f), new Vector3(0.034f, 0.058f, 0.042f), new Vector2(0.55f, 0.35f));
        body.Color = HumanBody.Skin * 0.72f;
        body.Box(new Vector3(0, 1.612f, 0.128f), new Vector3(0.04f, 0.011f, 0.014f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Color = HumanBody.Skin * 0.92f;
            body.Box(new Vector3(side * 0.118f, 1.678f, 0.012f), new Vector3(0.018f, 0.05f, 0.032f), 0.9f);
            body.Color = Palette.Slate * 0.8f;
            // The flat face lies at about z = 0.114 * cos 22.5 + 0.022 = 0.127. The eyes span
            // 0.122 to 0.13, so they are sunk in and stand out by a mere 0.003; moving the face
            // means moving these features too.
            body.Box(new Vector3(side * 0.042f, 1.696f, 0.126f), new Vector3(0.02f, 0.021f, 0.008f));
            body.Color = Hair;
            using (body.At(new Vector3(side * 0.044f, 1.722f, 0.128f), new Vector3(0, 0, side * 7)))
                body.Box(Vector3.Zero, new Vector3(0.046f, 0.013f, 0.018f), 0.85f);
            // The roll has the opposite sign to the brows', so the moustache droops at its outer
            // ends where the brows rise.
            using (body.At(new Vector3(side * 0.024f, 1.634f, 0.132f), new Vector3(0, 0, side * -16)))
                body.Box(Vector3.Zero, new Vector3(0.056f, 0.02f, 0.024f), 0.8f);
        }
        Cap(body);
    }

    static void Cap(MeshBuilder body)
    {
        body.Color = Palette.Rust;
        // Profile heights inside this block are relative to 1.752, the cap's lower edge, and the
        // whole cap is tilted by 8 degrees.
        using (body.At(new Vector3(0, 1.752f, 0.018f), new Vector3(-8, 0, 0)))
        {
            body.Lathe([new(0.122f, 0), new(0.125f, 0.04f), new(0.098f, 0.09f), new(0.042f, 0.122f)], 9);
            body.Color = Palette.Rust * 0.78f;
            // The turned-up brim bulges to 0.136, outside the crown, then ends at radius 0.12,
            // inside the crown's 0.124 at that height, which hides its upper edge.
            body.Lathe([new(0.125f, -0.022f), new(0.136f, 0), new(0.133f, 0.028f), new(0.12f, 0.032f)], 9);
        }
    }

    static void Torso(MeshBuilder body)
    {
        HumanBody.Jacket(body, Cloth);
        HumanBody.Arms(body, Cloth * 1.06f, Palette.Bone * 0.9f, HumanBody.Leather);
        // Start of the toggles' vertices; the jacket and arms before it keep the weights from
        // their helpers.
        var first = body.VertexCount;
        // Wooden toggles down the front.
        foreach (var (y, z) in (ReadOnlySpan<(float, float)>)[(1.36f, 0.147f), (1.25f, 0.152f), (1.14f, 0.142f)])
        {
            body.Color = HumanBody.Leather;
            body.Box(new Vector3(0, y, z), new Vector3(0.085f, 0.012f, 0.014f));
            body.Color = Palette.Bone;
            body.Box(new Vector3(0, y, z + 0.008f), new Vector3(0.018f, 0.038f, 0.016f));
        }
        // Has to run before the pouch and buckle are added, since it covers everything from first
        // to the current end and would replace their rigid binding to the hips.
        body.Weigh(HumanBody.TorsoWeights, first);

        body.Bone = HumanBody.Skeleton["Hips"];
        body.Color = HumanBody.Leather * 1.25f;
        body.Box(new Vector3(0.17f, 0.96f, 0.075f), new Vector3(0.09f, 0.11f, 0.07f), 0.85f);
        body.Color = Palette.Bone;
        body.Box(new Vector3(0, 1.005f, 0.147f), new Vector3(0.05f, 0.04f, 0.015f));

        // Collar sets neither bone nor colour, so both are chosen here.
        body.Bone = HumanBody.Skeleton["Chest"];
        body.Color = Palette.Bone * 0.92f;
        Collar(body);
    }

    static void Collar(MeshBuilder body)
    {
        var points = new Vector3[11];
        var radii = new float[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            // The path goes 0.35 radians, about 20 degrees, beyond a full turn, so the uncapped
            // ends overlap instead of leaving a gap.
            var (sin, cos) = MathF.SinCos(i * (MathF.Tau + 0.35f) / (points.Length - 1));
            // Starts at the back, where the cosine is 1: height 1.53 and z -0.092. Halfway round,
            // at the front, it dips to about 1.48 at z 0.108, so the collar stands higher behind
            // and its seam is at the nape.
            points[i] = new Vector3(sin * 0.125f, 1.505f + cos * 0.025f, cos * -0.1f + 0.008f);
            radii[i] = 0.054f;
        }
        body.Tube(points, radii, 5, capped: false);
    }
}
