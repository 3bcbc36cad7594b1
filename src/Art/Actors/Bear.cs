/*
 * Defines the bear's movements and joins them with its mesh into the Figure from which its
 * templates are built. Standard clips come from an AnimalClips set up with the bear's measures;
 * the swipe is posed by hand with Leaning, which shapes the trunk, and Stand, which then plants
 * the feet. Its two reared poses plant just the hind legs, leaving the fore legs to their given
 * angles. Static members are initialized from top to bottom, so Clips has to precede the clips,
 * and the clips Figure.
 */
using System.Numerics;
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>Bear animation clips.</summary>
static class Bear
{
    /// <summary>
    /// Feeds both the walk's stride and WalkFraction below, which comes to 0.9 / 4.6, about 0.2, so
    /// the two stay in step.
    /// </summary>
    public const float WalkSpeed = 0.9f;
    public const float RunSpeed = 4.6f;

    /// <summary>
    /// The girth of 0.39 is the height at which the hips come to rest in Die.
    /// </summary>
    static readonly AnimalClips Clips = new(BearBody.Skeleton, headUp: 12, tailUp: 0, girth: 0.39f);

    public static AnimationClip Idle { get; } = Clips.Idle();

    /// <summary>
    /// Feet are down for 62% of the cycle, so two or three carry the bear at any time.
    /// </summary>
    public static AnimationClip Walk { get; } = Clips.Walk(new AnimalGait(1.2f, WalkSpeed, 0.62f, 0.1f, 6, Hang: 24));

    /// <summary>
    /// Feet are down for only 0.156 s. With the gallop's phases, no foot touches the ground from
    /// 0.36 to 0.48 and from 0.86 to the end of the cycle.
    /// </summary>
    public static AnimationClip Run { get; } = Clips.Run(new AnimalGait(0.6f, RunSpeed, 0.26f, 0.16f, 8, Hang: 36));

    /// <summary>Rears up and strikes down with the right paw.</summary>
    public static AnimationClip Swipe { get; } =
        new ClipBuilder("swipe", 1.15f)
            .Pose(0, Clips.Stand(Leaning(0, 0.02f, 0, 12, -8, 0)))
            .Pose(0.13f, Clips.Stand(Leaning(5, 0.12f, -0.08f, 22, -6, 0)))
            .Pose(
                0.36f,
                Clips.Stand(
                    Leaning(-58, -0.04f, -0.12f, 34, 20, 30)
                        .With(
                            new KeyPose
                            {
                                { "Chest", -4, 16, 0 },
                                { "LeftArm", 10, 0, -12 },
                                { "LeftForearm", -34, 0, 0 },
                                { "LeftHand", 40, 0, 0 },
                                { "RightArm", -78, 0, 46 },
                                { "RightForearm", -30, 0, 0 },
                                { "RightHand", -10, 0, 0 },
                            }
                        ),
                    legs: 2
                )
            )
            .Pose(
                0.5f,
                Clips.Stand(
                    Leaning(-34, 0.02f, 0.12f, 20, 14, 34)
                        .With(
                            new KeyPose
                            {
                                { "Chest", 6, -24, 6 },
                                { "LeftArm", 30, 0, -16 },
                                { "LeftForearm", -30, 0, 0 },
                                { "LeftHand", 30, 0, 0 },
                                { "RightArm", -30, 0, -24 },
                                { "RightForearm", -14, 0, 0 },
                                { "RightHand", 34, 0, 0 },
                            }
                        ),
                    legs: 2
                )
            )
            .Pose(0.66f, Clips.Stand(Leaning(6, 0.14f, 0.05f, 4, -6, 10)))
            .Pose(1, Clips.Stand(Leaning(0, 0.02f, 0, 12, -8, 0)))
            .Event(0.62f, "PlaySoundStep", 2)
            .Build();

    public static AnimationClip Hit { get; } = Clips.Hit();

    public static AnimationClip Die { get; } = Clips.Die();

    /// <summary>
    /// Impact has the same value as the swipe's key for the downstroke, so look at both when
    /// retiming the blow.
    /// </summary>
    public static Figure Figure { get; } =
        new(
            "bear",
            BearBody.Skeleton,
            BearBody.Dressed,
            CharacterMachine.Make(
                new BodyClips(Idle, Walk, Run, Hit, Die) { WalkFraction = WalkSpeed / RunSpeed },
                new ActionClips("ActionAttackMeleeFists", Idle, Swipe) { Impact = 0.5f }
            ),
            Radius: 0.5f,
            Height: 1.4f
        );

    /// <summary>
    /// Negative pitch raises the front, as in the rearing key with -58. Unlike in AnimalClips, low
    /// and ahead are not scaled by hip height, so 0.12 is an absolute length, and a negative low
    /// lifts the hips.
    /// </summary>
    static KeyPose Leaning(float pitch, float low, float ahead, float neck, float head, float jaw) =>
        new()
        {
            { "Hips", new Vector3(pitch, 0, 0), new Vector3(0, -low, ahead) },
            { "Spine", pitch * 0.12f, 0, 0 },
            { "Chest", 0, 0, 0 },
            { "Neck", neck, 0, 0 },
            { "Head", head, 0, 0 },
            { "Jaw", jaw, 0, 0 },
        };
}
