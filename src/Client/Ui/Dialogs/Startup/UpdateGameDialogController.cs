using Emberhold.Framework.Data;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>The server no longer takes this version: the player gets the next one, or stops playing.</summary>
public sealed class UpdateGameDialogController : ModalDialogController
{
    string StoreUrl => Manager.BaseRawData.GetString("store_url");

    protected override void OnInit()
    {
        // Where there is no page to get it from, all he can do here is to stop.
        if (
            StoreUrl == ""
            && ConfirmButton!.Object.GetComponentsInChildren<TermText>(includeInactive: true) is [var label, ..]
        )
            label.Term = "ui_button_quit";
    }

    protected override void OnConfirmButtonClick()
    {
        if (StoreUrl != "")
            World.Application.OpenPage(StoreUrl);
        World.Application.Quit();
    }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
