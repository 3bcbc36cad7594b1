using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Client.Ui.Prices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Traders;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Trading;

/// <summary>Barter with the trader who is visiting the player: the wanted goods go on the counter, the product into the bag.</summary>
public sealed class TradeDialog : InventoryDialog
{
    const string TradeNothingKey = "ui_inventory_trader_message_no";

    IInventories? counter;

    public override string DialogId => "trade";

    public CustomText TraderMessageLabel { get; set; } = null!;

    /// <summary>At least as many as the longest price.</summary>
    public List<TradeSlot> PriceSlots { get; set; } = [];

    public ItemAmountView Product { get; set; } = null!;

    public CustomText ProductNameLabel { get; set; } = null!;

    /// <summary>Holds the product and the limit; hidden once the trader has sold out.</summary>
    public SceneObject OfferRoot { get; set; } = null!;

    public CustomText TradeLimitLabel { get; set; } = null!;

    public ButtonContainer TradeButton { get; set; } = null!;

    PlayerTraderModel Trader => Player.PlayerTraderModel;

    protected override void OnInit() => TradeButton.Button.Clicked += Trade;

    protected override InventoryButtonsHandler Bind()
    {
        if (!Trader.CheckTraderInfo())
            throw new InvalidOperationException("No trader is visiting.");
        foreach (var (index, slot) in PriceSlots.Index())
        {
            slot.Root.Active = index < Trader.RecipePriceItems!.Count;
            if (index < Trader.RecipePriceItems.Count)
                BindCell(slot.Cell, Trader.Inventories!, Trader.InventoryCells[index]);
        }
        var product = Trader.RecipeReward!;
        Product.Show(product.ItemId, product.Amount);
        Product.CountLabel.Object.Active = product.Amount > 1;
        ProductNameLabel.Text = World.Texts.Translate(Manager.References.InventoryStackViews[product.ItemId].Name);
        counter = Trader.Inventories!;
        Trader.IsBartering = true;
        UntilClosed.Add(StopBartering);
        UntilClosed.OnInventory(counter, UpdatePriceInfo);
        UntilClosed.OnInventory(Player.Character.Inventories, UpdatePriceInfo);
        UpdatePriceInfo(counter);
        return new InventoryTradeButtonsHandler(Manager, SceneController!, InventoryUiController, Trader)
        {
            MainButton = TradeButton.Button,
        };
    }

    void Trade()
    {
        if (ViewModel.IsDragging || !Trader.CheckTrade())
            return;
        Trader.Trade();
        Manager.PlaySound(UiSounds.TakeLoot);
        Manager.AnalyticsManager.SendTraderBuy(Trader.RecipeId);
        UpdatePriceInfo(counter!);
    }

    void StopBartering()
    {
        Trader.IsBartering = false;
        Trader.LeaveTraderBehaviour();
        if (!Player.Character.IsDead && Trader.InventoryCells.Any(static cell => !cell.IsEmpty))
            UiController?.FollowNotify(
                World.Texts.Translate("notify_trader_keeps_goods"),
                NotifyHudType.Bad,
                isLimited: false
            );
    }

    void UpdatePriceInfo(IInventories changed)
    {
        if (Trader.Inventories != counter || !Trader.CheckTraderInfo())
            return;
        var view = Manager.References.TraderRecipesView[Trader.RecipeId];
        var isOnOffer = Manager.References.TraderRecipes[Trader.RecipeId].Requirement.Check(Player);
        var ownsGoods = true;
        foreach (var (slot, cell, order) in PriceSlots.Zip(Trader.InventoryCells, Trader.RecipePriceItems!))
            ownsGoods &= slot.Show(cell, isOnOffer ? order : null, Player.Character.Inventories);
        OfferRoot.Active = isOnOffer;
        TraderMessageLabel.Text = World.Texts.Translate(isOnOffer ? view.TraderMessage : TradeNothingKey);
        TradeLimitLabel.Text = $"{(int)Player.Resources["trade_max_count"].GetAmount()}/{view.TradeMaxCount}";
        TradeButton.ChangeInteractable(Trader.CheckTrade());
        TradeButton.SetLocalizeTerm(
            TradeButton.Interactable ? "ui_trade_button"
            : !isOnOffer ? "ui_trade_sold_out"
            : Trader.RecipePriceItems!.All(counter!.CheckStackOrder) ? "ui_notify_inventory_is_full"
            : ownsGoods ? "ui_trade_needs_goods"
            : "ui_trade_lacks_goods"
        );
    }
}

/// <summary>A slot on the trader's counter, with a ghost of what belongs there and a count of how much of it is in.</summary>
public sealed record TradeSlot(SceneObject Root, InventoryCellController Cell, ItemGhost Ghost, CustomText AmountLabel)
{
    /// <param name="order">Null when the trader wants nothing more.</param>
    /// <param name="bag">The count warns only of goods that the player does not have there either.</param>
    /// <returns>False if the player has too little.</returns>
    public bool Show(IInventoryCell cell, IInventoryItemOrder? order, IInventories bag)
    {
        Ghost.ItemId = cell.IsEmpty ? order?.ItemId : null;
        AmountLabel.Text = "";
        if (order is null)
            return true;
        var (given, inBag) = (Count(cell), bag.Cells.Sum(Count));
        AmountLabel.Text = ActionStackPayItemController.FormatProgress(given, inBag, order.Amount);
        return given + inBag >= order.Amount;

        int Count(IInventoryCell from) =>
            from.Stack is { } stack && order.CheckStackQuality(stack) ? stack.GetAmount() : 0;
    }
}
