/*
 * Builds the weapon, throwing and digging clips from small pose functions whose parameters are a
 * kick, a draw, a power or a lean. Turned sets legs and torso, a Reach call then puts the right
 * wrist where the item must be, and Hold, Recoil or a ClipBuilder turns the poses into a clip. Key
 * times are fractions of the clip length. Two-handed items add a constant left-hand IK weight
 * through WithIk or Curve. Static initialisers run in textual order, so shared poses and clips
 * must be declared above their users.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using static Emberhold.Art.Actors.HumanPoses;

namespace Emberhold.Art.Actors;

/// <summary>Human clips for spears, bows, pistols, guns fired from the hip and thrown items.</summary>
static class HumanWeaponClips
{
    /// <summary>Turns a hand so that its fingers point forward and a bow in it stands upright.</summary>
    static readonly Vector3 Upright = new(-90, 0, 0);

    /// <summary>
    /// Archer starts from this pose, so it must be initialised before the bow clips. The hips take
    /// 33 of the 55 degrees, the spine and chest 11 each.
    /// </summary>
    static readonly KeyPose SideOn = Turned(55, 0);

    /// <summary>A two-handed thrust that lands at the same moment as <see cref="HumanAttacks.Slash"/>.</summary>
    public static AnimationClip Thrust { get; } =
        new ClipBuilder("thrust", 0.8f)
            .Pose(0, Levelled(25, 0, 0.05f))
            .Pose(0.3f, Levelled(48, -0.08f, -0.22f))
            .Pose(0.46f, Levelled(2, 0.26f, 0.62f))
            .Pose(0.6f, Levelled(6, 0.22f, 0.54f))
            .Pose(1, Levelled(25, 0, 0.05f))
            .Curve("LeftHand0WeightIK", (0, 1))
            .Event(0.3f, "WeaponTrailsOn")
            .Event(0.55f, "WeaponTrailsOff", 0.15f)
            .Build();

    /// <summary>
    /// Same pose as the first and last keys of Thrust, so the attack leaves and rejoins the guard
    /// without a jump.
    /// </summary>
    public static AnimationClip SpearGuard { get; } = Hold("spear guard", Levelled(25, 0, 0.05f), "LeftHand0WeightIK");

    /// <summary>
    /// Same pose as the start of BowDraw and the end of BowRelease; keep the three equal or the bow
    /// will jump between clips.
    /// </summary>
    public static AnimationClip BowLowered { get; } = Hold("bow lowered", Archer(0, raised: 0.3f));

    /// <summary>Draws and then holds; it is long so that the full draw outlasts any aim.</summary>
    public static AnimationClip BowDraw { get; } =
        new ClipBuilder("bow draw", 8)
            .Pose(0, Archer(0, raised: 0.3f))
            .Pose(0.025f, Archer(0.1f))
            .Pose(0.075f, Archer(1))
            .Pose(1, Archer(1))
            .Build();

    /// <summary>Trembles at full draw.</summary>
    public static AnimationClip BowStrain { get; } =
        new ClipBuilder("bow strain", 0.2f, loops: true)
            .Pose(0, Archer(1))
            .Pose(0.5f, Archer(1.06f, raised: 0.97f))
            .Build();

    /// <summary>
    /// Draw values above 1 carry the string hand past full draw, since float.Lerp does not clamp:
    /// 1.35 puts it at z = 0.3 - 0.32 * 1.35 = -0.13, against -0.02 at full draw.
    /// </summary>
    public static AnimationClip BowRelease { get; } =
        new ClipBuilder("bow release", 0.5f)
            .Pose(0, Archer(1))
            .Pose(0.15f, Archer(1.35f))
            .Pose(0.5f, Archer(1.25f))
            .Pose(1, Archer(0, raised: 0.3f))
            .Build();

    public static AnimationClip PistolAim { get; } = Hold("pistol aim", Duellist(0));

    public static AnimationClip PistolShot { get; } = Recoil("pistol shot", 0.45f, Duellist);

    public static AnimationClip RifleAim { get; } = Hold("rifle aim", Shouldered(0), "LeftHand0WeightIK");

    public static AnimationClip RifleShot { get; } = Recoil("rifle shot", 0.5f, Shouldered, "LeftHand0WeightIK");

    public static AnimationClip HipAim { get; } = Hold("hip aim", FromHip(0), "LeftHand0WeightIK");

    public static AnimationClip HipShot { get; } = Recoil("hip shot", 0.6f, FromHip, "LeftHand0WeightIK");

    /// <summary>
    /// Runs only 0.16 seconds with 30% of the kick, so the wrist moves back 0.03 instead of 0.1 and
    /// repeated shots stay near the aim.
    /// </summary>
    public static AnimationClip HipBurst { get; } =
        Recoil("hip burst", 0.16f, static kick => FromHip(kick * 0.3f), "LeftHand0WeightIK");

    /// <summary>Holds an item behind the shoulder while aiming.</summary>
    public static AnimationClip ThrowAim { get; } = Hold("throw aim", WoundUp(0.5f));

    /// <summary>Shuffles the feet while the aim turns.</summary>
    public static Motion ThrowTurning { get; } = new("Rotation", (-1, Shuffle(-1)), (0, ThrowAim), (1, Shuffle(1)));

    /// <summary>The further the throw, the further back the arm.</summary>
    public static Motion ThrowWindUp { get; } =
        new(
            "ThrowDistance",
            (0, Hold("short throw", WoundUp(0))),
            (0.5f, ThrowAim),
            (1, Hold("long throw", WoundUp(1)))
        );

    /// <summary>Twists the upper body to point a weapon, in degrees to the right of the legs.</summary>
    public static Motion TwistedAim { get; } =
        new("AimAngle", (-120, Twisted(-120)), (0, Twisted(0)), (120, Twisted(120)));

    /// <summary>
    /// There is no key at 1; the clip loops from the toss at 0.78 back to the first pose. The wrist
    /// drops from 1.15 to 0.8 and rises again while the pitch swings from 52 down to -12.
    /// </summary>
    public static AnimationClip Dig { get; } =
        new ClipBuilder("dig", 1.2f, loops: true)
            .Pose(0, Shovelling(8, new Vector3(0.2f, 1.15f, 0.05f), 35))
            .Pose(0.3f, Shovelling(26, new Vector3(0.14f, 0.85f, 0.3f), 52))
            .Pose(0.55f, Shovelling(22, new Vector3(0.18f, 0.8f, 0.2f), 25))
            .Pose(0.78f, Shovelling(4, new Vector3(0.24f, 1.1f, 0.1f), -12))
            .Curve("LeftHand0WeightIK", (0, 1))
            .Build();

    /// <summary>A fighting stance with the torso turned to the right and the head facing forward.</summary>
    static KeyPose Turned(float yaw, float forward) =>
        Standing(
                new Vector3(0, -0.07f, forward),
                new Vector3(3 + forward * 50, yaw * 0.6f, 0),
                LeftFront with
                {
                    Ahead = 0.22f,
                },
                RightBack
            )
            .With(
                new KeyPose
                {
                    { "Spine", 3, yaw * 0.2f, 0 },
                    { "Chest", 2, yaw * 0.2f, 0 },
                    { "Neck", -3, yaw * -0.45f, 0 },
                    { "Head", -3, yaw * -0.5f, 0 },
                    { "LeftArm", -30, 0, -8 },
                    { "LeftForearm", -60, 20, 0 },
                }
            );

    /// <summary>
    /// Bends the torso before solving the arms, because a later bend would carry the wrists off
    /// their targets. The power terms in spine, chest and head yaw cancel (24 + 16 - 40 = 0), so
    /// the head keeps facing forward however far the body winds up.
    /// </summary>
    static KeyPose WoundUp(float power) =>
        Turned(40, -0.05f)
            .With(
                new KeyPose
                {
                    { "Spine", 8 - 16 * power, -4 + 24 * power, 0 },
                    { "Chest", 6 - 12 * power, 16 * power, 0 },
                    { "Head", -3, -40 * power, 0 },
                }
            )
            .Reach(
                1,
                Vector3.Lerp(new Vector3(0.34f, 1.45f, 0), new Vector3(0.26f, 1.66f, -0.58f), power),
                new Vector3(-170, 0, 0)
            )
            .Reach(
                -1,
                Vector3.Lerp(new Vector3(-0.16f, 1.1f, 0.45f), new Vector3(-0.04f, 1.62f, 0.45f), power),
                Upright
            );

    /// <param name="side">-1 left, 1 right.</param>
    static AnimationClip Shuffle(float side)
    {
        // The leg on the side of the turn steps first, then the other. The full pose between the
        // steps puts each lifted leg back down.
        var (pose, lead, trail) = (WoundUp(0.5f), AnimalParts.Side(side), AnimalParts.Side(-side));
        return new ClipBuilder("throw shuffle", 0.5f, loops: true)
            .Pose(0, pose)
            .Pose(0.25f, Lifted(lead))
            .Pose(0.5f, pose)
            .Pose(0.75f, Lifted(trail))
            .Build();

        // Both legs swing their thigh by the same signed yaw, so each step goes towards the turn.
        KeyPose Lifted(string leg) =>
            pose.With(new KeyPose { { $"{leg}Thigh", -34, side * 14, 0 }, { $"{leg}Shin", 62, 0, 0 } });
    }

    /// <summary>
    /// Here the twist comes after Reach on purpose: the arm is solved on a straight spine and then
    /// carried round by it. At 120 degrees, spine and chest turn 60 each. Starting from an empty
    /// pose leaves the legs without keys.
    /// </summary>
    static AnimationClip Twisted(float yaw) =>
        Hold(
            "twisted aim",
            new KeyPose()
                .Reach(1, new Vector3(0.14f, 1.46f, 0.52f), Vector3.Zero)
                .With(new KeyPose { { "Spine", 0, yaw / 2, 0 }, { "Chest", 0, yaw / 2, 0 } })
        );

    /// <summary>
    /// Forward shifts the hips and adds lean, while reach is the right wrist's own z. At the
    /// thrust's peak, 0.26 gives a hip pitch of 3 + 13 = 16 degrees with the wrist at 0.62.
    /// </summary>
    static KeyPose Levelled(float yaw, float forward, float reach) =>
        Turned(yaw, forward).Reach(1, new Vector3(0.15f, 1.14f, reach), new Vector3(-3, -4, 0));

    /// <summary>
    /// Raised lifts both hands together and draw pulls just the right one back. Neither is clamped,
    /// which BowStrain and BowRelease rely on to go past full draw.
    /// </summary>
    static KeyPose Archer(float draw, float raised = 1) =>
        SideOn
            .Reach(
                -1,
                new Vector3(0, float.Lerp(1.05f, 1.43f, raised), float.Lerp(0.4f, 0.64f, raised)),
                new Vector3(float.Lerp(-45, -90, raised), 0, 0)
            )
            .Reach(
                1,
                new Vector3(0.07f + draw * 0.08f, float.Lerp(1.1f, 1.46f, raised), float.Lerp(0.3f, -0.02f, draw)),
                Upright
            );

    /// <summary>
    /// Negative yaw brings the right shoulder forward for a one-handed aim. A kick of 1 lifts the
    /// wrist by 0.1, pulls it back by 0.1 and tips the barrel up 25 degrees.
    /// </summary>
    static KeyPose Duellist(float kick) =>
        Turned(-20, -0.02f * kick)
            .Reach(1, new Vector3(0.12f, 1.43f + 0.1f * kick, 0.54f - 0.1f * kick), new Vector3(-25 * kick, 0, 0));

    static KeyPose Shouldered(float kick) =>
        Turned(42 + 6 * kick, -0.04f * kick)
            .Reach(1, new Vector3(0.11f, 1.42f, 0.14f - 0.07f * kick), new Vector3(-9 * kick, 0, 0));

    static KeyPose FromHip(float kick) =>
        Turned(38 + 8 * kick, -0.06f * kick)
            .Reach(1, new Vector3(0.17f, 1.1f, 0.06f - 0.1f * kick), new Vector3(-4 - 10 * kick, -4, 0));

    /// <summary>
    /// The chest takes 60% of the spine's bend, so 26 gives 15.6. Both are set before Reach so that
    /// the wrist still lands on its target.
    /// </summary>
    static KeyPose Shovelling(float bend, Vector3 wrist, float pitch) =>
        Turned(28, 0)
            .With(new KeyPose { { "Spine", bend, 5, 0 }, { "Chest", bend * 0.6f, 5, 0 } })
            .Reach(1, wrist, new Vector3(pitch, -14, 0));

    static AnimationClip Hold(string name, KeyPose pose, string? ikCurve = null) =>
        WithIk(new ClipBuilder(name, 1, loops: true).Pose(0, pose), ikCurve);

    /// <summary>
    /// Rests in the aim pose for the first 40%, peaks at 50% and settles by the end. In the 0.5
    /// second rifle shot the kick starts at 0.2 and peaks at 0.25 seconds. Starting and ending on
    /// pose(0) matches the aim clip.
    /// </summary>
    static AnimationClip Recoil(string name, float seconds, Func<float, KeyPose> pose, string? ikCurve = null) =>
        WithIk(
            new ClipBuilder(name, seconds).Pose(0, pose(0)).Pose(0.4f, pose(0)).Pose(0.5f, pose(1)).Pose(1, pose(0)),
            ikCurve
        );

    /// <summary>
    /// One key at time 0 keeps the weight at 1 for the whole clip. Null leaves the curve out, as
    /// for the pistol and bow.
    /// </summary>
    static AnimationClip WithIk(ClipBuilder clip, string? curve) =>
        (curve is null ? clip : clip.Curve(curve, (0, 1))).Build();
}
