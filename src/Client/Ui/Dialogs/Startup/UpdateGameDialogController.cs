using Emberhold.Framework.Data;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>Shown when the server rejects this version: opens the store page and quits.</summary>
public sealed class UpdateGameDialogController : ModalDialogController
{
    string StoreUrl => Manager.BaseRawData.GetString("store_url");

    protected override void OnInit()
    {
        // Without a store page the button only quits.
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
