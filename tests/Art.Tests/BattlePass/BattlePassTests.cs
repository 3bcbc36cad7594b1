/*
 * Drives the battle pass screen, its shop card and its button in the battle view by clicks and
 * keys, then compares what they show with the player's resources and quests. Tests prepare
 * progress by setting resources or awarding rewards before they open the screen. Screen and Modals
 * look the dialogs up from the scene on each use, so they need the fixture's scene to be running.
 * States condenses the reward rows into one string, and Buy walks through the purchase and result
 * dialogs.
 */
using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.BattlePass;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Xunit;

namespace Emberhold.Art.Tests.BattlePass;

public sealed class BattlePassTests : ScreenFixture
{
    const string Id = ShopQuestBoxDialogController.Id;

    ShopQuestBoxDialogContainer Screen => Scene.Dialogs.GetDialogController<ShopQuestBoxDialogController>(Id).Container;

    ShopOverlayDialogs Modals => Scene.Game.ShopDialogs();

    /// <summary>The initials of the free and premium states of the first four levels.</summary>
    string States =>
        string.Join(
            ' ',
            Screen
                .RewardsItemsController.Rows.Take(4)
                .Select(row => $"{$"{row.Free.State}"[0]}{$"{row.Premium.State}"[0]}")
        );

    [Fact]
    public void ClosingTheClaimEarlyKeepsTheOtherLevelsReady()
    {
        AddPoints(250);
        Open(Id);
        // Levels take 100 points here and the first is open from the start, so 250 points reach
        // the third with 50 left over: three free rewards are ready and the fourth is not.
        Assert.Equal(("RN RN RN LN", "50/100"), (States, Screen.LevelPanel.ProgressLabel.Text));

        Click(PositionOf(Screen.TakeButton), times: 2);
        Run(1.2);
        Press(Key.F);
        Press(Key.F);
        Run(1.2);
        Press(Key.Escape);
        Run(0.6);

        Assert.Equal(("CN CN RN LN", true), (States, Screen.TakeButton.Interactable));
        // The counter has to agree with the two rows that read C. The third level was not claimed
        // before Escape, so it stays ready and the button stays usable.
        Assert.Equal(2, Player.Resources["almanac_free_claimed"].GetAmount());
    }

    [Fact]
    public void PurchasesUnlockThePremiumTrackAndLevels()
    {
        // Exactly the price of the second offer plus one level, so a balance of 0 at the end shows
        // that both were charged.
        Player.Resources["donut"].SetAmount(200);
        Open(Id);

        // The second offer unlocks the premium track and also raises the level, which is why all
        // four rows become ready without any points. The single level bought afterwards leads to
        // level 5.
        Buy(Screen.BuyButton, panel: 1);
        Assert.Equal(("RR RR RR RR", false), (States, Screen.BuyButton.Interactable));
        Assert.True(Player.Quests["almanac_herbs"].Activated);
        Buy(Screen.SkipLevelButton, panel: 0);

        Assert.Equal(("Level 5", 0), (Screen.LevelPanel.LevelLabel.Text, Player.Resources["donut"].GetAmount()));
    }

    [Fact]
    public void ButtonPulsesUntilItIsPressed()
    {
        Player.Resources["tier"].SetAmount(1);
        var button = Scene.Battle.Object.GetComponentInChildren<DiaryButtonController>()!;
        Run(1.1);
        // The two calls sample two successive spans of 2 s. A steady tint would make the minimum
        // of one equal to the maximum of the other.
        Assert.NotEqual(Tints().Min(), Tints().Max());

        Click(button.Container.Icon);
        Assert.Equal(Id, OpenDialog);
        Press(Key.Escape);

        Assert.Single(Tints().Distinct());

        // Sampling is not passive: each of the eight samples first advances the scene by 0.25 s,
        // so another call returns later values.
        List<float> Tints() =>
            [
                .. Enumerable
                    .Range(0, 8)
                    .Select(_ =>
                    {
                        Run(0.25);
                        return button.Container.Icon.Color.B;
                    }),
            ];
    }

    [Fact]
    public void ShopCardOpensTheScreenAndGoesOnceThePremiumTrackIsBought()
    {
        var shop = Scene.Dialogs.GetDialogController<ShopDialogController>("shop");
        Player.Resources["donut"].SetAmount(150);
        Player.Resources["almanac_seen"].SetAmount(1);
        Open("shop", ("category", "money"));

        Card()!.Button!.Click();
        Run(0.3);
        Assert.Equal(Id, OpenDialog);
        Buy(Screen.BuyButton, panel: 0);
        Open("shop", ("category", "money"));

        Assert.Equal((0, null), (Player.Resources["donut"].GetAmount(), Card()));

        // Gives null if the selected category has no such card. It searches afresh on each call,
        // because the test needs the card before the purchase and its absence afterwards.
        ShopPackController? Card() =>
            ((ShopCategoryController)shop.SelectedCategory!).Cards.FirstOrDefault(card =>
                card.Description.Id == "almanac"
            );
    }

    [Fact]
    public void TasksStartWithTheirPartWhoseDotShowsOnce()
    {
        Open(Id);
        Assert.True(Screen.Notification.Active);
        Click(Screen.Tabs.Tabs[1]);
        Click(Screen.ShopQuestsController.Tabs[1].Button);
        Assert.True(Screen.ShopQuestsController.BeginText.Object.Active);
        // Opening the second part starts its wolf task but not the pack task, so activation does
        // not spread to all tasks at once.
        Assert.Equal(
            (true, false),
            (Player.Quests["almanac_wolves"].Activated, Player.Quests["almanac_pack"].Activated)
        );
        Press(Key.Escape);

        // Awards a wolf's death reward three times in place of fighting, which advances the task
        // and brings the 80 points seen below.
        for (var i = 0; i < 3; i++)
            Player.References.Avatars["wolf"].DeathReward.Award(Player);
        Open(Id);

        Assert.Equal((false, "80/100"), (Screen.Notification.Active, Screen.LevelPanel.ProgressLabel.Text));
    }

    [Fact]
    public void TasksAloneReachTheLastLevelAndEveryRewardIsClaimedOnce()
    {
        var pass = Player.References.ShopAbonementsDescriptions["winter_almanac"];
        Player.Resources["almanac_premium"].SetAmount(1);
        pass.QuestsReward.Award(Player);
        // Searches again after each step, since finishing a task can change which quests are in
        // progress. The loop ends only because adding the full amount completes the current task;
        // a task that stayed in progress would keep it running forever.
        while (
            Player.Quests.Values.FirstOrDefault(quest => quest.Id.StartsWith("almanac_") && quest.IsInProgress)
                is { } task
        )
            task.IncCounter(Player, task.CurrentTask.CompleteAmount);

        // Fetched once, before anything is awarded, so the count of 20 below is the number of
        // levels that had something to claim.
        var steps = pass.GetReadyRewards(Player);
        foreach (var reward in steps.SelectMany(step => step))
        {
            Assert.NotEmpty(RewardInfo.GetInfo(Player, reward));
            reward.Award(Player);
        }
        Open(Id);

        Assert.Equal((20, "100/100"), (steps.Count, Screen.LevelPanel.ProgressLabel.Text));
        // Both buttons must be off: no reward is left to take and no level is left to buy.
        Assert.Equal((false, false), (Screen.TakeButton.Interactable, Screen.SkipLevelButton.Interactable));
    }

    /// <summary>
    /// Awards the points as a reward instead of setting the resource, so they pass through the
    /// levelling: 250 points become levels and a remainder of 50.
    /// </summary>
    void AddPoints(int points) =>
        new ExperienceReward(new DataNode { ["resource"] = "almanac_experience", ["amount"] = points }).Award(
            Player,
            Arguments.None
        );

    /// <summary>
    /// Needs enough currency beforehand. The panel index picks one of the two offers, and the last
    /// button in that panel is the one that buys. The 2 s give the result dialog time to appear
    /// before it is confirmed.
    /// </summary>
    void Buy(ButtonContainer button, int panel)
    {
        Click(button);
        Answer(Modals.ShopPackDoubleDialogController.Panels[panel].Object.GetComponentsInChildren<Button>()[^1]);
        Run(2);
        Answer(Modals.ShopResultDialog.ConfirmButton);
    }
}
