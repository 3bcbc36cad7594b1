using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.Supplies;
using Emberhold.Game.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.Supplies;

/// <summary>What the shipped tasks lead to next.</summary>
public sealed class SupplyPlanTests : IDisposable
{
    readonly TestGame game = new(GameContent.With("{}"));
    readonly PlayersManager players = new();
    readonly LocationsManager locations = new();

    public SupplyPlanTests() => Load("{}");

    Player Player => players.Self!;

    public void Dispose() => game.Dispose();

    /// <param name="carried">Items in the bag.</param>
    /// <param name="station">A station at home, with what lies ready in it.</param>
    /// <param name="woodInCrate">Wood in the crate by the hut.</param>
    [Theory]
    [InlineData("quest_13_planks", "home", "hatchet 1", "sawhorse", "Gather wood, home")]
    [InlineData("quest_13_planks", "home", "wood 13", "sawhorse", "Work plank with wood, home")]
    [InlineData("quest_13_planks", "Trees_01_1", "wood 13", "sawhorse", "Work plank with wood, home")]
    [InlineData("quest_13_planks", "home", "wood 13", "sawhorse plank 4", "Work plank with wood, home")]
    [InlineData("quest_13_planks", "home", "hatchet 1,spear 30", "basket", "Store wood, home")]
    [InlineData("quest_13_planks", "home", "plank 6", "sawhorse plank 20", "Take plank, home")]
    [InlineData("quest_13_planks", "home", "", "sawhorse", "Take wood, home", 13)]
    [InlineData("quest_13_planks", "home", "plank 26", "sawhorse", "")]
    [InlineData("contract_wood", "home", "", "basket", "Take wood, home", 12)]
    [InlineData("contract_wood", "home", "spear 30", "basket", "Store wood, home", 12)]
    [InlineData("quest_10_trade", "ferry_landing", "hatchet 1", "", "Gather wood, ferry_landing")]
    [InlineData("quest_11", "home", "iron 1", "bloomery iron 2", "Take iron, home")]
    [InlineData("quest_11", "home", "iron 3", "bloomery", "")]
    [InlineData("quest_11_ore", "home", "pickaxe 1", "", "Gather bog_ore, black_mire_1")]
    [InlineData("quest_11_ore", "home", "wood 2,stone 4,rope 1", "", "Craft pickaxe, ")]
    [InlineData("quest_14_winch", "home", "plank 6,rope 2,iron 2", "", "Gather fibre, home")]
    [InlineData("quest_14_winch", "home", "plank 6,rope 2,iron 2,fibre 5", "", "Craft rope, ")]
    [InlineData("quest_19", "home", "barley 1", "herb_bed", "Work barley with barley, home")]
    [InlineData("quest_19", "home", "", "herb_bed barley 3", "Take barley, home")]
    [InlineData("quest_13_stakes", "home", "wood 5,fibre 5,spear 30", "basket", "Store furniture_stakes, home")]
    [InlineData("quest_09_stove", "Trees_01_1", "furniture_stove 1", "", "Place furniture_stove, home")]
    [InlineData("quest_13_walls", "home", "hatchet 1", "sawhorse", "Gather wood, home")]
    [InlineData("quest_13_walls", "home", "hatchet 1,plank 26,wood 2", "sawhorse", "Gather wood, home")]
    [InlineData("quest_13_walls", "home", "plank 26,wood 28", "sawhorse", "Upgrade , home")]
    [InlineData("quest_13_walls", "home", "plank 26,spear 30", "basket", "Upgrade , home")]
    [InlineData("quest_13_walls", "home", "flint 2,wood 1", "sawhorse", "Gather fibre, home")]
    [InlineData("contract_wood", "Trees_01_1", "flint 1,fibre 3,wood 7", "", "Craft hatchet, ")]
    [InlineData("contract_stone", "black_mire", "wood 2,rope 1,stone 6", "", "Craft pickaxe, ")]
    public void TaskLeadsToTheNextMissingThing(
        string quest,
        string place,
        string carried,
        string station,
        string expected,
        int woodInCrate = 0
    )
    {
        var home = Enter("home");
        var crate = home.LootObjects.Single().Inventories;
        crate.ClearCells();
        crate.Give("wood", woodInCrate);
        foreach (var skill in Player.Researches.ResearchDictionary.Values)
            skill.Buy(Player);
        if (station.Split(' ') is [not "" and var name, .. var ready])
        {
            var furniture = game.References.BuilderFurnitures[$"furniture_{name}"];
            var building = home.Builder.BuildFurniture(
                Player,
                home,
                2,
                2,
                0,
                furniture,
                sendEvent: false,
                isFree: true
            );
            if (ready is [var id, var amount])
                ((WorkbenchFurnitureBuilding)building).Workbench.OutputInventories.Give(id, int.Parse(amount));
        }
        Enter(place);
        foreach (var item in carried.Split(',', StringSplitOptions.RemoveEmptyEntries))
            Player.Character.Inventories.Give(item.Split(' ')[0], int.Parse(item.Split(' ')[1]));

        var errand = (ErrandAssistDescription)Player.Quests[quest].CurrentTask.QuestAssistDescription!;
        var step = errand.FindNext(new SupplyPlan(Player, locations), Player, Player.Quests[quest]);

        var material = step is null or { MaterialId: "" } ? "" : $" with {step.MaterialId}";
        Assert.Equal(expected, step is null ? "" : $"{step.Action} {step.ItemId}{material}, {step.LocationId}");
    }

    [Fact]
    public void RecipeOfATaskIsSelectedOnlyUntilItsProductIsCarried()
    {
        Enter("home");
        var errand = (ErrandAssistDescription)Player.Quests["quest_09_stove"].CurrentTask.QuestAssistDescription!;
        Assert.NotNull(errand.FindRecipe(new SupplyPlan(Player, locations)));
        Player.Character.Inventories.Give("furniture_stove", 1);
        Assert.Null(errand.FindRecipe(new SupplyPlan(Player, locations)));
    }

    /// <summary>A save can hold more than a goal that has become smaller.</summary>
    [Fact]
    public void GoodsHandedInBeyondTheGoalAreNotMissing()
    {
        Load("""{"ferry_winch": {"collections": {"plank": 9, "rope": 3, "iron": 2} } }""");
        var errand = (ErrandAssistDescription)Player.Quests["quest_14_winch"].CurrentTask.QuestAssistDescription!;
        Assert.Null(errand.FindNext(new SupplyPlan(Player, locations), Player, null));
    }

    [Fact]
    public void WhatLiesWhereTheTaskIsDoneIsTakenThere()
    {
        Enter("home").LootObjects.Single().Inventories.Give("resin", 5);
        Enter("seed_vault");
        Player.Character.Inventories.Give("gear", 9);
        var guidance = (AssistSequenceDescription)Player.Quests["quest_18_stores"].CurrentTask.QuestAssistDescription!;
        var errand = (ErrandAssistDescription)guidance.Steps[^1].Assists.Single();
        Assert.Null(errand.FindNext(new SupplyPlan(Player, locations), Player, null));

        var stores = Enter("seed_vault", 1);
        var toolbox = stores.LootObjects.Single(static loot => loot.Id == "vault_toolbox");
        Assert.Equal("vault_stores", errand.FindNext(new SupplyPlan(Player, locations), Player, null)?.LocationId);

        toolbox.UnlockModel.SetState(true);
        toolbox.Inventories.ClearCells();
        Assert.Equal("home", errand.FindNext(new SupplyPlan(Player, locations), Player, null)?.LocationId);
    }

    [Theory]
    [InlineData(0, false, "vault_stores")]
    [InlineData(2, false, "vault_stores")]
    [InlineData(2, true, "home")]
    public void ChestOnAnotherFloorComesBeforeOneAtHome(int floor, bool isTaken, string expected)
    {
        Enter("home").LootObjects.Single().Inventories.Give("fuse", 3);
        var delivery = Enter("seed_vault", 1).LootObjects.Single(static loot => loot.Id == "vault_delivery");
        if (isTaken)
        {
            delivery.UnlockModel.SetState(true);
            delivery.Inventories.ClearCells();
        }
        Enter("seed_vault", floor);
        var guidance = (AssistSequenceDescription)Player.Quests["quest_18"].CurrentTask.QuestAssistDescription!;
        var errand = (ErrandAssistDescription)guidance.Steps[^1].Assists.Single();
        Assert.Equal(expected, errand.FindNext(new SupplyPlan(Player, locations), Player, null)?.LocationId);
    }

    /// <summary>A wild place fills up again after a visit home, so the way there and back must not turn round on the map.</summary>
    [Fact]
    public void EmptyPlaceIsLeftForHomeAndTriedAgainAfterwards()
    {
        foreach (var place in (string[])["Trees_01_1", "home"])
        foreach (var animal in Enter(place).Characters.ToList())
            locations.Current!.Characters.RemoveItem(animal);
        AssertHidesAreSoughtAt("Trees_01_1");
        Enter("Trees_01_1");
        AssertHidesAreSoughtAt("home");

        void AssertHidesAreSoughtAt(string expected)
        {
            Assert.Equal(expected, FindHide());
            locations.SetAsCurrent(null);
            Assert.Equal(expected, FindHide());
        }

        string? FindHide() => new SupplyPlan(Player, locations).FindNext([new("hide", 1)])?.LocationId;
    }

    [Theory]
    [InlineData("", "", "iron_axe")]
    [InlineData("iron_axe", "", "c4_explosive")]
    [InlineData("iron_axe,c4_explosive", "", "punched_card")]
    [InlineData("iron_axe,c4_explosive", "", "punched_card", 40)]
    [InlineData("", "broken gate", "punched_card")]
    [InlineData("iron_axe", "broken gate,empty safe", "c4_explosive")]
    [InlineData("", "broken gate,empty safe,lost bag", "punched_card")]
    public void CardOfARaidTakesAnAxeAndAChargeUnlessItIsWithinReach(
        string carried,
        string camp,
        string expected,
        int spears = 0
    )
    {
        var home = Enter("home");
        var stockade = Enter("reaver_stockade");
        if (camp.Contains("broken gate"))
            stockade
                .Builder.Walls.Single(static wall => wall is { X: 27, Y: 12 })
                .DamageBuilding(Player, stockade, 9999, awardSiegeReward: false);
        if (camp.Contains("empty safe"))
            stockade.Builder.Furnitures.OfType<SafeContainerFurnitureBuilding>().Single().Inventories.ClearCells();
        if (camp.Contains("lost bag"))
            stockade.Characters.CreateDeadAvatar("player", Vector3.Zero, Player)!.Inventories.Give("punched_card", 1);
        Enter("home");
        // What is at home shows as a step to take it, so that the test needs no materials.
        foreach (var tool in (string[])["iron_axe", "c4_explosive"])
            home.LootObjects.Single().Inventories.Give(tool, 1);
        foreach (var tool in carried.Split(',', StringSplitOptions.RemoveEmptyEntries))
            Player.Character.Inventories.Give(tool, 1);
        Player.Character.Inventories.Give("spear", spears);
        var errand = (ErrandAssistDescription)Player.Quests["quest_18_card"].CurrentTask.QuestAssistDescription!;
        var step = errand.FindNext(new SupplyPlan(Player, locations), Player, null)!;
        Assert.Equal(expected, step.ItemId);
        Assert.NotEqual(SupplyAction.Store, step.Action);
    }

    [Fact]
    public void NextUpgradeIsBesideTheSelectedPart()
    {
        var home = Enter("home");
        Player.Character.Inventories.Give("plank", 20);
        var errand = (ErrandAssistDescription)Player.Quests["quest_13_walls"].CurrentTask.QuestAssistDescription!;
        var selected = home.Builder.Foundaments.Last();
        selected.Grade(Player);

        var step = errand.FindNext(
            new SupplyPlan(Player, locations) { IsBuilding = true, Selected = selected },
            Player,
            null
        )!;

        var next = home.Builder.Foundaments.Single(floor => home.GetWorldPosition(floor) == step.Position);
        Assert.Equal(1, Math.Abs(next.X - selected.X) + Math.Abs(next.Y - selected.Y));
    }

    void Load(string collections)
    {
        var saved = $$"""{"init_empty_character": true, "global_map": {}, "collections": {{collections}} }""";
        players.Init(game.Context, JsonReader.ReadNode(saved), "");
        locations.Init(players.Self!, []);
        game.GlobalMap = locations.GlobalMap;
    }

    LocationModel Enter(string place, int level = 0)
    {
        var location = locations.GlobalMap.Description.Locations[place];
        Player.GlobalMapMovement.SetLocation(location, level, "");
        var model = locations.GetPlayerLocation();
        locations.SetAsCurrent(model);
        return model;
    }
}
