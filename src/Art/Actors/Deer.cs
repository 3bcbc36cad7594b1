/*
 * Makes the deer's animation clips from its skeleton and joins them with its mesh and state
 * machine in one Figure. Static initialisers run from top to bottom, so Clips has to come before
 * the clips made from it, and Figure has to stay after them.
 */
using System.Numerics;
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>Deer animation clips.</summary>
static class Deer
{
    public const float WalkSpeed = 1.2f;
    public const float RunSpeed = 7.2f;

    static readonly AnimalClips Clips = new(DeerBody.Skeleton, headUp: -4, tailUp: 0, girth: 0.21f);

    public static AnimationClip Idle { get; } = Clips.Idle();

    public static AnimationClip Graze { get; } = Clips.Graze(90);

    /// <summary>
    /// The gait receives the same speed constant that Figure uses for its blend, so the two cannot
    /// drift apart.
    /// </summary>
    public static AnimationClip Walk { get; } = Clips.Walk(new AnimalGait(1.15f, WalkSpeed, 0.64f, 0.14f, 2.5f));

    public static AnimationClip Run { get; } = Clips.Run(new AnimalGait(0.56f, RunSpeed, 0.25f, 0.32f, 11));

    /// <summary>Lowers the antlers, lunges and tosses the head.</summary>
    public static AnimationClip Butt { get; } =
        new ClipBuilder("butt", 0.95f)
            .Pose(0, Leaning(0, 0.02f, 0, -4, 2))
            .Pose(0.34f, Leaning(-0.16f, 0.14f, 8, 72, 34))
            .Pose(0.48f, Leaning(0.24f, 0.1f, 4, 62, 40))
            .Pose(0.62f, Leaning(0.2f, 0.03f, -6, 4, 10))
            .Pose(1, Leaning(0, 0.02f, 0, -4, 2))
            .Build();

    public static AnimationClip Hit { get; } = Clips.Hit();

    public static AnimationClip Die { get; } = Clips.Die(fold: 70);

    /// <summary>
    /// WalkFraction is 1.2 / 7.2, about 0.17 of running speed. Impact equals the time of the Butt
    /// pose that reaches furthest ahead, 0.24, so move both together.
    /// </summary>
    public static Figure Figure { get; } =
        new(
            "deer",
            DeerBody.Skeleton,
            DeerBody.Dressed,
            CharacterMachine.Make(
                new BodyClips(Graze, Walk, Run, Hit, Die) { WalkFraction = WalkSpeed / RunSpeed },
                new ActionClips("ActionAttackMeleeFists", Idle, Butt) { Impact = 0.48f }
            ),
            Radius: 0.42f,
            Height: 1.8f
        );

    /// <summary>
    /// Spine and Chest each add half of the hip pitch: a pitch of 8 gives 8, 4 and 4. A positive
    /// low sinks the hips.
    /// </summary>
    static KeyPose Leaning(float ahead, float low, float pitch, float neck, float head) =>
        Clips.Stand(
            new KeyPose
            {
                { "Hips", new Vector3(pitch, 0, 0), new Vector3(0, -low, ahead) },
                { "Spine", pitch * 0.5f, 0, 0 },
                { "Chest", pitch * 0.5f, 0, 0 },
                { "Neck", neck, 0, 0 },
                { "Head", head, 0, 0 },
            }
        );
}
