using System.Text.RegularExpressions;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Assets;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.Questing;

public sealed class QuestTests : IDisposable
{
    readonly TestGame game = new(
        """
        {"quests": {
            "hunt": {"task": {"autocomplete": true, "complete_amount": 5, "complete_reward": {"type": "note", "text": "paid"} } },
            "tally": {"task": {"complete_amount": 1} }
        } }
        """
    );

    public void Dispose() => game.Dispose();

    [Fact]
    public void CountsOnlyWhileActivatedAndPaysOnce()
    {
        var hunt = Load("{}")["hunt"];
        hunt.OnCompleted += _ => game.Player.Note("completed");
        hunt.OnCounterChanged += _ => game.Player.Note($"count {hunt.Counter}");

        Award("quest_counter_inc");
        Award("quest");
        Award("quest_counter_inc", new Arguments { ["inc_amount"] = 3L });
        Award("quest");
        Award("quest_counter_inc_from_damage", new Arguments { ["inc_amount"] = 1L, ["result_damage"] = 4L });
        Award("quest_counter_inc");

        Assert.Equal("count 3 paid completed count 7", game.Player.TakeNotes());
        Assert.False(hunt.CheckActivate());
        Award("reset_quest");
        Assert.True(hunt.CheckActivate());
    }

    [Fact]
    public void QuestWithoutAutoCompleteNeverCompletes()
    {
        var tally = Load("""{"tally": {"activated": true}}""")["tally"];
        tally.IncCounter(game.Player, 2);
        Assert.False(tally.Completed);
    }

    [Theory]
    [InlineData("{}", "{}")]
    [InlineData("""{"hunt":{"task":"t1"}}""", """{"hunt":{"activated":true}}""")]
    [InlineData("""{"hunt":{"counter":2}}""", "{}")]
    [InlineData(
        """{"gone":{"counter":1},"hunt":{"activated":true,"counter":5,"completed":true}}""",
        """{"hunt":{"activated":true,"counter":5,"completed":true},"gone":{"counter":1}}"""
    )]
    public void SavesActivatedAndUnknownQuests(string loaded, string saved) =>
        Assert.Equal(saved, Load(loaded).ToSavedText());

    [Fact]
    public void LoadedQuestAtItsAmountIsCompletedWithoutEvents()
    {
        var hunt = Load("""{"hunt": {"activated": true, "counter": 5}}""")["hunt"];
        hunt.OnCompleted += _ => game.Player.Note("completed");

        hunt.TryFixCompleted(game.Player);
        hunt.TryFixCompleted(game.Player);

        Assert.True(hunt.Completed);
        Assert.Equal("paid", game.Player.TakeNotes());
        Assert.Equal(["Quest 'hunt' was fixed."], game.TakeReports());
    }

    [Theory]
    [InlineData("quest_in_progress", "met paid unmet")]
    [InlineData("quest_completed", "paid met unmet")]
    public void ObserverFollowsActivationCompletionAndReset(string type, string expected)
    {
        Load("{}");
        var observer = Rule<IRequirement>(type).Observe(game.Player);
        observer.Completed += _ => game.Player.Note("met");
        observer.Incompleted += _ => game.Player.Note("unmet");
        observer.Attach();

        Award("quest");
        Award("quest_counter_inc", new Arguments { ["inc_amount"] = 5L });
        Award("reset_quest");

        Assert.Equal(expected, game.Player.TakeNotes());
    }

    static T Rule<T>(string type)
        where T : class => Description.BuildTypedDescription<T>(new DataNode { ["type"] = type, ["quest"] = "hunt" });

    Quests Load(string saved) =>
        game.Player.Add("quests", new Quests(game.References.Quests, JsonReader.ReadNode(saved)));

    void Award(string type, IArguments? arguments = null) =>
        Rule<IReward>(type).Award(game.Player, arguments ?? Arguments.None);

    [Fact]
    public void ErrandGuidesUseOnlyPlaceholdersThatTheGuidanceFills()
    {
        string[] known = ["confirm", "floor", "grade", "item", "location", "material", "place", "site", "target"];
        var guides = File.ReadAllText(Path.Combine(Content.Folder, "references", "errand_guides.json"));
        Assert.Equal(
            known,
            Regex.Matches(guides, @"\{(\w+)\}").Select(static match => match.Groups[1].Value).Distinct().Order()
        );
    }
}
