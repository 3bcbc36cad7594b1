/*
 * Lets the player pick a lift floor and shows how long the code location stays open. SetState lays
 * the floor states over the buttons by position, and a press stores the button's index in
 * SelectedFloor before it confirms the dialog. Update polls the countdown while the dialog is
 * shown and rewrites the label only when the whole number of seconds has changed.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Vault;

public sealed class LiftButtonController : Component
{
    public required Button Button { get; init; }

    /// <summary>Dims a floor that the lift will not go to.</summary>
    public required SceneObject ShadowObject { get; init; }

    /// <summary>Marks a locked floor.</summary>
    public required SceneObject DisableObject { get; init; }

    /// <summary>Marks the floor that the lift is on.</summary>
    public required SceneObject CurrentObject { get; init; }

    public void SetButtonState(FloorState state)
    {
        // Only an available floor goes without the shadow, so the current floor is dimmed like a
        // locked one.
        ShadowObject.Active = state != FloorState.AvailableFloor;
        DisableObject.Active = state == FloorState.UnavailableFloor;
        CurrentObject.Active = state == FloorState.CurrentFloor;
    }
}

/// <summary>One button per floor. Every press closes the dialog, whatever the floor's state.</summary>
public sealed class LiftDialogController : YesNowNotifyDialog, ILiftDialog, IUpdate
{
    /// <summary>
    /// The seconds last written to the label, which Update compares with the current value.
    /// </summary>
    long shownSeconds;

    /// <summary>Counts down the time for which the code location stays unlocked.</summary>
    public CustomText CardLabel { get; set; } = null!;

    public string CodeLocationId { get; init; } = "";

    public List<LiftButtonController> FloorButtons { get; } = [];

    public int SelectedFloor { get; private set; }

    public void SetState(IReadOnlyList<FloorState> states)
    {
        // Surplus states are reported and then ignored, because the loop runs over the buttons.
        // With 3 states for 5 buttons, the last two buttons are hidden.
        if (states.Count > FloorButtons.Count)
            AnalyticsService.TrackClientError("LiftDialogController:OnShow get more states then have buttons!");
        foreach (var (index, button) in FloorButtons.Index())
        {
            button.Object.Active = index < states.Count;
            if (index < states.Count)
                button.SetButtonState(states[index]);
        }
    }

    public void Update()
    {
        if (IsShow && GetSecondsLeft() != shownSeconds)
            Localize();
    }

    protected override void Localize()
    {
        shownSeconds = GetSecondsLeft();
        CardLabel.Text = shownSeconds switch
        {
            0 => World.Texts.Translate("ui_lift_no_card"),
            > CodeLocation.MaxCountdownSeconds => World.Texts.Translate("ui_lift_card_accepted"),
            _ => World.Texts.Translate("ui_lift_card_valid", TextHelper.ParseTime(shownSeconds)),
        };
    }

    protected override void OnAwake()
    {
        foreach (var (index, button) in FloorButtons.Index())
            button.Button.Clicked += () =>
            {
                // Set before the confirmation, so that its handler reads the new floor.
                SelectedFloor = index;
                CallConfirmButtonClick();
            };
    }

    /// <summary>
    /// Rounds up, so 0.2 seconds left still count as 1 and the label changes to "no card" only when
    /// the time is up. A negative rest, a missing player or an unknown location gives 0.
    /// </summary>
    long GetSecondsLeft() =>
        Manager.Player is { } player
        && player.GlobalMapMovement.CodeLocationsCollection.TryGetValue(CodeLocationId, out var code)
            ? Math.Max(0, Math.Ceiling(code.SecondsLeft).ToLong())
            : 0;
}
