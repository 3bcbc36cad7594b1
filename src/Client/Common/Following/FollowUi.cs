using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Following;

/// <summary>Base of screen widgets that stay over a point in the world.</summary>
public abstract class CanvasFollower : ControllerBase
{
    Camera camera = null!;

    /// <summary>All screen canvases share one space, so only the camera matters.</summary>
    public void Init(Camera targetCamera)
    {
        camera = targetCamera;
        CallInited();
    }

    public abstract void Stop();

    protected override void OnDispose() => Stop();

    protected void PlaceOver(Vector3 point)
    {
        var screen = camera.WorldToScreen(point);
        Transform.Position = World.Interface.ScreenToWorld(new Vector2(screen.X, screen.Y));
    }
}

/// <summary>Keeps a widget over a scene object.</summary>
public sealed class FollowUi : CanvasFollower, ILateUpdate
{
    Transform? target;

    /// <summary>In metres above the target.</summary>
    public float Height { get; set; }

    public void Follow(Transform? followed, float heightTarget)
    {
        (target, Height) = (followed, heightTarget);
        if (followed is null || !followed.Object.Exists())
            AnalyticsService.TrackClientError("error_id_54_reason_null");
        LateUpdate();
    }

    public override void Stop() => target = null;

    public void LateUpdate()
    {
        if (target is not null && target.Object.Exists())
            PlaceOver(target.Position + new Vector3(0, Height, 0));
    }
}

/// <summary>Keeps a widget over a fixed world point.</summary>
public sealed class FollowPoint : CanvasFollower, ILateUpdate
{
    Vector3 point;
    bool isFollowing;

    /// <summary>Changes the point without moving the widget yet.</summary>
    public void UpdatePoint(Vector3 value) => point = value;

    /// <summary>Places the widget once.</summary>
    public void SetPosition(Vector3 value) => PlaceOver(point = value);

    public void Follow(Vector3 value)
    {
        SetPosition(value);
        isFollowing = true;
    }

    public override void Stop() => isFollowing = false;

    public void LateUpdate()
    {
        if (isFollowing)
            PlaceOver(point);
    }
}
