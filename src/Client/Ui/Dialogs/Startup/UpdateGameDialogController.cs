using Emberhold.Framework.Data;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>The server no longer takes this version: the player gets the next one, or stops playing.</summary>
public sealed class UpdateGameDialogController : ModalDialogController
{
    protected override void OnConfirmButtonClick()
    {
        if (Manager.BaseRawData.GetString("store_url") is { Length: > 0 } store)
            World.Application.OpenPage(store);
        World.Application.Quit();
    }

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
