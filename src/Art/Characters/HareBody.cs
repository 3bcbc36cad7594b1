/*
 * Builds the hare's skeleton and its skinned mesh, once each, for the templates to share. Build
 * lays trunk and legs in summer fur, blends that fur to white from below, then adds head and tail
 * and shades the whole. The blend picks its targets by their exact colour, so what is added before
 * it, and in which colour, decides what turns white. As the builder keeps the last Bone and Color,
 * each part sets its own.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Characters;

/// <summary>A mountain hare, half in its winter coat: all hind legs and ears.</summary>
static class HareBody
{
    /// <summary>
    /// Positions are in the space of the body with the ground at 0, not relative to the parent; the
    /// feet and hands lie at 0.02. Left bones mirror the right ones in X, so a change to one side
    /// needs the same on the other.
    /// </summary>
    public static readonly Skeleton Skeleton = new(
        new Bone("Hips", null, new Vector3(0, 0.158f, -0.12f)),
        new Bone("Spine", "Hips", new Vector3(0, 0.168f, -0.04f)),
        new Bone("Chest", "Spine", new Vector3(0, 0.148f, 0.06f)),
        new Bone("Neck", "Chest", new Vector3(0, 0.178f, 0.13f)),
        new Bone("Head", "Neck", new Vector3(0, 0.228f, 0.17f)),
        new Bone("Jaw", "Head", new Vector3(0, 0.213f, 0.2f)),
        new Bone("Tail", "Hips", new Vector3(0, 0.178f, -0.22f)),
        new Bone("TailTip", "Tail", new Vector3(0, 0.198f, -0.25f)),
        new Bone("LeftThigh", "Hips", new Vector3(-0.055f, 0.128f, -0.1f)),
        new Bone("LeftShin", "LeftThigh", new Vector3(-0.06f, 0.068f, -0.16f)),
        new Bone("LeftFoot", "LeftShin", new Vector3(-0.06f, 0.02f, -0.1f)),
        new Bone("RightThigh", "Hips", new Vector3(0.055f, 0.128f, -0.1f)),
        new Bone("RightShin", "RightThigh", new Vector3(0.06f, 0.068f, -0.16f)),
        new Bone("RightFoot", "RightShin", new Vector3(0.06f, 0.02f, -0.1f)),
        new Bone("LeftArm", "Chest", new Vector3(-0.035f, 0.118f, 0.08f)),
        new Bone("LeftForearm", "LeftArm", new Vector3(-0.035f, 0.068f, 0.105f)),
        new Bone("LeftHand", "LeftForearm", new Vector3(-0.035f, 0.02f, 0.09f)),
        new Bone("RightArm", "Chest", new Vector3(0.035f, 0.118f, 0.08f)),
        new Bone("RightForearm", "RightArm", new Vector3(0.035f, 0.068f, 0.105f)),
        new Bone("RightHand", "RightForearm", new Vector3(0.035f, 0.02f, 0.09f))
    );

    static readonly Color Summer = Color.FromHex("#8C7359");
    static readonly Color Winter = Palette.Bone * 0.95f;

    /// <summary>
    /// Must follow Skeleton, Summer and Winter, since Build reads all three while the class is
    /// being set up.
    /// </summary>
    public static Mesh Dressed { get; } = Build();

    static Mesh Build()
    {
        var body = new MeshBuilder { Color = Summer };
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.88f,
            (new Vector3(0, 0.138f, -0.225f), 0.03f),
            (new Vector3(0, 0.143f, -0.16f), 0.088f),
            (new Vector3(0, 0.148f, -0.06f), 0.095f),
            (new Vector3(0, 0.138f, 0.05f), 0.07f),
            (new Vector3(0, 0.178f, 0.13f), 0.048f),
            (new Vector3(0, 0.218f, 0.17f), 0.04f)
        );
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Plain Summer, without a factor, because the blend below compares colours for
            // equality. It gives Winter at height 0.075 and Summer at 0.075 + 1 / 12, about 0.158;
            // halfway, near 0.117, the two mix evenly.
            body.Color = Summer;
            AnimalParts.HindLeg(body, Skeleton, side, 0.055f, 0.02f, 0.016f);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.026f, 0.016f, 0.013f);
            // Already white, so the blend passes the feet over.
            body.Color = Winter;
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.036f, 0.025f, 0.085f));
        }
        // It turns white from below.
        body.Paint((at, _, color) => color == Summer ? Color.Lerp(Winter, Summer, (at.Y - 0.075f) * 12) : color);
        // Added after the blend, so the brown of the head and ears is not touched by it.
        Head(body);
        body.Bone = Skeleton["Tail"];
        body.Color = Winter * 1.05f;
        body.Ball(new Vector3(0, 0.193f, -0.235f), new Vector3(0.065f), detail: 0);
        // Runs last, so that it shades head and tail too.
        body.Paint(AnimalParts.Countershade(Winter));
        return AnimalParts.Finish(body, Skeleton, "hare");
    }

    static void Head(MeshBuilder body)
    {
        body.Bone = Skeleton["Head"];
        body.Color = Summer;
        body.Ball(new Vector3(0, 0.238f, 0.19f), new Vector3(0.085f, 0.088f, 0.12f));
        body.Color = Winter;
        body.Box(new Vector3(0, 0.22f, 0.243f), new Vector3(0.042f, 0.036f, 0.03f), 0.8f);
        body.Color = Palette.Rust * 0.8f;
        body.Box(new Vector3(0, 0.232f, 0.26f), new Vector3(0.014f, 0.01f, 0.008f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The eye is placed before the frame of the ear is opened, and so in the space of the
            // body.
            body.Color = Palette.Slate * 0.7f;
            body.Box(new Vector3(side * 0.037f, 0.25f, 0.208f), new Vector3(0.012f, 0.017f, 0.017f));
            // Tilts the ear back and leans it to its own side. The frame lasts to the end of this
            // pass, so both ear boxes stand in it and the other ear starts without it.
            using var _ = body.At(new Vector3(side * 0.022f, 0.273f, 0.165f), new Vector3(-24, 0, side * -10));
            body.Color = Summer;
            // Reaches from 0 to 0.092 above the root of the ear and widens by 1.25 towards the
            // top.
            body.Box(new Vector3(0, 0.046f, 0), new Vector3(0.026f, 0.092f, 0.013f), new Vector2(1.25f, 1));
            body.Color = Palette.Slate;
            // Starts at 0.104 - 0.013 = 0.091, just inside the ear below. Its width of 0.0325 is
            // 0.026 * 1.25, so the dark tip continues the widened edge before it narrows.
            body.Box(new Vector3(0, 0.104f, 0), new Vector3(0.0325f, 0.026f, 0.013f), new Vector2(0.3f, 0.6f));
        }
        // Outside the loop, where no ear frame is open.
        body.Bone = Skeleton["Jaw"];
        body.Color = Winter * 0.9f;
        body.Box(new Vector3(0, 0.202f, 0.222f), new Vector3(0.03f, 0.012f, 0.045f));
    }
}
