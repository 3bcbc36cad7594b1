using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>The frame and the arrow at buttons and item cells.</summary>
public sealed class GuidedWidgetTests : GuidanceFixture
{
    /// <summary>Build mode starts at the player, so it is of no use far from the hut.</summary>
    [Theory]
    [InlineData("furniture_stove", false)]
    [InlineData("furniture_chest_small", true)]
    public void FinishedFurnitureLeadsToTheHutBeforeTheBuildButton(string furniture, bool needsFloor)
    {
        Enter();
        Bag.Give(furniture, 1);
        Play.Teleport(new Vector3(20, 0, -14));
        Guide($$"""{"type": "errand", "furniture": "{{furniture}}"}""");
        Play.Run(1);
        Assert.Equal((null, true), (MarkedWidget, HasTrail));
        var hut = Play.Game.References.Locations["home"].Hut;
        Assert.Equal(needsFloor, MarkedPoint == hut);

        Play.Teleport(new Vector3(2, 0, -2));
        Play.Run(1);
        Assert.Equal("ui_hud_build_button", MarkedWidget);
    }

    /// <summary>Home gives a player without a herb bed one after a second.</summary>
    [Theory]
    [InlineData("plank 4,fibre 4", null)]
    [InlineData("furniture_herb_bed 1", "ui_hud_build_button")]
    public void HerbBedForTheBarleyIsPlacedAndNotCrafted(string carried, string? expected)
    {
        Enter();
        Give(Bag, carried);
        Player.Researches.ResearchDictionary["gardening"].Buy(Player);
        Play.Teleport(new Vector3(2, 0, -2));
        Guide(Player.Quests["quest_19_bed"]);
        Play.Run(0.5);
        Assert.Equal(expected, MarkedWidget);
    }

    [Theory]
    [InlineData("pup_hound 1", true, "ui_hud_bag_button")]
    [InlineData("pup_ember 1", true, "ui_hud_bag_button")]
    [InlineData("foundling 1", true, null)]
    [InlineData("pup_hound 1,furniture_kennel 1", false, "ui_hud_build_button")]
    public void AnyPupInTheBagIsAdoptedOnceAKennelStands(string carried, bool hasKennel, string? expected)
    {
        Enter();
        if (hasKennel)
            Location.AddFurniture(Player, "furniture_kennel", 15, 14);
        Give(Bag, carried);
        Play.Teleport(new Vector3(2, 0, -2));
        Guide(Player.Quests["quest_12"]);
        Play.Run(0.5);
        Assert.Equal(expected, MarkedWidget);
    }

    [Fact]
    public void LostHatchetIsCraftedAgainBeforeTheSpruceIsFelled()
    {
        Enter();
        Bag.ClearCells();
        Give(Bag, "wood 2,flint 1,fibre 3");
        Play.StartTutorialAt("05");
        Play.Run(0.5);
        Assert.Equal("ui_hud_craft_button", MarkedWidget);
        Bag.Give("hatchet", 1);
        Play.Run(1.5);
        Assert.Equal((null, true), (MarkedWidget, HasTrail));
    }

    /// <summary>The task asks for as many walls as the hut had at first.</summary>
    [Fact]
    public void HutWithTooFewWallsLeadsToTheBuildButtonOnceAllAreUpgraded()
    {
        Enter();
        var builder = Location.Builder;
        builder.RemoveWall(builder.Walls.First(), sendEvent: true, useFx: false);
        foreach (var part in builder.Foundaments.Concat(builder.Walls).ToList())
            part.Grade(Player);
        Guide(Player.Quests["quest_13_walls"]);
        Play.Run(0.5);
        Assert.Equal("ui_hud_build_button", MarkedWidget);
    }

    [Theory]
    [InlineData(0, false, "ui_hud_shop_button")]
    [InlineData(40, true, null)]
    public void FullBagIsEmptiedBeforeTheParcelIsTaken(int clubs, bool leadsToCrate, string? button)
    {
        Enter();
        Player.ShopInbox.Add("spear", 1);
        Bag.Give("club", clubs);
        Guide(Player.Quests["quest_tutorial_step_07_parcel"]);
        Play.Run(0.5);
        Assert.Equal((leadsToCrate, button), (MarkedPoint is not null, MarkedWidget));
    }

    [Fact]
    public void StationThatWaitsInTheInboxIsTakenThere()
    {
        Enter();
        Player.ShopInbox.Add("furniture_stove", 1);
        Guide("""{"type": "errand", "furniture": "furniture_stove"}""");
        Play.Run(0.5);
        Assert.Equal("ui_hud_shop_button", MarkedWidget);
        Battle.OpenDialog("shop");
        Play.Run(1);
        Assert.Equal("ui_shop_category_inbox_category", MarkedWidget);
        Battle.OpenDialog("shop", new() { ["category"] = "inbox_category" });
        Play.Run(1);
        Assert.Equal("furniture_stove", MarkedWidget);
    }

    [Theory]
    [InlineData("shop_inbox", "ui_hud_shop_button")]
    [InlineData("nowhere", null)]
    public void SeedThatWaitsInTheInboxIsTakenThere(string place, string? expected)
    {
        Enter();
        Location.AddFurniture(Player, "furniture_herb_bed", 15, 14);
        if (place == "shop_inbox")
            Player.ShopInbox.Add("barley", 1);
        Guide(Player.Quests["quest_19"]);
        Play.Run(0.5);
        Assert.Equal(expected, MarkedWidget);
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
        Enter();
        Player.Researches.ResearchDictionary["joinery"].Buy(Player);
        Play.Teleport(new Vector3(2, 0, -2));
        Location.LootObjects.Single().Inventories.Give("club", 40);
        Bag.ClearCells();
        Give(Bag, carried);
        Bag.Give("club", 40);
        Guide(Fetch("stone", 5));
        Play.Run(0.5);
        Assert.Equal((reason, button), (Service.Reason?.Term, MarkedWidget));
        Battle.OpenDialog("craft");
        Play.Run(1);
        Assert.Equal(inCraftWindow, MarkedWidget);
    }

    [Fact]
    public void CraftWindowLeadsToTheFoodInTheBag()
    {
        Enter();
        Bag.Give("bread", 1);
        Guide("""{"type": "errand", "use_any": ["bread"]}""");
        Battle.OpenDialog("craft");
        Play.Run(1);
        var tab = Play.Game.UiAssistHighlighter.ActiveTarget!.Object.GetComponent<TabView>()!;
        Battle.OpenDialog(tab.Id);
        Play.Run(1);
        Assert.Equal("bread", FindMarkedCell()?.Stack?.Id);
    }

    [Theory]
    [InlineData("loot", "bone")]
    [InlineData("character", null)]
    public void OpenChestMarksASpareMaterialOfAFullBag(string source, string? expected)
    {
        Enter();
        Bag.ClearCells();
        Bag.Give("bone", 20);
        Bag.Give("club", 40);
        Guide(Fetch("stone", 5));
        OpenCrate(source);
        Assert.Equal(expected, FindMarkedCell()?.Stack?.Id);
    }

    /// <summary>There is more resin to spare than bones. It would be taken out again at once.</summary>
    [Fact]
    public void FullBagKeepsTheFuelForAStationThatHasNone()
    {
        Enter();
        AddStation("stove").InputInventories.Give("raw_meat", 1);
        Bag.ClearCells();
        Bag.Give("resin", 9);
        Bag.Give("bone", 2);
        Bag.Give("club", 40);
        Guide("""{"type": "errand", "items": {"stone": 1, "cooked_meat": 1} }""");
        OpenCrate("loot");
        Assert.Equal("bone", FindMarkedCell()?.Stack?.Id);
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
        Enter();
        var bench = AddStation(station);
        Bag.ClearCells();
        foreach (var item in carried.Split(' '))
            Bag.Give(item, 2);
        Guide(Fetch(needed.Split(' ')[0], int.Parse(needed.Split(' ')[1])));
        Battle.OpenDialog("conversion", new() { ["workbench"] = bench });

        List<string> seen = [];
        for (var i = marked.Split(", ").Length; i > 0; i--)
        {
            Play.Run(1);
            seen.Add(Marked());
            if (Bag.Cells.FirstOrDefault(static cell => !cell.IsEmpty)?.Stack?.Id is { } item)
            {
                // The last item is the fuel.
                var input =
                    bench is FuelWorkbench stove && carried.EndsWith(item)
                        ? stove.FuelInventories
                        : bench.InputInventories;
                input.Give(item, 2);
                Bag.RemoveStackAmount(item, 2);
            }
            else
                Play.Game.Context.TsNow!.Update(100);
        }
        Assert.Equal(marked, string.Join(", ", seen));

        string Marked()
        {
            var target = Play.Game.UiAssistHighlighter.ActiveTarget;
            var cell = FindMarkedCell();
            return target is null ? "nothing"
                : cell is null ? target.Id
                : Bag.Cells.Contains(cell) ? $"bag {cell.Stack?.Id}"
                : bench.OutputInventories.Cells.Contains(cell) ? $"output {cell.Stack?.Id}"
                : $"input {cell.Stack?.Id}";
        }
    }

    [Fact]
    public void FrameIsOnTheLargestStackOfAMaterialAndThenOnTheNext()
    {
        Enter();
        var bench = AddStation("sawhorse");
        Bag.ClearCells();
        Bag.Give("wood", 45);
        var stacks = Bag.Cells.Where(static cell => !cell.IsEmpty).ToList();
        stacks[0].Stack!.ChangeAmount(-14);
        Assert.Equal([6, 20, 5], stacks.Select(static cell => cell.Stack!.GetAmount()));
        Guide(Fetch("plank", 8));
        Battle.OpenDialog("conversion", new() { ["workbench"] = bench });
        foreach (var index in (int[])[1, 0, 2])
        {
            Play.Run(1);
            Assert.Equal(stacks[index], FindMarkedCell());
            stacks[index].Clear();
        }
    }

    [Theory]
    [InlineData("vault_root_hall", "ui_lift_vault_root_hall")]
    [InlineData("home", "ui_lift_vault_gatehouse")]
    public void LiftMarksTheFloorThatTheTaskLeadsTo(string destination, string expected)
    {
        Enter("seed_vault", 1);
        Player.Resources["sledge"].SetAmount(1);
        Guide($$"""{"type": "errand", "location_id": "{{destination}}"}""");
        Battle.BattleContext.AddAction("use_vault_lift", Hero);
        Play.Run(1.5);
        Assert.Equal(expected, MarkedWidget);
    }

    [Fact]
    public void SequenceMovesBothWaysAndItsHighlightSurvivesADestroyedWidget()
    {
        Enter();
        var quest = Guided(
            """
            {"type": "assist_sequence", "steps": [
                {"complete_requirement": {"type": "bool_flag", "flag": "berries_eaten"}, "assists": [{"type": "ui_highlight", "ui_target_id": "a", "scope": "any"}]},
                {"assists": [{"type": "ui_highlight", "ui_target_id": "b", "scope": "any"}]}
            ]}
            """
        );
        quest.Activate();
        _ = new QuestAssistService(Play.Game, [quest]);
        var (flag, highlighter) = (Player.BoolFlags["berries_eaten"], Play.Game.UiAssistHighlighter);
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
                .Rectangle(id, Battle.BattleUiController.MainCanvas.Object)
                .AddComponent(new UiAssistTarget(id))
                .Object;

        void AssertHighlightIsOn(SceneObject widget)
        {
            Play.Run(0.1);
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
        Enter();
        var canvas = Battle.BattleUiController.MainCanvas.Object;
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
        _ = new QuestAssistService(Play.Game, [quest]);
        Play.Run(0.5);

        var arrow = Play.Game.UiAssistHighlighter.Instance!.GetComponentInChildren<HighlightArrow>()!.Pointer;
        Assert.True(arrow.ActiveInHierarchy);
        var direction = arrow.Transform.DirectionToWorld(Vector3.UnitY);
        Assert.Equal((side, up), ((int)MathF.Round(direction.X), (int)MathF.Round(direction.Y)));
    }

    /// <summary>Guidance offers the close button only when the window's task is done.</summary>
    [Fact]
    public void CloseButtonIsOfferedOnlyAfterATaskWasCompletedInTheWindow()
    {
        Enter();
        Play.StartTutorialAt("05_hatchet");
        Battle.OpenDialog("craft");
        Play.Run(1);
        Assert.Null(MarkedWidget);
        Bag.Give("hatchet", 1);
        Play.Run(1);
        Assert.Equal("ui_screen_close_button", MarkedWidget);
    }

    /// <summary>In build mode there is no trail, and the next material is out of sight.</summary>
    [Fact]
    public void BuildModeIsLeftOnceItsTaskIsDone()
    {
        Enter(
            prepare: static game => game.StartQuests(),
            data: """
            {"quests": {
                "quest_tutorial_step_01_wood": {"start_requirement": {"type": "false"}},
                "quest_16_frame": {"start_requirement": {"type": "true"}}
            }}
            """
        );
        Battle.BattleUiController.Container.BuilderUiController.Open();
        Play.Run(1);
        Assert.True(Play.Game.ModelView.BuilderModeModelView.IsBuilderMode);
        Assert.Null(MarkedWidget);

        Location.AddFurniture(Player, "furniture_sledge_frame", 15, 14);
        Play.Run(1);
        Assert.Equal("quest_16_sledge", Service.GuidedQuest?.Id);
        Assert.Equal("ui_builder_close_button", MarkedWidget);
    }

    void OpenCrate(string source)
    {
        var crate = Location.LootObjects.Single().Inventories;
        Battle.OpenDialog("loot", new() { ["inventories"] = crate, ["loot_source"] = source });
        Play.Run(1);
    }

    IInventoryCell? FindMarkedCell()
    {
        var marked = Play.Game.UiAssistHighlighter.ActiveTarget?.Object;
        return Play.Game.InventoryViewModel.Slots.FirstOrDefault(slot => slot.Value.Object == marked).Key;
    }
}
