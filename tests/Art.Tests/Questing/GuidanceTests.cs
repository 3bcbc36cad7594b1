using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Kit;
using Emberhold.Art.Questing;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Construction;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Scene.Questing;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

public sealed class GuidanceTests
{
    [Fact]
    public void ServiceGuidesTheEarliestQuestThatFitsTheSceneAndThenSleeps()
    {
        using var play = new PlayFixture();
        var map = Guided("""{"type": "global_map_location", "location_id": "home"}""");
        var (first, second) = (Guided(PointAt(1)), Guided(PointAt(2, y: 3)));
        var (flag, view) = (play.Game.Player!.BoolFlags["tutorial_complete"], play.Battle.QuestAssistView);
        var service = new QuestAssistService(play.Game, [map, second, first], flag);
        map.Activate();
        first.Activate();
        second.Activate();
        Assert.Same(map, service.GuidedQuest);

        service.SwitchToLocationContext(play.GuidanceContext);
        play.Run(0.1);
        Assert.Equal((1, 1), (view.TargetMarker.Transform.Position.X, view.GlowingPath.Points[^1].X));
        first.IncCounter(play.Game.Player, 1);
        play.Run(0.1);
        Assert.Equal(2, view.TargetMarker.Transform.Position.X);
        Assert.InRange(view.TargetMarker.Transform.Position.Y, 4, 4.5);

        flag.SetActive(true);
        second.IncCounter(play.Game.Player, 1);
        Assert.False(view.TargetMarker.Object.Active || view.GlowingPath.Object.Active || service.IsDormant);
        map.IncCounter(play.Game.Player, 1);
        Assert.True(service.IsDormant);
    }

    [Fact]
    public void AcceptedContractComesBeforeTheWayOut()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1", 0));
        var (player, location, view) = (play.Game.Player!, play.Battle.Location, play.Battle.QuestAssistView);
        var errand = Guided("""{"type": "errand", "location_id": "home"}""");
        var service = Guide(play, errand);
        play.Run(1);
        Assert.False(IsAtHare());

        Accept(player, "contract_hares");
        play.Run(1);
        Assert.Equal((true, "contract_hares"), (IsAtHare(), service.GuidedQuest?.Id));

        player.Quests["contract_hares"].IncCounter(player, 3);
        play.Run(1);
        Assert.False(IsAtHare());

        bool IsAtHare() =>
            location.Characters.Any(npc =>
                npc.AvatarDescription.Id == "hare" && Vector3.Distance(npc.Position, view.MarkedPoint!.Value) < 0.5f
            );
    }

    /// <summary>Build mode starts at the player, so it is of no use far from the hut.</summary>
    [Theory]
    [InlineData("furniture_stove", false)]
    [InlineData("furniture_chest_small", true)]
    public void FinishedFurnitureLeadsToTheHutBeforeTheBuildButton(string furniture, bool needsFloor)
    {
        using var play = new PlayFixture();
        play.Battle.Character.Inventories.Give(furniture, 1);
        var errand = Guided($$"""{"type": "errand", "furniture": "{{furniture}}"}""");
        play.Teleport(new Vector3(20, 0, -14));
        Guide(play, errand);
        play.Run(1);
        Assert.Equal((null, true), (play.MarkedWidget, play.Battle.QuestAssistView.GlowingPath.Object.Active));
        var hut = play.Game.References.Locations["home"].Hut;
        Assert.Equal(needsFloor, play.Battle.QuestAssistView.MarkedPoint == hut);

        play.Teleport(new Vector3(2, 0, -2));
        play.Run(1);
        Assert.Equal("ui_hud_build_button", play.MarkedWidget);
    }

    /// <summary>Home gives a player without a herb bed one after a second.</summary>
    [Theory]
    [InlineData("plank 4,fibre 4", null)]
    [InlineData("furniture_herb_bed 1", "ui_hud_build_button")]
    public void HerbBedForTheBarleyIsPlacedAndNotCrafted(string carried, string? expected)
    {
        using var play = new PlayFixture();
        var player = play.Game.Player!;
        Give(play.Battle.Character.Inventories, carried);
        player.Researches.ResearchDictionary["gardening"].Buy(player);
        play.Teleport(new Vector3(2, 0, -2));
        var quest = player.Quests["quest_19_bed"];
        Guide(play, quest);
        play.Run(0.5);
        Assert.Equal(expected, play.MarkedWidget);
    }

    [Theory]
    [InlineData(0, "To learn this recipe, gain a level: gather and hunt.")]
    [InlineData(1, null)]
    public void MissingLevelForTheRecipeIsSaid(int researchPoints, string? expected)
    {
        using var play = new PlayFixture(game =>
        {
            var player = game.Player!;
            player.Resource<ExperienceResource>("experience").LevelUp(player, 6, Arguments.None);
            player.Resources["research_points"].SetAmount(researchPoints);
        });
        foreach (var item in (string[])["wood", "flint", "rope"])
            play.Battle.Character.Inventories.Give(item, 8);
        Guide(play, play.Game.Player!.Quests["quest_11_sawhorse"]);
        play.Run(0.5);
        Assert.Equal(expected, GetNotices(play).FirstOrDefault());
    }

    [Theory]
    [InlineData("pup_hound", "ui_hud_bag_button")]
    [InlineData("pup_ember", "ui_hud_bag_button")]
    [InlineData("foundling", null)]
    public void AnyPupInTheBagIsAdopted(string carried, string? expected)
    {
        using var play = new PlayFixture();
        play.Battle.Character.Inventories.Give(carried, 1);
        Guide(play, play.Game.Player!.Quests["quest_12"]);
        play.Run(0.5);
        Assert.Equal(expected, play.MarkedWidget);
    }

    [Theory]
    [InlineData(0, false, "ui_hud_shop_button")]
    [InlineData(40, true, null)]
    public void FullBagIsEmptiedBeforeTheParcelIsTaken(int clubs, bool leadsToCrate, string? button)
    {
        using var play = new PlayFixture();
        play.Game.Player!.ShopInbox.Add("spear", 1);
        play.Battle.Character.Inventories.Give("club", clubs);
        Guide(play, play.Game.Player.Quests["quest_tutorial_step_07_parcel"]);
        play.Run(0.5);
        Assert.Equal((leadsToCrate, button), (play.Battle.QuestAssistView.MarkedPoint is not null, play.MarkedWidget));
    }

    [Fact]
    public void StationThatWaitsInTheInboxIsTakenThere()
    {
        using var play = new PlayFixture();
        play.Game.Player!.ShopInbox.Add("furniture_stove", 1);
        Guide(play, Guided("""{"type": "errand", "furniture": "furniture_stove"}"""));
        play.Run(0.5);
        Assert.Equal("ui_hud_shop_button", play.MarkedWidget);
        play.Battle.OpenDialog("shop");
        play.Run(1);
        Assert.Equal("ui_shop_category_inbox_category", play.MarkedWidget);
        play.Battle.OpenDialog("shop", new() { ["category"] = "inbox_category" });
        play.Run(1);
        Assert.Equal("furniture_stove", play.MarkedWidget);
    }

    [Theory]
    [InlineData("shop_inbox", "ui_hud_shop_button")]
    [InlineData("nowhere", null)]
    public void SeedThatWaitsInTheInboxIsTakenThere(string place, string? expected)
    {
        using var play = new PlayFixture();
        play.Battle.Location.AddFurniture(play.Game.Player!, "furniture_herb_bed", 15, 14);
        if (place == "shop_inbox")
            play.Game.Player!.ShopInbox.Add("barley", 1);
        Guide(play, play.Game.Player!.Quests["quest_19"]);
        play.Run(0.5);
        Assert.Equal(expected, play.MarkedWidget);
    }

    /// <param name="task">One leads to a chest by its own record, the other because a material has no room.</param>
    [Theory]
    [InlineData("quest_tutorial_step_07_parcel")]
    [InlineData("quest_13_planks")]
    public void ReasonForTheTrailToAChestIsToldOnceAndStandsBelowTheTask(string task)
    {
        const string text = "Your bag is full. Leave something in a chest at home.";
        using var play = new PlayFixture();
        var (player, bag) = (play.Game.Player!, play.Battle.Character.Inventories);
        player.ShopInbox.Add("spear", 1);
        play.Game.StartQuests();
        player.Quests[task].Activate();
        bag.Give("club", 40);
        play.RestartGuidance();
        // Another refusal at the same time.
        play.Battle.BattleUiController.Notify("Too far away", NotifyHudType.Bad, isLimited: true);
        play.RunUntil(() => GetNotices(play).Contains(text), 5);
        play.RunUntil(() => GetNotices(play).Count == 0, 5);
        Assert.Equal(text, Hint());

        // As in the next place.
        play.RestartGuidance();
        play.Run(1);
        Assert.Equal((0, text), (GetNotices(play).Count, Hint()));

        bag.ClearCells();
        play.Run(1);
        Assert.NotEqual(text, Hint());

        // Other news comes first.
        foreach (var news in (string[])["a", "b", "c"])
            play.Battle.BattleUiController.Notify(news, NotifyHudType.Good, isLimited: false);
        bag.Give("club", 40);
        play.RunUntil(() => GetNotices(play).Contains(text), 12);

        string? Hint() => FindHint(play, task);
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
        using var play = new PlayFixture();
        var player = play.Game.Player!;
        if (station.Split(' ') is [var name, var product, var amount])
            AddStation(play, name).OutputInventories.Give(product, int.Parse(amount));
        LearnEverySkill(player);
        Give(play.Battle.Character.Inventories, carried);
        play.Game.StartQuests();
        player.Quests[task].Activate();
        play.RestartGuidance();
        play.Run(1);
        Assert.Equal(expected, FindHint(play, task));
        Assert.Empty(GetNotices(play));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void WornOutAxeLeadsToTheAnvil(int durability, bool leads)
    {
        using var play = new PlayFixture();
        var (location, bag) = (play.Battle.Location, play.Battle.Character.Inventories);
        var bench = location.AddFurniture(play.Game.Player!, "furniture_gun_bench", 14, 14);
        bag.Give("iron_axe", 1);
        bag.Give("iron", 2);
        var axe = bag.GetStacksById<IDurabilityInventoryStack>("iron_axe")[0];
        axe.AddDurability(durability - axe.Durability);
        Guide(play, Guided("""{"type": "errand", "items": {"iron_axe": 1} }"""));
        play.Run(1);

        var structure = play.Battle.BuilderController.GetBuildingController(bench);
        var anvil = ((GunsmithWorkbenchStructureController)structure!).WeaponEnvironment.Transform.Position;
        Assert.Equal(leads ? anvil : null, play.Battle.QuestAssistView.MarkedPoint);
    }

    [Fact]
    public void FullBagLeadsToAChestAndNotToABodyOrAKennel()
    {
        using var play = new PlayFixture();
        var (player, location) = (play.Game.Player!, play.Battle.Location);
        var crate = location.LootObjects.Single();
        var kennel = location.AddFurniture(player, "furniture_kennel", 14, 14);
        play.Teleport(location.GetWorldPosition(kennel) + Vector3.UnitZ * 3);
        location.Characters.CreateDeadAvatar("player", player.Character.Position, player)!.Inventories.Give("wood", 1);
        player.Character.Inventories.Give("club", 40);
        Guide(play, Guided("""{"type": "errand", "items": {"stone": 5} }"""));
        play.Run(0.5);
        Assert.Equal(crate.Position, play.Battle.QuestAssistView.MarkedPoint);
    }

    /// <summary>A tree gives wood first and then bark or resin, and the game refuses to fell it if the wood has no room.</summary>
    [Theory]
    [InlineData("bark", "bark", 0, true)]
    [InlineData("bark", "bark,wood", 0, false)]
    [InlineData("bark", "", 1, true)]
    [InlineData("bark", "wood", 1, false)]
    [InlineData("bark", "", 2, false)]
    [InlineData("resin", "wood", 0, true)]
    [InlineData("resin", "wood", 1, false)]
    public void PartOfATreeNeedsRoomForItsWoodToo(string item, string carried, int freeCells, bool leadsToCrate)
    {
        using var play = new PlayFixture();
        var bag = play.Battle.Character.Inventories;
        bag.ClearCells();
        foreach (var other in carried.Split(',', StringSplitOptions.RemoveEmptyEntries).Append("hatchet"))
            bag.Give(other, 1);
        bag.Give("club", 40);
        foreach (var cell in bag.Cells.Reverse().Take(freeCells))
            cell.Clear();
        Guide(play, Guided($$"""{"type": "errand", "items": {"{{item}}": 5} }"""));
        play.Run(0.5);
        var crate = play.Battle.Location.LootObjects.Single();
        Assert.Equal(leadsToCrate, play.Battle.QuestAssistView.MarkedPoint == crate.Position);
    }

    /// <summary>A chest takes 8 wood and a rope. Crafting it needs a free cell, or one that it empties.</summary>
    /// <param name="inCraftWindow">Marked once the craft window is open.</param>
    [Theory]
    [InlineData("", "notify_destroy_something", "ui_hud_bag_button", "ui_inventory_tab")]
    [InlineData("wood 9,rope 2", "notify_destroy_something", "ui_hud_bag_button", "ui_inventory_tab")]
    [InlineData("wood 9,rope 1", "notify_build_a_chest", "ui_hud_craft_button", "ui_craft_button")]
    [InlineData("furniture_chest_small 1", "notify_build_a_chest", "ui_hud_build_button", null)]
    public void FullBagAndChestsLeadToWhatMakesRoom(string carried, string reason, string button, string? inCraftWindow)
    {
        using var play = new PlayFixture();
        play.Game.Player!.Researches.ResearchDictionary["joinery"].Buy(play.Game.Player);
        play.Teleport(new Vector3(2, 0, -2));
        play.Battle.Location.LootObjects.Single().Inventories.Give("club", 40);
        var bag = play.Battle.Character.Inventories;
        bag.ClearCells();
        Give(bag, carried);
        bag.Give("club", 40);
        var service = Guide(play, Guided("""{"type": "errand", "items": {"stone": 5} }"""));
        play.Run(0.5);
        Assert.Equal((reason, button), (service.Reason?.Term, play.MarkedWidget));
        play.Battle.OpenDialog("craft");
        play.Run(1);
        Assert.Equal(inCraftWindow, play.MarkedWidget);
    }

    [Theory]
    [InlineData("loot", "bone")]
    [InlineData("character", null)]
    public void OpenChestMarksASpareMaterialOfAFullBag(string source, string? expected)
    {
        using var play = new PlayFixture();
        var bag = play.Battle.Character.Inventories;
        bag.ClearCells();
        bag.Give("bone", 20);
        bag.Give("club", 40);
        Guide(play, Guided("""{"type": "errand", "items": {"stone": 5} }"""));
        play.Battle.OpenDialog(
            "loot",
            new() { ["inventories"] = play.Battle.Location.LootObjects.Single().Inventories, ["loot_source"] = source }
        );
        play.Run(1);

        Assert.Equal(expected, FindMarkedCell(play)?.Stack?.Id);
    }

    /// <summary>There is more resin to spare than bones. It would be taken out again at once.</summary>
    [Fact]
    public void FullBagKeepsTheFuelForAStationThatHasNone()
    {
        using var play = new PlayFixture();
        var bag = play.Battle.Character.Inventories;
        AddStation(play, "stove").InputInventories.Give("raw_meat", 1);
        bag.ClearCells();
        bag.Give("resin", 9);
        bag.Give("bone", 2);
        bag.Give("club", 40);
        Guide(play, Guided("""{"type": "errand", "items": {"stone": 1, "cooked_meat": 1} }"""));
        play.Battle.OpenDialog(
            "loot",
            new() { ["inventories"] = play.Battle.Location.LootObjects.Single().Inventories, ["loot_source"] = "loot" }
        );
        play.Run(1);
        Assert.Equal("bone", FindMarkedCell(play)?.Stack?.Id);
    }

    /// <summary>Its task counts every animal of the place, and the mire has only one bear.</summary>
    [Theory]
    [InlineData("black_mire", "contract_mire")]
    [InlineData("wolf_fell", "contract_fell")]
    [InlineData("Trees_01_1", "contract_hollow")]
    public void ContractForAnyAnimalLeadsToTheHaresThatAreLeft(string place, string contract)
    {
        using var play = new PlayFixture(game => RaidStages.GoTo(game, place));
        var location = play.Battle.Location;
        foreach (var predator in location.Characters.Where(static npc => npc.AvatarDescription.Id != "hare").ToList())
            if (predator != play.Battle.Character)
                location.Characters.RemoveItem(predator);
        Accept(play.Game.Player!, contract);
        Guide(play, Guided("""{"type": "errand", "location_id": "home"}"""));
        play.Run(0.5);
        var marked = play.Battle.QuestAssistView.MarkedPoint!.Value;
        Assert.Contains(location.Characters, npc => npc.Position.GroundDistance(marked) < 0.5f);
    }

    [Fact]
    public void ContractWithoutQuestsDoesNotEndTheGuidance()
    {
        using var play = new PlayFixture(
            static game => RaidStages.GoTo(game, "Trees_01_1"),
            """{"contracts": {"contract_hares": {"quests": []}}}"""
        );
        var player = play.Game.Player!;
        Accept(player, "contract_hares");
        var errand = Guided("""{"type": "errand", "location_id": "home"}""");

        var service = Guide(play, errand);
        play.Run(1);

        Assert.Equal(errand, service.GuidedQuest);
    }

    [Fact]
    public void ContractFillsTheTimeInWhichAStationWorks()
    {
        using var play = new PlayFixture();
        var (player, location, view) = (play.Game.Player!, play.Battle.Location, play.Battle.QuestAssistView);
        play.Battle.Character.Inventories.Give("hatchet", 1);
        var bed = location.AddFurniture(player, "furniture_herb_bed", 15, 14);
        ((WorkbenchFurnitureBuilding)bed).Workbench.InputInventories.Give("barley", 1);
        var errand = Guided("""{"type": "errand", "make": "barley"}""");
        var service = Guide(play, errand, Guided("""{"type": "errand", "location_id": "reaver_stockade"}"""));
        play.Run(1);
        Assert.Equal((errand, location.GetWorldPosition(bed)), (service.GuidedQuest, view.MarkedPoint));

        Accept(player, "contract_wood");
        play.Run(1);
        Assert.Equal("contract_wood", service.GuidedQuest?.Id);
    }

    /// <param name="needed">The item of the task, and its amount.</param>
    /// <param name="marked">The cells that are marked one after the other.</param>
    [Theory]
    [InlineData("sawhorse", "plank 2", "wood", "bag wood, nothing, output plank")]
    [InlineData("sawhorse", "plank 6", "wood", "nothing, nothing, nothing")]
    [InlineData("herb_bed", "barley 4", "barley", "bag barley, nothing, output barley")]
    [InlineData("stove", "cooked_meat 2", "raw_meat wood", "bag raw_meat, bag wood, nothing, output cooked_meat")]
    [InlineData("stove", "cooked_meat 5", "raw_meat wood", "nothing, nothing, nothing")]
    [InlineData("bloomery", "iron 1", "bog_ore wood", "bag bog_ore, bag wood, nothing, output iron")]
    [InlineData("bloomery", "iron 5", "bog_ore wood", "nothing, nothing, nothing")]
    [InlineData("oiling_rack", "gear 2", "rusty_gear fat", "bag rusty_gear, bag fat, nothing, output gear")]
    [InlineData(
        "gun_bench",
        "powder 1",
        "saltpetre charcoal wood",
        "bag saltpetre, bag charcoal, bag wood, nothing, output powder"
    )]
    public void OpenStationMarksWhatToPutInAndThenOnlyItsProduct(
        string station,
        string needed,
        string carried,
        string marked
    )
    {
        using var play = new PlayFixture();
        var (bench, bag) = (AddStation(play, station), play.Battle.Character.Inventories);
        bag.ClearCells();
        foreach (var item in carried.Split(' '))
            bag.Give(item, 2);
        Guide(
            play,
            Guided($$"""{"type": "errand", "items": {"{{needed.Split(' ')[0]}}": {{needed.Split(' ')[1]}}} }""")
        );
        play.Battle.OpenDialog("conversion", new() { ["workbench"] = bench });

        List<string> seen = [];
        for (var i = marked.Split(", ").Length; i > 0; i--)
        {
            play.Run(1);
            seen.Add(Marked());
            if (bag.Cells.FirstOrDefault(static cell => !cell.IsEmpty)?.Stack?.Id is { } item)
            {
                // The last item is the fuel.
                var input =
                    bench is FuelWorkbench stove && carried.EndsWith(item)
                        ? stove.FuelInventories
                        : bench.InputInventories;
                input.Give(item, 2);
                bag.RemoveStackAmount(item, 2);
            }
            else
                play.Game.Context.TsNow!.Update(100);
        }
        Assert.Equal(marked, string.Join(", ", seen));

        string Marked()
        {
            var target = play.Game.UiAssistHighlighter.ActiveTarget;
            var cell = FindMarkedCell(play);
            return target is null ? "nothing"
                : cell is null ? target.Id
                : bag.Cells.Contains(cell) ? $"bag {cell.Stack?.Id}"
                : bench.OutputInventories.Cells.Contains(cell) ? $"output {cell.Stack?.Id}"
                : $"input {cell.Stack?.Id}";
        }
    }

    [Fact]
    public void FrameIsOnTheFirstStackOfAMaterialAndThenOnTheNext()
    {
        using var play = new PlayFixture();
        var (bench, bag) = (AddStation(play, "sawhorse"), play.Battle.Character.Inventories);
        bag.ClearCells();
        bag.Give("wood", 25);
        var stacks = bag.Cells.Where(static cell => !cell.IsEmpty).ToList();
        Assert.Equal([20, 5], stacks.Select(static cell => cell.Stack!.GetAmount()));
        Guide(play, Guided("""{"type": "errand", "items": {"plank": 8} }"""));
        play.Battle.OpenDialog("conversion", new() { ["workbench"] = bench });
        foreach (var stack in stacks)
        {
            play.Run(1);
            Assert.Equal(stack, FindMarkedCell(play));
            stack.Clear();
        }
    }

    [Theory]
    [InlineData("vault_root_hall", "ui_lift_vault_root_hall")]
    [InlineData("home", "ui_lift_vault_gatehouse")]
    public void LiftMarksTheFloorThatTheTaskLeadsTo(string destination, string expected)
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "seed_vault", 1));
        play.Game.Player!.Resources["sledge"].SetAmount(1);
        var errand = Guided($$"""{"type": "errand", "location_id": "{{destination}}"}""");
        Guide(play, errand);
        play.Battle.BattleContext.AddAction("use_vault_lift", play.Battle.Character);
        play.Run(1.5);
        Assert.Equal(expected, play.MarkedWidget);
    }

    [Theory]
    [InlineData(5, 5, true)] // The yard of the keep
    [InlineData(-1, -14, false)] // Behind the front gate
    public void WayOutOfTheStockadeBeginsAtTheBackGatesLeverIfThatIsNearer(float x, float z, bool leadsBack)
    {
        using var play = EnterOpenStockade();
        var (location, view) = (play.Battle.Location, play.Battle.QuestAssistView);
        play.Teleport(new Vector3(x, 0, z));
        Guide(play, Guided("""{"type": "errand", "location_id": "home"}"""));
        play.Run(0.5);
        var lever = new Vector3(0.7f, 0, 13.4f);
        Assert.Equal(leadsBack, view.MarkedPoint == lever);

        // The exit follows a player who takes another way.
        play.Teleport(new Vector3(2, 0, leadsBack ? -26 : 5));
        play.Run(0.5);
        Assert.Equal(!leadsBack, view.MarkedPoint == lever);

        play.Teleport(new Vector3(x, 0, z));
        location.SetTrigger("back_gate_open", true);
        play.Run(2);
        Assert.Equal(leadsBack, view.MarkedPoint!.Value.Z > location.Description.MaxBorderZ);
    }

    [Fact]
    public void WayOutChangesToAnEdgeThatHasBecomeNearer()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1"));
        var (x, z) = (play.Battle.Location.Description.MaxBorderX, play.Battle.Location.Description.MaxBorderZ);
        play.Teleport(new Vector3(x - 10, 0, 0));
        Guide(play, Guided("""{"type": "errand", "location_id": "home"}"""));
        play.Run(0.5);
        Assert.InRange(play.Battle.QuestAssistView.MarkedPoint!.Value.X, x, x + 20);

        // About as far from the first edge as before.
        play.Teleport(new Vector3(x - 13, 0, z - 5));
        play.Run(0.5);
        Assert.InRange(play.Battle.QuestAssistView.MarkedPoint!.Value.Z, z, z + 20);
    }

    [Theory]
    [InlineData("quest_18_stores")]
    [InlineData("quest_18")]
    [InlineData("quest_19_lever")]
    [InlineData("quest_19_stump")]
    [InlineData("quest_19_seed")]
    public void TasksInTheVaultBeginWithACardWhileItsDoorsAreLocked(string quest)
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "seed_vault"));
        var (player, view) = (play.Game.Player!, play.Battle.QuestAssistView);
        var cardReader = new Vector3(3, 0, 10.6f);
        player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(player.TsNow.Now - 9999);
        player.Character.Inventories.ClearCells();
        player.Character.Inventories.Give("punched_card", 1);
        Guide(play, player.Quests[quest]);
        play.Run(1);
        Assert.Equal(cardReader, view.MarkedPoint);

        player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(player.TsNow.Now);
        play.Run(1.5);
        Assert.NotEqual(cardReader, view.MarkedPoint);
    }

    /// <summary>Resource "vault_card_running": 2 while a card that was fed after the ending has not opened its chest.</summary>
    [Theory]
    [InlineData(1, true, "lift")]
    [InlineData(2, true, "vault_fire_chest")]
    [InlineData(2, false, "vault_seed_chest")]
    public void SeedOfTheDeepVaultLeadsToANewCardOnceTheChestIsEmpty(int card, bool isStumpAlive, string expected)
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "seed_vault", 3));
        var (player, location) = (play.Game.Player!, play.Battle.Location);
        player.References.Rewards["run_vault_card"].Award(player);
        player.Resources["vault_card_running"].SetAmount(card);
        player.Resources["mother_stump_burnt"].SetAmount(1);
        // The torch of a new player would do.
        player.Character.Inventories.ClearCells();
        if (!isStumpAlive)
            location.Characters.RemoveItem(
                location.Characters.Single(static npc => npc.AvatarDescription.Id == "mother_stump")
            );
        Guide(play, player.Quests["long_table"], player.Quests["deep_seed"]);
        play.Run(1);
        var target = expected == "lift" ? location.Description.Lift : location.LootObjects[expected].Single().Position;
        Assert.Equal(target, play.Battle.QuestAssistView.MarkedPoint);

        if (expected == "lift")
            return;
        location.LootObjects[expected].Single().Inventories.ClearCells();
        play.Run(1.5);
        Assert.NotEqual(target, play.Battle.QuestAssistView.MarkedPoint);
    }

    /// <summary>The nearest spruces stand before the front gate, where the reavers have returned.</summary>
    [Theory]
    [InlineData("""{"type": "errand", "items": {"wood": 50}}""", true)]
    [InlineData("""{"type": "errand", "location_id": "home"}""", false)]
    public void NoTaskLeadsThroughTheYardThatReaversHold(string task, bool usuallyLeadsThroughIt)
    {
        using var play = EnterOpenStockade();
        var (location, view) = (play.Battle.Location, play.Battle.QuestAssistView);
        play.Teleport(new Vector3(-1, 0, -2));
        Guide(play, Guided(task));
        play.Run(1.5);
        Assert.Equal(usuallyLeadsThroughIt, LeadsThroughTheYard());

        location.SetTrigger("front_yard_held", true);
        play.Run(2);
        Assert.Equal((new Vector3(0.7f, 0, 13.4f), false), (view.MarkedPoint, LeadsThroughTheYard()));

        location.SetTrigger("back_gate_open", true);
        play.Run(2);
        Assert.True(view.GlowingPath.Object.Active);
        Assert.InRange(view.MarkedPoint!.Value.Z, 14, 100);
        Assert.False(LeadsThroughTheYard());

        bool LeadsThroughTheYard() => view.GlowingPath.Points.ToArray().Any(static point => point.Z < -8);
    }

    /// <summary>Trees stand behind the back gate, too.</summary>
    [Fact]
    public void FlightWithTheCardLeadsOutOfTheStockadeWhileReaversLive()
    {
        using var play = EnterOpenStockade();
        var (player, location, view) = (play.Game.Player!, play.Battle.Location, play.Battle.QuestAssistView);
        location.SetTrigger("back_gate_open", true);
        location.SetTrigger("front_yard_held", true);
        play.Teleport(new Vector3(-1, 0, 20));
        Guide(play, Guided("""{"type": "errand", "items": {"wood": 50}}"""));
        AssertLeadsOut(false);

        player.Character.Inventories.Give("punched_card", 1);
        AssertLeadsOut(true);

        foreach (var character in location.Characters.Where(npc => npc != player.Character).ToList())
            location.Characters.RemoveItem(character);
        AssertLeadsOut(false);

        void AssertLeadsOut(bool expected)
        {
            play.Run(1.5);
            Assert.True(view.GlowingPath.Object.Active);
            Assert.Equal(expected, view.MarkedPoint!.Value.Z > location.Description.MaxBorderZ);
        }
    }

    [Fact]
    public void NoTaskLeadsAwayFromTheMillerUntilHeIsSaved()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "stranded_miller"));
        var (location, view) = (play.Battle.Location, play.Battle.QuestAssistView);
        Guide(play, Guided("""{"type": "errand", "location_id": "home"}"""));
        foreach (
            var (trigger, isGuided) in ((string, bool)[])[("", true), ("miller_ready", false), ("miller_saved", true)]
        )
        {
            location.SetTrigger(trigger, true);
            play.Run(0.5);
            Assert.Equal(isGuided, view.MarkedPoint is not null);
        }
    }

    [Fact]
    public void TrailStaysAtACrateUntilItsMaskIsTaken()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "seed_vault", 1));
        var (location, view) = (play.Battle.Location, play.Battle.QuestAssistView);
        var errand = Guided(
            """
            {"type": "errand", "take_along": ["spore_mask"], "location_id": "vault_stores",
             "targets": [{"type": "world_point", "position": [1, 0, 1]}]}
            """
        );
        Guide(play, errand);
        var crate = location.LootObjects.Single(static loot => loot.Id == "vault_delivery");
        crate.UnlockModel.SetState(true);
        play.Run(1);
        Assert.Equal(crate.Position, view.MarkedPoint);

        crate.Inventories.ClearCells();
        play.Run(1);
        Assert.Equal(new Vector3(1, 0, 1), view.MarkedPoint);
    }

    [Fact]
    public void TrailLeadsToTheThiefWhoTookWhatTheTaskNeeds()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "lost_sledge"));
        var thief = FightStages.Spawn(play.Battle, "thief", new Vector3(6, 0, 6));
        thief.Inventories.Give("furniture_stove", 1);
        Guide(play, Guided("""{"type": "errand", "furniture": "furniture_stove"}"""));
        Assert.NotEqual(thief.Position, Marked());

        thief.States.Activate("has_robbed_player");
        Assert.InRange(Vector3.Distance(thief.Position, Marked()!.Value), 0, 1);

        Vector3? Marked()
        {
            play.Run(1);
            return play.Battle.QuestAssistView.MarkedPoint;
        }
    }

    /// <summary>Ropes need fibre, which grows here.</summary>
    [Theory]
    [InlineData(false, """{"type": "errand", "items": {"rope": 1}}""", false)]
    [InlineData(true, """{"type": "errand", "items": {"rope": 1}}""", true)]
    [InlineData(true, """{"type": "errand", "location_id": "reaver_stockade"}""", false)]
    public void WhileAStationAtHomeWorksTheNextTaskUsesTheTimeInThisPlace(bool isGrowing, string task, bool isGuided)
    {
        using var play = new PlayFixture(game =>
        {
            LearnEverySkill(game.Player!);
            var home = game.LocationsManager.GetLocation("home", 0);
            var bed = (WorkbenchFurnitureBuilding)home.AddFurniture(game.Player!, "furniture_herb_bed", 15, 14);
            if (isGrowing)
                bed.Workbench.InputInventories.Give("barley", 1);
            RaidStages.GoTo(game, "Trees_01_1");
        });
        play.Battle.Character.Inventories.ClearCells();
        var home = play.Game.LocationsManager.GetLocation("home", 0);
        foreach (var loot in play.Battle.Location.LootObjects.Concat(home.LootObjects))
            loot.Inventories.ClearCells();
        var barley = Guided("""{"type": "errand", "make": "barley"}""");
        var next = Guided(task);

        var service = Guide(play, barley, next);
        play.Run(1);

        Assert.Equal(isGuided ? next : barley, service.GuidedQuest);
    }

    /// <summary>
    /// The trestles take cloth once they stand at home, and so does the charge for a raid, which can be crafted anywhere.
    /// </summary>
    [Theory]
    [InlineData(false, "First: 4 Cloth, for Trestles")]
    [InlineData(true, "First: 4 Cloth")]
    public void ClothInTheSledgeIsTakenForTheFirstTaskAndNoOtherTaskFollowsThere(bool isPlaced, string expected)
    {
        using var play = new PlayFixture(game =>
        {
            LearnEverySkill(game.Player!);
            if (isPlaced)
                game.LocationsManager.GetLocation("home", 0).AddFurniture(game.Player!, "furniture_trestles", 15, 14);
            RaidStages.GoTo(game, "lost_sledge");
        });
        var (player, location, view) = (play.Game.Player!, play.Battle.Location, play.Battle.QuestAssistView);
        player.Character.Inventories.ClearCells();
        player.Character.Inventories.Give("furniture_trestles", isPlaced ? 0 : 1);
        foreach (var item in (string[])["iron_axe", "fibre", "powder"])
            player.Character.Inventories.Give(item, 6);
        var load = location.LootObjects["sledge_load"].Single();
        var service = Guide(play, player.Quests["long_table"], player.Quests["deep_seed"]);
        play.Run(1);
        Assert.Equal(("long_table", load.Position), (service.GuidedQuest?.Id, view.MarkedPoint));

        load.UnlockModel.SetState(true);
        play.Run(1);
        Assert.Equal((load.Position, expected), (view.MarkedPoint, service.Reason?.Translate(play.World.Texts)));

        foreach (var loot in location.LootObjects)
            loot.Inventories.ClearCells();
        play.Run(1.5);
        Assert.Equal(("long_table", null), (service.GuidedQuest?.Id, play.MarkedWidget));
        Assert.True(view.GlowingPath.Object.Active);
    }

    /// <summary>The map names the fibre that grows there, so the trail to a rope in the chest needs a line of its own.</summary>
    [Theory]
    [InlineData(1, "First: 3 Ropes")]
    [InlineData(0, "First: 5 more Nettle Fibre, for Ropes")]
    public void LineBelowTheTaskSaysWhatTheTrailToAChestIsFor(int ropes, string expected)
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1"));
        var (player, bag) = (play.Game.Player!, play.Battle.Character.Inventories);
        LearnEverySkill(player);
        bag.ClearCells();
        Give(bag, "plank 6,iron 2,fibre 10");
        var home = play.Game.LocationsManager.GetLocation("home", 0);
        foreach (var loot in play.Battle.Location.LootObjects.Concat(home.LootObjects))
            loot.Inventories.ClearCells();
        var chest = play.Battle.Location.LootObjects["old_chest"].Single();
        if (ropes > 0)
            chest.Inventories.Give("rope", ropes);

        var service = Guide(play, player.Quests["quest_14_winch"]);
        play.Run(1);

        Assert.Equal(
            (ropes > 0, expected),
            (play.Battle.QuestAssistView.MarkedPoint == chest.Position, service.Reason?.Translate(play.World.Texts))
        );
    }

    /// <summary>The mire has two layouts, of which the player finds one on arrival.</summary>
    [Fact]
    public void EmptyMireLeadsOutAndNotToItsOtherLayout()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "black_mire", 1));
        foreach (var ore in play.Battle.Location.ResourceObjects["bog_ore"])
            ore.Amount = 0;
        play.Battle.Character.Inventories.Give("pickaxe", 1);
        Guide(play, Guided("""{"type": "errand", "items": {"bog_ore": 6} }"""));
        play.Run(1);
        Assert.True(play.Battle.QuestAssistView.GlowingPath.Object.Active);
    }

    /// <summary>The Old Quarry has stones too, but opens much later.</summary>
    [Fact]
    public void NothingLeadsToAPlaceThatIsStillClosed()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1"));
        var home = play.Game.LocationsManager.GetLocation("home", 0);
        foreach (var kind in (string[])["pebbles", "boulder"])
        foreach (var stone in home.ResourceObjects[kind].Concat(play.Battle.Location.ResourceObjects[kind]))
            stone.Amount = 0;
        Guide(play, Guided("""{"type": "errand", "items": {"stone": 3} }"""));
        play.Run(1);
        Assert.True(play.Battle.QuestAssistView.GlowingPath.Object.Active);
    }

    /// <summary>On the map, nothing would say that the item lies there, and the marker would lead back.</summary>
    [Fact]
    public void FullBagDoesNotLeadHomeFromAChestThatHoldsTheItem()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1"));
        var chest = play.Battle.Location.LootObjects["old_chest"].Single();
        chest.Inventories.Give("leather", 1);
        play.Battle.Character.Inventories.Give("club", 40);
        Guide(play, Guided("""{"type": "errand", "items": {"leather": 1}}"""));
        play.Run(1);
        Assert.Equal(chest.Position, play.Battle.QuestAssistView.MarkedPoint);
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
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "wolf_fell"));
        LearnEverySkill(play.Game.Player!);
        play.Battle.Character.Inventories.ClearCells();
        play.Battle.Character.Inventories.Give("fibre", 6);
        Quest[] tasks = [Errand(first), Errand(second)];
        var service = Guide(play, tasks);
        play.Run(1);
        Assert.Same(tasks[isSecondGuided ? 1 : 0], service.GuidedQuest);

        static Quest Errand(string goal) =>
            Guided(
                goal == "home"
                    ? """{"type": "errand", "location_id": "home"}"""
                    : $$"""{"type": "errand", "items": {"{{goal}}": 1} }"""
            );
    }

    [Fact]
    public void HuntLeadsToHarmlessAnimalsFirst()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1", 0));
        var (location, view) = (play.Battle.Location, play.Battle.QuestAssistView);
        play.Teleport(location.Characters.First(static npc => npc.AvatarDescription.Id == "wolf").Position);
        var errand = Guided("""{"type": "errand", "items": {"hide": 5}}""");
        Guide(play, errand);
        play.Run(0.3);
        Assert.Equal(
            "deer",
            location
                .Characters.MinBy(npc => Vector3.Distance(npc.Position, view.MarkedPoint!.Value))!
                .AvatarDescription.Id
        );
    }

    /// <summary>A straight line would lead through walls.</summary>
    [Fact]
    public void TargetWithoutAPathHasOnlyAMarker()
    {
        using var play = new PlayFixture();
        var (near, far, view) = (Guided(PointAt(1)), Guided(PointAt(900)), play.Battle.QuestAssistView);
        Guide(play, near, far);
        play.Run(0.1);
        Assert.True(view.GlowingPath.Object.Active);
        near.IncCounter(play.Game.Player!, 1);
        play.Run(0.1);
        Assert.Equal((true, false), (view.TargetMarker.Object.Active, view.GlowingPath.Object.Active));
    }

    /// <summary>No line is drawn to a point inside a machine.</summary>
    [Theory]
    [InlineData("home", 0)]
    [InlineData("ferry_landing", 0)]
    [InlineData("seed_vault", 1)]
    public void LineLeadsToEveryPointThatAQuestNames(string place, int level)
    {
        using var play = new PlayFixture(game => RaidStages.GoTo(game, place, level));
        var (location, view) = (play.Battle.Location, play.Battle.QuestAssistView);
        var context = play.GuidanceContext;
        var guides = play
            .Game.Player!.Quests.Values.Select(static quest => quest.CurrentTask.QuestAssistDescription)
            .OfType<QuestAssistDescription>()
            .SelectMany(static guide =>
                guide is AssistSequenceDescription sequence
                    ? sequence.Steps.SelectMany(static step => step.Assists)
                    : [guide]
            )
            .ToList();
        var points = guides
            .OfType<ErrandAssistDescription>()
            .Where(errand => errand.LocationId == location.Id)
            .SelectMany(static errand => errand.Targets)
            .Concat(guides.OfType<WorldPointAssistDescription>().Where(point => point.LocationId == location.Id))
            .OfType<WorldPointAssistDescription>()
            .ToList();

        Assert.NotEmpty(points);
        Assert.All(
            points,
            point =>
            {
                var handler = new WorldPointQuestAssistHandler(context, point);
                handler.TryActivateQuest();
                handler.Update(0.1);
                Assert.True(view.GlowingPath.Object.Active, $"No line leads to {point.Position}");
                handler.DeactivateQuest();
            }
        );
    }

    [Fact]
    public void SequenceMovesBothWaysAndItsHighlightSurvivesADestroyedWidget()
    {
        using var play = new PlayFixture();
        var quest = Guided(
            """
            {"type": "assist_sequence", "steps": [
                {"complete_requirement": {"type": "bool_flag", "flag": "berries_eaten"}, "assists": [{"type": "ui_highlight", "ui_target_id": "a", "scope": "any"}]},
                {"assists": [{"type": "ui_highlight", "ui_target_id": "b", "scope": "any"}]}
            ]}
            """
        );
        quest.Activate();
        _ = new QuestAssistService(play.Game, [quest], null);
        var (flag, highlighter) = (play.Game.Player!.BoolFlags["berries_eaten"], play.Game.UiAssistHighlighter);
        var (a, b) = (Widget("a"), Widget("b"));
        AssertHighlightIsOn(a);
        flag.SetActive(true);
        AssertHighlightIsOn(b);

        b.Active = false;
        b.DestroyNow();
        flag.SetActive(false);
        AssertHighlightIsOn(a);

        SceneObject Widget(string id) =>
            SceneObject
                .Rectangle(id, play.Battle.BattleUiController.MainCanvas.Object)
                .AddComponent(new UiAssistTarget(id))
                .Object;

        void AssertHighlightIsOn(SceneObject widget)
        {
            play.Run(0.1);
            Assert.True(highlighter.Instance is { ActiveInHierarchy: true } instance && instance.Parent == widget);
        }
    }

    [Theory]
    [InlineData(0, 0, "", 0, 1)]
    [InlineData(0, 0, "text", -1, 0)]
    [InlineData(0, 0, "item", -1, 0)]
    [InlineData(0, 480, "", -1, 0)]
    [InlineData(-900, 480, "", 1, 0)]
    public void ArrowStandsWhereItCoversNeitherTextNorItemsAndIsNotCutOff(
        float x,
        float y,
        string above,
        int side,
        int up
    )
    {
        using var play = new PlayFixture();
        var canvas = play.Battle.BattleUiController.MainCanvas.Object;
        foreach (var child in canvas.Children)
            child.Active = false;
        var widget = canvas.AddPinned("widget", Anchors.Center, x, y, 80, 80);
        widget.Guided("a");
        var other = canvas.AddPinned("above", Anchors.Center, x, y + 70, 80, 40);
        if (above == "text")
            other.Write(TextStyle.Hud(24)).Text = "Bag";
        else if (above == "item")
            other.AddComponent<ItemTooltipTrigger>();
        var quest = Guided("""{"type": "ui_highlight", "ui_target_id": "a", "scope": "any"}""");
        quest.Activate();
        _ = new QuestAssistService(play.Game, [quest], null);
        play.Run(0.5);

        var arrow = play.Game.UiAssistHighlighter.Instance!.GetComponentInChildren<HighlightArrow>()!.Pointer;
        Assert.True(arrow.ActiveInHierarchy);
        var direction = arrow.Transform.DirectionToWorld(Vector3.UnitY);
        Assert.Equal((side, up), ((int)MathF.Round(direction.X), (int)MathF.Round(direction.Y)));
    }

    /// <summary>Guidance offers the close button only when the window's task is done.</summary>
    [Fact]
    public void CloseButtonIsOfferedOnlyAfterATaskWasCompletedInTheWindow()
    {
        using var play = new PlayFixture();
        StartAt(play, "05_hatchet");
        play.Battle.OpenDialog("craft");
        play.Run(1);
        Assert.Null(play.MarkedWidget);
        play.Battle.Character.Inventories.Give("hatchet", 1);
        play.Run(1);
        Assert.Equal("ui_screen_close_button", play.MarkedWidget);
    }

    /// <summary>In build mode there is no trail, and the next material is out of sight.</summary>
    [Fact]
    public void BuildModeIsLeftOnceItsTaskIsDone()
    {
        using var play = new PlayFixture(
            static game => game.StartQuests(),
            """
            {"quests": {
                "quest_tutorial_step_01_wood": {"start_requirement": {"type": "false"}},
                "quest_16_frame": {"start_requirement": {"type": "true"}}
            }}
            """
        );
        var player = play.Game.Player!;
        play.Battle.BattleUiController.Container.BuilderUiController.Open();
        play.Run(1);
        Assert.True(play.Game.ModelView.BuilderModeModelView.IsBuilderMode);
        Assert.Null(play.MarkedWidget);

        play.Battle.Location.AddFurniture(player, "furniture_sledge_frame", 15, 14);
        play.Run(1);
        Assert.Equal("quest_16_sledge", play.Game.QuestAssistService!.GuidedQuest?.Id);
        Assert.Equal("ui_builder_close_button", play.MarkedWidget);
    }

    [Theory]
    [InlineData("01_wood", 4)]
    [InlineData("02", 4)]
    [InlineData("03", 4)]
    [InlineData("06_ruins", -8)]
    [InlineData("08_trip", 4)]
    public void TaskInTheClearingHasATrail(string step, float x)
    {
        using var play = new PlayFixture();
        StartAt(play, step);
        if (step == "02")
            play.Battle.Character.Inventories.Give("wood", 2);
        play.Teleport(new Vector3(x, 0, -8));
        play.Run(0.5);
        Assert.True(play.Battle.QuestAssistView.GlowingPath.Object.Active);
    }

    [Theory]
    [InlineData("quest_09", "Trees_01_1", "raw_meat")]
    [InlineData("quest_10_landing", "home", null)]
    [InlineData("quest_10_trade", "ferry_landing", "wood")]
    [InlineData("quest_10", "ferry_landing", null)]
    [InlineData("quest_11_sawhorse", "ferry_landing", null)]
    [InlineData("quest_11", "ferry_landing", "iron")]
    public void StoryTaskHasATrailWhereItLeadsOn(string id, string place, string? item)
    {
        using var play = new PlayFixture(game => RaidStages.GoTo(game, place));
        var (player, home) = (play.Game.Player!, play.Game.LocationsManager.GetLocation("home", 0));
        home.AddFurniture(player, "furniture_stove", 17, 21);
        player.Quests[id].Activate();
        play.Game.StartQuests();
        if (item is not null)
            play.Battle.Character.Inventories.Give(item, 4);
        play.RestartGuidance();
        play.Run(0.5);
        Assert.Equal(id, play.Game.QuestAssistService!.GuidedQuest?.Id);
        Assert.True(play.Battle.QuestAssistView.GlowingPath.Object.Active);
    }

    /// <summary>The task of surviving the herd starts together with these and has no target at home.</summary>
    [Fact]
    public void DefencesAreGuidedWhileTheHerdIsOnItsWay()
    {
        using var play = new PlayFixture();
        var quests = play.Game.Player!.Quests;
        play.Game.StartQuests();
        quests["quest_13_walls"].Activate();
        foreach (var id in (string[])["quest_13_walls", "quest_13_stakes", "quest_13_wire"])
        {
            play.Run(1);
            Assert.Equal(id, play.Game.QuestAssistService!.GuidedQuest?.Id);
            quests[id].IncCounter(play.Game.Player, quests[id].CurrentTask.CompleteAmount);
        }
    }

    [Theory]
    [InlineData(-54, false)] // Only its highest position is at the button.
    [InlineData(0, false)]
    [InlineData(60, false)]
    [InlineData(400, true)]
    public void MarkerIsHiddenWhereItSeemsToPointAtAButton(float pixelsAbove, bool isShown)
    {
        using var play = new PlayFixture();
        var button = play.Battle.BattleUiController.Container.MainUiController.Container.UseController.Object;
        Assert.Equal(isShown, IsMarkerShown(play, button, pixelsAbove));
    }

    [Theory]
    [InlineData("palette", 0, false)]
    [InlineData("palette", 80, false)]
    [InlineData("palette", 400, true)]
    [InlineData("close", -110, false)] // Only its upper end is under the button.
    [InlineData("close", -300, true)]
    public void MarkerIsHiddenWhereBuildModeWouldCutItOff(string widget, float pixelsAbove, bool isShown)
    {
        using var play = new PlayFixture();
        play.Battle.BattleUiModelView.UiSelection.Item = UiState.Builder;
        play.Run(1);
        var builder = play.Battle.BattleUiController.Container.BuilderUiController.Container;
        var covering = widget == "palette" ? builder.BuildTab.Object.Parent! : builder.CloseButton.Object;
        Assert.Equal(isShown, IsMarkerShown(play, covering, pixelsAbove));
    }

    /// <summary>Places the marker's lowest position at a distance from the middle of a widget.</summary>
    static bool IsMarkerShown(PlayFixture play, SceneObject widget, float pixelsAbove)
    {
        var view = play.Battle.QuestAssistView;
        var (origin, direction) = play.Battle.BattleUiController.MainCamera.ScreenToRay(
            play.World.Interface.WorldToScreen(new Vector3(WidgetBox.Of(widget.Rect).Center, 0))
                + Vector2.UnitY * pixelsAbove
        );
        view.SetMarkerAnimationParams(1, 1.5f);
        view.SetMarkerPosition(origin + direction * ((1 - origin.Y) / direction.Y) - Vector3.UnitY, isVisible: true);
        view.TargetMarker.Update();
        return view.TargetMarker.Sight!.Value.Arrow.Enabled;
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
        using var play = new PlayFixture();
        var (player, location, view) = (play.Game.Player!, play.Battle.Location, play.Battle.QuestAssistView);
        play.Game.StartQuests();
        player.Character.Inventories.Give("furniture_stakes", 1);
        player.Quests["quest_13_stakes"].Activate();
        play.RestartGuidance();
        play.Teleport(new Vector3(8, 0, -8));
        player.GlobalMapMovement.Events["horde"].SetTs(secondsLeft);
        play.RunUntil(() => location.CheckTrigger("stampede") == (secondsLeft == 0), 4);
        play.Run(1);
        Assert.Equal((guided, widget), (play.Game.QuestAssistService!.GuidedQuest?.Id, play.MarkedWidget));
        Assert.Equal(leadsIntoTheHut ? location.Description.Hut : null, view.MarkedPoint);

        play.Teleport(location.Description.Hut);
        play.Run(1);
        Assert.Equal((widget, null), (play.MarkedWidget, view.MarkedPoint));
    }

    [Theory]
    [InlineData(null, 0)]
    [InlineData("quest_13_stakes", 0)]
    [InlineData("quest_thirst", 90)]
    public void OnlyWhatPreparesForTheHerdIsGuidedWhileItIsOnItsWay(string? preparation, double thirst)
    {
        using var play = new PlayFixture();
        var (player, view) = (play.Game.Player!, play.Battle.QuestAssistView);
        var herd = player.GlobalMapMovement.Events["horde"];
        play.Game.StartQuests();
        player.Quests["quest_10_landing"].Activate();
        if (preparation == "quest_13_stakes")
            player.Quests[preparation].Activate();
        play.RestartGuidance();
        play.Run(1);
        Assert.Equal(("quest_10_landing", true), (GetGuidedQuest(), view.GlowingPath.Object.Active));

        player.Character.Stats["thirst"].SetAmount(thirst);
        herd.SetTs(100);
        play.Run(1.5);
        var isShown = view.GlowingPath.Object.Active || play.MarkedWidget is not null;
        Assert.Equal((preparation, preparation is not null), (GetGuidedQuest(), isShown));

        player.Character.Stats["thirst"].SetAmount(0);
        herd.End();
        play.Run(1.5);
        Assert.Equal("quest_10_landing", GetGuidedQuest());

        string? GetGuidedQuest() => play.Game.QuestAssistService!.GuidedQuest?.Id;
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
        using var play = new PlayFixture();
        var (player, home) = (play.Game.Player!, play.Battle.Location);
        foreach (var animal in home.Characters.Where(other => other != play.Battle.Character).ToList())
            home.Characters.RemoveItem(animal);
        foreach (var kind in (string[])["berry_bush", "mushroom_patch"])
        foreach (var resource in home.ResourceObjects[kind].ToList())
            home.ResourceObjects.RemoveItem(resource);
        var crate = home.LootObjects.Single().Inventories;
        crate.ClearCells();
        Give(crate, stored);
        player.Character.Inventories.ClearCells();
        player.Character.Inventories.Give("furniture_stakes", 1);
        play.Game.StartQuests();
        player.Quests["quest_13_stakes"].Activate();
        player.GlobalMapMovement.Events["horde"].SetTs(100);
        play.RestartGuidance();
        play.Run(1);

        player.Character.Stats[need].SetAmount(90);
        play.Run(1.5);

        var service = play.Game.QuestAssistService!;
        Assert.True(player.Quests[$"quest_{need}"].IsInProgress);
        Assert.Equal((guided, reason), (service.GuidedQuest?.Id, service.Reason?.Translate(play.World.Texts)));
        Assert.True(play.Battle.QuestAssistView.GlowingPath.Object.Active || play.MarkedWidget is not null);
    }

    [Theory]
    [InlineData("home")]
    [InlineData("Trees_01_1")]
    public void ThirstyPlayerIsLedThroughEveryStepToADrink(string place)
    {
        using var play = new PlayFixture(game => RaidStages.GoTo(game, place));
        var (player, bag) = (play.Game.Player!, play.Battle.Character.Inventories);
        bag.ClearCells();
        play.Game.StartQuests();
        player.Quests["long_table"].Activate();
        play.RestartGuidance();
        play.Run(1);
        Assert.Equal("long_table", GetGuidedQuest());

        player.Character.Stats["thirst"].SetAmount(85);
        play.Run(1);
        AssertGuided("First: 3 Yarrow, for Yarrow Tea", widget: null);
        bag.Give("herbs", 3);
        bag.Give("berries", 1);
        play.Run(1);
        AssertGuided("First: 2 Wood, for Yarrow Tea", widget: null);
        bag.Give("wood", 2);
        play.Run(1.5);
        AssertGuided("First: Campfire, for Yarrow Tea", widget: null);
        Assert.Equal(play.Battle.Location.FirePosition, play.Battle.QuestAssistView.MarkedPoint);
        player.Character.States["warming"].Activate(player.Character);
        play.Run(1.5);
        AssertGuided("First: Yarrow Tea", "ui_hud_craft_button");
        bag.Give("herbal_tea", 1);
        play.Run(1.5);
        AssertGuided(null, "ui_hud_bag_button");

        player.Character.Stats["thirst"].SetAmount(79);
        play.Run(2);
        Assert.Equal("long_table", GetGuidedQuest());

        string? GetGuidedQuest() => play.Game.QuestAssistService!.GuidedQuest?.Id;

        void AssertGuided(string? reason, string? widget)
        {
            var service = play.Game.QuestAssistService!;
            Assert.Equal(
                ("quest_thirst", reason, widget, widget is null),
                (
                    GetGuidedQuest(),
                    service.Reason?.Translate(play.World.Texts),
                    play.MarkedWidget,
                    play.Battle.QuestAssistView.GlowingPath.Object.Active
                )
            );
        }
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
        using var play = new PlayFixture(game => RaidStages.GoTo(game, place));
        var (player, bag) = (play.Game.Player!, play.Battle.Character.Inventories);
        play.Game.StartQuests();
        bag.ClearCells();
        foreach (var tool in (string[])["iron_axe", "c4_explosive"])
            bag.Give(tool, 1);
        foreach (var id in (string[])["long_table", "deep_seed"])
            player.Quests[id].Activate();
        play.RestartGuidance();
        player.Character.Stats["thirst"].SetAmount(thirst);
        play.Run(1.5);
        Assert.Equal(expected, play.Game.QuestAssistService!.GuidedQuest?.Id);
    }

    [Fact]
    public void NeedIsATaskOnlyAfterTheFightAndTheFirstOneKeepsTheTrail()
    {
        using var play = new PlayFixture();
        var (player, stats) = (play.Game.Player!, play.Game.Player!.Character.Stats);
        play.Game.StartQuests();
        var wolf = FightStages.Spawn(play.Battle, "wolf", play.Battle.Character.Position + new Vector3(12, 0, 0));
        wolf.SetBehaviour(play.Battle.Character.Behaviour.Description);
        wolf.States.Activate(StateIds.Fighting);
        stats["hunger"].SetAmount(90);
        play.Run(1);
        Assert.False(player.Quests["quest_hunger"].IsInProgress);

        wolf.Stats["health"].SetAmount(0);
        play.Run(1);
        stats["thirst"].SetAmount(90);
        play.Run(1);
        Assert.True(player.Quests["quest_thirst"].IsInProgress);
        Assert.Equal("quest_hunger", play.Game.QuestAssistService!.GuidedQuest?.Id);
    }

    /// <summary>The first enemy of the location's list is the farther one.</summary>
    [Fact]
    public void TrailLeadsToAnAttackerAndOtherwiseToTheNearestEnemy()
    {
        using var play = new PlayFixture();
        var start = play.Battle.Character.Position;
        var (west, east) = (Spawn(-14), Spawn(8));
        Guide(play, Guided("""{"type": "npc", "npc_avatar": "raider"}"""));
        AssertMarked(east);

        // A little nearer to the other one: the trail does not turn back.
        play.Teleport(start - Vector3.UnitX * 4);
        AssertMarked(east);
        play.Teleport(start - Vector3.UnitX * 10);
        AssertMarked(west);

        east.States.Activate(StateIds.Fighting);
        AssertMarked(east);
        east.Stats["health"].SetAmount(0);
        AssertMarked(west);

        CharacterModel Spawn(float x)
        {
            var raider = FightStages.Spawn(play.Battle, "raider", start + Vector3.UnitX * x);
            raider.SetBehaviour(play.Battle.Character.Behaviour.Description);
            return raider;
        }

        void AssertMarked(CharacterModel raider)
        {
            play.Run(0.2);
            Assert.Equal(raider.Position, play.Battle.QuestAssistView.MarkedPoint);
        }
    }

    [Fact]
    public void TrailLeadsToTheLeversThatOpenTheWayToTheSafe()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "reaver_stockade"));
        var (player, location) = (play.Game.Player!, play.Battle.Location);
        play.Game.StartQuests();
        player.Character.Inventories.Give("iron_axe", 1);
        player.Character.Inventories.Give("c4_explosive", 1);
        player.Quests["quest_17"].Activate();
        play.RestartGuidance();
        AssertTrailLeadsTo(play, new Vector3(6.4f, 0, -7.1f));

        location.SetTrigger("stores_gate_open", true);
        AssertTrailLeadsTo(play, new Vector3(-16, 0, 12.9f));

        location.SetTrigger("inner_gate_open", true);
        play.Teleport(new Vector3(-1, 0, -9));
        AssertTrailLeadsTo(play, new Vector3(5, 0, 9));
    }

    [Fact]
    public void TrailLeadsThroughTheClosedGateAndDoorToTheChest()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "old_quarry"));
        var location = play.Battle.Location;
        foreach (var reaver in location.Characters.ToList())
            location.Characters.RemoveItem(reaver);
        Guide(play, Guided("""{"type": "errand", "items": {"leather": 2}}"""));
        AssertTrailLeadsTo(play, new Vector3(-18, 0, -17));

        location.SetTrigger("yard_open", true);
        AssertTrailLeadsTo(play, new Vector3(-22, 0, -12));

        location.SetTrigger("bunkhouse_open", true);
        AssertTrailLeadsTo(play, location.LootObjects.Single(static chest => chest.Id == "bunkhouse_chest").Position);
    }

    [Fact]
    public void NothingLeadsToAWallWithABurningChargeOrAsksForAnotherOne()
    {
        using var play = EnterOpenStockade();
        var (player, location, view) = (play.Game.Player!, play.Battle.Location, play.Battle.QuestAssistView);
        player.Character.Inventories.ClearCells();
        player.Character.Inventories.Give("c4_explosive", 1);
        var keep = location.Builder.Walls.Single(static wall => wall is { X: 33, Y: 34 });
        play.Teleport(location.GetWorldPosition(keep) - Vector3.UnitZ);
        Guide(play, player.Quests["quest_17"]);
        play.Run(1);
        Assert.NotNull(view.MarkedPoint);

        play.Battle.BattleContext.AddAction("start_siege_c4", player.Character, keep);
        play.RunUntil(() => keep.GetValue<bool>(PropertyKeys.IsBombed), 2);
        play.Run(1);
        Assert.Equal((null, null), (view.MarkedPoint, play.MarkedWidget));

        play.Teleport(new Vector3(5, 0, -2));
        play.RunUntil(() => keep.IsBroken, 5);
        play.Run(1);
        Assert.Equal((true, null), (view.GlowingPath.Object.Active, play.MarkedWidget));
    }

    [Theory]
    [InlineData("ferry_landing", "08_trip")]
    [InlineData("Trees_01_1", "06")]
    public void TutorialLeadsOutOfAPlaceWhereItsStepCannotBeDone(string place, string step)
    {
        using var play = new PlayFixture(game => RaidStages.GoTo(game, place));
        StartAt(play, step);
        play.Battle.Character.Inventories.Give("furniture_bed", 1);
        play.Run(1);
        var (view, size) = (play.Battle.QuestAssistView, play.Battle.Location.Description);
        Assert.True(view.GlowingPath.Object.Active);
        var marked = view.MarkedPoint!.Value;
        Assert.True(Math.Abs(marked.X) > size.MaxBorderX || Math.Abs(marked.Z) > size.MaxBorderZ);
    }

    [Fact]
    public void TrailLeadsOutOfTheClosedHutThroughItsDoor()
    {
        using var play = new PlayFixture();
        CloseHut(play);
        StartAt(play, "08_trip");
        play.Teleport(new Vector3(1, 0, 5));
        play.Run(1);
        AssertTrailLeadsThroughTheDoor(play);
    }

    /// <summary>The shortest way to within two metres of the stove ends outside the wall behind it.</summary>
    [Fact]
    public void TrailToAStoveAtTheWallLeadsIntoTheHut()
    {
        using var play = new PlayFixture();
        CloseHut(play);
        play.Battle.Location.AddFurniture(play.Game.Player!, "furniture_stove", 17, 21);
        var quest = Guided("""{"type": "furniture", "furniture_id": "furniture_stove"}""");
        play.Teleport(new Vector3(-15, 0, 5));
        Guide(play, quest);
        play.Run(0.5);
        AssertTrailLeadsThroughTheDoor(play);
    }

    [Theory]
    [InlineData("junk_beams")]
    [InlineData("junk_rubble")]
    public void TrailLeadsToAFloorUnderJunk(string junk)
    {
        using var play = new PlayFixture();
        var home = play.Battle.Location;
        var floor = home.GetWorldPosition(home.Builder.Furnitures.OfKind(junk).First());
        Guide(play, Guided($$"""{"type": "world_point", "position": [{{floor.X}}, 0, {{floor.Z}}]}"""));
        play.Run(0.5);
        Assert.True(play.Battle.QuestAssistView.GlowingPath.Object.Active);
    }

    /// <summary>Between the corners of a bed and a table in diagonal cells, 0.62 m are free. Animals need more.</summary>
    [Fact]
    public void TrailLeadsBetweenCornersOfFurnitureWhereThePlayerFits()
    {
        using var home = new BuildingFixture();
        const int X = BuildingFixture.X;
        const int Y = BuildingFixture.Y;
        home.AddFurniture("furniture_bed");
        home.AddFurniture("furniture_trestles", X + 1, Y + 1);
        var (from, to) = (home.PositionOf(X + 1, Y), home.PositionOf(X, Y + 1));
        var gap = (from + to) / 2;
        home.Teleport(from);
        Guide(home.Play, Guided($$"""{"type": "world_point", "position": [{{to.X}}, 0, {{to.Z}}]}"""));
        home.Play.Run(0.5);

        var trail = home.Battle.QuestAssistView.GlowingPath;
        Assert.True(trail.Object.Active);
        Assert.All(trail.Points.ToArray(), point => Assert.InRange(point.GroundDistance(gap), 0, 1.5f));
        Assert.True(NavMeshHelper.ComputePathLength(NavMeshHelper.FindPath(from, to, 0.3f)!) > 5);

        home.Teleport(from + new Vector3(0.3f, 0, 0.3f));
        home.Play.World.Input.Press(Key.A);
        home.Play.Run(1);
        Assert.InRange(home.Battle.Character.Position.GroundDistance(from), 2.5f, 10);
    }

    static void CloseHut(PlayFixture play)
    {
        var builder = play.Battle.Location.Builder;
        foreach (var wreck in builder.Walls.Where(static wall => wall.IsBroken).ToList())
        {
            builder.RemoveWall(wreck, sendEvent: true, useFx: false);
            var wall = play.Game.References.BuilderWalls["simple"];
            builder.BuildGradeWall(play.Game.Player!, wreck.X, wreck.Y, wall, gradeIndex: 0, sendEvent: true);
        }
    }

    static void AssertTrailLeadsTo(PlayFixture play, Vector3 target)
    {
        play.Run(1.5);
        var view = play.Battle.QuestAssistView;
        Assert.Equal((target, true), (view.MarkedPoint, view.GlowingPath.Object.Active));
    }

    static void AssertTrailLeadsThroughTheDoor(PlayFixture play)
    {
        var (door, path) = (new Vector3(-1, 0, 2), play.Battle.QuestAssistView.GlowingPath);
        Assert.True(path.Object.Active);
        Assert.Contains(path.Points.ToArray(), point => Vector3.Distance(point with { Y = 0 }, door) < 1.2f);
    }

    [Fact]
    public void FlagTutorialMarksItsTargetThenTheExitAndThenEnds()
    {
        using var play = new PlayFixture(data: QuestStages.FlagTutorial);
        var (player, scene) = (play.Game.Player!, play.Battle.Object);
        var (marker, arrow) = (Find<TutorialTargetController>(), Find<TutorialExitController>());
        play.Run(1.5);
        var crate = play.Battle.Location.LootObjects["hut_crate"].Single();
        Assert.True(marker.ShowOnTarget && Vector3.Distance(marker.Root.Transform.Position, crate.Position) < 1);

        player.BoolFlags["searched"].SetActive(true);
        play.Teleport(new Vector3(36, 0, 5));
        play.Run(2);
        Assert.False(marker.ShowOnTarget);
        Assert.Equal(90, arrow.CurrentAngle, 1f);
        Assert.Equal(41, Find<TutorialExitLabelTargetController>().Root.Transform.Position.X);

        // A second change must not start a second wait, which would outlive the tutorial.
        player.BoolFlags["searched"].SetActive(false);
        player.BoolFlags["left"].SetActive(true);
        play.Battle.OpenDialog("stats");
        play.Run(0.5);
        play.Battle.DialogsController.HideDialog();
        play.Run(0.5);
        Assert.False(marker.Exists() || arrow.Exists());
        Assert.DoesNotContain(scene.GetComponentsInChildren<Label>(), static label => label.Text == "Way out");

        T Find<T>()
            where T : class => scene.GetComponentInChildren<T>()!;
    }

    /// <summary>Enters the stockade with its front gate broken and its inner gate open.</summary>
    static PlayFixture EnterOpenStockade()
    {
        var play = new PlayFixture(static game => RaidStages.GoTo(game, "reaver_stockade"));
        var location = play.Battle.Location;
        location
            .Builder.Walls.Single(static wall => wall is { X: 27, Y: 12 })
            .DamageBuilding(play.Game.Player!, location, 10000, awardSiegeReward: false);
        location.SetTrigger("inner_gate_open", true);
        play.Run(2);
        return play;
    }

    static void StartAt(PlayFixture play, string step)
    {
        QuestStages.StartAt(play.Game, step);
        play.RestartGuidance();
    }

    static string PointAt(int x, int y = 0) => $$"""{"type": "world_point", "position": [{{x}}, {{y}}, -8]}""";

    /// <summary>Starts quests and follows them in the fixture's location.</summary>
    static QuestAssistService Guide(PlayFixture play, params Quest[] quests)
    {
        foreach (var quest in quests)
            quest.Activate();
        var service = new QuestAssistService(play.Game, quests, null);
        service.SwitchToLocationContext(play.GuidanceContext);
        return service;
    }

    static void LearnEverySkill(Player player)
    {
        foreach (var skill in player.Researches.ResearchDictionary.Values)
            skill.Buy(player);
    }

    static void Accept(Player player, string contract)
    {
        var contracts = player.ContractBoardModels["ferry_landing"].ContractsCollection;
        contracts.Add(contract);
        contracts[^1].Activate(player);
    }

    static IWorkbench AddStation(PlayFixture play, string name)
    {
        var station = play.Battle.Location.AddFurniture(play.Game.Player!, $"furniture_{name}", 15, 14);
        return ((WorkbenchFurnitureBuilding)station).Workbench;
    }

    /// <param name="items">Such as "plank 6,rope 2".</param>
    static void Give(IInventories receiver, string items)
    {
        foreach (var item in items.Split(',', StringSplitOptions.RemoveEmptyEntries))
            receiver.Give(item.Split(' ')[0], int.Parse(item.Split(' ')[1]));
    }

    static IInventoryCell? FindMarkedCell(PlayFixture play)
    {
        var marked = play.Game.UiAssistHighlighter.ActiveTarget?.Object;
        return play.Game.InventoryViewModel.Slots.FirstOrDefault(slot => slot.Value.Object == marked).Key;
    }

    static List<string> GetNotices(PlayFixture play) =>
        [
            .. play
                .Battle.Object.GetComponentsInChildren<NotifyHudController>()
                .Where(static notice => notice.Root.Active)
                .Select(static notice => notice.Label.Text),
        ];

    /// <summary>Returns the line below a task that says why the trail leads elsewhere.</summary>
    static string? FindHint(PlayFixture play, string task) =>
        play
            .Battle.Object.GetComponentsInChildren<QuestListItemController>()
            .Where(entry => entry.QuestViewController.Quest?.Id == task && entry.DetourHint.Object.Active)
            .Select(static entry => entry.DetourHint.Text)
            .SingleOrDefault();

    static Quest Guided(string assist) =>
        new(
            new QuestDescription(
                "test",
                JsonReader.ReadNode(
                    $$"""{"task": {"autocomplete": true, "complete_amount": 1, "post_tutorial_guidance": true, "assist": {{assist}} } }"""
                )
            ),
            new DataNode()
        );
}
