/*
 * Creates the hound's animation clips once, when the type is initialised, and joins them into one
 * state machine for the companion and one for penned animals. Pose functions take a position in
 * the cycle from 0 to 1 and return bone rotations and offsets; Loop samples them into a clip and
 * adds the wagging tail. Walking, running, biting, being hit and dying come from AnimalClips
 * instead. Static initialisers run in textual order, so Clips must stay above the clips, and the
 * clips above the machines.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Pets;

/// <summary>The clips and state machines of hounds. Every resting pose wags.</summary>
static class HoundClips
{
    /// <summary>
    /// Tail pitch shared by AnimalClips and Loop, so the tail is carried alike in both kinds of
    /// clip.
    /// </summary>
    const float TailUp = 34;
    /// <summary>
    /// A clip of 4 seconds gets 48 keys, one of 1.5 seconds gets 18.
    /// </summary>
    const int KeysPerSecond = 12;

    static readonly AnimalClips Clips = new(WolfBody.Skeleton, headUp: -4, TailUp, girth: 0.19f);

    static readonly AnimationClip Idle = Loop("idle", 4, static at => Clips.Stand(Alert(at, 0, -0.01f, 0)));
    /// <summary>
    /// The gaits use the wolf's speeds, and Companion divides the same two for its WalkFraction.
    /// Change them together.
    /// </summary>
    static readonly AnimationClip Walk = Clips.Walk(new AnimalGait(0.8f, Wolf.WalkSpeed, 0.64f, 0.11f, 3));
    static readonly AnimationClip Run = Clips.Run(new AnimalGait(0.5f, Wolf.RunSpeed, 0.27f, 0.2f, 13));
    static readonly AnimationClip Sit = Loop("sit", 4, Sitting);
    static readonly AnimationClip Lie = Loop("lie", 6, static at => Lying(at, -14, 8));
    static readonly AnimationClip Look = Loop("look", 4, static at => Lying(at, -24, 34));
    /// <summary>
    /// The neck pitch swings between 23 and 37 degrees twice a cycle, which makes the licking
    /// motion.
    /// </summary>
    static readonly AnimationClip Lick = Loop("lick", 1, static at => Lying(at, 30 + 7 * Wave(at, 2), 4));
    static readonly AnimationClip Eat = Loop("eat", 1, static at => Clips.Stand(Bowing(at, 12, 34 + 6 * Wave(at, 2))));
    static readonly AnimationClip Dig = Loop("dig", 1, Digging);
    static readonly AnimationClip PlayBow = Loop("play bow", 2, Pouncing);
    static readonly AnimationClip ChaseTail = Loop("chase tail", 1.5f, Spinning);

    /// <summary>For the companion. It sits and digs on "ActionEmotion" and "ActionDig".</summary>
    public static AnimatorMachine Companion { get; } =
        CharacterMachine.Make(
            new BodyClips(Idle, Walk, Run, Clips.Hit(), Clips.Die()) { WalkFraction = Wolf.WalkSpeed / Wolf.RunSpeed },
            new ActionClips("ActionAttackMeleeFists", Idle, Clips.Bite()) { Impact = 0.5f },
            new ActionClips("ActionDig", Dig, Dig),
            new ActionClips("ActionEmotion", Sit, Sit, PlayBow, Lie)
        );

    /// <summary>For the animals in the pen and in dialogs.</summary>
    public static AnimatorMachine Pen { get; } =
        new(
            new AnimatorParameters
            {
                Floats = ["MoveSpeed"],
                Triggers =
                [
                    "SitStart",
                    "SitEnd",
                    "EatStart",
                    "EatEnd",
                    "LickStart",
                    "LickEnd",
                    "Look",
                    "ToyPlay0",
                    "ToyPlay1",
                ],
            },
            new AnimatorLayer(
                "Base",
                [
                    new("idle", Idle),
                    new("run", Run),
                    new("shop_sit1", Sit),
                    new("eat", Eat),
                    new("bow", PlayBow),
                    new("spin", ChaseTail),
                    new("lie", Lie),
                    new("look", Look),
                    new("lick", Lick),
                ],
                [
                    new("idle", "run", 0.15f, Condition.Above("MoveSpeed", 0.1f)),
                    new("run", "idle", 0.2f, Condition.Below("MoveSpeed", 0.1f)),
                    new("idle", "shop_sit1", 0.35f, Condition.Is("SitStart")),
                    new("shop_sit1", "idle", 0.35f, Condition.Is("SitEnd")),
                    new("idle", "eat", 0.3f, Condition.Is("EatStart")),
                    new("eat", "idle", 0.3f, Condition.Is("EatEnd")),
                    new("idle", "bow", 0.3f, Condition.Is("ToyPlay0")),
                    new("bow", "idle", 0.3f) { ExitTime = 5 },
                    new("idle", "spin", 0.2f, Condition.Is("ToyPlay1")),
                    new("spin", "idle", 0.2f) { ExitTime = 4 },
                    new("lie", "lick", 0.5f, Condition.Is("LickStart")),
                    new("lick", "lie", 0.5f, Condition.Is("LickEnd")),
                    new("lie", "look", 0.5f, Condition.Is("Look")),
                    new("look", "lie", 0.5f) { ExitTime = 1 },
                ]
            )
        );

    /// <summary>
    /// The pose must be equal at 0 and 1, or the loop jumps. The tail wags about three times a
    /// second, rounded to whole cycles for that reason: 1.5 seconds give 4.5, which rounds to the
    /// even 4.
    /// </summary>
    static AnimationClip Loop(string name, float seconds, Func<float, KeyPose> pose) =>
        AnimalClips.Cycle(
            name,
            seconds,
            (int)(seconds * KeysPerSecond),
            at => pose(at).With(new KeyPose { { "Tail", TailUp, 30 * Wave(at, MathF.Round(seconds * 3)), 0 } })
        );

    /// <summary>
    /// Sine between -1 and 1. Cycles must be whole for the ends of a loop to meet; a shift added to
    /// the position does no harm.
    /// </summary>
    static float Wave(float at, float cycles) => MathF.Sin(MathF.Tau * at * cycles);

    /// <summary>Pants, looks about and cocks its head.</summary>
    static KeyPose Alert(float at, float pitch, float up, float ahead) =>
        new()
        {
            { "Hips", new Vector3(pitch, 0, 0), new Vector3(0, up, ahead) },
            { "Neck", -8 - pitch * 0.35f, 7 * Wave(at, 1), 0 },
            { "Head", 4 - pitch * 0.55f + Wave(at, 8), 6 * Wave(at, 1), 13 * Wave(at + 0.2f, 1) },
            { "Jaw", 9 + 3 * Wave(at, 8), 0, 0 },
        };

    static KeyPose Sitting(float at)
    {
        // Alert takes back 0.35 of the pitch in the neck and 0.55 in the head, so at -42 degrees
        // the head stays nearly level.
        var pose = Alert(at, -42, -0.46f, 0.06f);
        FoldHindLegs(pose, -42);
        // Legs 2 and 3 are the front ones. The hind legs have just been folded and are not
        // planted.
        Clips.Plant(pose, 2, default);
        Clips.Plant(pose, 3, default);
        return pose;
    }

    /// <summary>
    /// The turn is applied to both neck and head, so 34 degrees swing the head up to 68 to each
    /// side.
    /// </summary>
    static KeyPose Lying(float at, float neck, float turn)
    {
        var pose = new KeyPose
        {
            { "Hips", default, new Vector3(0, -0.52f + 0.004f * Wave(at, 2), 0) },
            { "Neck", neck, turn * Wave(at, 1), 0 },
            { "Head", 10, turn * Wave(at, 1), 0 },
        };
        FoldHindLegs(pose, 0);
        foreach (var side in (ReadOnlySpan<string>)["Left", "Right"])
        {
            // Arm, forearm and hand add up to -72 - 22 + 94 = 0, which keeps the paws level on the
            // ground.
            pose.Add(side + "Arm", -72, 0, 0);
            pose.Add(side + "Forearm", -22, 0, 0);
            pose.Add(side + "Hand", 94, 0, 0);
        }
        return pose;
    }

    /// <summary>
    /// Subtracting the hip pitch gives the thighs the same slope whether the body lies or sits: at
    /// -42 they get -62, and both together make -104. With 184 for the shin and -80 for the foot
    /// the sum is 0, so the feet lie flat.
    /// </summary>
    static void FoldHindLegs(KeyPose pose, float hipPitch)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            pose.Add(AnimalParts.Side(side) + "Thigh", -104 - hipPitch, side * 22, 0);
            pose.Add(AnimalParts.Side(side) + "Shin", 184, 0, 0);
            pose.Add(AnimalParts.Side(side) + "Foot", -80, 0, 0);
        }
    }

    static KeyPose Bowing(float at, float pitch, float neck) =>
        new()
        {
            { "Hips", new Vector3(pitch, 5 * Wave(at, 2), 0), new Vector3(0, -0.04f, 0) },
            { "Neck", neck, 0, 0 },
            { "Head", -4, 0, 0 },
        };

    /// <summary>Alternates between a play bow and a hop.</summary>
    static KeyPose Pouncing(float at)
    {
        // Only the positive half of the wave lifts the dog, so it bows for the other half of the
        // cycle. Cubing sharpens the hop: a wave of 0.5 gives just 0.125.
        var hop = Math.Max(Wave(at, 1), 0) is var rise && rise > 0 ? rise * rise * rise : 0;
        // Pitch runs from 26 in the bow to -26 at the top of the hop, and the neck from -30 to 10.
        // Stand poses only the first two legs here, leaving the front ones to the loop.
        var pose = Clips.Stand(Bowing(at, 26 - 52 * hop, -30 + 40 * hop), legs: 2);
        for (var leg = 2; leg < 4; leg++)
            Clips.Plant(pose, leg, new Foot(0.22f, 0.4f * hop));
        return pose;
    }

    static KeyPose Digging(float at)
    {
        var pose = Clips.Stand(Bowing(at, 17, 16), legs: 2);
        // With 3 cycles, leg / 6 shifts leg 2 by one full cycle and leg 3 by one and a half, so
        // the paws alternate. The extra 1/12 puts the lift a quarter cycle ahead of the stroke, so
        // each paw circles, between 0 and 0.16 high.
        for (var leg = 2; leg < 4; leg++)
            Clips.Plant(
                pose,
                leg,
                new Foot(0.2f * Wave(at + leg / 6f, 3), 0.08f + 0.08f * Wave(at + leg / 6f + 1 / 12f, 3))
            );
        return pose;
    }

    static KeyPose Spinning(float at)
    {
        // The hips circle the middle of the body, so that it turns on the spot.
        var offset = new Vector3(0, 0.03f * Wave(at, 4), 0.36f) - Angles.Direction(360 * at) * 0.3f;
        // Spine, chest, neck and head bend by 22 + 24 + 30 + 26 = 102 degrees in all, bringing the
        // nose round towards the tail. The hips end at 360 degrees, which matches the start.
        var pose = new KeyPose
        {
            { "Hips", new Vector3(0, 360 * at, 0), offset },
            { "Spine", 0, 22, 0 },
            { "Chest", 0, 24, 0 },
            { "Neck", 6, 30, 0 },
            { "Head", 0, 26, 0 },
        };
        // Each step in the list shifts the swing by half a cycle, so the order matters: left thigh
        // moves with right arm, and right thigh with left arm, as in a trot.
        foreach (var (index, leg) in ((string[])["LeftThigh", "RightThigh", "RightArm", "LeftArm"]).Index())
            pose.Add(leg, 22 * Wave(at + index / 8f, 4), 0, 0);
        return pose;
    }
}
