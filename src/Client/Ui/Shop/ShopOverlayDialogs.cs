/*
 * Hands out the shop's modal dialogs and owns them until Dispose. The named properties go through
 * Get, which adds the folder to the id, and then Load, which creates a dialog on the first request
 * and returns the same instance afterwards. Callers therefore share a dialog and whatever content
 * was last set on it.
 */
using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

/// <summary>The shop's modal dialogs. Each is created on the main scene's overlay canvas when it is first needed.</summary>
public sealed class ShopOverlayDialogs(GameManager manager, SceneObject canvas) : IDisposable
{
    public const string Folder = "Shop/Dialogs/";

    /// <summary>
    /// Keyed by the full template path, so Get with "result" and Load with "Shop/Dialogs/result"
    /// reach the same dialog.
    /// </summary>
    readonly Dictionary<string, ModalDialogController> created = [];

    public ShopResultDialogController ShopResultDialog => Get<ShopResultDialogController>("result");

    public ShopExperienceResultDialogController ShopExperienceResultDialogController =>
        Get<ShopExperienceResultDialogController>("experience_result");

    public ShopSpecialPackDialogController ShopPackCoinDialog => Get<ShopSpecialPackDialogController>("coins");

    public ShopSpecialPackDialogController ShopSpecialPackDialogController =>
        Get<ShopSpecialPackDialogController>("special_pack");

    public ShopPackDoubleDialogController ShopPackDoubleDialogController =>
        Get<ShopPackDoubleDialogController>("double");

    public ShopPackDialogController ShopDotaGachaBuyDialogController => Get<ShopPackDialogController>("multiple");

    public ShopAbonementGetRewardsDialogController ShopAbonementGetRewardsDialogController =>
        Get<ShopAbonementGetRewardsDialogController>("level_rewards");

    public SpecialBoxDialog SpecialBoxDialog => Get<SpecialBoxDialog>("box");

    public SpecialOfferBuyDialogController SpecialOfferBuyDialogController =>
        Get<SpecialOfferBuyDialogController>("special_offer");

    /// <param name="id">The template's name in <see cref="Folder"/>, such as a pack's "dialog".</param>
    public T Get<T>(string id)
        where T : ModalDialogController => (T)Load(Folder + id);

    /// <summary>Throws if there is no such template.</summary>
    public ModalDialogController Load(string path)
    {
        if (created.TryGetValue(path, out var dialog))
            return dialog;
        // Stored before Init runs, so that a request for the same path during Init gets this
        // dialog, and Dispose also reaches one whose Init threw.
        dialog = created[path] = canvas.Instantiate<ModalDialogController>(path);
        dialog.Init(manager);
        return dialog;
    }

    public void Dispose()
    {
        // Works on a copy, because a dialog loaded during disposal would change the dictionary and
        // break the enumeration.
        foreach (var dialog in created.Values.Where(dialog => dialog.Exists()).ToList())
            dialog.Dispose();
        created.Clear();
    }
}
