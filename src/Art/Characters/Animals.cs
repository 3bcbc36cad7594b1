/*
 * Holds, for four animals, the speeds of their gaits and the clips made for them. Each class binds
 * an AnimalClips to the skeleton of its body, then makes its clips once, when the class is first
 * used. The speed constants go into the gaits and are also public, so AllCharacters can work out
 * how walking and running relate.
 */
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Characters;

/// <summary>The clips of each animal, and the speeds that they are made for.</summary>
static class Wolf
{
    /// <summary>
    /// Feeds both the Walk clip and the WalkShare of the wolf's machine, so one change here keeps
    /// the two in step.
    /// </summary>
    public const float WalkSpeed = 1.1f;
    public const float RunSpeed = 6.4f;

    /// <summary>
    /// Must stay above the clips: static initializers run in the order of the text, and the
    /// properties below call methods on this field.
    /// </summary>
    static readonly AnimalClips Clips = new(WolfBody.Skeleton, headUp: 8, tailUp: -26);

    public static AnimationClip Idle { get; } = Clips.Idle();

    public static AnimationClip Walk { get; } = Clips.Walk(new AnimalGait(0.95f, WalkSpeed, 0.64f, 0.09f, 0));

    public static AnimationClip Run { get; } = Clips.Run(new AnimalGait(0.5f, RunSpeed, 0.27f, 0.2f, 13));

    public static AnimationClip Bite { get; } = Clips.Bite();

    public static AnimationClip Hit { get; } = Clips.Hit();

    public static AnimationClip Die { get; } = Clips.Die();
}

static class Deer
{
    public const float WalkSpeed = 1.2f;
    public const float RunSpeed = 7.2f;

    /// <summary>
    /// Stands first for the same reason as in Wolf.
    /// </summary>
    static readonly AnimalClips Clips = new(DeerBody.Skeleton, headUp: -4, tailUp: 0);

    public static AnimationClip Idle { get; } = Clips.Idle();

    /// <summary>
    /// AllCharacters gives this clip to the deer as its resting state, in place of Idle.
    /// </summary>
    public static AnimationClip Graze { get; } = Clips.Graze(90);

    public static AnimationClip Walk { get; } = Clips.Walk(new AnimalGait(1.15f, WalkSpeed, 0.64f, 0.14f, 0));

    public static AnimationClip Run { get; } = Clips.Run(new AnimalGait(0.56f, RunSpeed, 0.25f, 0.32f, 11));

    public static AnimationClip Hit { get; } = Clips.Hit();

    public static AnimationClip Die { get; } = Clips.Die();
}

static class Bear
{
    public const float WalkSpeed = 1.1f;
    public const float RunSpeed = 3.9f;

    /// <summary>
    /// Must be set before the clips below are made from it.
    /// </summary>
    static readonly AnimalClips Clips = new(BearBody.Skeleton, headUp: -6, tailUp: 0);

    public static AnimationClip Idle { get; } = Clips.Idle();

    public static AnimationClip Walk { get; } = Clips.Walk(new AnimalGait(1.3f, WalkSpeed, 0.66f, 0.1f, 0));

    public static AnimationClip Run { get; } = Clips.Run(new AnimalGait(0.72f, RunSpeed, 0.32f, 0.16f, 6));

    public static AnimationClip Bite { get; } = Clips.Bite();

    public static AnimationClip Hit { get; } = Clips.Hit();

    public static AnimationClip Die { get; } = Clips.Die();
}

/// <summary>It never walks: slowly or in fear, it leaps.</summary>
static class Hare
{
    public const float HopSpeed = 0.6f;
    public const float RunSpeed = 5.5f;

    static readonly AnimalClips Clips = new(HareBody.Skeleton, headUp: 0, tailUp: 0);

    public static AnimationClip Idle { get; } = Clips.Idle();

    /// <summary>
    /// Made by Run, not Walk, and with a last gait value of 12 where the walks of the other animals
    /// pass 0.
    /// </summary>
    public static AnimationClip Hop { get; } = Clips.Run(new AnimalGait(0.55f, HopSpeed, 0.45f, 0.05f, 12));

    public static AnimationClip Run { get; } = Clips.Run(new AnimalGait(0.26f, RunSpeed, 0.15f, 0.07f, 18));

    public static AnimationClip Hit { get; } = Clips.Hit();

    public static AnimationClip Die { get; } = Clips.Die();
}
