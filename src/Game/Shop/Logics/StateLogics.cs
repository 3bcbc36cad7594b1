using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Payments;

namespace Emberhold.Game.Shop.Logics;

public sealed class ShopPackChangeNameLogic(
    IShopHost host,
    ShopPackChangeNameLogicViewDescription description,
    IShopPackChangeNameContainer container
) : ShopPackLogic<ShopPackChangeNameLogicViewDescription, IShopPackChangeNameContainer>(host, description, container)
{
    protected override void OnInit() => Container.ChangeName(Description.Name, Description.NameArgument);
}

public sealed class ShopPackChangeDescriptionLogic(
    IShopHost host,
    ShopPackChangeDescriptionLogicViewDescription description,
    IShopPackChangeDescriptionContainer container
)
    : ShopPackLogic<ShopPackChangeDescriptionLogicViewDescription, IShopPackChangeDescriptionContainer>(
        host,
        description,
        container
    )
{
    protected override void OnInit() =>
        Container.ChangeDescription(Description.Description, Description.DescriptionArgument);
}

public sealed class ShopPackChangePriceLogic(
    IShopHost host,
    ShopPackChangePriceLogicViewDescription description,
    IShopPackPriceTsContainer container
) : ShopPackLogic<ShopPackChangePriceLogicViewDescription, IShopPackPriceTsContainer>(host, description, container)
{
    readonly IPayment payment = description.PaymentDescription.Build(host);

    public override void Dispose() => payment.Dispose();

    protected override void OnInit()
    {
        if (payment.PriceReady)
            Container.SetPrice(payment.FormatPrice(), "", "");
        else
            payment.OnPriceReady += _ => OnInit();
    }
}

/// <summary>Locks the pack while the work requirement passes.</summary>
public sealed class ShopPackLockLogic(
    IShopHost host,
    ShopPackLockLogicViewDescription description,
    IShopPackLockableContainer container
) : ShopPackLogic<ShopPackLockLogicViewDescription, IShopPackLockableContainer>(host, description, container)
{
    protected override void OnInit() => Container.SetLock(true, Description.LockText);

    protected override void OnStop() => Container.SetLock(false, "");
}

public sealed class ShopPackHideLogic(
    IShopHost host,
    ShopPackHideLogicViewDescription description,
    IShopPackHideContainer container
) : ShopPackLogic<ShopPackHideLogicViewDescription, IShopPackHideContainer>(host, description, container)
{
    protected override void OnInit()
    {
        if (!Passes(Description.Requirement))
            Container.Hide();
    }
}

/// <summary>Makes the owner check its payment again once a requirement passes.</summary>
public sealed class ShopPackRequirementObserverLogic(
    IShopHost host,
    ShopPackRequirementObserverLogicViewDescription description,
    IShopLogicContainer container
) : ShopPackLogic<ShopPackRequirementObserverLogicViewDescription, IShopLogicContainer>(host, description, container)
{
    protected override void OnInit() => OnUpdate();

    protected override void OnUpdate()
    {
        if (Passes(Description.Requirement))
            CallCompleted();
    }
}

/// <summary>Shows how many purchases are left.</summary>
public sealed class ShopPackLimitedLogic(
    IShopHost host,
    ShopPackLimitedLogicViewDescription description,
    IShopPackLimitedContainer container
) : ShopPackLogic<ShopPackLimitedLogicViewDescription, IShopPackLimitedContainer>(host, description, container)
{
    readonly IResource bought = host.Player!.Resource(description.ResourceId);
    readonly int maximum = (int)description.MaxAmount.Generate(host.Player!);

    public override void Dispose() => bought.AmountChanged -= OnBoughtChanged;

    protected override void OnInit()
    {
        bought.AmountChanged -= OnBoughtChanged;
        bought.AmountChanged += OnBoughtChanged;
        Draw();
    }

    protected override void OnStop()
    {
        if (!Description.IsShowLimitOnStop)
            Container.HideLimit();
        Dispose();
    }

    void OnBoughtChanged(IResource resource, double oldValue, double newValue) => Draw();

    void Draw()
    {
        var rest = maximum - (int)bought.GetAmount();
        if (rest > 0)
        {
            if (!Description.HideLimitValue)
                Container.ShowLimit(rest, maximum);
            return;
        }
        if (!Description.IsAvoidSoldState)
            Container.ShowSoldState();
        if (!Description.HideLimitValue)
            Container.HideLimit();
        CallCompleted();
    }
}
