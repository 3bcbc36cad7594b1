using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Shop.Logics;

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

/// <summary>Shows how many purchases are left.</summary>
public sealed class ShopPackLimitedLogic(
    IShopHost host,
    ShopPackLimitedLogicViewDescription description,
    IShopPackLimitedContainer container
) : ShopPackLogic<ShopPackLimitedLogicViewDescription, IShopPackLimitedContainer>(host, description, container)
{
    readonly IResource bought = host.Player!.Resource(description.ResourceId);
    readonly int maximum = description.MaxAmount.Generate(host.Player!).ToInt();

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
        var rest = maximum - bought.GetAmount().ToInt();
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
