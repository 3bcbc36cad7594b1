using System.Collections;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Shop.Payments;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>The parts of the map that stand in the world.</summary>
public sealed class GlobalMapContainer : Component
{
    public required GlobalMapPlayerContainer PlayerPoint { get; init; }

    public required GlobalMapLocationPointsContainer LocationPoints { get; init; }

    public required GlobalMapEventPointsContainer EventPoints { get; init; }

    public required RoadController RoadController { get; init; }

    public required QualitySetterGlobalMap GraphicsController { get; init; }

    public required GlobalMapCanvasController GlobalMapCanvasController { get; init; }
}

/// <summary>Controller of the world map scene. It wires views to the player's movement and holds no game state.</summary>
public sealed class GlobalMapController : SceneControllerBase, IMainSceneController
{
    public const string ObjectName = "map controller";

    /// <summary>Seconds for which a newly placed event is announced.</summary>
    const double EmergenceSeconds = 30;

    Routine? initRoutine;

    public required GlobalMapContainer Container { get; init; }

    public required GlobalMapUiController GlobalMapUiController { get; init; }

    public required ObjectsCacheItem ObjectPool { get; init; }

    public required DialogsController DialogsController { get; init; }

    public new GameManager Manager => base.Manager;

    public IUiController UiController => GlobalMapUiController;

    public bool IsHome => false;

    public override Exception? InitException => initRoutine?.Exception;

    public GlobalMapMovement Movement { get; private set; } = null!;

    /// <summary>Display data of the player's map.</summary>
    public GlobalMapViewDescription View { get; private set; } = null!;

    public GlobalOverlayDialogsController Overlays => GlobalMapUiController.Container.OverlayDialogsController;

    public CameraDrag CameraDrag => GlobalMapUiController.Container.MapCameraDrag;

    public void SetEnableFog(bool enable) => Container.GraphicsController.SetFogEnabled(enable);

    public override void Init(GameManager manager)
    {
        base.Init(manager);
        CallInited();
        initRoutine = StartRoutine(InitRoutine());
    }

    /// <summary>Runs the enter action of the location at which the player stands.</summary>
    public void EnterLocation()
    {
        if (Movement.IsMoving || Manager.GameSceneManager.IsSwitching)
            return;
        FactoryManager.Factory.Build<IEnterAction>(Movement.GlobalMapLocationDescription.EnterAction, Manager).Do();
    }

    /// <summary>Also cleans up after a failed initialization.</summary>
    protected override void OnDispose()
    {
        CallDispose();
        StopRoutines();
    }

    IEnumerator InitRoutine()
    {
        OnInit();
        yield return Wait.EndOfFrame;
        foreach (var wait in CompleteInit())
            yield return wait;
    }

    void OnInit()
    {
        var player = Manager.Player!;
        UntilDisposed.Add(new SubscriptionWatcher(Manager.PaymentsManager, player, Manager.AnalyticsManager)).Init();
        Movement = player.GlobalMapMovement;
        View = Manager.References.GlobalMapsView[Movement.GlobalMapDescription.Id];

        ObjectPool.FillScreenPool();
        Manager.CacheManager.Add(CacheType.Object, ObjectPool);
        UntilDisposed.Add(() => Manager.CacheManager.Remove(CacheType.Object));
        UntilDisposed.Add(Container.GraphicsController).Init(Manager);
        UntilDisposed.Add(Container.GlobalMapCanvasController).Init(Manager);
        CameraDrag.Transform.Position = Movement.MapPoints.GetV3Position(Movement.GlobalMapPointId);
        UntilDisposed.Add(CameraDrag).Init(Manager);

        UntilDisposed.Add(GlobalMapUiController).Init(Manager, this);
        UntilDisposed.Add(DialogsController).Init(Manager, this);
        Manager.ModelView.DialogsModel.SetDialogs(DialogsController);
        UntilDisposed.Add(Manager.ModelView.DialogsModel.ClearDialogs);
        player.RegularReward();

        UntilDisposed.Add(new GlobalMapPlayerController(this)).Attach();
        UntilDisposed.Add(new GlobalMapPointsController(this)).Attach();
        if (Manager.MapAssistHighlighter.ActiveTarget is { } guided)
            CameraDrag.Include(guided.Position, kept: CameraDrag.Transform.Position);
        Movement.MoveStarted += OnMoveStarted;
        UntilDisposed.Add(() => Movement.MoveStarted -= OnMoveStarted);

        var seconds = new SecondsRateSystem(Manager.TsNow);
        seconds.Add(Manager.ModelView.SecondsRate);
        Manager.Engine.Add(seconds);
        UntilDisposed.Add(() => Manager.Engine.Remove(seconds));

        Manager.SoundManager?.ChangeMusic("music_map", 2);
        foreach (var child in Children.Values)
            UntilDisposed.Add(child).Init(Manager);
        UntilDisposed.Add(new PlayerNotificationController(Manager, GlobalMapUiController)).Init();
        ShowOpeningNotices();
    }

    void ShowOpeningNotices()
    {
        if (Overlays.DiaryNotifyDialog.IsDue)
            Overlays.DiaryNotifyDialog.Show();
        if (Manager.References.Requirements["global_map_dialogs_tutorial"].Check(Manager.Player!))
            Overlays.TutorialDialog.Process(
                CameraDrag,
                ["tutorial_dialog_1", "tutorial_dialog_2", "tutorial_dialog_3"],
                enableSound: true
            );
        else
            Overlays.EmergenceDialog.Process(
                CameraDrag,
                Movement.Events.Values.Where(mapEvent =>
                    mapEvent.StartTs != 0 && Manager.TsNow.PlayClock.Now - mapEvent.StartTs <= EmergenceSeconds
                )
            );
    }

    void OnMoveStarted(GlobalMapMovement movement) =>
        Manager.LocationsManager.FreeMapLocation(movement.LastGlobalMapLocationDescription);
}

/// <summary>Hides the map's markers while a full-screen dialog covers them.</summary>
public sealed class GlobalMapCanvasController : ControllerBase
{
    public required SceneObject MapUiCanvas { get; init; }

    public void Init(GameManager manager)
    {
        var frame = manager.ModelView.UiFrameModelView;
        frame.OnDrawOnlyUpperUi += Hide;
        UntilDisposed.Add(() => frame.OnDrawOnlyUpperUi -= Hide);
        frame.OnDrawAll += Show;
        UntilDisposed.Add(() => frame.OnDrawAll -= Show);
        CallInited();
    }

    void Hide() => MapUiCanvas.Active = false;

    void Show() => MapUiCanvas.Active = true;
}
