using Emberhold.Art.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Trading;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

public sealed class TradeDialogTests : ScreenFixture
{
    public TradeDialogTests()
    {
        StationStages.OpenTrade(Scene, "cloth_for_hides");
        Tick();
    }

    IInventories Counter => Player.PlayerTraderModel.Inventories!;

    TradeDialog Dialog => Scene.Dialogs.GetDialogController<TradeDialog>("trade");

    [Fact]
    public void CounterTakesOnlyTheWantedGoods()
    {
        Fill(Bag, "wood:5 hide:6");
        Drag(Bag.Cells[0], Counter.Cells[0]);
        Assert.Equal("", Contents(Counter));
        Drag(Bag.Cells[1], Counter.Cells[0]);
        Assert.Equal((false, null), (Ui.SplitButton.Interactable, Dialog.PriceSlots[0].Ghost.ItemId));
        Drag(Counter.Cells[0], Bag.Cells[0]);
        Assert.Equal(("wood:5", "hide:6"), (Contents(Bag), Contents(Counter)));
        Drag(Counter.Cells[0], Bag.Cells[2]);
        Assert.Equal(("wood:5 - hide:6", "hide"), (Contents(Bag), Dialog.PriceSlots[0].Ghost.ItemId));
    }

    [Fact]
    public void WornToolIsRefusedForItsWear()
    {
        Press(Key.Escape);
        StationStages.OpenTrade(Scene, "leather_for_a_hatchet");
        Tick();
        Fill(Bag, "hatchet:1");
        var hatchet = (IDurabilityInventoryStack)Bag.Cells[0].Stack!;
        hatchet.AddDurability(1 - hatchet.Durability);
        Drag(Bag.Cells[0], Counter.Cells[0]);
        Assert.Equal(("", "Too worn for this trade"), (Contents(Counter), Ui.Frame.Notice.Label.Text));
    }

    [Fact]
    public void TradesUntilSoldOut()
    {
        var price = Player.PlayerTraderModel.RecipePriceItems![0].Amount;
        Press(Key.F);
        Assert.Equal("", Contents(Bag));
        Fill(Counter, "hide:6");
        Click(Dialog.TradeButton.Button);
        Assert.Equal(("2/3", 6 - price), (Dialog.TradeLimitLabel.Text, Counter.StackAmount("hide")));
        for (var i = 0; i < 3; i++)
        {
            Counter.Give("hide", price);
            Press(Key.F);
        }
        Assert.Equal((12, 6), (Bag.StackAmount("cloth"), Counter.StackAmount("hide")));
        Assert.Equal((false, false), (Dialog.TradeButton.Interactable, Dialog.OfferRoot.Active));
    }

    [Fact]
    public void SubmitKeyUsesTheSelectionUntilThereIsSomethingToTrade()
    {
        Player.Character.Stats["hunger"].SetAmount(60);
        Fill(Bag, "berries:3");
        Click(Bag.Cells[0]);
        Press(Key.F);
        Assert.Equal("berries:2", Contents(Bag));
        Fill(Counter, "hide:6");
        Press(Key.F);
        Assert.Equal("berries:2 cloth:4", Contents(Bag));
    }

    [Fact]
    public void ClosingReturnsGoodsToTheBagAsSoonAsThereIsRoom()
    {
        Fill(Counter, "hide:6");
        Fill(Bag, $"stone:20*{Bag.Cells.Count}");
        Run(0.2);
        Press(Key.Escape);
        Assert.Equal((null, 6), (OpenDialog, Counter.StackAmount("hide")));
        Bag.Cells[0].Clear();
        Tick();
        Assert.Equal((6, 0), (Bag.StackAmount("hide"), Counter.StackAmount("hide")));
    }

    [Fact]
    public void TraderWhoLeavesDuringTheTradeReturnsTheGoods()
    {
        Fill(Counter, "hide:6");
        Player.PlayerTraderModel.Clear();
        Press(Key.Escape);
        Assert.Equal((null, 6), (OpenDialog, Bag.StackAmount("hide")));
    }
}
