using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Traders;

[DslEntityScope(EntityScope.Player)]
public sealed class TraderDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Chooses what he trades, as soon as he comes.</summary>
    public IReward RecipeReward { get; } = node.GetDescription<IReward>("recipe_reward");

    /// <summary>Where the goods for him are put.</summary>
    [DslField(type: "inventories")]
    public string Inventory { get; } = node.GetString("inventory");

    /// <summary>The place of that part among his.</summary>
    public int InventoryIndex { get; } = node.GetInt("inventory_index");
}

/// <summary>Something that a trader offers, as often as the player wants.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class TraderRecipeDescription(string id, DataNode node) : Description(id)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>What a trade brings beside the goods.</summary>
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    /// <summary>Sets the price when the recipe is chosen.</summary>
    public IReward SetPriceReward { get; } = node.GetDescription<IReward>("set_price_reward");

    /// <summary>Sets the goods then.</summary>
    public IReward SetRewardReward { get; } = node.GetDescription<IReward>("set_reward_reward");
}

public sealed class TraderRecipeView(string id, DataNode node) : Description(id)
{
    public int TradeMaxCount { get; } = node.GetInt("trade_max_count");

    [DslField(type: "terms")]
    public string TraderMessage { get; } = node.GetString("trader_message");
}
