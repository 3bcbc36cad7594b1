/*
 * Keys the human attacks as poses at fractions of each clip's length, all built once by static
 * initializers. Punch and Jab start and end in Guard, Slash and Throw in Ready, so each attack
 * returns to the stance it left. Standing places hips and feet, With lays further joints over
 * that, and Reach, where used, comes last and puts a hand at a point instead of giving arm angles.
 * Slash also switches the weapon trails on at 0.3, the key where its wind-up ends, and off at
 * 0.58; move these events along with the keys.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using static Emberhold.Art.Actors.HumanPoses;

namespace Emberhold.Art.Actors;

/// <summary>
/// Human attack clips. Each winds up, strikes late and fast, and holds briefly on impact. A weapon sits in the right
/// palm and points forward when the arm hangs.
/// </summary>
static class HumanAttacks
{
    /// <summary>Boxing guard.</summary>
    public static AnimationClip Guarding { get; } = Breathing("guarding", Guard);

    /// <summary>Straight right punch.</summary>
    public static AnimationClip Punch { get; } =
        new ClipBuilder("punch", 0.6f)
            .Pose(0, Guard)
            .Pose(
                0.25f,
                Standing(new Vector3(0.01f, -0.08f, -0.05f), new Vector3(0, 30, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Chest", 2, 22, 0 },
                            { "Head", -4, -34, 0 },
                            { "RightArm", 26, 0, 22 },
                            { "RightForearm", -118, -20, 0 },
                        }
                    )
            )
            .Pose(
                0.42f,
                Standing(new Vector3(0, -0.08f, 0.1f), new Vector3(8, -14, 0), LeftFront, RightBack with { Pitch = 26 })
                    .With(
                        new KeyPose
                        {
                            { "Spine", 7, -12, 0 },
                            { "Chest", 6, -22, 0 },
                            { "Head", -8, 30, 0 },
                            { "LeftArm", -8, 0, -18 },
                            { "LeftForearm", -112, 34, 0 },
                            { "RightArm", -88, 0, -10 },
                            { "RightForearm", -4, 0, 0 },
                        }
                    )
            )
            .Pose(0.52f, new KeyPose { { "RightArm", -84, 0, -8 }, { "RightForearm", -14, 0, 0 } })
            .Pose(1, Guard)
            .Build();

    /// <summary>Left jab.</summary>
    public static AnimationClip Jab { get; } =
        new ClipBuilder("jab", 0.6f)
            .Pose(0, Guard)
            .Pose(0.25f, Guard.With(new KeyPose { { "Chest", 4, -16, 0 }, { "LeftArm", -16, 0, -20 } }))
            .Pose(
                0.42f,
                Guard
                    .With(Standing(new Vector3(0, -0.08f, 0.08f), new Vector3(7, 26, 0), LeftFront, RightBack))
                    .With(new KeyPose { { "Chest", 6, 16, 0 }, { "Head", -8, -34, 0 } })
                    .Reach(-1, new Vector3(-0.02f, 1.4f, 0.8f), new Vector3(-90, 0, 0))
            )
            .Pose(1, Guard)
            .Build();

    /// <summary>One-handed slash from the upper right, which ends level and straight ahead.</summary>
    public static AnimationClip Slash { get; } =
        new ClipBuilder("slash", 0.72f)
            .Pose(0, Ready)
            .Pose(
                0.3f,
                Standing(new Vector3(0.02f, -0.06f, -0.08f), new Vector3(0, 26, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Spine", -9, 18, 0 },
                            { "Chest", -12, 26, -8 },
                            { "Head", 0, -44, 0 },
                            { "LeftArm", -48, 0, -14 },
                            { "LeftForearm", -50, 20, 0 },
                        }
                    )
                    .Reach(1, new Vector3(0.38f, 1.86f, -0.16f), new Vector3(-118, 0, 0))
            )
            .Pose(
                0.46f,
                Standing(
                        new Vector3(0, -0.12f, 0.16f),
                        new Vector3(12, -12, 0),
                        LeftFront,
                        RightBack with
                        {
                            Pitch = 28,
                        }
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 10, -12, 0 },
                            { "Chest", 10, -20, 5 },
                            { "Head", -12, 28, 0 },
                            { "LeftArm", 20, 0, -24 },
                            { "LeftForearm", -64, 20, 0 },
                        }
                    )
                    .Reach(1, new Vector3(0.12f, 1.12f, 0.66f), new Vector3(8, -6, 0))
            )
            .Pose(
                0.6f,
                Standing(
                        new Vector3(0, -0.12f, 0.14f),
                        new Vector3(12, -16, 0),
                        LeftFront,
                        RightBack with
                        {
                            Pitch = 28,
                        }
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 11, -14, 0 },
                            { "Chest", 12, -26, 6 },
                            { "Head", -12, 32, 0 },
                        }
                    )
                    .Reach(1, new Vector3(-0.06f, 0.95f, 0.58f), new Vector3(34, -34, 0))
            )
            .Pose(1, Ready)
            .Event(0.3f, "WeaponTrailsOn")
            .Event(0.58f, "WeaponTrailsOff", 0.15f)
            .Build();

    /// <summary>Overarm throw.</summary>
    public static AnimationClip Throw { get; } =
        new ClipBuilder("throw", 0.85f)
            .Pose(0, Ready)
            .Pose(
                0.36f,
                Standing(new Vector3(0.03f, -0.08f, -0.1f), new Vector3(-4, 34, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Spine", -8, 14, 0 },
                            { "Chest", -8, 16, -6 },
                            { "Head", 4, -50, 0 },
                            { "LeftArm", -86, 0, -6 },
                            { "LeftForearm", -20, 10, 0 },
                            { "RightArm", -70, 0, 96 },
                            { "RightForearm", -96, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.52f,
                Standing(
                        new Vector3(0, -0.1f, 0.12f),
                        new Vector3(12, -16, 0),
                        LeftFront,
                        RightBack with
                        {
                            Pitch = 34,
                        }
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 12, -14, 0 },
                            { "Chest", 12, -20, 4 },
                            { "Head", -14, 34, 0 },
                            { "LeftArm", 24, 0, -20 },
                            { "LeftForearm", -60, 16, 0 },
                            { "RightArm", -108, 0, 4 },
                            { "RightForearm", -10, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.66f,
                new KeyPose
                {
                    { "RightArm", -46, 0, -34 },
                    { "RightForearm", -28, 0, 0 },
                    { "Chest", 14, -26, 4 },
                }
            )
            .Pose(1, Ready)
            .Build();

    /// <summary>
    /// Lays raised arms over Ready, which supplies the legs, the trunk and the head. It is computed
    /// on each read and not stored, so the clips above can use it in their initializers wherever it
    /// stands in the class. Jab builds on it joint by joint: its wind-up replaces the left arm's
    /// -42 with -16 and keeps the forearm at -104. A change here therefore moves Guarding, both
    /// ends of Punch and Jab, and the joints that Jab leaves alone in between.
    /// </summary>
    static KeyPose Guard =>
        Ready.With(
            new KeyPose
            {
                { "LeftArm", -42, 0, -12 },
                { "LeftForearm", -104, 30, 0 },
                { "RightArm", -20, 0, 16 },
                { "RightForearm", -116, -26, 0 },
            }
        );
}
