using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.BattlePass;
using Emberhold.Client.Ui.Death;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.Hud.Emotions;
using Emberhold.Client.Ui.Hud.Minimap;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Hud.Status;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

public sealed class BattleUiContainer : Component
{
    public required Camera MainCamera { get; init; }

    /// <summary>For widgets that follow scene objects; drawn below <see cref="MainCanvas"/>.</summary>
    public required Canvas HudCanvas { get; init; }

    public required Canvas MainCanvas { get; init; }

    public required MainUiController MainUiController { get; init; }

    /// <summary>Shown instead of the HUD's bars while the HUD is off.</summary>
    public required WindowVitals WindowVitals { get; init; }

    public required QuestPanelView QuestPanelView { get; init; }

    public required BuilderUiController BuilderUiController { get; init; }

    public required BuildButtonsController BuildButtonsController { get; init; }

    public required DamageWarning DamageWarning { get; init; }

    public required EmotionsController EmotionsController { get; init; }

    public required DpadController DpadController { get; init; }

    public required VirtualCursorController VirtualCursorController { get; init; }

    public required TooltipManager TooltipManager { get; init; }

    public required NotificationController NotificationController { get; init; }

    public required SpeechController SpeechController { get; init; }

    public required MiniMapRenderer MiniMapRenderer { get; init; }

    public required DeathScreenController DeathScreenController { get; init; }

    public required DamageVignetController DamageVignetController { get; init; }

    public required OverlayDialogsController OverlayDialogsController { get; init; }

    public required FollowPointer FollowPointer { get; init; }

    /// <summary>Shared by the healer, raider and NPC markers.</summary>
    public required FollowPointer HealerFollowPointer { get; init; }

    /// <summary>Points at the marked enemy.</summary>
    public required FollowPointer EnemyFollowPointer { get; init; }

    public required StatusController FollowStats { get; init; }

    public required ConnectionController ConnectionController { get; init; }
}

/// <summary>Root of the play scene's HUD. Initializes, switches and disposes all of its parts.</summary>
public sealed class BattleUiController : ControllerBase, IUiController, IUpdate
{
    // Outside this range of aspect ratios the canvas scales by width as well as height.
    const float NarrowRatio = 1.6f;
    const float LongRatio = 1.8f;

    const double LowHealthFraction = 0.2;

    GameManager manager = null!;
    BattleController battle = null!;
    LimitedResource health = null!;

    /// <summary>Raised by every <see cref="EnableUi"/> with the effective state.</summary>
    public event Action<bool>? UiEnableChanged;

    public required BattleUiContainer Container { get; init; }

    public Canvas MainCanvas => Container.MainCanvas;

    public Camera MainCamera => Container.MainCamera;

    public ITooltipService TooltipService => Container.TooltipManager;

    public DamageVignetController DamageVignet => Container.DamageVignetController;

    public SingleDpadProducer SingleDpadProducer { get; private set; } = null!;

    public UiLightController UiLightController { get; private set; } = null!;

    public bool IsUiEnabled { get; private set; } = true;

    /// <summary>The notices over the player.</summary>
    public FollowNotifyController FollowNotices => Container.FollowStats.Container.FollowNotifyController;

    /// <summary>True while a window or build mode has the player's attention.</summary>
    public bool IsCovered => !IsUiEnabled || manager.ModelView.DialogsModel.IsAnyOpen;

    /// <summary>Between the input controller and the tick engine, so that a step begins in the frame of the key.</summary>
    public int UpdateOrder => -1050;

    public void Init(GameManager gameManager, BattleController battleController)
    {
        (manager, battle) = (gameManager, battleController);
        var (dialogs, player) = (manager.ModelView.DialogsModel, battle.PlayerView.Transform);
        CallInited();
        FitCanvas();

        dialogs.SetOverlayDialogs(Container.OverlayDialogsController);
        UntilDisposed.Add(() => dialogs.SetOverlayDialogs(null));
        UntilDisposed.Add(Container.OverlayDialogsController).Init(manager);
        UntilDisposed
            .Add(Container.MiniMapRenderer)
            .Init(
                manager,
                player,
                battle.Location.Description,
                battle.LocationController.LocationContainer.LocationTransform
            );
        Container.MiniMapRenderer.Characters = battle.Characters.Values;
        UntilDisposed.Add(Container.MainUiController).Init(manager, battle);
        Container.MiniMapRenderer.SetupRenderer(Container.MainUiController.Container.RadarRenderer);
        UntilDisposed.Add(Container.WindowVitals).Init(manager, battle.Character);
        UntilDisposed.Add(Container.DamageWarning).Init(battle);
        UntilDisposed.Add(new QuestPanelController(manager, Container.QuestPanelView));
        UntilDisposed.Add(Container.QuestPanelView.Fade).Init(battle, MainCamera);
        UntilDisposed.Add(Container.EmotionsController).Init(manager, battle);
        var obstacles = new HudObstacles(Container);
        UntilDisposed.Add(Object.AddComponent<NameLabelController>()).Init(battle, MainCamera, obstacles);
        UntilDisposed
            .Add(Container.SpeechController)
            .Init(manager, MainCamera, player, battle.Characters.Values, obstacles, MainCanvas);
        UntilDisposed.Add(Object.AddComponent<CharacterSpeechController>()).Init(battle);
        SingleDpadProducer = new SingleDpadProducer(battle);
        UntilDisposed.Add(Container.DpadController).Init(manager, SingleDpadProducer);
        UntilDisposed.Add(Container.VirtualCursorController).Init(manager);
        // In the order in which they claim a submit press: it must not attack after closing the builder, and must not close the
        // builder while it can confirm a draft.
        UntilDisposed.Add(Container.BuildButtonsController).Init(manager, battle);
        UntilDisposed.Add(Container.BuilderUiController).Init(manager, battle);
        UntilDisposed.Add(Container.NotificationController).Init(manager, FollowNotices);
        UntilDisposed.Add(new BattlePassQuestMonitor(manager, this));
        UntilDisposed.Add(Container.DeathScreenController).Init(manager, battle);
        UntilDisposed.Add(Container.FollowPointer).Init(MainCamera);
        UntilDisposed.Add(Container.HealerFollowPointer).Init(MainCamera);
        UntilDisposed.Add(Container.EnemyFollowPointer).Init(MainCamera);
        UntilDisposed.Add(Container.ConnectionController).Init(manager);
        UntilDisposed
            .Add(Container.FollowStats)
            .Init(
                manager,
                player,
                Container.SpeechController,
                MainCamera,
                battle.Location.Characters,
                battle.Character
            );
        UntilDisposed.Add(Container.TooltipManager).Init(manager);
        UiLightController = UntilDisposed.Add(new UiLightController(World.Interface.ModelLight));

        health = battle.Character.Stats.Get<LimitedResource>(StatIds.Health);
        health.AmountChanged += OnHealthChanged;
        battle.BattleUiModelView.UiSelection.Selected += OnUiSelectionChanged;
        World.Screen.Resized += FitCanvas;
        UntilDisposed.Add(() =>
        {
            health.AmountChanged -= OnHealthChanged;
            battle.BattleUiModelView.UiSelection.Selected -= OnUiSelectionChanged;
            World.Screen.Resized -= FitCanvas;
            dialogs.ClearOverlayDialogs();
        });
    }

    protected override void OnDispose() => CallDispose();

    /// <summary>The HUD stays off in build mode and once the player is dead.</summary>
    public void EnableUi(bool enable)
    {
        if (!InitedController)
            return;
        enable &= battle.BattleUiModelView.UiSelection.Item == UiState.Main && !battle.Character.IsDead;
        IsUiEnabled = enable;
        Container.MainUiController.SetActiveState(enable);
        Container.WindowVitals.Root.Active = !enable && !battle.Character.IsDead;
        // Building is a quest step too, so the list stays in build mode.
        var isBuilding = battle.BattleUiModelView.UiSelection.Item != UiState.Main;
        Container.QuestPanelView.Show(enable || isBuilding, isBuilding);
        Container.EmotionsController.Container.Root.Active = enable;
        Container.DpadController.SetUiEnabled(enable);
        Container.DpadController.SetEnabled(enable);
        Container.MiniMapRenderer.FollowCharacter = enable;
        Container.FollowStats.SetVisible(enable);
        Container.HealerFollowPointer.SetEnable(enable);
        Container.EnemyFollowPointer.SetEnable(enable);
        UiEnableChanged?.Invoke(enable);
    }

    /// <summary>
    /// Call after requesting a screen dialog: the HUD stays off until it hides. If none opened, the HUD stays on.
    /// </summary>
    public void DisableUiTillInventoryHide() => EnableUi(battle.DialogsController.CurrentDialog is null);

    /// <summary>Shows a notice over the player, or at the top of the screen while the HUD is off or a window covers it.</summary>
    public void FollowNotify(string text, NotifyHudType type, bool isLimited)
    {
        if (IsCovered)
            Notify(text, type, isLimited);
        else
            Container.FollowStats.Notify(text, type, isLimited);
    }

    public void Notify(string text, NotifyHudType type, bool isLimited) =>
        Container.NotificationController.Notify(text, type, isLimited);

    /// <summary>Shows a speech bubble over an object.</summary>
    /// <param name="offset">Height above the target, in metres.</param>
    public void Speech(
        Transform target,
        NotifyHudType type,
        NotifyHudPriority priority,
        string text,
        float duration,
        float offset,
        bool isTermTranslate
    ) => Container.SpeechController.ShowSpeech(target, type, priority, text, duration, offset, isTermTranslate);

    public void MiniMapEnabled(bool state) => Container.MainUiController.Container.Minimap.Active = state;

    public void CancelSpeech(Transform target) => Container.SpeechController.Cancel(target);

    public void Update()
    {
        Container.DpadController.CallUpdate();
        if (!InitedController || !IsCovered || battle.Character.IsDead)
            return;
        // A warning stays readable when a window opens over it.
        while (FollowNotices.TryTakeWarning(out var warning))
            Notify(warning.Text, warning.HudType, isLimited: false);
    }

    void FitCanvas() => MainCanvas.MatchHeight = MainCamera.Aspect is <= NarrowRatio or > LongRatio ? 0.6f : 1;

    void OnUiSelectionChanged(Selection<UiState> selection, UiState? oldState, UiState? newState)
    {
        var isMain = newState == UiState.Main;
        if (!battle.Character.IsDead)
            battle.PlayerView.UseTargetChecker.SetEnabled(isMain);
        EnableUi(isMain);
        Container.BuilderUiController.Enable(!isMain);
        if (!isMain)
            manager.PlaySound("sounds_builder_open_plan");
    }

    void OnHealthChanged(IResource resource, double oldAmount, double newAmount)
    {
        // A flash would fade the overlay that stays on after death.
        if (newAmount > 0 && newAmount < oldAmount && (!IsUiEnabled || newAmount < health.Maximum * LowHealthFraction))
            DamageVignet.Show();
    }
}
