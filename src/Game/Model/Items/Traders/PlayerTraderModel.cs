using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Items.Traders;

/// <summary>
/// The trader currently visiting the player. The player puts goods into the trader's cells and can trade once they
/// cover the price.
/// </summary>
public sealed class PlayerTraderModel : IModel
{
    readonly IEntity player;

    // A saved trader that the static data no longer defines; preserved until another trader arrives.
    DataNode? unknown;

    public PlayerTraderModel(IEntity player, DataNode saved)
    {
        this.player = player;
        if (saved.ContainsKey("inventories"))
            Inventories = TrackChanges(new Inventories(null, saved.GetNode("inventories")));
        var id = saved.GetString("trader");
        if (id == "")
            return;
        if (!References.Instance.Traders.TryGetValue(id, out var trader))
        {
            AnalyticsService.TrackClientError($"Trader '{id}' not found.");
            unknown = saved;
            if (Inventories is not null)
                saved["inventories"] = Inventories;
            return;
        }
        Trader = trader;
        RecipeId = saved.GetString("recipe_id");
        if (saved.ContainsKey("recipe_prices"))
            RecipePriceItems = saved.GetNodeList("recipe_prices").ConvertAll(order => new InventoryItemOrder(order));
        if (saved.ContainsKey("recipe_reward"))
            RecipeReward = new InventoryItemOrder(saved.GetNode("recipe_reward"));
    }

    public TraderDescription? Trader { get; private set; }

    public string RecipeId { get; private set; } = "";

    /// <summary>The price of one trade.</summary>
    public IReadOnlyList<InventoryItemOrder>? RecipePriceItems { get; private set; }

    /// <summary>The goods received for one trade.</summary>
    public InventoryItemOrder? RecipeReward { get; private set; }

    /// <summary>
    /// The player's goods held by the trader, plus leftovers that did not fit into the bag when an earlier trader left.
    /// </summary>
    public IInventories? Inventories { get; private set; }

    /// <summary>The cells for the player's goods.</summary>
    public IReadOnlyList<IInventoryCell> InventoryCells =>
        Trader is null || Inventories is null ? [] : Inventories.InventoryParts[Trader.InventoryIndex].Cells;

    IInventories Bag => player.CharacterEntity().Bag();

    /// <summary>Replaces the trader, or removes it if null. Deposited goods return to the player.</summary>
    public void SetTrader(TraderDescription? trader)
    {
        LeaveTraderBehaviour();
        var previous = Inventories;
        var leftovers = previous?.InventoryParts.Where(part => !part.IsEmpty).ToList() ?? [];
        Trader = trader;
        RecipeId = "";
        unknown = null;
        Inventories = trader is null && leftovers.Count == 0 ? null : TrackChanges(new Inventories());
        if (trader is not null)
            Inventories!.AddInventory(new Inventory(null, 0, References.Instance.Inventories[trader.Inventory]));
        leftovers.ForEach(part => Inventories!.AddInventory(part));
        previous?.RemoveInventories();
        MarkChanged();
    }

    public void SetRecipeId(string id)
    {
        RecipeId = id;
        MarkChanged();
    }

    public void SetRecipePrice(IReadOnlyList<InventoryItemOrder>? orders)
    {
        RecipePriceItems = orders;
        MarkChanged();
    }

    public void SetRecipeReward(InventoryItemOrder? order)
    {
        RecipeReward = order;
        MarkChanged();
    }

    public void Clear()
    {
        SetTrader(null);
        SetRecipePrice(null);
        SetRecipeReward(null);
    }

    /// <summary>Checks that there is a trader with a price and goods.</summary>
    public bool CheckTraderInfo() => Trader is not null && RecipePriceItems is not null && RecipeReward is not null;

    public bool CheckTrade() =>
        Trader is not null
        && RecipePriceItems is not null
        && RecipeReward is not null
        && References.Instance.TraderRecipes.TryGetValue(RecipeId, out var recipe)
        && recipe.Requirement.Check(player)
        && RecipePriceItems.All(Inventories!.CheckStackOrder)
        && References.Instance.InventoryStacks.TryGetValue(RecipeReward.ItemId, out var goods)
        && Bag.StackAmountFreeSpace(goods.CreateStack(1)) >= RecipeReward.Amount;

    /// <summary>Trades without checking.</summary>
    public void Trade()
    {
        foreach (var order in RecipePriceItems!)
            Inventories!.RemoveStackByOrder(order);
        Bag.Give(RecipeReward!.ItemId, RecipeReward.Amount);
        References.Instance.TraderRecipes[RecipeId].Reward.Award(player);
        MarkChanged();
    }

    /// <summary>Checks that each deposited stack, taken alone, fits into the player's bag.</summary>
    public bool CheckLeaveTraderBehaviour() =>
        InventoryCells.All(cell => cell.Stack is not { } stack || Bag.StackAmountFreeSpace(stack) >= stack.GetAmount());

    /// <summary>Returns the deposited goods that fit into the bag; the rest stay.</summary>
    public void LeaveTraderBehaviour()
    {
        foreach (var cell in Inventories?.Cells ?? [])
            if (cell.Stack is { } stack && Bag.Add(stack).Result)
                cell.Clear();
    }

    public void Serialize(ISerializeWriter writer)
    {
        if (unknown is not null)
        {
            writer.WriteDict(unknown);
            return;
        }
        writer.WriteDictionaryStart();
        if (Trader is not null)
            writer.WriteKeyValue("trader", Trader.Id);
        writer.WriteKeyValue("recipe_reward", RecipeReward);
        writer.WriteKeyValue("inventories", Inventories);
        if (Trader is not null)
            writer.WriteKeyValue("recipe_id", RecipeId);
        if (RecipePriceItems is not null)
            writer.WriteKey("recipe_prices").WriteArray(RecipePriceItems);
        writer.WriteDictionaryEnd();
    }

    IInventories TrackChanges(IInventories inventories)
    {
        inventories.InventoryChanged += _ => MarkChanged();
        return inventories;
    }

    static void MarkChanged() => CryptoManager.MarkDirtyAndBumpVersion();
}
