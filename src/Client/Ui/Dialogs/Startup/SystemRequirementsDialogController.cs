using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>Warns that this machine has little memory for the game.</summary>
public sealed class SystemRequirementsDialogController : ModalDialogController
{
    Action<bool>? onConfirm;

    /// <summary>Not to be warned again.</summary>
    public Toggle CheckBox { get; set; } = null!;

    /// <summary>Told whether the box is ticked.</summary>
    public void AddOnConfirm(Action<bool> callback) => onConfirm += callback;

    public Action<bool>? TakeOnConfirm()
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
        TakeOnConfirm()?.Invoke(CheckBox.Value);
        base.OnConfirmButtonClick();
    }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
