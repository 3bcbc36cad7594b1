using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.Supplies;
using Emberhold.Game.Tests.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.Supplies;

/// <summary>The next step of the shipped tasks.</summary>
public sealed class SupplyPlanTests : WorldFixture
{
    public SupplyPlanTests() => Load();

    [Theory]
    [InlineData("wood", "spruce snowy_spruce birch dead_tree deadwood")]
    [InlineData("bark", "birch deadwood")]
    [InlineData("stone", "boulder snowy_boulder pebbles")]
    [InlineData("flint", "boulder snowy_boulder pebbles")]
    [InlineData("bone", "")]
    public void SourcesOfAnItemAreWhatYieldsIt(string item, string resources) =>
        Assert.Equal(
            resources,
            string.Join(' ', Game.References.ItemSources[item].Gatherable.Select(static kind => kind.Id))
        );

    /// <param name="tasks">The task that is guided, and others that are open.</param>
    /// <param name="carried">Items in the bag. Spears fill it up.</param>
    /// <param name="station">A station at home, with what lies ready in it.</param>
    /// <param name="woodInCrate">Wood in the crate by the hut.</param>
    [Theory]
    [InlineData("quest_13_planks", "home", "hatchet 1", "sawhorse", "Gather wood, home")]
    [InlineData("quest_13_planks", "home", "wood 13", "sawhorse", "Work plank with wood, home")]
    [InlineData("quest_13_planks", "Trees_01_1", "wood 13", "sawhorse", "Work plank with wood, home")]
    [InlineData("quest_13_planks", "home", "wood 13", "sawhorse plank 4", "Work plank with wood, home")]
    [InlineData("quest_13_planks", "home", "hatchet 1,spear 30", "basket", "Store wood, home")]
    [InlineData(
        "quest_13_planks",
        "home",
        "hatchet 1,hide 1,stone 40,spear 30",
        "basket",
        "Store wood with stone, home"
    )]
    [InlineData("quest_13_planks", "home", "fibre 40,hide 1,spear 30", "sawhorse", "Store flint with hide, home")]
    [InlineData("quest_13_planks", "home", "plank 6", "sawhorse plank 20", "Take plank, home")]
    [InlineData("quest_13_planks", "home", "", "sawhorse", "Take wood, home", 13)]
    [InlineData("quest_13_planks", "home", "plank 26", "sawhorse", "")]
    [InlineData("contract_wood", "home", "", "basket", "Take wood, home", 12)]
    [InlineData("contract_wood", "home", "spear 30", "basket", "Store wood, home", 12)]
    [InlineData("quest_10_trade", "ferry_landing", "hatchet 1", "", "Gather wood, ferry_landing", 13)]
    [InlineData("quest_14_winch", "ferry_landing", "hatchet 1,rope 3,iron 2", "sawhorse", "Take wood, home", 13)]
    [InlineData("quest_11", "home", "iron 1", "bloomery iron 2", "Take iron, home")]
    [InlineData("quest_11", "home", "iron 3", "bloomery", "")]
    [InlineData("quest_11_ore", "home", "pickaxe 1", "", "Gather bog_ore, black_mire_1")]
    [InlineData("quest_11_ore", "home", "wood 2,stone 4,rope 1", "", "Craft pickaxe, ")]
    [InlineData("quest_14_winch", "home", "plank 6,rope 2,iron 2", "", "Gather fibre, home")]
    [InlineData("quest_14_winch", "home", "plank 6,rope 2,iron 2,fibre 5", "", "Craft rope, ")]
    [InlineData("quest_19", "home", "barley 1", "herb_bed", "Work barley with barley, home")]
    [InlineData("quest_19", "home", "", "herb_bed barley 3", "Take barley, home")]
    [InlineData("quest_19", "home", "barley 1,furniture_herb_bed 1", "", "Place furniture_herb_bed, home")]
    [InlineData("quest_13_stakes", "home", "wood 5,fibre 5,spear 30", "basket", "Store furniture_stakes, home")]
    [InlineData("quest_09_stove", "Trees_01_1", "furniture_stove 1", "", "Place furniture_stove, home")]
    [InlineData("quest_13_walls", "home", "hatchet 1", "sawhorse", "Gather wood, home")]
    [InlineData("quest_13_walls", "home", "hatchet 1,plank 26,wood 2", "sawhorse", "Gather wood, home")]
    [InlineData("quest_13_walls", "home", "plank 26,wood 28", "sawhorse", "Upgrade , home")]
    [InlineData("quest_13_walls", "home", "plank 26,spear 30", "basket", "Upgrade , home")]
    [InlineData("quest_13_walls", "home", "plank 26,spear 30", "", "Upgrade , home", 999)]
    [InlineData("quest_13_walls", "home", "furniture_chest_small 1,plank 26,spear 30", "", "Upgrade , home", 999)]
    [InlineData("quest_13_walls", "home", "flint 2,wood 1", "sawhorse", "Gather fibre, home")]
    [InlineData("contract_wood", "Trees_01_1", "flint 1,fibre 3,wood 7", "", "Craft hatchet, ")]
    [InlineData("contract_stone", "black_mire", "wood 2,rope 1,stone 6", "", "Craft pickaxe, ")]
    [InlineData("contract_stone", "black_mire", "pickaxe 1,spear 30", "", "Discard stone, black_mire_1", 999)]
    [InlineData("contract_wood", "black_mire", "spear 30", "", "Discard wood, home", 999)]
    [InlineData("quest_thirst", "home", "", "", "Gather herbs, home")]
    [InlineData("quest_thirst", "home", "herbs 3,berries 1", "", "Gather wood, home")]
    [InlineData("quest_thirst", "home", "hide 1,sinew 1,wood 2", "", "Gather herbs, home")]
    [InlineData("quest_thirst", "home", "waterskin 1,wood 2", "", "Fire full_waterskin, home")]
    [InlineData("quest_thirst", "home", "waterskin 1,wood 2,berries 1", "", "Fire full_waterskin, home")]
    [InlineData("quest_thirst", "home", "herbs 6,berries 2,wood 4,spear 30", "", "Store herbal_tea, home")]
    [InlineData("quest_thirst", "home", "", "stove broth 1", "Take broth, home")]
    [InlineData("quest_thirst", "Trees_01_1", "herbs 3,berries 1,wood 2", "", "Fire herbal_tea, Trees_01_1")]
    [InlineData("quest_thirst", "Trees_01_1", "waterskin 1", "", "Gather wood, Trees_01_1")]
    [InlineData("quest_thirst", "ferry_landing", "herbs 3", "", "Gather berries, ferry_landing")]
    [InlineData("quest_thirst", "ferry_landing", "herbs 3,berries 1", "", "Fire herbal_tea, ferry_landing")]
    [InlineData("quest_thirst", "ferry_landing", "", "", "Gather herbs, home")]
    [InlineData("quest_thirst", "black_mire", "", "", "Gather herbs, home")]
    [InlineData("quest_thirst", "seed_vault", "herbs 3,berries 1,wood 2", "", "Fire herbal_tea, home")]
    [InlineData("quest_thirst", "seed_vault", "full_waterskin 1", "", "Use full_waterskin, ")]
    [InlineData("quest_hunger", "home", "raw_meat 1,wood 2", "stove", "Fire cooked_meat, home")]
    [InlineData(
        "quest_hunger",
        "Trees_01_1",
        "raw_meat 1,wood 2",
        "stove cooked_meat 1",
        "Fire cooked_meat, Trees_01_1"
    )]
    [InlineData("quest_hunger", "Trees_01_1", "mushrooms 1,wood 2", "", "Fire roasted_mushrooms, Trees_01_1")]
    [InlineData("quest_hunger", "ferry_landing", "wood 2", "stove cooked_meat 1", "Take cooked_meat, home")]
    [InlineData("quest_hunger", "old_quarry", "wood 2", "stove cooked_meat 1", "Take dried_meat, old_quarry")]
    [InlineData("quest_12_feed", "home", "raw_meat 1,charcoal 1,wood 2", "", "Fire dried_meat, home")]
    [InlineData("quest_hunger long_table", "home", "cooked_meat 1,dried_meat 1", "", "Use dried_meat, ")]
    [InlineData("quest_hunger long_table", "home", "cooked_meat 1", "", "Use cooked_meat, ")]
    [InlineData("quest_hunger long_table", "home", "cooked_meat 7,dried_meat 1", "", "Use cooked_meat, ")]
    [InlineData("long_table", "home", "hatchet 1,barley 9,stone 2,spear 30", "", "Store wood with stone, home")]
    [InlineData("long_table", "home", "hatchet 1,barley 9,cloth 2,spear 30", "", "Store wood with barley, home")]
    [InlineData(
        "long_table contract_stone",
        "home",
        "hatchet 1,stone 9,bone 2,spear 30",
        "",
        "Store wood with bone, home"
    )]
    [InlineData("long_table deep_seed", "home", "hatchet 1,powder 3,bone 2,spear 30", "", "Store wood with bone, home")]
    [InlineData(
        "long_table deep_seed",
        "home",
        "hatchet 1,powder 9,bone 2,spear 30",
        "",
        "Store wood with powder, home"
    )]
    [InlineData("long_table", "home", "hatchet 1,powder 9,bone 2,spear 30", "", "Store wood with powder, home")]
    public void TaskLeadsToTheNextMissingThing(
        string tasks,
        string place,
        string carried,
        string station,
        string expected,
        int woodInCrate = 0
    )
    {
        var home = Enter("home");
        var crate = Empty(home, "hut_crate");
        crate.Give("wood", woodInCrate);
        LearnEverySkill();
        if (station.Split(' ') is [not "" and var name, .. var ready])
        {
            var building = AddFurniture($"furniture_{name}");
            if (ready is [var id, var amount])
                ((WorkbenchFurnitureBuilding)building).Workbench.OutputInventories.Give(id, int.Parse(amount));
        }
        Enter(place);
        Carry(carried);
        var quests = tasks.Split(' ');
        foreach (var other in quests[1..])
            Player.Quests[other].Activate();

        var step = FindNext(quests[0]);
        var material = step is null or { MaterialId: "" } ? "" : $" with {step.MaterialId}";
        Assert.Equal(expected, step is null ? "" : $"{step.Action} {step.ItemId}{material}, {step.LocationId}");
    }

    /// <summary>
    /// Nothing leads out of home while the herd is on its way. A waterskin is made of 2 hides and a sinew, tea of yarrow and berries.
    /// </summary>
    /// <param name="gone">Resources of which home has none left; it has no animals either.</param>
    [Theory]
    [InlineData("quest_thirst", "", "hide 2,sinew 1", "herbs berries wood Fire herbal_tea Use")]
    [InlineData("quest_thirst", "berry_bush", "hide 2,sinew 1", "hide sinew wood waterskin Fire full_waterskin Use")]
    [InlineData("quest_thirst", "berry_bush", "hide 1,sinew 1", "hide at Trees_01_1")]
    [InlineData("quest_thirst", "", "waterskin 1,wood 2,berries 1", "waterskin wood Fire full_waterskin Use")]
    [InlineData("quest_hunger", "", "", "mushrooms wood Fire roasted_mushrooms Use")]
    [InlineData("quest_hunger", "mushroom_patch", "", "raw_meat at Trees_01_1")]
    public void BeforeAnAttackEveryStepToADrinkOrMealCanBeDoneHere(
        string task,
        string gone,
        string stored,
        string expected
    )
    {
        var home = Enter("home");
        foreach (var resource in home.ResourceObjects[gone].ToList())
            home.ResourceObjects.RemoveItem(resource);
        var crate = Empty(home, "hut_crate");
        Give(crate, stored);
        LearnEverySkill();
        Player.GlobalMapMovement.Events["horde"].SetTs(100);

        Assert.Equal(expected, string.Join(' ', Follow().Take(12)));

        IEnumerable<string> Follow()
        {
            while (FindNext(task) is { } step)
            {
                if (step.LocationId is not ("" or "home"))
                {
                    yield return $"{step.ItemId} at {step.LocationId}";
                    yield break;
                }
                yield return step.Action is SupplyAction.Fire or SupplyAction.Use ? $"{step.Action}" : step.ItemId;
                if (step.Action == SupplyAction.Use)
                    yield break;
                if (step.Action == SupplyAction.Fire)
                    Player.Character.States["warming"].Activate(Player.Character);
                else if (step.Action == SupplyAction.Craft)
                    Game.References.Recipes[step.TargetId].Make(Player, home);
                else
                    Carry($"{step.ItemId} {step.Amount}");
                if (step.Action == SupplyAction.Take)
                    crate.RemoveStackAmount(step.ItemId, step.Amount);
            }
        }
    }

    /// <summary>The long table takes 12 planks, two of which are sawn from a piece of wood; the vault's lamps take 2 resin.</summary>
    [Theory]
    [InlineData("plank 8", "", "Gather wood")]
    [InlineData("plank 8", "charcoal", "Take charcoal")]
    [InlineData("plank 8,charcoal 1", "", "Work bread with charcoal")]
    [InlineData("plank 8,wood 1", "", "Work bread with wood")]
    [InlineData("plank 8,wood 1", "charcoal", "Take charcoal")]
    [InlineData("plank 8,wood 1,bark 1", "", "Work bread with bark")]
    [InlineData("plank 8,wood 1,resin 17", "", "Work bread with resin")]
    [InlineData("plank 8,wood 1,resin 2", "", "Work bread with wood")]
    [InlineData("plank 8,resin 2", "", "Gather wood")]
    [InlineData("plank 12,wood 1,resin 17", "", "Work bread with wood")]
    [InlineData("plank 13,resin 2", "", "Work bread with plank")]
    public void StationBurnsWhatOpenTasksLeaveOver(string carried, string stored, string expected)
    {
        var crate = Empty(Enter("home"), "hut_crate");
        if (stored != "")
            crate.Give(stored, 1);
        AddFurniture("furniture_trestles", 6);
        var stove = ((WorkbenchFurnitureBuilding)AddFurniture("furniture_stove")).Workbench;
        stove.InputInventories.Give("barley", 24);
        Player.Quests["quest_18_stores"].Activate();
        Carry($"hatchet 1,{carried}");

        var step = FindNext("long_table")!;

        var material = step.MaterialId == "" ? "" : $" with {step.MaterialId}";
        Assert.Equal(expected, $"{step.Action} {step.ItemId}{material}");
    }

    [Fact]
    public void RecipeOfATaskIsSelectedOnlyUntilItsProductIsCarried()
    {
        Enter("home");
        Assert.NotNull(FindRecipe());
        Carry("furniture_stove 1");
        Assert.Null(FindRecipe());

        RecipeDescription? FindRecipe() => GetErrand("quest_09_stove").FindRecipe(Player, Locations);
    }

    /// <summary>A save can hold more than a goal that has become smaller.</summary>
    [Fact]
    public void GoodsHandedInBeyondTheGoalAreNotMissing()
    {
        Load(
            player: """
            {
              "init_empty_character": true,
              "global_map": {},
              "collections": {"ferry_winch": {"collections": {"plank": 9, "rope": 3, "iron": 2}}}
            }
            """
        );
        Assert.Null(FindNext("quest_14_winch"));
    }

    [Fact]
    public void WhatLiesWhereTheTaskIsDoneIsTakenThere()
    {
        Enter("home").LootObjects.Single().Inventories.Give("resin", 5);
        Enter("seed_vault");
        Carry("gear 9");
        Assert.Null(FindNext("quest_18_stores"));

        var stores = Enter("seed_vault", 1);
        Assert.Equal("vault_stores", FindNext("quest_18_stores")?.LocationId);

        Empty(stores, "vault_toolbox");
        Assert.Equal("home", FindNext("quest_18_stores")?.LocationId);
    }

    [Theory]
    [InlineData(0, false, "vault_stores")]
    [InlineData(2, false, "vault_stores")]
    [InlineData(2, true, "home")]
    public void ChestOnAnotherFloorComesBeforeOneAtHome(int floor, bool isTaken, string expected)
    {
        Enter("home").LootObjects.Single().Inventories.Give("fuse", 3);
        var stores = Enter("seed_vault", 1);
        if (isTaken)
            Empty(stores, "vault_delivery");
        Enter("seed_vault", floor);
        Assert.Equal(expected, FindNext("quest_18")?.LocationId);
    }

    /// <summary>Wood is gathered anew, and an event is not on the map any more once it is over.</summary>
    [Theory]
    [InlineData("fuse", "vault_nursery", true)]
    [InlineData("punched_card", "Trees_01_1", true)]
    [InlineData("punched_card", "lost_sledge", false)]
    [InlineData("wood", "Trees_01_1", false)]
    public void FindThatCannotBeGatheredIsFetchedFromALostBagElsewhere(string item, string place, bool isFetched)
    {
        Enter("home");
        var mapPlace = Locations.GlobalMap.Description.FindPlace(place);
        LoseBag(Locations.GetLocation(mapPlace.Id, mapPlace.Levels.IndexOf(place)), item, 3);
        var step = new SupplyPlan(Player, Locations).FindNext([new(item, 3)]);
        Assert.Equal(isFetched, step is { Action: SupplyAction.Take } && step.LocationId == place);
    }

    /// <summary>The task's place has a gear in its toolbox, and the lost bag another one.</summary>
    [Fact]
    public void ChestOfThisPlaceComesBeforeALostBagOnAnotherFloor()
    {
        LoseBag(Enter("seed_vault"), "gear");
        Enter("seed_vault", 1);
        var step = new SupplyPlan(Player, Locations).FindNext([new("gear", 1)]);
        Assert.Equal((SupplyAction.Gather, "vault_stores"), (step?.Action, step?.LocationId));
    }

    /// <summary>Resin otherwise takes a hatchet, whose wood grows elsewhere.</summary>
    [Fact]
    public void LostBagInTheVaultLeadsToNoToolForItsResin()
    {
        var stores = Enter("seed_vault", 1);
        Empty(stores, "vault_toolbox");
        LoseBag(stores, "resin", 2);
        var step = new SupplyPlan(Player, Locations).FindNext([new("resin", 2)]);
        Assert.Equal((SupplyAction.Gather, "resin", "vault_stores"), (step?.Action, step?.ItemId, step?.LocationId));
    }

    /// <summary>A wild place fills up again after a visit home, so the way there and back must not turn round on the map.</summary>
    [Fact]
    public void EmptyPlaceIsLeftForHomeAndTriedAgainAfterwards()
    {
        foreach (var place in (string[])["Trees_01_1", "home"])
        foreach (var animal in Enter(place).Characters.ToList())
            Locations.Current!.Characters.RemoveItem(animal);
        AssertHidesAreSoughtAt("Trees_01_1");
        Enter("Trees_01_1");
        AssertHidesAreSoughtAt("home");

        void AssertHidesAreSoughtAt(string expected)
        {
            Assert.Equal(expected, FindHide());
            Locations.SetAsCurrent(null);
            Assert.Equal(expected, FindHide());
        }

        string? FindHide() => new SupplyPlan(Player, Locations).FindNext([new("hide", 1)])?.LocationId;
    }

    /// <summary>A new camp comes only after the looted one, which every visit prolongs.</summary>
    [Fact]
    public void LootedCampIsLeftAlone()
    {
        var camp = Enter("reaver_stockade");
        camp.Builder.Furnitures.OfType<SafeContainerFurnitureBuilding>().Single().Inventories.ClearCells();
        Enter("home");
        Carry("iron_axe 1,c4_explosive 1");
        Assert.Equal("home", FindNext("quest_18_card")!.LocationId);
    }

    [Theory]
    [InlineData("", null)]
    [InlineData("spear 30", "home")]
    public void MapLeadsToThePlaceOfTheTaskIfTheMaterialLiesThere(string carried, string? expected)
    {
        Enter("home");
        Enter("ferry_landing");
        Carry(carried);
        Locations.SetAsCurrent(null);
        Assert.Equal(expected, FindNext("quest_10_trade")?.LocationId);
    }

    /// <summary>At a location the recipe comes first; on the map there is nothing to mark but the way to the materials.</summary>
    [Fact]
    public void MapLeadsToTheMaterialsOfARecipeThatCanBeLearnt()
    {
        var home = Enter("home");
        foreach (var animal in home.Characters.ToList())
            home.Characters.RemoveItem(animal);
        Player.Resource<ExperienceResource>("experience").LevelUp(Player, 8, Arguments.None);
        foreach (var (id, skill) in Player.Researches.ResearchDictionary)
            if (id != "furriery")
                skill.Buy(Player);
        Player.Resources["research_points"].SetAmount(5);
        Assert.Equal(SupplyAction.Learn, FindNext("quest_12_furs")!.Action);
        Locations.SetAsCurrent(null);
        Assert.Equal("Trees_01_1", FindNext("quest_12_furs")!.LocationId);
    }

    [Theory]
    [InlineData("", "", "iron_axe")]
    [InlineData("iron_axe 1", "", "c4_explosive")]
    [InlineData("iron_axe 1,c4_explosive 1", "", "punched_card")]
    [InlineData("iron_axe 1,c4_explosive 1,spear 40", "", "punched_card")]
    [InlineData("", "broken gate", "c4_explosive")]
    [InlineData("c4_explosive 1", "broken gate", "punched_card")]
    [InlineData("", "broken gate,lost charge", "punched_card")]
    [InlineData("", "broken gate,mined keep", "punched_card")]
    [InlineData("", "mined keep", "iron_axe")]
    [InlineData("iron_axe 1", "broken gate,empty safe", "c4_explosive")]
    [InlineData("", "broken gate,empty safe,lost bag", "punched_card")]
    public void CardOfARaidTakesAnAxeAndAChargeUnlessItIsWithinReach(string carried, string camp, string expected)
    {
        var home = Enter("home");
        var stockade = Enter("reaver_stockade");
        if (camp.Contains("broken gate"))
            stockade
                .Builder.Walls.Single(static wall => wall is { X: 27, Y: 12 })
                .DamageBuilding(Player, stockade, 9999, awardSiegeReward: false);
        if (camp.Contains("mined keep"))
            stockade.Builder.Walls.Single(static wall => wall is { X: 33, Y: 34 }).PendingDamage = 800;
        if (camp.Contains("empty safe"))
            stockade.Builder.Furnitures.OfType<SafeContainerFurnitureBuilding>().Single().Inventories.ClearCells();
        if (camp.Contains("lost"))
            LoseBag(stockade, camp.Contains("lost bag") ? "punched_card" : "c4_explosive");
        Enter("home");
        // Items at home need no materials: their step is to take them.
        foreach (var tool in (string[])["iron_axe", "c4_explosive"])
            home.LootObjects.Single().Inventories.Give(tool, 1);
        Carry(carried);
        var step = FindNext("quest_18_card")!;
        Assert.Equal(expected, step.ItemId);
        Assert.NotEqual(SupplyAction.Store, step.Action);
    }

    /// <summary>Mending takes 2 iron, whose ore takes a pickaxe.</summary>
    [Theory]
    [InlineData("iron 2", "Take iron")]
    [InlineData("bog_ore 4,wood 1", "Take bog_ore")]
    [InlineData("wood 9,stone 9", "Gather punched_card")]
    [InlineData("wood 9,stone 9,fibre 9", "Gather punched_card")]
    public void WornAxeIsMendedBeforeARaidUnlessThatTakesAnotherTool(string stored, string expected)
    {
        var crate = Empty(Enter("home"), "hut_crate");
        AddFurniture("furniture_bloomery");
        AddFurniture("furniture_gun_bench", 6);
        LearnEverySkill();
        Give(crate, stored);
        Carry("iron_axe 1,c4_explosive 1");
        var axe = Player.Character.Inventories.GetStacksById<IDurabilityInventoryStack>("iron_axe").Single();
        axe.ReduceDurabilityByFractionOfMax(0.9);
        var step = FindNext("quest_18_card")!;
        Assert.Equal(expected, $"{step.Action} {step.ItemId}");
    }

    /// <param name="burnt">Seconds since its only piece of wood was lit; -1 for a cold station.</param>
    [Theory]
    [InlineData("stove", "cooked_meat", "raw_meat", -1, "Gather wood")]
    [InlineData("stove", "cooked_meat", "raw_meat", 20, "Work cooked_meat")]
    [InlineData("stove", "cooked_meat", "raw_meat", 200, "Gather wood")]
    [InlineData("oiling_rack", "gear", "rusty_gear", -1, "Gather fat")]
    public void StationNeedsItsOwnFuelOnceNoneBurns(
        string station,
        string product,
        string material,
        int burnt,
        string expected
    )
    {
        Enter("home");
        var bench = (FuelWorkbench)((WorkbenchFurnitureBuilding)AddFurniture($"furniture_{station}")).Workbench;
        if (burnt >= 0)
        {
            bench.FuelInventories.Give("wood", 1);
            bench.InputInventories.Give(material, 1);
            Game.Clock.Update(burnt);
            bench.Update(Player);
            bench.OutputInventories.ClearCells();
        }
        Carry($"{material} 1");
        var step = new SupplyPlan(Player, Locations).FindNext([new(product, 1)])!;
        Assert.Equal(expected, $"{step.Action} {step.ItemId}");
    }

    [Theory]
    [InlineData("", "Work cooked_meat")]
    [InlineData("berries", "Gather berries")]
    public void StationThatIsReadyDoesNotInterruptGathering(string gathered, string expected)
    {
        var home = Enter("home");
        home.ResourceObjects.AddItem("berry_bush");
        AddFurniture("furniture_stove");
        Carry("raw_meat 2,wood 1");
        var plan = new SupplyPlan(Player, Locations, gathered: gathered);
        var step = plan.FindNext([new("cooked_meat", 2), new("berries", 6)])!;
        Assert.Equal(expected, $"{step.Action} {step.ItemId}");
    }

    [Theory]
    [InlineData(0, "", SupplyAction.Gather)]
    [InlineData(5, "", SupplyAction.Collect)]
    [InlineData(5, "wood 2", SupplyAction.Collect)]
    [InlineData(2, "wood 2", SupplyAction.Gather)]
    [InlineData(5, "spear 40", SupplyAction.Store)]
    public void WhatWaitsInTheInboxIsNotMadeAgain(int inInbox, string carried, SupplyAction expected)
    {
        Empty(Enter("home"), "hut_crate");
        if (inInbox > 0)
            Player.ShopInbox.Add("wood", inInbox);
        Carry(carried);
        Assert.Equal(expected, new SupplyPlan(Player, Locations).FindNext([new("wood", 5)])?.Action);
    }

    /// <summary>A charge takes 3 powder, a cloth of 6 fibre and a rope of 5.</summary>
    [Theory]
    [InlineData("c4_explosive 1", "powder 3", "Gather 11 fibre for c4_explosive")]
    [InlineData("c4_explosive 1", "powder 3,fibre 7", "Gather 4 fibre for c4_explosive")]
    [InlineData("c4_explosive 1", "powder 3,cloth 1,fibre 5", "Craft 1 rope for c4_explosive")]
    [InlineData("wood 20", "flint 1", "Gather 3 fibre for hatchet")]
    [InlineData("wood 20", "flint 1,fibre 3,wood 2", "Craft 1 hatchet for wood")]
    [InlineData("furniture_trestles 1", "hatchet 1", "Gather 8 wood for furniture_sawhorse")]
    [InlineData("furniture_trestles 1", "furniture_sawhorse 1", "Place 1 furniture_sawhorse for plank")]
    public void StepSaysHowMuchIsMissingAndWhatTheTaskNeedsItFor(string need, string carried, string expected)
    {
        Empty(Enter("home"), "hut_crate");
        LearnEverySkill();
        Carry(carried);
        var (id, amount) = (need.Split(' ')[0], int.Parse(need.Split(' ')[1]));

        var step = new SupplyPlan(Player, Locations).FindNext([new(id, amount)])!;

        Assert.Equal(expected, $"{step.Action} {step.Amount} {step.ItemId} for {step.GoalId}");
    }

    [Theory]
    [InlineData("old_quarry", "leather", "", true)]
    [InlineData("old_quarry", "leather", "raider", false)]
    [InlineData("lost_sledge", "cloth", "thief", true)]
    [InlineData("Trees_01_1", "iron", "", false)] // Only in burrows.
    [InlineData("Trees_01_1", "iron", "opened", true)]
    public void LootIsTakenUnlessRaidersGuardItOrThePlayerHasYetToDiscoverIt(
        string place,
        string item,
        string change,
        bool isTaken
    )
    {
        Enter("home");
        var location = Enter(place);
        foreach (var burrow in location.LootObjects["burrow"])
        {
            burrow.Inventories.Give("iron", 1);
            burrow.UnlockModel.SetState(change == "opened");
        }
        if (change is "raider" or "thief")
            location.Characters.CreateAvatar(change, Vector3.Zero, Player);
        var step = new SupplyPlan(Player, Locations).FindNext([new(item, 1)])!;
        // Materials for the item may lie in other containers.
        Assert.Equal(isTaken, (step.Action, step.ItemId, step.LocationId) == (SupplyAction.Take, item, place));
    }

    /// <summary>
    /// The quarry has iron and powder in a shed of logs, steel behind a padlock that takes 1 iron, more powder behind boards that take
    /// 1 powder, and leather behind a door that is only closed. An axe takes 3 iron.
    /// </summary>
    [Theory]
    [InlineData("iron 4", "", "Gather bog_ore")]
    [InlineData("iron 4", "hatchet 1", "Gather bog_ore")]
    [InlineData("iron 4", "iron 3,plank 1,leather 1", "Gather bog_ore")]
    [InlineData("iron 4", "iron_axe 1", "Take iron")]
    [InlineData("iron 4", "broken wall", "Take iron")]
    [InlineData("powder 3", "", "Gather saltpetre")]
    [InlineData("powder 3", "iron_axe 1", "Take powder")]
    [InlineData("powder 3", "powder 1", "Take powder")]
    [InlineData("powder 3", "iron 3,plank 1,leather 1", "Craft iron_axe")]
    [InlineData("powder 3,iron 3", "iron 3,plank 1,leather 1", "Gather saltpetre")]
    [InlineData("steel 1", "", "Gather bog_ore")]
    [InlineData("steel 1", "iron 1", "Take steel")]
    [InlineData("leather 1", "", "Take leather")]
    public void LootBehindWallsAndLocksIsSoughtOnlyWithTheMeansToGetThere(string needs, string means, string expected)
    {
        Empty(Enter("home"), "hut_crate");
        AddFurniture("furniture_bloomery");
        AddFurniture("furniture_gun_bench", 6);
        var quarry = EnterQuarry();
        LearnEverySkill();
        quarry.ResourceObjects.AddItem("saltpetre");
        Carry("pickaxe 1,charcoal 9");
        if (means == "broken wall")
            quarry.Builder.Walls.First().DamageBuilding(Player, quarry, 9999, awardSiegeReward: false);
        else
            Carry(means);
        var goods = needs
            .Split(',')
            .ToDictionary(static item => item.Split(' ')[0], static item => int.Parse(item.Split(' ')[1]));

        var step = new SupplyPlan(Player, Locations, goods).FindNext(goods)!;

        Assert.Equal(expected, $"{step.Action} {step.ItemId}");
    }

    /// <summary>
    /// A forge site is made of 4 planks and 8 stone. Once it stands, it also takes leather, of which the quarry has some. Every piece
    /// that the player picks up on the way is planned anew.
    /// </summary>
    [Theory]
    [InlineData(
        "pickaxe 1,plank 4",
        "Gather stone for furniture_forge_site, Craft furniture_forge_site, Take leather for furniture_forge_site, home"
    )]
    [InlineData("pickaxe 1", "Gather stone for furniture_forge_site, Take leather for furniture_forge_site, home")]
    [InlineData("furniture_forge_site 1", "Take leather for furniture_forge_site, home")]
    [InlineData("furniture_forge_site 1,leather 2", "home")]
    public void GoodsForABuildingSiteAreTakenAlongAfterItsOwnMaterials(string carried, string expected)
    {
        var crate = Empty(Enter("home"), "hut_crate");
        crate.Give("plank", 4);
        var quarry = EnterQuarry();
        quarry.ResourceObjects.AddItem("boulder");
        LearnEverySkill();
        Carry(carried);

        var steps = new List<string>();
        for (var step = FindNext("quest_15_site"); steps.LastOrDefault() != "home"; step = FindNext("quest_15_site"))
        {
            var isHere = step!.LocationId is "" or "old_quarry";
            var goal = step.GoalId == "" ? "" : $" for {step.GoalId}";
            var next = isHere ? $"{step.Action} {step.ItemId}{goal}" : step.LocationId;
            if (steps.LastOrDefault() != next)
                steps.Add(next);
            if (step.Action == SupplyAction.Craft)
                Game.References.Recipes[step.TargetId].Make(Player, quarry);
            else if (isHere)
                Carry($"{step.ItemId} 1");
        }
        Assert.Equal(expected, string.Join(", ", steps));
    }

    [Fact]
    public void CoatOnAStandIsTakenAndNotMade()
    {
        Enter("home");
        ((DummyBuilding)AddFurniture("furniture_coat_stand")).Inventories.Give("fur_coat", 1);
        Carry("fur_trousers 1");
        var step = FindNext("quest_12_furs")!;
        Assert.Equal((SupplyAction.Take, "fur_coat"), (step.Action, step.ItemId));
    }

    [Theory]
    [InlineData(0, SupplyAction.Work)]
    [InlineData(1, SupplyAction.Wait)]
    public void OnlyAsMuchIsSownAsTheTaskNeeds(int sown, SupplyAction expected)
    {
        Enter("home");
        ((WorkbenchFurnitureBuilding)AddFurniture("furniture_herb_bed")).Workbench.InputInventories.Give(
            "barley",
            sown
        );
        Carry("barley 5");
        Assert.Equal(expected, FindNext("quest_19")?.Action);
    }

    /// <summary>Each piece in the bed grows into 4 in half a minute.</summary>
    /// <param name="left">Nettles that still grow around the hut.</param>
    [Theory]
    [InlineData(2, 0, 0, "Wait, home")]
    [InlineData(2, 31, 0, "Wait, home")]
    [InlineData(2, 61, 0, "Take, home")]
    [InlineData(1, 0, 0, "Gather, Trees_01_1")]
    [InlineData(2, 0, 1, "Gather, home")]
    public void NothingLeadsAwayFromABedThatGrowsAllThatIsMissing(int sown, int seconds, int left, string expected)
    {
        var home = Enter("home");
        Empty(home, "hut_crate");
        foreach (var nettles in home.ResourceObjects["nettles"].Skip(left).ToList())
            home.ResourceObjects.RemoveItem(nettles);
        var bed = ((WorkbenchFurnitureBuilding)AddFurniture("furniture_herb_bed")).Workbench;
        bed.InputInventories.Give("fibre", sown);
        Game.Clock.Update(seconds);
        bed.Update(Player);

        var step = new SupplyPlan(Player, Locations).FindNext([new("fibre", 8)])!;

        Assert.Equal(expected, $"{step.Action}, {step.LocationId}");
    }

    [Fact]
    public void NextUpgradeIsBesideTheSelectedPart()
    {
        var home = Enter("home");
        Carry("plank 20");
        var selected = home.Builder.Foundaments.Last();
        selected.Grade(Player);

        var step = FindNext("quest_13_walls", selected)!;

        var next = home.Builder.Foundaments.Single(floor => home.GetWorldPosition(floor) == step.Position);
        Assert.Equal(1, Math.Abs(next.X - selected.X) + Math.Abs(next.Y - selected.Y));
    }

    SupplyStep? FindNext(string quest, GradeableBuilding? selected = null) =>
        GetErrand(quest)
            .FindNext(Player, Locations, Player.Quests[quest], isBuilding: selected is not null, selected: selected);

    /// <summary>Returns the errand that is a task's guidance, or the last step of it.</summary>
    ErrandAssistDescription GetErrand(string quest)
    {
        var guidance = Player.Quests[quest].CurrentTask.QuestAssistDescription;
        return (ErrandAssistDescription)(
            guidance is AssistSequenceDescription sequence ? sequence.Steps[^1].Assists.Single() : guidance!
        );
    }

    /// <param name="items">Such as "plank 6,rope 2".</param>
    void Carry(string items) => Give(Player.Character.Inventories, items);

    void LearnEverySkill()
    {
        foreach (var skill in Player.Researches.ResearchDictionary.Values)
            skill.Buy(Player);
    }

    static void Give(IInventories receiver, string items)
    {
        foreach (var item in items.Split(',', StringSplitOptions.RemoveEmptyEntries))
            receiver.Give(item.Split(' ')[0], int.Parse(item.Split(' ')[1]));
    }

    /// <summary>Enters the quarry, with each chest in the first of its places.</summary>
    LocationModel EnterQuarry()
    {
        var quarry = Enter("old_quarry");
        foreach (var chest in quarry.LootObjects)
            chest.SetPosition(Game.References.LocationsView[quarry.Id].LootObjectsPlaces[chest.Id][0]);
        return quarry;
    }

    static IInventories Empty(LocationModel location, string container)
    {
        var loot = location.LootObjects.Single(loot => loot.Id == container);
        loot.UnlockModel.SetState(true);
        loot.Inventories.ClearCells();
        return loot.Inventories;
    }
}
