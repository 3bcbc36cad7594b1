/*
 * Builds the wolf's skeleton and one mesh bound to it, with the head towards positive z and the
 * tail towards negative z. Build adds the trunk, hackles, head, tail and legs to a shared
 * MeshBuilder, then repaints the result and finishes it. The builder's colour and bone carry over
 * from one part to the next, so each part sets what it needs before adding shapes.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>Wolf skeleton and mesh: deep chest, mane, thin legs and a low head.</summary>
static class WolfBody
{
    /// <summary>
    /// The leg points have negative x only; both sides are drawn by passing -1 and 1 as the side in
    /// Build.
    /// </summary>
    public static readonly Skeleton Skeleton = AnimalParts.Skeleton(
        back: (new(0, 0.74f, -0.36f), new(0, 0.74f, -0.1f), new(0, 0.74f, 0.16f)),
        head: (new(0, 0.8f, 0.38f), new(0, 0.93f, 0.58f), new(0, 0.9f, 0.66f)),
        tail: (new(0, 0.78f, -0.5f), new(0, 0.66f, -0.7f)),
        hindLeg: (new(-0.09f, 0.66f, -0.38f), new(-0.1f, 0.3f, -0.52f), new(-0.1f, 0.05f, -0.46f)),
        foreLeg: (new(-0.1f, 0.62f, 0.25f), new(-0.1f, 0.33f, 0.29f), new(-0.1f, 0.05f, 0.27f))
    );

    static readonly Color Fur = Color.FromHex("#96928C");

    /// <summary>
    /// Build reads Skeleton and Fur, so this initialiser has to stay below both.
    /// </summary>
    public static Mesh Dressed { get; } = Build();

    static Mesh Build()
    {
        var body = new MeshBuilder { Color = Fur };
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.87f,
            (new Vector3(0, 0.73f, -0.54f), 0.07f),
            (new Vector3(0, 0.72f, -0.42f), 0.15f),
            (new Vector3(0, 0.72f, -0.18f), 0.12f),
            (new Vector3(0, 0.7f, 0.06f), 0.165f),
            (new Vector3(0, 0.74f, 0.22f), 0.24f),
            (new Vector3(0, 0.83f, 0.4f), 0.26f),
            (new Vector3(0, 0.92f, 0.57f), 0.17f)
        );
        Hackles(body);
        Head(body);
        Tail(body);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The feet leave the colour at a darker fur, so it is set back here; otherwise the
            // second pair of legs would come out dark and Markings would skip it.
            body.Color = Fur;
            AnimalParts.HindLeg(body, Skeleton, side, 0.105f, 0.036f, 0.028f);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.075f, 0.038f, 0.03f);
            body.Color = Fur * 0.8f;
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.075f, 0.05f, 0.12f));
        }
        // Markings knows plain fur by its exact colour, so it runs before the countershade can
        // alter that colour, and after all parts are added.
        body.Paint(Markings);
        body.Paint(AnimalParts.Countershade(Palette.Bone * 0.85f));
        return AnimalParts.Finish(body, Skeleton, "wolf");
    }

    /// <summary>
    /// A dark ridge from the nape to the tail between lighter flanks, which shows the shape from above; pale cheeks and legs.
    /// </summary>
    static Color Markings(Vector3 at, Vector3 normal, Color color)
    {
        // Parts with a colour of their own, such as feet, hackles, eyes, nose and tail tip, are
        // left as they are.
        if (color != Fur)
            return color;
        // The ridge needs a surface that faces up and hardly sideways; the z limit keeps it off
        // the face.
        if (at.Y > 0.72f && MathF.Abs(normal.X) < 0.45f && normal.Y > 0.3f && at.Z < 0.62f)
            return Fur * 0.42f;
        // Paleness grows below a height that depends on z: 0.96 at the head, 0.56 elsewhere. A
        // cheek at y 0.86 gives 0.1 * 5 = 0.5, a leg at y 0.3 is capped at 0.75, and a flank at y
        // 0.6 goes negative and stays plain fur.
        var pale = at.Z > 0.5f ? 0.96f - at.Y : 0.56f - at.Y;
        return Color.Lerp(Fur, Palette.Bone * 0.9f, Math.Clamp(pale * 5, 0, 0.75f));
    }

    /// <summary>Raised fur from the neck to the shoulders.</summary>
    static void Hackles(MeshBuilder body)
    {
        // The same factor as the ridge in Markings, so the two match.
        body.Color = Fur * 0.42f;
        foreach (
            var (bone, y, z) in (ReadOnlySpan<(string, float, float)>)
                [("Neck", 1.01f, 0.52f), ("Neck", 0.98f, 0.42f), ("Chest", 0.93f, 0.3f), ("Chest", 0.87f, 0.17f)]
        )
        {
            body.Bone = Skeleton[bone];
            // Each post runs back by 0.17 and so passes the start of the next: the first goes from
            // z 0.52 to 0.35, the second begins at 0.42.
            body.Post(new Vector3(0, y, z), new Vector3(0, y + 0.035f, z - 0.17f), 0.08f, 0, 5);
        }
    }

    static void Head(MeshBuilder body)
    {
        // Holds for every shape up to the switch to the jaw bone, so upper head shapes must be
        // added before that switch.
        body.Bone = Skeleton["Head"];
        body.Color = Fur;
        body.Ball(new Vector3(0, 0.955f, 0.63f), new Vector3(0.26f, 0.21f, 0.25f));
        // The box is pitched forward, so its top is the nose.
        using (body.At(new Vector3(0, 0.935f, 0.79f), new Vector3(94, 0, 0)))
            body.Box(default, new Vector3(0.118f, 0.2f, 0.1f), new Vector2(0.55f, 0.6f));
        // The side mirrors x, and for the brows also the yaw and roll, so the two halves stay
        // symmetric.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Color = Fur * 0.42f;
            body.Post(new Vector3(side * 0.08f, 1.0f, 0.585f), new Vector3(side * 0.125f, 1.18f, 0.56f), 0.062f, 0, 4);
            // Cheek ruff.
            body.Color = Fur;
            body.Post(
                new Vector3(side * 0.07f, 0.93f, 0.6f),
                new Vector3(side * 0.195f, 0.86f, 0.5f),
                0.09f,
                0.006f,
                5
            );
            body.Color = Fur * 0.55f;
            using (body.At(new Vector3(side * 0.064f, 1.006f, 0.716f), new Vector3(0, side * 14, side * 20)))
                body.Box(default, new Vector3(0.07f, 0.018f, 0.04f), 0.7f);
            body.Color = Palette.Amber;
            body.Box(new Vector3(side * 0.064f, 0.981f, 0.734f), new Vector3(0.036f, 0.022f, 0.026f));
        }
        body.Color = Palette.Slate;
        // The nose sits at the snout's front end: the snout box is centred at z 0.79 and reaches
        // about 0.1 further.
        body.Box(new Vector3(0, 0.938f, 0.892f), new Vector3(0.045f, 0.036f, 0.02f));
        body.Bone = Skeleton["Jaw"];
        body.Color = Color.Lerp(Fur, Palette.Bone, 0.3f);
        body.Box(new Vector3(0, 0.872f, 0.765f), new Vector3(0.07f, 0.04f, 0.2f), new Vector2(1.15f, 1.04f));
        AnimalParts.Teeth(body, Skeleton, new Vector3(0.03f, 0.9f, 0.855f), 0.036f);
    }

    static void Tail(MeshBuilder body)
    {
        // Marks where the tail's vertices begin, so that the paint and the weights below leave the
        // rest of the body alone.
        var first = body.VertexCount;
        body.Color = Fur;
        body.Tube(
            [
                new Vector3(0, 0.78f, -0.48f),
                new Vector3(0, 0.75f, -0.62f),
                new Vector3(0, 0.67f, -0.79f),
                new Vector3(0, 0.6f, -0.88f),
                new Vector3(0, 0.5f, -0.98f),
            ],
            [0.06f, 0.11f, 0.13f, 0.1f, 0.01f],
            6
        );
        body.Paint(static (at, _, color) => at.Z < -0.8f ? Fur * 0.35f : color, first);
        var (root, tip) = (Skeleton["Tail"], Skeleton["TailTip"]);
        // The weight moves from root to tip between z -0.6 and -0.74, around the tip joint at
        // -0.7, so the tail bends smoothly; z -0.67 gives an even half.
        body.Weigh(at => BoneWeights.Blend(root, tip, Math.Clamp((-0.6f - at.Z) / 0.14f, 0, 1)), first);
    }
}
