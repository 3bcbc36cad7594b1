namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>A start-up dialog that can be closed only by confirming it.</summary>
public abstract class ConfirmedDialog : ModalDialogController
{
    Action? onConfirm;

    /// <summary>The callback is cleared when the dialog hides.</summary>
    public void AddOnConfirm(Action callback) => onConfirm += callback;

    public Action? TakeOnConfirm()
    {
        var taken = onConfirm;
        onConfirm = null;
        return taken;
    }

    protected override void OnHide() => onConfirm = null;

    protected override void OnDispose() => onConfirm = null;

    protected override void OnConfirmButtonClick()
    {
        TakeOnConfirm()?.Invoke();
        base.OnConfirmButtonClick();
    }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
