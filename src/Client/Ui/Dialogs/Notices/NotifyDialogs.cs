using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>
/// Reports once whether the player confirmed or dismissed it. Hiding it from code invokes no callback.
/// </summary>
public class OkNotifyDialog : ModalDialogController, IConfirmDialog
{
    Action<bool>? onOkClick;

    /// <summary>False for a mere message.</summary>
    protected bool AwaitsAnswer => onOkClick is not null;

    /// <summary>The handler is cleared when the dialog hides.</summary>
    public void AddOnConfirm(Action<bool> handler) => onOkClick += handler;

    public Action<bool>? TakeOnOkClick()
    {
        var taken = onOkClick;
        onOkClick = null;
        return taken;
    }

    protected override void OnConfirmButtonClick()
    {
        var answer = TakeOnOkClick();
        base.OnConfirmButtonClick();
        answer?.Invoke(true);
    }

    protected override void OnBackgroundButtonClick()
    {
        var answer = TakeOnOkClick();
        base.OnBackgroundButtonClick();
        answer?.Invoke(false);
    }

    protected override void OnNativeReturn() => CallBackgroundButtonClick();

    protected override void OnHide() => onOkClick = null;

    protected override void OnDispose() => onOkClick = null;
}

/// <summary>Adds a cancel button.</summary>
public class YesNowNotifyDialog : OkNotifyDialog
{
    public Button? CancelButton { get; set; }

    protected override void OnInit() => UntilDisposed.OnClick(CancelButton, CallCancelButtonClick);

    protected override void OnNativeReturn() => CallCancelButtonClick();
}
