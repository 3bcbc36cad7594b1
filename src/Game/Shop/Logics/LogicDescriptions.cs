using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Shop.Logics;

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

public sealed class ShopPackCooldownByExpiringResourceLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    [DslField("expiring_resource", "resources")]
    public string ExpiringResourceId { get; } = node.GetString("expiring_resource");

    public IAmount MaxAmountToStartCooldown { get; } = node.GetAmount("max_amount_to_start_cooldown");
}

sealed class LogicTypes : TypeTable<IShopPackLogic, ShopPackLogicViewDescription>
{
    public LogicTypes()
    {
        Add<ShopPackLimitedLogic>("limited", "crossbow_arrow");
        Add<ShopPackExpiringLogic>("expiring");
        Add<ShopPackHideLogic>("hide");
        Add<ShopPackTimeLockLogic>("time_lock");
        Add<ShopPackCooldownByExpiringResourceLogic>("cooldown_by_expiring_resource");
        Add<ShopPackLockLogic>("lock");
    }
}
