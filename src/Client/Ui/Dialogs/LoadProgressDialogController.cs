using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>Asks whether the player wants the progress that his other account has.</summary>
public sealed class LoadProgressDialogController : ModalDialogController
{
    bool result;

    public Button CancelButton { get; set; } = null!;

    /// <summary>Told the answer of one showing; whoever hides the dialog in the player's place says no for him.</summary>
    public Action<bool>? OnHideDialog { get; set; }

    /// <summary>Whoever walks off has not decided: a no is kept, and the other progress is not offered again.</summary>
    public override bool CanBeDismissedExternally => false;

    public override void Dispose()
    {
        CancelButton.Clicked -= CallBackgroundButtonClick;
        base.Dispose();
    }

    protected override void OnInit() => CancelButton.Clicked += CallBackgroundButtonClick;

    protected override void OnShow() => result = false;

    protected override void OnHide()
    {
        var told = OnHideDialog;
        OnHideDialog = null;
        told?.Invoke(result);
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
