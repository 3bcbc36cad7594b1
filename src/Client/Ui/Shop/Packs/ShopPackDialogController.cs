using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Shop.Offers;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Client.Ui.Shop.Packs;

/// <summary>
/// The dialog in which a pack is bought. It shows whichever parts its template has, with one buy button for each of
/// the pack's payments.
/// </summary>
public class ShopPackDialogController : PurchaseDialog
{
    ShopPacksLogicSupervisor? logics;
    IPayment? payment;

    public CustomText? RankLabel { get; set; }

    protected ShopPackViewDescription Pack { get; private set; } = null!;

    protected List<SingleRewardInfo> Rewards { get; private set; } = [];

    // Each option checks itself; only a composite has a requirement of its own besides.
    protected override bool IsOnSale => base.IsOnSale && (payment is not CompositePayment || payment.Check());

    /// <summary>Sets it up and shows it, unless it is already in use.</summary>
    public void Open(ShopPackViewDescription pack)
    {
        if (!CanBeUsed)
            return;
        Setup(pack);
        Show();
    }

    public void Setup(ShopPackViewDescription pack)
    {
        ReleaseLogics();
        base.Release();
        Pack = pack;
        payment = AddPayment(pack.PaymentDescription ?? throw new ArgumentException($"'{pack.Id}' has no payment."));
        PaymentDescription?[] alternatives = pack switch
        {
            ShopPackMultiplePaymentsViewDescription multiple =>
            [
                multiple.SecondPaymentDescription,
                multiple.ThirdPaymentDescription,
            ],
            ShopPackAnimatedViewDescription animated => [animated.SecondPaymentDescription],
            _ => [],
        };
        foreach (var alternative in alternatives.OfType<PaymentDescription>())
            AddPayment(alternative);
        Rewards = pack.GetRewardInfo(Player, payment);
        Container.Show(pack);
        Container.Description?.ShowTerm(
            pack.DialogDescription == "" ? pack.Description : pack.DialogDescription,
            [.. pack.DialogDescriptionArgs]
        );
        // A weapon sold alone has no cell whose tooltip would tell its stats.
        if (Rewards is [{ InventoryStack: { } weapon }])
            Container.Description?.Text += $"\n{ItemStats.Describe(Player, weapon.Id, weapon)}";
        RankLabel?.Text = (pack as ShopPackAnimatedViewDescription)?.Rank ?? "";
        InitContent();
        logics = new(Manager, pack.DialogLogics, Container);
        logics.Init();
    }

    protected virtual void InitContent() =>
        Container.ShowGoods(
            Pack,
            Rewards,
            Pack is ShopPackExternalItemViewDescription { Type: "deffered" } set
                ? Player.References.ShopDefferedSetsViewDescriptions[set.ItemId].ItemsNames
                : null
        );

    protected override void DrawPrice(PaymentButton button, IPayment payment) => button.Price.Show(payment, Pack);

    protected override void OnComplete(string actionId)
    {
        Hide();
        var result = ShopUtility.ShowResult(Manager, Pack.ResultTerm);
        var pack = Pack;
        result.DialogHide += () => ShopSpecialPackActivator.TryOffer(Manager, pack, actionId);
    }

    protected override void OnUpdate()
    {
        logics?.Update();
        base.OnUpdate();
    }

    // A purchase can add or remove cards.
    protected override void OnHide()
    {
        base.OnHide();
        Manager.ModelView.ShopModelView.RebuildShop();
    }

    protected override void Release()
    {
        ReleaseLogics();
        base.Release();
    }

    protected virtual void ReleaseLogics() => logics?.Dispose();
}
