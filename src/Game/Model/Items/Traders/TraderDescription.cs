using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items.Traders;

[DslEntityScope(EntityScope.Player)]
public sealed class TraderDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Awarded on arrival to select the trader's recipe.</summary>
    public IReward RecipeReward { get; } = node.GetDescription<IReward>("recipe_reward");

    /// <summary>The inventory that receives the player's goods.</summary>
    [DslField(type: "inventories")]
    public string Inventory { get; } = node.GetString("inventory");

    /// <summary>The index of that part in the trader's inventories.</summary>
    public int InventoryIndex { get; } = node.GetInt("inventory_index");
}

/// <summary>A repeatable trade offer.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class TraderRecipeDescription(string id, DataNode node) : Description(id)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>Awarded on each trade in addition to the goods.</summary>
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    /// <summary>Sets the price when the recipe is selected.</summary>
    public IReward SetPriceReward { get; } = node.GetDescription<IReward>("set_price_reward");

    /// <summary>Sets the goods when the recipe is selected.</summary>
    public IReward SetRewardReward { get; } = node.GetDescription<IReward>("set_reward_reward");
}

public sealed class TraderRecipeView(string id, DataNode node) : Description(id)
{
    public int TradeMaxCount { get; } = node.GetInt("trade_max_count");

    [DslField(type: "terms")]
    public string TraderMessage { get; } = node.GetString("trader_message");
}
