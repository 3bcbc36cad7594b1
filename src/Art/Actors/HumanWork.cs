/*
 * Builds clips for waiting, chopping, mining, gathering and using things, as key poses at
 * fractions of each clip's length. Chop and Pick begin and end on Ready, so they join the waiting
 * clip without a jump; after the blow, short keys that name a few bones make the tool jolt and
 * settle. Pick raises its left-hand IK weight to 1 by 15% and drops it after 85%, because Ready at
 * both ends has the left hand off the handle. Gather and Use loop between mirrored reaches, and
 * Lag delays the head, and in some clips a hand or forearm.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using static Emberhold.Art.Actors.HumanPoses;

namespace Emberhold.Art.Actors;

/// <summary>Human gathering and interaction clips. Tools are held like weapons.</summary>
static class HumanWork
{
    /// <summary>Idle between swings.</summary>
    public static AnimationClip Waiting { get; } = Breathing("waiting", Ready);

    /// <summary>Hatchet swing from above the right shoulder.</summary>
    public static AnimationClip Chop { get; } =
        new ClipBuilder("chop", 1.05f)
            .Pose(0, Ready)
            .Pose(
                0.34f,
                Standing(new Vector3(0.03f, -0.04f, -0.07f), new Vector3(-3, 24, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Spine", -4, 14, -3 },
                            { "Chest", -6, 18, -4 },
                            { "Neck", 2, -20, 0 },
                            { "Head", 3, -26, 0 },
                            { "LeftArm", -52, 0, -10 },
                            { "LeftForearm", -58, 30, 0 },
                            { "RightArm", -118, 0, 42 },
                            { "RightForearm", -104, 0, 0 },
                            { "RightHand", 16, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.47f,
                Standing(
                        new Vector3(-0.02f, -0.1f, 0.09f),
                        new Vector3(10, -6, 0),
                        LeftFront,
                        RightBack with
                        {
                            Pitch = 18,
                        }
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 11, -13, 3 },
                            { "Chest", 12, -18, 4 },
                            { "Neck", -8, 12, 0 },
                            { "Head", -10, 14, 0 },
                            { "LeftArm", 14, 0, -20 },
                            { "LeftForearm", -70, 20, 0 },
                            { "RightArm", -72, 0, -8 },
                            { "RightForearm", -14, 0, 0 },
                            { "RightHand", -20, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.53f,
                new KeyPose
                {
                    { "Chest", 9, -15, 3 },
                    { "RightArm", -76, 0, -6 },
                    { "RightForearm", -24, 0, 0 },
                }
            )
            .Pose(
                0.64f,
                new KeyPose
                {
                    { "Chest", 10, -16, 3 },
                    { "RightArm", -71, 0, -6 },
                    { "RightForearm", -20, 0, 0 },
                }
            )
            .Pose(1, Ready)
            .Lag(0.015f, "Head", "LeftForearm")
            .Build();

    /// <summary>Two-handed overhead pickaxe swing.</summary>
    public static AnimationClip Pick { get; } =
        new ClipBuilder("pick", 1.25f)
            .Pose(0, Ready)
            .Pose(
                0.4f,
                Standing(new Vector3(0, -0.02f, -0.06f), new Vector3(-6, 4, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Spine", -9, 0, 0 },
                            { "Chest", -11, 0, 0 },
                            { "Neck", 4, 0, 0 },
                            { "Head", 8, 0, 0 },
                            { "LeftArm", -152, 0, 12 },
                            { "LeftForearm", -64, 14, 0 },
                            { "RightArm", -156, 0, -8 },
                            { "RightForearm", -70, -14, 0 },
                            { "RightHand", 22, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.54f,
                Standing(new Vector3(0, -0.17f, 0.05f), new Vector3(20, 0, 0), LeftFront, RightBack with { Pitch = 12 })
                    .With(
                        new KeyPose
                        {
                            { "Spine", 18, 0, 0 },
                            { "Chest", 18, 0, 0 },
                            { "Neck", -14, 0, 0 },
                            { "Head", -16, 0, 0 },
                            { "LeftArm", -66, 0, 16 },
                            { "LeftForearm", -22, 10, 0 },
                            { "RightArm", -64, 0, -14 },
                            { "RightForearm", -16, -8, 0 },
                            { "RightHand", -16, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.6f,
                new KeyPose
                {
                    { "Chest", 14, 0, 0 },
                    { "RightForearm", -28, -8, 0 },
                    { "LeftForearm", -32, 10, 0 },
                }
            )
            .Pose(
                0.7f,
                new KeyPose
                {
                    { "Chest", 16, 0, 0 },
                    { "RightForearm", -22, -8, 0 },
                    { "LeftForearm", -27, 10, 0 },
                }
            )
            .Pose(1, Ready)
            .Curve("LeftHand0WeightIK", (0, 0), (0.15f, 1), (0.85f, 1), (1, 0))
            .Lag(0.012f, "Head")
            .Build();

    /// <summary>Kneels and picks things up with alternating hands.</summary>
    public static AnimationClip Gather { get; } =
        new ClipBuilder("gather", 1.5f, loops: true)
            .Pose(0, Crouched)
            .Pose(
                0.25f,
                new KeyPose
                {
                    { "Spine", 19, -5, 3 },
                    { "Chest", 18, -8, 2 },
                    { "LeftArm", -78, 0, 8 },
                    { "LeftForearm", -10, 10, 0 },
                    { "RightArm", -44, 0, -2 },
                    { "RightForearm", -72, -26, 0 },
                }
            )
            .Pose(0.5f, Crouched)
            .Pose(
                0.75f,
                new KeyPose
                {
                    { "Spine", 19, 5, -3 },
                    { "Chest", 18, 8, -2 },
                    { "LeftArm", -44, 0, 2 },
                    { "LeftForearm", -72, 26, 0 },
                    { "RightArm", -78, 0, -8 },
                    { "RightForearm", -10, -10, 0 },
                }
            )
            .Lag(0.05f, "Head", "LeftHand", "RightHand")
            .Build();

    /// <summary>
    /// Feet for work done standing in place: 0.05 ahead and 0.03 behind leave a stride of just
    /// 0.08, against 0.33 between LeftFront and RightBack, and the larger Aside sets them further
    /// apart. Both must be declared above Bent, since static initialisers run in textual order and
    /// Bent would otherwise be built from unset feet.
    /// </summary>
    static readonly Foot LeftWide = new(0.05f, Aside: 0.09f, Yaw: 16);
    /// <summary>
    /// Shares Aside and Yaw with the left foot, though neither is negated here, so both values
    /// count outward from the body on either side. Change them in pairs to keep the stance even;
    /// only the Ahead values differ, which stops the legs from looking like exact mirror images.
    /// </summary>
    static readonly Foot RightWide = new(-0.03f, Aside: 0.09f, Yaw: 16);

    /// <summary>
    /// The first key of Use, which loops back to it, so it must be initialised above that clip. It
    /// is a full pose, while the two later keys of Use name only the chest and arms; hips, legs,
    /// spine and neck therefore have no other key and hold still while the hands work. Hips, spine
    /// and chest lean 12, 10 and 10 degrees, 32 in all, and neck and head add 10 more, so the face
    /// looks down at the hands. The arms differ by a few degrees, as if one hand is already ahead.
    /// A bone that should move in Use needs its rest angles here as well.
    /// </summary>
    static readonly KeyPose Bent = Standing(new Vector3(0, -0.07f, -0.04f), new Vector3(12, 0, 0), LeftWide, RightWide)
        .With(
            new KeyPose
            {
                { "Spine", 10, 0, 0 },
                { "Chest", 10, 0, 0 },
                { "Neck", 4, 0, 0 },
                { "Head", 6, 0, 0 },
                { "LeftArm", -46, 0, -2 },
                { "LeftForearm", -44, 20, 0 },
                { "RightArm", -50, 0, 2 },
                { "RightForearm", -38, -20, 0 },
            }
        );

    /// <summary>Works at a chest, bench or lock with both hands.</summary>
    public static AnimationClip Use { get; } =
        new ClipBuilder("use", 1.3f, loops: true)
            .Pose(0, Bent)
            .Pose(
                0.3f,
                new KeyPose
                {
                    { "Chest", 11, -6, 0 },
                    { "LeftArm", -54, 0, 4 },
                    { "LeftForearm", -30, 22, 0 },
                    { "RightArm", -42, 0, 4 },
                    { "RightForearm", -60, -26, 0 },
                }
            )
            .Pose(
                0.65f,
                new KeyPose
                {
                    { "Chest", 11, 6, 0 },
                    { "LeftArm", -42, 0, -6 },
                    { "LeftForearm", -58, 26, 0 },
                    { "RightArm", -58, 0, -4 },
                    { "RightForearm", -24, -18, 0 },
                }
            )
            .Lag(0.06f, "Head", "LeftHand", "RightHand")
            .Build();
}
