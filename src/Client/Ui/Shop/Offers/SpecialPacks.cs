/*
 * Dialogs that sell a single special payment, and the step that triggers one after a purchase.
 * ShopSpecialPackActivator draws a pack and passes its payment to ShopSpecialPackDialogController,
 * which can also be given a payment directly. SpecialOfferBuyDialogController instead reads its
 * texts, price and rewards from a content view each time it is shown. Both register the payment
 * with AddPayment, fill the container from its rewards, and hide themselves on completion.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Client.Ui.Shop.Offers;

public static class ShopSpecialPackActivator
{
    /// <summary>Draws one of the special packs attached to a purchase, if there are any, and offers it.</summary>
    public static void TryOffer(GameManager manager, ShopPackViewDescription pack, string actionId)
    {
        // Stops when the purchase has no special packs attached, or when the draw yields no id.
        if (
            pack.AttachedSpecialPacksViewDescription is not { } attached
            || attached.Draw(manager.Player!, actionId) is not { } id
        )
            return;
        var special = ShopUtility.GetActiveShopViewDescription(manager).SpecialPacksViewDescriptions[id];
        // Granted as soon as a pack has been drawn, so it does not depend on the player buying
        // that pack.
        attached.Reward.Award(manager.Player!);
        var dialog = manager.ShopDialogs().ShopSpecialPackDialogController;
        dialog.Container.ShowDescription(special.Description, "");
        dialog.Offer(special.PaymentDescription, special.Profit, special.ImageMaterial);
        manager.AnalyticsManager.SendSpecialOfferEvent(special.PaymentDescription.ActionId);
    }
}

/// <summary>Offers the goods of one payment: a follow-up pack, or the currency that the player is short of.</summary>
public sealed class ShopSpecialPackDialogController : PurchaseDialog
{
    /// <summary>False to close silently after the purchase.</summary>
    public bool ShowsResult { get; set; }

    /// <summary>Ignored while it is in use.</summary>
    public void Offer(PaymentDescription description, string profit = "", string imageMaterial = "")
    {
        if (!CanBeUsed)
            return;
        // The same dialog serves one offer after another, so the previous one is released before
        // the new payment is added.
        Release();
        var rows = AddPayment(description).GetRewardInfo();
        Container.HideAllLogicsObjects();
        Container.SetProfit(profit);
        // The first reward's sprite stands for the whole offer. With no rows the sprite name is
        // empty.
        Container.Image?.ShowSprite(rows.FirstOrDefault()?.SpriteId ?? "", imageMaterial);
        Container.Cells?.Show(rows);
        Show();
    }

    protected override void OnComplete(string actionId)
    {
        Hide();
        if (ShowsResult)
            ShopUtility.ShowResult(Manager, "");
        else
            Manager.PlaySound(UiSounds.Coin);
    }

    // It stays open for another try.
    protected override void OnPaymentFail() => Manager.PlaySound(UiSounds.Refused);
}

/// <summary>Offers one pack that a content view defines, and pauses the game meanwhile.</summary>
public sealed class SpecialOfferBuyDialogController : PurchaseDialog, IOfferDialog
{
    public string SpecialOfferBuyDialogViewId { get; set; } = "special_offer_buy_dialog";

    protected override bool PausesGame => true;

    /// <summary>
    /// Looked up on each use, so a change of the view id applies from the next read.
    /// </summary>
    DataNode Params => Manager.References.ContentViews[SpecialOfferBuyDialogViewId].ParamsNode;

    protected override void OnShow()
    {
        Container.HideAllLogicsObjects();
        Container.ChangeName(Params.GetString("name"), "");
        Container.ShowDescription(Params.GetString("description"), "");
        Container.Image?.ShowSprite(Params.GetString("sprite"), Params.GetString("material"));
        Container.SetProfit(Params.GetString("profit"));
        Container.Cells?.Show(AddPayment(Params.GetDescription<PaymentDescription>("payment")).GetRewardInfo());
        // Comes last, so the payment is already registered and the container filled when the base
        // handles showing.
        base.OnShow();
    }

    protected override void DrawPrice(PaymentButton button, IPayment payment) =>
        button.Price.Show(payment, Params.GetFloat("price_multiplier"), isPulledUp: false);

    protected override void OnComplete(string actionId)
    {
        Hide();
        ShopUtility.ShowResult(Manager, Params.GetString("result_term"));
    }

    protected override void OnHide()
    {
        base.OnHide();
        // Awarded whenever the dialog hides, whether or not anything was bought. Isolation keeps a
        // failure here from disturbing the hiding.
        ShopUtility.Isolate(() => Params.TryGetDescription<IReward>("hide_reward").Award(Player));
    }
}
