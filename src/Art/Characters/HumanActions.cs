/*
 * Makes the clips for a human's hands and for what is done to him, once, when the class is first
 * used. A ClipMaker takes poses at fractions of the clip's length, and for some clips also curves,
 * events or bones that lag. Fuller poses start from Standing, which places hips and legs, and lay
 * the upper body over it; sparse ones list just the bones that they move. Shared poses held in
 * static fields must stand above the clips that read them. AllCharacters pairs a ready clip with a
 * process clip, so such a pair starts from the same pose.
 */
using System.Numerics;
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Characters;

/// <summary>
/// What a human does with his hands, and what is done to him. Every blow gathers, strikes late and fast, and stays a
/// moment where it lands. A tool lies across the right palm and points ahead while the arm hangs.
/// </summary>
static class HumanActions
{
    /// <summary>
    /// The left foot a step ahead, the front half of the staggered stance in Ready and in the
    /// standing poses of the blows. Ready reads it while the class is being set up, so the feet
    /// must stay above Ready, or it would be built from values not yet set. Where a clip needs a
    /// variant it uses with, which copies: Aimed moves the copy to 0.2 ahead and Hit pitches it by
    /// -14, while this one stays at 0.16 for the rest. A change here moves the stance of many clips
    /// at once.
    /// </summary>
    static readonly Foot LeftFront = new(0.16f, Aside: 0.05f, Yaw: 6);
    /// <summary>
    /// The right foot 0.17 behind and turned out further than the left. When a blow lands, the
    /// clips pitch a copy of it, more so the further the hips go ahead: Pick moves them 0.05 and
    /// pitches 12, Chop 0.09 and 18, Punch 0.1 and 26, Throw 0.12 and 34. Keep the two together
    /// when changing a blow, or the rear foot no longer fits the weight that has left it. Gathering
    /// poses use the foot as it is, so it stays in place until the strike.
    /// </summary>
    static readonly Foot RightBack = new(-0.17f, Aside: 0.06f, Yaw: 28);
    /// <summary>
    /// With RightWide, the stance of Bent for work done while standing. The feet are almost level,
    /// 0.05 ahead and 0.03 behind, and further apart than in Ready, with an Aside of 0.09 where
    /// LeftFront has 0.05.
    /// </summary>
    static readonly Foot LeftWide = new(0.05f, Aside: 0.09f, Yaw: 16);
    /// <summary>
    /// Has the same Aside and Yaw as LeftWide, both positive: the values carry no sign for the
    /// side, so equal numbers make an even stance. Do not negate them for the right foot.
    /// </summary>
    static readonly Foot RightWide = new(-0.03f, Aside: 0.09f, Yaw: 16);

    /// <summary>
    /// The pose between blows, from which Waiting breathes. Chop, Pick, Slash, Throw, Roll and Hit
    /// start and end in it, and Die starts in it, so they can follow one another without a jump; a
    /// change here shifts the ends of all of them. The hips sink by 0.05 and turn 12 degrees, and
    /// the upper body turns back: 12 - 4 - 6 + 0 - 4 = -2, so the head still looks almost straight
    /// ahead. Whoever turns the hips must spread the opposite turn over spine, chest and head.
    /// Guard is laid over this pose as well.
    /// </summary>
    static readonly KeyPose Ready = Standing(new Vector3(0, -0.05f, 0), new Vector3(3, 12, 0), LeftFront, RightBack)
        .With(
            new KeyPose
            {
                { "Spine", 5, -4, 0 },
                { "Chest", 5, -6, 0 },
                { "Neck", -3, 0, 0 },
                { "Head", -4, -4, 0 },
                { "LeftArm", -18, 0, -14 },
                { "LeftForearm", -62, 22, 0 },
                { "LeftHand", -8, 0, 0 },
                { "RightArm", -12, 0, 14 },
                { "RightForearm", -58, -14, 0 },
                { "RightHand", -6, 0, 0 },
            }
        );

    /// <summary>Between two blows.</summary>
    public static AnimationClip Waiting { get; } = Breathing("waiting", Ready);

    /// <summary>Fists up.</summary>
    public static AnimationClip Guarding { get; } = Breathing("guarding", Guard);

    /// <summary>With a hatchet into a trunk ahead, from above the right shoulder.</summary>
    public static AnimationClip Chop { get; } =
        new ClipMaker("chop", 1.05f)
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
            .Make();

    /// <summary>With a pickaxe into rock, both hands from overhead.</summary>
    public static AnimationClip Pick { get; } =
        new ClipMaker("pick", 1.25f)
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
            .Make();

    /// <summary>
    /// On one knee: the hips drop by 0.43, and the rear foot, 0.22 behind, is pitched by 42. The
    /// forward tilts add up to 24 + 16 + 16 - 4 - 2 = 50 degrees, so the head looks at the ground
    /// where the hands work. Gather holds this pose at 0 and 0.5 and reaches between them, first
    /// with the left arm at -78 and the right at -44, then the other way round. Its reaching poses
    /// leave out hips and legs, which come from here. Roll passes through it at 0.82 before it
    /// stands up, so the field must precede both clips.
    /// </summary>
    static readonly KeyPose Crouched = Standing(
            new Vector3(0, -0.43f, -0.08f),
            new Vector3(24, 0, 0),
            new Foot(0.2f, Aside: 0.08f, Yaw: 12),
            new Foot(-0.22f, Pitch: 42, Aside: 0.07f, Yaw: 16)
        )
        .With(
            new KeyPose
            {
                { "Spine", 16, 0, 0 },
                { "Chest", 16, 0, 0 },
                { "Neck", -4, 0, 0 },
                { "Head", -2, 0, 0 },
                { "LeftArm", -62, 0, 4 },
                { "LeftForearm", -26, 16, 0 },
                { "LeftHand", -14, 0, 0 },
                { "RightArm", -60, 0, -4 },
                { "RightForearm", -30, -16, 0 },
                { "RightHand", -14, 0, 0 },
            }
        );

    /// <summary>Plants, stones, a bag on the ground: on one knee, hand over hand.</summary>
    public static AnimationClip Gather { get; } =
        new ClipMaker("gather", 1.5f, loops: true)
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
            .Make();

    /// <summary>
    /// Standing and bent over the work: the tilts add up to 12 + 10 + 10 + 4 + 6 = 42 degrees, so
    /// the eyes are on the hands. Use starts here and lets the hands take turns. At 0.3 the left
    /// arm reaches out with its forearm at -30 while the right is drawn in at -60, and at 0.65 they
    /// have changed places. No pose is set at 1, because the clip loops and returns to this one.
    /// AllCharacters uses that clip both as the ready and as the process clip, so its seam must not
    /// show.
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

    /// <summary>Chests, benches, locks: standing, both hands busy before the body.</summary>
    public static AnimationClip Use { get; } =
        new ClipMaker("use", 1.3f, loops: true)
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
            .Make();

    /// <summary>A straight right with the whole body behind it.</summary>
    public static AnimationClip Punch { get; } =
        new ClipMaker("punch", 0.6f)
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
            .Make();

    /// <summary>A one-handed weapon drawn through from the upper right.</summary>
    public static AnimationClip Slash { get; } =
        new ClipMaker("slash", 0.72f)
            .Pose(0, Ready)
            .Pose(
                0.3f,
                Standing(new Vector3(0.02f, -0.06f, -0.05f), new Vector3(0, 26, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Spine", -2, 14, 0 },
                            { "Chest", -3, 20, -6 },
                            { "Head", 0, -44, 0 },
                            { "LeftArm", -48, 0, -14 },
                            { "LeftForearm", -50, 20, 0 },
                            { "RightArm", -84, 0, 74 },
                            { "RightForearm", -88, 0, 0 },
                            { "RightHand", 20, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.46f,
                Standing(new Vector3(0, -0.1f, 0.1f), new Vector3(9, -12, 0), LeftFront, RightBack with { Pitch = 24 })
                    .With(
                        new KeyPose
                        {
                            { "Spine", 9, -12, 0 },
                            { "Chest", 9, -20, 5 },
                            { "Head", -10, 28, 0 },
                            { "LeftArm", 20, 0, -24 },
                            { "LeftForearm", -64, 20, 0 },
                            { "RightArm", -74, 0, -18 },
                            { "RightForearm", -12, 0, 0 },
                            { "RightHand", -24, 0, 0 },
                        }
                    )
            )
            .Pose(
                0.6f,
                new KeyPose
                {
                    { "Chest", 11, -30, 6 },
                    { "RightArm", -44, 0, -42 },
                    { "RightForearm", -34, -20, 0 },
                }
            )
            .Pose(1, Ready)
            .Event(0.3f, "WeaponTrailsOn")
            .Event(0.58f, "WeaponTrailsOff", 0.15f)
            .Make();

    /// <summary>
    /// The hips turn 28 degrees to the side for the weapon, and the rest turns back: 28 - 4 - 6 - 8
    /// - 10 = 0, so the head looks straight ahead. Change one of these and another must make up for
    /// it. Aiming sways slightly around this pose, and Shoot starts and ends in it, so a shot can
    /// begin and finish without a jump. Its recoil uses the same feet, so they do not slide while
    /// the chest goes from 4 to -3. Both clips hold LeftHand0WeightIK at 1; Pick, which starts from
    /// Ready, has to ramp it up from 0 and down again.
    /// </summary>
    static readonly KeyPose Aimed = Standing(
            new Vector3(0, -0.06f, 0),
            new Vector3(2, 28, 0),
            LeftFront with
            {
                Ahead = 0.2f,
            },
            RightBack
        )
        .With(
            new KeyPose
            {
                { "Spine", 4, -4, 0 },
                { "Chest", 4, -6, -2 },
                { "Neck", 0, -8, 0 },
                { "Head", 2, -10, -6 },
                { "LeftArm", -80, 14, 12 },
                { "LeftForearm", -22, 10, 0 },
                { "RightArm", -64, -18, 12 },
                { "RightForearm", -62, -24, 0 },
                { "RightHand", 22, 0, 0 },
            }
        );

    /// <summary>A weapon at the shoulder, the left hand further along it.</summary>
    public static AnimationClip Aiming { get; } =
        new ClipMaker("aiming", 3, loops: true)
            .Pose(0, Aimed)
            .Pose(0.5f, new KeyPose { { "Chest", 3, -6.5f, -2 }, { "LeftArm", -79, 14, 12 } })
            .Curve("LeftHand0WeightIK", (0, 1))
            .Make();

    /// <summary>The blow of the shot goes through the shoulder, and the aim comes back.</summary>
    public static AnimationClip Shoot { get; } =
        new ClipMaker("shoot", 0.42f)
            .Pose(0, Aimed)
            .Pose(
                0.14f,
                Standing(
                        new Vector3(0, -0.065f, -0.035f),
                        new Vector3(-1, 31, 0),
                        LeftFront with
                        {
                            Ahead = 0.2f,
                        },
                        RightBack
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 1, -2, 0 },
                            { "Chest", -3, -1, -3 },
                            { "Head", -1, -13, -7 },
                            { "LeftArm", -87, 14, 12 },
                            { "RightArm", -66, -18, 16 },
                            { "RightForearm", -74, -24, 0 },
                        }
                    )
            )
            .Pose(1, Aimed)
            .Curve("LeftHand0WeightIK", (0, 1))
            .Make();

    /// <summary>From behind the shoulder, out of the whole body.</summary>
    public static AnimationClip Throw { get; } =
        new ClipMaker("throw", 0.85f)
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
            .Make();

    /// <summary>Over the shoulder and up again.</summary>
    public static AnimationClip Roll { get; } =
        new ClipMaker("roll", 0.75f)
            .Pose(0, Ready)
            .Pose(0.2f, Tucked(40, -0.5f))
            .Pose(0.36f, Tucked(130, -0.42f))
            .Pose(0.52f, Tucked(220, -0.65f))
            .Pose(0.68f, Tucked(305, -0.8f))
            .Pose(0.82f, Crouched)
            .Pose(1, Ready)
            .Make();

    /// <summary>Struck from ahead: the body gives way and catches itself.</summary>
    public static AnimationClip Hit { get; } =
        new ClipMaker("hit", 0.5f)
            .Pose(0, Ready)
            .Pose(
                0.2f,
                Standing(
                        new Vector3(0, -0.09f, -0.11f),
                        new Vector3(-9, 22, 0),
                        LeftFront with
                        {
                            Pitch = -14,
                        },
                        RightBack
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", -8, 8, 4 },
                            { "Chest", -10, 12, 5 },
                            { "Neck", 10, 0, 0 },
                            { "Head", 16, -10, 0 },
                            { "LeftArm", -42, 0, -34 },
                            { "LeftForearm", -84, 26, 0 },
                            { "RightArm", 10, 0, 34 },
                            { "RightForearm", -70, -20, 0 },
                        }
                    )
            )
            .Pose(0.5f, new KeyPose { { "Chest", 9, 2, 0 }, { "Head", -8, -6, 0 } })
            .Pose(1, Ready)
            .Lag(0.05f, "Head", "LeftForearm", "RightForearm")
            .Make();

    /// <summary>The knees go first; then the back meets the ground, and the arms after it.</summary>
    public static AnimationClip Die { get; } =
        new ClipMaker("die", 1.5f)
            .Pose(0, Ready)
            .Pose(
                0.16f,
                Standing(new Vector3(0.01f, -0.12f, -0.08f), new Vector3(-10, 16, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Spine", -6, 6, 4 },
                            { "Chest", -8, 8, 6 },
                            { "Head", 18, -6, 8 },
                            { "LeftArm", -40, 0, -40 },
                            { "RightArm", -20, 0, 44 },
                        }
                    )
            )
            .Pose(
                0.42f,
                Standing(
                        new Vector3(0.03f, -0.56f, -0.2f),
                        new Vector3(-24, 12, 0),
                        LeftFront with
                        {
                            Ahead = 0.24f,
                        },
                        RightBack with
                        {
                            Ahead = 0.1f,
                        }
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 14, 4, 4 },
                            { "Chest", 14, 4, 4 },
                            { "Neck", 10, 0, 0 },
                            { "Head", 22, 0, 10 },
                            { "LeftArm", -30, 0, -34 },
                            { "LeftForearm", -40, 20, 0 },
                            { "RightArm", 8, 0, 34 },
                            { "RightForearm", -30, -20, 0 },
                        }
                    )
            )
            .Pose(
                0.6f,
                new KeyPose
                {
                    { "Hips", new Vector3(-80, 10, 0), new Vector3(0.04f, -0.82f, -0.34f) },
                    { "Spine", 4, 0, 0 },
                    { "Chest", 2, 0, 0 },
                    { "Neck", 4, 0, 0 },
                    { "Head", -6, 0, 12 },
                    { "LeftArm", -70, 0, -50 },
                    { "LeftForearm", -30, 20, 0 },
                    { "RightArm", -50, 0, 54 },
                    { "RightForearm", -30, -20, 0 },
                    { "LeftThigh", -52, 0, -10 },
                    { "LeftShin", 72, 0, 0 },
                    { "LeftFoot", 10, 0, 0 },
                    { "RightThigh", -34, 0, 12 },
                    { "RightShin", 50, 0, 0 },
                    { "RightFoot", 12, 0, 0 },
                }
            )
            .Pose(0.67f, new KeyPose { { "Chest", 8, 0, 0 }, { "Head", 8, 0, 12 } })
            .Pose(0.78f, Fallen)
            .Pose(1, Fallen)
            .Make();

    /// <summary>
    /// Fists up: both forearms fold to more than 100 degrees, where Ready has about 60. Whatever is
    /// not listed, such as legs, chest, head and hands, comes from Ready. This is a property that
    /// makes the pose anew on each read, so Guarding and Punch can use it although it stands below
    /// them. As a static field in this place it would still be null when their initializers run.
    /// Punch starts and ends here, and its right forearm opens from -116 to -4 at 0.42 of the clip.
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

    /// <summary>
    /// The body curled into a ball, with the turn and the height of the hips left open, so that
    /// Roll can turn it as one piece. Roll calls it with 40, 130, 220 and 305 degrees and then goes
    /// to Crouched, whose 24 degrees amount to 384, a full turn further. The steps are 90, 90, 85
    /// and 79, all below 180, so the short way from key to key is also the way forward; dropping a
    /// key could make the body turn back. Legs are given as angles, because here no foot stands on
    /// the ground.
    /// </summary>
    static KeyPose Tucked(float turned, float height) =>
        new()
        {
            { "Hips", new Vector3(turned, 0, 0), new Vector3(0, height, 0) },
            { "Spine", 34, 0, 0 },
            { "Chest", 30, 0, 0 },
            { "Neck", 24, 0, 0 },
            { "Head", 26, 0, 0 },
            { "LeftArm", -70, 0, 10 },
            { "LeftForearm", -70, 20, 0 },
            { "RightArm", -70, 0, -10 },
            { "RightForearm", -70, -20, 0 },
            { "LeftThigh", -112, 0, -4 },
            { "LeftShin", 126, 0, 0 },
            { "LeftFoot", 10, 0, 0 },
            { "RightThigh", -106, 0, 4 },
            { "RightShin", 120, 0, 0 },
            { "RightFoot", 10, 0, 0 },
        };

    /// <summary>
    /// Flat on the back: the hips are tilted by -87 degrees and lowered by 0.84. The legs are set
    /// bone by bone, as Standing is for feet on the ground, and the two sides differ on purpose of
    /// the numbers: left shin 44, right shin 5. Die sets this pose at 0.78 and again at 1, so the
    /// body lies still for the last 0.22 * 1.5 = 0.33 of the clip and does not get up. The pose
    /// before, at 0.6, has the same X and Z for the hips, so the body settles without sliding; keep
    /// them equal.
    /// </summary>
    static KeyPose Fallen =>
        new()
        {
            { "Hips", new Vector3(-87, 10, 0), new Vector3(0.04f, -0.84f, -0.34f) },
            { "Spine", -2, 0, 0 },
            { "Chest", -1, 0, 0 },
            { "Neck", 0, 0, 0 },
            { "Head", -4, 0, 24 },
            { "LeftArm", 16, 0, -56 },
            { "LeftForearm", -6, 0, 0 },
            { "RightArm", 16, 0, 66 },
            { "RightForearm", -6, 0, 40 },
            { "LeftThigh", -26, 0, -12 },
            { "LeftShin", 44, 0, 0 },
            { "LeftFoot", 22, 0, -8 },
            { "RightThigh", -2, 0, 12 },
            { "RightShin", 5, 0, 0 },
            { "RightFoot", 26, 0, 18 },
        };

    /// <summary>
    /// A slow loop of 2.4 around the given pose. Halfway, the chest tilts to 2.5 and the head to
    /// -2; as the clip loops, no key is needed at 1. These are full angles, not offsets, and they
    /// fit Ready, whose chest is at 5 and head at -4 with the same turns of -6 and -4. Guard takes
    /// both bones from Ready, so it fits as well. A pose with another chest or head would be pulled
    /// towards these numbers at the middle of each breath, and would need values of its own.
    /// </summary>
    static AnimationClip Breathing(string name, KeyPose pose) =>
        new ClipMaker(name, 2.4f, loops: true)
            .Pose(0, pose)
            .Pose(0.5f, new KeyPose { { "Chest", 2.5f, -6, 0 }, { "Head", -2, -4, 0 } })
            .Make();

    /// <summary>
    /// Puts the hips at an offset from their rest, with angles in degrees, and lets Stance work out
    /// the pose for two given feet. So a clip can move the weight while the feet hold their ground:
    /// in Chop the hips go from 0.07 behind to 0.09 ahead over the same two places. The result is a
    /// base, and callers lay spine, arms and head over it by With. Poses whose feet do not carry
    /// the body, such as Tucked, Fallen and the fall in Die at 0.6, do without it and list thighs,
    /// shins and feet themselves.
    /// </summary>
    static KeyPose Standing(Vector3 hips, Vector3 hipsAngles, Foot left, Foot right) =>
        new Stance(hips, hipsAngles, left, right).ToPose();
}
