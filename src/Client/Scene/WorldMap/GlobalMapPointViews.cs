using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Common.Tweens;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>The widgets of a marker. The timer's parent is hidden while nothing counts down.</summary>
/// <param name="BagMark">Shown while a bag of the player lies there.</param>
public sealed record GlobalMapPointPlate(
    SceneObject Root,
    FollowPoint FollowPoint,
    Button Button,
    Image Icon,
    CustomText NameLabel,
    SceneObject BagMark,
    CustomText Timer
);

/// <summary>The marker of a map location: a button that floats over its point, with a countdown.</summary>
public abstract class GlobalMapPointContainer : Component, IUpdate
{
    ITsNow? clock;
    double timerTs;
    long shownSeconds;

    public event Action? OnClick;

    public required GlobalMapPointPlate Plate { get; init; }

    public SceneObject Root => Plate.Root;

    public Button Button => Plate.Button;

    public FollowPoint FollowPoint => Plate.FollowPoint;

    public CustomText NameLabel => Plate.NameLabel;

    public Image Icon => Plate.Icon;

    protected double Now => clock!.Now;

    protected double TimerTs => timerTs;

    SceneObject TimerRoot => Plate.Timer.Object.Parent!;

    public virtual void Init(Camera camera)
    {
        FollowPoint.Init(camera);
        ClearTimer();
    }

    public void Follow(Vector3 point) => FollowPoint.Follow(point);

    public virtual void SetActive(bool active) => Root.Active = active;

    /// <summary>Counts down to a time of the clock, and hides the timer once that has passed.</summary>
    public void SetTimer(double targetTs, ITsNow tsNow)
    {
        (timerTs, clock, shownSeconds, TimerRoot.Active) = (targetTs, tsNow, -1, targetTs != 0);
        UpdateTimer();
    }

    public void ClearTimer() => (timerTs, TimerRoot.Active) = (0, false);

    public virtual void Update() => UpdateTimer();

    protected override void OnAwake() => Button.Clicked += CallClick;

    protected void CallClick() => OnClick?.Invoke();

    protected virtual string FormatTime(double seconds) => TextHelper.ParsTime(seconds);

    void UpdateTimer()
    {
        if (timerTs == 0)
            return;
        var seconds = Math.Ceiling(timerTs - Now).ToLong();
        if (seconds <= 0)
            ClearTimer();
        else if (seconds != shownSeconds)
            Plate.Timer.Text = FormatTime(shownSeconds = seconds);
    }
}

public class GlobalMapEventPointContainer : GlobalMapPointContainer
{
    /// <summary>State 1 is for hostile places.</summary>
    public StateElementBase? Mood { get; init; }

    public void SetHostile(bool isHostile) => Mood?.State = isHostile ? 1 : 0;
}

/// <summary>An event marker that advances on its target, trailing a line, and reaches it when its countdown ends.</summary>
public sealed class GlobalMapHordePointContainer : GlobalMapEventPointContainer
{
    (Vector3 Start, Vector3 Target, double Seconds)? march;

    public required LineRenderer Line { get; init; }

    public required Transform Point3d { get; init; }

    public override void SetActive(bool active)
    {
        base.SetActive(active);
        Point3d.Object.Active = Line.Object.Active = active;
    }

    /// <summary>Call after <see cref="GlobalMapPointContainer.SetTimer"/>.</summary>
    public void StartMove(Vector3 start, Vector3 target, double wayTime)
    {
        march = (start, target, wayTime);
        Update();
    }

    public override void Update()
    {
        base.Update();
        if (march is not var (start, target, seconds))
            return;
        var left = seconds > 0 ? (float)Math.Clamp((TimerTs - Now) / seconds, 0, 1) : 0;
        Point3d.Position = Vector3.Lerp(target, start, left);
        FollowPoint.UpdatePoint(Point3d.Position);
        Line.SetPoints([
            Point3d.Position with
            {
                Y = RoadController.Height,
            },
            target with
            {
                Y = RoadController.Height,
            },
        ]);
        Line.Enabled = left > 0;
        if (left == 0)
            march = null;
    }
}

/// <summary>The marker and landmark of a fixed location.</summary>
public sealed class GlobalMapLocationPointContainer : GlobalMapPointContainer
{
    /// <summary>The landmark, in the world.</summary>
    public required SceneObject RootGo { get; init; }

    public required ColliderButton ColliderButton { get; init; }

    public required TutorialPointContainer TutorialPointContainer { get; init; }

    public GlobalMapPointWorldIconsOverlay? IconsOverlay { get; init; }

    public Transform RootTransform => RootGo.Transform;

    /// <summary>The marker stays hidden while the landmark's region is closed.</summary>
    public override void SetActive(bool active)
    {
        RootGo.Active = active;
        base.SetActive(RootGo.ActiveInHierarchy);
    }

    protected override void OnAwake()
    {
        base.OnAwake();
        ColliderButton.OnClick += CallClick;
    }

    protected override string FormatTime(double seconds) =>
        seconds < 3600 ? TextHelper.ParsTimeDigits(seconds) : base.FormatTime(seconds);
}

/// <summary>A free list of event markers, which grows on demand.</summary>
public sealed class GlobalMapEventPointsContainer(Func<GlobalMapEventPointContainer> create)
{
    readonly Stack<GlobalMapEventPointContainer> free = [];

    public GlobalMapEventPointContainer GetView() => free.TryPop(out var view) ? view : create();

    public void Free(GlobalMapEventPointContainer view) => free.Push(view);
}

/// <summary>A region of the map that opens as a whole.</summary>
/// <param name="Animation">Played the first time that the region is shown on this device.</param>
public sealed record TierLocationPoints(
    string TierId,
    SceneObject Root,
    ScaleAnimation? Animation,
    Dictionary<string, GlobalMapLocationPointContainer> LocationPoints
);

/// <summary>The views of the fixed locations, by region.</summary>
public sealed class GlobalMapLocationPointsContainer(List<TierLocationPoints> tiers)
{
    public void Init(GameManager manager)
    {
        var preferences = manager.World.Preferences;
        foreach (var tier in tiers)
        {
            tier.Root.Active = MapTiers.IsOpen(manager.Player!, tier.TierId);
            if (!tier.Root.Active || preferences.GetInt(tier.TierId) != 0)
                continue;
            preferences.SetInt(tier.TierId, 1);
            if (tier.Animation is not { } opening)
                continue;
            opening.Transform.LocalScale = opening.From;
            opening.Play(false);
            manager.PlaySound("sounds_other_open_new_zone");
        }
    }

    public GlobalMapLocationPointContainer Get(string locationId) =>
        tiers.FindLast(tier => tier.LocationPoints.ContainsKey(locationId))?.LocationPoints[locationId]
        ?? throw new KeyNotFoundException($"The map has no view for '{locationId}'");
}

public static class MapTiers
{
    /// <summary>The content view "tiers" names each region's requirement.</summary>
    public static bool IsOpen(Player player, string tierId)
    {
        var tier = player.References.ContentViews["tiers"].ParamsNode.GetNode(tierId);
        return player.References.Requirements[tier.GetString("requirement_id")].Check(player);
    }
}

/// <summary>Detects a click on a world collider: a press that does not drag the map.</summary>
public sealed class ColliderButton : Component, IPointerDown, IPointerUp
{
    const float TapSeconds = 0.2f;
    const float MaxTapPixels = 30;

    /// <summary>A press that is longer than a tap and moves farther drags the map.</summary>
    const float MaxLongPressPixels = 8;

    double pressTime;
    Vector2 pressPosition;

    public event Action? OnClick;

    public void PointerDown(PointerEvent e) => (pressTime, pressPosition) = (World.Time.Now, e.Position);

    public void PointerUp(PointerEvent e)
    {
        var isTap = World.Time.Now - pressTime <= Math.Max(TapSeconds, World.Time.Delta + 0.001f);
        if (
            e.Button == PointerButton.Primary
            && Vector2.Distance(e.Position, pressPosition) < (isTap ? MaxTapPixels : MaxLongPressPixels)
        )
            OnClick?.Invoke();
    }
}
