using Emberhold.Client.App;
using Emberhold.Client.Ui.Kit;
using Emberhold.Framework.Data;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>What is new in this version, once after an update.</summary>
public sealed class PatchNoteDialogContoller : ModalDialogController
{
    Action? onConfirm;

    /// <summary>The makers tell more on a page of their own.</summary>
    public Button GoToHomeButton { get; set; } = null!;

    public CustomText Title { get; set; } = null!;

    public CustomText Text { get; set; } = null!;

    string DevBlogUrl => Manager.BaseRawData.GetString("blog_url");

    public void SetText(string text) => Text.Text = text;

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
        GoToHomeButton.Clicked -= OpenBlog;
        base.Dispose();
    }

    protected override void OnInit()
    {
        GoToHomeButton.Clicked += OpenBlog;
        GoToHomeButton.Object.Active = DevBlogUrl != "";
    }

    protected override void Localize() =>
        Title.Text = World.Texts.Translate("ui_patch_note_dialog_title", GameManager.ApplicationVersion);

    protected override void OnHide() => onConfirm = null;

    protected override void OnConfirmButtonClick()
    {
        TakeOnConfirm()?.Invoke();
        base.OnConfirmButtonClick();
    }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }

    void OpenBlog() => World.Application.OpenPage(DevBlogUrl);
}
