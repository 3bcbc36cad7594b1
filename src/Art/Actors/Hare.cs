/*
 * Builds the hare's animation clips in code and bundles them with its mesh into a Figure. Sitting,
 * Pressed and Leaping turn a few parameters into key poses, which ClipBuilder places at fractions
 * of a clip's length; Bound instead computes the walk and the run from a gait, one phase at a
 * time. Everything is created once by static initializers, which run from top to bottom, so Clips
 * has to stand above the clips that use it, and the clips above Figure.
 */
using System.Numerics;
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>Hare animation clips.</summary>
static class Hare
{
    /// <summary>
    /// Feeds both the stride in Walk and WalkFraction in Figure, so the two stay consistent when
    /// the speed changes.
    /// </summary>
    public const float WalkSpeed = 0.8f;
    public const float RunSpeed = 5.5f;

    const int KeysPerBound = 24;

    static readonly AnimalClips Clips = new(HareBody.Skeleton, headUp: 0, tailUp: 0, girth: 0.12f);

    /// <summary>Nibbles, then sits up and listens.</summary>
    public static AnimationClip Idle { get; } =
        new ClipBuilder("idle", 6, loops: true)
            .Pose(0, Sitting(0, 18, 0, 10))
            .Pose(0.05f, Sitting(0, 24, 0, 14))
            .Pose(0.1f, Sitting(0, 18, 2, 10))
            .Pose(0.15f, Sitting(0, 24, 4, 30))
            .Pose(0.2f, Sitting(0, 18, 0, 10))
            .Pose(0.42f, Sitting(0, 22, 0, 12))
            .Pose(0.46f, Sitting(1, 0, 0, -14))
            .Pose(0.62f, Sitting(1, 0, 0, -14))
            .Pose(0.65f, Sitting(1, 0, 34, -10))
            .Pose(0.84f, Sitting(1, -2, 34, -10))
            .Pose(0.92f, Sitting(0, 20, 0, 8))
            .Build();

    public static AnimationClip Walk { get; } =
        Bound("walk", new AnimalGait(0.75f, WalkSpeed, 0.6f, 0.09f, 14, Hang: 35), 0.11f, 1);

    public static AnimationClip Run { get; } =
        Bound("run", new AnimalGait(0.4f, RunSpeed, 0.13f, 0.15f, 20, Hang: 35), 0.13f, 2);

    /// <summary>Lies flat with its ears down.</summary>
    public static AnimationClip Freeze { get; } =
        new ClipBuilder("freeze", 2, loops: true).Pose(0, Pressed(0)).Pose(0.5f, Pressed(1)).Build();

    /// <summary>Jumps straight up.</summary>
    public static AnimationClip Startle { get; } =
        new ClipBuilder("startle", 0.6f)
            .Pose(0, Sitting(0, 10, 0, 0))
            .Pose(0.12f, Pressed(0))
            .Pose(0.42f, Leaping(0.3f, -14, 26))
            .Pose(0.55f, Leaping(0.24f, 4, 18))
            .Pose(0.74f, Pressed(0))
            .Pose(1, Sitting(1, 0, 0, -12))
            .Lag(0.06f, "LeftEar", "RightEar")
            .Event(0.7f, "PlaySoundStep", 1)
            .Build();

    public static AnimationClip Die { get; } = Clips.Die();

    /// <summary>
    /// WalkFraction comes to 0.8 / 5.5, about 0.145. Startle serves twice, as a body clip and next
    /// to Freeze under "ActionEmotion".
    /// </summary>
    public static Figure Figure { get; } =
        new(
            "hare",
            HareBody.Skeleton,
            HareBody.Dressed,
            CharacterMachine.Make(
                new BodyClips(Idle, Walk, Run, Startle, Die) { WalkFraction = WalkSpeed / RunSpeed },
                new ActionClips("ActionEmotion", Freeze, Startle)
            ),
            Radius: 0.22f,
            Height: 0.55f
        );

    /// <summary>Sitting pose.</summary>
    /// <param name="up">0 on all fours, 1 upright on the hind legs.</param>
    /// <param name="ears">Backward tilt of the ears in degrees.</param>
    static KeyPose Sitting(float up, float head, float aside, float ears)
    {
        // At up = 1 the hips, spine and chest lean back by 26, 12 and 10 degrees, while neck and
        // head add 14 and 22 forward, so the face does not tip back with the trunk. The right ear
        // takes only 0.6 of the tilt and follows the sideways look, which keeps the ears from
        // moving as one.
        var pose = new KeyPose
        {
            { "Hips", new Vector3(-14 - 12 * up, 0, 0), new Vector3(0, -0.06f + 0.03f * up, 0) },
            { "Spine", 12 - 24 * up, 0, 0 },
            { "Chest", 10 - 20 * up, aside * 0.2f, 0 },
            { "Neck", head * 0.5f + 14 * up, aside * 0.3f, 0 },
            { "Head", head + 22 * up, aside * 0.5f, 0 },
            { "LeftEar", -ears, 0, 6 },
            { "RightEar", -ears * 0.6f, aside * 0.5f, -6 },
            { "Tail", 0, 0, 0 },
        };
        // The exact comparison works because callers pass the literals 0 and 1. On all fours no
        // leg is keyed here and Stand gets its default legs; any other value takes the path below.
        if (up == 0)
            return Clips.Stand(pose);
        // Upright, the forelegs are off the ground, so they are keyed by hand and Stand is called
        // with legs: 2.
        foreach (var side in (ReadOnlySpan<string>)["Left", "Right"])
        {
            pose.Add($"{side}Arm", 34 * up, 0, 0);
            pose.Add($"{side}Forearm", -64 * up, 0, 0);
            pose.Add($"{side}Hand", 70 * up, 0, 0);
        }
        return Clips.Stand(pose, legs: 2);
    }

    /// <summary>
    /// Shared by Freeze and Startle. A breath of 1 lifts the hips from -0.085 to -0.081, and Freeze
    /// loops between the two; the other joints stay still.
    /// </summary>
    static KeyPose Pressed(float breath) =>
        Clips.Stand(
            new KeyPose
            {
                { "Hips", new Vector3(2, 0, 0), new Vector3(0, -0.085f + 0.004f * breath, 0) },
                { "Spine", 4, 0, 0 },
                { "Chest", 2, 0, 0 },
                { "Neck", 26, 0, 0 },
                { "Head", -16, 0, 0 },
                { "LeftEar", -88, 0, 4 },
                { "RightEar", -88, 0, -4 },
            }
        );

    /// <summary>
    /// Does not go through Clips.Stand, since no foot touches the ground: the legs simply turn with
    /// the body. Height offsets the hips, and hanging is an angle in degrees that swings hind legs
    /// and forelegs in opposite directions; 26 gives the thighs 26 and the arms -39.
    /// </summary>
    static KeyPose Leaping(float height, float pitch, float hanging)
    {
        var pose = new KeyPose
        {
            { "Hips", new Vector3(pitch, 0, 0), new Vector3(0, height, 0) },
            { "Spine", -6, 0, 0 },
            { "Chest", -6, 0, 0 },
            { "Neck", 0, 0, 0 },
            { "Head", 12, 0, 0 },
            { "LeftEar", -20, 0, 10 },
            { "RightEar", -20, 0, -10 },
        };
        foreach (var side in (ReadOnlySpan<string>)["Left", "Right"])
        {
            pose.Add($"{side}Thigh", hanging, 0, 0);
            pose.Add($"{side}Shin", hanging, 0, 0);
            pose.Add($"{side}Foot", hanging, 0, 0);
            pose.Add($"{side}Arm", -hanging * 1.5f, 0, 0);
            pose.Add($"{side}Forearm", -hanging, 0, 0);
            pose.Add($"{side}Hand", hanging, 0, 0);
        }
        return pose;
    }

    /// <summary>
    /// Bounding gait. The body holds back while the feet are planted and catches up in the air, so it appears to pause
    /// between hops although the root moves at constant speed.
    /// </summary>
    static AnimationClip Bound(string name, AnimalGait gait, float height, int stepSound)
    {
        // Half the distance the root covers while a foot is planted. A foot that goes from reach
        // ahead to reach behind in that time cancels the root's movement and does not slide. At
        // speed 0.8, 0.75 seconds and a duty factor of 0.6 this is 0.18.
        var reach = gait.Speed * gait.Seconds * gait.DutyFactor / 2;
        return AnimalClips.Cycle(
            name,
            gait.Seconds,
            KeysPerBound,
            at =>
            {
                // Progress through the flight, 0 as long as the feet are planted. With a duty
                // factor of 0.6, phase 0.8 gives 0.5, the top of the hop. The duty factor must
                // stay below 1, or the division breaks down.
                var flown = Math.Max(0, (at - gait.DutyFactor) / (1 - gait.DutyFactor));
                var (up, rising) = MathF.SinCos(MathF.PI * flown);
                var inAir = flown > 0 ? 1 : 0;
                // Equals -Heave * sin(2 * pi * flown): the full -Heave a quarter into the flight,
                // 0 at the top and +Heave at three quarters, so the body tips one way going up and
                // the other coming down. The head counters 60 percent of it.
                var pitch = -gait.Heave * rising * up * 2;
                var pose = new KeyPose
                {
                    {
                        "Hips",
                        new Vector3(pitch, 0, 0),
                        new Vector3(0, height * up - 0.02f, AnimalClips.FootAt(at, gait, reach).Ahead * 0.8f)
                    },
                    { "Spine", -up * gait.Heave * 0.5f, 0, 0 },
                    { "Chest", -up * gait.Heave * 0.4f, 0, 0 },
                    { "Neck", up * gait.Heave * 0.4f, 0, 0 },
                    { "Head", -pitch * 0.6f, 0, 0 },
                    { "LeftEar", -12 - 46 * up * inAir, 0, 4 },
                    { "RightEar", -16 - 46 * up * inAir, 0, -4 },
                    { "Tail", -20 * up, 0, 0 },
                };
                for (var leg = 0; leg < 4; leg++)
                {
                    // Legs 2 and 3 run 0.12 and 0.13 of a cycle ahead of legs 0 and 1, so that the
                    // pairs do not land together. The remainder wraps the phase: leg 3 at 0.95
                    // reads 0.08.
                    var foot = AnimalClips.FootAt((at + (leg < 2 ? 0 : 0.1f + leg * 0.01f)) % 1, gait, reach);
                    // Planted after the hips are posed. The lift grows with the hop and doubles at
                    // its top, where up is 1.
                    Clips.Plant(pose, leg, foot with { Lift = foot.Lift * (1 + up) });
                }
                return pose;
            },
            [new ClipEvent(0.02f, "PlaySoundStep", stepSound)]
        );
    }
}
