/*
 * Shows patch notes supplied by the caller under a translated title, with a button that leads to
 * the blog. Confirming and its callback are handled by ConfirmedDialog.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>Patch notes, shown once after an update.</summary>
public sealed class PatchNoteDialogContoller : ConfirmedDialog
{
    /// <summary>Opens the developer blog.</summary>
    public Button GoToHomeButton { get; set; } = null!;

    public CustomText Title { get; set; } = null!;

    public CustomText Text { get; set; } = null!;

    string DevBlogUrl => Manager.BaseRawData.GetString("blog_url");

    /// <summary>
    /// Takes finished text: Localize renews only the title, so the caller has to translate the
    /// notes.
    /// </summary>
    public void SetText(string text) => Text.Text = text;

    protected override void OnInit()
    {
        UntilDisposed.OnClick(GoToHomeButton, OpenBlog);
        // An empty address hides the button, so OpenBlog is not offered without a page.
        GoToHomeButton.Object.Active = DevBlogUrl != "";
    }

    protected override void Localize() =>
        Title.Text = World.Texts.Translate("ui_patch_note_dialog_title", GameManager.ApplicationVersion);

    void OpenBlog()
    {
        Manager.AnalyticsManager.BlogButton();
        World.Application.OpenPage(DevBlogUrl);
    }
}
