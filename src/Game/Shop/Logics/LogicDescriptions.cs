using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Game.Shop.Logics;

public sealed class ShopPackChangeNameLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    public string NameArgument { get; } = node.GetString("name_argument");
}

public sealed class ShopPackChangeDescriptionLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    public string DescriptionArgument { get; } = node.GetString("description_argument");
}

/// <summary>Changes only the price shown. Pair it with a "requirement" payment under the same condition.</summary>
public sealed class ShopPackChangePriceLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    [DslField("payment")]
    public PaymentDescription PaymentDescription { get; } = node.GetDescription<PaymentDescription>("payment");
}

public sealed class ShopPackLockLogicViewDescription(string id, DataNode node) : ShopPackLogicViewDescription(id, node)
{
    [DslField(type: "terms")]
    public string LockText { get; } = node.GetString("lock_text");
}

public sealed class ShopPackHideLogicViewDescription(string id, DataNode node) : ShopPackLogicViewDescription(id, node)
{
    /// <summary>The pack is hidden if this fails when the logic starts.</summary>
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");
}

public sealed class ShopPackRequirementObserverLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");
}

public sealed class ShopPackLimitedLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    /// <summary>Counts the purchases.</summary>
    [DslField("resource", "resources")]
    public string ResourceId { get; } = node.GetString("resource");

    public IAmount MaxAmount { get; } = node.GetAmount("max_amount");

    [DslField("avoid_sold_state")]
    public bool IsAvoidSoldState { get; } = node.GetBool("avoid_sold_state");

    [DslField("show_limit_on_stop")]
    public bool IsShowLimitOnStop { get; } = node.GetBool("show_limit_on_stop");

    [DslField("hide_limit")]
    public bool HideLimitValue { get; } = node.GetBool("hide_limit");
}

public sealed class ShopPackExpiringLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    [DslField("ts_end")]
    public IAmount Amount { get; } = node.GetAmount("ts_end");
}

public sealed class ShopPackTimeLockLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    public IAmount StartLockTsAmount { get; } = node.GetAmount("start_lock_ts_amount");

    public IAmount EndLockTsAmount { get; } = node.GetAmount("end_lock_ts_amount");

    [DslField(type: "terms")]
    public string LockDescription { get; } = node.GetString("lock_description");

    [DslField(type: "terms")]
    public string LockTimeDescription { get; } = node.GetString("lock_time_description");
}

public sealed class ShopPackActivateTimeLockLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    public IRequirement ActivateRequirement { get; } = node.GetDescription<IRequirement>("activate_requirement");

    public IAmount EndLockTsAmount { get; } = node.GetAmount("end_lock_ts_amount");

    [DslField(type: "terms")]
    public string TimeLockDescription { get; } = node.GetString("time_lock_description");

    /// <summary>True to keep showing the lock after its time is up.</summary>
    public bool FreezeAfterCompleted { get; } = node.GetBool("freeze_after_completed");
}

public sealed class ShopPackCooldownByExpiringResourceLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    [DslField("expiring_resource", "resources")]
    public string ExpiringResourceId { get; } = node.GetString("expiring_resource");

    public IAmount MaxAmountToStartCooldown { get; } = node.GetAmount("max_amount_to_start_cooldown");
}

public abstract class ShopPackPeriodLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    public IAmount PeriodBeginAmount { get; } = node.GetAmount("period_begin_amount");

    public IAmount PeriodEndAmount { get; } = node.GetAmount("period_end_amount");
}

/// <summary>Changes only the price shown.</summary>
public sealed class ShopPackPriceTsLogicViewDescription(string id, DataNode node)
    : ShopPackPeriodLogicViewDescription(id, node)
{
    [DslField("in_period_payment")]
    public PaymentDescription InPeriodPaymentDescription { get; } =
        node.GetDescription<PaymentDescription>("in_period_payment");

    [DslField("out_period_payment")]
    public PaymentDescription OutPeriodPaymentDescription { get; } =
        node.GetDescription<PaymentDescription>("out_period_payment");

    /// <summary>Gives the crossed-out price; 0 for none.</summary>
    public float InPeriodMultiplier { get; } = node.GetFloat("in_period_multiplier");

    public float OutPeriodMultiplier { get; } = node.GetFloat("out_period_multiplier");

    public bool UseInPeriodPaymentOnStop { get; } = node.GetBool("use_in_period_payment_on_stop");
}

public sealed class ShopPackProfitTsLogicViewDescription(string id, DataNode node)
    : ShopPackPeriodLogicViewDescription(id, node)
{
    [DslField("in_period")]
    public string InPeriodProfit { get; } = node.GetString("in_period");

    [DslField("out_period")]
    public string OutPeriodProfit { get; } = node.GetString("out_period");

    public bool UseInPeriodProfitOnStop { get; } = node.GetBool("use_in_period_profit_on_stop");
}

public sealed class ShopPackRibbonTsLogicViewDescription(string id, DataNode node)
    : ShopPackPeriodLogicViewDescription(id, node)
{
    [DslField("in_period")]
    public ShopRibbon? InPeriodRibbon { get; } = node.ContainsKey("in_period") ? new(node.GetNode("in_period")) : null;

    [DslField("out_period")]
    public ShopRibbon? OutPeriodRibbon { get; } =
        node.ContainsKey("out_period") ? new(node.GetNode("out_period")) : null;

    public bool UseInPeriodRibbonOnStop { get; } = node.GetBool("use_in_period_ribbon_on_stop");
}

sealed class LogicTypes : TypeTable<IShopPackLogic, ShopPackLogicViewDescription>
{
    public LogicTypes()
    {
        Add<ShopPackLimitedLogic>("limited", "crossbow_arrow");
        Add<ShopPackExpiringLogic>("expiring");
        Add<ShopPackHideLogic>("hide");
        Add<ShopPackTimeLockLogic>("time_lock");
        Add<ShopPackRibbonTsLogic>("ribbon_ts");
        Add<ShopPackProfitTsLogic>("profit_ts");
        Add<ShopPackPriceTsLogic>("price_ts");
        Add<ShopPackCooldownByExpiringResourceLogic>("cooldown_by_expiring_resource");
        Add<ShopPackActivateTimeLockLogic>("activate_time_lock");
        Add<ShopPackChangeNameLogic>("change_name");
        Add<ShopPackChangePriceLogic>("change_price");
        Add<ShopPackChangeDescriptionLogic>("change_description");
        Add<ShopPackRequirementObserverLogic>("requirement_observer");
        Add<ShopPackLockLogic>("lock");
    }
}
