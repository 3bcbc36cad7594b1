using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Dialogs;

public sealed class ItemDialogTests : ScreenFixture
{
    /// <summary>Two bandages are worn in the quick slot and count as owned.</summary>
    [Theory]
    [InlineData("wood:4 bandage:1", true, "<color=#E88A6A>4</color>/5", false)]
    [InlineData("wood:5 bandage:1", true, "<color=#FFFFFF>5</color>/5", true)]
    [InlineData("wood:5 bandage:1", false, "<color=#FFFFFF>5</color>/5", false)]
    public void PayDialogConfirmsOnlyAnAffordablePrice(string bag, bool requirementMet, string counter, bool canConfirm)
    {
        Fill(Bag, bag);
        var dialog = Scene.Overlays.ActionStacksPayDialog!;
        var price = new InventoryStacksPrice(JsonReader.ReadNode("""{"stacks": {"wood": 5, "bandage": 3}}"""));
        dialog.Setup(Player.Character, price, "inventory_buttons", requirementMet);
        Assert.Equal((counter, canConfirm), (dialog.PayItems[0].ProgressText.Text, dialog.ConfirmButton!.Interactable));
        Assert.Equal(2, dialog.PayItems.Count(item => item.Root.Active));
    }

    [Fact]
    public void PaidConfirmationFollowsTheBalanceOnlyWhileShown()
    {
        var (dialog, amber) = (Scene.Overlays.ConfirmResetDialog!, Player.Resources["donut"]);
        dialog.SetText("ui_reset_dialog_question", "12");
        dialog.Show();
        amber.SetAmount(11);
        Assert.True(dialog.ShortageHint.Active);
        amber.SetAmount(12);
        Assert.False(dialog.ShortageHint.Active);
        dialog.Hide();
        amber.SetAmount(30);
        Assert.Equal("12", dialog.DonateAmountLabel.Text);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void MessageHasACancelButtonOnlyWhileACallerAwaitsTheAnswer(bool isQuestion)
    {
        var dialog = Scene.Overlays.CustomNotifyWarningDialog!;
        dialog.Setup("welcome_letter");
        if (isQuestion)
            dialog.AddOnConfirm(static _ => { });
        dialog.Show();
        Assert.Equal(isQuestion, dialog.CancelButton!.Object.Active);
    }

    [Fact]
    public void SubmitKeyActsOnTheScreenAtTheFirstPressAfterItHasClosedAMessage()
    {
        var (chest, message) = (Chest("wood:5"), Scene.Overlays.ShowMessageNotifyDialog!);
        Open("loot", ("inventories", chest));
        message.SetText("News", "");
        message.Show();
        Run(0.6);
        Press(Key.F);
        Assert.Equal((false, "wood:5"), (message.IsShow, Contents(chest)));
        Press(Key.F);
        Assert.Equal("", Contents(chest));
    }

    [Fact]
    public void MessageRewardsShowTheirContentViewsOneAfterAnother()
    {
        var dialog = Scene.Overlays.ShowMessageNotifyDialog!;
        string[] texts = ["First", "Second", "Third"];
        foreach (var text in texts)
        {
            Player.References.ContentViews.Add(
                text,
                new ContentView(text, new DataNode { ["name"] = text, ["description"] = text })
            );
            new ShowMessageDialogReward(new DataNode { ["content_view_id"] = text }).Award(Player, Arguments.None);
        }
        foreach (var text in texts)
        {
            Assert.Equal((true, text), (dialog.IsShow, dialog.Header.Text));
            Run(0.6);
            dialog.Hide();
            Run(0.6);
        }
        Assert.True(dialog.CanBeUsed);

        // A message that waits when its scene closes is dropped.
        dialog.ShowWhenFree("First", pauseGame: false);
        dialog.ShowWhenFree("Second", pauseGame: false);
        dialog.Dispose();
        Assert.Equal((true, false), (dialog.CanBeUsed, dialog.IsShow));
    }
}
