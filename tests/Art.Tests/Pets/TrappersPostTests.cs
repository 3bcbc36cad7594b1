using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Hunting;
using Emberhold.Game.Model.Construction;
using Xunit;

namespace Emberhold.Art.Tests.Pets;

public sealed class TrappersPostTests : ScreenFixture
{
    readonly HunterBox box;

    public TrappersPostTests()
    {
        box = new HunterBox(Player);
        // The clock starts at 0, which is also the start time of a post that was never used.
        AdvanceClock(box.Description.ProcessTime);
    }

    [Theory]
    [InlineData(1, 0.6424560546875)]
    [InlineData(2, 0.716156005859375)]
    public void HashIsStable(int seed, double expected) => Assert.Equal(expected, HunterBox.Hash(seed));

    [Theory]
    [InlineData(0, "raw_meat:2", 30, "")]
    [InlineData(60, "raw_meat:10", 100, "raw_meat:7")]
    [InlineData(100, "raw_meat:1", 100, "raw_meat:1")]
    [InlineData(0, "stone:3", 0, "stone:3")]
    public void TakesOnlyTheBaitThatItNeeds(int before, string bag, int after, string left)
    {
        box.Experience.SetAmount(before);
        box.AddBait(Fill(Bag, bag).Cells[0]);
        Assert.Equal((after, left), (box.Experience.GetAmount(), Contents(Bag)));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(29, 1)]
    [InlineData(30, 2)]
    public void BaitSelectsTheTier(int bait, int stacks)
    {
        box.Experience.SetAmount(bait);
        Assert.Equal(bait > 0, box.TryStartHunt());
        Assert.Equal(stacks, box.Inventories.OccupiedCellsCount());
    }

    [Fact]
    public void PricesRotateOnceHoweverLongThePlayerWasAway()
    {
        box.TryRotatePrices();
        AdvanceClock(5000);
        Assert.Equal([true, false], [box.TryRotatePrices(), box.TryRotatePrices()]);
        Assert.Same(box.Description.Prices[2], box.Prices);
    }

    [Theory]
    [InlineData("stone:1", 0, "ui_hunter_box_wrong_bait")]
    [InlineData("raw_meat:1", 100, "ui_hunter_box_full")]
    public void BaitIsRefusedWithANotice(string bait, int before, string term)
    {
        box.Experience.SetAmount(before);
        Fill(Bag, bait);
        Open("composite_hunter_box");
        var dialog = (CompositeHunterBoxDialog)Scene.Dialogs.CurrentDialog!;
        Drag(PositionOf(Bag.Cells[0]), PositionOf(dialog.LobbyTab.Slots[0].Drop));
        Assert.Equal((bait, World.Texts.Translate(term)), (Contents(Bag), Ui.Frame.Notice.Label.Text));
    }

    [Fact]
    public void CatchThatDoesNotFitStaysInThePost()
    {
        Fill(Bag, "raw_meat:10 stone:20*14");
        Open("composite_hunter_box");
        var dialog = (CompositeHunterBoxDialog)Scene.Dialogs.CurrentDialog!;
        Drag(PositionOf(Bag.Cells[0]), PositionOf(dialog.LobbyTab.Slots[0].Drop));
        Click(dialog.LobbyTab.SubmitButton.Button);
        Assert.True(dialog.ProcessTab.Root.Active);
        var caught = Contents(box.Inventories);
        AdvanceClock(240);
        Run(0.5);

        Click(dialog.RewardTab.TakeAll.Button);
        Assert.Equal(caught, Contents(box.Inventories));
        Drag(PositionOf(box.Inventories.Cells[0]), PositionOf(Bag.Cells[1]));
        Assert.Equal(caught, Contents(box.Inventories));
        Bag.ClearCells();
        Click(dialog.RewardTab.TakeAll.Button);
        Assert.Equal(caught, Contents(Bag));
        Assert.True(dialog.LobbyTab.Root.Active);
    }
}
