using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>A foot's offset from its bind position. Positive pitch stands on the toes, negative on the heel.</summary>
readonly record struct Foot(float Ahead = 0, float Lift = 0, float Pitch = 0, float Aside = 0, float Yaw = 0)
{
    public static Foot Lerp(Foot from, Foot to, float t) =>
        new(
            from.Ahead + (to.Ahead - from.Ahead) * t,
            from.Lift + (to.Lift - from.Lift) * t,
            from.Pitch + (to.Pitch - from.Pitch) * t,
            from.Aside + (to.Aside - from.Aside) * t,
            from.Yaw + (to.Yaw - from.Yaw) * t
        );
}

/// <summary>
/// A standing human pose given by hips and feet. The legs are solved with IK, so planted feet neither slide nor sink.
/// </summary>
sealed record Stance(Vector3 Hips, Vector3 HipsAngles, Foot Left, Foot Right)
{
    /// <summary>Contact points relative to the ankle.</summary>
    static readonly Vector3 Toes = new(0, -0.1f, 0.19f);
    static readonly Vector3 Heel = new(0, -0.1f, -0.09f);

    public static Stance Lerp(Stance from, Stance to, float t) =>
        new(
            Vector3.Lerp(from.Hips, to.Hips, t),
            Vector3.Lerp(from.HipsAngles, to.HipsAngles, t),
            Foot.Lerp(from.Left, to.Left, t),
            Foot.Lerp(from.Right, to.Right, t)
        );

    /// <summary>Converts to a key pose for the hips and legs.</summary>
    public KeyPose ToPose()
    {
        var pose = new KeyPose { { "Hips", HipsAngles, Hips } };
        AddLeg(pose, "Left", -1, Left);
        AddLeg(pose, "Right", 1, Right);
        return pose;
    }

    void AddLeg(KeyPose pose, string side, float outwards, Foot foot)
    {
        // The foot pivots on its contact point: toes or heel.
        var rotation = Angles.ToRotation(foot.Pitch, foot.Yaw * outwards, 0);
        var pivot = foot.Pitch > 0 ? Toes : Heel;
        var goal =
            HumanBody.Skeleton.PositionOf($"{side}Foot")
            + new Vector3(foot.Aside * outwards, foot.Lift, foot.Ahead)
            + pivot
            - Vector3.Transform(pivot, rotation);
        var knee = Vector3.Transform(new Vector3(outwards * 0.12f, 0, 1), Angles.FromYaw(foot.Yaw * outwards));
        var leg = new Leg($"{side}Thigh", $"{side}Shin", $"{side}Foot");
        HumanBody.Skeleton.Plant(pose, leg, goal, rotation, knee);
    }
}
