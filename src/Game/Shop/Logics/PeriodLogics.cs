using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Game.Shop.Logics;

/// <summary>Draws one state inside a time period and another outside it. Both ends are inclusive.</summary>
public abstract class ShopPackPeriodLogic<TDescription, TContainer>(
    IShopHost host,
    TDescription description,
    TContainer container,
    bool isInPeriodOnStop
) : ShopPackLogic<TDescription, TContainer>(host, description, container)
    where TDescription : ShopPackPeriodLogicViewDescription
{
    readonly double begin = description.PeriodBeginAmount.Generate(host.Player!);
    readonly double end = description.PeriodEndAmount.Generate(host.Player!);
    bool? drawn;

    protected virtual bool IsReady => true;

    protected override void OnInit()
    {
        drawn = null;
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        var isInPeriod = begin <= Now && Now <= end;
        if (!IsReady || drawn == isInPeriod)
            return;
        drawn = isInPeriod;
        Draw(isInPeriod);
        if (Now > end)
            CallCompleted();
    }

    protected override void OnStop() => Draw(isInPeriodOnStop);

    protected abstract void Draw(bool isInPeriod);
}

public sealed class ShopPackPriceTsLogic(
    IShopHost host,
    ShopPackPriceTsLogicViewDescription description,
    IShopPackPriceTsContainer container
)
    : ShopPackPeriodLogic<ShopPackPriceTsLogicViewDescription, IShopPackPriceTsContainer>(
        host,
        description,
        container,
        description.UseInPeriodPaymentOnStop
    )
{
    readonly IPayment inside = description.InPeriodPaymentDescription.Build(host);
    readonly IPayment outside = description.OutPeriodPaymentDescription.Build(host);

    protected override bool IsReady => inside.PriceReady && outside.PriceReady;

    public override void Dispose()
    {
        inside.Dispose();
        outside.Dispose();
    }

    protected override void Draw(bool isInPeriod)
    {
        var (payment, multiplier) = isInPeriod
            ? (inside, Description.InPeriodMultiplier)
            : (outside, Description.OutPeriodMultiplier);
        var oldPrice = multiplier > 0 ? payment.FormatPrice(payment.PriceAmount * multiplier, false) : "";
        Container.SetPrice(payment.FormatPrice(), oldPrice, payment.PriceIcon);
    }
}

public sealed class ShopPackProfitTsLogic(
    IShopHost host,
    ShopPackProfitTsLogicViewDescription description,
    IShopPackProfitTsContainer container
)
    : ShopPackPeriodLogic<ShopPackProfitTsLogicViewDescription, IShopPackProfitTsContainer>(
        host,
        description,
        container,
        description.UseInPeriodProfitOnStop
    )
{
    protected override void Draw(bool isInPeriod)
    {
        if ((isInPeriod ? Description.InPeriodProfit : Description.OutPeriodProfit) is not "" and var profit)
            Container.SetProfit(profit);
        else
            Container.HideProfit();
    }
}

public sealed class ShopPackRibbonTsLogic(
    IShopHost host,
    ShopPackRibbonTsLogicViewDescription description,
    IShopPackRibbonTsContainer container
)
    : ShopPackPeriodLogic<ShopPackRibbonTsLogicViewDescription, IShopPackRibbonTsContainer>(
        host,
        description,
        container,
        description.UseInPeriodRibbonOnStop
    )
{
    protected override void Draw(bool isInPeriod) =>
        ShopRibbon.Draw(Container, isInPeriod ? Description.InPeriodRibbon : Description.OutPeriodRibbon);
}
