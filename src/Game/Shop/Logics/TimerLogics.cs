using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Shop.Logics;

public sealed class ShopPackExpiringLogic(
    IShopHost host,
    ShopPackExpiringLogicViewDescription description,
    IShopPackExpiringContainer container
) : ShopPackLogic<ShopPackExpiringLogicViewDescription, IShopPackExpiringContainer>(host, description, container)
{
    double end;

    protected override void OnInit()
    {
        end = Description.Amount.Generate(Player);
        if (Now < end)
            Container.SetTimerState(true);
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (Now < end)
        {
            Container.SetTime(end - Now);
            return;
        }
        Container.SetExpiredState();
        CallCompleted();
    }

    protected override void OnStop() => Container.SetTimerState(false);
}

/// <summary>Locks the pack between two times, and again when the end moves.</summary>
public sealed class ShopPackTimeLockLogic(
    IShopHost host,
    ShopPackTimeLockLogicViewDescription description,
    IShopPackTimeLockableContainer container
) : ShopPackLogic<ShopPackTimeLockLogicViewDescription, IShopPackTimeLockableContainer>(host, description, container)
{
    readonly double start = description.StartLockTsAmount.Generate(host.Player!);
    readonly IAmountObserver endObserver = description.EndLockTsAmount.Observe(host.Player!);
    double end = description.EndLockTsAmount.Generate(host.Player!);

    bool IsLocked => start <= Now && Now <= end;

    public override void Dispose()
    {
        endObserver.Changed -= OnEndChanged;
        endObserver.Detach();
    }

    protected override void OnInit()
    {
        Dispose();
        endObserver.Changed += OnEndChanged;
        endObserver.Attach();
        LockIfDue();
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (IsLocked)
        {
            Container.SetLockTime(end - Now);
            return;
        }
        Container.SetLockState(false);
        CallCompleted();
    }

    void OnEndChanged(IAmountObserver observer, double amount)
    {
        end = Description.EndLockTsAmount.Generate(Player);
        LockIfDue();
    }

    void LockIfDue()
    {
        if (!IsLocked)
            return;
        IsActive = true;
        Container.SetLockState(true, Description.LockDescription, Description.LockTimeDescription);
    }
}

/// <summary>Locks the pack until the end of the period once a counter has reached its limit.</summary>
public sealed class ShopPackCooldownByExpiringResourceLogic(
    IShopHost host,
    ShopPackCooldownByExpiringResourceLogicViewDescription description,
    IShopPackTimeLockableContainer container
)
    : ShopPackLogic<ShopPackCooldownByExpiringResourceLogicViewDescription, IShopPackTimeLockableContainer>(
        host,
        description,
        container
    )
{
    readonly IResource resource = host.Player!.Resource(description.ExpiringResourceId);
    readonly ExpiringResourceDescription window =
        host.Player!.References.ResourceDescriptions.Get<ExpiringResourceDescription>(description.ExpiringResourceId);
    double threshold;
    bool isLocked;

    /// <summary>0 for a counter that never expires.</summary>
    double SecondsLeft =>
        window.Period == 0
            ? 0
            : window.Begin + window.Period * (Math.Truncate((Now - window.Begin) / window.Period) + 1) - Now;

    public override void Dispose() => resource.AmountChanged -= OnAmountChanged;

    protected override void OnInit()
    {
        resource.AmountChanged += OnAmountChanged;
        threshold = Description.MaxAmountToStartCooldown.Generate(Player);
        Draw();
    }

    protected override void OnUpdate()
    {
        if (isLocked && resource.GetAmount() >= threshold)
            Container.SetLockTime(SecondsLeft);
        else if (isLocked)
            Draw();
    }

    protected override void OnStop()
    {
        Dispose();
        Container.SetLockState(false);
        Container.SetLockTime(0);
    }

    void OnAmountChanged(IResource sender, double oldValue, double newValue) => Draw();

    void Draw()
    {
        isLocked = resource.GetAmount() >= threshold;
        Container.SetLockState(isLocked);
        Container.SetLockTime(isLocked ? SecondsLeft : 0);
        if (!isLocked)
            CallStateChanged();
    }
}
