using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules.Amounts;

public sealed class AmountTests : IDisposable
{
    readonly TestGame game = new(
        """
        {
            "amounts": {
                "five": {"type": "single", "amount": 5},
                "circle": {"type": "sum", "amounts": [{"type": "external", "id": "again"}]},
                "again": {"type": "external", "id": "circle"}
            }
        }
        """
    );

    readonly Arguments arguments = new() { ["seconds"] = 61, ["half"] = 0.5 };

    public AmountTests()
    {
        game.Player.Add("character", new TestEntity("character", game.Context));
        arguments["bear"] = game.Player;
    }

    public void Dispose() => game.Dispose();

    static IAmount Amount(string json) => new DataNode { ["x"] = JsonReader.Read(json) }.GetAmount("x");

    static string One(double amount) => $$"""{"type": "single", "amount": {{amount}}}""";

    [Theory]
    [InlineData("5", 5)]
    [InlineData("true", 1)]
    [InlineData("""{"type": "single"}""", 0)]
    [InlineData("""{"type": "sum"}""", 0)]
    [InlineData(
        """{"type": "sum", "amounts": [{"type": "single", "amount": 2.5}, {"type": "single", "amount": 1}]}""",
        3.5
    )]
    [InlineData("""{"type": "mult", "first": 2, "second": {"type": "single", "amount": 3}}""", 6)]
    [InlineData("""{"type": "exp", "base": 2, "number": 10}""", 1024)]
    [InlineData("""{"type": "exp", "base": 7}""", 7)]
    [InlineData("""{"type": "log", "number": 8, "base": 2}""", 3)]
    [InlineData("""{"type": "log", "number": 8}""", double.NaN)]
    [InlineData("""{"type": "external", "id": "five"}""", 5)]
    [InlineData("""{"type": "places", "places": [[1, 2, 3]], "amount": 2}""", 2)]
    [InlineData("""{"type": "argument", "argument": "half"}""", 0.5)]
    [InlineData("""{"type": "argument", "argument": "none"}""", 0)]
    [InlineData("""{"type": "ts_now"}""", 1000)]
    [InlineData("""{"type": "workbench_skip_price", "seconds_argument": "seconds", "period": 60}""", 2)]
    [InlineData("""{"type": "workbench_skip_price", "seconds_argument": "seconds"}""", 61)]
    [InlineData("""{"type": "rc_float", "key": "unknown", "fallback": 2.5}""", 2.5)]
    // The first value of the "loot" generator is 0.716.
    [InlineData("""{"type": "range", "min": 0, "max": 9, "random": "loot"}""", 7)]
    [InlineData("""{"type": "range", "min": 3, "max": 3, "random": "loot"}""", 3)]
    [InlineData("""{"type": "range", "min": 3, "max": 3}""", 3)]
    [InlineData("""{"type": "float_range", "min": 0.5, "max": 0.5}""", 0.5)]
    [InlineData(
        """
            {"type": "random_weight", "random": "loot",
             "amounts": [{"amount": 1, "weight": 1}, {"amount": 2, "weight": 1}, {"amount": 3, "weight": 2}]}
            """,
        3
    )]
    [InlineData(
        """{"type": "random_weight", "random": "loot", "amounts": [{"amount": 1, "weight": 3}, {"amount": 2, "weight": 1}]}""",
        1
    )]
    public void EvaluatesToExpectedValue(string json, double expected) =>
        Assert.Equal(expected, Amount(json).Generate(game.Player, arguments));

    [Fact]
    public void DeviceBucketIsStable()
    {
        var groups = new HashSet<double>();
        for (var device = 0; device < 50; device++)
        {
            using var world = new World();
            world.Preferences.SetText("stats_device_id", $"device {device}");
            var group = Amount("""{"type": "stats_service_id", "amount": 3}""");
            Assert.True(groups.Add(group.Generate(game.Player)) || groups.Contains(group.Generate(game.Player)));
            var number = Amount("""{"type": "stats_service_id"}""").Generate(game.Player);
            Assert.Equal(number % 3, group.Generate(game.Player));
        }
        Assert.Equal([0, 1, 2], groups.Order());
    }

    [Theory]
    [InlineData("sub", 2, 1, 1)]
    [InlineData("div", 1, 0, double.PositiveInfinity)]
    [InlineData("min", 2, 1, 1)]
    [InlineData("min", double.NaN, 1, double.NaN)]
    [InlineData("max", 2, 1, 2)]
    public void EvaluatesBinaryOperations(string type, double first, double second, double expected)
    {
        var json = $$"""{"type": "{{type}}", "first": {{One(first)}}, "second": {{One(second)}}}""";
        Assert.Equal(expected, Amount(json).Generate(game.Player));
    }

    [Theory]
    [InlineData("negative", 2.5, -2.5)]
    [InlineData("around", 2.5, 2)]
    [InlineData("around", 3.5, 4)]
    [InlineData("around", -2.5, -2)]
    [InlineData("around", -2.6, -3)]
    [InlineData("around", 8388609, 8388609)]
    [InlineData("around_down", -0.5, -1)]
    [InlineData("around_up", 1.000001, 2)]
    [InlineData("player_character", 4, 4)]
    [InlineData("entity_arguments", 4, 4)]
    public void EvaluatesUnaryOperations(string type, double inner, double expected)
    {
        var json = $$"""{"type": "{{type}}", "amount": {{One(inner)}}}""";
        Assert.Equal(expected, Amount(json).Generate(game.Player));
    }

    [Theory]
    [InlineData("null")]
    [InlineData("\"5\"")]
    [InlineData("{}")]
    [InlineData("""{"type": "guess"}""")]
    [InlineData("""{"type": "sub", "second": 1}""")]
    [InlineData("""{"type": "mult", "first": 2}""")]
    [InlineData("""{"type": "single", "amount": "many"}""")]
    public void InvalidDataThrowsOnBuild(string json) => Assert.ThrowsAny<Exception>(() => Amount(json));

    [Theory]
    [InlineData("""{"type": "external", "id": "six"}""")]
    [InlineData("""{"type": "external", "id": "circle"}""")]
    [InlineData("""{"type": "random_weight"}""")]
    [InlineData("""{"type": "range", "min": 3, "max": 1, "random": "loot"}""")]
    [InlineData("""{"type": "range", "random": "none"}""")]
    [InlineData("""{"type": "entity", "entity_id": "wolf", "amount": {"type": "single"}}""")]
    public void InvalidReferenceOrRangeThrowsOnEvaluation(string json)
    {
        var amount = Amount(json);
        Assert.ThrowsAny<Exception>(() => amount.Generate(game.Player, arguments));
    }

    [Theory]
    [InlineData(2, 0.5f, 10)]
    [InlineData(0, 1f, 0)]
    public void ProbabilityStepCountsSuccessfulTrials(double probability, float step, double successes)
    {
        var json =
            $$"""{"type": "probability_step", "count": {{One(10)}}, "probability": {{One(probability)}}, "probability_step": {{step}}}""";
        Assert.Equal(successes, Amount(json).Generate(game.Player));
    }

    [Theory]
    [InlineData("{}", 1)]
    [InlineData("""{"type": "false"}""", 0)]
    public void RequirementSelectsTheBranch(string requirement, double expected)
    {
        foreach (
            var (type, yes, no) in new[]
            {
                ("condition", "true_amount", "false_amount"),
                ("critical", "critical", "regular"),
            }
        )
        {
            var json =
                $$"""{"type": "{{type}}", "requirement": {{requirement}}, "{{yes}}": {{One(1)}}, "{{no}}": {{One(0)}}}""";
            Assert.Equal(expected, Amount(json).Generate(game.Player));
        }
    }

    [Theory]
    [InlineData("""{"1": 10, "3": 30}""", 0, 2, 20)]
    [InlineData("""{"1": 10, "3": 30}""", 0, 3, 30)]
    [InlineData("""{"1": 10, "3": 30}""", 0, 4, 40)]
    [InlineData("""{"3": 30, "1": 10}""", 0, 0.5, 5)]
    [InlineData("""{"1": 10, "3": 30}""", 0, -1, 0)]
    [InlineData("""{"1": 10, "3": 30}""", -100, -1, -10)]
    [InlineData("""{"0": 5, "10": 15}""", 0, 5, 10)]
    [InlineData("""{"0": 5, "10": 15}""", 0, 20, 25)]
    [InlineData("""{"2": 5}""", 0, 4, 10)]
    [InlineData("""{"0": 5}""", 0, 4, 5)]
    [InlineData("{}", 0, 4, 0)]
    public void TableInterpolatesAndExtrapolates(string rows, int min, double input, double expected)
    {
        foreach (var type in (string[])["float_table", "table"])
        {
            var json = $$"""
                {"type": "calculator", "amount": {{One(input)}},
                 "calculator": {"type": "{{type}}", "selector": {{rows}}, "min": {{min}} } }
                """;
            Assert.Equal(expected, Amount(json).Generate(game.Player));
        }
    }
}
