/*
 * Covers how shop packs give, charge for, preview and draw their goods. Most tests build a
 * description from inline JSON through the fixture's Node, run it against the fixture's player and
 * compare the result with a short text. Break makes reward c fail, Got counts rewards a, b and c,
 * and TakeReports shows whether an error was reported rather than thrown. The drawing test
 * replaces the card with a proxy that records the calls made on it.
 */
using System.Reflection;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;
using Xunit;

namespace Emberhold.Game.Tests.Shop;

public sealed class PackTests : ShopFixture
{
    const string Bundle = """{"type": "action", "action_id": "bundle"}""";

    [Theory]
    [InlineData("@a, @c, @b", false, "1 1 0")]
    [InlineData("""@a, {"type": "composite", "rewards": [@c, @b]}""", false, "1 0 0")]
    [InlineData("""{"type": "composite", "rewards": [@c, @b]}, @a""", true, "0 0 0")]
    public void CompositeRewardThrowsOnlyIfNothingWasGiven(string parts, bool throws, string expected)
    {
        // A failure before anything was given ends the composite with an exception; after a first
        // success it is reported and the remaining parts go on. In the second row the inner
        // composite fails at c and skips b, but a was already given, so the outer one doesn't
        // throw. In the third row the inner one comes first, its exception passes through and a is
        // not given.
        var reward = new CompositeReward(Node($$"""{"rewards": [{{parts}}]}"""));
        Break();

        var exception = Record.Exception(() => reward.Award(Player, Arguments.None));

        Assert.Equal((throws, expected, !throws), (exception is not null, Got, Game.TakeReports().Count > 0));
    }

    [Theory]
    [InlineData("gem", 2)]
    [InlineData("axe", 3)]
    [InlineData("rope", 1)]
    public void PoolGroupAnimatesARewardByItsFirstListing(string rewardId, int expected)
    {
        var node = Node(
            """
            {"animation_state": 1, "custom_animations": {
                "rare": {"animation_state": 2, "rewards": ["gem"]}, "tools": {"animation_state": 3, "rewards": ["axe", "gem"]}
            }}
            """
        );
        // The gem is listed under both rare and tools, and the first listing wins with state 2.
        // The rope is in neither, so it gets the group's own state 1.
        Assert.Equal(expected, new ShopPoolGachaGroupViewDescription("group", node).GetAnimationState(rewardId));
    }

    [Theory]
    [InlineData("""{"show_reward": @a, "groups": {"rare": {"animation_state": 2}}}""", 2)]
    [InlineData("""{"show_reward": @a}""", null)]
    [InlineData("""{"groups": {"rare": {}}}""", null)]
    public void PoolViewRequiresItsRewardAndGroups(string json, int? state)
    {
        // Stays null when the constructor throws, so in the two rows that lack a required part the
        // state compared below is null as well.
        ShopPoolGachaViewDescription? view = null;

        var error = Record.Exception(() => view = new ShopPoolGachaViewDescription("pool", Node(json)));

        Assert.Equal(state is null, error is not null);
        Assert.Equal(state, view?.GroupsDescriptions["rare"].GetAnimationState("gem"));
    }

    [Theory]
    [InlineData(49, false, "", 49)]
    [InlineData(60, false, "complete", 10)]
    [InlineData(60, true, "fail", 60)]
    public void PaymentChargesOnlyForDeliveredGoods(int amber, bool isBroken, string expected, int left)
    {
        // The bundle costs 50 donuts. With 49 nothing happens and neither event is raised; with 60
        // the payment completes and leaves 10; if the reward fails, the 60 remain and Fail is
        // raised.
        Player.Resource("donut").SetAmount(amber);
        Break(isBroken);
        // Both branches hold the same bundle, so the test is about charging and not about which
        // branch the requirement selects.
        using var payment = Description
            .BuildTypedDescription<PaymentDescription>(
                Node(
                    $$"""{"type": "requirement", "requirement": {}, "true_payment": {{Bundle}}, "false_payment": {{Bundle}} }"""
                )
            )
            .Build(this);
        var events = "";
        payment.Complete += _ => events += "complete";
        payment.Fail += () => events += "fail";

        payment.Pay();

        Assert.Equal(
            (expected, left, isBroken),
            (events, Player.Resource("donut").GetAmount(), Game.TakeReports().Count > 0)
        );
    }

    [Fact]
    public void PreviewFlattensAndMergesRewards()
    {
        var reward = Description.BuildTypedDescription<IReward>(
            Node(
                """
                {"type": "composite", "rewards": [
                    {"type": "static_resource", "resource": "donut", "amount": 100},
                    {"type": "requirement", "requirement": {"type": "false"}, "reward": {"type": "shop_inbox", "stack": "berries", "amount": 9}},
                    {"type": "weight", "rewards": [
                        {"weight": 1, "reward": {"type": "shop_inbox", "stack": "berries", "amount": 2}},
                        {"weight": 1, "reward": {"type": "static_resource", "resource": "donut", "amount": 50}}
                    ]},
                    {"type": "grant_offer", "offer_id": "sale"}
                ]}
                """
            )
        );

        // The 100 donuts and the 50 inside the weighted choice become one row of 150, because a
        // preview lists every possible outcome of the choice. The 9 berries behind a requirement
        // that doesn't hold are left out, and the offer has no row.
        var rows = RewardInfoUtility.MergeRewardsInList(RewardInfo.GetInfo(Player, reward));

        Assert.Equal(["donut 150", "berries 2"], rows.Select(row => $"{row.Id} {row.GetFormattedAmount()}"));
    }

    [Theory]
    [InlineData("""{"type": "resource", "resource": "donut", "amount": 3}""", "donut 3")]
    [InlineData(
        """{"type": "resource_amount", "resource": "donut", "amount": {"type": "single", "amount": 3}}""",
        "donut 3"
    )]
    [InlineData(
        """{"type": "set_resource_amount", "resource": "donut", "amount": {"type": "single", "amount": 3}}""",
        "donut 3"
    )]
    [InlineData(
        """{"type": "cooldown_static_resource", "resource": "donut", "period": {"type": "single", "amount": 3}}""",
        "donut 3"
    )]
    [InlineData("""{"type": "set_resource", "resource": "donut", "amount": 3}""", "")]
    [InlineData("""{"type": "player_entity", "reward": BERRIES}""", "berries 2")]
    [InlineData("""{"type": "probability", "probability": 0, "reward": BERRIES}""", "berries 2")]
    [InlineData("""{"type": "requirement", "requirement": {}, "reward": BERRIES}""", "berries 2")]
    [InlineData(
        """{"type": "requirement_else", "requirement": {"type": "fail"}, "reward": {}, "else_reward": BERRIES}""",
        "berries 2"
    )]
    public void PreviewShowsEachKindOfReward(string json, string expected)
    {
        // Attribute arguments must be constants, so the shared berries reward is written as a word
        // and put in before parsing. The rows show that a probability of 0 doesn't hide a reward,
        // that a failed requirement_else previews its else branch, and that set_resource yields no
        // row.
        var reward = Description.BuildTypedDescription<IReward>(
            Node(json.Replace("BERRIES", """{"type": "shop_inbox", "stack": "berries", "amount": 2}"""))
        );

        var rows = RewardInfo.GetInfo(Player, reward).Select(row => $"{row.Id} {row.GetFormattedAmount()}");

        Assert.Equal(expected, string.Join(", ", rows));
    }

    /// <summary>The card is shown at 1000. The resource a becomes 3 at 1010, and the last update is at 1021.</summary>
    [Theory]
    [InlineData(
        """{"type": "limited", "resource": "a", "max_amount": 3.9}""",
        "ShowLimit(3,3) | ShowSoldState() HideLimit() changed |"
    )]
    [InlineData(
        """{"type": "expiring", "ts_end": 1020}""",
        "SetTimerState(True) SetTime(20) | SetTime(10) | SetExpiredState() changed"
    )]
    [InlineData(
        """{"type": "time_lock", "start_lock_ts_amount": 0, "end_lock_ts_amount": 1010, "lock_description": "d"}""",
        "SetLockState(True,d,) SetLockTime(10) | SetLockTime(0) | SetLockState(False,,) changed"
    )]
    [InlineData(
        """{"type": "profit_ts", "period_begin_amount": 1005, "period_end_amount": 1020, "in_period": "x2"}""",
        "HideProfit() | SetProfit(x2) | HideProfit() changed"
    )]
    [InlineData(
        $$"""
            {"type": "price_ts", "period_begin_amount": 0, "period_end_amount": 1020, "in_period_multiplier": 2,
                "in_period_payment": {{Bundle}}, "out_period_payment": {{Bundle}} }
            """,
        "SetPrice(50,100,icon) | | SetPrice(50,,icon) changed"
    )]
    [InlineData(
        """{"type": "cooldown_by_expiring_resource", "expiring_resource": "ferryman_gifts_taken", "max_amount_to_start_cooldown": 0}""",
        "SetLockState(True,,) SetLockTime(200) | SetLockTime(190) | SetLockTime(179)"
    )]
    [InlineData("""{"type": "limited", "resource": "missing", "max_amount": 1}""", "| |")]
    public void LogicsDrawAsTimePasses(string logic, string expected)
    {
        // One proxy stands for all the container interfaces, so the order of calls across them is
        // kept in a single list.
        var card = DispatchProxy.Create<ICard, Recorder>();
        var calls = ((Recorder)card).Calls;
        using var supervisor = new ShopPacksLogicSupervisor(
            this,
            [Description.BuildTypedDescription<ShopPackLogicViewDescription>("l", Node(logic))],
            card
        );
        // State changes go into the same list as the drawing calls, which shows on which update
        // they were raised.
        supervisor.OnStateChanged += () => calls.Add("changed");

        supervisor.Init();
        // The bars split the record into three phases: Init at 1000, the update at 1010 and the
        // update at 1021. In the time_lock row the lock ends at 1010, yet the update at exactly
        // that time still draws it with 0 left, and the one at 1021 unlocks it.
        calls.Add("|");
        At(1010);
        Player.Resource("a").SetAmount(3);
        supervisor.Update();
        calls.Add("|");
        At(1021);
        supervisor.Update();

        var icon = Game.References.ResourceViewDescriptions["donut"].IconSmall;
        // The first recorded call is left out of the comparison, and the icon's real name is
        // replaced so that the rows don't depend on it. Null arguments are joined as empty text,
        // hence SetPrice(50,,icon) once the old price is gone.
        Assert.Equal(expected, string.Join(' ', calls.Skip(1)).Replace(icon, "icon"));
        // The missing resource draws nothing and gives exactly one report; the other rows must not
        // give exactly one.
        Assert.Equal(logic.Contains("missing"), Game.TakeReports().Count == 1);
    }

    /// <summary>
    /// DispatchProxy.Create implements a single interface type, so this one gathers those that the
    /// logics draw on.
    /// </summary>
    public interface ICard
        : IShopLogicContainer,
            IShopPackLimitedContainer,
            IShopPackExpiringContainer,
            IShopPackTimeLockableContainer,
            IShopPackProfitTsContainer,
            IShopPackPriceTsContainer;

    /// <summary>
    /// DispatchProxy derives a class from this one at run time, so it can't be sealed and needs a
    /// constructor without parameters.
    /// </summary>
    public class Recorder : DispatchProxy
    {
        public List<string> Calls { get; } = [];

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            Calls.Add($"{targetMethod!.Name}({string.Join(',', args!)})");
            return null;
        }
    }
}
