using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Model.Combat.Throwing;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;

namespace Emberhold.Client.Scene.Props;

/// <summary>The pooled physics body of a thrown item.</summary>
public sealed class ThrowableItemController : PoolItemController, ILocationObjectTargetController
{
    public required Body Body { get; init; }

    public required PhysicalCollisionController PhysicalCollisionController { get; init; }

    public ILocationObject? LocationObject => PhysicalCollisionController.LocationObject;

    /// <summary>Makes collisions report this item.</summary>
    public void Init(ThrowableItem item) => PhysicalCollisionController.Init(item);

    public void SetVelocity(Vector3 velocity)
    {
        (Body.IsKinematic, Body.HasGravity) = (false, true);
        Body.Velocity = velocity;
    }

    public void StayOnGround()
    {
        Body.IsKinematic = true;
        Transform.Position = Transform.Position with { Y = 0 };
    }

    public override void Prepare()
    {
        Object.Active = false;
        PhysicalCollisionController.Dispose();
        (Body.IsKinematic, Body.HasGravity) = (true, false);
        Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
    }
}
