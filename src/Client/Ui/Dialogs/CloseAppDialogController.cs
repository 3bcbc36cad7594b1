using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>Asks for confirmation before quitting.</summary>
public sealed class CloseAppDialogController : ModalDialogController
{
    public Button CancelButton { get; set; } = null!;

    protected override void OnInit() => UntilDisposed.OnClick(CancelButton, CallBackgroundButtonClick);

    protected override void OnConfirmButtonClick() => World.Application.Quit();

    /// <summary>Only a click quits: the submit key is also the attack key, which is often still held.</summary>
    protected override void OnSubmit(PointerEvent? pointer)
    {
        if (IsOnTop)
            Manager.InputController.InputContext.CommitSubmit();
    }

    protected override void OnBackgroundButtonClick()
    {
        Manager.PlaySound(ClickSound);
        Hide();
    }

    protected override void OnNativeReturn() => CallBackgroundButtonClick();
}
