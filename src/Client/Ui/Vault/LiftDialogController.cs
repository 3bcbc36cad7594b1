using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Game.Core;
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
        ShadowObject.Active = state != FloorState.AvailableFloor;
        DisableObject.Active = state == FloorState.UnavailableFloor;
        CurrentObject.Active = state == FloorState.CurrentFloor;
    }
}

/// <summary>One button per floor. Every press closes the dialog, whatever the floor's state.</summary>
public sealed class LiftDialogController : YesNowNotifyDialog, ILiftDialog
{
    public List<LiftButtonController> FloorButtons { get; } = [];

    public int SelectedFloor { get; private set; }

    public void SetState(IReadOnlyList<FloorState> states)
    {
        if (states.Count > FloorButtons.Count)
            AnalyticsService.TrackClientError("LiftDialogController:OnShow get more states then have buttons!");
        foreach (var (index, button) in FloorButtons.Index())
        {
            button.Object.Active = index < states.Count;
            if (index < states.Count)
                button.SetButtonState(states[index]);
        }
    }

    protected override void OnAwake()
    {
        foreach (var (index, button) in FloorButtons.Index())
            button.Button.Clicked += () =>
            {
                SelectedFloor = index;
                CallConfirmButtonClick();
            };
    }
}
