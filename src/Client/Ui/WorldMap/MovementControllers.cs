/*
 * Offers walking and running as two options for a trip, each with its button and duration. Init
 * stores the context, lets the subclass fill its labels through OnInit, and rechecks IsAllowed on
 * every tick of SecondsRate. A click closes the dialog, confirms that the location can still be
 * reached, and only then calls the subclass's OnMoveClick. Running may pass through EnergyRefill
 * first, while walking may end with an offer to turn on notifications.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>One way to travel in the trip dialog, with its duration.</summary>
public abstract class MovementControllerBase : ControllerBase
{
    Action? close;

    public required Button MoveButton { get; init; }

    public required CustomText TimeLabel { get; init; }

    protected GameManager Manager { get; private set; } = null!;

    protected GlobalMapLocationDescription Location { get; private set; } = null!;

    protected GlobalMapMovement Movement => Manager.Player!.GlobalMapMovement;

    protected abstract bool IsAllowed { get; }

    /// <param name="onChosen">Closes the dialog.</param>
    public void Init(GameManager manager, GlobalMapLocationDescription location, Action onChosen)
    {
        (Manager, Location, close) = (manager, location, onChosen);
        // Requirements can change while the dialog is open, so the button is updated with each
        // tick and not just once.
        manager.ModelView.SecondsRate.OnTick += UpdateButton;
        UntilDisposed.Add(() => manager.ModelView.SecondsRate.OnTick -= UpdateButton);
        UntilDisposed.OnClick(MoveButton, MoveClick);
        // Comes after the assignment above, because the overrides read Manager and Location.
        OnInit();
        UpdateButton();
        CallInited();
    }

    protected abstract void OnInit();

    protected abstract void OnMoveClick();

    /// <summary>
    /// Rounds up to whole seconds: a distance of 100 at speed 8 takes 12.5, shown as 13. An
    /// infinite speed gives 0 and a speed of zero gives infinity or NaN; all of these fail the
    /// pattern and leave the label empty.
    /// </summary>
    protected void ShowTime(float speed) =>
        TimeLabel.Text = MathF.Ceiling(Movement.GetStartDistance(Location) / speed)
            is >= 1
                and < float.PositiveInfinity
                and var seconds
            ? TextHelper.ParsTime(seconds)
            : "";

    /// <summary>Tells the player if the destination can no longer be reached.</summary>
    protected bool ConfirmReachable()
    {
        // Also serves as the check after the refill question, by which time the answer may have
        // changed.
        if (IsAllowed && Movement.CheckMoveToPoint(Location))
            return true;
        Log.Debug("Cant reach point at time");
        Manager.Player!.ShowNotificationMessage(NotifyHudType.Bad, "ui_map_too_late");
        return false;
    }

    void UpdateButton() => MoveButton.Interactable = IsAllowed;

    void MoveClick()
    {
        Manager.PlaySound(UiSounds.Click);
        // Runs whatever the outcome, so OnMoveClick must not count on the trip dialog still being
        // open.
        close!();
        if (ConfirmReachable())
            OnMoveClick();
    }
}

public sealed class WalkMovementController : MovementControllerBase
{
    /// <summary>
    /// With infinite energy walking is ruled out, as running then costs nothing.
    /// </summary>
    protected override bool IsAllowed => Location.WalkRequirement.Check(Manager.Player!) && !Movement.Energy.IsInfinite;

    protected override void OnInit() => ShowTime(Movement.WalkSpeed);

    protected override void OnMoveClick()
    {
        // Read before the trip starts, so analytics gets the energy that the player set out with.
        var energy = Movement.Energy.GetAmount().ToInt();
        Movement.MoveToPoint(Location);
        Manager.AnalyticsManager.ChangeGlobalMapLocation(Location.Id, moveType: 0, energy, energyCost: 0);
        OfferNotifications();
    }

    /// <summary>Asks once per device, and only while notifications are off.</summary>
    void OfferNotifications()
    {
        if (Manager.NotificationsManager is not { Enabled: false, IsAvailable: true } notifications)
            return;
        var texts = Manager.References.ContentViews["allow_notifications_dialog"].ParamsNode;
        // The server chooses the key, so it must not reach the shared settings.
        var (preferences, key) = (Manager.AccountPreferences, texts.GetString("notification_category"));
        // A value other than 0 means the question has been shown before. If the dialog is missing
        // or busy, nothing is stored, so a later walk can ask.
        if (
            preferences.GetInt(key) != 0
            || Manager.ModelView.DialogsModel.OverlayDialogsController?.YesNoDialog
                is not YesNoDialog { CanBeUsed: true } question
        )
            return;
        question.Setup(
            texts.GetString("caption"),
            texts.GetString("description"),
            texts.GetString("confirm"),
            enableCancelButton: true
        );
        question.AddOnConfirm(isConfirmed =>
        {
            if (isConfirmed)
                notifications.SetEnable(true);
        });
        question.Show();
        // Stored on showing, not on an answer, so a refusal also counts as asked.
        preferences.SetInt(key, 1);
        preferences.Save();
    }
}

public sealed class RunMovementController : MovementControllerBase
{
    public required CustomText PriceLabel { get; init; }

    protected override bool IsAllowed => Location.RunRequirement.Check(Manager.Player!);

    protected override void OnInit()
    {
        // Infinite energy shows a price of "0" and, through the infinite speed, no duration.
        var isFree = Movement.Energy.IsInfinite;
        ShowTime(isFree ? float.PositiveInfinity : Movement.GlobalMapDescription.MaxSpeed);
        PriceLabel.Text = isFree ? "0" : $"{Movement.GetBoostPrice(Location)}";
    }

    protected override void OnMoveClick()
    {
        // ConfirmReachable is passed on because the location may become unreachable while the
        // question is open; it then tells the player and nothing is bought.
        if (Movement.CheckStartBoostPrice(Location))
            Run();
        else
            EnergyRefill.Offer(Manager, isStillNeeded: ConfirmReachable, Run);
    }

    void Run()
    {
        // Both are read before MoveToPoint and BoostMovement change the movement and the energy.
        var (energy, price) = (Movement.Energy.GetAmount().ToInt(), Movement.GetBoostPrice(Location));
        Movement.MoveToPoint(Location);
        // The boost applies to a trip under way, so it is checked after MoveToPoint. If it fails,
        // the trip goes on unboosted and no run is reported.
        if (!Movement.CheckBoostMovement())
            return;
        Movement.BoostMovement();
        Manager.AnalyticsManager.ChangeGlobalMapLocation(Location.Id, moveType: 1, energy, price);
    }
}
