using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>Notices, and the line below a task that says why the trail leads elsewhere.</summary>
public sealed class GuidanceHintTests : GuidanceFixture
{
    [Theory]
    [InlineData(2, "To learn this recipe, gain a level: gather and hunt.")]
    [InlineData(3, null)]
    public void MissingLevelForTheRecipeIsSaid(int levelIndex, string? expected)
    {
        Enter(prepare: game =>
        {
            var player = game.Player!;
            player.Resource<ExperienceResource>("experience").LevelUp(player, levelIndex, Arguments.None);
            player.Resources["research_points"].SetAmount(0);
        });
        foreach (var item in (string[])["wood", "flint", "rope"])
            Bag.Give(item, 8);
        Guide(Player.Quests["quest_11_sawhorse"]);
        Play.Run(0.5);
        Assert.Equal(expected, GetNotices().FirstOrDefault());
    }

    /// <param name="task">One leads to a chest by its own record, the other because a material has no room.</param>
    [Theory]
    [InlineData("quest_tutorial_step_07_parcel")]
    [InlineData("quest_13_planks")]
    public void ReasonForTheTrailToAChestIsToldOnceAndStandsBelowTheTask(string task)
    {
        const string text = "Your bag is full. Leave something in a chest at home.";
        Enter();
        Player.ShopInbox.Add("spear", 1);
        Bag.Give("club", 40);
        Play.StartQuests(task);
        // Another refusal at the same time.
        Battle.BattleUiController.Notify("Too far away", NotifyHudType.Bad, isLimited: true);
        Play.RunUntil(() => GetNotices().Contains(text), 5);
        Play.RunUntil(() => GetNotices().Count == 0, 5);
        Assert.Equal(text, Hint());

        // As in the next place.
        Play.RestartGuidance();
        Play.Run(1);
        Assert.Equal((0, text), (GetNotices().Count, Hint()));

        Bag.ClearCells();
        Play.Run(1);
        Assert.NotEqual(text, Hint());

        // Other news comes first.
        foreach (var news in (string[])["a", "b", "c"])
            Battle.BattleUiController.Notify(news, NotifyHudType.Good, isLimited: false);
        Bag.Give("club", 40);
        Play.RunUntil(() => GetNotices().Contains(text), 12);

        string? Hint() => FindHint(task);
    }

    [Theory]
    [InlineData("quest_14_winch", "plank 6,iron 2", "First: 6 more Nettle Fibre, for Ropes")]
    [InlineData("quest_14_winch", "plank 6,rope 1,iron 2", "First: 1 more Nettle Fibre, for Ropes")]
    [InlineData("quest_14_winch", "plank 6,rope 1,iron 2,fibre 5", null)]
    [InlineData("quest_13_planks", "furniture_sawhorse 1", "First: Sawhorse, for Planks")]
    [InlineData("quest_12_kennel", "hatchet 1", null)]
    [InlineData("quest_14_winch", "rope 3,iron 2", "First: 6 Planks", "sawhorse plank 8")]
    [InlineData("quest_13_planks", "plank 6", "First: 20 more Planks", "sawhorse plank 20")]
    [InlineData("quest_11_bloomery", "stone 20,plank 20", "First: 2 Leather, for Bloomery", "tanning_frame leather 9")]
    public void LineBelowTheTaskSaysWhatTheTrailIsFor(
        string task,
        string carried,
        string? expected,
        string station = ""
    )
    {
        Enter();
        if (station.Split(' ') is [var name, var product, var amount])
            AddStation(name).OutputInventories.Give(product, int.Parse(amount));
        LearnEverySkill();
        Give(Bag, carried);
        Play.StartQuests(task);
        Play.Run(1);
        Assert.Equal(expected, FindHint(task));
        Assert.Empty(GetNotices());
    }

    /// <summary>The map names the fibre that grows there, so the trail to a rope in the chest needs a line of its own.</summary>
    [Theory]
    [InlineData(1, "First: 3 Ropes")]
    [InlineData(0, "First: 5 more Nettle Fibre, for Ropes")]
    public void LineBelowTheTaskSaysWhatTheTrailToAChestIsFor(int ropes, string expected)
    {
        Enter("Trees_01_1");
        LearnEverySkill();
        Bag.ClearCells();
        Give(Bag, "plank 6,iron 2,fibre 10");
        ClearContainers();
        var chest = Location.LootObjects["old_chest"].Single();
        if (ropes > 0)
            chest.Inventories.Give("rope", ropes);

        Guide(Player.Quests["quest_14_winch"]);
        Play.Run(1);

        Assert.Equal((ropes > 0, expected), (MarkedPoint == chest.Position, Reason));
    }

    [Theory]
    [InlineData("home")]
    [InlineData("Trees_01_1")]
    public void ThirstyPlayerIsLedThroughEveryStepToADrink(string place)
    {
        Enter(place);
        Bag.ClearCells();
        Play.StartQuests("long_table");
        Play.Run(1);
        Assert.Equal("long_table", Service.GuidedQuest?.Id);

        Hero.Stats["thirst"].SetAmount(85);
        Play.Run(1);
        AssertGuided("First: 3 Yarrow, for Yarrow Tea", widget: null);
        Bag.Give("herbs", 3);
        Bag.Give("berries", 1);
        Play.Run(1);
        AssertGuided("First: 2 Wood, for Yarrow Tea", widget: null);
        Bag.Give("wood", 2);
        Play.Run(1.5);
        AssertGuided("First: Campfire, for Yarrow Tea", widget: null);
        Assert.Equal(Location.FirePosition, MarkedPoint);
        Hero.States["warming"].Activate(Hero);
        Play.Run(1.5);
        AssertGuided("First: Yarrow Tea", "ui_hud_craft_button");
        Bag.Give("herbal_tea", 1);
        Play.Run(1.5);
        AssertGuided(null, "ui_hud_bag_button");

        Hero.Stats["thirst"].SetAmount(79);
        Play.Run(2);
        Assert.Equal("long_table", Service.GuidedQuest?.Id);

        void AssertGuided(string? reason, string? widget) =>
            Assert.Equal(
                ("quest_thirst", reason, widget, widget is null),
                (Service.GuidedQuest?.Id, Reason, MarkedWidget, HasTrail)
            );
    }

    List<string> GetNotices() =>
        [
            .. Battle
                .Object.GetComponentsInChildren<NotifyHudController>()
                .Where(static notice => notice.Root.Active)
                .Select(static notice => notice.Label.Text),
        ];

    /// <summary>Returns the line below a task that says why the trail leads elsewhere.</summary>
    string? FindHint(string task) =>
        Battle
            .Object.GetComponentsInChildren<QuestListItemController>()
            .Where(entry => entry.QuestViewController.Quest?.Id == task && entry.DetourHint.Object.Active)
            .Select(static entry => entry.DetourHint.Text)
            .SingleOrDefault();
}
