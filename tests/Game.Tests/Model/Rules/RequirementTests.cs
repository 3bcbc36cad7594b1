/*
 * Checks requirements built from JSON against a bare test player. Most cases are rows of one
 * table: a JSON text, evaluated with a shared set of arguments, and the result expected from it.
 * The other tests cover requirements that move on to another entity, missing arguments, unknown
 * and circular ids, and definitions that must be refused when built. Operands that throw when
 * evaluated are placed where evaluation should not reach, which turns a lost short circuit into a
 * failure.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules;

public sealed class RequirementTests : IDisposable
{
    // Throws if evaluated.
    const string Throwing = """{"type": "entity", "entity_id": "nobody", "requirement": {}}""";
    /// <summary>
    /// Used on both sides of "greater" to show that equal amounts do not meet it.
    /// </summary>
    const string One = """{"type": "single", "amount": 1}""";

    /// <summary>
    /// "circle" refers to itself, which is accepted on load and shows only when it is evaluated.
    /// </summary>
    readonly TestGame game = new(
        """
        {
            "requirements": {
                "never": {"type": "false"},
                "circle": {"type": "external", "id": "circle"}
            }
        }
        """
    );

    readonly Arguments arguments;

    public RequirementTests()
    {
        // The player's own character is "hero", while the "character" argument below is "wolf".
        // The different ids let a test tell which of the two a requirement picked.
        game.Player.Add("character", new TestEntity("hero", game.Context));
        // "location" and "home" hold the same object, so comparing them succeeds, and "bear" is a
        // different one. "zero" is a key that is present with a value of 0. "none" and "one" must
        // stay absent, since rows rely on missing keys.
        arguments = new()
        {
            ["bear"] = new TestEntity("bear", game.Context),
            ["character"] = new TestEntity("wolf", game.Context),
            ["location"] = game.Player,
            ["home"] = game.Player,
            ["zero"] = 0,
            ["word"] = "fire",
        };
    }

    public void Dispose() => game.Dispose();

    static IRequirement Requirement(string json) =>
        Description.BuildTypedDescription<IRequirement>(JsonReader.ReadNode(json));

    /// <summary>
    /// An empty object is a requirement that is met. Left-out operands count as equal in the
    /// "operation" row without first and second. Bounds are inclusive in "ts_interval": 1000 to
    /// 1000 is met at 1000, and 900 to 999.9 is not. A probability is met when the draw is below
    /// it, so 0.716 fails 0.71 and passes 0.72. An unknown "rc_check" key reads as its fallback,
    /// which is false by default; asking for the value false is therefore met.
    /// </summary>
    [Theory]
    [InlineData("{}", true)]
    [InlineData("""{"type": "and"}""", true)]
    [InlineData("""{"type": "or"}""", false)]
    [InlineData($$"""{"type": "and", "requirements": [{}, {"type": "false"}, {{Throwing}}]}""", false)]
    [InlineData($$"""{"type": "or", "requirements": [{"type": "false"}, {}, {{Throwing}}]}""", true)]
    [InlineData("""{"type": "not", "requirement": {}}""", false)]
    [InlineData(
        $$"""{"type": "condition", "requirement": {}, "true_requirement": {}, "false_requirement": {{Throwing}}}""",
        true
    )]
    [InlineData("""{"type": "external", "id": "never"}""", false)]
    [InlineData($$"""{"type": "greater", "first": {{One}}, "second": {{One}}}""", false)]
    [InlineData("""{"type": "operation", "operation": {"type": "equal"}}""", true)]
    [InlineData("""{"type": "operation", "first": 3, "second": 3, "operation": {"type": "greater_or_equal"}}""", true)]
    [InlineData("""{"type": "operation", "first": 3, "second": 3, "operation": {"type": "greater"}}""", false)]
    [InlineData("""{"type": "operation", "first": 2, "second": 3, "operation": {"type": "lesser"}}""", true)]
    [InlineData("""{"type": "probability", "probability": 0}""", false)]
    [InlineData("""{"type": "probability", "probability": 2}""", true)]
    // The first value of the "loot" generator is 0.716.
    [InlineData("""{"type": "probability", "probability": 0.71, "random": "loot"}""", false)]
    [InlineData("""{"type": "probability", "probability": 0.72, "random": "loot"}""", true)]
    [InlineData("""{"type": "null_argument"}""", false)]
    [InlineData("""{"type": "arguments_key", "key": "zero"}""", true)]
    [InlineData("""{"type": "arguments_key", "key": "one"}""", false)]
    [InlineData("""{"type": "argument_bool", "id": "none"}""", true)]
    [InlineData("""{"type": "argument_double", "id": "zero", "value": 1}""", false)]
    [InlineData("""{"type": "argument_long", "id": "zero"}""", true)]
    [InlineData("""{"type": "argument_string", "id": "word", "value": "fire"}""", true)]
    [InlineData("""{"type": "string_argument", "argument": "none"}""", true)]
    [InlineData("""{"type": "day"}""", true)]
    [InlineData("""{"type": "night"}""", false)]
    [InlineData("""{"type": "platform", "platform": "android"}""", true)]
    [InlineData("""{"type": "platform"}""", false)]
    [InlineData("""{"type": "rc_check", "key": "unknown"}""", false)]
    [InlineData("""{"type": "rc_check", "key": "unknown", "fallback": true}""", true)]
    [InlineData("""{"type": "rc_check", "key": "unknown", "value": false}""", true)]
    // The clock is at 1000.
    [InlineData("""{"type": "ts_interval", "ts_start": 1000, "ts_end": 1000}""", true)]
    [InlineData("""{"type": "ts_interval", "ts_start": 900, "ts_end": 999.9}""", false)]
    [InlineData(
        """
            {"type": "ts_interval_amount", "ts_start": {"type": "ts_now"}, "ts_end": {"type": "single", "amount": 999}}
            """,
        false
    )]
    [InlineData(
        """{"type": "argument_strings_equal", "string1_argument": "word", "string2_argument": "none"}""",
        false
    )]
    [InlineData("""{"type": "locations", "location_1_argument": "location", "location_2_argument": "home"}""", true)]
    [InlineData("""{"type": "locations", "location_1_argument": "location", "location_2_argument": "bear"}""", false)]
    public void EvaluatesToExpectedResult(string json, bool expected) =>
        Assert.Equal(expected, Requirement(json).Check(game.Player, arguments));

    /// <summary>
    /// The inner requirement compares the id of the entity it is handed, so the id in a row tells
    /// where that type looks: "bear", "wolf" and the location come from the arguments, "hero" from
    /// the player itself.
    /// </summary>
    [Theory]
    [InlineData("entity", "bear")]
    [InlineData("character_entity", "wolf")]
    [InlineData("location_entity", "player")]
    [InlineData("player_entity", "player")]
    [InlineData("player_character", "hero")]
    public void ChecksAnotherEntity(string type, string id)
    {
        // "entity_id" is in the JSON for all rows, but only "entity" uses it; the others must
        // ignore it. The space between the last braces is needed, because two closing braces in a
        // row would be read as the end of an interpolation.
        var json =
            $$"""{"type": "{{type}}", "entity_id": "bear", "requirement": {"type": "entity_id", "id": "{{id}}"} }""";
        Assert.True(Requirement(json).Check(game.Player, arguments));
    }

    [Fact]
    public void NullArgumentDetectsAbsentArguments()
    {
        var requirement = Requirement("""{"type": "null_argument"}""");
        // Only a call with no arguments at all counts as null; an empty Arguments object does not.
        Assert.True(requirement.Check(game.Player));
        Assert.False(requirement.Check(game.Player, new Arguments()));
    }

    [Fact]
    public void UnknownIdFailsClosedAndCycleThrows()
    {
        // An id that is not found makes the requirement unmet instead of throwing, and leaves
        // exactly one report that names it.
        Assert.False(Requirement("""{"type": "external", "id": "nvr"}""").Check(game.Player));
        Assert.Contains("requirement nvr not found", Assert.Single(game.TakeReports()));
        // The expected exception can be caught. Unchecked recursion would end in a stack overflow,
        // which takes down the whole test process.
        Assert.Throws<InsufficientExecutionStackException>(() =>
            Requirement("""{"type": "external", "id": "circle"}""").Check(game.Player)
        );
    }

    /// <summary>
    /// Nothing is evaluated here: building alone must throw, so a broken definition is noticed on
    /// load and not in play.
    /// </summary>
    [Theory]
    [InlineData("not")]
    [InlineData("condition")]
    [InlineData("probability")]
    [InlineData("operation")]
    public void MissingOperandThrowsOnBuild(string type) =>
        Assert.ThrowsAny<Exception>(() => Requirement($$"""{"type": "{{type}}"}"""));
}
