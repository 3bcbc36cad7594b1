using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Following;

/// <summary>An arrow on the edge of a border rectangle that points towards a target outside it.</summary>
public abstract class EdgePointer : ControllerBase, ILateUpdate
{
    readonly Vector3[] corners = new Vector3[4];
    bool isFollowing;
    bool isActive;
    bool isEnabled = true;

    public Image PointerIcon { get; set; } = null!;

    /// <summary>The arrow's inset from the border.</summary>
    public float PointerOffset { get; set; } = 60;

    public RectTransform PointerTransform { get; set; } = null!;

    /// <summary>Placed on the border and turned towards the target.</summary>
    public RectTransform RootTransform { get; set; } = null!;

    /// <summary>Squared distance by which a target may pass the border and still count as inside.</summary>
    public float BorderOffset { get; set; } = 10;

    public RectTransform BorderRect { get; set; } = null!;

    /// <summary>True while a widget hides the target, which then counts as outside.</summary>
    public bool IsTargetCovered { get; set; }

    /// <summary>Kept after <see cref="Stop"/>.</summary>
    public Transform? Target { get; private set; }

    /// <summary>True if the arrow hides itself while the target is inside the border.</summary>
    public bool HideIfInvisible { get; private set; }

    /// <param name="hideIfVisible">False leaves the arrow's visibility to <see cref="ActivateIcons"/>.</param>
    public void Follow(Transform target, bool hideIfVisible)
    {
        (Target, HideIfInvisible, isFollowing) = (target, hideIfVisible, true);
        UpdatePosition(target);
    }

    public virtual void Stop()
    {
        ActivateIcons(false);
        isFollowing = false;
    }

    /// <summary>Suspends the pointer without forgetting its target.</summary>
    public void SetEnable(bool enabled)
    {
        isEnabled = enabled;
        PointerIcon.Enabled = isActive && isEnabled;
    }

    public virtual void ActivateIcons(bool state)
    {
        isActive = state;
        PointerIcon.Enabled = isActive && isEnabled;
    }

    public void LateUpdate()
    {
        if (isEnabled && isFollowing)
            UpdatePosition(Target!);
        OnLateUpdate();
    }

    protected override void OnDispose() => Stop();

    protected void InitPointer()
    {
        PointerTransform.AnchoredPosition = new Vector2(0, -PointerOffset);
        isEnabled = true;
        ActivateIcons(false);
        CallInited();
    }

    /// <summary>Maps a point in UI space onto the plane in which the target is measured.</summary>
    protected abstract Vector3 ToPlane(Vector3 point);

    protected abstract Vector3 FromPlane(Vector3 point);

    protected abstract Vector3 TargetOnPlane(Transform target);

    protected virtual void OnLateUpdate() { }

    protected virtual void OnUpdatePosition() { }

    void UpdatePosition(Transform target)
    {
        BorderRect.GetWorldCorners(corners);
        var center = (corners[0] + corners[2]) / 2;
        for (var i = 0; i < corners.Length; i++)
            corners[i] = ToPlane(corners[i]);
        var goal = TargetOnPlane(target);
        var offset = IsTargetCovered ? 0 : BorderOffset;
        var isOutside = Math3D.LineRectIntersection(out var crossing, ToPlane(center), goal, corners, offset);
        if (HideIfInvisible && (isOutside || IsTargetCovered) != isActive)
            ActivateIcons(!isActive);
        if (!isActive)
            return;

        var position = FromPlane(isOutside ? crossing : goal);
        RootTransform.Position = position;
        var angle = MathF.Atan2(position.X - center.X, position.Y - center.Y);
        RootTransform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -angle);
        OnUpdatePosition();
    }
}

/// <summary>Points at a target in the 3D scene, measured on the ground plane.</summary>
public class FollowPointer : EdgePointer
{
    Camera camera = null!;

    /// <summary>Raised with the target and its hide-if-visible mode.</summary>
    public event Action<Transform?, bool>? OnStopFollow;

    public virtual void Init(Camera targetCamera)
    {
        camera = targetCamera;
        InitPointer();
    }

    public override void Stop()
    {
        base.Stop();
        CallStopFollow();
    }

    public void CallStopFollow() => OnStopFollow?.Invoke(Target, HideIfInvisible);

    protected sealed override Vector3 ToPlane(Vector3 point) =>
        camera.ScreenToGround(World.Interface.WorldToScreen(point));

    protected sealed override Vector3 FromPlane(Vector3 point) => World.Interface.FromScene(camera, point);

    protected override Vector3 TargetOnPlane(Transform target) => target.Position with { Y = 0 };
}

/// <summary>Points at another UI element.</summary>
public class FollowUiPointer : EdgePointer
{
    public virtual void Init() => InitPointer();

    protected sealed override Vector3 ToPlane(Vector3 point) => point with { Z = 0 };

    protected sealed override Vector3 FromPlane(Vector3 point) => point;

    protected override Vector3 TargetOnPlane(Transform target) => ToPlane(target.Position);
}
