/*
 * Sets up the main HUD panel and keeps it in step with the player's character. Init prepares the
 * buttons, bars and meters of MainUiContainer, registers them with UntilDisposed, subscribes to
 * the transport mode and the player's targets, and shows the panel last. After that the code is
 * driven by events: leaving transport mode brings back the walking controls, and a change of
 * target or of what is in range picks the character for the enemy health bar again. Disposal hides
 * the panel through SetActiveState.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.BattlePass;
using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

/// <summary>
/// Holds references only. MainUiController inits the controllers and ties their lifetime to its
/// own, the offers panel only at home. It leaves QuestScoreController, Minimap and RadarRenderer
/// alone.
/// </summary>
public sealed class MainUiContainer : Component
{
    public required SceneObject RootGo { get; init; }

    /// <summary>The controls for walking, as opposed to driving.</summary>
    public required SceneObject NormalModeRootGo { get; init; }

    public required AutoUseController AutoUseContoller { get; init; }

    public required SneakController SneakController { get; init; }

    public required UseController UseController { get; init; }

    public required AttackController AttackController { get; init; }

    public required QuickButtonController QuickButtonController { get; init; }

    public required QuickButtonController SecondQuickButtonController { get; init; }

    public required QuickButtonController CrossbowArrowButtonController { get; init; }

    public required BuilderButtonController BuilderButtonController { get; init; }

    public required InventoryButtonController InventoryButtonContoller { get; init; }

    public required CraftButtonController CraftButtonContoller { get; init; }

    public required DiaryButtonController DiaryButtonController { get; init; }

    public required StoreButtonController StoreButtonController { get; init; }

    public required SettingsController SettingsController { get; init; }

    public required HealthController HealthController { get; init; }

    public required HealthController EnemyHealthController { get; init; }

    public required List<NeedMeter> NeedMeters { get; init; }

    public required ExperienceController ExperienceController { get; init; }

    public required DurabilityController DurabilityController { get; init; }

    public required OffersPanelController OffersPanelController { get; init; }
    public required QuestScoreController QuestScoreController { get; init; }

    /// <summary>The minimap with its frame.</summary>
    public required SceneObject Minimap { get; init; }

    /// <summary>Shows the minimap's render texture.</summary>
    public required Image RadarRenderer { get; init; }
}

/// <summary>The main panel of the play HUD: buttons, bars and the minimap.</summary>
public sealed class MainUiController : ControllerBase
{
    CharacterController player = null!;

    public required MainUiContainer Container { get; init; }

    /// <summary>
    /// Built on first use, because Container is not yet set when field initializers run, and then
    /// kept. The same four buttons are set up by InitButtons and released by UnpressActionButtons,
    /// so a button added here takes part in both.
    /// </summary>
    UiSwithButtonController[] ActionButtons =>
        field ??= [
            Container.AutoUseContoller,
            Container.UseController,
            Container.AttackController,
            Container.SneakController,
        ];

    public void Init(GameManager manager, BattleController scene)
    {
        // A second call would subscribe the handlers and register the controllers twice.
        if (InitedController)
            return;
        CallInited();
        player = scene.PlayerView;
        InitButtons(manager, scene);

        UntilDisposed.Add(Container.HealthController).Init(manager);
        Container.HealthController.Attach(scene.Character);
        // This bar starts without a character; ShowEnemyHealth attaches and detaches one as
        // targets change.
        UntilDisposed.Add(Container.EnemyHealthController).Init(manager);
        // Offers with countdowns are shown only at home, not during fights.
        if (scene.IsHome)
            UntilDisposed.Add(Container.OffersPanelController).Init(manager);
        foreach (var meter in Container.NeedMeters)
            UntilDisposed.Add(meter).Init(scene.Character);
        UntilDisposed.Add(Container.ExperienceController).Init(scene);
        UntilDisposed.Add(Container.DurabilityController).Init(manager, player.ModelView);

        var transportMode = manager.ModelView.TransportModeModelView;
        transportMode.OnModeChange += OnTransportModeChanged;
        // UntilDisposed takes charge of this subscription itself, so the removal below covers just
        // the three plain events.
        UntilDisposed.OnSelected(player.Target, OnTargetSelected);
        player.EnemyTargetChecker.OnVisionChange += OnVisionChanged;
        player.UseTargetChecker.OnVisionChange += OnVisionChanged;
        UntilDisposed.Add(() =>
        {
            transportMode.OnModeChange -= OnTransportModeChanged;
            player.EnemyTargetChecker.OnVisionChange -= OnVisionChanged;
            player.UseTargetChecker.OnVisionChange -= OnVisionChanged;
        });
        SetActiveState(true);
    }

    /// <summary>Hiding releases the action buttons first, so that none stays held.</summary>
    public void SetActiveState(bool state)
    {
        if (!state)
            UnpressActionButtons();
        Container.RootGo.Active = state;
    }

    public void UnpressActionButtons()
    {
        foreach (var button in ActionButtons)
            button.UnPress();
    }

    /// <summary>
    /// Releases the action buttons as well, so that a press begun before the switch does not carry
    /// over into walking.
    /// </summary>
    public void SetNormalMode()
    {
        Container.NormalModeRootGo.Active = true;
        UnpressActionButtons();
    }

    protected override void OnDispose() => SetActiveState(false);

    /// <summary>
    /// Gives null for no target, for an object that is not a character and for a dead character, so
    /// that a chain of ?? moves on to the next candidate in all three cases.
    /// </summary>
    static CharacterModel? Living(ILocationObject? target) =>
        target as CharacterModel is { IsDead: false } living ? living : null;

    void InitButtons(GameManager manager, BattleController scene)
    {
        UiButtonControllerBase[] buttons =
        [
            .. ActionButtons,
            Container.QuickButtonController,
            Container.SecondQuickButtonController,
            Container.CrossbowArrowButtonController,
            Container.BuilderButtonController,
            Container.InventoryButtonContoller,
            Container.CraftButtonContoller,
            Container.DiaryButtonController,
            Container.StoreButtonController,
            Container.SettingsController,
        ];
        foreach (var button in buttons)
        {
            UntilDisposed.Add(button).Init(manager);
            // Buttons of this type also get a controller that links their view model to the scene;
            // the others need only Init.
            if (button is UiSwithButtonController action)
                UntilDisposed.Add(new ButtonViewModelController(action.ViewModel, action.Container, scene));
        }
    }

    void OnTransportModeChanged(bool previous, bool current)
    {
        // Only the end of transport mode matters here; entering it changes nothing in this panel.
        if (!current)
            SetNormalMode();
    }

    /// <summary>
    /// The arguments are ignored, since the selected target is just one of three candidates and
    /// ShowEnemyHealth reads them all afresh.
    /// </summary>
    void OnTargetSelected(
        Selection<CharacterController> selection,
        CharacterController? old,
        CharacterController? target
    ) => ShowEnemyHealth();

    void OnVisionChanged(ITargetController? target) => ShowEnemyHealth();

    /// <summary>Shows the character under attack, else the one in attack range, else the one in use range.</summary>
    void ShowEnemyHealth()
    {
        var bar = Container.EnemyHealthController;
        // The first living candidate wins. With a dead selected target and a living enemy in
        // attack range, the bar shows that enemy, even if another character is in use range.
        var target =
            Living(player.Target.Item?.Model)
            ?? Living(player.EnemyTargetChecker.CurrentTarget?.LocationObject)
            ?? Living(player.UseTargetChecker.CurrentTarget?.LocationObject);
        // Events often leave the choice as it was, so the bar is attached again only when the
        // character differs from the one it shows.
        if (target is null)
            bar.Detach();
        else if (target != bar.Character)
            bar.Attach(target);
    }
}
