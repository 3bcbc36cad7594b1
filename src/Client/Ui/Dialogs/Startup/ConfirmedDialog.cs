namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>The start of the game waits until the player has confirmed it; there is no other way past.</summary>
public abstract class ConfirmedDialog : ModalDialogController
{
    Action? onConfirm;

    /// <summary>For one showing.</summary>
    public void AddOnConfirm(Action callback) => onConfirm += callback;

    public Action? TakeOnConfirm()
    {
        var taken = onConfirm;
        onConfirm = null;
        return taken;
    }

    public override void Dispose()
    {
        onConfirm = null;
        base.Dispose();
    }

    protected override void OnHide() => onConfirm = null;

    protected override void OnConfirmButtonClick()
    {
        TakeOnConfirm()?.Invoke();
        base.OnConfirmButtonClick();
    }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
