using Emberhold.Client.Ui.BattlePass;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Shop.Purchases;
using Xunit;

namespace Emberhold.Art.Tests.Shop;

/// <summary>Offers of the Ferry Post before and after the ferry is mended.</summary>
public sealed class FerryPostTests : ShopScreenFixture
{
    const string Goods =
        "bandages salves tea_flask food_bundle about_inbox hunter_bundle builder_bundle scythe old_map about_amber";

    string Cards =>
        string.Join(
            ' ',
            Shop.Tabs.OfType<ShopCategoryController>()
                .SelectMany(static tab => tab.Cards)
                .Select(card => card.Description.Id)
        );

    [Fact]
    public void NewPlayerFindsOnlyOrdinaryGoods()
    {
        ReachLevel(12);
        Run(1.1);
        var hasAlmanac = Scene.Battle.Object.GetComponentInChildren<DiaryButtonController>()!.Container.Root.Active;
        Open("shop");
        Assert.Equal(
            (Goods, false, false, 0),
            (Cards, hasAlmanac, HasDailySupply(), Player.Offers.GetActiveOffers().Count)
        );
    }

    [Theory]
    [InlineData("tier")]
    [InlineData("amber_pouch_ready")]
    [InlineData("knots_untied")]
    [InlineData("almanac")]
    public void RestIsOfferedOnceTheFerryIsMendedAndInSavesThatHadSomeOfIt(string mark)
    {
        if (mark == "almanac")
            Player.References.Rewards["almanac_start_tasks"].Award(Player);
        else
            Player.Resource(mark).SetAmount(1);
        ReachLevel(12);
        Run(1.1);
        var hasAlmanac = Scene.Battle.Object.GetComponentInChildren<DiaryButtonController>()!.Container.Root.Active;
        Open("shop");
        Assert.Equal((true, true, 1), (hasAlmanac, HasDailySupply(), Player.Offers.GetActiveOffers().Count));
        Assert.All(
            (string[])
                [
                    "bone_dice",
                    "rune_dice",
                    "flotsam_crate",
                    "iron_bundle",
                    "amber_pouch",
                    "ferryman_gift",
                    "savings_jar",
                ],
            id => Assert.Contains(id, Cards)
        );
    }

    [Fact]
    public void PouchesOrderedAsSoonAsTheyAreReadyFillTheStreakAndBothCountDownTogether()
    {
        var streak = new PurchaseStreak(Player, [Player.References.Rewards["almanac_start_tasks"]]);
        for (var order = 1; order <= PurchaseStreak.PurchasesCount; order++)
        {
            Player.References.Actions["amber_pouch"].Make(Player, Arguments.None);
            streak.CountPurchase();
            Assert.Equal(order, streak.Progress);
            var seconds = Player.Resource("amber_pouch_ready").GetAmount() - Player.TimeNow;
            Assert.InRange(seconds - streak.SecondsToNextPurchase, 0, 2);
            Scene.Game.Context.TsNow!.Update((float)seconds);
        }
    }

    [Fact]
    public void DiceFromAnOlderSaveCanBeThrownButNoMoreCanBeBought()
    {
        Amber = 500;
        Player.ShopInbox.Add("bone_dice", 1);
        Open("shop_dota_gacha", ("gacha_id", "bone_dice"));
        var screen = (ShopDotaGachaDialogController)Scene.Dialogs.CurrentDialog!;
        Assert.False(screen.BuyButton.Root.Active);

        Click(screen.OpenButton);

        Assert.Equal((0, false), (InInbox("bone_dice"), Bag.IsEmpty));
    }

    [Fact]
    public void WinchStartsTheAlmanacAndSendsALetter()
    {
        Player.References.PlayerCollections["ferry_winch"].Reward.Award(Player);
        Assert.Equal((1, true), (InInbox("ferry_letter"), Player.Quests["almanac_berries"].IsInProgress));
    }

    bool HasDailySupply() => DailyLoginReward.TryPreviewClaim(Player.DailyLoginRewardTrack, Player.TimeNow, out _);

    void ReachLevel(int level) =>
        Player.Resource<ExperienceResource>("experience").LevelUp(Player, level - 1, Arguments.None);
}
