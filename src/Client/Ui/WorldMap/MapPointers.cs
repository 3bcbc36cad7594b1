/*
 * Connects pointers to map targets with the camera, so that clicking a pointer focuses its target.
 * MapPointersController sets up the three fixed pointers in Init and ties their disposal to its
 * own. FollowEvent takes further pointers from a pool and relies on that Init for the map and on
 * HomePointer for the border.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>An edge pointer with an upright icon. A click brings the camera to its target.</summary>
public sealed class MapFollowPointer : FollowPointer
{
    /// <summary>
    /// Null until Init; before that a click leaves the camera alone but still raises OnClickEvent.
    /// </summary>
    CameraDrag? cameraDrag;

    public event Action? OnClickEvent;

    public required Button Button { get; init; }

    public required Image Icon { get; init; }

    public void Init(CameraDrag drag)
    {
        cameraDrag = drag;
        Init(drag.Camera);
    }

    public override void ActivateIcons(bool state)
    {
        base.ActivateIcons(state);
        Button.Object.Active = state;
    }

    protected override void OnAwake() => Button.Clicked += OnFocusButtonClick;

    /// <summary>
    /// Undoes the rotation that the button would take from the pointer around it, so the icon stays
    /// upright.
    /// </summary>
    protected override void OnUpdatePosition() => Button.Transform.Rotation = Quaternion.Identity;

    /// <summary>
    /// Once Init has run, a click needs a Target. The camera moves before listeners hear of it.
    /// </summary>
    void OnFocusButtonClick()
    {
        cameraDrag?.Focus(Target!.Position);
        OnClickEvent?.Invoke();
    }
}

/// <summary>The variant for a target that is a widget.</summary>
public sealed class MapFollowUiPointer : FollowUiPointer
{
    public required Button Button { get; init; }

    /// <summary>Without it, clicks do nothing.</summary>
    public CameraDrag? CameraDrag { get; set; }

    public override void ActivateIcons(bool state)
    {
        base.ActivateIcons(state);
        Button.Object.Active = state;
    }

    /// <summary>
    /// A widget has no place on the map, so its position is turned into a screen point and then
    /// into the ground point under it. Without a CameraDrag the argument is not evaluated, so
    /// Target may be null then.
    /// </summary>
    protected override void OnAwake() =>
        Button.Clicked += () =>
            CameraDrag?.Focus(CameraDrag.Camera.ScreenToGround(World.Interface.WorldToScreen(Target!.Position)));

    protected override void OnUpdatePosition() => Button.Transform.Rotation = Quaternion.Identity;
}

/// <summary>A pooled pointer to an event or to the goal of a quest.</summary>
public sealed class CachedPointerController : SinglePoolItemController
{
    public const string PoolKey = "event_pointer";

    public required MapFollowPointer Pointer { get; init; }

    /// <summary>
    /// Takes the pointer along, so whoever called FollowEvent has just this one object to dispose.
    /// </summary>
    public override void Dispose()
    {
        Pointer.Dispose();
        base.Dispose();
    }
}

/// <summary>Owns the pointers to home and to its attackers, and hands out pointers to events.</summary>
public sealed class MapPointersController : ControllerBase
{
    GlobalMapController map = null!;

    public required MapFollowPointer HomePointer { get; init; }

    public required MapFollowPointer ZombiePointer { get; init; }

    public required MapFollowPointer RaidersPointer { get; init; }

    public void Init(GlobalMapController mapController)
    {
        map = mapController;
        UntilDisposed.Add(HomePointer).Init(map.CameraDrag);
        UntilDisposed.Add(ZombiePointer).Init(map.CameraDrag);
        UntilDisposed.Add(RaidersPointer).Init(map.CameraDrag);
        // The matching removal below reads the analytics manager again, so it must still be the
        // same object at disposal.
        HomePointer.OnClickEvent += map.Manager.AnalyticsManager.HomePointerClick;
        UntilDisposed.Add(() => HomePointer.OnClickEvent -= map.Manager.AnalyticsManager.HomePointerClick);
        CallInited();
    }

    /// <summary>The caller disposes the pointer.</summary>
    public CachedPointerController FollowEvent(Transform target, Sprite? icon)
    {
        // A pooled item may carry the icon and target of its last use, so border, sprite, camera
        // and target are all set anew.
        var item = map.Manager.CacheManager.Take<CachedPointerController>(
            CacheType.Object,
            CachedPointerController.PoolKey
        );
        item.ManagerInit(map.Manager);
        (item.Pointer.BorderRect, item.Pointer.Icon.Sprite) = (HomePointer.BorderRect, icon);
        item.Pointer.Init(map.CameraDrag);
        item.Pointer.Follow(target, hideIfVisible: true);
        return item;
    }
}
