namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Blocks input during an operation; the caller hides it afterwards.</summary>
public sealed class ActionInProgressDialog : ModalDialogController
{
    protected override void OnConfirmButtonClick() { }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
