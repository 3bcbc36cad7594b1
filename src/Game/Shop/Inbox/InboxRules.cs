using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Inbox;

public sealed record ShopInboxRewardResult(string Type, string ItemId, int Amount) : RewardResult(Type);

/// <summary>Overrides how a weapon reward is displayed.</summary>
public sealed class RewardInfoData(DataNode node)
{
    /// <summary>A key into the item's custom sprites.</summary>
    public string Sprite { get; } = node.GetString("sprite");

    public string Material { get; } = node.GetString("material");

    public bool HidePoints { get; } = node.GetBool("hide_points");
}

[DslEntityScope(EntityScope.Player)]
public sealed class ShopInboxReward(DataNode node) : Reward(node)
{
    [DslField("stack", "inbox_table_item")]
    public string StackId { get; } = node.GetString("stack");

    public int Amount { get; } = node.GetInt("amount");

    public RewardInfoData RewardInfoData { get; } = new(node.TryGetNode("reward_info_data"));

    /// <summary>Puts items into the bag as far as there is room; only the rest goes to the inbox.</summary>
    public bool ToBag { get; } = node.GetBool("to_bag");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        if (ToBag)
            entity.Inbox().Deliver(StackId, Amount);
        else
            entity.Inbox().Add(StackId, Amount, Type == "weapon_stack_shop_inbox" ? "weapon_stack" : null);
        return new ShopInboxRewardResult(Type, StackId, Amount);
    }
}

/// <summary>Passes if an entry of the item can be taken now.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class InboxItemExistsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "inbox_table_item")]
    readonly string item = node.GetString("item");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Inbox().FindFirstAvailable(item) is not null;
}

public static class EntityInbox
{
    public static ShopInbox Inbox(this IEntity player) => player.Get<ShopInbox>("shop_inbox");
}
