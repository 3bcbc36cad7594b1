using Emberhold.Art.Construction;
using Emberhold.Art.Tests.Play;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>Progress of the shipped tasks when the player gets the goods in another way.</summary>
public sealed class TaskConditionTests : IDisposable
{
    readonly PlayFixture play = new();

    Player Player => play.Game.Player!;

    IInventories Bag => play.Battle.Character.Inventories;

    public void Dispose() => play.Dispose();

    [Theory]
    [InlineData("quest_09", "cooked_meat", "furniture_stove", "stove_cooked_meat")]
    [InlineData("quest_11_iron", "iron", "furniture_bloomery", "bloomery_iron")]
    public void OnlyGoodsFromTheStationCount(string id, string item, string station, string recipe)
    {
        play.StartQuests(id);
        var quest = Player.Quests[id];
        Bag.Give(item, 5);
        // Paying the Tinker with looted iron does not count.
        Player.Resources["tinker_paid"].SetAmount(1);
        play.Run(0.5);
        Assert.Equal(0, quest.Counter);

        Make(station, recipe, quest.CurrentTask.CompleteAmount);
        play.Run(0.5);
        Assert.True(quest.Completed);
    }

    [Theory]
    [InlineData("quest_tutorial_step_01_wood", "wood", "deadwood", 1)]
    [InlineData("quest_tutorial_step_01", "stone", "pebbles", 1)]
    [InlineData("quest_tutorial_step_05", "wood", "spruce", 4)]
    [InlineData("quest_11_ore", "bog_ore", "bog_ore", 3)]
    [InlineData("quest_13_planks", "plank", "sawhorse_plank", 2)]
    public void NewGoodsCountAfterOthersWereUsed(string id, string item, string source, int gain)
    {
        play.StartQuests(id);
        var quest = Player.Quests[id];
        Bag.Give(item, 1);
        play.Run(0.5);
        Bag.RemoveStackAmount(item, 1);
        if (play.Game.References.ResourceObjects.TryGetValue(source, out var plant))
            plant.CharacterGatheringReward.Award(play.Battle.Character, play.Battle.BattleContext.CreateArguments());
        else
            Make("furniture_sawhorse", source, 1);
        play.Run(0.5);
        Assert.Equal(1 + gain, quest.Counter);
    }

    [Fact]
    public void CrateTaskAsksForTheCapAndTheSatchel()
    {
        play.StartTutorialAt("03");
        var (quest, crate) = (
            Player.Quests["quest_tutorial_step_03"],
            play.Battle.Location.LootObjects["hut_crate"].Single().Inventories
        );
        foreach (var (item, count) in ((string, int)[])[("cloth_cap", 1), ("satchel", 2)])
        {
            Assert.False(quest.Completed);
            Take(item);
            play.Run(0.3);
            Assert.Equal(count, quest.Counter);
        }
        Assert.True(quest.Completed);

        void Take(string item)
        {
            crate.Cells.Single(cell => cell.Stack?.Id == item).Clear();
            Bag.Give(item, 1);
        }
    }

    [Theory]
    [InlineData(0, "spear")]
    [InlineData(1, "salve")]
    public void ParcelHoldsNoSecondSpearAndHasToBeTaken(int spears, string sent)
    {
        Bag.Give("spear", spears);
        play.StartTutorialAt("07_parcel");
        Bag.Give("spear", 1);
        play.Run(0.5);
        var quest = Player.Quests["quest_tutorial_step_07_parcel"];
        Assert.False(quest.Completed);
        Assert.True(Player.ShopInbox.TryTakeItem(Player.ShopInbox.FindFirstAvailable(sent), out _));
        play.Run(0.5);
        Assert.True(quest.Completed);
    }

    [Theory]
    [InlineData("08_trip", "birch_hollow_entered")]
    [InlineData("08", "tally_wolf")]
    public void TripAndHuntOfEarlierDaysCount(string step, string done)
    {
        Player.References.Rewards[done].Award(Player);
        play.StartTutorialAt(step);
        play.Run(0.5);
        Assert.True(Player.Quests[$"quest_tutorial_step_{step}"].Completed);
    }

    /// <summary>Simulates an update that inserts a step before the current one.</summary>
    [Theory]
    [InlineData("06")]
    [InlineData("08")]
    public void TutorialStepThatTheSaveLacksIsSkipped(string reached)
    {
        play.StartTutorialAt(reached);
        var missing = Player.Quests["quest_tutorial_step_06_bed"];
        missing.Reset();
        play.Run(0.5);
        Assert.False(missing.Activated);
        Assert.True(Player.Quests[$"quest_tutorial_step_{reached}"].IsInProgress);
    }

    void Make(string station, string recipe, int times)
    {
        var building = (WorkbenchFurnitureBuilding)play.Battle.Location.AddFurniture(Player, station, 14, 16);
        for (var i = 0; i < times; i++)
            play.Game.References.WorkbenchRecipes[recipe].Make(Player, building.Workbench);
    }
}
