/*
 * Checks the resource types one at a time: how amounts follow the clock, which changes raise
 * events, and what is written to the save. Build wraps a description and a saved node into a
 * collection with the single resource "it", and the tests then drive that resource and compare its
 * events, amounts and saved text. Build receives no game, yet the resources follow the game's
 * clock, so the game field has to exist first. CryptoManager and GameEventBus are static, so the
 * tests compare differences in the change counter, reset the dirty flag, and open and close the
 * bus themselves.
 */
using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players.Resources;

public sealed class ResourceTests : IDisposable
{
    /// <summary>
    /// Gains 1 per 60 seconds up to 10.
    /// </summary>
    const string Energy = """{"type": "recovery_resource", "time_recovery": 60, "max_amount": 10}""";
    /// <summary>
    /// Grows by 2 per 10 seconds, but only while running, and stays between 0 and 100.
    /// </summary>
    const string Hunger = """{"type": "consumable_resource", "period": 10, "step": 2, "maximum": 100}""";
    const string Bought = """{"type": "expiring_resource", "begin": 1000, "period": 100}""";
    const string Health = """{"type": "limited_resource", "max_amount": 100, "default": 100}""";
    /// <summary>
    /// Thresholds are total experience, not the cost of one level. The note texts show which levels
    /// were awarded and in what order.
    /// </summary>
    const string Experience = """
        {"type": "experience", "modifier": 1, "levels": [
            {"experience": 100, "reward": {"type": "note", "text": "a"}},
            {"experience": 300, "reward": {"type": "note", "text": "b"}},
            {"experience": 600, "reward": {"type": "note", "text": "c"}},
            {"experience": 1000, "reward": {"type": "note"}}
        ]}
        """;

    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    static ResourceCollection Build(string description, string saved) =>
        new(
            Description.CreateTypedDescriptions<IResourceDescription>(
                JsonReader.ReadNode($$"""{"it": {{description}} }""")
            ),
            JsonReader.ReadNode($$"""{"it": {{saved}} }""")
        );

    /// <param name="script">"@1100" sets the clock (initially 1000), "=5" writes the amount, "?" reads it, "run" and
    /// "stop" toggle a need.</param>
    /// <param name="log">The amounts read and the change events, such as "3>5".</param>
    [Theory]
    [InlineData(
        """{"type": "static_resource", "default": 1}""",
        "{}",
        "=3 =3 =-2 ?",
        "1>3 3>3 3>-2 -2",
        "{'amount':-2}"
    )]
    [InlineData("""{"type": "static_resource", "default": 1}""", "{'amount': 4}", "=1", "4>1", null)]
    [InlineData(Health, "{'amount': 250, 'boost': 20}", "? =150 =-1", "250 250>120 120>-1", "{'amount':-1,'boost':20}")]
    [InlineData(Health, "{'boost': 0.5}", "", "", "{'amount':100,'boost':0.5}")]
    [InlineData(
        Energy,
        "{'amount': 3, 'ts': 1000}",
        "@1150 ? @1179 ? @1180 ?",
        "3>5 5 5 5>6 6",
        "{'amount':6,'ts':1180}"
    )]
    [InlineData(Energy, "{'amount': 10}", "=10 @5000 =7 @5059 ? @5060 ?", "10>7 7 7>8 8", "{'amount':8,'ts':5060}")]
    [InlineData(Energy, "{'amount': 13, 'ts': 5}", "@9000 ?", "13", "{'amount':13,'ts':5}")]
    [InlineData(Energy, "{}", "?", "0>10 10", "{'amount':10,'ts':960}")]
    [InlineData(
        Energy,
        "{'amount': 2, 'is_infinite': true}",
        "=1 ?",
        "2>10 10",
        "{'amount':10,'ts':0,'is_infinite':true}"
    )]
    [InlineData(
        """{"type": "recovery_resource", "max_amount": 10}""",
        "{'amount': 3}",
        "@5000 ?",
        "3",
        "{'amount':3,'ts':0}"
    )]
    [InlineData(
        Hunger,
        "{'amount': 6, 'ts': 3}",
        "@1020 run @1045 ? @1047 ? stop @2000 ? =-5 =150",
        "6>10 10 10>12 12 12 12>0 0>100",
        "{'amount':100,'ts':0}"
    )]
    [InlineData(Hunger, "{'amount': 99}", "run @1020 ? @1030 ?", "99>100 100 100", "{'amount':100,'ts':0}")]
    [InlineData(
        """{"type": "consumable_resource", "period": 0, "step": 1, "maximum": 9}""",
        "{}",
        "run @2000 ?",
        "0",
        "{'amount':0,'ts':0}"
    )]
    [InlineData(Bought, "{}", "@1050 =5 @1099 ? @1100 ?", "0>5 5 5>0 0", "{'amount':0,'ts':1100}")]
    [InlineData(Bought, "{'amount': 5, 'ts': 950}", "@1050 ?", "5", "{'amount':5,'ts':950}")]
    [InlineData("""{"type": "expiring_resource"}""", "{'amount': 5}", "@9000 ?", "5", "{'amount':5,'ts':0}")]
    [InlineData(Experience, "{'experience': 50}", "=650 =650", "50>600", "{'experience':600}")]
    public void UpdatesWithTheClockAndRaisesChanges(
        string description,
        string saved,
        string script,
        string log,
        string? written
    )
    {
        // Energy keeps the unused part of an interval: from 3 at 1000, the time 1150 gives two
        // whole steps and leaves 30 seconds, so the third comes at 1180 and not at 1210. Leaving
        // the maximum starts a new interval, so 7 written at 5000 becomes 8 at 5060. For a need,
        // the saved ts is progress within the period: with 3 seconds carried over and a start at
        // 1020, 1045 makes 28 seconds (two steps) and 1047 makes 30 (three).
        var resources = Build(description, saved.Replace('\'', '"'));
        var resource = resources["it"];
        var entries = new List<string>();
        // A static resource raises the event even when the same value is written (3>3). Limited,
        // recovery and experience resources are expected to stay silent if the amount does not
        // change.
        resource.AmountChanged += (_, old, now) => entries.Add($"{old}>{now}");
        foreach (var step in script.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            switch (step[0])
            {
                case '@':
                    // Update takes elapsed time, so the absolute time in the script is turned into
                    // a difference.
                    game.Clock.Update(double.Parse(step[1..], CultureInfo.InvariantCulture) - game.Clock.Now);
                    break;
                case '=':
                    resource.SetAmount(double.Parse(step[1..], CultureInfo.InvariantCulture));
                    break;
                case '?':
                    // Reading can itself apply overdue recovery. The handler then runs inside
                    // GetAmount, so the change is logged before the value, as in "0>10 10".
                    entries.Add($"{resource.GetAmount()}");
                    break;
                default:
                    ((ConsumableResource)resource).IsRunning = step == "run";
                    break;
            }
        Assert.Equal(log, string.Join(' ', entries));
        // Null stands for a resource left out of the save, as when a static amount returns to its
        // default. A limited resource at its default is still written.
        Assert.Equal(written is null ? "{}" : $$"""{"it":{{written.Replace('\'', '"')}}}""", resources.ToSavedText());
    }

    [Fact]
    public void PredictsRecovery()
    {
        var energy = Build(Energy, """{"amount": 3, "ts": 980}""").Get<RecoveryResource>("it");
        // At clock 1000, 20 of the 60 seconds have passed since 980. After 39 more the amount is
        // still 3, after 40 it is 4, and a negative time changes nothing.
        Assert.Equal([3, 3, 4, 10], new double[] { -1, 39, 40, 9000 }.Select(energy.AmountAfterTime));
        // An amount already reached gives the current time. The fourth point comes at 980 + 60 =
        // 1040 and the maximum at 980 + 7 * 60 = 1400; 99 is treated as the maximum.
        Assert.Equal([1000, 1040, 1400, 1400], new double[] { 2, 4, 10, 99 }.Select(energy.TsAtAmount));

        var raised = 0;
        energy.InfiniteChanged += (_, _) => raised++;
        energy.IsInfinite = true;
        energy.IsInfinite = false;
        // Turning the infinite state off leaves the energy it filled, and both switches raise the
        // event.
        Assert.Equal((10, 2), (energy.GetAmount(), raised));
    }

    /// <summary>Otherwise quitting right after the change would lose it.</summary>
    [Fact]
    public void ChangingTheMaximumBumpsTheSaveVersion()
    {
        // Neither change below alters an amount, since health stays at 100 and energy is already
        // full. The two bumps therefore come from the setters of the boost and the flag.
        var changes = CryptoManager.LastChangeTs;
        Build(Health, "{}").Get<LimitedResource>("it").BoostAmount = 20;
        Build(Energy, """{"amount": 10}""").Get<RecoveryResource>("it").IsInfinite = true;
        Assert.Equal(2, CryptoManager.LastChangeTs - changes);
    }

    [Fact]
    public void LevelsAreAwardedOnceEachOnTheWayUp()
    {
        // The bus must exist before anything subscribes, and it is disposed at the end because the
        // instance is static.
        GameEventBus.Init();
        var events = new List<string>();
        GameEventBus.Instance!.Subscribe<LevelChangedEvent>(raised =>
            events.Add($"{raised.ResourceId} {raised.NewLevel}")
        );
        var experience = Build(Experience, "{}").Get<ExperienceResource>("it");
        experience.LevelChanged += (_, old, now) => events.Add($"{old}>{now} {game.Player.TakeNotes()}");
        experience.OnExperienceAmountChanged += (_, _, overdraft) => events.Add($"{overdraft} too much");

        // Setting the amount stops at 600 and reports the other 50 as overdraft. It does not
        // change the level: the current index stays 0 while the recounted one is 3, until LevelUp
        // is called.
        experience.SetAmount(650);
        Assert.Equal((0, 3), (experience.CurrentLevelIndex, experience.RecountedLevelIndex));
        experience.LevelUp(game.Player, 3, Arguments.None);
        experience.LevelUp(game.Player, 2, Arguments.None);
        // The rewards are given before LevelChanged is raised, and the bus event comes before both
        // entries of that handler. Going down from 3 to 2 raises the events but awards nothing,
        // hence the empty notes.
        Assert.Equal(["50 too much", "it 3", "0>3 a b c", "it 2", "3>2 "], events);

        // The level table has shrunk since the save.
        experience = Build(Experience, """{"experience": 5000}""").Get<ExperienceResource>("it");
        // Experience of 5000 lies beyond the last threshold of 1000 and gives index -1. Levelling
        // to 1 must still work from there and award the first level.
        Assert.Equal(-1, experience.CurrentLevelIndex);
        experience.LevelUp(game.Player, 1, Arguments.None);
        Assert.Equal("a", game.Player.TakeNotes());

        // A reward that throws costs neither the later ones nor the events.
        experience = Build(Experience.Replace("\"a\"", "\"\""), "{}").Get<ExperienceResource>("it");
        experience.LevelUp(game.Player, 3, Arguments.None);
        Assert.Equal(("b c", "it 3"), (game.Player.TakeNotes(), events[^1]));
        GameEventBus.Dispose();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ChangeBumpsVersionAndMarksDirtyIfConfigured(bool marksDirty)
    {
        var description = $$"""{"type": "static_resource", "is_change": {{(marksDirty ? "true" : "false")}} }""";
        var resource = Build(description, "{}")["it"];
        CryptoManager.Dirty = false;
        var changes = CryptoManager.LastChangeTs;
        resource.SetAmount(1);
        // The version counter rises with either setting; is_change decides only whether the data
        // is marked dirty.
        Assert.Equal((marksDirty, changes + 1), (CryptoManager.Dirty, CryptoManager.LastChangeTs));
        // NaN is refused: the amount stays 1, the counter does not move, and one report is made.
        resource.SetAmount(double.NaN);
        Assert.Equal((1, changes + 1), (resource.GetAmount(), CryptoManager.LastChangeTs));
        Assert.Single(game.TakeReports());
    }

    [Fact]
    public void SavePreservesUnknownResources()
    {
        const string saved = """{"old":{"amount":3},"own":{"amount":2},"it":{"amount":7}}""";
        var descriptions = Description.CreateTypedDescriptions<IResourceDescription>(
            JsonReader.ReadNode("""{"it": {"type": "static_resource"}}""")
        );
        var resources = new ResourceCollection(descriptions, JsonReader.ReadNode(saved));
        // The item added in code wins over the saved "own" node, so 5 is written and not 2. The
        // "old" node has no description and is written back last, unchanged.
        resources.AddItem("own", new StaticResource("own", new("own", []), JsonReader.ReadNode("""{"amount": 5}""")));
        Assert.Equal("""{"it":{"amount":7},"own":{"amount":5},"old":{"amount":3}}""", resources.ToSavedText());
    }
}
