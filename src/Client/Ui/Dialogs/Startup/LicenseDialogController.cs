/*
 * Shows the licence text and link that the raw data holds for the current platform. OnInit reads
 * both, and Localize turns the stored term into the visible text. Confirming and its callback are
 * handled by ConfirmedDialog.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>The licence agreement, which must be accepted before the first game.</summary>
public sealed class LicenseDialogController : ConfirmedDialog
{
    /// <summary>
    /// A localisation term, kept because Localize translates it on each call.
    /// </summary>
    string text = "";
    string licenseUrl = "";

    /// <summary>Opens the full agreement in the browser.</summary>
    public Button GoToButton { get; set; } = null!;

    public CustomText Text { get; set; } = null!;

    protected override void OnInit()
    {
        var license = Manager.BaseRawData.GetNode("license").GetNode(Manager.Build.Platform);
        text = license.GetString("text");
        licenseUrl = license.GetString("url");
        UntilDisposed.OnClick(GoToButton, OpenLicense);
        // Without a url there is nothing to open, so the button is hidden.
        GoToButton.Object.Active = licenseUrl != "";
    }

    protected override void OnShow() => Manager.ModalDialogsManager?.StartupSounds?.Fire.Play();

    protected override void Localize() => Text.Text = World.Texts.Translate(text);

    void OpenLicense() => World.Application.OpenPage(licenseUrl);
}
