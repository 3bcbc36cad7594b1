/*
 * Checks rewards built from JSON by the notes they leave on the entity that receives them. Tables
 * cover the single reward types and the index generators; separate tests cover composites, random
 * picks, subsets and actions with a price. Failure is a main theme: a reward that throws is passed
 * on to the caller while nothing has been awarded, and is reported once something has. Taking
 * notes or reports also empties them, so a test sees only what came since it last asked.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules;

public sealed class RewardTests : IDisposable
{
    const string A = """{"type": "note", "text": "a"}""";
    const string B = """{"type": "note", "text": "b"}""";
    const string C = """{"type": "note", "text": "c"}""";
    /// <summary>
    /// A note without text builds without trouble and throws NotSupportedException only when
    /// awarded, which lets tests place a failure at a chosen point.
    /// </summary>
    const string Fails = """{"type": "note"}""";
    /// <summary>
    /// The weights add up to 4, so a draw below 0.25 picks a, one below 0.5 picks b, and the rest
    /// pick c.
    /// </summary>
    const string Weighted =
        $$"""[{"weight": 1, "reward": {{A}}}, {"weight": 1, "reward": {{B}}}, {"weight": 2, "reward": {{C}}}]""";

    /// <summary>
    /// The requirement of "trade" is never met, yet awarding it still pays and gives the reward.
    /// "empty" is the reward that unknown ids fall back to.
    /// </summary>
    readonly TestGame game = new(
        $$"""
        {
            "rewards": {"empty": {"type": "note", "text": "empty"}, "gift": {{A}}},
            "actions": {"trade": {"requirement": {"type": "false"}, "price": {"type": "coins"}, "reward": {{A}} } }
        }
        """
    );

    public void Dispose() => game.Dispose();

    static T Rule<T>(string json)
        where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));

    /// <summary>
    /// The third value is the type of the result that comes back: a wrapper hands on the inner
    /// result when it awards, and returns its own type when it does not. The "number" wrapper
    /// returns its own type either way. It drops the fraction, so 2.9 awards twice, and a division
    /// by a "single" without an amount awards nothing. With no weights given, "weight" takes the
    /// last entry. A subset of 4 from 3 entries awards nothing.
    /// </summary>
    [Theory]
    [InlineData("{}", "", "")]
    [InlineData(A, "a", "note")]
    [InlineData($$"""{"type": "requirement", "requirement": {}, "reward": {{A}}}""", "a", "note")]
    [InlineData($$"""{"type": "requirement", "requirement": {"type": "false"}, "reward": {{A}}}""", "", "requirement")]
    [InlineData(
        $$"""{"type": "requirement_else", "requirement": {"type": "false"}, "reward": {{A}}, "else_reward": {{B}}}""",
        "b",
        "note"
    )]
    [InlineData("""{"type": "external", "id": "gift"}""", "a", "note")]
    [InlineData("""{"type": "action", "action": "trade"}""", "paid a", "action")]
    [InlineData($$"""{"type": "number", "amount": 2.9, "reward": {{A}}}""", "a a", "number")]
    [InlineData(
        $$"""
            {"type": "number", "reward": {{A}},
             "amount": {"type": "div", "first": {"type": "single", "amount": 1}, "second": {"type": "single"} } }
            """,
        "",
        "number"
    )]
    [InlineData($$"""{"type": "probability", "probability": 1, "reward": {{A}}}""", "a", "note")]
    [InlineData($$"""{"type": "probability", "probability": -1, "reward": {{A}}}""", "", "probability")]
    [InlineData(
        $$"""{"type": "determined_probability", "random": "loot", "probability": 0.71, "reward": {{A}}}""",
        "",
        "determined_probability"
    )]
    [InlineData($$"""{"type": "weight", "rewards": [{"reward": {{A}}}, {"reward": {{B}}}]}""", "b", "note")]
    [InlineData($$"""{"type": "weight_subset", "subset_size": 4, "rewards": {{Weighted}}}""", "", "")]
    public void AwardsAndReturnsExpectedResult(string json, string notes, string type)
    {
        Assert.Equal(type, Rule<IReward>(json).Award(game.Player).Type);
        Assert.Equal(notes, game.Player.TakeNotes());
    }

    [Theory]
    [InlineData("entity", "bear")]
    [InlineData("location_entity", "home")]
    [InlineData("player_entity", "player")]
    [InlineData("player_character", "hero")]
    public void AwardsAnotherEntity(string type, string id)
    {
        // Has to come before the list below, which reads the character back from the player.
        game.Player.Add("character", new TestEntity("hero", game.Context));
        TestEntity[] entities =
        [
            new("bear", game.Context),
            new("home", game.Context),
            game.Player,
            game.Player.Get<TestEntity>("character"),
        ];
        var arguments = new Arguments
        {
            ["bear"] = entities[0],
            ["location"] = entities[1],
            ["player"] = game.Player,
        };
        Rule<IReward>($$"""{"type": "{{type}}", "entity_id": "bear", "reward": {{A}} }""")
            .Award(game.Player, arguments);
        // Takes the notes of all four entities, so a reward that went to the wrong one, or to two,
        // fails as well.
        Assert.Equal([id], entities.Where(entity => entity.TakeNotes() == "a").Select(entity => entity.Id));
    }

    [Fact]
    public void CompositeAwardsTheOtherRewardsWhenALaterOneThrows()
    {
        var json = $$"""{"type": "composite", "rewards": [{{A}}, {{B}}]}""";
        var result = Assert.IsType<CompositeRewardResult>(Rule<IReward>(json).Award(game.Player));
        Assert.Equal(["note", "note"], result.RewardResults.Select(part => part.Type));
        Assert.Equal("a b", game.Player.TakeNotes());

        // The failure in the middle does not stop the last reward, and since "a" was already given
        // it ends as a report and not as an exception.
        json = $$"""{"type": "composite", "rewards": [{{A}}, {{Fails}}, {{B}}]}""";
        Rule<IReward>(json).Award(game.Player);
        Assert.Equal("a b", game.Player.TakeNotes());
        Assert.Single(game.TakeReports());

        // Nothing has been awarded before it, so the caller may refund.
        var unmet = $$"""{"type": "requirement", "requirement": {"type": "false"}, "reward": {{A}}}""";
        // An unmet requirement counts as nothing awarded, also when it sits inside another
        // composite.
        foreach (var first in new[] { unmet, $$"""{"type": "composite", "rewards": [{{unmet}}]}""" })
        {
            json = $$"""{"type": "composite", "rewards": [{{first}}, {{Fails}}]}""";
            Assert.Throws<NotSupportedException>(() => Rule<IReward>(json).Award(game.Player));
        }
    }

    [Fact]
    public void UnknownIdIsReportedAndFallsBackToEmpty()
    {
        // A missing id is already reported while building. Award then reports the failed lookup,
        // so the reports are taken in between to keep the two apart.
        var reward = Rule<IReward>("""{"type": "external"}""");
        Assert.Contains("RewardId is empty", Assert.Single(game.TakeReports()));
        reward.Award(game.Player);
        Assert.Contains("ExternalReward '' not found!", Assert.Single(game.TakeReports()));
        Assert.Equal("empty", game.Player.TakeNotes());
    }

    [Fact]
    public void PersistentGeneratorsAreDeterministic()
    {
        // The generators yield 0.716, 0.441, 0.192, 0.939, 0.226.
        var arguments = new Arguments { ["player"] = game.Player };
        // With a total weight of 4, the draw 0.716 lands at 2.86 and picks c, 0.441 at 1.76 picks
        // b, and 0.192 at 0.77 picks a. In the same way 0.939 gives c and 0.226 gives a.
        Award($$"""{"type": "weight", "rewards": {{Weighted}}}""", "c b a c a");
        // The same notes come out because "loot" has not moved yet: the reward above names no
        // generator and did not draw from this one.
        Award($$"""{"type": "pandora_box_random", "random": "loot", "rewards": {{Weighted}}}""", "c b a c a");

        void Award(string json, string notes)
        {
            var reward = Rule<IReward>(json);
            for (var i = 0; i < 5; i++)
                reward.Award(game.Player, arguments);
            Assert.Equal(notes, game.Player.TakeNotes());
        }
    }

    [Fact]
    public void SubsetSkipsDuplicatesAndZeroWeights()
    {
        // Only a and c can be picked, as one failing reward has no weight and the other an unmet
        // requirement. The size of 3 is therefore not reached, and neither entry is given twice to
        // fill it.
        var reward = Rule<IReward>(
            $$"""
            {"type": "weight_subset", "subset_size": 3, "random": "loot", "rewards": [
                {"weight": 1, "reward": {{A}}}, {"reward": {{Fails}}}, {"weight": 1, "reward": {{C}}},
                {"weight": 1, "reward": {{Fails}}, "requirement": {"type": "false"} }
            ]}
            """
        );
        // The larger draw wins: 0.716 over 0.441, then 0.939 over 0.192.
        reward.Award(game.Player);
        Assert.Equal("a c", game.Player.TakeNotes());
        // The generator goes on from where the first award left it, which is why the order turns
        // round.
        reward.Award(game.Player);
        Assert.Equal("c a", game.Player.TakeNotes());
    }

    [Fact]
    public void SubsetReportsALaterRewardThatThrows()
    {
        // The draws 0.716 and 0.441 put a first and the failing reward second. By then a has been
        // given, so the exception must become a report.
        Rule<IReward>(
                $$"""
                {"type": "weight_subset", "subset_size": 2, "random": "loot", "rewards": [
                    {"weight": 1, "reward": {{A}}}, {"weight": 1, "reward": {{Fails}}}
                ]}
                """
            )
            .Award(game.Player);
        Assert.Equal("a", game.Player.TakeNotes());
        Assert.Single(game.TakeReports());
    }

    /// <summary>
    /// "determined" picks the entries whose try_number is one above the given try: 0 picks index 0,
    /// 1 picks 1 and 2, and 2 picks none. It ignores what was gotten before, as does "guaranteed".
    /// "weight" leaves gotten entries out: 0.716 of 4 is 2.86 and picks index 2, but without that
    /// entry it is 1.43 of 2 and picks index 1.
    /// </summary>
    [Theory]
    [InlineData("determined", 0, new int[0], new[] { 0 })]
    [InlineData("determined", 1, new[] { 1 }, new[] { 1, 2 })]
    [InlineData("determined", 2, new int[0], new int[0])]
    [InlineData("guaranteed", 5, new[] { 0 }, new[] { 0, 1, 2 })]
    // Draws of 0.716, 0.441 and 0.192 against 0, 0.5 and 1.
    [InlineData("probability", 0, new int[0], new[] { 1, 2 })]
    [InlineData("weight", 0, new int[0], new[] { 2 })]
    [InlineData("weight", 0, new[] { 2 }, new[] { 1 })]
    [InlineData("weight", 0, new[] { 0, 1 }, new[] { 2 })]
    public void GeneratorPicksExpectedIndexes(string type, int tryNumber, int[] gotten, int[] expected)
    {
        // Gives the probability by the entry's own index. The table defines 0 and 2 only, so index
        // 1 gets the value halfway, 0.5.
        const string chance = """
            "probability": {"type": "calculator", "amount": {"type": "argument", "argument": "reward_index"},
                "calculator": {"type": "float_table", "selector": {"0": 0, "2": 1}}}
            """;
        var generator = Rule<IRewardsGenerator>(
            $$"""
            {"type": "{{type}}", "random": "loot", "rewards": [
                {"reward": {{A}}, "try_number": 1, "weight": 1, {{chance}}},
                {"reward": {{B}}, "try_number": 2, "weight": 1, {{chance}}},
                {"reward": {{C}}, "try_number": 2, "weight": 2, {{chance}}}
            ]}
            """
        );
        Assert.Equal(3, generator.Rewards.Count);
        Assert.Equal(expected, generator.GenerateRewardIndexes(game.Player, tryNumber, gotten));
    }

    [Fact]
    public void ActionRefundsWhenTheRewardThrows()
    {
        var trade = game.References.Actions["trade"];
        Assert.False(trade.Check(game.Player, Arguments.None));
        // Make does not look at the requirement that Check has just refused, so callers have to
        // ask Check first.
        Assert.Equal("note", trade.Make(game.Player, Arguments.None).Type);
        Assert.Equal("paid a", game.Player.TakeNotes());

        var broken = new ActionDescription(
            "broken",
            JsonReader.ReadNode(
                $$"""
                {"requirement": {}, "reward": {{Fails}},
                 "price": {"type": "composite", "prices": [{"type": "free"}, {"type": "coins"}]} }
                """
            )
        );
        Assert.True(broken.Check(game.Player, Arguments.None));
        // The requirement is empty and so is met; this false comes from the price, which cannot be
        // paid with "poor" set. One such part is enough, although the other one is free.
        Assert.False(broken.Check(game.Player, new Arguments { ["poor"] = true }));
        Assert.Throws<NotSupportedException>(() => broken.Make(game.Player, Arguments.None));
        // The price is returned before the exception reaches the caller, and one report names the
        // action.
        Assert.Equal("paid got back", game.Player.TakeNotes());
        Assert.Contains("'broken'", Assert.Single(game.TakeReports()));
    }
}
