/*
 * Builds the bear's skeleton and the one skinned mesh that fits it, both made once and shared.
 * Build adds trunk, head, tail, legs, feet and claws to a single MeshBuilder, then shades the
 * whole and finishes it. The builder keeps its current Bone and Color until they are set again, so
 * each part must set what it needs, and the order of the steps matters. Parts find their bones by
 * name, so renaming a bone means changing the code that asks for it.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Characters;

/// <summary>A brown bear: a hump over the shoulders, a broad low head, paws as wide as a man's chest.</summary>
static class BearBody
{
    /// <summary>
    /// Positions are measured from the ground in the space of the body, not from the parent: the
    /// left thigh is at height 0.78 and its shin at 0.4. Z points ahead, and left is negative X. A
    /// parent is listed before its children.
    /// </summary>
    public static readonly Skeleton Skeleton = new(
        new Bone("Hips", null, new Vector3(0, 0.95f, -0.55f)),
        new Bone("Spine", "Hips", new Vector3(0, 0.95f, -0.15f)),
        new Bone("Chest", "Spine", new Vector3(0, 0.95f, 0.28f)),
        new Bone("Neck", "Chest", new Vector3(0, 0.98f, 0.6f)),
        new Bone("Head", "Neck", new Vector3(0, 0.96f, 0.88f)),
        new Bone("Jaw", "Head", new Vector3(0, 0.88f, 0.98f)),
        new Bone("Tail", "Hips", new Vector3(0, 1.02f, -0.86f)),
        new Bone("TailTip", "Tail", new Vector3(0, 0.95f, -0.92f)),
        new Bone("LeftThigh", "Hips", new Vector3(-0.2f, 0.78f, -0.55f)),
        new Bone("LeftShin", "LeftThigh", new Vector3(-0.21f, 0.4f, -0.68f)),
        new Bone("LeftFoot", "LeftShin", new Vector3(-0.21f, 0.09f, -0.6f)),
        new Bone("RightThigh", "Hips", new Vector3(0.2f, 0.78f, -0.55f)),
        new Bone("RightShin", "RightThigh", new Vector3(0.21f, 0.4f, -0.68f)),
        new Bone("RightFoot", "RightShin", new Vector3(0.21f, 0.09f, -0.6f)),
        new Bone("LeftArm", "Chest", new Vector3(-0.22f, 0.78f, 0.34f)),
        new Bone("LeftForearm", "LeftArm", new Vector3(-0.23f, 0.42f, 0.47f)),
        new Bone("LeftHand", "LeftForearm", new Vector3(-0.23f, 0.09f, 0.36f)),
        new Bone("RightArm", "Chest", new Vector3(0.22f, 0.78f, 0.34f)),
        new Bone("RightForearm", "RightArm", new Vector3(0.23f, 0.42f, 0.47f)),
        new Bone("RightHand", "RightForearm", new Vector3(0.23f, 0.09f, 0.36f))
    );

    static readonly Color Fur = Color.FromHex("#5E4330");
    static readonly Color Muzzle = Color.FromHex("#A88460");

    /// <summary>
    /// Must stay below Skeleton, Fur and Muzzle, which Build reads; static initializers run from
    /// top to bottom.
    /// </summary>
    public static Mesh Dressed { get; } = Build();

    static Mesh Build()
    {
        var body = new MeshBuilder { Color = Fur };
        // Each pair is a centre and a radius, from rump to neck. The hump comes from the centre
        // that rises to 1.02 at Z 0.4: centre plus radius makes 1.39 there, against 1.3 just
        // behind it.
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.92f,
            (new Vector3(0, 0.9f, -0.88f), 0.1f),
            (new Vector3(0, 0.92f, -0.68f), 0.31f),
            (new Vector3(0, 0.88f, -0.25f), 0.37f),
            (new Vector3(0, 0.92f, 0.12f), 0.38f),
            (new Vector3(0, 1.02f, 0.4f), 0.37f),
            (new Vector3(0, 1f, 0.64f), 0.28f),
            (new Vector3(0, 0.97f, 0.84f), 0.2f)
        );
        Head(body);
        // Head leaves the builder on the jaw bone in the muzzle's colour, so the tail sets both
        // anew.
        body.Bone = Skeleton["Tail"];
        body.Color = Fur * 0.85f;
        body.Ball(new Vector3(0, 0.98f, -0.9f), new Vector3(0.12f, 0.14f, 0.12f), detail: 0);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Set on each pass, because feet and claws of the first side have changed the colour.
            body.Color = Fur;
            AnimalParts.HindLeg(body, Skeleton, side, 0.2f, 0.12f, 0.1f);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.19f, 0.125f, 0.105f);
            body.Color = Fur * 0.7f;
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.23f, 0.11f, 0.3f));
            Claws(body, side);
        }
        // Comes after all the parts, so that the shading runs over head, legs and claws as well.
        body.Paint(AnimalParts.Countershade(Fur * 0.6f));
        return AnimalParts.Finish(body, Skeleton, "bear");
    }

    static void Head(MeshBuilder body)
    {
        body.Bone = Skeleton["Head"];
        body.Color = Fur;
        body.Ball(new Vector3(0, 0.99f, 0.94f), new Vector3(0.39f, 0.34f, 0.34f));
        body.Color = Muzzle;
        // Turned 94 degrees about X, the box points its narrowed upper end ahead and slightly
        // down. Its length of 0.2 ends near Z 1.23, where the nose sits. The placement ends with
        // this one box.
        using (body.At(new Vector3(0, 0.935f, 1.13f), new Vector3(94, 0, 0)))
            body.Box(default, new Vector3(0.19f, 0.2f, 0.15f), new Vector2(0.72f, 0.75f));
        body.Color = Palette.Slate * 0.8f;
        body.Box(new Vector3(0, 0.965f, 1.232f), new Vector3(0.075f, 0.05f, 0.025f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            body.Box(new Vector3(side * 0.088f, 1.035f, 1.085f), new Vector3(0.03f, 0.03f, 0.025f));
            body.Color = Fur * 0.85f;
            body.Ball(new Vector3(side * 0.15f, 1.15f, 0.9f), new Vector3(0.12f, 0.12f, 0.06f), detail: 0);
            // Goes back to the dark colour for the next eye; otherwise the second eye would be as
            // brown as the ear before it.
            body.Color = Palette.Slate * 0.8f;
        }
        // The lower jaw hangs on its own bone, so it can open apart from the head.
        body.Bone = Skeleton["Jaw"];
        body.Color = Muzzle * 0.8f;
        body.Box(new Vector3(0, 0.855f, 1.1f), new Vector3(0.12f, 0.04f, 0.2f));
    }

    static void Claws(MeshBuilder body, float side)
    {
        body.Color = Palette.Bone * 0.85f;
        foreach (var name in (ReadOnlySpan<string>)["Foot", "Hand"])
        {
            var bone = (side < 0 ? "Left" : "Right") + name;
            // Drops the position of the bone to height 0.035 and moves it 0.18 ahead, to the front
            // of the paw. For the left hand that is (-0.23, 0.035, 0.54).
            var paw = Skeleton.PositionOf(bone) with { Y = 0.035f } + new Vector3(0, 0, 0.18f);
            body.Bone = Skeleton[bone];
            // Three claws, 0.065 apart, run from height 0.055 down to 0.005 and from a radius of
            // 0.018 to a point, so they end just above the ground.
            for (var i = -1; i <= 1; i++)
                body.Post(
                    paw + new Vector3(i * 0.065f, 0.02f, 0),
                    paw + new Vector3(i * 0.07f, -0.03f, 0.075f),
                    0.018f,
                    0,
                    4
                );
        }
    }
}
