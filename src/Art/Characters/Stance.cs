using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Characters;

/// <summary>A foot's offset from its bind position. Positive pitch stands on the toes, negative on the heel.</summary>
readonly record struct Foot(float Ahead = 0, float Lift = 0, float Pitch = 0, float Aside = 0, float Yaw = 0)
{
    public static Foot Lerp(Foot from, Foot to, float share) =>
        new(
            from.Ahead + (to.Ahead - from.Ahead) * share,
            from.Lift + (to.Lift - from.Lift) * share,
            from.Pitch + (to.Pitch - from.Pitch) * share,
            from.Aside + (to.Aside - from.Aside) * share,
            from.Yaw + (to.Yaw - from.Yaw) * share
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

    public static Stance Lerp(Stance from, Stance to, float share) =>
        new(
            Vector3.Lerp(from.Hips, to.Hips, share),
            Vector3.Lerp(from.HipsAngles, to.HipsAngles, share),
            Foot.Lerp(from.Left, to.Left, share),
            Foot.Lerp(from.Right, to.Right, share)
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
        var turned = Angles.ToRotation(foot.Pitch, foot.Yaw * outwards, 0);
        var touching = foot.Pitch > 0 ? Toes : Heel;
        var goal =
            HumanBody.Skeleton.PositionOf($"{side}Foot")
            + new Vector3(foot.Aside * outwards, foot.Lift, foot.Ahead)
            + touching
            - Vector3.Transform(touching, turned);
        var knee = Vector3.Transform(new Vector3(outwards * 0.12f, 0, 1), Angles.Turn(foot.Yaw * outwards));
        var leg = new Leg($"{side}Thigh", $"{side}Shin", $"{side}Foot");
        HumanBody.Skeleton.Plant(pose, leg, goal, turned, knee);
    }
}
