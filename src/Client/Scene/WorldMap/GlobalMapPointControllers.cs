/*
 * Puts the locations and events of the world map on screen and turns clicks on them into trips.
 * One class keeps a controller per shown location, building it by the location's type and dropping
 * it when its event ends. The controllers share a base that fills the marker, handles clicks and
 * edge pointers, and gathers an undo step in Cleanup for what it sets up; Detach runs those steps.
 * Subclasses override Attach and a few hooks to choose the marker, the model and the timer. Attach
 * must therefore come before Detach, and a new controller is built for each showing.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>Creates a controller for every visible map location, and follows events as they appear and end.</summary>
public sealed class GlobalMapPointsController(GlobalMapController map) : IDisposable
{
    /// <summary>
    /// Controllers by location id. Add removes the old entry first, so a location has at most one.
    /// </summary>
    readonly Dictionary<string, GlobalMapPointController> points = [];

    public void Attach()
    {
        map.Container.LocationPoints.Init(map.Manager);
        foreach (var location in map.Movement.GlobalMapDescription.Locations.Values)
            AnalyticsService.RunIsolated(() =>
            {
                if (IsVisible(location))
                    Add(location);
            });
        map.Movement.EventSpawned += OnEventSpawned;
        // Subscribes to the events held now, visible or not; OnEventSpawned only adds a point and
        // no Ended handler.
        foreach (var mapEvent in map.Movement.Events.Values)
            mapEvent.Ended += OnEventEnded;
    }

    public void Dispose()
    {
        map.Movement.EventSpawned -= OnEventSpawned;
        foreach (var mapEvent in map.Movement.Events.Values)
            mapEvent.Ended -= OnEventEnded;
        // Loops over a copy of the keys, because Remove takes entries out of the dictionary
        // meanwhile.
        foreach (var id in points.Keys.ToList())
            Remove(id);
    }

    /// <summary>
    /// A location without an event depends on its requirement alone. One with an event shows only
    /// while that event is visible and placed here: if two locations name the same event, only the
    /// one it currently occupies gets a point.
    /// </summary>
    bool IsVisible(GlobalMapLocationDescription location)
    {
        var view = map.View.Locations[location.Id];
        return view.Event == ""
            ? view.IsVisibleRequirement.Check(map.Manager.Player!)
            : map.Movement.Events[view.Event] is { IsVisible: true } mapEvent && mapEvent.MapLocation == location;
    }

    void Add(GlobalMapLocationDescription location)
    {
        // Detaches the previous controller before the new one attaches, so the two never hold
        // handlers on the same marker together. The new one is stored before its Attach runs, so
        // Remove can still undo an Attach that stopped halfway.
        Remove(location.Id);
        (
            points[location.Id] = FactoryManager.Factory.Build<GlobalMapPointController>(location.Type, map, location)
        ).Attach();
    }

    void Remove(string locationId)
    {
        if (points.Remove(locationId, out var point))
            point.Detach();
    }

    void OnEventSpawned(GlobalMapMovement movement, GlobalMapEvent mapEvent) =>
        AnalyticsService.RunIsolated(() => Add(mapEvent.MapLocation!));

    void OnEventEnded(GlobalMapEvent mapEvent)
    {
        // A location whose view names no event is shown for its own sake and stays when an event
        // there ends.
        if (map.View.Locations[mapEvent.MapLocation!.Id].Event != "")
            Remove(mapEvent.MapLocation.Id);
    }
}

/// <summary>Shows one map location and opens the trip dialog when it is clicked.</summary>
public abstract class GlobalMapPointController(GlobalMapController map, GlobalMapLocationDescription location)
{
    /// <summary>
    /// Undo steps, added next to the code they undo. Whatever a subclass subscribes to or takes
    /// from a pool has to be added here, or it outlives the controller.
    /// </summary>
    protected Cleanup Cleanup { get; } = new();

    protected GlobalMapController Map => map;

    protected GlobalMapLocationDescription Location => location;

    protected GlobalMapLocationViewDescription View { get; } = map.View.Locations[location.Id];

    protected Player Player => map.Manager.Player!;

    protected Vector3 Position => map.Movement.MapPoints.GetV3Position(location);

    protected MapPointersController Pointers => map.GlobalMapUiController.Container.MapPointersController;

    public abstract void Attach();

    public void Detach() => Cleanup.Dispose();

    protected void Show(GlobalMapPointContainer marker)
    {
        var texts = map.World.Texts;
        marker.Init(map.UiController.MainCamera);
        marker.Icon.Sprite = map.Manager.LoadManager.GetSprite(View.Icon);
        // Read once, when the marker is shown; a later change to the bag does not reach the mark
        // until the point is built again.
        marker.Plate.BagMark.Active = map.Manager.LocationsManager.GlobalMap.HasLostBag(Player, location);
        marker.Follow(Position);
        marker.SetActive(true);
        ShowName();
        marker.OnClick += OnButtonClick;
        texts.LanguageChanged += ShowName;
        // Markers are reused, so a handler left behind would open the dialog of this location from
        // another one's marker.
        Cleanup.Add(() =>
        {
            marker.OnClick -= OnButtonClick;
            texts.LanguageChanged -= ShowName;
            marker.ClearTimer();
            marker.SetActive(false);
        });

        void ShowName() => marker.NameLabel.Text = GetName();
    }

    protected void OfferToGuidance(Transform anchor)
    {
        map.Manager.MapAssistRegistry.RegisterTarget(location.Id, anchor);
        Cleanup.Add(() => map.Manager.MapAssistRegistry.UnregisterTarget(location.Id));
    }

    /// <summary>Shows an edge pointer while a quest leads here, since the far shore lies outside the first view.</summary>
    /// <param name="unguided">Points here the rest of the time; null for no pointer.</param>
    protected void PointWhileGuided(Transform anchor, Sprite? icon, MapFollowPointer? unguided = null)
    {
        var guidance = map.Manager.MapAssistHighlighter;
        CachedPointerController? pointer = null;
        guidance.ActiveTargetChanged += Refresh;
        Cleanup.Add(() =>
        {
            guidance.ActiveTargetChanged -= Refresh;
            pointer?.Dispose();
            unguided?.Stop();
        });
        // The event reports only later changes, so the target that is active already is handled
        // here.
        Refresh();

        void Refresh()
        {
            // The old pointer goes first, so there is at most one guided pointer. The cleanup step
            // above shares this variable and so disposes the latest one.
            pointer?.Dispose();
            var isGuided = guidance.ActiveTarget == anchor;
            pointer = isGuided ? Pointers.FollowEvent(anchor, icon) : null;
            // The two pointers exclude each other: the guided one replaces the other while the
            // quest leads here, and the other resumes afterwards.
            if (isGuided)
                unguided?.Stop();
            else
                unguided?.Follow(anchor, hideIfVisible: true);
        }
    }

    protected virtual string GetName() => View.GetDisplayName(Player);

    protected void ShowIcons(GlobalMapPointWorldIconsOverlay? overlay)
    {
        if (overlay is null)
            return;
        overlay.Init(Player, map.UiController.MainCamera);
        overlay.SetIcons(View.IconOverlays);
        Cleanup.Add(overlay.Clear);
    }

    /// <summary>
    /// Leads from a click to the trip dialog. A click during a trip only notifies; a click on the
    /// current location, or while the question dialog can't be used, does nothing more than play
    /// the sound.
    /// </summary>
    protected void OnButtonClick()
    {
        map.Manager.PlaySound(UiSounds.Click);
        var (movement, question) = (map.Movement, map.Overlays.YesNoDialog!);
        if (movement.IsMoving)
            map.UiController.Notify(
                TextHelper.Translate("ui_map_already_travelling"),
                NotifyHudType.Neutral,
                isLimited: true
            );
        if (movement.IsMoving || movement.GlobalMapLocationDescription == location || !question.CanBeUsed)
            return;
        // Looks at the location being left, not the one clicked. The first notice whose
        // requirement the player meets wins, so the order of the list matters.
        var notice = map
            .View.Locations[movement.GlobalMapLocationDescription.Id]
            .ExitNotifies.Find(candidate => Player.References.Requirements[candidate.RequirementId].Check(Player));
        if (notice is null)
        {
            // With no notice there is nothing to ask, so this goes on as if the player had
            // confirmed.
            ShowGoToDialog(true);
            return;
        }
        question.Setup(notice.ContentId);
        question.AddOnConfirm(ShowGoToDialog);
        question.Show();
    }

    void ShowGoToDialog(bool isConfirmed)
    {
        if (!isConfirmed || map.Overlays.GoToDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.SetValues(location);
        dialog.Show();
    }
}

/// <summary>A fixed location. It stays visible whatever its requirements say; the trip dialog explains those.</summary>
public sealed class GlobalMapLocationPointController(GlobalMapController map, GlobalMapLocationDescription location)
    : GlobalMapPointController(map, location)
{
    public override void Attach()
    {
        var marker = Map.Container.LocationPoints.Get(Location.Id);
        Show(marker);
        ShowIcons(marker.IconsOverlay);
        OfferToGuidance(marker.RootTransform);
        if (View.TutorialPointContentId != "")
            marker.TutorialPointContainer.Show(Player, View.TutorialPointContentId);

        // Home keeps its own edge pointer while no quest leads there, and it returns below before
        // the timers, so it never shows one.
        var isHome = Location.Id == Map.Movement.HomeLocationId;
        PointWhileGuided(marker.RootTransform, marker.Icon.Sprite, isHome ? Pointers.HomePointer : null);
        if (isHome)
            return;
        // A code location takes precedence over a cooldown. If its countdown is at zero or above
        // the maximum, no timer is shown, even where a cooldown resource is set too.
        if (Location.CodeLocation != "")
        {
            var code = Map.Movement.CodeLocationsCollection[Location.CodeLocation];
            if (code.SecondsLeft is > 0 and <= CodeLocation.MaxCountdownSeconds)
                marker.SetTimer(code.GetUnlockedTime(), Player.TsNow.PlayClock);
        }
        else if (View.CooldownTimerResource != "")
        {
            marker.SetTimer(Player.Resources[View.CooldownTimerResource].GetAmount(), Player.TsNow);
        }
    }
}

/// <summary>A running event: its marker, countdown, model and edge pointer.</summary>
public class GlobalMapEventPointController(GlobalMapController map, GlobalMapLocationDescription location)
    : GlobalMapPointController(map, location)
{
    /// <summary>
    /// Set at the start of Attach; UpdateView and Create3DModel rely on it.
    /// </summary>
    GlobalMapEventPointContainer marker = null!;

    public GlobalMapEvent EventModel => Map.Movement.Events[View.Event];

    protected EventPoint3dController Model { get; private set; } = null!;

    /// <summary>True if its characters attack on sight, which turns its label red.</summary>
    protected virtual bool IsHostile => Location.IsSiege;

    /// <summary>
    /// The order matters: Show sets the icon that Create3DModel hands to the edge pointer, and
    /// Create3DModel sets the model that an override of UpdateView may use.
    /// </summary>
    public override void Attach()
    {
        marker = TakeMarker();
        Show(marker);
        marker.SetHostile(IsHostile);
        // Show has just activated the marker, so the requirements are applied after it.
        marker.SetActive(Location.Requirements.Check(Player, Arguments.None));
        foreach (var requirement in Location.Requirements.Values)
        {
            var observer = requirement.Observe(Player);
            // One requirement being met says nothing of the others, so the whole set is checked
            // again. With two unmet, meeting the first leaves the marker hidden. One that lapses
            // hides it without a check.
            observer.Completed += _ => marker.SetActive(Location.Requirements.Check(Player, Arguments.None));
            observer.Incompleted += _ => marker.SetActive(false);
            observer.Attach();
            Cleanup.Add(observer.Detach);
        }
        OfferToGuidance(Create3DModel());
        // Draws the present state, since Changed covers only what happens later.
        UpdateView(EventModel);
        EventModel.Changed += UpdateView;
        Cleanup.Add(() => EventModel.Changed -= UpdateView);
    }

    /// <summary>
    /// The event's own name is escaped so that characters in it are not read as markup.
    /// </summary>
    protected override string GetName() =>
        Location.IsSiege && EventModel.Name != "" ? Markup.Escape(EventModel.Name) : base.GetName();

    protected virtual void UpdateView(GlobalMapEvent mapEvent)
    {
        // A custom timer comes first, so it shows even while the event is paused or its view hides
        // the timer.
        if (View.IsCustomTimer)
            marker.SetTimer(Player.References.Amounts[View.CustomTimeAmountId].Generate(Player), Player.TsNow);
        else if (mapEvent.IsPaused || View.HideTimer)
            marker.ClearTimer();
        else
            marker.SetTimer(mapEvent.Ts, Player.TsNow.PlayClock);
    }

    protected virtual GlobalMapEventPointContainer TakeMarker()
    {
        var view = Map.Container.EventPoints.GetView();
        Cleanup.Add(() => Map.Container.EventPoints.Free(view));
        return view;
    }

    /// <summary>Returns the transform that stands for the event in the world.</summary>
    protected virtual Transform Create3DModel()
    {
        Model = Cleanup.Add(Map.Manager.CacheManager.Take<EventPoint3dController>(CacheType.Object, View.Event3dModel));
        Model.Init(Map.Manager, Position);
        Model.ColliderButton.OnClick += OnButtonClick;
        Cleanup.Add(() => Model.ColliderButton.OnClick -= OnButtonClick);
        ShowIcons(Model.IconsOverlay);
        // A preset event gets an edge pointer only while a quest leads to it; another event keeps
        // one until the controller is detached.
        if (EventModel.Description.IsPreset)
            PointWhileGuided(Model.Transform, marker.Icon.Sprite);
        else
            Cleanup.Add(Pointers.FollowEvent(Model.Transform, marker.Icon.Sprite));
        return Model.Transform;
    }
}

/// <summary>An event that marches on the player's home and arrives when its countdown ends.</summary>
public abstract class CommingToHomeEventPointController(
    GlobalMapController map,
    GlobalMapLocationDescription location,
    GlobalMapHordePointContainer horde
) : GlobalMapEventPointController(map, location)
{
    /// <summary>
    /// The base must run first: it shows the horde as this event's marker, and only then does the
    /// horde start from the event's position towards home, with the event's calculated time for the
    /// journey.
    /// </summary>
    public override void Attach()
    {
        base.Attach();
        var (movement, pointer) = (Map.Movement, GetPointer());
        horde.StartMove(
            Position,
            movement.MapPoints.GetV3Position(movement.GlobalMapDescription.Locations[movement.HomeLocationId]),
            EventModel.Description.CalculateEventTime(Player, movement.MapPoints.GetAssociatedPointId(Location))
        );
        pointer.Follow(horde.Point3d, hideIfVisible: true);
        Cleanup.Add(pointer.Stop);
    }

    protected abstract MapFollowPointer GetPointer();

    /// <summary>
    /// The horde is handed in, not taken from the pool, so no step to free it is added.
    /// </summary>
    protected override GlobalMapEventPointContainer TakeMarker() => horde;

    /// <summary>
    /// The horde's own point stands for the event. Model therefore stays null here, and the base's
    /// icons, model click and edge pointer are not set up.
    /// </summary>
    protected override Transform Create3DModel() => horde.Point3d;
}

/// <summary>An event whose model shows whether the raid on it has begun.</summary>
public sealed class GlobalMapStartRaidEventPointController(
    GlobalMapController map,
    GlobalMapLocationDescription location
) : GlobalMapEventPointController(map, location)
{
    protected override bool IsHostile => true;

    /// <summary>
    /// Runs once from Attach and again on each change of the event, so the model follows the raid's
    /// state.
    /// </summary>
    protected override void UpdateView(GlobalMapEvent mapEvent)
    {
        base.UpdateView(mapEvent);
        var level = Map.Manager.LocationsManager.GlobalMap.TryGetLoadedLocation(Location.Levels[mapEvent.Level]);
        // A level that is not loaded, or has no such resource, counts as calm. So does a tiny
        // remainder: 0.0005 is below the threshold, 0.002 is above it.
        var isAlerted =
            level is not null
            && level.Resources.TryGetValue("danger_level", out var danger)
            && danger.GetAmount() > 0.001;
        // Overrides the alert for a paused preset event whose pause value is within 1 of its full
        // time, or beyond it. With a time of 600, a pause value of 599.5 leaves 0.5 and counts as
        // untouched; 590 leaves 10 and does not.
        var isUntouched =
            mapEvent is { IsPaused: true, Description: PresetGlobalMapEventDescription preset }
            && preset.Time - mapEvent.PauseDeltaTime <= 1;
        (Model as StartRaidEventPoint3DController)?.SetStarted(isAlerted && !isUntouched);
    }
}

/// <summary>
/// Ties the type names in location descriptions to the controllers that GlobalMapPointsController
/// builds from them.
/// </summary>
sealed class GlobalMapPointTypes : TypeTable<GlobalMapPointController>
{
    public GlobalMapPointTypes()
    {
        Add<GlobalMapLocationPointController>("", "location");
        Add<GlobalMapEventPointController>("event");
        Add<GlobalMapStartRaidEventPointController>("start_raid");
    }
}
