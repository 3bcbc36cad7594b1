namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Something has to end before the player can go on; whoever shows it hides it then.</summary>
public sealed class ActionInProgressDialog : ModalDialogController
{
    protected override void OnConfirmButtonClick() { }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
