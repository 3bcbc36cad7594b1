/*
 * Holds the arm poses used while carrying or hurrying, and the looping clips for emotes and
 * personal routines. A clip starts from a body base, Bobbing for standing or Seated for the
 * ground, then layers face, hands and head on top; where two layers set the same part, the later
 * With wins. Loop evaluates its lambda just at -1 and 1, so motion must differ between those ends:
 * a term such as the absolute value of t would vanish. Dance and Bandage need in-between phases
 * and therefore use AnimalClips.Cycle. Shared fields come first because later initializers read
 * them.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using static Emberhold.Art.Actors.HumanPoses;

namespace Emberhold.Art.Actors;

/// <summary>Human emotes, personal routines and carrying poses.</summary>
static class HumanGestures
{
    /// <summary>
    /// Shared by both feet in Bobbing. It must stay above Upright, whose initializer already calls
    /// Bobbing.
    /// </summary>
    static readonly Foot Apart = new(Aside: 0.05f, Yaw: 14);
    static readonly Vector3 FingersUp = new(-170, 0, 0);
    static readonly Vector3 FingersForward = new(-90, 0, 0);

    /// <summary>
    /// The base for most standing gestures here, built once. Clip initializers run their lambdas at
    /// once, so it has to be set before them.
    /// </summary>
    static readonly KeyPose Upright = Bobbing(0);

    /// <summary>Arms folded against the cold.</summary>
    public static KeyPose Hugging { get; } =
        new KeyPose()
            .Reach(1, new Vector3(-0.06f, 1.3f, 0.19f), new Vector3(-90, -100, 0))
            .Reach(-1, new Vector3(0.06f, 1.2f, 0.2f), new Vector3(-90, 100, 0));

    /// <summary>Both hands around a small bowl before the chest.</summary>
    public static KeyPose Cradling { get; } =
        OpenHands.ReachBoth(new Vector3(0.105f, 1.13f, 0.23f), new Vector3(-80, -24, 0));

    /// <summary>Hands pressed to the belly.</summary>
    public static KeyPose Urgent { get; } =
        new KeyPose().ReachBoth(new Vector3(0.07f, 1.02f, 0.2f), new Vector3(-20, -70, 0));

    /// <summary>A long gun held across the body.</summary>
    public static KeyPose Porting { get; } =
        new KeyPose()
            .Reach(1, new Vector3(0.16f, 1.12f, 0.17f), new Vector3(-14, -48, 0))
            .Reach(-1, new Vector3(-0.1f, 1.17f, 0.36f), new Vector3(-60, 30, 0));

    /// <summary>
    /// The right hand moves between x 0.3 and 0.5 and tilts 20 degrees with it, 0.35 seconds each
    /// way.
    /// </summary>
    public static AnimationClip Wave { get; } =
        Loop(
            "wave",
            0.7f,
            t =>
                Upright
                    .With(HumanFaces.Joyful)
                    .With(OpenHands)
                    .Reach(1, new Vector3(0.4f + 0.1f * t, 1.78f, 0.12f), FingersUp with { Z = t * 20 })
        );

    /// <summary>
    /// Body and hands rise together: at -1 the hips are 0.1 m lower and the hands at 1.64 m, at 1
    /// the legs are nearly straight and the hands at 1.88 m.
    /// </summary>
    public static AnimationClip Cheer { get; } =
        Loop(
            "cheer",
            0.6f,
            t =>
                Bobbing(0.05f - 0.05f * t)
                    .With(HumanFaces.Joyful)
                    .ReachBoth(new Vector3(0.34f, 1.76f + 0.12f * t, 0.08f), FingersUp)
        );

    /// <summary>
    /// The swing value doubles as the breath of Seated, giving one slow breath and one look to each
    /// side in 3 seconds.
    /// </summary>
    public static AnimationClip Sit { get; } =
        Loop("sit", 3, t => Seated(t).ReachBoth(new Vector3(0.2f, 0.5f, 0.33f), new Vector3(-50, -30, 0)));

    /// <summary>On a log behind the character, whose feet stay where it stands.</summary>
    public static AnimationClip SitOnSeat { get; } =
        Loop(
            "sit on seat",
            3,
            t =>
                Standing(
                        new Vector3(0, -0.44f, -0.45f),
                        new Vector3(-4, 0, 0),
                        new Foot(0.02f, Aside: 0.05f, Yaw: 12),
                        new Foot(0.1f, Aside: 0.07f, Yaw: 16)
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 14, 0, 0 },
                            { "Chest", 12 + t * 1.5f, 0, 0 },
                            { "Head", -4, t * 6, 0 },
                        }
                    )
                    .ReachBoth(new Vector3(0.17f, 0.66f, -0.02f), new Vector3(-70, -20, 0))
        );

    public static AnimationClip Dance { get; } =
        AnimalClips.Cycle(
            "dance",
            1.1f,
            8,
            static at =>
            {
                // Runs from 0 to 1 to -1 and back over the cycle; its sign picks the foot and its
                // size how far the step has gone.
                var beat = MathF.Sin(MathF.Tau * at);
                // One of the two is 0 at any phase, so a foot stays planted while the other kicks.
                // At phase 0.25 left is 1 and right is 0.
                var (left, right) = (Math.Max(beat, 0), Math.Max(-beat, 0));
                // The hips shift towards the planted foot and rise from -0.11 to -0.04 m as the
                // other foot reaches its full height of 0.2 m, then sink between kicks.
                return Standing(
                        new Vector3(beat * 0.05f, -0.11f + 0.07f * MathF.Abs(beat), 0),
                        new Vector3(0, beat * 16, 0),
                        new Foot(left * 0.22f, left * 0.2f, Aside: 0.05f),
                        new Foot(right * 0.22f, right * 0.2f, Aside: 0.05f)
                    )
                    .With(new KeyPose { { "Head", -6, 0, beat * 9 } })
                    .With(HumanFaces.Joyful)
                    .ReachBoth(new Vector3(0.25f, 1.05f, 0.03f), new Vector3(0, 0, -60));
            }
        );

    /// <summary>Scans the horizon with a hand over the eyes.</summary>
    public static AnimationClip LookOut { get; } =
        Loop(
            "look out",
            4,
            t =>
                Upright
                    .With(OpenHands)
                    .Reach(1, new Vector3(0.13f, 1.72f, 0.17f), new Vector3(-90, -70, 90))
                    .With(new KeyPose { { "Chest", -3, t * 24, 0 } })
        );

    /// <summary>
    /// Passing 0.4 of the swing keeps the body calm at this fast tempo: the head turns 2.4 degrees
    /// each way instead of 6, and the strumming is left to the right hand.
    /// </summary>
    public static AnimationClip Strum { get; } =
        Loop(
            "strum",
            0.5f,
            t =>
                Seated(t * 0.4f)
                    .Reach(-1, new Vector3(-0.2f, 0.5f, 0.3f), FingersForward)
                    .Reach(1, new Vector3(0.1f + t * 0.06f, 0.55f, 0.22f), new Vector3(-60, -40, 0))
        );

    /// <summary>Beats the chest.</summary>
    public static AnimationClip Taunt { get; } =
        Loop(
            "taunt",
            0.5f,
            t =>
                Bobbing(0.06f)
                    .With(HumanFaces.Determined)
                    .Reach(1, new Vector3(0.12f, 1.3f, 0.26f + 0.09f * t), new Vector3(-90, -80, 0))
                    .Reach(-1, new Vector3(-0.12f, 1.3f, 0.26f - 0.09f * t), new Vector3(-90, 80, 0))
        );

    /// <summary>
    /// Spine and head roll in opposite directions, 9 and -10 degrees, so the body sways while the
    /// head stays almost level. The left hand is held up beside the head.
    /// </summary>
    public static AnimationClip Dazed { get; } =
        Loop(
            "dazed",
            1.4f,
            t =>
                Bobbing(0.1f)
                    .Reach(-1, new Vector3(-0.17f, 1.55f, 0.1f), FingersUp)
                    .With(new KeyPose { { "Spine", 12, 0, t * 9 }, { "Head", 16, t * 14, t * -10 } })
                    .With(HumanFaces.Pained)
        );

    /// <summary>Winds a bandage around the left forearm.</summary>
    public static AnimationClip Bandage { get; } =
        AnimalClips.Cycle(
            "bandage",
            0.7f,
            6,
            static at =>
            {
                // Sine and cosine together trace a closed loop; two end poses alone would give a
                // straight back-and-forth line.
                var (sin, cos) = MathF.SinCos(MathF.Tau * at);
                // The left hand stays fixed while the right circles in the vertical plane around
                // height 1.2 and depth 0.27. At phase 0 it is farthest out, at 0.35; a quarter
                // later it is at the top, at 1.3.
                return Upright
                    .With(new KeyPose { { "Head", 24, 0, 0 } })
                    .Reach(-1, new Vector3(0.02f, 1.18f, 0.33f), new Vector3(-90, 70, 0))
                    .Reach(1, new Vector3(-0.02f, 1.2f + sin * 0.1f, 0.27f + cos * 0.08f), new Vector3(-90, -70, 0));
            }
        );

    /// <summary>
    /// The hands rub along different axes from the same swing: the right moves up and forward at
    /// head height while the left slides across the chest from x -0.1 to 0.06.
    /// </summary>
    public static AnimationClip Wash { get; } =
        Loop(
            "wash",
            0.6f,
            t =>
                Upright
                    .With(OpenHands)
                    .Reach(1, new Vector3(0.13f, 1.72f + t * 0.03f, t * 0.05f), FingersUp)
                    .Reach(-1, new Vector3(-0.02f + t * 0.08f, 1.25f, 0.19f), new Vector3(-90, 90, 0))
        );

    /// <summary>
    /// Reuses the Urgent arms, so Urgent must stay above this property. The head turns 22 degrees
    /// to each side.
    /// </summary>
    public static AnimationClip Relieve { get; } =
        Loop(
            "relieve",
            3,
            t => Upright.With(Urgent).With(new KeyPose { { "Spine", -5, 0, 0 }, { "Head", -8, t * 22, 0 } })
        );

    /// <summary>
    /// The hands stay 0.54 m apart and still, while the lowered head turns 14 degrees each way as
    /// if following lines.
    /// </summary>
    public static AnimationClip ReadPlan { get; } =
        Loop(
            "read plan",
            4,
            t =>
                Upright
                    .ReachBoth(new Vector3(0.27f, 1.18f, 0.27f), FingersForward)
                    .With(new KeyPose { { "Head", 16, t * 14, 0 } })
        );

    /// <summary>
    /// Lowers the hips over fixed feet, so a changing drop reads as bending knees. The built-in
    /// 0.025 m keeps the legs slightly bent even at drop 0; the arms hang loosely unless a caller
    /// poses them afterwards.
    /// </summary>
    static KeyPose Bobbing(float drop) =>
        Standing(new Vector3(0, -0.025f - drop, 0), default, Apart, Apart)
            .With(
                new KeyPose
                {
                    { "LeftArm", 4, 0, -9 },
                    { "LeftForearm", -20, 10, 0 },
                    { "RightArm", 4, 0, 9 },
                    { "RightForearm", -20, -10, 0 },
                }
            );

    /// <summary>
    /// Sitting on the ground with the legs out in front. Standing supplies the base pose, and the
    /// leg angles in the second pose then replace those it gave, so moving its feet alone does not
    /// change the thighs, shins or feet. Breath is expected between -1 and 1 and moves the chest by
    /// 1.5 degrees and the head by 6.
    /// </summary>
    static KeyPose Seated(float breath) =>
        Standing(
                new Vector3(0, -0.8f, -0.1f),
                new Vector3(-14, 0, 0),
                new Foot(0.45f, Aside: 0.06f, Yaw: 14),
                new Foot(0.5f, Aside: 0.08f, Yaw: 18)
            )
            .With(
                new KeyPose
                {
                    { "Spine", 16, 0, 0 },
                    { "Chest", 12 + breath * 1.5f, 0, 0 },
                    { "Head", -2, breath * 6, 0 },
                    { "LeftThigh", -98, -16, 0 },
                    { "LeftShin", 52, 0, 0 },
                    { "LeftFoot", 45, 0, 0 },
                    { "RightThigh", -98, 16, 0 },
                    { "RightShin", 52, 0, 0 },
                    { "RightFoot", 45, 0, 0 },
                }
            );

    /// <summary>A loop that swings between <c>pose(-1)</c> and <c>pose(1)</c>.</summary>
    static AnimationClip Loop(string name, float seconds, Func<float, KeyPose> pose) =>
        new ClipBuilder(name, seconds, loops: true).Pose(0, pose(-1)).Pose(0.5f, pose(1)).Build();
}
