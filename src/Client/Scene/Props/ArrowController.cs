using System.Numerics;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Props;

/// <summary>A pooled arrow, on the string or in flight. Its origin is the nock.</summary>
public sealed class ArrowController : PoolItemController
{
    public const string PoolKey = "arrow";

    /// <summary>Follows the drawing hand, turned from the grip's axis to the line of fire.</summary>
    public required FollowObject FollowObject { get; init; }

    public void Hold(Transform palm)
    {
        FollowObject.Target = palm;
        FollowObject.SetRotationOffset(Angles.ToRotation(90, 0, 0));
        Object.Active = true;
    }

    public void Fly(Vector3 position, Vector3 target)
    {
        Transform.Position = position;
        if (Vector3.DistanceSquared(position, target) > 1e-4f)
            Transform.LookAt(target);
        Object.Active = true;
    }

    public override void Prepare()
    {
        FollowObject.ResetFollow();
        Object.Active = false;
    }
}

/// <summary>An arrow that stays stuck in a body or in the ground for a while.</summary>
public sealed class AttachedArrowFx : PoolItemController, IUpdate
{
    public const string PoolKey = "arrow_attached";

    float timeLeft;

    public required FollowObject FollowObject { get; init; }

    /// <summary>Starts at a world pose and from then on moves with <paramref name="body"/>, if there is one.</summary>
    public void Init(Transform? body, Vector3 position, Quaternion rotation, float effectTime)
    {
        Transform.SetWorldPose(position, rotation);
        (timeLeft, Object.Active) = (effectTime, true);
        if (body is null)
            return;
        FollowObject.Target = body;
        FollowObject.Offset = Vector3.Transform(position - body.Position, Quaternion.Inverse(rotation));
        FollowObject.SetRotationOffset(Quaternion.Inverse(body.Rotation) * rotation);
    }

    public void Update()
    {
        if (HasPool && ((timeLeft -= World.Time.Delta) < 0 || FollowObject.Target is { } body && !body.Object.Exists()))
            Dispose();
    }

    public override void Prepare()
    {
        FollowObject.ResetFollow();
        Object.Active = false;
    }
}
