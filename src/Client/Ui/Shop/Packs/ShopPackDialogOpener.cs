using Emberhold.Client.App;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Client.Ui.Shop.Packs;

public static class ShopPackDialogOpener
{
    /// <summary>Opens what the pack's "dialog_type" selects. Throws for an unknown type or dialog.</summary>
    /// <param name="category">The shop tab that a screen returns to.</param>
    public static void OpenDialog(GameManager manager, ShopPackViewDescription pack, string category)
    {
        switch (pack.DialogType, pack)
        {
            case ("modal", _):
                manager.ShopDialogs().Get<ShopPackDialogController>(pack.DialogId).Open(pack);
                break;
            case ("multiple", _):
                manager.ShopDialogs().ShopDotaGachaBuyDialogController.Open(pack);
                break;
            case ("dota_gacha" or "new_dota_gacha", ShopPackExternalItemViewDescription dice):
                OpenScreen(ShopDotaGachaDialogController.IdFor(pack.DialogType), "gacha_id", dice.ItemId);
                break;
            case ("abonement", ShopPackAbonementViewDescription pass):
                OpenScreen(pack.DialogId == "" ? "shop_quest_box" : pack.DialogId, "abonement", pass.AbonementId);
                break;
            default:
                throw new NotSupportedException($"The pack '{pack.Id}' cannot be opened as '{pack.DialogType}'.");
        }

        void OpenScreen(string dialogId, string key, string id) =>
            manager.OpenScreen(dialogId, new Dictionary<string, object?> { [key] = id, ["category"] = category });
    }
}
