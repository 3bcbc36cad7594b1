using System.Numerics;
using Emberhold.Client.App.Pools;
using Emberhold.Client.Scene.Following;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Props;

/// <summary>An arrow model and how it is held.</summary>
public sealed class ArrowContainer : Component
{
    public FollowObject FollowObject { get; set; } = null!;

    public Quaternion BasePalmRotation { get; set; } = Quaternion.Identity;

    /// <summary>Euler angles while it is drawn from the quiver.</summary>
    public Vector3 TakeRotation { get; set; }

    public Vector3 TakeOffset { get; set; }
}

/// <summary>A pooled arrow, with one pose for each body type.</summary>
public sealed class ArrowController : PoolItemController
{
    public const string PoolKey = "arrow";

    int genderIndex;

    public ArrowContainer ManContainer { get; set; } = null!;

    public ArrowContainer WomanContainer { get; set; } = null!;

    public ArrowContainer Container => genderIndex == 0 ? ManContainer : WomanContainer;

    public void SetGenderView(int index) => genderIndex = index;

    /// <summary>Detaches the arrow and moves it out of sight.</summary>
    public void ClearPosition()
    {
        Container.Transform.SetWorldPose(new Vector3(0, -100000, 0), Quaternion.Identity);
        Container.FollowObject.ResetFollow();
    }
}
