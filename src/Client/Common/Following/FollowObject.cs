using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Following;

/// <summary>Keeps its object attached to a moving target without parenting it.</summary>
public sealed class FollowObject : Component, ILateUpdate
{
    Quaternion? rotationOffset;

    public Transform? Target { get; set; }

    /// <summary>From the target, in this object's rotation.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Keeps this rotation relative to the target instead of copying the target's.</summary>
    public void SetRotationOffset(Quaternion rotation) => rotationOffset = rotation;

    public void ResetFollow() => (Target, Offset, rotationOffset) = (null, Vector3.Zero, null);

    public void LateUpdate()
    {
        if (Target is null || !Target.Object.Exists())
            return;
        var rotation = Target.Rotation * (rotationOffset ?? Quaternion.Identity);
        Transform.SetWorldPose(Target.Position + Vector3.Transform(Offset, rotation), rotation);
    }
}
