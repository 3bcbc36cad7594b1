using System.Numerics;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Play;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Markers;

/// <summary>A pooled attention marker over a scene object.</summary>
public sealed class NotifyMarkerController : PoolItemController, ILateUpdate
{
    public const string RadioKey = "radio_notify";
    public const string ChestHackedKey = "chest_hacked_notify";

    Transform camera = null!;
    Vector3 baseOffset;

    public SceneObject Root { get; set; } = null!;

    public FollowUi FollowUi { get; set; } = null!;

    public Image? ImageAttention { get; set; }

    public CustomText? TextLabel { get; set; }

    public bool IsShow => Root.Active;

    public void Init(Camera locationCamera)
    {
        camera = locationCamera.Transform;
        FollowUi.Init(locationCamera);
        TextLabel?.Object.Active = false;
        ImageAttention?.Object.Active = true;
    }

    /// <param name="scale">Horizontal scale.</param>
    /// <param name="offset">From the target, in canvas units at the default camera distance.</param>
    public void Show(Transform target, float scale, Vector3 offset)
    {
        Root.Transform.LocalScale = Root.Transform.LocalScale with { X = scale };
        Root.Transform.LocalPosition = baseOffset = offset;
        Root.Active = true;
        FollowUi.Follow(target, 0);
    }

    public void Hide() => Root.Active = false;

    /// <summary>Scales the offset with the zoom, so that the marker stays at the same height above its object.</summary>
    public void LateUpdate()
    {
        if (IsShow && camera.LocalPosition.Z < 0)
            Root.Transform.LocalPosition =
                baseOffset * (CameraSystemController.DefaultDistance / -camera.LocalPosition.Z);
    }

    public override void Prepare()
    {
        FollowUi.Dispose();
        Hide();
    }
}
