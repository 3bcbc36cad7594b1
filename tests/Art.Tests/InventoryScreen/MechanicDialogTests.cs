using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Game.Model.Items.Storage;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

public sealed class MechanicDialogTests : ScreenFixture
{
    IInventories Price => Player.PlayerInventories.Get("mechanic_price");

    IInventories Reward => Player.PlayerInventories.Get("mechanic_reward");

    MechanicDialog Dialog => (MechanicDialog)Scene.Dialogs.CurrentDialog!;

    [Theory]
    [InlineData("wood:9 iron:1 feather:4", "", "wood:8 - feather:3", "bolt:8")]
    [InlineData("feather:2 wood:9 steel:5", "", "- wood:7 steel:3", "barbed_bolt:16")]
    [InlineData("wood:9 iron:9 feather:9", "", "wood:7 iron:7 feather:7", "bolt:16")]
    [InlineData("wood:9 iron:9 feather:9", "bolt:1", "wood:9 iron:9 feather:9", "bolt:1")]
    [InlineData("cloth:2 charcoal:2 leather:2", "", "cloth:1 charcoal:1 leather:1", "spore_mask:1")]
    [InlineData("wood:9 iron:9", "", "wood:9 iron:9", "")]
    [InlineData("wood:9 iron:9 iron:9", "", "wood:9 iron:9 iron:9", "")]
    [InlineData("wood:9 iron:9 stone:9", "", "wood:9 iron:9 stone:9", "")]
    public void JoinsAsManyBatchesAsFitOneStack(string price, string reward, string priceAfter, string rewardAfter)
    {
        Fill(Price, price);
        Fill(Reward, reward);
        Open("mechanic");
        Assert.Equal(reward != rewardAfter, Dialog.UseButton.Interactable);

        Click(Dialog.UseButton.Button);

        Assert.Equal((priceAfter, rewardAfter), (Contents(Price), Contents(Reward)));
        Assert.False(Dialog.UseButton.Interactable);
    }

    [Fact]
    public void PreviewFollowsDraggingAndTheProductCanOnlyBeTakenOut()
    {
        Fill(Bag, "wood:3 iron:3 feather:3 stone:1");
        Open("mechanic");
        for (var i = 0; i < 3; i++)
            Drag(Bag.Cells[i], Price.Cells[i]);
        Drag(Bag.Cells[3], Reward.Cells[0]);
        Assert.Equal("16", Dialog.PreviewCount.Text);

        Click(Dialog.UseButton.Button);
        Drag(Reward.Cells[0], Bag.Cells[0]);

        Assert.Equal("bolt:16 - - stone:1", Contents(Bag));
        Assert.Equal("8", Dialog.PreviewCount.Text);
    }
}
