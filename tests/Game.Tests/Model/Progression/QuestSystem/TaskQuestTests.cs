using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Progression.QuestSystem;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.QuestSystem;

public sealed class TaskQuestTests
{
    readonly GameEventBus bus = new();

    [Fact]
    public void TasksCountMatchingEventsUpToTheirTarget()
    {
        TaskBase[] tasks =
        [
            new CraftTask("craft", bus, "", 9),
            new CustomTask("custom", bus, null, 10),
            new DealDamageTask("damage", bus, "bow", null, "fell", 99),
            new GatherTask("gather", bus, "wood", null, 9),
            new KillTask("kill", bus, null, "beast", null, 9),
            new ReachLevelTask("level", bus, "experience", 9, () => 2),
            new UseItemTask("use", bus, "berries", 9),
        ];
        new TaskQuest("all", tasks, sequential: false, null).Activate();

        bus.Publish(new CraftEvent("axe"));
        bus.Publish(new CustomEvent("any", 25));
        bus.Publish(new DealDamageEvent("wolf", "bow", 18, "fell"));
        bus.Publish(new DealDamageEvent("wolf", "bow", 18, "home"));
        bus.Publish(new GatherEvent("wood", "home", 3));
        foreach (var killer in Enum.GetValues<KillerType>())
            bus.Publish(new KillEvent("wolf", new HashSet<string> { "beast" }, "fell", "", killer, "", ""));
        bus.Publish(new LevelChangedEvent("experience", 4));
        bus.Publish(new UseItemEvent("berries"));

        Assert.Equal([0, 10, 18, 3, 1, 4, 1], tasks.Select(task => task.Counter));
    }

    [Theory]
    [InlineData(new[] { 2, 2 }, 4, 0)]
    [InlineData(new[] { 2, 3 }, 5, 1)]
    [InlineData(new[] { 9, 1 }, 5, 1)]
    public void FetchTaskAddsUpDeliveriesAndCompletesOnce(int[] deliveries, int counter, int expectedCompletions)
    {
        var (task, completions) = (new FetchItemTask("fetch", "wood", 5), 0);
        task.OnCompleted += _ => completions++;

        Array.ForEach(deliveries, task.FetchItems);

        Assert.Equal((counter, expectedCompletions), (task.Counter, completions));
    }

    [Fact]
    public void SequenceSkipsRestoredTasksAndPaysOnce()
    {
        using var game = new TestGame();
        var (first, done, last) = (Craft("a"), Craft("b"), Craft("c"));
        done.RestoreProgress(1, true);
        var quest = new TaskQuest("q", [first, done, last], true, new TestReward(new() { ["text"] = "paid" }));
        quest.Activate();

        bus.Publish(new CraftEvent("c"));
        bus.Publish(new CraftEvent("a"));
        quest.Claim(game.Player);
        Assert.Equal(QuestState.Active, quest.State);
        bus.Publish(new CraftEvent("c"));
        quest.Claim(game.Player);
        quest.Claim(game.Player);

        Assert.Equal((QuestState.Claimed, "paid"), (quest.State, game.Player.TakeNotes()));
        quest.Reset();
        bus.Publish(new CraftEvent("a"));
        Assert.Equal((QuestState.Inactive, 0), (quest.State, first.Counter));
    }

    CraftTask Craft(string recipeId) => new(recipeId, bus, recipeId, 1);
}
