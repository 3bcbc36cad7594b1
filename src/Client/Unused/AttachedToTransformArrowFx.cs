using System.Numerics;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A pooled arrow that sticks in a target, or in the ground, for a while.</summary>
public sealed class AttachedToTransformArrowFx : PoolItemController, IUpdate
{
    static readonly Vector3 ParkedPosition = new(0, -100000, 0);

    float timeLeft;

    public FollowObject Follower { get; set; } = null!;

    /// <param name="offset">From the target; a world position if there is no target.</param>
    public void Init(Transform? target, Vector3 offset, Quaternion originRotation, float effectTime)
    {
        if (target is null)
        {
            Transform.SetWorldPose(offset, originRotation);
        }
        else
        {
            (Follower.Target, Follower.Offset) = (target, offset);
            Follower.SetRotationOffset(Quaternion.Inverse(target.Rotation) * originRotation);
        }
        timeLeft = effectTime;
        CallInited();
    }

    public void Update()
    {
        if (!InitedController)
            return;
        if (timeLeft <= 0 || (Follower.Target is { } target && !target.Object.Exists()))
            StopFollow();
        timeLeft -= World.Time.Delta;
    }

    /// <summary>Returns the arrow to its pool.</summary>
    public void StopFollow() => Dispose();

    public override void Prepare()
    {
        CallDispose();
        Follower.ResetFollow();
        Transform.Position = ParkedPosition;
    }
}
