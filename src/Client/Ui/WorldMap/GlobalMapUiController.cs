/*
 * Sets up the interface of the map scene and takes it down again. GlobalMapUiController.Init goes
 * through the parts held by GlobalMapUiContainer, adds the controllers to UntilDisposed and gives
 * each the manager or the map. GlobalMainUiController repeats this one level down for the HUD, so
 * disposing the root reaches the nested parts too. The overlay dialogs are also lent to the
 * manager's dialogs model for as long as the map interface lives.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.BattlePass;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Confirmations;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>
/// The scene parts that the root controller wires up, kept apart from its logic. They are required
/// and init-only, so the set is complete at creation and stays fixed.
/// </summary>
public sealed class GlobalMapUiContainer : Component
{
    public required Camera MapCamera { get; init; }

    public required CameraDrag MapCameraDrag { get; init; }

    public required Canvas MainCanvas { get; init; }

    public required NotificationController NotificationController { get; init; }

    public required GlobalOverlayDialogsController OverlayDialogsController { get; init; }

    public required GlobalMainUiController MainUiController { get; init; }

    public required TooltipManager TooltipManager { get; init; }

    public required MapPointersController MapPointersController { get; init; }

    public required SpeedUpButtonController SpeedUpButtonController { get; init; }

    public required ConnectionController ConnectionController { get; init; }

    public required VirtualCursorController VirtualCursorController { get; init; }
}

/// <summary>Root of the map scene's interface.</summary>
public sealed class GlobalMapUiController : ControllerBase, IUiController
{
    /// <summary>
    /// Carries the value passed to EnableUi, which can differ from what the HUD really shows.
    /// </summary>
    public event Action<bool>? UiEnableChanged;

    public required GlobalMapUiContainer Container { get; init; }

    public Canvas MainCanvas => Container.MainCanvas;

    public Camera MainCamera => Container.MapCamera;

    /// <summary>
    /// Null until Init has created it, in spite of its type.
    /// </summary>
    public UiLightController UiLightController { get; private set; } = null!;

    public ITooltipService TooltipService => Container.TooltipManager;

    public void Init(GameManager manager, GlobalMapController map)
    {
        // Runs before the parts are set up, so code that it triggers on the first Init still finds
        // UiLightController null.
        CallInited();
        // Needed once by hand, as the event reports only later changes of size.
        FitCanvas();
        World.Screen.Resized += FitCanvas;
        // Otherwise the screen would go on calling FitCanvas after this interface is gone.
        UntilDisposed.Add(() => World.Screen.Resized -= FitCanvas);

        var dialogs = manager.ModelView.DialogsModel;
        dialogs.SetOverlayDialogs(Container.OverlayDialogsController);
        // The dialogs model belongs to the manager and not to this scene, so it must not keep the
        // dialogs of a closed map.
        UntilDisposed.Add(() => dialogs.SetOverlayDialogs(null));
        UntilDisposed.Add(Container.OverlayDialogsController).Init(manager);
        UntilDisposed.Add(dialogs.ClearOverlayDialogs);
        UiLightController = UntilDisposed.Add(new UiLightController(World.Interface.ModelLight));
        // Add hands back its argument, which allows Init in the same statement. A new part needs
        // both calls, since without Add it would not be disposed with the map.
        UntilDisposed.Add(Container.NotificationController).Init(manager);
        UntilDisposed.Add(Container.MainUiController).Init(map);
        UntilDisposed.Add(Container.MapPointersController).Init(map);
        UntilDisposed.Add(Container.TooltipManager).Init(manager);
        UntilDisposed.Add(Container.SpeedUpButtonController).Init(map);
        UntilDisposed.Add(Container.ConnectionController).Init(manager);
        UntilDisposed.Add(Container.VirtualCursorController).Init(manager);
    }

    public void EnableUi(bool enable)
    {
        // EnableUi(true) on a controller that is not inited leaves the HUD hidden, yet listeners
        // are still told true.
        Container.MainUiController.Object.Active = enable && InitedController;
        UiEnableChanged?.Invoke(enable);
    }

    /// <summary>
    /// Makes no difference between following and plain notices here: it passes straight on to
    /// Notify.
    /// </summary>
    public void FollowNotify(string text, NotifyHudType type, bool isLimited) => Notify(text, type, isLimited);

    public void Notify(string text, NotifyHudType type, bool isLimited) =>
        Container.NotificationController.Notify(text, type, isLimited);

    /// <summary>First, because a dialog that closes now must not show the HUD again.</summary>
    protected override void OnDispose() => CallDispose();

    /// <summary>
    /// Aspects above 1.6 and up to 1.8, such as 16:9 at about 1.78, get 1. Narrower and wider
    /// screens get 0.6, among them 4:3, 21:9 and 16:10, which lies exactly on the lower bound.
    /// </summary>
    void FitCanvas() => MainCanvas.MatchHeight = MainCamera.Aspect is <= 1.6f or > 1.8f ? 0.6f : 1;
}

/// <summary>The map's HUD: energy, currency, destination and the buttons that open screens.</summary>
public sealed class GlobalMainUiController : ControllerBase
{
    /// <summary>
    /// Initialised as a group with the manager alone, so a further button of this kind needs only a
    /// place in the list.
    /// </summary>
    public required List<UiPushButtonController> Buttons { get; init; }

    public required EnergyController EnergyController { get; init; }

    public required OffersPanelController OffersPanelController { get; init; }
    public required CurrencyController CurrencyController { get; init; }

    public required DestinationInfoController DestinationInfoController { get; init; }

    public void Init(GlobalMapController map)
    {
        foreach (var button in Buttons)
            UntilDisposed.Add(button).Init(map.Manager);
        UntilDisposed.Add(EnergyController).Init(map.Manager);
        UntilDisposed.Add(OffersPanelController).Init(map.Manager);
        UntilDisposed.Add(CurrencyController).Init(map.Manager);
        UntilDisposed.Add(DestinationInfoController).Init(map);
        // Comes last, so the HUD is reported as inited only when its parts are.
        CallInited();
    }
}

/// <summary>Adds the dialogs that only the map has.</summary>
public sealed class GlobalOverlayDialogsController : OverlayDialogsController
{
    /// <summary>
    /// Like the other dialogs here, null until assigned; the compiler does not demand a value as it
    /// does for the required members above.
    /// </summary>
    public ConfirmResetDialog BuyEnergyDialog { get; set; } = null!;

    public GoToDialog GoToDialog { get; set; } = null!;

    public EmergenceDialog EmergenceDialog { get; set; } = null!;

    public DiaryNotifyDialog DiaryNotifyDialog { get; set; } = null!;

    public TutorialDialog TutorialDialog { get; set; } = null!;
}
