using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Inbox;

/// <summary>Everything that can lie in the inbox.</summary>
public sealed class ShopInboxItemsDescription(DataNode node)
{
    public Descriptions<ShopInboxItemGroupDescription> Groups { get; } =
        Description.CreateDescriptions<ShopInboxItemGroupDescription>(node.GetNode("groups"));

    public Descriptions<ShopInboxItemDescription> Items { get; } =
        Description.CreateDescriptions<ShopInboxItemDescription>(node.GetNode("items"));

    /// <summary>Returns the id of the last item that delivers a stack, or null.</summary>
    public string? FindItemId(string stackId) => Items.Values.LastOrDefault(item => item.StackId == stackId)?.Id;

    public ShopInboxItemGroupDescription GroupOf(string itemId) => Groups[Items[itemId].GroupId];

    /// <param name="type">Overrides the item class that the group selects.</param>
    public ShopInboxItem Build(string itemId, DataNode saved, string? type = null) =>
        FactoryManager.Factory.Build<ShopInboxItem>(
            type ?? GroupOf(itemId).Type,
            saved,
            GroupOf(itemId),
            Items[itemId]
        );
}

/// <summary>Its type selects the item class.</summary>
[DslGivesArgument("stack", "amount")]
public sealed class ShopInboxItemGroupDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>The largest count of one inbox entry.</summary>
    public int MaxAmount { get; } = node.GetInt("max_amount");

    /// <summary>Units moved to the bag per take.</summary>
    public int TakeSize { get; } = node.GetInt("take_size");

    /// <summary>Lifetime in seconds; 0 for none.</summary>
    public int ExpiringTime { get; } = node.GetInt("expiring_time");

    public IReward TakeReward { get; } = node.TryGetDescription<IReward>("take_reward");
}

[DslGivesArgument("player")]
public sealed class ShopInboxItemDescription(string id, DataNode node) : Description(id)
{
    [DslField("group", "inbox_groups")]
    public string GroupId { get; } = node.GetString("group");

    /// <summary>The item, gacha, deferred set, cumulative box or letter that the entry stands for.</summary>
    [DslField("stack", "inbox_goods")]
    public string StackId { get; } = node.GetString("stack");

    public InboxItemExpiringTsDescription? ExpiringTs { get; } =
        node.GetOptional<InboxItemExpiringTsDescription>("expiring_ts");

    /// <summary>Awarded whenever a take lowers the count.</summary>
    public IReward ReceivedReward { get; } = node.TryGetDescription<IReward>("received_reward");
}

public abstract class InboxItemExpiringTsDescription(DataNode node) : ITyped
{
    public string Type { get; } = node.GetString("type");

    public abstract long GetExpiringTs(long start);
}

public sealed class InboxItemAdditiveExpiringTsDescription(DataNode node) : InboxItemExpiringTsDescription(node)
{
    readonly int addition = node.GetInt("addition");

    public override long GetExpiringTs(long start) => start + addition;
}

sealed class InboxItemExpiringTsTypes : TypeTable<InboxItemExpiringTsDescription>
{
    public InboxItemExpiringTsTypes()
    {
        Add<InboxItemAdditiveExpiringTsDescription>("additive");
    }
}

public sealed class ShopInboxItemViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The pooled row view that shows the entry.</summary>
    public string CachedObjectName { get; } = node.GetString("cached_object_name");

    public bool OnTop { get; } = node.GetBool("on_top");

    /// <summary>Sort order among the entries on top.</summary>
    public int TopPriority { get; } = node.GetInt("top_priority", 999);

    public bool ShowAmount { get; } = node.GetBool("show_amount");

    public string Dialog { get; } = node.GetString("dialog");

    public bool HideExpiringTime { get; } = node.GetBool("hide_expiring_time");

    public bool NullMaterial { get; } = node.GetBool("null_material");
}
