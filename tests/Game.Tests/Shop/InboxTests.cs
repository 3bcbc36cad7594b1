/*
 * Exercises the shop inbox, where goods wait until the player takes them or they expire, together
 * with the offers and pass claims of the shop. Tests add entries, move the clock with At, and pass
 * the player through Reload so that progress has to survive in the save. Results are mostly read
 * from Got, the running counts of rewards a, b and c, so its numbers grow over a test. Break makes
 * reward c fail, which shows what is kept for a later attempt, and Break(false) lets it succeed
 * again.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Passes;
using Xunit;

namespace Emberhold.Game.Tests.Shop;

public sealed class InboxTests : ShopFixture
{
    [Fact]
    public void GoodsMergeSplitAndExpire()
    {
        // An entry holds at most 3 berries: the 2 already waiting and the 5 added later make 7,
        // stored as 3, 3 and 1.
        Inbox.Add("berries", 2);
        At(1050);
        Inbox.Add("berries", 5);
        Assert.Equal([3, 3, 1], Inbox.Items.Select(item => item.Count));

        Reload();
        var held = Player.Character.Bag().StackAmount("berries");
        // The character has room for 2 more, so the entry shrinks from 3 to 1 and stays in the
        // inbox with the rest.
        Assert.True(Inbox.TryTakeItem(Inbox.Items[0], out var result));
        Assert.Equal(
            (3, 1, held + 2),
            (result.OldCount, result.NewCount, Player.Character.Bag().StackAmount("berries"))
        );

        // Neither the quick slot nor the bag has room.
        Player.Character.TaggedEquip["quick"].Clear();
        Player.Character.TaggedEquip["quick"].Add(Game.References.InventoryStacks["torch"].CreateStack());
        Player.Character.Bag().ClearCells();
        Player.Character.Inventories.Give("stone", 1000);
        Inbox.TryTakeItem(Inbox.Items[1], out _);
        Assert.Equal("1 0 0", Got);

        // The second Add came at 1050 and renewed the lifetime of the entry it merged into. The
        // goods last 100 seconds from then, so they are present at 1149 and gone at 1150, the
        // limit itself.
        At(1149);
        Assert.Equal(3, Inbox.Items.Count);
        At(1150);
        Assert.Empty(Inbox.Items);
    }

    /// <summary>Ten berries are given. The quick slot has room for two, and the bag has empty cells or only one stack of berries.</summary>
    [Theory]
    [InlineData(0, 10, 0)]
    [InlineData(17, 5, 5)]
    [InlineData(20, 2, 8)]
    public void GiftFillsTheQuickSlotThenTheBagThenTheInbox(int berriesInFullBag, int received, int waiting)
    {
        var (character, stacks) = (Player.Character, Game.References.InventoryStacks);
        character.Equipment().ClearCells();
        character.Bag().ClearCells();
        // A stack takes 20 berries. With 17 in the full bag, 2 of the 10 go to the quick slot, 3
        // to the bag and 5 to the inbox; with 20 there, 2 are received and 8 wait.
        character.TaggedEquip["quick"].Add(stacks["berries"].CreateStack(18));
        if (berriesInFullBag > 0)
            foreach (var (i, cell) in character.Bag().Cells.Index())
                cell.Add(stacks[i == 0 ? "berries" : "stone"].CreateStack(berriesInFullBag));
        // Counted after the setup, so the berries placed by the test itself do not pass for part
        // of the gift.
        var owned = character.OwnedAmount("berries");

        var gift = Node("""{"type": "shop_inbox", "stack": "berries", "amount": 10, "to_bag": true}""");
        Description.BuildTypedDescription<IReward>(gift).Award(Player);

        Assert.Equal(20, character.Equipment().StackAmount("berries"));
        Assert.Equal(
            (owned + received, waiting),
            (character.OwnedAmount("berries"), Inbox.Items.Sum(static item => item.Count))
        );
        Assert.Equal("1 0 0", Got);
    }

    [Fact]
    public void ThrowingNoticeDoesNotLoseTheRestOfAGift()
    {
        var stone = Game.References.InventoryStacks["stone"];
        foreach (var (i, cell) in Player.Character.Bag().Cells.Index())
            if (i > 0)
                cell.Add(stone.CreateStack(1));
        // The listener throws in the middle of the delivery. The exception reaches the caller, yet
        // the berries handed over and those waiting must still add up to 50.
        Inbox.Delivered += static (_, _, _) => throw new InvalidOperationException();
        var owned = Player.Character.OwnedAmount("berries");

        Assert.Throws<InvalidOperationException>(() => Inbox.Deliver("berries", 50));

        var received = Player.Character.OwnedAmount("berries") - owned;
        Assert.Equal(50, received + Inbox.Items.Sum(static item => item.Count));
        // Proves that the 50 berries did not all fit, since otherwise there would be no rest to
        // lose.
        Assert.NotEmpty(Inbox.Items);
    }

    [Fact]
    public void LetterExpiresOnlyOnceItHasBeenRead()
    {
        // Time does not count for an unread letter, so it is still there at 5000. The first Read
        // starts its 100 seconds; the second, at 5050, does not extend them, and the letter is
        // gone at 5100.
        Inbox.Add("letter", 1);
        At(5000);
        Reload();
        Assert.True(Letter().IsWaiting);
        Inbox.Read(Letter());
        At(5050);
        Inbox.Read(Letter());
        Reload();
        Assert.False(Letter().IsWaiting);
        At(5100);
        Reload();
        Assert.Empty(Inbox.Items);

        // Looks the letter up anew on each use, so no check relies on an entry fetched before a
        // Reload.
        ShopInboxLetter Letter() => (ShopInboxLetter)Assert.Single(Inbox.Items);
    }

    [Fact]
    public void UnknownEntriesAreSavedBackUnchanged()
    {
        // The id has no record in the game data. The entry can't be taken, but its text, including
        // the unfamiliar extra field, has to come back exactly as it was loaded.
        const string Saved = """{"items":[{"id":"withdrawn","count":2,"extra":true}]}""";
        var inbox = new ShopInbox(Player, Node(Saved));

        Assert.False(inbox.TryTakeItem(inbox.Items[0], out _));
        Assert.Equal(Saved, inbox.ToSavedText());
        Assert.Single(Game.TakeReports());
    }

    [Theory]
    [InlineData("""{"id":"set","count":1,"start_ts":900.5,"is_first_reward_awarded":true,"gotten_rewards":{"r":2}}""")]
    [InlineData("""{"id":"jar","count":1,"start_ts":900.5,"box_rewards":{"0":[0],"1":[0,0]}}""")]
    public void EntriesKeepTheirSaveFormat(string entry)
    {
        // The comparison is on the text, so renamed fields, another field order or a rounded 900.5
        // would fail it and show that existing saves are no longer read or written alike.
        var saved = $$"""{"items":[{{entry}}]}""";
        Assert.Equal(saved, new ShopInbox(Player, Node(saved)).ToSavedText());
    }

    [Theory]
    [InlineData("typo_set")]
    [InlineData("typo_jar")]
    public void GoodsWithBrokenRecordAreKeptForRepairedData(string id)
    {
        Inbox.Add(id, 1);

        // A failed take must leave the id and the count in the save, so that the goods can still
        // be handed out once the record is valid.
        Assert.False(Inbox.TryTakeItem(Assert.Single(Inbox.Items), out _));
        Assert.Contains($$"""{"id":"{{id}}","count":1}""", Inbox.ToSavedText());
        Assert.NotEmpty(Game.TakeReports());
    }

    [Fact]
    public void DeferredSetPaysEachRewardOnce()
    {
        At(1000.5);
        Inbox.Add("set", 1);
        // Rewards fall due as time passes from the moment of adding. The first is paid at once,
        // two more are caught up together at 1250, and at 1400 a third b is paid while c fails. At
        // 1401 just c is still owed, and paying it removes the entry.
        Assert.Equal("1 0 0", TakeAt(1000.5));
        Assert.False(Inbox.Items[0].Check(Player));
        Assert.Equal("1 2 0", TakeAt(1250));
        Break();
        Assert.Equal("1 3 0", TakeAt(1400));
        Break(false);
        Assert.Equal("1 3 1", TakeAt(1401));
        Assert.Empty(Inbox.Items);
        Assert.NotEmpty(Game.TakeReports());
    }

    [Fact]
    public void JarFillsByExperienceAndSurvivesAFailingReward()
    {
        FillJar(experience: 30);
        Inbox.Add("jar", 1);

        Break();
        // The failing c doesn't undo a and b. The entry stays and remembers them, so the second
        // take adds c alone.
        Assert.Equal("1 1 0", TakeAt(1000));
        Break(false);
        Assert.Equal("1 1 1", TakeAt(1000));
        Assert.Empty(Inbox.Items);
        Assert.NotEmpty(Game.TakeReports());
    }

    [Theory]
    [InlineData(5, "1 0 0")]
    [InlineData(12, "1 1 0")]
    [InlineData(30, "1 1 1")]
    public void JarHoldsTheRewardsOfTheStagesReached(int experience, string expected)
    {
        // The experience decides how many stages the jar has reached: 5 gives the first reward, 12
        // the first two and 30 all three.
        FillJar(experience);
        Inbox.Add("jar", 1);

        Assert.Equal(expected, TakeAt(1000));
    }

    [Fact]
    public void JarReceivedWhileItsRecordWasMissingIsFullOnceItIsKnown()
    {
        FillJar(experience: 30);
        // This entry carries no box_rewards, unlike one saved with its contents, and taking it
        // still pays all three rewards.
        var inbox = new ShopInbox(Player, Node("""{"items": [{"id": "jar", "count": 1}]}"""));

        Assert.True(inbox.TryTakeItem(Assert.Single(inbox.Items), out _));
        Assert.Equal("1 1 1", Got);
    }

    [Fact]
    public void NoDieIsLostAndEveryCycleCompletes()
    {
        Inbox.Add("dice", 8);
        for (var attempt = 0; Inbox.Items.Count > 0; attempt++)
        {
            // Reward c works on attempts 0, 3, 6 and so on, and fails on the two between. The loop
            // ends once the inbox is empty, so a die must stay until its opening succeeds, and the
            // final counts show whether a reward was lost or doubled.
            Break(attempt % 3 != 0);
            Inbox.TryOpen(Inbox.Items[0], () => Player.ShopDotaGachas["dice"].AwardGachaRewards(Player), out _);
            Reload();
        }

        Assert.Equal("4 4 4", Got);
        Assert.NotEmpty(Game.TakeReports());
    }

    [Fact]
    public void OffersLastUntilClaimedOrExpired()
    {
        Player.Offers.GrantOffer("sale");
        Reload();
        // Granted at 1000, the offer runs for 60 seconds. The second grant is left to expire
        // instead of being claimed, after which the save has no offers key.
        Assert.Equal(1060, Assert.Single(Player.Offers.GetActiveOffers()).OfferExpireTime);
        Player.Offers.ClaimOffer("sale");
        Assert.Empty(Player.Offers.GetActiveOffers());

        Player.Offers.GrantOffer("sale");
        Game.Clock.Update(60);
        Assert.DoesNotContain("\"offers\"", Player.ToSavedText());
    }

    [Theory]
    [InlineData(-1, 0, 0, true, "")]
    [InlineData(4, 0, 0, true, "ab ab ab b b")]
    [InlineData(4, 1, 0, false, "a a")]
    [InlineData(2, 2, 0, true, "b b ab")]
    [InlineData(1, 2, 2, true, "")]
    public void PassPlansClaims(int level, int free, int premium, bool isBought, string expected)
    {
        var pass = new ShopQuestsBoxDescription(
            "pass",
            Node(
                $$"""
                {
                    "active_requirement": {}, "bought_requirement": {}, "premium_active_requirement": {"type": "{{(
                    isBought ? "true" : "false"
                )}}"},
                    "level_amount": {{level}}, "claimed_free_rewards_amount": {{free}}, "claimed_premium_rewards_amount": {{premium}},
                    "skip_level_price": {}, "skip_level_reward": {}, "quests_reward": {}, "quest_note_reward": {}, "reset_quests_reward": {},
                    "levels": {"free": { {{Track(3, 'a')}} }, "premium": { {{Track(5, 'b')}} } }
                }
                """
            )
        );

        // A step joins the unclaimed rewards of one level, and levels count from 0. Level 2 with 2
        // free and 0 premium claims gives "b b ab": levels 0 and 1 owe just the premium b, level 2
        // owes both. At level 4 the free track ends after three levels, so the last two steps are
        // b alone.
        var steps = pass.GetReadyRewards(Player)
            .Select(step => string.Concat(step.Cast<ExternalReward>().Select(reward => reward.RewardId)));

        Assert.Equal(expected, string.Join(' ', steps));

        static string Track(int count, char reward) =>
            string.Join(',', Enumerable.Range(0, count).Select(i => $"\"{i}\": {{\"reward\": @{reward}}}"));
    }

    /// <summary>
    /// Reloads before moving the clock, so what was already paid has to come from the save. The
    /// inbox must not be empty, as the first entry is taken without a check.
    /// </summary>
    string TakeAt(double time)
    {
        Reload();
        At(time);
        Inbox.TryTakeItem(Inbox.Items[0], out _);
        return Got;
    }

    void FillJar(int experience)
    {
        // The box is started before the experience is awarded, so that the gain falls within its
        // run.
        Player.ShopCumulativeBoxes["jar"].TryInitBox(Player);
        Description
            .BuildTypedDescription<IReward>(Node($$"""{"type": "experience", "amount": {{experience}}}"""))
            .Award(Player);
    }
}
