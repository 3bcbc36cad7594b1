using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Traders;

/// <summary>
/// The trader currently visiting the player. The player puts goods into the trader's cells and can trade once they
/// cover the price.
/// </summary>
public sealed class PlayerTraderModel : IModel
{
    readonly IEntity player;

    // Goods that did not fit into the bag when a trader left. Saved as further parts after the trader's own.
    readonly Inventories leftovers;

    // A saved trader that the static data no longer defines; preserved until another trader arrives.
    DataNode? unknown;

    public PlayerTraderModel(IEntity player, DataNode saved)
    {
        this.player = player;
        var id = saved.GetString("trader");
        Trader = player.Context.References.Traders.GetValueOrDefault(id);
        var parts = saved.TryGetNode("inventories");
        leftovers = new Inventories(null, parts);
        if (Trader is not null)
        {
            // The counter is saved first. Without its record it stays among the unknown parts.
            IInventory? counter = null;
            if (player.Context.References.Inventories.ContainsKey(parts.TryGetNode("0").GetString("id")))
            {
                counter = leftovers.InventoryParts[0];
                leftovers.RemoveInventory(0);
            }
            Inventories = CreateCounter(counter);
            RecipeId = saved.GetString("recipe_id");
            if (saved.ContainsKey("recipe_prices"))
                RecipePriceItems = saved.GetDescriptionList<InventoryItemOrder>("recipe_prices");
            if (saved.ContainsKey("recipe_reward"))
                RecipeReward = saved.GetDescription<InventoryItemOrder>("recipe_reward");
        }
        else if (id != "")
        {
            AnalyticsService.TrackClientError($"Trader '{id}' not found.");
            unknown = saved.Copy();
            unknown["inventories"] = leftovers;
        }
        for (var i = leftovers.InventoryParts.Count - 1; i >= 0; i--)
            if (leftovers.InventoryParts[i].IsEmpty)
                leftovers.RemoveInventory(i);
        leftovers.InventoryChanged += _ => MarkChanged();
    }

    public TraderDescription? Trader { get; private set; }

    public string RecipeId { get; private set; } = "";

    /// <summary>The price of one trade.</summary>
    public IReadOnlyList<InventoryItemOrder>? RecipePriceItems { get; private set; }

    /// <summary>The goods received for one trade.</summary>
    public InventoryItemOrder? RecipeReward { get; private set; }

    /// <summary>The player's goods on the trader's counter; null without a trader.</summary>
    public IInventories? Inventories { get; private set; }

    /// <summary>Goods that are waiting for room in the bag.</summary>
    public IInventories Leftovers => leftovers;

    /// <summary>True while the player barters. Otherwise goods on the counter return to the bag by themselves.</summary>
    public bool IsBartering { get; set; }

    /// <summary>The cells for the player's goods.</summary>
    public IReadOnlyList<IInventoryCell> InventoryCells =>
        Trader is null || Inventories is null ? [] : Inventories.InventoryParts[Trader.InventoryIndex].Cells;

    IInventories Bag => player.CharacterEntity().Bag();

    /// <summary>Replaces the trader, or removes it if null. Deposited goods return to the player.</summary>
    public void SetTrader(TraderDescription? trader)
    {
        Log.Info($"Trader: New trader {(trader is null ? "null" : "not_null")}");
        // Clear both first: removing the counter closes the trade dialog, which reads them.
        var counter = Inventories;
        (Trader, Inventories) = (null, null);
        foreach (var part in counter?.InventoryParts ?? [])
            if (!part.IsEmpty)
                leftovers.AddInventory(part);
        counter?.RemoveInventories();
        ReturnLeftovers();
        Trader = trader;
        RecipeId = "";
        unknown = null;
        Inventories = trader is null ? null : CreateCounter(null);
        MarkChanged();
    }

    /// <summary>Waits for the next save; the price and the goods that follow mark it.</summary>
    public void SetRecipeId(string id) => RecipeId = id;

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
        Log.Info("Trader: Clear");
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
        && player.Context.References.TraderRecipes.TryGetValue(RecipeId, out var recipe)
        && recipe.Requirement.Check(player)
        && RecipePriceItems.All(Inventories!.CheckStackOrder)
        && player.Context.References.InventoryStacks.TryGetValue(RecipeReward.ItemId, out var goods)
        && Bag.StackAmountFreeSpace(goods.CreateStack(1)) >= RecipeReward.Amount;

    /// <summary>Trades without checking.</summary>
    public void Trade()
    {
        foreach (var order in RecipePriceItems!)
            Inventories!.RemoveStackByOrder(order);
        Bag.Give(RecipeReward!.ItemId, RecipeReward.Amount);
        player.Context.References.TraderRecipes[RecipeId].Reward.Award(player);
        MarkChanged();
    }

    /// <summary>Checks that each deposited stack, taken alone, fits into the player's bag.</summary>
    public bool CheckLeaveTraderBehaviour() =>
        InventoryCells.All(cell => cell.Stack is not { } stack || Bag.StackAmountFreeSpace(stack) >= stack.GetAmount());

    /// <summary>Returns the deposited goods that fit into the bag; the rest stay. A dead player gets them once revived.</summary>
    public void LeaveTraderBehaviour()
    {
        if (player.Character().IsDead)
            return;
        MoveToBag(InventoryCells);
        ReturnLeftovers();
    }

    /// <summary>Returns goods to the bag as soon as it has room. Called every frame.</summary>
    public void Update()
    {
        if (IsBartering)
            ReturnLeftovers();
        else
            LeaveTraderBehaviour();
    }

    /// <summary>Moves goods that an earlier trader could not hand back into the bag, as far as there is room.</summary>
    public void ReturnLeftovers()
    {
        if (leftovers.InventoryParts.Count == 0 || player.Character().IsDead)
            return;
        MoveToBag(leftovers.Cells);
        if (leftovers.IsEmpty)
            leftovers.RemoveInventories();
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
        if (Inventories is not null || leftovers.HasSavedParts)
            leftovers.Serialize(writer.WriteKey("inventories"), Inventories?.InventoryParts ?? []);
        if (Trader is not null)
            writer.WriteKeyValue("recipe_id", RecipeId);
        if (RecipePriceItems is not null)
            writer.WriteKey("recipe_prices").WriteArray(RecipePriceItems);
        writer.WriteDictionaryEnd();
    }

    Inventories CreateCounter(IInventory? part)
    {
        var counter = new Inventories();
        counter.AddInventory(part ?? new Inventory(null, 0, player.Context.References.Inventories[Trader!.Inventory]));
        counter.InventoryChanged += _ => MarkChanged();
        return counter;
    }

    void MoveToBag(IReadOnlyList<IInventoryCell> cells)
    {
        for (var i = 0; i < cells.Count; i++)
            if (cells[i].Stack is { } stack && Bag.StackAmountFreeSpace(stack) > 0 && Bag.Add(stack).Result)
                cells[i].Clear();
    }

    static void MarkChanged() => SavedFields.MarkChanged();
}
