using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>Asks for confirmation before quitting.</summary>
public sealed class CloseAppDialogController : ModalDialogController
{
    public Button CancelButton { get; set; } = null!;

    public override bool IsIrreversible => true;

    protected override bool PausesGame => true;

    /// <summary>Includes F, which players press for the next container soon after Escape.</summary>
    public override Key[] IgnoredSubmitKeys => [Key.Space, Key.F];

    protected override void OnInit() => UntilDisposed.OnClick(CancelButton, CallBackgroundButtonClick);

    /// <summary>The next key after "Stay" acts at once.</summary>
    protected override void OnHide() => EndPause();

    protected override void OnConfirmButtonClick() => World.Application.Quit();

    protected override void OnBackgroundButtonClick()
    {
        Manager.PlaySound(ClickSound);
        Hide();
    }

    protected override void OnNativeReturn() => CallBackgroundButtonClick();
}
