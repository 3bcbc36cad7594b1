/*
 * Adds shop, inbox and ad rules that game data can name, and logics that change how a shop pack is
 * shown. The rules read their settings from a DataNode when built and receive the entity only when
 * they are called. A pack logic joins a description, which holds the settings, to a container,
 * which receives the drawing calls. The ribbon, price and profit logics share a base that compares
 * Now with a period and lets the subclass draw the matching state. The type tables at the end tie
 * string keys to these classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Shop;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Game.Unused;

/// <summary>Met while ads can be shown.</summary>
public sealed class AdEnableRequirement(DataNode node) : Requirement(node)
{
    /// <summary>
    /// Reads the global game state, so the result is the same for whichever entity is passed.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) => GameRoot.Current.CanShowAds;
}

/// <summary>Passes if the additional reward came up in the last throw.</summary>
[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("reward_index")]
public sealed class DotaGachaAdditionalRewardGeneratedRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "shop_dota_gachas")]
    readonly string gacha = node.GetString("gacha");

    /// <summary>
    /// The index arrives as a double because arguments are numeric; the cast drops any fraction, so
    /// 2.0 selects reward 2. The caller has to supply reward_index, which the attribute on the
    /// class declares.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        ShopDotaGachas.Of(entity, gacha).IsAdditionalRewardGenerated((int)arguments.GetDouble("reward_index"));
}

/// <summary>Resets the pity counters.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class DotaGachaDropRewardsHistoryReward(DataNode node) : Reward(node)
{
    [DslField(type: "shop_dota_gachas")]
    readonly string gacha = node.GetString("gacha");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Affects only the gacha named in the data; the counters of other gachas need a reward of
        // their own.
        ShopDotaGachas.Of(entity, gacha).DropOpeningsAdditionalRewards();
        return EmptyResult();
    }
}

/// <summary>
/// Exposes the stage of one cumulative box as a number, so that conditions and formulas in data can
/// use it. The stage is read from the player at each call, not stored here.
/// </summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ShopCumulativeBoxCurrentStageAmount(DataNode node) : Amount(node)
{
    [DslField(type: "shop_cumulative_boxes")]
    readonly string box = node.GetString("box");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Get<ShopCumulativeBoxes>("shop_cumulative_boxes")[box].CurrentStage;
}

/// <summary>
/// Removes the inbox entries of the listed item ids, however many entries an id has and whether or
/// not they have expired. An id without entries adds nothing to the loop.
/// </summary>
[DslEntityScope(EntityScope.Player)]
public sealed class RemoveInboxItemReward(DataNode node) : Reward(node)
{
    [DslField(type: "inbox_table_item")]
    readonly List<string> removeItems = node.GetStringList("remove_items");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var inbox = entity.Inbox();
        // SelectMany is lazy: the entries of an id are looked up only after those of the ids
        // before it have been removed.
        foreach (var item in removeItems.SelectMany(inbox.GetItemsByIdOrderedByExpiry))
            inbox.RemoveItem(item);
        return EmptyResult();
    }
}

/// <summary>Passes if the inbox holds the item, whether or not it can be taken now.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ShopInboxItemRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "inbox_table_item")]
    readonly string item = node.GetString("item");

    /// <summary>
    /// Counts entries without looking at their start or expiry times, which is why an entry that
    /// can't be taken yet also passes.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Inbox().GetItemsByIdOrderedByExpiry(item).Count > 0;
}

/// <summary>Reads the entry of an item that expires first; 0 if there is none.</summary>
[DslEntityScope(EntityScope.Player)]
public abstract class InboxItemAmount(DataNode node) : Amount(node)
{
    [DslField(type: "inbox_table_item")]
    readonly string item = node.GetString("item");

    /// <summary>
    /// The lookup sorts by expiry, so the first element is the one that expires soonest. With
    /// entries expiring at 300 and 500, Read gets the one for 300; an empty list gives 0 without
    /// calling Read.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Inbox().GetItemsByIdOrderedByExpiry(item) is [var first, ..] ? Read(first) : 0;

    /// <summary>
    /// Called only when an entry exists, so implementations need no check for a missing one.
    /// </summary>
    protected abstract double Read(IShopInboxItem entry);
}

public sealed class InboxItemStartTsAmount(DataNode node) : InboxItemAmount(node)
{
    protected override double Read(IShopInboxItem entry) => entry.StartTs;
}

/// <summary>
/// Gives the expiry time only once it has passed. A result of 0 therefore means either that there
/// is no entry or that the first one has not expired yet.
/// </summary>
public sealed class InboxItemExpiredTsAmount(DataNode node) : InboxItemAmount(node)
{
    protected override double Read(IShopInboxItem entry) => entry.IsExpired ? entry.ExpiringTs : 0;
}

/// <summary>
/// Makes an item expire at a fixed time from the data. The start time is ignored, so entries
/// received on different days share the same end.
/// </summary>
public sealed class InboxItemSpecificExpiringTsDescription(DataNode node) : InboxItemExpiringTsDescription(node)
{
    readonly long ts = node.GetLong("ts");

    public override long GetExpiringTs(long start) => ts;
}

public sealed class ShopPackChangeNameLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    /// <summary>
    /// Handed to the container together with the name; this class does not combine the two.
    /// </summary>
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

public sealed class ShopPackRequirementObserverLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    /// <summary>
    /// Checked again on each update by the logic, so it may start to pass while the pack is on
    /// show.
    /// </summary>
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");
}

public sealed class ShopPackActivateTimeLockLogicViewDescription(string id, DataNode node)
    : ShopPackLogicViewDescription(id, node)
{
    /// <summary>
    /// Has two uses in the logic: it is checked directly to decide whether the lock holds, and
    /// observed to learn when the lock should begin.
    /// </summary>
    public IRequirement ActivateRequirement { get; } = node.GetDescription<IRequirement>("activate_requirement");

    /// <summary>
    /// Evaluated once, when the logic is built. The result is compared with Now, so it must be a
    /// point in time and not a duration.
    /// </summary>
    public IAmount EndLockTsAmount { get; } = node.GetAmount("end_lock_ts_amount");

    [DslField(type: "terms")]
    public string TimeLockDescription { get; } = node.GetString("time_lock_description");

    /// <summary>True to keep showing the lock after its time is up.</summary>
    public bool FreezeAfterCompleted { get; } = node.GetBool("freeze_after_completed");
}

/// <summary>
/// Holds the two ends of the period for the logics that switch between two looks. Both are amounts,
/// so they can be calculated from the player instead of being fixed in the data.
/// </summary>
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

    /// <summary>
    /// Used both before the period begins and after it ends; there is no separate state for the
    /// two.
    /// </summary>
    [DslField("out_period_payment")]
    public PaymentDescription OutPeriodPaymentDescription { get; } =
        node.GetDescription<PaymentDescription>("out_period_payment");

    /// <summary>Gives the crossed-out price; 0 for none.</summary>
    public float InPeriodMultiplier { get; } = node.GetFloat("in_period_multiplier");

    public float OutPeriodMultiplier { get; } = node.GetFloat("out_period_multiplier");

    /// <summary>
    /// Picks the payment to leave on display when the logic stops: true for the one of the period,
    /// false for the other.
    /// </summary>
    public bool UseInPeriodPaymentOnStop { get; } = node.GetBool("use_in_period_payment_on_stop");
}

public sealed class ShopPackProfitTsLogicViewDescription(string id, DataNode node)
    : ShopPackPeriodLogicViewDescription(id, node)
{
    /// <summary>
    /// An empty text hides the profit label during the period instead of showing a blank one.
    /// </summary>
    [DslField("in_period")]
    public string InPeriodProfit { get; } = node.GetString("in_period");

    [DslField("out_period")]
    public string OutPeriodProfit { get; } = node.GetString("out_period");

    public bool UseInPeriodProfitOnStop { get; } = node.GetBool("use_in_period_profit_on_stop");
}

public sealed class ShopPackRibbonTsLogicViewDescription(string id, DataNode node)
    : ShopPackPeriodLogicViewDescription(id, node)
{
    /// <summary>
    /// The key may be left out, which gives null and means no ribbon for this state. The check
    /// comes first because the ribbon is built from the child node.
    /// </summary>
    [DslField("in_period")]
    public ShopRibbon? InPeriodRibbon { get; } = node.ContainsKey("in_period") ? new(node.GetNode("in_period")) : null;

    [DslField("out_period")]
    public ShopRibbon? OutPeriodRibbon { get; } =
        node.ContainsKey("out_period") ? new(node.GetNode("out_period")) : null;

    public bool UseInPeriodRibbonOnStop { get; } = node.GetBool("use_in_period_ribbon_on_stop");
}

/// <summary>Draws one state inside a time period and another outside it. Both ends are inclusive.</summary>
public abstract class ShopPackPeriodLogic<TDescription, TContainer>(
    IShopHost host,
    TDescription description,
    TContainer container,
    bool isInPeriodOnStop
) : ShopPackLogic<TDescription, TContainer>(host, description, container)
    where TDescription : ShopPackPeriodLogicViewDescription
{
    /// <summary>
    /// Both ends are calculated once, at construction, so later changes to the player don't move
    /// the period. The host must already have a player at this point.
    /// </summary>
    readonly double begin = description.PeriodBeginAmount.Generate(host.Player!);
    readonly double end = description.PeriodEndAmount.Generate(host.Player!);
    /// <summary>
    /// The state last drawn, or null if nothing has been drawn since OnInit. It keeps updates from
    /// redrawing an unchanged state.
    /// </summary>
    bool? drawn;

    /// <summary>
    /// Lets a subclass hold back drawing until its data has arrived. While this is false, OnUpdate
    /// leaves the drawn state alone, so a later update tries again.
    /// </summary>
    protected virtual bool IsReady => true;

    protected override void OnInit()
    {
        // Forgetting the last state forces a draw even if the period state is the same as before;
        // the container may show something else by now.
        drawn = null;
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        // With a period from 100 to 200, times 100 and 200 count as inside, while 99 and 201 count
        // as outside.
        var isInPeriod = begin <= Now && Now <= end;
        if (!IsReady || drawn == isInPeriod)
            return;
        // Recorded only after the check for readiness. Setting it earlier would make the next
        // update skip a state that was never drawn.
        drawn = isInPeriod;
        Draw(isInPeriod);
        // Before the period the outside state is drawn too, but the logic must go on to catch the
        // beginning. Only a draw past the end reports completion, for example at 201 when the end
        // is 200.
        if (Now > end)
            CallCompleted();
    }

    /// <summary>
    /// Draws the state chosen in the data whatever the time is, bypassing both the readiness check
    /// and the record of the last state.
    /// </summary>
    protected override void OnStop() => Draw(isInPeriodOnStop);

    /// <summary>
    /// Must set the container completely for either value, since it replaces whatever the opposite
    /// state left there.
    /// </summary>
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
    /// <summary>
    /// Both payments are built up front and owned by this logic, which disposes of them. The switch
    /// at either end of the period then only selects between them.
    /// </summary>
    readonly IPayment inside = description.InPeriodPaymentDescription.Build(host);
    readonly IPayment outside = description.OutPeriodPaymentDescription.Build(host);

    /// <summary>
    /// Waits for both prices, even though one is shown at a time, so that a later switch does not
    /// meet a price that is still loading.
    /// </summary>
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
        // The multiplier applies to the current price: at a price of 10, a multiplier of 1.5 gives
        // an old price of 15. An empty text stands for no old price.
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
        // The pattern both rejects the empty text and names the chosen one, so the variable is set
        // only in the branch that shows it.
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
    /// <summary>
    /// Passes null on when the state has no ribbon, leaving ShopRibbon to deal with that case.
    /// </summary>
    protected override void Draw(bool isInPeriod) =>
        ShopRibbon.Draw(Container, isInPeriod ? Description.InPeriodRibbon : Description.OutPeriodRibbon);
}

/// <summary>
/// Sets the name once at the start. It has no update step, so the name does not follow later
/// changes.
/// </summary>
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
    /// <summary>
    /// Owned by this logic and used only to format the price; the pack's real payment is configured
    /// elsewhere.
    /// </summary>
    readonly IPayment payment = description.PaymentDescription.Build(host);

    public override void Dispose() => payment.Dispose();

    protected override void OnInit()
    {
        // A price that is still loading is retried through the event, which runs OnInit again and
        // then takes the first branch. The empty texts mean no old price and no icon.
        if (payment.PriceReady)
            Container.SetPrice(payment.FormatPrice(), "", "");
        else
            payment.OnPriceReady += _ => OnInit();
    }
}

/// <summary>Makes the owner check its payment again once a requirement passes.</summary>
public sealed class ShopPackRequirementObserverLogic(
    IShopHost host,
    ShopPackRequirementObserverLogicViewDescription description,
    IShopLogicContainer container
) : ShopPackLogic<ShopPackRequirementObserverLogicViewDescription, IShopLogicContainer>(host, description, container)
{
    /// <summary>
    /// Checks at once, so a requirement that already passes does not have to wait for the first
    /// update.
    /// </summary>
    protected override void OnInit() => OnUpdate();

    protected override void OnUpdate()
    {
        // Polls the requirement on each update instead of subscribing to it. Completion is the
        // only effect; nothing is drawn in the container.
        if (Passes(Description.Requirement))
            CallCompleted();
    }
}

/// <summary>Locks the pack from when a requirement passes until a fixed time.</summary>
public sealed class ShopPackActivateTimeLockLogic(
    IShopHost host,
    ShopPackActivateTimeLockLogicViewDescription description,
    IShopPackTimeLockableContainer container
)
    : ShopPackLogic<ShopPackActivateTimeLockLogicViewDescription, IShopPackTimeLockableContainer>(
        host,
        description,
        container
    )
{
    /// <summary>
    /// Fixed at construction, so the end does not move while the logic lives, even if the amount
    /// would later give another value.
    /// </summary>
    readonly double end = description.EndLockTsAmount.Generate(host.Player!);
    readonly IRequirementObserver observer = description.ActivateRequirement.Observe(host.Player!);

    /// <summary>
    /// Calculated afresh at each use. The end itself still counts as locked, and a requirement that
    /// stops passing lifts the lock early.
    /// </summary>
    bool IsLocked => Now <= end && Passes(Description.ActivateRequirement);

    public override void Dispose()
    {
        // The handler goes before the observer is detached, so that detaching can't call back into
        // this logic.
        observer.Completed -= OnActivated;
        observer.Detach();
    }

    protected override void OnInit()
    {
        // Three cases: locked now; past the end but kept frozen; or unlocked. In the second, the
        // requirement passes while IsLocked is false, which can only mean that the end is over.
        if (IsLocked)
        {
            // Sets only the state and its text. The remaining time follows from OnUpdate below.
            Container.SetLockState(true, "", Description.TimeLockDescription);
        }
        else if (Description.FreezeAfterCompleted && Passes(Description.ActivateRequirement))
        {
            Container.SetLockState(true);
            Container.SetLockTime(0);
            // Skips OnUpdate, so this path neither reports completion nor attaches the observer.
            return;
        }
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (IsLocked)
        {
            // Passes the time left, not the end: with an end of 500 and Now at 440 the container
            // gets 60.
            Container.SetLockTime(end - Now);
            return;
        }
        // When freezing is on, the container keeps the state and time it was last given.
        if (!Description.FreezeAfterCompleted)
            Container.SetLockState(false);
        CallCompleted();
        // This branch can run more than once. Removing the handler first, which does nothing if it
        // is absent, keeps a single subscription and so a single call per activation.
        observer.Completed -= OnActivated;
        observer.Completed += OnActivated;
        observer.Attach();
    }

    void OnActivated(IRuleObserver sender)
    {
        // Serves here to release the observer, not to end the logic, which stays in use. A later
        // OnUpdate that finds the pack unlocked attaches it again.
        Dispose();
        // The requirement may pass only after the end, in which case no lock is drawn.
        if (IsLocked)
            Container.SetLockState(true, "", Description.TimeLockDescription);
        IsActive = true;
    }
}

public sealed class ShopExpiringPacksSectionViewDescription(string id, DataNode node)
    : ShopSectionViewDescription(id, node)
{
    /// <summary>
    /// An amount instead of a plain number, so the end can be worked out from an entity.
    /// </summary>
    public IAmount EndTsAmount { get; } = node.GetAmount("end_ts_amount");
}

/// <summary>
/// The string is the key under which a type is registered. It is independent of the class name, so
/// a class can be renamed without touching its key.
/// </summary>
sealed class UnusedShopRewardTypes : TypeTable<IReward>
{
    public UnusedShopRewardTypes()
    {
        Add<RemoveInboxItemReward>("remove_inbox_item");
        Add<DotaGachaDropRewardsHistoryReward>("dota_gacha_drop_rewards_history");
    }
}

sealed class UnusedShopRequirementTypes : TypeTable<IRequirement>
{
    public UnusedShopRequirementTypes()
    {
        Add<ShopInboxItemRequirement>("shop_inbox_item");
        Add<DotaGachaAdditionalRewardGeneratedRequirement>("dota_gacha_additional_reward_generated");
    }
}

sealed class UnusedShopAmountTypes : TypeTable<IAmount>
{
    public UnusedShopAmountTypes()
    {
        Add<InboxItemStartTsAmount>("inbox_item_start_ts");
        Add<InboxItemExpiredTsAmount>("inbox_item_expired_ts");
        Add<ShopCumulativeBoxCurrentStageAmount>("shop_cumulative_box_current_stage");
    }
}

sealed class UnusedAdRequirementTypes : TypeTable<IRequirement>
{
    public UnusedAdRequirementTypes()
    {
        Add<AdEnableRequirement>("ad_enable");
    }
}

/// <summary>
/// The second type argument is the base of the descriptions, since each logic here is built from a
/// description of its own.
/// </summary>
sealed class UnusedLogicTypes : TypeTable<IShopPackLogic, ShopPackLogicViewDescription>
{
    public UnusedLogicTypes()
    {
        Add<ShopPackRibbonTsLogic>("ribbon_ts");
        Add<ShopPackProfitTsLogic>("profit_ts");
        Add<ShopPackPriceTsLogic>("price_ts");
        Add<ShopPackActivateTimeLockLogic>("activate_time_lock");
        Add<ShopPackChangeNameLogic>("change_name");
        Add<ShopPackChangePriceLogic>("change_price");
        Add<ShopPackChangeDescriptionLogic>("change_description");
        Add<ShopPackRequirementObserverLogic>("requirement_observer");
    }
}

sealed class UnusedSectionTypes : TypeTable<ShopSectionViewDescription>
{
    public UnusedSectionTypes()
    {
        Add<ShopExpiringPacksSectionViewDescription>("expiring_packs");
    }
}

sealed class UnusedInboxItemExpiringTsTypes : TypeTable<InboxItemExpiringTsDescription>
{
    public UnusedInboxItemExpiringTsTypes()
    {
        Add<InboxItemSpecificExpiringTsDescription>("specific");
    }
}
