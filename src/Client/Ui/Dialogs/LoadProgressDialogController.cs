using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>Asks whether to load the progress stored on the player's other account.</summary>
public sealed class LoadProgressDialogController : ModalDialogController
{
    bool result;

    public Button CancelButton { get; set; } = null!;

    /// <summary>Called once with the answer; hiding the dialog from code counts as no.</summary>
    public Action<bool>? OnHideDialog { get; set; }

    /// <summary>Moving must not dismiss it, because a no is stored and the offer is not repeated.</summary>
    public override bool CanBeDismissedExternally => false;

    protected override void OnInit() => UntilDisposed.OnClick(CancelButton, CallBackgroundButtonClick);

    protected override void OnShow() => result = false;

    protected override void OnHide()
    {
        var callback = OnHideDialog;
        OnHideDialog = null;
        callback?.Invoke(result);
    }

    protected override void OnConfirmButtonClick()
    {
        result = true;
        base.OnConfirmButtonClick();
    }

    protected override void OnBackgroundButtonClick()
    {
        result = false;
        Manager.PlaySound(ClickSound);
        Hide();
    }

    protected override void OnNativeReturn() { }
}
