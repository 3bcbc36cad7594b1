/*
 * Computes looping human clips from formulas instead of hand-made keys. Make samples a Gait over
 * one cycle: FootAt places the feet, Stance turns hips and feet into a pose, then torso and arm
 * angles are added and held arms, if given, replace the swing. MakeIdle does the same for standing
 * clips, with breathing, weight shifts and glances. Holding combines both into a set for one arm
 * pose. Static initializers run in textual order, so a gait must stand above the clips that read
 * it; below Sneaking, SneakGait would still be null when used.
 */
using System.Numerics;
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>Human idle and locomotion clips. Feet do not slide at each gait's nominal speed.</summary>
static class HumanGaits
{
    /// <summary>Nominal gait speeds in m/s.</summary>
    public const float SneakSpeed = 1.1f;
    /// <summary>
    /// Also fixes where the walk sits on the MoveSpeed scale: 1.5 / 4.2 is about 0.36.
    /// </summary>
    public const float WalkSpeed = 1.5f;
    /// <summary>
    /// MoveSpeed 1 stands for this speed, so changing it moves the blend points of the other gaits
    /// too.
    /// </summary>
    public const float RunSpeed = 4.2f;

    /// <summary>
    /// An even count gives both steps the same sample phases, half a cycle apart.
    /// </summary>
    const int KeysPerCycle = 24;

    /// <summary>
    /// A duty factor above 0.5 makes the planted times overlap: here both feet are down for 2 * 0.6
    /// - 1 = 0.2 of the cycle.
    /// </summary>
    static readonly Gait WalkGait = new()
    {
        Seconds = 1.04f,
        Speed = WalkSpeed,
        DutyFactor = 0.6f,
        Drop = 0.045f,
        Bounce = 0.018f,
        Lean = 4,
        Lift = 0.05f,
        Sway = 0.022f,
        Twist = 7,
        ArmSwing = 26,
        Elbow = 20,
        StepSound = 1,
    };

    /// <summary>
    /// With a duty factor below 0.5 the body leaves the ground: 1 - 2 * 0.34 = 0.32 of the cycle
    /// has no foot planted.
    /// </summary>
    static readonly Gait RunGait = new()
    {
        Seconds = 0.64f,
        Speed = RunSpeed,
        DutyFactor = 0.34f,
        Drop = 0.075f,
        Bounce = 0.045f,
        Lean = 15,
        Lift = 0.36f,
        Sway = 0.012f,
        Twist = 11,
        ArmSwing = 42,
        Elbow = 78,
        StepSound = 2,
    };

    public static AnimationClip Idle { get; } = MakeIdle("idle", 0.028f, 0, 0);

    public static AnimationClip Walk { get; } = Make("walk", WalkGait);

    public static AnimationClip Run { get; } = Make("run", RunGait);

    /// <summary>
    /// Must stay above Sneaking, whose initializer reads it twice.
    /// </summary>
    static readonly Gait SneakGait = new()
    {
        Seconds = 1.25f,
        Speed = SneakSpeed,
        DutyFactor = 0.66f,
        Drop = 0.2f,
        Bounce = 0.012f,
        Lean = 38,
        Lift = 0.1f,
        Sway = 0.03f,
        Twist = 8,
        ArmSwing = 14,
        Elbow = 62,
        StepSound = 1,
    };

    /// <summary>Crouched walk; the faster clip takes quicker and longer steps.</summary>
    public static Motion Sneaking { get; } =
        new(
            "MoveSpeed",
            (SneakSpeed / RunSpeed, Make("sneak", SneakGait)),
            (0.7f, Make("scurry", SneakGait with { Speed = 0.7f * RunSpeed, Seconds = 0.62f, DutyFactor = 0.52f }))
        );

    /// <summary>
    /// The idle that goes with Sneaking: its deep drop and lean of 36 are close to the 0.2 and 38
    /// of SneakGait, so starting to move changes the posture little.
    /// </summary>
    public static AnimationClip Lurk { get; } = MakeIdle("lurk", 0.22f, 36, 48);

    /// <summary>Hostile idle: hunched, arms away from the body.</summary>
    public static AnimationClip Threaten { get; } = MakeIdle("threaten", 0.07f, 20, 26, armsOut: 13);

    /// <summary>
    /// Keeps WalkSpeed so that it can take the place of Walk at the same blend point.
    /// </summary>
    public static AnimationClip Stalk { get; } =
        Make(
            "stalk",
            new Gait
            {
                Seconds = 1.1f,
                Speed = WalkSpeed,
                DutyFactor = 0.6f,
                Drop = 0.085f,
                Bounce = 0.026f,
                Lean = 17,
                Lift = 0.07f,
                Sway = 0.04f,
                Twist = 11,
                ArmSwing = 20,
                Elbow = 44,
                ArmsOut = 11,
                StepSound = 1,
            }
        );

    /// <summary>Idle, walk and run with the arms held in a fixed pose.</summary>
    public static Locomotion Holding(string name, KeyPose arms, float hunch, params int[] modes) =>
        new(
            name,
            MakeIdle(name, 0.04f + hunch * 0.002f, hunch, 0, arms: arms),
            new Motion(
                "MoveSpeed",
                (WalkSpeed / RunSpeed, Make(name, WalkGait with { Arms = arms, Lean = WalkGait.Lean + hunch })),
                (1, Make(name, RunGait with { Arms = arms }))
            ),
            modes
        );

    /// <summary>
    /// Distances are in metres and angles in degrees. DutyFactor must lie strictly between 0 and 1,
    /// because FootAt divides by it and by its remainder.
    /// </summary>
    sealed record Gait
    {
        /// <summary>Cycle length (two steps).</summary>
        public float Seconds { get; init; }

        /// <summary>
        /// Ground speed in m/s; together with Seconds and DutyFactor it sets the stride length.
        /// </summary>
        public float Speed { get; init; }

        /// <summary>Fraction of the cycle during which a foot is planted.</summary>
        public float DutyFactor { get; init; }

        /// <summary>Hip drop relative to standing.</summary>
        public float Drop { get; init; }

        /// <summary>
        /// Hip travel above and below Drop; the walk moves between -0.063 and -0.027.
        /// </summary>
        public float Bounce { get; init; }

        /// <summary>
        /// Total forward bend, split 0.4, 0.35 and 0.25 over hips, spine and chest; neck and head
        /// take back 0.8 of it to keep the gaze up.
        /// </summary>
        public float Lean { get; init; }

        /// <summary>
        /// Peak foot height; a value above 0.2 also switches FootAt to its running foot angles.
        /// </summary>
        public float Lift { get; init; }

        public float Sway { get; init; }

        public float Twist { get; init; }

        public float ArmSwing { get; init; }

        public float Elbow { get; init; }

        /// <summary>
        /// Extra angle of the upper arms away from the body, 0 unless set.
        /// </summary>
        public float ArmsOut { get; init; }

        /// <summary>
        /// Value sent with both PlaySoundStep events of the cycle.
        /// </summary>
        public int StepSound { get; init; }

        /// <summary>Replaces the arm swing.</summary>
        public KeyPose Arms { get; init; } = [];
    }

    /// <summary>The left foot lands at phase 0, the right at 0.5.</summary>
    static AnimationClip Make(string name, Gait gait)
    {
        var clip = new ClipBuilder(name, gait.Seconds, loops: true);
        // Phase 1 equals phase 0, so the last key is at 23/24 and looping closes the gap.
        for (var i = 0; i < KeysPerCycle; i++)
        {
            var at = (float)i / KeysPerCycle;
            // The quarter-cycle shift makes this a cosine: 1 when the left foot lands, -1 when the
            // right does.
            var (twist, _) = MathF.SinCos(MathF.Tau * (at + 0.25f));
            // Lowest as each foot takes the weight, twice per cycle.
            var bounce = -MathF.Cos(2 * MathF.Tau * (at - gait.DutyFactor * 0.3f));
            var sway = -MathF.Sin(MathF.Tau * (at + 0.02f));
            var stance = new Stance(
                new Vector3(sway * gait.Sway, -gait.Drop + bounce * gait.Bounce, 0),
                new Vector3(gait.Lean * 0.4f, twist * gait.Twist, sway * 3),
                FootAt(at, gait),
                FootAt((at + 0.5f) % 1, gait)
            );
            var pose = stance.ToPose();
            // The yaw factors from hips to head, 1 - 0.8 - 1.1 + 0.5 + 0.4, add up to 0, so the
            // face stays forward while the shoulders turn against the hips. Rebalance them
            // together.
            pose.Add("Spine", gait.Lean * 0.35f - bounce * 1.2f, -twist * gait.Twist * 0.8f, -sway * 2.5f);
            pose.Add("Chest", gait.Lean * 0.25f - bounce * 1.5f, -twist * gait.Twist * 1.1f, -sway * 1.5f);
            pose.Add("Neck", -gait.Lean * 0.4f + bounce, twist * gait.Twist * 0.5f, 0);
            pose.Add("Head", -gait.Lean * 0.4f + bounce * 1.5f, twist * gait.Twist * 0.4f, sway);
            // The left arm is fully back as the left foot lands in front, and the right arm gets
            // the opposite sign.
            AddArm(pose, "Left", -1, twist, gait);
            AddArm(pose, "Right", 1, -twist, gait);
            clip.Pose(at, pose.With(gait.Arms));
        }
        return clip.Lag(0.04f, "LeftForearm", "RightForearm", "Head")
            .Lag(0.07f, "LeftHand", "RightHand")
            .Event(0.02f, "PlaySoundStep", gait.StepSound)
            .Event(0.52f, "PlaySoundStep", gait.StepSound)
            .Build();
    }

    /// <summary>Adds the arm swing.</summary>
    /// <param name="back">1 fully back, -1 fully forward.</param>
    static void AddArm(KeyPose pose, string side, float outwards, float back, Gait gait)
    {
        pose.Add($"{side}Arm", back * gait.ArmSwing + 4, 0, outwards * (7 + gait.Elbow * 0.06f + gait.ArmsOut));
        pose.Add($"{side}Forearm", -gait.Elbow + back * 14, -outwards * gait.Elbow * 0.25f, 0);
        pose.Add($"{side}Hand", -6 + back * 8, 0, 0);
    }

    /// <summary>Foot offset at a phase of the cycle.</summary>
    /// <param name="at">Phase; 0 at touchdown.</param>
    static Foot FootAt(float at, Gait gait)
    {
        // Half the ground covered while planted: the walk gives 1.5 * 1.04 * 0.6 / 2 = 0.468 m.
        // The foot moves from +reach to -reach in that time, exactly at ground speed, so it does
        // not slide.
        var reach = gait.Speed * gait.Seconds * gait.DutyFactor / 2;
        var running = gait.Lift > 0.2f;
        var landing = running ? -6f : -20f;
        var pushing = running ? 52f : 38f;
        if (at < gait.DutyFactor)
        {
            var stood = at / gait.DutyFactor;
            // Rolls from the landing angle to flat in the first 15%, stays flat until 60% because
            // SmoothStep clamps negative input to 0, then tips up to the pushing angle.
            var pitch = stood < 0.15f ? landing * (1 - stood / 0.15f) : pushing * SmoothStep((stood - 0.6f) / 0.4f);
            return new Foot(reach * (1 - 2 * stood), 0, pitch);
        }
        // The swing starts at -reach with the pushing angle and ends at +reach with the landing
        // angle, matching both ends of the planted part.
        var swung = (at - gait.DutyFactor) / (1 - gait.DutyFactor);
        // The exponent puts the highest point at about 40% of the swing instead of the middle.
        var lift = MathF.Sin(MathF.PI * MathF.Pow(swung, 0.75f));
        return new Foot(
            -reach + 2 * reach * SmoothStep(swung) + (running ? 0.1f * MathF.Sin(MathF.PI * swung) : 0),
            gait.Lift * lift,
            pushing * (1 - SmoothStep(swung / 0.6f)) + landing * SmoothStep((swung - 0.55f) / 0.45f)
        );
    }

    static AnimationClip MakeIdle(
        string name,
        float drop,
        float lean,
        float bentArms,
        float armsOut = 0,
        KeyPose? arms = null
    )
    {
        var clip = new ClipBuilder(name, 10, loops: true);
        // Four keys per breath hit its peaks exactly (0, 1, 0, -1); with 8 keys the breath would
        // be sampled as 0 throughout.
        const int keys = 16;
        for (var i = 0; i < keys; i++)
        {
            var at = (float)i / keys;
            // Four breaths while the weight rests on one leg and then on the other.
            var breath = MathF.Sin(4 * MathF.Tau * at);
            var wave = MathF.Sin(MathF.Tau * at);
            // Flattens the sine near its ends so the weight lingers on a leg: 0.71 becomes 0.88,
            // while 1 stays 1.
            var weight = wave * (1.5f - 0.5f * wave * wave);
            // Cubing keeps the sign but shrinks small values, 0.5 to 0.125, so the head rests near
            // the middle between glances. It trails the weight shift by 1.2 of the 10 seconds.
            var look = MathF.Pow(MathF.Sin(MathF.Tau * (at - 0.12f)), 3);
            var pose = new Stance(
                new Vector3(0.012f + weight * 0.034f, -drop - MathF.Abs(weight) * 0.006f - breath * 0.003f, 0),
                new Vector3(1 + lean * 0.4f, 3 + weight * 2.5f, weight * 3.2f),
                new Foot(0.045f, Aside: 0.03f, Yaw: 14),
                new Foot(-0.04f, Aside: 0.025f, Yaw: 18)
            ).ToPose();
            pose.Add("Spine", 2.5f + lean * 0.35f - breath, -1, -weight * 2.6f);
            pose.Add("Chest", 3 + lean * 0.25f - breath * 2.2f, -2 + look * 5, -weight * 1.8f);
            pose.Add("Neck", -1 - lean * 0.4f + breath, look * 8, 0);
            pose.Add("Head", -2 - lean * 0.4f + breath * 0.8f, look * 18, weight * 1.5f);
            pose.Add("LeftArm", 2 + breath * 0.8f - weight, 0, -8 - armsOut - breath * 1.4f);
            pose.Add("RightArm", 7 + breath * 0.8f + weight, 0, 8 + armsOut + breath * 1.4f);
            pose.Add("LeftForearm", -30 - bentArms - breath * 1.5f, 16, 0);
            pose.Add("RightForearm", -19 - bentArms - breath * 1.5f, -10, 0);
            pose.Add("LeftHand", 4, 0, 0);
            pose.Add("RightHand", 12, 0, 0);
            clip.Pose(at, pose.With(arms ?? []));
        }
        return clip.Blink(0.13f, 0.42f, 0.47f, 0.81f).Lag(0.02f, "LeftForearm", "RightForearm", "Head").Build();
    }

    /// <summary>
    /// Clamping is part of the contract: FootAt passes values below 0 and above 1 to hold an angle
    /// before and after its ramp.
    /// </summary>
    static float SmoothStep(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }
}
