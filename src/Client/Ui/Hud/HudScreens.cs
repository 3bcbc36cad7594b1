using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;

namespace Emberhold.Client.Ui.Hud;

/// <summary>Opens screen dialogs from HUD buttons.</summary>
static class HudScreens
{
    /// <summary>True if the current scene has the dialog. Buttons for screens that it lacks are hidden.</summary>
    public static bool HasScreen(this GameManager manager, string dialogId) =>
        manager.ModelView.DialogsModel.Dialogs is DialogsController dialogs && dialogs.Contains(dialogId);

    /// <summary>The dialog host hides the HUD only once the dialog opens, and restores it afterwards.</summary>
    public static void OpenScreen(
        this GameManager manager,
        string dialogId,
        IReadOnlyDictionary<string, object?>? parameters = null
    )
    {
        manager.PlaySound(UiSounds.Click);
        manager.ModelView.DialogsModel.Open(dialogId, parameters);
    }

    /// <summary>Shows a content view in the message dialog, unless that is in use.</summary>
    public static void ShowMessage(this GameManager manager, string viewId)
    {
        if (manager.OverlayDialogs?.ShowMessageNotifyDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.Setup(viewId, pauseGame: false);
        dialog.Show();
    }

    /// <summary>Responds to a currency price that the player cannot pay: opens the shop, or refuses where there is none.</summary>
    public static void OfferCurrency(this GameManager manager, LabelNotifyController notice)
    {
        if (manager.HasScreen("shop"))
        {
            manager.OpenScreen("shop", new Dictionary<string, object?> { ["category"] = "money" });
            return;
        }
        manager.PlaySound(UiSounds.Refused);
        notice.Show(manager.World.Texts.Translate("ui_notify_not_enough_currency"));
    }
}
