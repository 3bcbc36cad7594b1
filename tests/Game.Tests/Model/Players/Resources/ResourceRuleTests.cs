/*
 * Builds reward, requirement, amount and price rules from JSON and runs them against one player
 * whose resources and stats start from known values. The theories hold rules as single-quoted
 * fragments that begin with the type value; the test wraps a fragment in an object, swaps the
 * quotes and passes it to Rule. Results are read back through the player's resources, through the
 * returned reward result, or through the events of an observer. xUnit makes a new instance per
 * case, so the constructor's amounts are the starting point for all expected numbers.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players.Resources;

public sealed class ResourceRuleTests : IDisposable
{
    /// <summary>
    /// Energy regains 1 per 60 seconds up to 100. The "today" resource begins at 900 and lasts 200,
    /// so it ends at 1100, after the clock's initial 1000. The first level's reward gives its note
    /// only when the arguments contain "told", which shows whether a rule hands its arguments on.
    /// </summary>
    readonly TestGame game = new(
        """
        {
            "resources": {
                "coins": {"type": "static_resource"},
                "wait": {"type": "static_resource"},
                "energy": {"type": "recovery_resource", "time_recovery": 60, "max_amount": 100},
                "today": {"type": "expiring_resource", "begin": 900, "period": 200},
                "experience": {"type": "experience", "modifier": 1.25, "levels": [
                    {"experience": 10, "reward": {"type": "requirement",
                        "requirement": {"type": "arguments_key", "key": "told"},
                        "reward": {"type": "note", "text": "up"} } },
                    {"experience": 30}, {"experience": 90}
                ]}
            },
            "stats": {
                "health": {"type": "limited_resource", "max_amount": 50, "default": 50},
                "hunger": {"type": "consumable_resource", "maximum": 100}
            }
        }
        """
    );

    readonly Arguments arguments;

    public ResourceRuleTests()
    {
        // The energy timestamp equals the starting clock, so no recovery is due and 95 is what the
        // rules see. Health is left out of the saved stats below and so takes its default of 50,
        // while hunger is saved at its maximum.
        game.Player.Add(
            "resources",
            new ResourceCollection(
                game.References.ResourceDescriptions,
                JsonReader.ReadNode(
                    """
                    {"coins": {"amount": 20}, "wait": {"amount": 1600}, "energy": {"amount": 95, "ts": 1000},
                     "today": {"amount": 7.9, "ts": 1000}, "experience": {"experience": 4}}
                    """
                )
            )
        );
        game.Player.Add(
            "stats",
            new ResourceCollection(game.References.Stats, JsonReader.ReadNode("""{"hunger": {"amount": 100}}"""))
        );
        // The key "told" satisfies the first level's reward, "what" names the resource that
        // argument_resource changes, and "target" is the player whose stats target_character_stats
        // reads.
        arguments = new()
        {
            ["told"] = true,
            ["what"] = "coins",
            ["target"] = game.Player,
        };
    }

    public void Dispose() => game.Dispose();

    static T Rule<T>(string json)
        where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));

    /// <summary>
    /// Experience starts at 4. A gain of 5 times the modifier 1.25 is 6.25, which counts as 6, so
    /// the total reaches the first threshold of 10; without the modifier it stops at 9 and level 0.
    /// The experience_amount case reaches the same level but expects no note. The inc_ts case
    /// halves the time left: 1600 is 600 after the clock, so 1300 remains. Energy at 95 plus 10 is
    /// cut to 100 unless overflow is allowed, while full_energy adds the whole maximum and gives
    /// 195.
    /// </summary>
    [Theory]
    [InlineData("'static_resource', 'resource': 'coins', 'amount': -5", "coins", 15, "coins -5")]
    [InlineData(
        "'resource_amount', 'resource': 'coins', 'amount': {'type': 'single', 'amount': 2.5}",
        "coins",
        22.5,
        ""
    )]
    [InlineData("'argument_resource', 'key': 'what', 'amount': 1", "coins", 21, "what 1")]
    [InlineData("'set_resource', 'resource': 'coins'", "coins", 0, "coins 0")]
    [InlineData("'clear_counter_static_resource', 'resource': 'coins'", "coins", 0, "")]
    [InlineData("'cooldown_static_resource', 'resource': 'wait'", "wait", 1001, "")]
    [InlineData("'inc_ts', 'resource': 'wait', 'multiplier': 0.5", "wait", 1300, "wait 1600")]
    [InlineData("'recovery_resource', 'resource': 'energy', 'amount': 10", "energy", 100, "energy 100")]
    [InlineData(
        "'recovery_resource', 'resource': 'energy', 'amount': 10, 'allow_overflow': true",
        "energy",
        105,
        "energy 105"
    )]
    [InlineData("'full_energy'", "energy", 195, "")]
    [InlineData("'transport_resource', 'resource': 'coins', 'amount': 3", "coins", 23, "")]
    [InlineData("'recovery_resource_infinite', 'resource': 'energy', 'value': true", "energy", 100, "")]
    [InlineData("'experience', 'amount': 5", "experience", 10, "6 of level 1, up")]
    [InlineData("'experience', 'amount': 5, 'ignore_modifier': true", "experience", 9, "5 of level 0, ")]
    [InlineData("'experience_amount', 'amount': {'type': 'single', 'amount': 5.5}", "experience", 10, "6 of level 1, ")]
    public void ARewardChangesAResource(string json, string resource, double amount, string result)
    {
        // A static resource result carries the change for static_resource (-5) but the new total
        // for recovery_resource (100). Other result types, and null, become an empty string, so
        // those cases check only the amount.
        var observed = Rule<IReward>($"{{'type': {json}}}".Replace('\'', '"')).Award(game.Player, arguments) switch
        {
            StaticResourceRewardResult change => $"{change.ResourceId} {change.Amount}",
            ExperienceRewardResult gain => $"{gain.Amount} of level {gain.Level}, {game.Player.TakeNotes()}",
            _ => "",
        };
        Assert.Equal((amount, result), (game.Player.Resource(resource).GetAmount(), observed));
    }

    [Fact]
    public void RewardDoesNotReduceAnAmountAboveTheMaximum()
    {
        // The cap must limit only what the reward adds. Clamping the sum 130 + 10 to the maximum
        // of 100 would take 30 energy from the player.
        game.Player.Resource("energy").SetAmount(130);
        Rule<IReward>("""{"type": "recovery_resource", "resource": "energy", "amount": 10}""").Award(game.Player);
        Assert.Equal(130, game.Player.Resource("energy").GetAmount());

        // The boost raises the maximum itself, from 50 to 55, and is looked up in "stats" rather
        // than in the default collection.
        var boost =
            """{"type": "limited_resource_boost", "resource_collection": "stats", "resource": "health", "boost": 5}""";
        Rule<IReward>(boost).Award(game.Player);
        Assert.Equal(55, game.Player.Stat<LimitedResource>("health").Maximum);
    }

    /// <summary>
    /// The stat reward adds and stops at zero: 50 - 70 gives 0. The set_stat reward writes the
    /// value, which has no lower limit here (-70) but is still cut to the maximum of 50.
    /// </summary>
    [Theory]
    [InlineData("'stat', 'resource': 'health', 'amount': -70", 0)]
    [InlineData("'set_stat', 'resource': 'health', 'amount': -70", -70)]
    [InlineData("'set_stat', 'resource': 'health', 'amount': 70", 50)]
    public void ARewardChangesAStat(string json, double health)
    {
        Rule<IReward>($"{{'type': {json}}}".Replace('\'', '"')).Award(game.Player);
        Assert.Equal(health, game.Player.Stat("health").GetAmount());
        // full_health does not revive.
        game.Player.Add("character", game.Player);
        // Health of 0 or -70 must stay as it is. In the third case health is already at its
        // maximum, so there is nothing to refill.
        Rule<IReward>("""{"type": "full_health"}""").Award(game.Player);
        Assert.Equal(health, game.Player.Stat("health").GetAmount());
    }

    [Fact]
    public void AStatCanBeAdded()
    {
        // No "luck" stat is described in the game data, so the reward has to supply both the
        // description and the saved node from which the stat starts at 7.
        Rule<IReward>(
                """
                {"type": "add_stat", "stat_id": "luck", "stat_description": {"type": "static_resource"},
                 "stat_init_node": {"amount": 7}}
                """
            )
            .Award(game.Player);
        Assert.Equal(7, game.Player.Stat("luck").GetAmount());
    }

    /// <summary>
    /// Amounts are compared inclusively, so 20 coins meet 20 but not 20.1. A cooldown is over when
    /// the stored time is not ahead of the clock: 1600 is still ahead of 1000, 20 is long past. The
    /// expiring case asks whether the amount fits under max_amount, and 7.9 counts as 7: 7 + 3 = 10
    /// fits, 7 + 4 = 11 does not. Level 1 is already met at level index 0.
    /// </summary>
    [Theory]
    [InlineData("'resource', 'resource': 'coins', 'amount': 20", true)]
    [InlineData("'resource', 'resource': 'coins', 'amount': 20.1", false)]
    [InlineData("'resource_amount', 'resource': 'coins', 'amount': {'type': 'single', 'amount': 21}", false)]
    [InlineData("'static_resource_equal', 'resource': 'coins', 'amount': 20", true)]
    [InlineData("'transport_resource', 'resource': 'coins', 'amount': 20", true)]
    [InlineData("'cooldown_resource', 'resource': 'wait'", false)]
    [InlineData("'cooldown_resource', 'resource': 'coins'", true)]
    [InlineData("'expiring_resource', 'resource': 'today', 'amount': 3, 'max_amount': 10", true)]
    [InlineData("'expiring_resource', 'resource': 'today', 'amount': 4, 'max_amount': 10", false)]
    [InlineData("'level', 'level': 1", true)]
    [InlineData("'level', 'level': 2", false)]
    [InlineData("'level_equal'", false)]
    [InlineData("'character_stats', 'stat': 'health', 'amount': 50", true)]
    [InlineData("'target_character_stats', 'stat': 'health', 'amount': 51", false)]
    [InlineData("'character_stats_amount', 'stat': 'health', 'amount': {'type': 'stat', 'stat': 'health'}", true)]
    [InlineData("'stat_max', 'stat': 'health'", true)]
    [InlineData("'resource_consumed', 'resource': 'hunger'", true)]
    public void RequirementChecksAResource(string json, bool expected) =>
        Assert.Equal(
            expected,
            Rule<IRequirement>($"{{'type': {json}}}".Replace('\'', '"')).Check(game.Player, arguments)
        );

    /// <summary>
    /// With 4 experience, delta_experience_level gives 10, the full width of the current level, and
    /// not the 6 still missing. The end time is begin plus period, 900 + 200 = 1100.
    /// </summary>
    [Theory]
    [InlineData("'resource', 'resource': 'coins'", 20)]
    [InlineData("'stat', 'stat': 'hunger'", 100)]
    [InlineData("'limited_resource_maximum', 'property': 'stats', 'resource': 'health'", 50)]
    [InlineData("'experience_resource_level', 'resource': 'experience'", 0)]
    [InlineData("'delta_experience_level', 'experience_resource': 'experience'", 10)]
    [InlineData("'expiring_resource_end_ts', 'expiring_resource': 'today'", 1100)]
    public void AnAmountReadsAResource(string json, double expected) =>
        Assert.Equal(expected, Rule<IAmount>($"{{'type': {json}}}".Replace('\'', '"')).Generate(game.Player));

    [Theory]
    [InlineData("'static_resource', 'resource': 'coins', 'amount': 20", true)]
    [InlineData("'static_resource', 'resource': 'coins', 'amount': 21", false)]
    [InlineData("'static_resource_amount', 'resource': 'coins', 'amount': {'type': 'single', 'amount': 20}", true)]
    [InlineData("'static_resource_amount', 'resource': 'coins', 'amount': {'type': 'single', 'amount': 20.5}", false)]
    public void PriceIsPaidAndRefundable(string json, bool canPay)
    {
        var price = Rule<IPrice>($"{{'type': {json}}}".Replace('\'', '"'));
        Assert.Equal(canPay, price.Check(game.Player, Arguments.None));
        // Pay does not repeat the check. When the price is 21 it still subtracts and leaves -1,
        // which is why the next assertion accepts anything from zero down.
        var refund = price.Pay(game.Player, Arguments.None);
        Assert.True(game.Player.Resource("coins").GetAmount() <= 0);
        // The returned delegate gives back exactly what was taken, so the balance is 20 again
        // whether or not the player could afford the price.
        refund!();
        Assert.Equal(20, game.Player.Resource("coins").GetAmount());
    }

    /// <param name="changes">Successive coin amounts; the player starts with 20.</param>
    /// <param name="observed">+ for each Completed event, - for each Incompleted event.</param>
    [Theory]
    [InlineData("'resource', 'resource': 'coins', 'amount': 10", "30 31 5", "++-")]
    [InlineData("'not', 'requirement': {'type': 'resource', 'resource': 'coins', 'amount': 10}", "30 5", "-+")]
    [InlineData(
        "'operation', 'operation': {'type': 'greater'}, 'first': {'type': 'resource', 'resource': 'coins'}, "
            + "'second': {'type': 'single', 'amount': 10}",
        "30 5 4 40",
        "-+"
    )]
    [InlineData("'and', 'requirements': [{}, {'type': 'resource', 'resource': 'coins', 'amount': 10}]", "5 30", "-+")]
    [InlineData("'and', 'requirements': [{}, {'type': 'resource', 'resource': 'coins', 'amount': 10}]", "30 5", "-")]
    [InlineData(
        "'or', 'requirements': [{'type': 'false'}, {'type': 'resource', 'resource': 'coins', 'amount': 10}]",
        "5 30",
        "-+"
    )]
    public void ObserverNotifiesUntilDetached(string json, string changes, string observed)
    {
        // The player starts with 20 coins, so a threshold of 10 is met before the first change and
        // attaching raises nothing. A plain resource observer repeats Completed while the amount
        // stays sufficient (30, then 31), whereas the operation observer reports only crossings:
        // of 30, 5, 4 and 40, only 5 and 40 raise an event. An empty requirement inside "and"
        // counts as met.
        var coins = game.Player.Resource("coins");
        var observer = Rule<IRequirement>($"{{'type': {json}}}".Replace('\'', '"')).Observe(game.Player);
        Assert.Equal(observed, RecordEvents(observer, coins, changes));
        observer.Detach();
        // The same changes are replayed with fresh handlers but without attaching, so any event
        // would mean that the detached observer still listens to the coins.
        Assert.Equal("", RecordEvents(observer, coins, changes, attach: false));
    }

    [Fact]
    public void LevelAndPriceObserversNotifyOnlyOnThresholdCrossings()
    {
        var coins = game.Player.Resource("coins");
        var price = Rule<IPrice>("""{"type": "static_resource", "resource": "coins", "amount": 10}""");
        // From 20 coins, 8 makes the price unaffordable, 12 affordable and 9 unaffordable again.
        // The steps to 15 and 9.5 stay on the same side of 10 and raise nothing.
        Assert.Equal("-+-", RecordEvents(price.Observe(game.Player), coins, "8 12 15 9 9.5"));

        var observed = "";
        var observer = Rule<IRequirement>("""{"type": "level", "level": 2}""").Observe(game.Player);
        observer.Completed += _ => observed += '+';
        observer.Incompleted += _ => observed += '-';
        observer.Attach();
        // Going up through 1 and 2 and back through 1 to 0 crosses the required level once in each
        // direction, so two of the four steps must be silent.
        foreach (var level in new[] { 1, 2, 1, 0 })
            game.Player.Resource<ExperienceResource>("experience").LevelUp(game.Player, level, Arguments.None);
        Assert.Equal("+-", observed);
    }

    /// <summary>
    /// Handlers are added before Attach, so an event raised while attaching would be recorded too.
    /// Pass false for attach to watch an observer in its present state.
    /// </summary>
    static string RecordEvents(IRuleObserver observer, IResource resource, string changes, bool attach = true)
    {
        var observed = "";
        observer.Completed += _ => observed += '+';
        observer.Incompleted += _ => observed += '-';
        if (attach)
            observer.Attach();
        foreach (var amount in changes.Split(' '))
            resource.SetAmount(double.Parse(amount));
        return observed;
    }
}
