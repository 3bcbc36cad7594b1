/*
 * Runs the HUD of the play scene: canvas scaling, tooltips, cursor, d-pad and overlay dialogs, to
 * which the container only holds references. Init connects these parts and subscribes to screen
 * resizes and to the UI state selection, and Dispose takes the same links apart. Selection changes
 * and outside requests both go through EnableUi, which works out the effective state, hands it to
 * the d-pad and then raises UiEnableChanged.
 */
using Emberhold.Client.App;
using Emberhold.Client.Ui.Controls;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Play;

public sealed class BattleUiContainer : Component
{
    public Camera MainCamera { get; set; } = null!;

    /// <summary>For widgets that follow scene objects; below <see cref="MainCanvas"/>.</summary>
    public Canvas HudCanvas { get; set; } = null!;

    public Canvas MainCanvas { get; set; } = null!;

    public TooltipManager TooltipManager { get; set; } = null!;

    public VirtualCursorController VirtualCursorController { get; set; } = null!;

    public DpadController DpadController { get; set; } = null!;

    public OverlayDialogsController OverlayDialogsController { get; set; } = null!;
}

/// <summary>Root of the play scene's HUD. Initializes, switches and disposes all of its parts.</summary>
public sealed class BattleUiController : ControllerBase, IUiController, IUpdate
{
    // Outside this range of aspect ratios the canvas scales by width as well as height.
    const float NarrowRatio = 1.6f;
    const float LongRatio = 1.8f;

    GameManager manager = null!;
    BattleController battle = null!;

    /// <summary>Raised by every <see cref="EnableUi"/> with the effective state.</summary>
    public event Action<bool>? UiEnableChanged;

    public BattleUiContainer Container { get; set; } = null!;

    public Canvas MainCanvas => Container.MainCanvas;

    public Camera MainCamera => Container.MainCamera;

    public ITooltipService TooltipService => Container.TooltipManager;

    /// <summary>
    /// The last effective state, which may differ from the one requested. It is true until the
    /// first EnableUi, before any condition has been checked.
    /// </summary>
    public bool IsUiEnabled { get; private set; } = true;

    public void Init(GameManager gameManager, BattleController battleController)
    {
        manager = gameManager;
        battle = battleController;
        CallInited();
        // The handler below only hears of later resizes, so the first fit is made directly.
        FitCanvas();
        World.Screen.Resized += FitCanvas;
        manager.ModelView.DialogsModel.SetOverlayDialogs(Container.OverlayDialogsController);
        Container.OverlayDialogsController.Init(manager);
        Container.TooltipManager.Init(manager);
        Container.VirtualCursorController.Init(manager);
        battle.BattleUiModelView.UiSelection.Selected += OnUiSelectionChanged;
    }

    public override void Dispose()
    {
        // Before Init, manager and battle are null and the lines below would throw.
        if (!InitedController)
            return;
        CallDispose();
        // Both events hold a reference to this controller, so a handler left behind would still be
        // called after the HUD is disposed.
        World.Screen.Resized -= FitCanvas;
        battle.BattleUiModelView.UiSelection.Selected -= OnUiSelectionChanged;
        manager.ModelView.DialogsModel.ClearOverlayDialogs();
        Container.OverlayDialogsController.Dispose();
        Container.DpadController.Dispose();
        Container.TooltipManager.Dispose();
        Container.VirtualCursorController.Dispose();
        manager.ModelView.DialogsModel.SetOverlayDialogs(null);
    }

    /// <summary>The HUD stays off in build mode and once the player is dead.</summary>
    public void EnableUi(bool enable)
    {
        // The request can only be narrowed: false stays false, and true survives only if both
        // conditions hold.
        enable &= battle.BattleUiModelView.UiSelection.Item == UiState.Main && !battle.Character.IsDead;
        IsUiEnabled = enable;
        Container.DpadController.SetUiEnabled(enable);
        Container.DpadController.SetEnabled(enable);
        UiEnableChanged?.Invoke(enable);
    }

    /// <summary>Switches the HUD off until the current screen dialog hides. Call it after opening the dialog.</summary>
    public void DisableUiTillInventoryHide() => EnableUi(battle.DialogsController.CurrentDialog is null);

    public void FollowNotify(string text, NotifyHudType type, bool isLimited) => Notify(text, type, isLimited);

    public void Notify(string text, NotifyHudType type, bool isLimited) =>
        manager.ModalDialogsManager!.SystemNotificationDialog.Show(text, 2, NotifyType.Message);

    public void Update() => Container.DpadController.CallUpdate();

    /// <summary>
    /// A ratio of 1.78 gives 1, while 1.33 and 2.33 give 0.6. The bounds differ: exactly 1.6 gives
    /// 0.6, but exactly 1.8 gives 1.
    /// </summary>
    void FitCanvas() => MainCanvas.MatchHeight = MainCamera.Aspect is <= NarrowRatio or > LongRatio ? 0.6f : 1;

    /// <summary>
    /// EnableUi checks the selection and the character again, so a return to Main leaves the HUD
    /// off if the player has died meanwhile.
    /// </summary>
    void OnUiSelectionChanged(Selection<UiState> selection, UiState? oldState, UiState? newState)
    {
        var isMain = newState == UiState.Main;
        EnableUi(isMain);
        if (!isMain)
            manager.PlaySound("sounds_builder_open_plan");
    }
}
