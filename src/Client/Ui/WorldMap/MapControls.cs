/*
 * Drives the map screen's controls from the player's trip and energy. TripControl.Init subscribes
 * to the movement's events, and every event leads to the subclass's UpdateView, while a button
 * click plays a sound and ends in its OnClick. The speed-up price and the recovery time change
 * between events, so those two controllers also compare them in Update and rewrite a label only on
 * a change. When energy is short, a control hands its action to EnergyRefill.Offer, which runs it
 * once the refill has been paid.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>A map control that refreshes whenever a trip starts, changes speed or ends.</summary>
public abstract class TripControl : ControllerBase
{
    public required Button Button { get; init; }

    protected GlobalMapController Map { get; private set; } = null!;

    protected GlobalMapMovement Movement => Map.Movement;

    protected Vector3 Destination => Movement.MapPoints.GetV3Position(Movement.GlobalMapPointId);

    /// <summary>
    /// Ends with the first UpdateView, so an override must set up whatever its UpdateView uses
    /// before calling base.Init.
    /// </summary>
    public virtual void Init(GlobalMapController map)
    {
        Map = map;
        Movement.MoveStarted += OnTripChanged;
        Movement.ChangeSpeed += OnTripChanged;
        Movement.Arrived += OnTripChanged;
        World.Texts.LanguageChanged += UpdateView;
        // Mirrors the subscriptions above; a new one needs its counterpart here. Movement is read
        // again through Map at disposal, so Map must still return the same movement for the
        // handlers to come off.
        UntilDisposed.Add(() =>
        {
            Movement.MoveStarted -= OnTripChanged;
            Movement.ChangeSpeed -= OnTripChanged;
            Movement.Arrived -= OnTripChanged;
            World.Texts.LanguageChanged -= UpdateView;
        });
        UntilDisposed.OnClick(Button, OnButtonClicked);
        CallInited();
        UpdateView();
    }

    protected abstract void UpdateView();

    protected abstract void OnClick();

    void OnTripChanged(GlobalMapMovement movement) => UpdateView();

    /// <summary>
    /// Plays the sound for all subclasses, so an OnClick override only has to act.
    /// </summary>
    void OnButtonClicked()
    {
        Map.Manager.PlaySound(UiSounds.Click);
        OnClick();
    }
}

/// <summary>Enters the location at which the player stands.</summary>
public sealed class GoInButtonController : TripControl
{
    KeyboardUiButtonEventSource UseKey => Map.Manager.InputController.InputContext.UseButtonDown;

    public override void Init(GlobalMapController map)
    {
        base.Init(map);
        UntilDisposed.OnKey(UseKey, OnUseKey);
    }

    protected override void UpdateView() => Button.Object.Active = !Movement.IsMoving;

    protected override void OnClick() => Map.EnterLocation();

    /// <summary>
    /// The key can be pressed while the button is hidden, so the condition of UpdateView is tested
    /// again, and an open dialog keeps the key from entering the location behind it.
    /// </summary>
    void OnUseKey(PointerEvent? pointer)
    {
        if (!Movement.IsMoving && !Map.Manager.ModelView.DialogsModel.IsAnyOpen)
            Button.Click();
    }
}

/// <summary>Floats over the destination of a walk, and runs the rest of the way for energy.</summary>
public sealed class SpeedUpButtonController : TripControl, IUpdate
{
    /// <summary>
    /// Price now in the label. It starts at -1 so that a first price of 0 or more counts as a
    /// change.
    /// </summary>
    int shownPrice = -1;

    public required CustomText Text { get; init; }

    public required FollowPoint FollowPoint { get; init; }

    /// <summary>
    /// False once the run has been paid for, which hides the button for the rest of the trip.
    /// </summary>
    bool IsWalking => Movement is { IsMoving: true, IsBoosted: false };

    public override void Init(GlobalMapController map)
    {
        // Must come before base.Init, whose closing UpdateView already calls FollowPoint.Follow.
        FollowPoint.Init(map.UiController.MainCamera);
        base.Init(map);
    }

    /// <summary>
    /// Builds the string only when the price differs from the one shown. With shownPrice 12 and a
    /// price of 11, the label becomes "11" and shownPrice 11; the next call at 11 does nothing.
    /// </summary>
    public void Update()
    {
        if (InitedController && Button.Object.Active && Movement.BoostEnergyPrice is var price && price != shownPrice)
            Text.Text = $"{shownPrice = price}";
    }

    protected override void UpdateView()
    {
        Button.Object.Active = IsWalking;
        FollowPoint.Follow(Destination);
        // Brings the price up to date at once, so a button that has just appeared does not show
        // that of an earlier trip.
        Update();
    }

    protected override void OnClick()
    {
        // The walk may end while the refill question is open, so IsWalking is passed as a check to
        // repeat on confirmation.
        if (Movement.CheckBoostMovement())
            Run();
        else
            EnergyRefill.Offer(Map.Manager, isStillNeeded: () => IsWalking, Run);
    }

    /// <summary>
    /// Called directly and as the refill's callback. It checks again because nothing here ensures
    /// that a refill covers the price.
    /// </summary>
    void Run()
    {
        if (!Movement.CheckBoostMovement())
            return;
        // Read before the boost changes the movement, so that analytics gets the price at the
        // moment of paying.
        var price = Movement.BoostEnergyPrice;
        Movement.BoostMovement();
        Map.Manager.AnalyticsManager.GlobalMapSpeedUpMovement(Movement.GlobalMapLocationDescription.Id, price);
    }
}

/// <summary>Names the current location or the destination; a click brings the camera there.</summary>
public sealed class DestinationInfoController : TripControl
{
    public required CustomText NameLabel { get; init; }

    /// <summary>Shown while travelling.</summary>
    public required SceneObject DestinationLabel { get; init; }

    /// <summary>Shown while standing.</summary>
    public required SceneObject LocationLabel { get; init; }

    protected override void UpdateView()
    {
        NameLabel.Text = Map
            .View.Locations[Movement.GlobalMapLocationDescription.Id]
            .GetDisplayName(Map.Manager.Player!);
        (DestinationLabel.Active, LocationLabel.Active) = (Movement.IsMoving, !Movement.IsMoving);
    }

    protected override void OnClick()
    {
        Map.CameraDrag.Focus(Destination);
        Map.Manager.AnalyticsManager.CurrentLocationClick();
    }
}

/// <summary>The energy bar, with the time until the next unit.</summary>
public sealed class EnergyController : ControllerBase, IUpdate
{
    RecoveryResource energy = null!;
    ITsNow clock = null!;
    /// <summary>
    /// Seconds now in the label; -1 makes the first countdown value of 0 or more count as a change.
    /// </summary>
    long shownSeconds = -1;

    public required CustomText Text { get; init; }

    public required CustomText TimeLabel { get; init; }

    public required Image Bar { get; init; }

    public required SceneObject InfinitySceneObject { get; init; }

    public void Init(GameManager manager)
    {
        (energy, clock) = (manager.Player!.GlobalMapMovement.Energy, manager.TsNow);
        UntilDisposed.OnAmount(energy, OnAmountChanged);
        energy.InfiniteChanged += OnInfiniteChanged;
        UntilDisposed.Add(() => energy.InfiniteChanged -= OnInfiniteChanged);
        CallInited();
        UpdateEnergy();
    }

    /// <summary>
    /// Does nothing while the label is hidden, which UpdateEnergy arranges when the bar is full.
    /// </summary>
    public void Update()
    {
        if (!InitedController || !TimeLabel.Object.Active)
            return;
        // The recovery time less the time elapsed since energy.Ts. With 300 seconds to recover and
        // 175 elapsed, 125 remain and the label reads "02:05". Minutes do not roll over into
        // hours: 3700 seconds give "61:40".
        var seconds = (energy.TimeRecovery - (clock.Now - energy.Ts)).ToLong();
        if (seconds != shownSeconds)
            (shownSeconds, TimeLabel.Text) = (seconds, $"{seconds / 60:00}:{seconds % 60:00}");
    }

    void OnAmountChanged(IResource resource, double oldAmount, double newAmount) => UpdateEnergy();

    void OnInfiniteChanged(object? sender, EventArgs e) => UpdateEnergy();

    /// <summary>
    /// Recomputes the whole display from the resource, so both events can share it. An amount of 15
    /// out of 20 fills 0.75 of the bar and shows "15/20" with the countdown. Infinite energy blanks
    /// the text and shows the infinity sign, but bar and countdown still follow the amount.
    /// </summary>
    void UpdateEnergy()
    {
        var amount = energy.GetAmount();
        Bar.FillAmount = (float)(amount / energy.MaxAmount);
        InfinitySceneObject.Active = energy.IsInfinite;
        Text.Text = energy.IsInfinite ? "" : $"{amount.ToInt()}/{energy.MaxAmount.ToInt()}";
        TimeLabel.Object.Active = amount < energy.MaxAmount;
    }
}

/// <summary>Explains that a vehicle is needed, and offers its recipe.</summary>
public sealed class AmbushButtonController : UiPushButtonController
{
    public override string KeyId => "ambush_button";

    protected override void OnClick()
    {
        Manager.PlaySound(UiSounds.Click);
        // The pattern also fails when the overlay controller or the dialog is null. Then the click
        // only makes its sound, and analytics counts just the clicks that opened the notice.
        if (
            Manager.ModelView.DialogsModel.OverlayDialogsController?.CustomNotifyDialog
            is not { CanBeUsed: true } notice
        )
            return;
        notice.Setup("ambush_notify_dialog");
        notice.AddOnConfirm(isConfirmed =>
        {
            if (isConfirmed)
                Manager.OpenScreen("craft", new Dictionary<string, object?> { ["recipe_id"] = "recipe_097" });
        });
        notice.Show();
        Manager.AnalyticsManager.SendAmbushButtonClick();
    }
}

/// <summary>
/// Shared by the speed-up button on the map and the run option of the trip dialog. The caller's
/// action runs only after a confirmed and successful purchase.
/// </summary>
static class EnergyRefill
{
    /// <summary>Asks whether to buy a full energy bar. Without the means, the answer leads to the shop.</summary>
    /// <param name="isStillNeeded">Checked before paying, because time passes while the question is open.</param>
    public static void Offer(GameManager manager, Func<bool> isStillNeeded, Action refilled)
    {
        var dialog = (
            (GlobalOverlayDialogsController)manager.ModelView.DialogsModel.OverlayDialogsController!
        ).BuyEnergyDialog;
        if (!dialog.CanBeUsed)
            return;
        var action = manager.References.Actions["refill_energy"];
        // Null when the price is of another kind; the question then has an empty amount and no
        // spending is reported.
        var price = action.Price as ResourcePrice;
        dialog.SetText("ui_buy_energy_dialog_question", $"{price?.Amount}");
        dialog.AddOnConfirm(isConfirmed =>
        {
            // Tested before TryMake, so that nothing is spent on a trip that no longer needs it.
            if (!isConfirmed || !isStillNeeded())
                return;
            if (!action.TryMake(manager.Player!, Arguments.None))
            {
                Refuse(manager);
                return;
            }
            manager.PlaySound(UiSounds.Coin);
            if (price is not null)
                manager.AnalyticsManager.SendSpendVirtualCurrency(action.Id, price.ResourceId, price.Amount);
            refilled();
        });
        dialog.Show();
    }

    /// <summary>
    /// Opens the shop at its money category if there is such a screen, and otherwise answers with a
    /// sound and a message.
    /// </summary>
    static void Refuse(GameManager manager)
    {
        if (manager.HasScreen("shop"))
        {
            manager.OpenScreen("shop", new Dictionary<string, object?> { ["category"] = "money" });
            return;
        }
        manager.PlaySound(UiSounds.Refused);
        manager.Player!.ShowNotificationMessage(NotifyHudType.Bad, "ui_map_not_enough_currency");
    }
}

/// <summary>
/// An entry in OpponentNames under the view's id takes precedence over the view's own name.
/// </summary>
public static class MapLocationNames
{
    /// <summary>Returns the translated name, or that of the opponent who lives there, escaped for a label.</summary>
    public static string GetDisplayName(this GlobalMapLocationViewDescription view, Player player) =>
        player.OpponentNames.TryGetValue(view.Id, out var opponent)
            ? World.Current.Texts.Translate("ui_destination_players_base", Markup.Escape(opponent))
            : TextHelper.Translate(view.Name);
}
