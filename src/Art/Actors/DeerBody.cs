/*
 * Holds the deer's joint positions and builds the single mesh bound to them. Build draws trunk,
 * fur, head, antlers, tail and legs into one MeshBuilder, whose Bone and Color apply to the shapes
 * drawn after they are set, then paints markings over the result. Dressed is built during static
 * initialisation and reads Skeleton and Coat, so it has to stay below both.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>Red stag skeleton and mesh: thin legs, a light rump and pale antlers.</summary>
static class DeerBody
{
    /// <summary>
    /// Leg joints are given for the negative x side alone. The trunk rings and head shapes below
    /// repeat these positions as plain numbers, so moving a joint means moving them as well.
    /// </summary>
    public static readonly Skeleton Skeleton = AnimalParts.Skeleton(
        back: (new(0, 1.08f, -0.48f), new(0, 1.08f, -0.14f), new(0, 1.08f, 0.2f)),
        head: (new(0, 1.16f, 0.46f), new(0, 1.58f, 0.68f), new(0, 1.55f, 0.74f)),
        tail: (new(0, 1.13f, -0.67f), new(0, 1.04f, -0.72f)),
        hindLeg: (new(-0.11f, 0.98f, -0.5f), new(-0.115f, 0.5f, -0.66f), new(-0.11f, 0.07f, -0.6f)),
        foreLeg: (new(-0.11f, 0.92f, 0.3f), new(-0.11f, 0.49f, 0.34f), new(-0.11f, 0.07f, 0.32f))
    );

    /// <summary>
    /// Also serves as a marker: Markings recolours vertices that have exactly this colour.
    /// </summary>
    static readonly Color Coat = Color.Lerp(Color.Lerp(Palette.Rust, Palette.Moss, 0.25f), Palette.Stone, 0.14f);

    public static Mesh Dressed { get; } = Build();

    static Mesh Build()
    {
        var body = new MeshBuilder { Color = Coat };
        // The rings run from the rump forward and up the neck, each with its centre and thickness.
        // The last one lies on the head joint at (0, 1.58, 0.68), so the neck ends inside the
        // skull.
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.76f,
            (new Vector3(0, 1.08f, -0.7f), 0.07f),
            (new Vector3(0, 1.07f, -0.56f), 0.175f),
            (new Vector3(0, 1.03f, -0.2f), 0.175f),
            (new Vector3(0, 1.02f, 0.14f), 0.205f),
            (new Vector3(0, 1.06f, 0.38f), 0.185f),
            (new Vector3(0, 1.24f, 0.52f), 0.125f),
            (new Vector3(0, 1.45f, 0.62f), 0.088f),
            (new Vector3(0, 1.58f, 0.68f), 0.075f)
        );
        Mane(body);
        Head(body);
        Antlers(body);
        body.Bone = Skeleton["Tail"];
        body.Color = Coat * 0.7f;
        body.Post(new Vector3(0, 1.14f, -0.7f), new Vector3(0, 0.98f, -0.745f), 0.035f, 0.012f, 5);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Has to be set again on each pass, because the feet leave the colour at Slate.
            body.Color = Coat;
            AnimalParts.HindLeg(body, Skeleton, side, 0.135f, 0.038f, 0.028f);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.09f, 0.04f, 0.028f);
            body.Color = Palette.Slate;
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.062f, 0.07f, 0.085f));
        }
        // Runs before the countershading, since Markings finds the coat by its exact colour and
        // would miss vertices that were already shaded.
        body.Paint(Markings);
        body.Paint(AnimalParts.Countershade(Palette.Bone * 0.8f));
        return AnimalParts.Finish(body, Skeleton, "deer");
    }

    /// <summary>Light rump patch and dark lower legs.</summary>
    static Color Markings(Vector3 at, Vector3 normal, Color color)
    {
        // Leaves antlers, hooves, eyes, tail and mane alone, as they were drawn in other colours.
        if (color != Coat)
            return color;
        // The normal test limits the patch to surfaces that face backwards, and the height test
        // keeps it off the hind legs.
        if (at.Z < -0.55f && normal.Z < -0.45f && at.Y > 0.85f)
            return Palette.Bone * 0.95f;
        // Darkens downwards from a height of 0.8: at 0.4 the blend is 0.64, which leaves 0.68 of
        // the coat's brightness, and from 0.175 down it stays at half.
        return Color.Lerp(Coat, Coat * 0.5f, Math.Clamp((0.8f - at.Y) * 1.6f, 0, 1));
    }

    /// <summary>Shaggy throat fur.</summary>
    static void Mane(MeshBuilder body)
    {
        body.Color = Coat * 0.62f;
        foreach (
            var (bone, y, z, width) in (ReadOnlySpan<(string, float, float, float)>)
                [("Neck", 1.47f, 0.69f, 0.05f), ("Neck", 1.36f, 0.66f, 0.065f), ("Chest", 1.22f, 0.6f, 0.08f)]
        )
        {
            // The lowest row hangs from the chest, so it stays there when the neck bends down.
            body.Bone = Skeleton[bone];
            // Three tufts per row, with the outer two set back by 0.05 to follow the round throat.
            // For a width of 0.08 they start at x = ±0.08 and end at ±0.104, 0.2 lower.
            foreach (var side in (ReadOnlySpan<float>)[-1, 0, 1])
                body.Post(
                    new Vector3(side * width, y, z - 0.05f * MathF.Abs(side)),
                    new Vector3(side * width * 1.3f, y - 0.2f, z + 0.03f - 0.06f * MathF.Abs(side)),
                    width,
                    0.004f,
                    5
                );
        }
    }

    static void Head(MeshBuilder body)
    {
        body.Bone = Skeleton["Head"];
        body.Color = Coat;
        body.Ball(new Vector3(0, 1.61f, 0.72f), new Vector3(0.145f, 0.15f, 0.2f));
        // The box is pitched forward, so its top is the nose.
        using (body.At(new Vector3(0, 1.575f, 0.86f), new Vector3(106, 0, 0)))
            body.Box(default, new Vector3(0.105f, 0.2f, 0.115f), new Vector2(0.56f, 0.6f));
        body.Color = Palette.Slate;
        body.Box(new Vector3(0, 1.562f, 0.955f), new Vector3(0.048f, 0.036f, 0.024f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Color = Coat * 0.9f;
            body.Post(
                new Vector3(side * 0.06f, 1.66f, 0.66f),
                new Vector3(side * 0.2f, 1.71f, 0.62f),
                0.036f,
                0.004f,
                4
            );
            body.Color = Palette.Slate;
            body.Box(new Vector3(side * 0.062f, 1.625f, 0.775f), new Vector3(0.02f, 0.026f, 0.03f));
        }
        // Bound to its own bone, so the lower jaw can move apart from the skull.
        body.Bone = Skeleton["Jaw"];
        body.Color = Palette.Bone * 0.85f;
        body.Box(new Vector3(0, 1.52f, 0.84f), new Vector3(0.056f, 0.03f, 0.15f));
    }

    static void Antlers(MeshBuilder body)
    {
        body.Bone = Skeleton["Head"];
        body.Color = Palette.Bone;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Mirrors a point given for the positive side, so both antlers come from one set of
            // numbers.
            Vector3 At(float x, float y, float z) => new(side * x, y, z);
            // Five points pair with five radii, so add or remove them together. The tines below
            // start on this beam: x = 0.07 lies between its first two points.
            body.Tube(
                [
                    At(0.035f, 1.67f, 0.7f),
                    At(0.13f, 1.82f, 0.62f),
                    At(0.27f, 1.95f, 0.58f),
                    At(0.32f, 2.1f, 0.64f),
                    At(0.27f, 2.24f, 0.72f),
                ],
                [0.026f, 0.023f, 0.02f, 0.016f, 0.003f],
                5
            );
            body.Post(At(0.07f, 1.73f, 0.67f), At(0.1f, 1.8f, 0.86f), 0.018f, 0.003f, 4);
            body.Post(At(0.2f, 1.89f, 0.6f), At(0.24f, 1.99f, 0.79f), 0.017f, 0.003f, 4);
            body.Post(At(0.31f, 2.04f, 0.61f), At(0.42f, 2.16f, 0.55f), 0.015f, 0.003f, 4);
        }
    }
}
