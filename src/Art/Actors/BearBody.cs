/*
 * Builds the bear's bones and its single coloured mesh once, when the class is initialized. Static
 * initializers run from top to bottom, so the skeleton and both fur colours must stand above the
 * property that calls Build. Build keeps setting the builder's current bone and colour, and the
 * shapes added next take them, from the trunk through the head and tail to the legs and claws.
 * Grizzled then shades the finished shapes and recognises plain fur by its exact colour.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>Brown bear skeleton and mesh: shoulder hump, wide paws.</summary>
static class BearBody
{
    /// <summary>
    /// Leg joints are listed for negative x, yet bones for both sides exist: Claws looks them up by
    /// side.
    /// </summary>
    public static readonly Skeleton Skeleton = AnimalParts.Skeleton(
        back: (new(0, 0.92f, -0.5f), new(0, 0.94f, -0.16f), new(0, 0.96f, 0.2f)),
        head: (new(0, 1, 0.56f), new(0, 0.98f, 0.84f), new(0, 0.88f, 0.94f)),
        tail: (new(0, 1, -0.86f), new(0, 0.92f, -0.92f)),
        hindLeg: (new(-0.21f, 0.78f, -0.54f), new(-0.23f, 0.44f, -0.4f), new(-0.22f, 0.09f, -0.62f)),
        foreLeg: (new(-0.23f, 0.78f, 0.34f), new(-0.25f, 0.44f, 0.17f), new(-0.24f, 0.09f, 0.36f))
    );

    static readonly Color Fur = Color.Lerp(Color.Lerp(Palette.Rust, Palette.Moss, 0.35f), Palette.Slate, 0.22f);
    static readonly Color Muzzle = Color.Lerp(Fur, Palette.Bone, 0.32f);

    public static Mesh Dressed { get; } = Build();

    static Mesh Build()
    {
        var body = new MeshBuilder { Color = Fur };
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.84f,
            (new Vector3(0, 0.86f, -0.96f), 0.14f),
            (new Vector3(0, 0.85f, -0.8f), 0.34f),
            (new Vector3(0, 0.83f, -0.46f), 0.42f),
            (new Vector3(0, 0.79f, -0.08f), 0.43f),
            (new Vector3(0, 0.88f, 0.26f), 0.45f),
            (new Vector3(0, 0.95f, 0.5f), 0.38f),
            (new Vector3(0, 0.97f, 0.74f), 0.28f),
            (new Vector3(0, 0.97f, 0.88f), 0.2f)
        );
        body.Bone = Skeleton["Chest"];
        body.Ball(new Vector3(0, 1.12f, 0.22f), new Vector3(0.56f, 0.52f, 0.98f));
        // At this point the builder holds just the trunk and hump; the head, tail and legs are
        // added afterwards.
        body.Shake(0.012f, 4);
        Head(body);
        body.Bone = Skeleton["Tail"];
        body.Color = Fur;
        body.Ball(new Vector3(0, 0.97f, -0.93f), new Vector3(0.12f, 0.14f, 0.1f), detail: 0);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Set again on both passes, because Claws leaves the builder on the claw colour.
            body.Color = Fur * 0.86f;
            AnimalParts.HindLeg(body, Skeleton, side, 0.22f, 0.125f, 0.1f);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.185f, 0.125f, 0.105f);
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.24f, 0.15f, 0.32f));
            Claws(body, side);
        }
        // Must stay last, so that the shading also reaches the legs and claws.
        body.Paint(Grizzled);
        return AnimalParts.Finish(body, Skeleton, "bear");
    }

    /// <summary>Lightens the hump and neck and darkens the legs.</summary>
    static Color Grizzled(Vector3 at, Vector3 normal, Color color)
    {
        // The exact match leaves out the muzzle and the legs, which use scaled or mixed colours.
        // The blend starts at a height of 1.05 and is full at 1.3: (1.3 - 1.05) * 4 = 1, giving
        // 0.7 of the way to Muzzle.
        if (color == Fur && at.Z is > 0 and < 0.85f && normal.Y > 0)
            color = Color.Lerp(Fur, Muzzle, 0.7f * Math.Clamp((at.Y - 1.05f) * 4, 0, 1));
        // Faces pointing up get 1.02 and those pointing down 0.82. The height factor climbs from
        // 0.75 at the ground to 1 at 0.625, since 0.625 * 1.6 = 1.
        return color * (0.92f + 0.1f * normal.Y) * (0.75f + 0.25f * Math.Clamp(at.Y * 1.6f, 0, 1));
    }

    static void Claws(MeshBuilder body, float side)
    {
        body.Color = Palette.Bone * 0.85f;
        foreach (var (foot, length) in (ReadOnlySpan<(string, float)>)[("Hand", 0.085f), ("Foot", 0.05f)])
        {
            var bone = AnimalParts.Side(side) + foot;
            var at = Skeleton.PositionOf(bone);
            body.Bone = Skeleton[bone];
            // Runs for -1.5, -0.5, 0.5 and 1.5, so four claws sit evenly about the middle of the
            // paw. Tips are spaced 0.054 against 0.048 at the roots, which fans them slightly.
            for (var i = -1.5f; i < 2; i++)
                body.Post(
                    new Vector3(at.X + i * 0.048f, 0.055f, at.Z + 0.17f),
                    new Vector3(at.X + i * 0.054f, 0.008f, at.Z + 0.2f + length),
                    0.018f,
                    0,
                    4
                );
        }
    }

    static void Head(MeshBuilder body)
    {
        body.Bone = Skeleton["Head"];
        body.Color = Fur;
        body.Ball(new Vector3(0, 1, 0.95f), new Vector3(0.42f, 0.37f, 0.38f));
        body.Color = Muzzle;
        // The box is pitched forward, so its top is the nose.
        using (body.At(new Vector3(0, 0.95f, 1.17f), new Vector3(97, 0, 0)))
            body.Box(default, new Vector3(0.2f, 0.24f, 0.17f), new Vector2(0.66f, 0.7f));
        // The nose sits at the muzzle's front end: 1.17 plus half its length of 0.24 is 1.29.
        body.Color = Palette.Slate * 0.7f;
        body.Box(new Vector3(0, 0.97f, 1.29f), new Vector3(0.088f, 0.062f, 0.04f), 0.8f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Color = Fur * 0.85f;
            body.Post(
                new Vector3(side * 0.13f, 1.13f, 0.9f),
                new Vector3(side * 0.185f, 1.235f, 0.89f),
                0.07f,
                0.05f,
                6
            );
            // Brow ridges.
            using (body.At(new Vector3(side * 0.1f, 1.075f, 1.105f), new Vector3(0, side * 14, side * 18)))
                body.Box(default, new Vector3(0.1f, 0.035f, 0.06f), 0.8f);
            body.Color = Palette.Slate * 0.55f;
            body.Box(new Vector3(side * 0.098f, 1.042f, 1.115f), new Vector3(0.036f, 0.034f, 0.03f));
        }
        // From here on shapes follow the jaw, so that it can open without moving the skull.
        body.Bone = Skeleton["Jaw"];
        body.Color = Muzzle * 0.75f;
        body.Box(new Vector3(0, 0.845f, 1.09f), new Vector3(0.12f, 0.075f, 0.27f), new Vector2(1.15f, 1.02f));
        AnimalParts.Teeth(body, Skeleton, new Vector3(0.055f, 0.882f, 1.2f), 0.05f);
    }
}
