/*
 * Builds the wolf's animation clips on the WolfBody skeleton and joins them with its mesh and a
 * character machine in one figure. Static initialisers run from top to bottom, so the clip factory
 * must stay above the clips, and the clips above the figure, or null would be passed on.
 */
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>Wolf animation clips and their nominal speeds.</summary>
static class Wolf
{
    /// <summary>
    /// Both speeds feed the gaits and WalkFraction, which is 1.1 / 6.4 or about 0.17, so a change
    /// here keeps them in step.
    /// </summary>
    public const float WalkSpeed = 1.1f;
    public const float RunSpeed = 6.4f;

    static readonly AnimalClips Clips = new(WolfBody.Skeleton, headUp: 8, tailUp: -26, girth: 0.17f);

    public static AnimationClip Idle { get; } = Clips.Idle();

    public static AnimationClip Walk { get; } = Clips.Walk(new AnimalGait(0.95f, WalkSpeed, 0.64f, 0.09f, 2.5f));

    public static AnimationClip Run { get; } = Clips.Run(new AnimalGait(0.5f, RunSpeed, 0.27f, 0.2f, 13));

    public static AnimationClip Bite { get; } = Clips.Bite();

    public static AnimationClip Hit { get; } = Clips.Hit();

    public static AnimationClip Die { get; } = Clips.Die();

    public static Figure Figure { get; } =
        new(
            "wolf",
            WolfBody.Skeleton,
            WolfBody.Dressed,
            CharacterMachine.Make(
                new BodyClips(Idle, Walk, Run, Hit, Die) { WalkFraction = WalkSpeed / RunSpeed },
                new ActionClips("ActionAttackMeleeFists", Idle, Bite) { Impact = 0.5f },
                new ActionClips("AttackSpecial", Idle, Clips.Crouch(), Clips.Leap())
            ),
            Radius: 0.4f,
            Height: 1.1f
        );
}
