/*
 * Builds the roll, hit and death clips once, when the class is first initialized, and keeps them
 * in static properties. Each chain gives a name and a length in seconds, adds poses at normalized
 * times from 0 to 1, and ends in Build. Roll and Hit start and end in Ready, so they join the
 * standing pose at both ends, while Die ends in Fallen and leaves the body on the ground. Key
 * times scale with the clip length: 0.2 is 0.15 seconds into Roll but 0.1 seconds into Hit.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using static Emberhold.Art.Actors.HumanPoses;

namespace Emberhold.Art.Actors;

/// <summary>Human roll, hit reaction and death clips.</summary>
static class HumanFalls
{
    /// <summary>Forward shoulder roll.</summary>
    public static AnimationClip Roll { get; } =
        new ClipBuilder("roll", 0.75f)
            .Pose(0, Ready)
            .Pose(0.2f, Tucked(40, -0.34f))
            .Pose(0.36f, Tucked(130, -0.24f))
            .Pose(0.52f, Tucked(220, -0.6f))
            .Pose(0.68f, Tucked(305, -0.8f))
            .Pose(0.82f, Crouched)
            .Pose(1, Ready)
            .Build();

    /// <summary>Reaction to a hit from the front.</summary>
    public static AnimationClip Hit { get; } =
        new ClipBuilder("hit", 0.5f)
            .Pose(0, Ready)
            .Pose(
                0.2f,
                Standing(
                        new Vector3(0, -0.09f, -0.11f),
                        new Vector3(-9, 22, 0),
                        LeftFront with
                        {
                            Pitch = -14,
                        },
                        RightBack
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", -8, 8, 4 },
                            { "Chest", -10, 12, 5 },
                            { "Neck", 10, 0, 0 },
                            { "Head", 16, -10, 0 },
                            { "LeftArm", -42, 0, -34 },
                            { "LeftForearm", -84, 26, 0 },
                            { "RightArm", 10, 0, 34 },
                            { "RightForearm", -70, -20, 0 },
                        }
                    )
                    .With(HumanFaces.Pained)
            )
            .Pose(0.5f, new KeyPose { { "Chest", 9, 2, 0 }, { "Head", -8, -6, 0 } })
            .Pose(1, Ready)
            .Lag(0.05f, "Head", "LeftForearm", "RightForearm")
            .Build();

    /// <summary>The knees buckle, then the body falls on its back.</summary>
    public static AnimationClip Die { get; } =
        new ClipBuilder("die", 1.5f)
            .Pose(0, Ready)
            .Pose(
                0.16f,
                Standing(new Vector3(0.01f, -0.12f, -0.08f), new Vector3(-10, 16, 0), LeftFront, RightBack)
                    .With(
                        new KeyPose
                        {
                            { "Spine", -6, 6, 4 },
                            { "Chest", -8, 8, 6 },
                            { "Head", 18, -6, 8 },
                            { "LeftArm", -40, 0, -40 },
                            { "RightArm", -20, 0, 44 },
                        }
                    )
            )
            .Pose(
                0.42f,
                Standing(
                        new Vector3(0.03f, -0.56f, -0.2f),
                        new Vector3(-24, 12, 0),
                        LeftFront with
                        {
                            Ahead = 0.24f,
                        },
                        RightBack with
                        {
                            Ahead = 0.1f,
                        }
                    )
                    .With(
                        new KeyPose
                        {
                            { "Spine", 14, 4, 4 },
                            { "Chest", 14, 4, 4 },
                            { "Neck", 10, 0, 0 },
                            { "Head", 22, 0, 10 },
                            { "LeftArm", -30, 0, -34 },
                            { "LeftForearm", -40, 20, 0 },
                            { "RightArm", 8, 0, 34 },
                            { "RightForearm", -30, -20, 0 },
                        }
                    )
            )
            .Pose(
                0.6f,
                new KeyPose
                {
                    { "Hips", new Vector3(-80, 10, 0), new Vector3(0.04f, -0.82f, -0.34f) },
                    { "Spine", 4, 0, 0 },
                    { "Chest", 2, 0, 0 },
                    { "Neck", 4, 0, 0 },
                    { "Head", -6, 0, 12 },
                    { "LeftArm", -70, 0, -50 },
                    { "LeftForearm", -30, 20, 0 },
                    { "RightArm", -50, 0, 54 },
                    { "RightForearm", -30, -20, 0 },
                    { "LeftThigh", -52, 0, -10 },
                    { "LeftShin", 72, 0, 0 },
                    { "LeftFoot", 10, 0, 0 },
                    { "RightThigh", -34, 0, 12 },
                    { "RightShin", 50, 0, 0 },
                    { "RightFoot", 12, 0, 0 },
                }
            )
            .Pose(0.67f, new KeyPose { { "Chest", 8, 0, 0 }, { "Head", 8, 0, 12 } })
            .Pose(0.78f, Fallen)
            .Pose(1, Fallen)
            .Build();

    /// <summary>
    /// Sets the whole body for one moment of the roll: the limb angles are fixed and the caller
    /// turns and lowers the hips, which carry the tucked body round. Pitch keeps growing through
    /// the roll (40, 130, 220, 305) instead of wrapping, with at most 90 degrees between
    /// neighbouring tucked keys, so the direction of the turn stays clear. Height is the hip offset
    /// from standing in metres; it is highest at 130, when the head points down, and falls to -0.8
    /// as the body comes round to its feet. The left leg is folded 6 degrees tighter than the
    /// right.
    /// </summary>
    static KeyPose Tucked(float pitch, float height) =>
        new()
        {
            { "Hips", new Vector3(pitch, 0, 0), new Vector3(0, height, 0) },
            { "Spine", 34, 0, 0 },
            { "Chest", 30, 0, 0 },
            { "Neck", 24, 0, 0 },
            { "Head", 26, 0, 0 },
            { "LeftArm", -70, 0, 10 },
            { "LeftForearm", -70, 20, 0 },
            { "RightArm", -70, 0, -10 },
            { "RightForearm", -70, -20, 0 },
            { "LeftThigh", -112, 0, -4 },
            { "LeftShin", 126, 0, 0 },
            { "LeftFoot", 10, 0, 0 },
            { "RightThigh", -106, 0, 4 },
            { "RightShin", 120, 0, 0 },
            { "RightFoot", 10, 0, 0 },
        };

    /// <summary>
    /// The resting pose on the back, with hips pitched to -87 degrees and 0.84 m below standing. It
    /// follows closely from the key at 0.6 (-80 degrees, 0.82 m), so the body settles by a few
    /// degrees instead of jumping; change the two together. Die uses it at 0.78 and again at 1,
    /// which keeps the body still for the last 0.33 seconds of the 1.5. It has to stay a computed
    /// property or move above Die: a static field down here would still be null while Die is being
    /// initialized.
    /// </summary>
    static KeyPose Fallen =>
        new()
        {
            { "Hips", new Vector3(-87, 10, 0), new Vector3(0.04f, -0.84f, -0.34f) },
            { "Spine", -2, 0, 0 },
            { "Chest", -1, 0, 0 },
            { "Neck", 0, 0, 0 },
            { "Head", -4, 0, 24 },
            { "LeftArm", 16, 0, -56 },
            { "LeftForearm", -6, 0, 0 },
            { "RightArm", 16, 0, 66 },
            { "RightForearm", -6, 0, 40 },
            { "LeftThigh", -26, 0, -12 },
            { "LeftShin", 44, 0, 0 },
            { "LeftFoot", 22, 0, -8 },
            { "RightThigh", -8, 0, 12 },
            { "RightShin", 5, 0, 0 },
            { "RightFoot", 26, 0, 18 },
        };
}
