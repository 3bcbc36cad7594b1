/*
 * Holds the helpers that the shop's screens share and keeps no state of its own. Some find the
 * active shop and its dialogs through the manager, and others show results, messages or an offer
 * of currency. Isolate is the error barrier around single tabs, packs and cards, so that one
 * failure does not stop the rest. The extensions at the end create objects from templates and fill
 * images and labels.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

public static class ShopUtility
{
    public const string BuySound = "sounds_interface_buy_ding";
    public const string DefaultResultTerm = "ui_store_result_description";

    /// <summary>The current scene's modal dialogs; null between scenes.</summary>
    public static OverlayDialogsController? Overlays(this GameManager manager) =>
        manager.ModelView.DialogsModel.OverlayDialogsController as OverlayDialogsController;

    /// <summary>Throws in a scene without a shop.</summary>
    public static ShopOverlayDialogs ShopDialogs(this GameManager manager) =>
        manager.Overlays()?.Shop ?? throw new InvalidOperationException("This scene has no shop.");

    public static ShopViewDescription GetActiveShopViewDescription(GameManager manager) =>
        ShopViewDescription.GetActive(manager.Player!) ?? throw new InvalidOperationException("No shop is open.");

    /// <summary>Offers the smallest currency pack on sale that makes up the shortfall, or says that there is none.</summary>
    public static void ShowBuyCoinsDialog(GameManager manager, IPrice price)
    {
        var (player, shop) = (manager.Player!, GetActiveShopViewDescription(manager));
        // A price of 500 with 320 in hand gives a shortfall of 180. Of packs with 100, 200 and
        // 1000, the first is too small and 200 is chosen.
        var shortfall = PriceInfo.Of(player.References, price).Amount - player.Resource("donut").GetAmount();
        // Starting from the largest double lets the first sufficient pack win. Of two equal packs
        // the earlier one stays, as the comparison is strict.
        var (best, bestAmount) = (default(PaymentDescription), double.MaxValue);
        foreach (var id in shop.CategoriesViewDescriptions[shop.MoneyCategoryId].PacksId)
        {
            var pack = shop.PacksViewDescriptions[id];
            if (pack.PaymentDescription is null || !pack.BuildRequirement.Check(player))
                continue;
            // Built only to be examined and disposed after each pass, which is why the description
            // is remembered rather than the payment.
            using var payment = pack.PaymentDescription.Build(manager);
            // The pattern looks at the first reward alone, so a pack that lists its currency
            // further down is passed over.
            if (
                payment.ActionDescription is not null
                && payment.Check()
                && payment.GetRewardInfo() is [{ Id: "donut", Amount: var amount }, ..]
                && amount >= shortfall
                && amount < bestAmount
            )
                (best, bestAmount) = (pack.PaymentDescription, amount);
        }
        if (best is not null)
        {
            // Needs a scene with a shop, otherwise ShopDialogs throws. The message further down
            // has no such need.
            manager.ShopDialogs().ShopPackCoinDialog.Offer(best);
            return;
        }
        // The amount is rounded up, so that the message does not name too little: 179.2 is shown
        // as 180.
        manager.PlaySound(UiSounds.Refused);
        ShowMessage(
            manager,
            TextHelper.Translate("ui_notify_not_enough_currency"),
            manager.World.Texts.Translate("ui_store_shortfall", Math.Ceiling(shortfall))
        );
    }

    /// <summary>Announces a completed purchase.</summary>
    public static ShopResultDialogController ShowResult(GameManager manager, string term)
    {
        // This is the one shared result dialog, so its text is replaced before each showing. It is
        // returned for callers that want to do more with it.
        var dialog = manager.ShopDialogs().ShopResultDialog;
        manager.PlaySound(BuySound);
        dialog.SetText(term == "" ? DefaultResultTerm : term);
        dialog.Show();
        return dialog;
    }

    internal static void ShowMessage(GameManager manager, string header, string body)
    {
        // The message is dropped silently when there are no overlays or the dialog cannot be used
        // at the moment.
        if (manager.Overlays()?.ShowMessageNotifyDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.SetText(header, body);
        dialog.Show();
    }

    /// <summary>Fisher-Yates shuffle, in place.</summary>
    internal static List<T> Shuffle<T>(this List<T> list)
    {
        // Each pass settles position n - 1 and leaves the ones after it alone. A list of four
        // takes three passes, for n = 4, 3 and 2; an empty or single-item list takes none.
        for (var n = list.Count; n > 1; n--)
        {
            // May pick n - 1 itself, which leaves that item where it is.
            var k = RandomSource.Cosmetic.Range(0, n);
            (list[k], list[n - 1]) = (list[n - 1], list[k]);
        }
        return list;
    }

    /// <summary>Reports an exception instead of letting it through. Returns false if there was one.</summary>
    internal static bool Isolate(Action action)
    {
        // Covers only what the action does before it returns, and undoes nothing: changes made
        // before the exception remain. Callers that must react, such as
        // ShopSectionsBuilder.OnUpdate, use the returned value.
        try
        {
            action();
            return true;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return false;
        }
    }

    /// <summary>
    /// Looks the template up among the current world's assets and creates it under the parent. The
    /// exception names the path, which helps to trace a wrong template in a description.
    /// </summary>
    internal static T Instantiate<T>(this SceneObject parent, string path)
        where T : Component =>
        (
            World.Current.Assets.Find<Template>(path) ?? throw new KeyNotFoundException($"Unknown template '{path}'")
        ).Create<T>(parent);

    /// <summary>An empty path hides the image.</summary>
    /// <param name="material">Empty for the default material.</param>
    internal static void ShowSprite(this Image image, string path, string material = "")
    {
        image.Material = material == "" ? null : World.Current.Assets.Find<Material>(material);
        image.Sprite = path == "" ? null : World.Current.Assets.Find<Sprite>(path);
        // Goes by the sprite actually set, so a path for which no sprite is found hides the image
        // as well.
        image.Enabled = image.Sprite is not null;
    }

    /// <summary>An empty term clears the text.</summary>
    internal static void ShowTerm(this CustomText label, string term, params ReadOnlySpan<object?> values) =>
        label.Text = term == "" ? "" : World.Current.Texts.Translate(term, values);

    /// <summary>The rewards that a pack previews.</summary>
    internal static List<SingleRewardInfo> GetRewardInfo(
        this ShopPackViewDescription pack,
        Player player,
        IPayment? payment
    ) => pack.ShowRewardViewDescription?.GetRewardInfo(player) ?? payment?.Options()[0].GetRewardInfo() ?? [];

    /// <summary>The payments that can be paid: the parts of a composite, otherwise the payment itself.</summary>
    internal static List<IPayment> Options(this IPayment payment) =>
        payment is CompositePayment composite ? composite.Payments : [payment];
}
