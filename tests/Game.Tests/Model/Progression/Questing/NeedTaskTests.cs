using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Tests.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.Questing;

public sealed class NeedTaskTests : WorldFixture
{
    [Theory]
    [InlineData("thirst")]
    [InlineData("hunger")]
    public void TaskEndsOnTheMapTooAndStartsAgain(string need)
    {
        Load();
        var (tasks, task) = (new QuestProgressSystem(Player, Locations), Player.Quests[$"quest_{need}"]);
        Enter("home").MarkInitialSpawnCompleted();
        AssertActive(84, false);
        AssertActive(85, true);
        AssertActive(80, true);
        Locations.SetAsCurrent(null);
        AssertActive(79, false);
        Enter("home");
        AssertActive(85, true);

        void AssertActive(double amount, bool expected)
        {
            Player.Character.Stats[need].SetAmount(amount);
            tasks.Count();
            Assert.Equal(expected, task.IsInProgress);
        }
    }
}
