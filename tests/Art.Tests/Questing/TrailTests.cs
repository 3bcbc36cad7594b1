using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>The trail on the ground and the marker at its end.</summary>
public sealed class TrailTests : GuidanceFixture
{
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void WornOutAxeLeadsToTheAnvil(int durability, bool leads)
    {
        var anvil = PrepareToMend(durability);
        Guide(Fetch("iron_axe", 1));
        Play.Run(1);
        Assert.Equal(leads ? anvil : null, MarkedPoint);
    }

    /// <summary>The card lies in a camp, whose gates would take the rest of the axe.</summary>
    [Theory]
    [InlineData(59, true)]
    [InlineData(60, false)]
    public void WornAxeIsMendedBeforeTheWayToACamp(int durability, bool leads)
    {
        var anvil = PrepareToMend(durability);
        Bag.Give("c4_explosive", 1);
        Guide(Fetch("punched_card", 1));
        Play.Run(1);
        Assert.Equal(leads, MarkedPoint == anvil);
    }

    [Fact]
    public void FullBagLeadsToAChestAndNotToABodyOrAKennel()
    {
        Enter();
        var crate = Location.LootObjects.Single();
        var kennel = Location.AddFurniture(Player, "furniture_kennel", 14, 14);
        Play.Teleport(Location.GetWorldPosition(kennel) + Vector3.UnitZ * 3);
        Location.Characters.CreateDeadAvatar("player", Hero.Position, Player)!.Inventories.Give("wood", 1);
        Bag.Give("club", 40);
        Guide(Fetch("stone", 5));
        Play.Run(0.5);
        Assert.Equal(crate.Position, MarkedPoint);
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
        Enter();
        Bag.ClearCells();
        foreach (var other in carried.Split(',', StringSplitOptions.RemoveEmptyEntries).Append("hatchet"))
            Bag.Give(other, 1);
        Bag.Give("club", 40);
        foreach (var cell in Bag.Cells.Reverse().Take(freeCells))
            cell.Clear();
        Guide(Fetch(item, 5));
        Play.Run(0.5);
        var crate = Location.LootObjects.Single();
        Assert.Equal(leadsToCrate, MarkedPoint == crate.Position);
    }

    /// <summary>Its task counts every animal of the place, and the mire has only one bear.</summary>
    [Theory]
    [InlineData("black_mire", "contract_mire")]
    [InlineData("wolf_fell", "contract_fell")]
    [InlineData("Trees_01_1", "contract_hollow")]
    public void ContractForAnyAnimalLeadsToTheHaresThatAreLeft(string place, string contract)
    {
        Enter(place);
        foreach (var other in Location.Characters.Where(static npc => npc.AvatarDescription.Id != "hare").ToList())
            Location.Characters.RemoveItem(other);
        Accept(contract);
        Guide(WayHome);
        Play.Run(0.5);
        var marked = MarkedPoint!.Value;
        Assert.Contains(Location.Characters, npc => npc.Position.GroundDistance(marked) < 0.5f);
    }

    /// <summary>Each of these points is nearest to another edge.</summary>
    [Fact]
    public void WayOutStaysTheSameBetweenTheStationsAtHome()
    {
        Enter();
        Play.Teleport(new Vector3(-7, 0, -3));
        Guide("""{"type": "way_out", "location_id": "Trees_01_1"}""");
        Play.Run(0.5);
        var first = MarkedPoint;
        Assert.InRange(first!.Value.X, -100, -Location.Description.MaxBorderX);
        foreach (var station in (Vector3[])[new(2, 0, -11), new(12, 0, 0), new(4, 0, 14)])
        {
            Play.Teleport(station);
            Play.Run(0.5);
            Assert.Equal(first, MarkedPoint);
        }

        // Another task for the same place begins its guidance anew.
        Service.SwitchToLocationContext(Service.CurrentContext);
        Play.Run(0.5);
        Assert.Equal(first, MarkedPoint);
    }

    /// <summary>It ends where the player leaves, beyond the edge.</summary>
    [Fact]
    public void WayOutChangesToAnEdgeThatHasBecomeNearer()
    {
        Enter("Trees_01_1");
        var (x, z, beyond) = (
            Location.Description.MaxBorderX,
            Location.Description.MaxBorderZ,
            Location.Description.LeaveBorder
        );
        Play.Teleport(new Vector3(x - 10, 0, 0));
        Guide(WayHome);
        Play.Run(0.5);
        Assert.InRange(MarkedPoint!.Value.X, x + beyond, x + 20);

        // About as far from the first edge as before.
        Play.Teleport(new Vector3(x - 13, 0, z - 5));
        Play.Run(0.5);
        Assert.InRange(MarkedPoint!.Value.Z, z + beyond, z + 20);
    }

    [Theory]
    [InlineData("quest_18_stores")]
    [InlineData("quest_18")]
    [InlineData("quest_19_lever")]
    [InlineData("quest_19_stump")]
    [InlineData("quest_19_seed")]
    public void TasksInTheVaultBeginWithACardWhileItsDoorsAreLocked(string quest)
    {
        Enter("seed_vault");
        var cardReader = new Vector3(3, 0, 10.6f);
        Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(Player.TsNow.Now - 9999);
        Bag.ClearCells();
        Bag.Give("punched_card", 1);
        Guide(Player.Quests[quest]);
        Play.Run(1);
        Assert.Equal(cardReader, MarkedPoint);

        Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(Player.TsNow.Now);
        Play.Run(1.5);
        Assert.NotEqual(cardReader, MarkedPoint);
    }

    /// <summary>Resource "vault_card_running": 2 while a card that was fed after the ending has not opened its chest.</summary>
    [Theory]
    [InlineData(1, true, "lift")]
    [InlineData(2, true, "vault_fire_chest")]
    [InlineData(2, false, "vault_seed_chest")]
    public void SeedOfTheDeepVaultLeadsToANewCardOnceTheChestIsEmpty(int card, bool isStumpAlive, string expected)
    {
        Enter("seed_vault", 3);
        Player.References.Rewards["run_vault_card"].Award(Player);
        Player.Resources["vault_card_running"].SetAmount(card);
        Player.Resources["mother_stump_burnt"].SetAmount(1);
        // The torch of a new player would do.
        Bag.ClearCells();
        if (!isStumpAlive)
            Location.Characters.RemoveItem(
                Location.Characters.Single(static npc => npc.AvatarDescription.Id == "mother_stump")
            );
        Guide(Player.Quests["long_table"], Player.Quests["deep_seed"]);
        Play.Run(1);
        var target = expected == "lift" ? Location.Description.Lift : Location.LootObjects[expected].Single().Position;
        Assert.Equal(target, MarkedPoint);

        if (expected == "lift")
            return;
        Location.LootObjects[expected].Single().Inventories.ClearCells();
        Play.Run(1.5);
        Assert.NotEqual(target, MarkedPoint);
    }

    [Fact]
    public void NoTaskLeadsAwayFromTheMillerUntilHeIsSaved()
    {
        Enter("stranded_miller");
        Guide(WayHome);
        foreach (
            var (trigger, isGuided) in ((string, bool)[])[("", false), ("miller_ready", false), ("miller_saved", true)]
        )
        {
            Location.SetTrigger(trigger, true);
            Play.Run(0.5);
            Assert.Equal(isGuided, MarkedPoint is not null);
        }
    }

    [Fact]
    public void TaskToSaveTheMillerLeadsToHimBeforeTheAttacks()
    {
        Enter("stranded_miller");
        Guide(Guided(WayHome), Player.Quests["quest_16"]);
        Play.Run(1);
        var miller = Location.Characters.Single(static npc => npc.AvatarDescription.Id == "wave_event_2_main_npc");
        Assert.InRange(Vector3.Distance(miller.Position, MarkedPoint!.Value), 0, 1);
    }

    [Fact]
    public void TrailStaysAtACrateUntilItsMaskIsTaken()
    {
        Enter("seed_vault", 1);
        Guide(
            """
            {"type": "errand", "take_along": ["spore_mask"], "location_id": "vault_stores",
             "targets": [{"type": "world_point", "position": [1, 0, 1]}]}
            """
        );
        var crate = Location.LootObjects.Single(static loot => loot.Id == "vault_delivery");
        crate.UnlockModel.SetState(true);
        Play.Run(1);
        Assert.Equal(crate.Position, MarkedPoint);

        crate.Inventories.ClearCells();
        Play.Run(1);
        Assert.Equal(new Vector3(1, 0, 1), MarkedPoint);
    }

    [Fact]
    public void TrailLeadsToTheThiefWhoTookWhatTheTaskNeeds()
    {
        Enter("lost_sledge");
        var thief = FightStages.Spawn(Battle, "thief", new Vector3(6, 0, 6));
        thief.Inventories.Give("furniture_stove", 1);
        Guide("""{"type": "errand", "furniture": "furniture_stove"}""");
        Assert.NotEqual(thief.Position, Marked());

        thief.States.Activate("has_robbed_player");
        Assert.InRange(Vector3.Distance(thief.Position, Marked()!.Value), 0, 1);

        Vector3? Marked()
        {
            Play.Run(1);
            return MarkedPoint;
        }
    }

    /// <summary>The mire has two layouts, of which the player finds one on arrival.</summary>
    [Fact]
    public void EmptyMireLeadsOutAndNotToItsOtherLayout()
    {
        Enter("black_mire", 1);
        foreach (var ore in Location.ResourceObjects["bog_ore"])
            ore.Amount = 0;
        Bag.Give("pickaxe", 1);
        Guide(Fetch("bog_ore", 6));
        Play.Run(1);
        Assert.True(HasTrail);
    }

    /// <summary>The Old Quarry has stones too, but opens much later.</summary>
    [Fact]
    public void NothingLeadsToAPlaceThatIsStillClosed()
    {
        Enter("Trees_01_1");
        foreach (var kind in (string[])["pebbles", "boulder"])
        foreach (var stone in Home.ResourceObjects[kind].Concat(Location.ResourceObjects[kind]))
            stone.Amount = 0;
        Guide(Fetch("stone", 3));
        Play.Run(1);
        Assert.True(HasTrail);
    }

    /// <summary>On the map, nothing would say that the item lies there, and the marker would lead back.</summary>
    [Fact]
    public void FullBagDoesNotLeadHomeFromAChestThatHoldsTheItem()
    {
        Enter("Trees_01_1");
        var chest = Location.LootObjects["old_chest"].Single();
        chest.Inventories.Give("leather", 1);
        Bag.Give("club", 40);
        Guide(Fetch("leather", 1));
        Play.Run(1);
        Assert.Equal(chest.Position, MarkedPoint);
    }

    [Fact]
    public void HuntLeadsToHarmlessAnimalsFirst()
    {
        Enter("Trees_01_1");
        Play.Teleport(Location.Characters.First(static npc => npc.AvatarDescription.Id == "wolf").Position);
        Guide(Fetch("hide", 5));
        Play.Run(0.3);
        Assert.Equal(
            "deer",
            Location.Characters.MinBy(npc => Vector3.Distance(npc.Position, MarkedPoint!.Value))!.AvatarDescription.Id
        );
    }

    /// <summary>A straight line would lead through walls.</summary>
    [Fact]
    public void TargetWithoutAPathHasOnlyAMarker()
    {
        Enter();
        var (near, far) = (Guided(PointAt(1)), Guided(PointAt(900)));
        Guide(near, far);
        Play.Run(0.1);
        Assert.True(HasTrail);
        near.IncCounter(Player, 1);
        Play.Run(0.1);
        Assert.Equal((true, false), (View.TargetMarker.Object.Active, HasTrail));
    }

    /// <summary>No line is drawn to a point inside a machine.</summary>
    [Theory]
    [InlineData("home", 0)]
    [InlineData("ferry_landing", 0)]
    [InlineData("seed_vault", 1)]
    public void LineLeadsToEveryPointThatAQuestNames(string place, int level)
    {
        Enter(place, level);
        var context = Play.GuidanceContext;
        var guides = Player
            .Quests.Values.Select(static quest => quest.CurrentTask.QuestAssistDescription)
            .OfType<QuestAssistDescription>()
            .SelectMany(static guide =>
                guide is AssistSequenceDescription sequence
                    ? sequence.Steps.SelectMany(static step => step.Assists)
                    : [guide]
            )
            .ToList();
        var points = guides
            .OfType<ErrandAssistDescription>()
            .Where(errand => errand.LocationId == Location.Id)
            .SelectMany(static errand => errand.Targets)
            .Concat(guides.OfType<WorldPointAssistDescription>().Where(point => point.LocationId == Location.Id))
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
                Assert.True(HasTrail, $"No line leads to {point.Position}");
                handler.DeactivateQuest();
            }
        );
    }

    [Theory]
    [InlineData("01_wood", 4)]
    [InlineData("02", 4)]
    [InlineData("03", 4)]
    [InlineData("06_ruins", -8)]
    [InlineData("08_trip", 4)]
    public void TaskInTheClearingHasATrail(string step, float x)
    {
        Enter();
        Play.StartTutorialAt(step);
        if (step == "02")
            Bag.Give("wood", 2);
        Play.Teleport(new Vector3(x, 0, -8));
        Play.Run(0.5);
        Assert.True(HasTrail);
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
        Enter(place);
        Home.AddFurniture(Player, "furniture_stove", 17, 21);
        if (item is not null)
            Bag.Give(item, 4);
        Play.StartQuests(id);
        Play.Run(0.5);
        Assert.Equal(id, Service.GuidedQuest?.Id);
        Assert.True(HasTrail);
    }

    [Theory]
    [InlineData(-54, false)] // Only its highest position is at the button.
    [InlineData(0, false)]
    [InlineData(60, false)]
    [InlineData(400, true)]
    public void MarkerIsHiddenWhereItSeemsToPointAtAButton(float pixelsAbove, bool isShown)
    {
        Enter();
        var buttons = Battle.BattleUiController.Container.MainUiController.Container;
        var (use, attack) = (CenterOf(buttons.UseController.Object), CenterOf(buttons.AttackController.Object));
        Assert.Equal(isShown, IsMarkerShown(use, pixelsAbove));
        Assert.Equal(isShown, IsMarkerShown((use + attack) / 2, pixelsAbove));
    }

    [Theory]
    [InlineData("palette", 0, false)]
    [InlineData("palette", 80, false)]
    [InlineData("palette", 400, true)]
    [InlineData("close", -110, false)] // Only its upper end is under the button.
    [InlineData("close", -300, true)]
    public void MarkerIsHiddenWhereBuildModeWouldCutItOff(string widget, float pixelsAbove, bool isShown)
    {
        Enter();
        Battle.BattleUiModelView.UiSelection.Item = UiState.Builder;
        Play.Run(1);
        var builder = Battle.BattleUiController.Container.BuilderUiController.Container;
        var covering = widget == "palette" ? builder.BuildTab.Object.Parent! : builder.CloseButton.Object;
        Assert.Equal(isShown, IsMarkerShown(CenterOf(covering), pixelsAbove));
    }

    /// <summary>The first enemy of the location's list is the farther one.</summary>
    [Fact]
    public void TrailLeadsToAnAttackerAndOtherwiseToTheNearestEnemy()
    {
        Enter();
        var start = Hero.Position;
        var (west, east) = (Spawn(-14), Spawn(8));
        Guide("""{"type": "npc", "npc_avatar": "raider"}""");
        AssertMarked(east);

        // A little nearer to the other one: the trail does not turn back.
        Play.Teleport(start - Vector3.UnitX * 4);
        AssertMarked(east);
        Play.Teleport(start - Vector3.UnitX * 10);
        AssertMarked(west);

        east.States.Activate(StateIds.Fighting);
        AssertMarked(east);
        east.Stats["health"].SetAmount(0);
        AssertMarked(west);

        CharacterModel Spawn(float x)
        {
            var raider = FightStages.Spawn(Battle, "raider", start + Vector3.UnitX * x);
            raider.SetBehaviour(Hero.Behaviour.Description);
            return raider;
        }

        void AssertMarked(CharacterModel raider)
        {
            Play.Run(0.2);
            Assert.Equal(raider.Position, MarkedPoint);
        }
    }

    [Fact]
    public void TrailLeadsThroughTheClosedGateAndDoorToTheChest()
    {
        Enter("old_quarry");
        Play.RemoveCharacters();
        Guide(Fetch("leather", 2));
        AssertTrailLeadsTo(new Vector3(-18, 0, -17));

        Location.SetTrigger("yard_open", true);
        AssertTrailLeadsTo(new Vector3(-22, 0, -12));

        Location.SetTrigger("bunkhouse_open", true);
        AssertTrailLeadsTo(Location.LootObjects.Single(static chest => chest.Id == "bunkhouse_chest").Position);
    }

    [Theory]
    [InlineData("ferry_landing", "08_trip")]
    [InlineData("Trees_01_1", "06")]
    public void TutorialLeadsOutOfAPlaceWhereItsStepCannotBeDone(string place, string step)
    {
        Enter(place);
        Play.StartTutorialAt(step);
        Bag.Give("furniture_bed", 1);
        Play.Run(1);
        var size = Location.Description;
        Assert.True(HasTrail);
        var marked = MarkedPoint!.Value;
        Assert.True(Math.Abs(marked.X) > size.MaxBorderX || Math.Abs(marked.Z) > size.MaxBorderZ);
    }

    [Fact]
    public void TrailLeadsOutOfTheClosedHutThroughItsDoor()
    {
        Enter();
        CloseHut();
        Play.StartTutorialAt("08_trip");
        Play.Teleport(new Vector3(1, 0, 5));
        Play.Run(1);
        AssertTrailLeadsThroughTheDoor();
    }

    /// <summary>The shortest way to within two metres of the stove ends outside the wall behind it.</summary>
    [Fact]
    public void TrailToAStoveAtTheWallLeadsIntoTheHut()
    {
        Enter();
        CloseHut();
        Location.AddFurniture(Player, "furniture_stove", 17, 21);
        Play.Teleport(new Vector3(-15, 0, 5));
        Guide("""{"type": "furniture", "furniture_id": "furniture_stove"}""");
        Play.Run(0.5);
        AssertTrailLeadsThroughTheDoor();
    }

    [Theory]
    [InlineData("junk_beams")]
    [InlineData("junk_rubble")]
    public void TrailLeadsToAFloorUnderJunk(string junk)
    {
        Enter();
        var floor = Location.GetWorldPosition(Location.Builder.Furnitures.OfKind(junk).First());
        Guide(PointAt(floor.X, floor.Z));
        Play.Run(0.5);
        Assert.True(HasTrail);
    }

    static Vector2 CenterOf(SceneObject widget) => WidgetBox.Of(widget.Rect).Center;

    /// <summary>Places the marker's lowest position at a distance from a point of the HUD.</summary>
    bool IsMarkerShown(Vector2 point, float pixelsAbove)
    {
        var (origin, direction) = Battle.BattleUiController.MainCamera.ScreenToRay(
            Play.World.Interface.WorldToScreen(new Vector3(point, 0)) + Vector2.UnitY * pixelsAbove
        );
        View.SetMarkerAnimationParams(1, 1.5f);
        View.SetMarkerPosition(origin + direction * ((1 - origin.Y) / direction.Y) - Vector3.UnitY, isVisible: true);
        View.TargetMarker.Update();
        return View.TargetMarker.Sight!.Value.Arrow.Enabled;
    }

    void CloseHut()
    {
        var builder = Location.Builder;
        foreach (var wreck in builder.Walls.Where(static wall => wall.IsBroken).ToList())
        {
            builder.RemoveWall(wreck, sendEvent: true, useFx: false);
            var wall = Play.Game.References.BuilderWalls["simple"];
            builder.BuildGradeWall(Player, wreck.X, wreck.Y, wall, gradeIndex: 0, sendEvent: true);
        }
    }

    void AssertTrailLeadsThroughTheDoor()
    {
        var (door, path) = (new Vector3(-1, 0, 2), View.GlowingPath);
        Assert.True(path.Object.Active);
        Assert.Contains(path.Points.ToArray(), point => Vector3.Distance(point with { Y = 0 }, door) < 1.2f);
    }

    /// <summary>Gives the player an axe and what mending it costs, and returns the place of the anvil.</summary>
    Vector3 PrepareToMend(int durability)
    {
        Enter();
        var bench = Location.AddFurniture(Player, "furniture_gun_bench", 14, 14);
        Bag.Give("iron_axe", 1);
        Bag.Give("iron", 2);
        var axe = Bag.GetStacksById<IDurabilityInventoryStack>("iron_axe")[0];
        axe.AddDurability(durability - axe.Durability);
        var structure = (GunsmithWorkbenchStructureController)Battle.BuilderController.GetBuildingController(bench)!;
        return structure.WeaponEnvironment.Transform.Position;
    }
}
