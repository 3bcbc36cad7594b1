/*
 * Generates animation clips for four-legged animals by computing key poses and handing them to a
 * ClipBuilder. Walk and Run go through Move, which sets the body's sway for a phase of the cycle,
 * asks FootAt where a foot should be and lets Plant bend the leg to reach it. The other clips list
 * their poses by hand and mostly pass them through Stand, which pins the feet to their bind
 * positions. Legs must be solved after the body has been posed, because they make up for its
 * movement. Offsets scale with hip height, so one set of numbers serves animals of different size.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>
/// Parameters of a quadruped gait: cycle length in seconds, speed in m/s, duty factor (the fraction of the cycle a foot
/// is planted), foot lift, body roll (walk) or pitch (run) in degrees, and the pitch of a lifted foot.
/// </summary>
readonly record struct AnimalGait(
    float Seconds,
    float Speed,
    float DutyFactor,
    float Lift,
    float Heave,
    float Hang = 70
);

/// <summary>
/// Generates quadruped clips for one skeleton. All animals share bone names and differ in bone lengths, head and tail
/// carriage, and girth (the hip height when lying on the side).
/// </summary>
sealed class AnimalClips(Skeleton skeleton, float headUp, float tailUp, float girth)
{
    /// <summary>
    /// Used for gaits alone. A run of 0.6 s gets a key every 0.025 s, a walk of 1.2 s every 0.05 s.
    /// </summary>
    const int KeysPerCycle = 24;

    /// <summary>
    /// The order matters: hind legs come first so that Stand can plant two legs and leave the fore
    /// legs free, and the phase arrays below are matched by index.
    /// </summary>
    static readonly Leg[] Legs =
    [
        new("LeftThigh", "LeftShin", "LeftFoot"),
        new("RightThigh", "RightShin", "RightFoot"),
        new("LeftArm", "LeftForearm", "LeftHand"),
        new("RightArm", "RightForearm", "RightHand"),
    ];

    /// <summary>Footfall phases of a four-beat walk, in the order of <see cref="Legs"/>.</summary>
    static readonly float[] WalkPhases = [0, 0.5f, 0.25f, 0.75f];

    /// <summary>Footfall phases of a gallop: hind feet push off, fore feet land.</summary>
    static readonly float[] GallopPhases = [0, 0.1f, 0.48f, 0.6f];

    /// <summary>Hip height; scales all offsets.</summary>
    readonly float size = skeleton.PositionOf("Hips").Y;

    public AnimationClip Walk(AnimalGait gait) => Move("walk", gait, WalkPhases, 1);

    public AnimationClip Run(AnimalGait gait) => Move("run", gait, GallopPhases, 2);

    /// <summary>
    /// Breathes three times and looks around once in 6 s. Twelve keys are just enough for the
    /// breath, which they sample at 0, 1, 0 and -1; with six it would be 0 at each key and vanish.
    /// Both waves run a whole number of times, so the loop closes.
    /// </summary>
    public AnimationClip Idle() =>
        Cycle(
            "idle",
            6,
            12,
            at =>
            {
                var breath = MathF.Sin(3 * MathF.Tau * at);
                var look = MathF.Sin(MathF.Tau * at);
                var pose = Body(0, -0.012f - 0.004f * breath, 0, 0);
                pose.Add("Chest", -0.8f * breath, 0, 0);
                pose.Add("Neck", headUp - 3 * MathF.Abs(look), look * 14, 0);
                pose.Add("Head", -headUp * 0.6f, look * 16, look * 4);
                pose.Add("Tail", tailUp + breath, look * 6, 0);
                pose.Add("TailTip", 4 + breath * 2, look * 9, 0);
                return Stand(pose);
            }
        );

    /// <summary>Lowers the head to the ground, then raises it to listen.</summary>
    public AnimationClip Graze(float down)
    {
        // Here low is 1 for a lowered front and 0 for a raised one. It scales the pitch of hips,
        // spine and chest, but not the slight drop of the hips, which stays in both cases.
        KeyPose Reaching(float low, float neck, float head, float aside) =>
            Stand(
                new KeyPose
                {
                    { "Hips", new Vector3(low * 7, 0, 0), new Vector3(0, -0.03f * size, 0) },
                    { "Spine", low * 9, 0, 0 },
                    { "Chest", low * 9, 0, 0 },
                    { "Neck", neck, aside, 0 },
                    { "Head", head, aside, 0 },
                    { "Tail", tailUp, aside, 0 },
                }
            );

        // The head is down for the first half, 3.5 s, and up from 0.6 to 0.86. There is no key at
        // 1: the way back to the first pose is left to the looping.
        return new ClipBuilder("graze", 7, loops: true)
            .Pose(0, Reaching(1, down, -down * 0.25f, 4))
            .Pose(0.12f, Reaching(1, down - 5, -down * 0.18f, 0))
            .Pose(0.24f, Reaching(1, down, -down * 0.25f, -6))
            .Pose(0.36f, Reaching(1, down - 5, -down * 0.18f, -3))
            .Pose(0.5f, Reaching(1, down, -down * 0.25f, 2))
            .Pose(0.6f, Reaching(0, headUp, -headUp * 0.6f, 0))
            .Pose(0.7f, Reaching(0, headUp - 4, -headUp * 0.6f, 22))
            .Pose(0.86f, Reaching(0, headUp - 4, -headUp * 0.6f, 24))
            .Build();
    }

    /// <summary>Crouches, then lunges with the fore feet off the ground.</summary>
    public AnimationClip Bite()
    {
        // Lengths are fractions of the hip height; a positive low sinks the hips and a positive
        // ahead pushes them forwards. Spine and chest each add 30% of the pitch, so -13 at the
        // hips bends the front by about -21 in all.
        KeyPose Leaning(float ahead, float low, float pitch, float neck, float head, float jaw) =>
            new()
            {
                { "Hips", new Vector3(pitch, 0, 0), new Vector3(0, -low * size, ahead * size) },
                { "Spine", pitch * 0.3f, 0, 0 },
                { "Chest", pitch * 0.3f, 0, 0 },
                { "Neck", neck, 0, 0 },
                { "Head", head, 0, 0 },
                { "Jaw", jaw, 0, 0 },
                { "Tail", tailUp - 20, 0, 0 },
            };
        // The right leg swings less and bends more than the left, so that the paws do not move as
        // mirror images. With 42, the upper legs turn by -42 and -29.4 degrees.
        KeyPose Reaching(float forwards) =>
            new()
            {
                { "LeftArm", -forwards, 0, 0 },
                { "LeftForearm", forwards * 0.5f, 0, 0 },
                { "LeftHand", forwards, 0, 0 },
                { "RightArm", -forwards * 0.7f, 0, 0 },
                { "RightForearm", forwards * 0.9f, 0, 0 },
                { "RightHand", forwards, 0, 0 },
            };

        // The two lunge keys plant only the hind legs, since planting all four would put the fore
        // paws back on the ground and undo Reaching. The jaw is widest at 0.36 s and shut at 0.42
        // s. First and last pose are equal.
        return new ClipBuilder("bite", 0.75f)
            .Pose(0, Stand(Leaning(0, 0.03f, 0, headUp + 6, -headUp * 0.6f, 0)))
            .Pose(0.34f, Stand(Leaning(-0.2f, 0.2f, 5, headUp + 18, -headUp - 8, 6)))
            .Pose(0.48f, Stand(Leaning(0.3f, 0.1f, -13, headUp + 22, -headUp, 36).With(Reaching(42)), legs: 2))
            .Pose(0.56f, Stand(Leaning(0.34f, 0.12f, -9, headUp + 26, -headUp + 4, 0).With(Reaching(34)), legs: 2))
            .Pose(0.72f, Stand(Leaning(0.12f, 0.14f, 3, headUp + 10, -headUp, 0)))
            .Pose(1, Stand(Leaning(0, 0.03f, 0, headUp + 6, -headUp * 0.6f, 0)))
            .Build();
    }

    /// <summary>Cowers on bent legs with its eyes on the prey, and shifts its weight from paw to paw.</summary>
    public AnimationClip Crouch() =>
        Cycle(
            "crouch",
            0.5f,
            8,
            at =>
            {
                // The spine turns back the yaw that the hips gain, so the hindquarters sway while
                // the head stays on its target.
                var sway = MathF.Sin(MathF.Tau * at);
                return Stand(
                    new KeyPose
                    {
                        { "Hips", new Vector3(-7, sway * 4, sway * 3), new Vector3(0, -0.3f * size, -0.22f * size) },
                        { "Spine", 4, -sway * 4, 0 },
                        { "Chest", 8, 0, 0 },
                        { "Neck", headUp + 4, 0, 0 },
                        { "Head", -headUp - 6, 0, 0 },
                        { "Tail", tailUp + 10, sway * 16, 0 },
                    }
                );
            }
        );

    /// <summary>Flies stretched out, fore paws and open jaws first.</summary>
    public AnimationClip Leap()
    {
        // No feet are planted, because the animal is in the air; the legs get fixed angles,
        // slightly different left and right. The hips only rise and sink, so any travel forwards
        // has to come from outside the clip.
        KeyPose Stretched(float height, float pitch) =>
            new()
            {
                { "Hips", new Vector3(pitch, 0, 0), new Vector3(0, height * size, 0) },
                { "Spine", 4, 0, 0 },
                { "Chest", 4, 0, 0 },
                { "Neck", headUp + 16, 0, 0 },
                { "Head", -headUp, 0, 0 },
                { "Jaw", 34, 0, 0 },
                { "Tail", tailUp - 26, 0, 0 },
                { "LeftThigh", 52, 0, 0 },
                { "RightThigh", 44, 0, 0 },
                { "LeftFoot", 30, 0, 0 },
                { "RightFoot", 30, 0, 0 },
                { "LeftArm", -58, 0, 0 },
                { "LeftForearm", 14, 0, 0 },
                { "RightArm", -46, 0, 0 },
                { "RightForearm", 20, 0, 0 },
            };

        return new ClipBuilder("leap", 0.6f)
            .Pose(0, Stretched(0, -16))
            .Pose(0.4f, Stretched(0.5f, -6))
            .Pose(0.8f, Stretched(0.2f, 10))
            .Pose(1, Stretched(0, 8))
            .Build();
    }

    public AnimationClip Hit()
    {
        // With back and aside at 0 this is the resting pose; 1 and 12 give the full recoil,
        // reached after about 0.1 s. The yaws of hips, spine, chest, neck and head add up to 0 (12
        // - 12 - 12 - 12 + 24), so the head still faces ahead.
        KeyPose Flinching(float back, float aside) =>
            Stand(
                new KeyPose
                {
                    {
                        "Hips",
                        new Vector3(0, aside, aside * 0.3f),
                        new Vector3(0, -0.12f * back * size, -0.14f * back * size)
                    },
                    { "Spine", 0, -aside, 0 },
                    { "Chest", 0, -aside, 0 },
                    { "Neck", headUp - 24 * back, -aside, 0 },
                    { "Head", -headUp * 0.6f + 20 * back, aside * 2, 0 },
                    { "Tail", tailUp + 30 * back, 0, 0 },
                }
            );

        return new ClipBuilder("hit", 0.45f)
            .Pose(0, Flinching(0, 0))
            .Pose(0.22f, Flinching(1, 12))
            .Pose(1, Flinching(0, 0))
            .Lag(0.05f, "Head", "Tail")
            .Build();
    }

    /// <summary>The legs buckle and the body rolls onto its right side.</summary>
    /// <param name="roll">
    /// In degrees. Above 90 the stiff legs stick up, which tells a body from a living animal that is as broad as high.
    /// </param>
    /// <param name="fold">
    /// Degrees by which the joints bend. Straight long legs look from above like those of a standing animal seen from the side.
    /// </param>
    public AnimationClip Die(float roll = 86, float fold = 0)
    {
        // The hip offset is relative to the bind pose, so girth - size brings the hips from their
        // standing height down to girth, where the flank touches the ground.
        var lying = new KeyPose
        {
            { "Hips", new Vector3(0, 4, -roll), new Vector3(0.1f * size, girth - size, 0) },
            { "Spine", 0, 3, 0 },
            { "Chest", 0, 4, 0 },
            { "Neck", headUp + 16 + fold * 0.8f, -4, 0 },
            { "Head", -10 - fold * 0.3f, -6, 24 },
            { "Jaw", 14, 0, 0 },
            { "Tail", tailUp + 14, -10, 0 },
        };
        // Upper and lower side are posed differently so that the legs do not coincide. With fold 0
        // the left thigh turns by 27 degrees and the right by 18; with fold 30 they get -3 and
        // -12, and the shins bend by 50 and 31. The upper fore legs ignore fold.
        foreach (var (upper, lower, foot) in Legs)
        {
            var isFore = upper.EndsWith("Arm", StringComparison.Ordinal);
            var left = upper.StartsWith("Left", StringComparison.Ordinal);
            lying.Add(upper, (isFore ? -24 : 18 - fold) + (left ? 9 : 0), 0, left ? 10 : -13);
            lying.Add(lower, (left ? 14 : 4) + fold * (left ? 1.2f : 0.9f), 0, 0);
            lying.Add(foot, 20, 0, 0);
        }
        // The feet stay planted up to 0.46; after that the leg angles of the lying pose take over.
        // At 0.54 the hips are still 18% of their standing height above girth, so the body drops
        // the rest by 0.62. The key at 0.7 stirs neck and head a last time.
        return new ClipBuilder("die", 1.3f)
            .Pose(0, Stand(Body(0, 0, 0, 0)))
            .Pose(
                0.3f,
                Stand(
                    new KeyPose
                    {
                        { "Hips", new Vector3(6, 0, -12), new Vector3(0.04f * size, -0.36f * size, 0) },
                        { "Neck", headUp - 20, 0, -8 },
                        { "Head", 12, 0, -10 },
                        { "Tail", tailUp + 20, 0, 0 },
                    }
                )
            )
            // Rolls over the planted feet.
            .Pose(
                0.46f,
                Stand(
                    new KeyPose
                    {
                        { "Hips", new Vector3(4, 3, -52), new Vector3(0.24f * size, -0.5f * size, 0) },
                        { "Neck", headUp - 10, 3, -8 },
                        { "Head", 4, 4, 0 },
                    }
                )
            )
            .Pose(
                0.54f,
                lying.With(
                    new KeyPose
                    {
                        { "Hips", new Vector3(2, 4, -72), new Vector3(0.16f * size, girth - 0.82f * size, 0) },
                    }
                )
            )
            .Pose(0.62f, lying)
            .Pose(0.7f, new KeyPose { { "Neck", headUp + 8, -4, -6 }, { "Head", -4, -6, 18 } })
            .Pose(0.8f, lying)
            .Pose(1, lying)
            .Build();
    }

    /// <summary>
    /// The array passed as order also selects the style: it is compared by reference with
    /// GallopPhases, so a copy with equal numbers would be animated as a walk.
    /// </summary>
    AnimationClip Move(string name, AnimalGait gait, float[] order, int stepSound)
    {
        // Half the ground covered while a foot is down, so that planted feet do not slide. For a
        // speed of 0.9, a cycle of 1.2 s and a duty factor of 0.62 it is 0.335: the foot moves
        // back by 0.67 in 0.744 s, which is 0.9 m/s again.
        var reach = gait.Speed * gait.Seconds * gait.DutyFactor / 2;
        // Step sounds fire 2% of the cycle after each touchdown; the remainder keeps a late phase
        // inside the clip.
        var clip = Cycle(
            name,
            gait.Seconds,
            KeysPerCycle,
            at =>
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * at);
                var (sin2, _) = MathF.SinCos(2 * MathF.Tau * at);
                // A walk bobs twice per cycle; a gallop arches and stretches the back once.
                var leaping = order == GallopPhases;
                var pitch = leaping ? gait.Heave * cos : 0;
                var up = leaping ? sin * 0.055f - 0.04f : sin2 * 0.012f - 0.02f;
                var roll = leaping ? 0 : gait.Heave;
                var pose = Body(pitch, up, sin * roll, cos * roll);
                // Spine and chest turn against the hips and the neck evens out the rest. In a
                // gallop the pitch factors 1, -1.1, -0.7 and 0.9 add up to 0.1, so the head barely
                // nods.
                pose.Add("Spine", -pitch * 1.1f, -sin * roll * 1.2f, -cos * roll * 0.6f);
                pose.Add("Chest", -pitch * 0.7f, -sin * roll * 0.8f, -cos * roll * 1.2f);
                pose.Add("Neck", headUp * 0.8f + (leaping ? 14 + pitch * 0.9f : sin2 * 3), sin * roll, cos * roll);
                pose.Add("Head", -headUp * 0.5f - (leaping ? 10 : sin2 * 2), sin * roll * 0.5f, 0);
                pose.Add("Tail", tailUp - (leaping ? 32 + pitch : 4), leaping ? 0 : sin * 8, 0);
                pose.Add("TailTip", leaping ? -8 - pitch : 4, leaping ? 0 : cos * 10, 0);
                for (var i = 0; i < Legs.Length; i++)
                {
                    // Turns the clip's phase into the leg's own, with 0 at its touchdown. The
                    // added 1 is needed because a remainder in C# keeps the sign: at 0.25 a leg
                    // with phase 0.5 is at 0.75, not -0.25.
                    var own = (at - order[i] + 1) % 1;
                    var foot = FootAt(own, gait, reach);
                    Plant(pose, i, foot);
                }
                return pose;
            },
            order.Select(down => new ClipEvent((down + 0.02f) % 1, "PlaySoundStep", stepSound))
        );
        return clip;
    }

    /// <summary>Foot offset at a phase of the gait cycle.</summary>
    /// <param name="at">Phase; 0 at touchdown.</param>
    /// <param name="reach">Forward offset at touchdown.</param>
    public static Foot FootAt(float at, AnimalGait gait, float reach)
    {
        // On the ground the foot moves back at constant speed, from reach through 0 at half the
        // planted time to -reach.
        if (at < gait.DutyFactor)
            return new Foot(reach * (1 - 2 * at / gait.DutyFactor));
        // In the air the foot eases from -reach back to reach, starting and ending at rest
        // relative to the body. The exponent 0.8 moves the highest point forward to about 42% of
        // the swing. A duty factor of 1 does not divide by zero here, as phases below 1 return
        // above.
        var swung = (at - gait.DutyFactor) / (1 - gait.DutyFactor);
        var ahead = swung * swung * (3 - 2 * swung);
        var lift = MathF.Sin(MathF.PI * MathF.Pow(swung, 0.8f));
        return new Foot(reach * (2 * ahead - 1), gait.Lift * lift, gait.Hang * lift);
    }

    /// <summary>
    /// The head takes back 60% of the neck's pitch. The argument up is a fraction of the hip
    /// height.
    /// </summary>
    KeyPose Body(float pitch, float up, float yaw, float roll) =>
        new()
        {
            { "Hips", new Vector3(pitch, yaw, roll), new Vector3(0, up * size, 0) },
            { "Neck", headUp, 0, 0 },
            { "Head", -headUp * 0.6f, 0, 0 },
            { "Tail", tailUp, 0, 0 },
        };

    /// <summary>Plants the feet at their bind positions: the two hind legs or all four.</summary>
    public KeyPose Stand(KeyPose pose, int legs = 4)
    {
        // A default foot has no offset, lift or pitch. The given pose is changed and returned, and
        // any earlier angles of the planted legs give way to the solved ones.
        for (var i = 0; i < legs; i++)
            Plant(pose, i, default);
        return pose;
    }

    /// <summary>Solves one leg with two-bone IK, keeping the joint's bind-pose bend direction.</summary>
    public void Plant(KeyPose pose, int leg, Foot foot)
    {
        var (top, joint, end) = (
            skeleton.PositionOf(Legs[leg].Upper),
            skeleton.PositionOf(Legs[leg].Lower),
            skeleton.PositionOf(Legs[leg].Foot)
        );
        // Depth of the straight line from foot to hip at the height of the joint. With the hip at
        // height 0.8 and depth 0, the foot at 0 and 0.1 and the joint at 0.4, it is 0.05; a joint
        // at depth 0 lies behind it and bends backwards. Hip and foot must differ in height.
        var straight = float.Lerp(end.Z, top.Z, (joint.Y - end.Y) / (top.Y - end.Y));
        skeleton.Plant(
            pose,
            Legs[leg],
            end + new Vector3(0, foot.Lift, foot.Ahead),
            Angles.ToRotation(foot.Pitch, 0, 0),
            joint.Z < straight ? -Vector3.UnitZ : Vector3.UnitZ
        );
    }

    public static AnimationClip Cycle(
        string name,
        float seconds,
        int keys,
        Func<float, KeyPose> pose,
        IEnumerable<ClipEvent>? events = null
    )
    {
        // Keys run from 0 to (keys - 1) / keys. The pose at 1 would repeat the one at 0, so the
        // function must be periodic or the loop will jump.
        var clip = new ClipBuilder(name, seconds, loops: true);
        for (var i = 0; i < keys; i++)
            clip.Pose((float)i / keys, pose((float)i / keys));
        foreach (var (at, method, argument) in events ?? [])
            clip.Event(at, method, argument);
        return clip.Build();
    }
}
