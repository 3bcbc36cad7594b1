using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Stages;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Questing;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>The choice of the task that is guided.</summary>
public sealed class GuidedTaskTests : GuidanceFixture
{
    [Fact]
    public void ServiceGuidesTheEarliestQuestThatFitsTheScene()
    {
        Enter();
        var map = Guided("""{"type": "global_map_location", "location_id": "home"}""");
        var (first, second) = (Guided(PointAt(1)), Guided(PointAt(2, y: 3)));
        var service = new QuestAssistService(Play.Game, [map, second, first]);
        map.Activate();
        first.Activate();
        second.Activate();
        Assert.Same(map, service.GuidedQuest);

        service.SwitchToLocationContext(Play.GuidanceContext);
        Play.Run(0.1);
        Assert.Equal((1, 1), (View.TargetMarker.Transform.Position.X, View.GlowingPath.Points[^1].X));
        first.IncCounter(Player, 1);
        Play.Run(0.1);
        Assert.Equal(2, View.TargetMarker.Transform.Position.X);
        Assert.InRange(View.TargetMarker.Transform.Position.Y, 4, 4.5);

        second.IncCounter(Player, 1);
        Assert.False(View.TargetMarker.Object.Active || HasTrail);
    }

    [Fact]
    public void TaskThatHasNothingToShowGivesWayToTheNext()
    {
        Enter();
        var dressing =
            """{"type": "assist_sequence", "steps": [{"assists": [{"type": "equip_items", "items": []}]}]}""";
        Guide(Guided(dressing), Guided(PointAt(1)));
        Play.Run(0.1);
        Assert.Equal(1, MarkedPoint?.X);
    }

    [Fact]
    public void AcceptedContractComesBeforeTheWayOut()
    {
        Enter("Trees_01_1");
        Guide(WayHome);
        Play.Run(1);
        Assert.False(IsAtHare());

        Accept("contract_hares");
        Play.Run(1);
        Assert.Equal((true, "contract_hares"), (IsAtHare(), Service.GuidedQuest?.Id));

        Player.Quests["contract_hares"].IncCounter(Player, 3);
        Play.Run(1);
        Assert.False(IsAtHare());

        bool IsAtHare() =>
            Location.Characters.Any(npc =>
                npc.AvatarDescription.Id == "hare" && Vector3.Distance(npc.Position, MarkedPoint!.Value) < 0.5f
            );
    }

    [Fact]
    public void ContractWithoutQuestsDoesNotEndTheGuidance()
    {
        Enter("Trees_01_1", data: """{"contracts": {"contract_hares": {"quests": []}}}""");
        Accept("contract_hares");
        var errand = Guided(WayHome);

        Guide(errand);
        Play.Run(1);

        Assert.Equal(errand, Service.GuidedQuest);
    }

    [Fact]
    public void ContractFillsTheTimeInWhichAStationWorks()
    {
        Enter();
        Bag.Give("hatchet", 1);
        var bed = Location.AddFurniture(Player, "furniture_herb_bed", 15, 14);
        ((WorkbenchFurnitureBuilding)bed).Workbench.InputInventories.Give("barley", 1);
        var errand = Guided("""{"type": "errand", "make": "barley"}""");
        Guide(errand, Guided("""{"type": "errand", "location_id": "reaver_stockade"}"""));
        Play.Run(1);
        Assert.Equal((errand, Location.GetWorldPosition(bed)), (Service.GuidedQuest, MarkedPoint));

        Accept("contract_wood");
        Play.Run(1);
        Assert.Equal("contract_wood", Service.GuidedQuest?.Id);
    }

    /// <summary>Ropes need fibre, which grows here.</summary>
    [Theory]
    [InlineData(false, """{"type": "errand", "items": {"rope": 1}}""", false)]
    [InlineData(true, """{"type": "errand", "items": {"rope": 1}}""", true)]
    [InlineData(true, """{"type": "errand", "location_id": "reaver_stockade"}""", false)]
    public void WhileAStationAtHomeWorksTheNextTaskUsesTheTimeInThisPlace(bool isGrowing, string task, bool isGuided)
    {
        Enter("Trees_01_1");
        LearnEverySkill();
        AddStation("herb_bed", Home).InputInventories.Give("barley", isGrowing ? 1 : 0);
        Bag.ClearCells();
        ClearContainers();
        var barley = Guided("""{"type": "errand", "make": "barley"}""");
        var next = Guided(task);

        Guide(barley, next);
        Play.Run(1);

        Assert.Equal(isGuided ? next : barley, Service.GuidedQuest);
    }

    /// <summary>
    /// The trestles take cloth once they stand at home, and so does the charge for a raid, which can be crafted anywhere.
    /// </summary>
    [Theory]
    [InlineData(false, "First: 4 Cloth, for Trestles")]
    [InlineData(true, "First: 4 Cloth")]
    public void ClothInTheSledgeIsTakenForTheFirstTaskAndNoOtherTaskFollowsThere(bool isPlaced, string expected)
    {
        Enter("lost_sledge");
        LearnEverySkill();
        if (isPlaced)
            Home.AddFurniture(Player, "furniture_trestles", 15, 14);
        Bag.ClearCells();
        Bag.Give("furniture_trestles", isPlaced ? 0 : 1);
        foreach (var item in (string[])["iron_axe", "fibre", "powder"])
            Bag.Give(item, 6);
        var load = Location.LootObjects["sledge_load"].Single();
        Guide(Player.Quests["long_table"], Player.Quests["deep_seed"]);
        Play.Run(1);
        Assert.Equal(("long_table", load.Position), (Service.GuidedQuest?.Id, MarkedPoint));

        load.UnlockModel.SetState(true);
        Play.Run(1);
        Assert.Equal((load.Position, expected), (MarkedPoint, Reason));

        foreach (var loot in Location.LootObjects)
            loot.Inventories.ClearCells();
        Play.Run(1.5);
        Assert.Equal(("long_table", null), (Service.GuidedQuest?.Id, MarkedWidget));
        Assert.True(HasTrail);
    }

    /// <summary>Wolf Fell has wood, stones and the den of a pup; a hatchet takes wood, and a cloth only the fibre in the bag.</summary>
    [Theory]
    [InlineData("home", "cloth", false)]
    [InlineData("home", "hatchet", false)]
    [InlineData("home", "pup_hound", true)]
    [InlineData("hatchet", "pup_hound", false)]
    [InlineData("cloth", "pup_hound", true)]
    public void LaterTaskIsGuidedOnlyInThePlaceOfItsGoalWhileTheFirstNeedsNothingThere(
        string first,
        string second,
        bool isSecondGuided
    )
    {
        Enter("wolf_fell");
        LearnEverySkill();
        Bag.ClearCells();
        Bag.Give("fibre", 6);
        Quest[] tasks = [Errand(first), Errand(second)];
        Guide(tasks);
        Play.Run(1);
        Assert.Same(tasks[isSecondGuided ? 1 : 0], Service.GuidedQuest);

        static Quest Errand(string goal) => Guided(goal == "home" ? WayHome : Fetch(goal, 1));
    }

    /// <summary>The task of surviving the herd starts together with these and has no target at home.</summary>
    [Fact]
    public void DefencesAreGuidedWhileTheHerdIsOnItsWay()
    {
        Enter();
        Play.StartQuests("quest_13_walls");
        foreach (var id in (string[])["quest_13_walls", "quest_13_stakes", "quest_13_wire"])
        {
            Play.Run(1);
            Assert.Equal(id, Service.GuidedQuest?.Id);
            Player.Quests[id].IncCounter(Player, Player.Quests[id].CurrentTask.CompleteAmount);
        }
    }

    [Theory]
    [InlineData(60, "quest_13_stakes", "ui_hud_build_button", false)]
    [InlineData(25, "stampede_clock", null, true)]
    [InlineData(0, "stampede_clock", null, true)]
    public void NoTaskKeepsThePlayerOutOfTheHutWhenTheHerdIsClose(
        int secondsLeft,
        string guided,
        string? widget,
        bool leadsIntoTheHut
    )
    {
        Enter();
        Bag.Give("furniture_stakes", 1);
        Play.StartQuests("quest_13_stakes");
        Play.Teleport(new Vector3(8, 0, -8));
        Player.GlobalMapMovement.Events["horde"].SetTs(secondsLeft);
        Play.RunUntil(() => Location.CheckTrigger("stampede") == (secondsLeft == 0), 4);
        Play.Run(1);
        Assert.Equal((guided, widget), (Service.GuidedQuest?.Id, MarkedWidget));
        Assert.Equal(leadsIntoTheHut ? Location.Description.Hut : null, MarkedPoint);

        Play.Teleport(Location.Description.Hut);
        Play.Run(1);
        Assert.Equal((widget, null), (MarkedWidget, MarkedPoint));
    }

    [Theory]
    [InlineData(null, 0)]
    [InlineData("quest_13_stakes", 0)]
    [InlineData("quest_thirst", 90)]
    public void OnlyWhatPreparesForTheHerdIsGuidedWhileItIsOnItsWay(string? preparation, double thirst)
    {
        Enter();
        var herd = Player.GlobalMapMovement.Events["horde"];
        Play.StartQuests("quest_10_landing");
        if (preparation == "quest_13_stakes")
            Player.Quests[preparation].Activate();
        Play.Run(1);
        Assert.Equal(("quest_10_landing", true), (Service.GuidedQuest?.Id, HasTrail));

        Hero.Stats["thirst"].SetAmount(thirst);
        herd.SetTs(100);
        Play.Run(1.5);
        var isShown = HasTrail || MarkedWidget is not null;
        Assert.Equal((preparation, preparation is not null), (Service.GuidedQuest?.Id, isShown));

        Hero.Stats["thirst"].SetAmount(0);
        herd.End();
        Play.Run(1.5);
        Assert.Equal("quest_10_landing", Service.GuidedQuest?.Id);
    }

    /// <summary>Neither berries nor animals are left at home, and nothing leads out.</summary>
    [Theory]
    [InlineData("thirst", "hide 2,sinew 1", "quest_thirst", "First: 2 Raw Hides, for Waterskin")]
    [InlineData("thirst", "", "quest_13_stakes", null)]
    [InlineData("hunger", "mushrooms 1", "quest_hunger", "First: 2 Wood, for Roasted Mushrooms")]
    [InlineData("hunger", "", "quest_13_stakes", null)]
    public void NeedHasATrailBeforeAnAttackOrLeavesItToTheNextTask(
        string need,
        string stored,
        string guided,
        string? reason
    )
    {
        Enter();
        Play.RemoveCharacters();
        foreach (var kind in (string[])["berry_bush", "mushroom_patch"])
        foreach (var resource in Location.ResourceObjects[kind].ToList())
            Location.ResourceObjects.RemoveItem(resource);
        var crate = Location.LootObjects.Single().Inventories;
        crate.ClearCells();
        Give(crate, stored);
        Bag.ClearCells();
        Bag.Give("furniture_stakes", 1);
        Play.StartQuests("quest_13_stakes");
        Player.GlobalMapMovement.Events["horde"].SetTs(100);
        Play.Run(1);

        Hero.Stats[need].SetAmount(90);
        Play.Run(1.5);

        Assert.True(Player.Quests[$"quest_{need}"].IsInProgress);
        Assert.Equal((guided, reason), (Service.GuidedQuest?.Id, Reason));
        Assert.True(HasTrail || MarkedWidget is not null);
    }

    /// <summary>Nothing to drink is found in the Stockade, and wood for the table grows around it.</summary>
    [Theory]
    [InlineData("reaver_stockade", 84, "deep_seed")]
    [InlineData("reaver_stockade", 85, "quest_thirst")]
    [InlineData("Trees_01_1", 0, "long_table")]
    [InlineData("home", 84, "long_table")]
    [InlineData("home", 85, "quest_thirst")]
    public void TaskForWhichThePlayerCameToThisPlaceIsGuidedUnlessThirstIsUrgent(
        string place,
        double thirst,
        string expected
    )
    {
        Enter(place);
        Bag.ClearCells();
        Give(Bag, "iron_axe 1,c4_explosive 1");
        Play.StartQuests("long_table", "deep_seed");
        Hero.Stats["thirst"].SetAmount(thirst);
        Play.Run(1.5);
        Assert.Equal(expected, Service.GuidedQuest?.Id);
    }

    [Fact]
    public void NeedIsATaskOnlyAfterTheFightAndTheFirstOneKeepsTheTrail()
    {
        Enter();
        Play.StartQuests();
        var wolf = FightStages.Spawn(Battle, "wolf", Hero.Position + new Vector3(12, 0, 0));
        wolf.SetBehaviour(Hero.Behaviour.Description);
        wolf.States.Activate(StateIds.Fighting);
        Hero.Stats["hunger"].SetAmount(90);
        Play.Run(1);
        Assert.False(Player.Quests["quest_hunger"].IsInProgress);

        wolf.Stats["health"].SetAmount(0);
        Play.Run(1);
        Hero.Stats["thirst"].SetAmount(90);
        Play.Run(1);
        Assert.True(Player.Quests["quest_thirst"].IsInProgress);
        Assert.Equal("quest_hunger", Service.GuidedQuest?.Id);
    }
}
