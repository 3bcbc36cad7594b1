/*
 * Models the hare from simple solids, each attached to a bone of its skeleton. Build adds trunk,
 * head, tail and legs to one MeshBuilder, whose current bone and color apply to what is added
 * next, then repaints the surface with Belly and finishes the mesh. Dressed is built once by a
 * static initializer that reads Skeleton, Fur and White, so these must stay above it.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>Hare skeleton and mesh, at 1.5 times life size so that it is visible in grass.</summary>
static class HareBody
{
    /// <summary>
    /// Only left legs and a left ear are given, with negative x. The right-hand bones that Build
    /// and the hare's poses look up by name are their counterparts, and "Jaw" also comes from
    /// AnimalParts.
    /// </summary>
    public static readonly Skeleton Skeleton = AnimalParts.Skeleton(
        back: (new(0, 0.27f, -0.13f), new(0, 0.3f, -0.03f), new(0, 0.27f, 0.1f)),
        head: (new(0, 0.29f, 0.18f), new(0, 0.33f, 0.225f), new(0, 0.315f, 0.27f)),
        tail: (new(0, 0.28f, -0.25f), new(0, 0.31f, -0.29f)),
        hindLeg: (new(-0.07f, 0.23f, -0.14f), new(-0.095f, 0.15f, -0.02f), new(-0.085f, 0.035f, -0.15f)),
        foreLeg: (new(-0.05f, 0.22f, 0.13f), new(-0.055f, 0.13f, 0.11f), new(-0.045f, 0.025f, 0.15f)),
        new Bone("LeftEar", "Head", new Vector3(-0.03f, 0.42f, 0.215f))
    );

    /// <summary>
    /// Doubles as a marker: Belly compares against this exact value to find the surfaces that may
    /// turn white.
    /// </summary>
    static readonly Color Fur = Color.Lerp(Color.Lerp(Palette.Rust, Palette.Moss, 0.45f), Palette.Bone, 0.24f);
    static readonly Color White = Palette.Bone;

    public static Mesh Dressed { get; } = Build();

    static Mesh Build()
    {
        var body = new MeshBuilder { Color = Fur };
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.86f,
            (new Vector3(0, 0.23f, -0.26f), 0.045f),
            (new Vector3(0, 0.235f, -0.2f), 0.105f),
            (new Vector3(0, 0.26f, -0.1f), 0.13f),
            (new Vector3(0, 0.26f, 0.01f), 0.12f),
            (new Vector3(0, 0.25f, 0.11f), 0.1f),
            (new Vector3(0, 0.29f, 0.175f), 0.08f),
            (new Vector3(0, 0.34f, 0.22f), 0.06f)
        );
        // Changes the builder's bone and color, so both are set again for the tail.
        Head(body);
        body.Bone = Skeleton["Tail"];
        body.Color = White;
        body.Ball(new Vector3(0, 0.3f, -0.275f), new Vector3(0.085f, 0.1f, 0.08f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The darker shade also keeps the legs from matching Fur in Belly, so their undersides
            // do not turn white.
            body.Color = Fur * 0.92f;
            AnimalParts.HindLeg(body, Skeleton, side, 0.085f, 0.04f, 0.022f);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.04f, 0.022f, 0.018f);
            // The paws are boxes with half their height as center height, 0.02 of 0.04 here and
            // 0.015 of 0.03 below, so both rest on y = 0.
            body.Bone = Skeleton[AnimalParts.Side(side) + "Foot"];
            body.Box(
                new Vector3(side * 0.085f, 0.02f, -0.075f),
                new Vector3(0.045f, 0.04f, 0.2f),
                new Vector2(0.8f, 0.85f)
            );
            body.Bone = Skeleton[AnimalParts.Side(side) + "Hand"];
            body.Box(new Vector3(side * 0.045f, 0.015f, 0.165f), new Vector3(0.036f, 0.03f, 0.065f), 0.8f);
        }
        // Has to follow the last solid, because it recolors what has been added up to then.
        body.Paint(Belly);
        return AnimalParts.Finish(body, Skeleton, "hare");
    }

    /// <summary>
    /// Turns clearly downward faces white where the color is still plain Fur, as on trunk and head.
    /// Everything else is shaded by its slope, from 0.87 facing down to 1.03 facing up.
    /// </summary>
    static Color Belly(Vector3 at, Vector3 normal, Color color) =>
        color == Fur && normal.Y < -0.4f ? White * 0.9f : color * (0.95f + 0.08f * normal.Y);

    static void Head(MeshBuilder body)
    {
        body.Bone = Skeleton["Head"];
        body.Color = Fur;
        body.Ball(new Vector3(0, 0.37f, 0.25f), new Vector3(0.14f, 0.155f, 0.18f));
        using (body.At(new Vector3(0, 0.35f, 0.325f), new Vector3(104, 0, 0)))
            body.Box(default, new Vector3(0.085f, 0.07f, 0.08f), new Vector2(0.62f, 0.66f));
        body.Color = Palette.Slate;
        body.Box(new Vector3(0, 0.358f, 0.36f), new Vector3(0.024f, 0.016f, 0.012f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Color = Color.Lerp(Fur, White, 0.25f);
            // The dark post starts at the same depth as this paler one but ends 0.004 further out
            // and is thinner, so the eye shows in the middle of a light ring.
            body.Post(Eye(side, 0.03f), Eye(side, 0.058f), 0.028f, 0.021f);
            body.Color = Palette.Slate * 0.5f;
            body.Post(Eye(side, 0.03f), Eye(side, 0.062f), 0.019f, 0.013f);
            Ear(body, side);
        }
        // The chin hangs on its own bone, so it moves with the jaw and not just with the head.
        body.Bone = Skeleton["Jaw"];
        body.Color = White;
        body.Box(new Vector3(0, 0.318f, 0.305f), new Vector3(0.05f, 0.026f, 0.066f), 0.9f);
    }

    /// <summary>
    /// A point on the eye's axis. Aside is the distance from the middle of the head, and z grows by
    /// a fifth of it, which turns the eyes slightly forward: 0.03 gives z = 0.278.
    /// </summary>
    static Vector3 Eye(float side, float aside) => new(side * aside, 0.372f, 0.272f + aside * 0.2f);

    /// <summary>A spoon-shaped ear with a black tip.</summary>
    static void Ear(MeshBuilder body, float side)
    {
        body.Bone = Skeleton[AnimalParts.Side(side) + "Ear"];
        // Inside this block coordinates start at the base of the ear and y runs along it. The y
        // and z turns change sign with the side, so the ears mirror each other.
        using (body.At(new Vector3(side * 0.03f, 0.415f, 0.22f), new Vector3(-12, side * 24, side * -12)))
        {
            body.Color = Fur * 0.9f;
            body.Box(new Vector3(0, 0.06f, 0), new Vector3(0.036f, 0.13f, 0.018f), new Vector2(1.6f, 1));
            // Begins at 0.125, where the narrow stem ends; the tip begins at 0.183, just inside
            // the 0.185 where this part stops. A change in one length has to be carried on to the
            // next box.
            body.Box(new Vector3(0, 0.155f, 0), new Vector3(0.058f, 0.06f, 0.018f), new Vector2(0.8f, 0.9f));
            body.Color = Color.Lerp(Palette.DuskLow, Palette.Bone, 0.45f);
            // Centered on the front face of the ear at z = 0.009, so half of its depth stands out
            // and stays visible.
            body.Box(new Vector3(0, 0.085f, 0.009f), new Vector3(0.018f, 0.12f, 0.006f), new Vector2(1.8f, 1));
            body.Color = Palette.Slate;
            body.Box(new Vector3(0, 0.2f, 0), new Vector3(0.046f, 0.034f, 0.016f), new Vector2(0.3f, 0.7f));
        }
    }
}
