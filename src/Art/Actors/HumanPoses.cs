/*
 * Builds the key poses that human clips start from, end on or layer over, and the helpers that
 * derive new ones. Standing turns hips and feet into a pose, and With lays arm, spine and face
 * angles over it. Reach then solves one arm so that its wrist meets a point, and ReachBoth chains
 * two such calls with the left side mirrored. Static fields initialise in textual order, so the
 * two feet must stay above Ready.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Shared start and end poses, so that human clips blend into each other.</summary>
static class HumanPoses
{
    public static readonly Foot LeftFront = new(0.16f, Aside: 0.05f, Yaw: 6);
    public static readonly Foot RightBack = new(-0.17f, Aside: 0.06f, Yaw: 28);

    public static readonly KeyPose Ready = Standing(
            new Vector3(0, -0.05f, 0),
            new Vector3(3, 12, 0),
            LeftFront,
            RightBack
        )
        .With(
            new KeyPose
            {
                { "Spine", 5, -4, 0 },
                { "Chest", 5, -6, 0 },
                { "Neck", -3, 0, 0 },
                { "Head", -4, -4, 0 },
                { "LeftArm", -18, 0, -14 },
                { "LeftForearm", -62, 22, 0 },
                { "LeftHand", -8, 0, 0 },
                { "RightArm", -12, 0, 14 },
                { "RightForearm", -58, -14, 0 },
                { "RightHand", -6, 0, 0 },
            }
        )
        .With(HumanFaces.Determined);

    /// <summary>
    /// Hips, spine and chest pitch 24, 16 and 16 degrees, a bend of 56 in all, while the neck and
    /// head take back only 6, so the gaze stays low.
    /// </summary>
    public static readonly KeyPose Crouched = Standing(
            new Vector3(0, -0.43f, -0.08f),
            new Vector3(24, 0, 0),
            new Foot(0.2f, Aside: 0.08f, Yaw: 12),
            new Foot(-0.22f, Pitch: 42, Aside: 0.07f, Yaw: 16)
        )
        .With(
            new KeyPose
            {
                { "Spine", 16, 0, 0 },
                { "Chest", 16, 0, 0 },
                { "Neck", -4, 0, 0 },
                { "Head", -2, 0, 0 },
                { "LeftArm", -62, 0, 4 },
                { "LeftForearm", -26, 16, 0 },
                { "LeftHand", -14, 0, 0 },
                { "RightArm", -60, 0, -4 },
                { "RightForearm", -30, -16, 0 },
                { "RightHand", -14, 0, 0 },
            }
        );

    /// <summary>Stretches the curled fingers of both hands.</summary>
    public static readonly KeyPose OpenHands = new()
    {
        { "LeftFingers", PartPose.Rest with { Scale = new Vector3(0.42f, 1.5f, 1) } },
        { "RightFingers", PartPose.Rest with { Scale = new Vector3(0.42f, 1.5f, 1) } },
    };

    /// <summary>
    /// The middle key names just the chest and head. Its yaws, -6 and -4, equal those in Ready, so
    /// from Ready only the pitch moves: chest 5 to 2.5, head -4 to -2. A pose with other yaws would
    /// also twist.
    /// </summary>
    public static AnimationClip Breathing(string name, KeyPose pose) =>
        new ClipBuilder(name, 2.4f, loops: true)
            .Pose(0, pose)
            .Pose(0.5f, new KeyPose { { "Chest", 2.5f, -6, 0 }, { "Head", -2, -4, 0 } })
            .Build();

    /// <summary>Returns a copy of the pose with one wrist at a model-space position, solved with IK.</summary>
    /// <param name="side">-1 left, 1 right.</param>
    /// <param name="handAngles">Model-space Euler angles; zero hangs down with a held item pointing forward.</param>
    public static KeyPose Reach(this KeyPose pose, float side, Vector3 wrist, Vector3 handAngles)
    {
        // Plant writes into the pose it is given, so work on a copy; otherwise shared poses such
        // as Ready would change.
        var (name, reaching) = (AnimalParts.Side(side), pose.With([]));
        // Shoulder and wrist alone leave the elbow free to swing around the line between them.
        // This picks outward, down and back, mirrored by side.
        var elbow = new Vector3(side * 0.7f, -0.5f, -0.6f);
        HumanBody.Skeleton.Plant(
            reaching,
            new Leg($"{name}Arm", $"{name}Forearm", $"{name}Hand"),
            wrist,
            Angles.ToRotation(handAngles),
            elbow
        );
        return reaching;
    }

    /// <summary>Places both wrists symmetrically; the arguments describe the right one.</summary>
    public static KeyPose ReachBoth(this KeyPose pose, Vector3 wrist, Vector3 handAngles) =>
        pose.Reach(1, wrist, handAngles).Reach(-1, wrist * new Vector3(-1, 1, 1), handAngles * new Vector3(1, -1, -1));

    public static KeyPose Standing(Vector3 hips, Vector3 hipsAngles, Foot left, Foot right) =>
        new Stance(hips, hipsAngles, left, right).ToPose();
}
