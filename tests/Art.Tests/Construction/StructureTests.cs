using System.Numerics;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;
using static Emberhold.Art.Tests.Construction.BuildingFixture;

namespace Emberhold.Art.Tests.Construction;

public sealed class StructureTests : IDisposable
{
    const float Tolerance = 0.03f;

    BuildingFixture home = new();

    public void Dispose() => home.Dispose();

    /// <summary>The controllers that can show each "type" of furniture.</summary>
    static readonly Dictionary<string, Type[]> Controllers = new()
    {
        ["spawn_point"] = [typeof(PlainStructureController)],
        ["decoration"] =
        [
            typeof(DecorationStructureController),
            typeof(CleanlinessStructureController),
            typeof(BuilderHunterBoxController),
        ],
        ["junk"] = [typeof(JunkStructureController)],
        ["trap"] = [typeof(TrapStructureController), typeof(TrapWireStructureController)],
        ["container"] = [typeof(BuilderChestController)],
        ["safe_container"] = [typeof(BuilderChestController)],
        ["gradable_container"] = [typeof(BuilderChestController)],
        ["workbench"] = [typeof(WorkbenchStructureController)],
        ["weapon_stand"] = [typeof(WorkbenchStructureController)],
        ["shredder"] = [typeof(WorkbenchStructureController)],
        ["collection"] = [typeof(CollectionStructureController)],
        ["dummy"] = [typeof(DummyStructureController)],
    };

    [Fact]
    public void BehaviourOfEveryModelFitsItsTypeOfFurniture()
    {
        foreach (var (id, record) in home.References.BuilderFurnitures)
        {
            var path = home.References.FurnitureViews[id].Template;
            var controller = home.Play.World.Assets.Find<Template>(path)!.Create<BuilderStructureControllerBase>();
            Assert.True(
                Controllers[record.Type].Any(type => type.IsInstanceOfType(controller)),
                $"{id} is of the type \"{record.Type}\" but behaves as a {controller.GetType().Name}"
            );
        }
    }

    /// <summary>Parts that stick out would end in the wall or the furniture beside it.</summary>
    [Fact]
    public void FurnitureStaysWithinItsCells()
    {
        foreach (var (id, record) in home.References.BuilderFurnitures)
        {
            var view = home.ViewOf<BuilderStructureControllerBase>(home.AddFurniture(id));
            var half = home.Builder.BuilderGridFurniture.CellSize / 2;
            var (from, to) = (home.PositionOf(X, Y), home.PositionOf(X + record.SizeX - 1, Y + record.SizeZ - 1));
            foreach (var renderer in view.Container.Renderers)
            {
                var bounds = renderer.Bounds;
                Assert.True(
                    bounds.Min.X > from.X - half - Tolerance
                        && bounds.Min.Z > from.Z - half - Tolerance
                        && bounds.Max.X < to.X + half + Tolerance
                        && bounds.Max.Z < to.Z + half + Tolerance,
                    $"{id} reaches from {bounds.Min - from} to {bounds.Max - to}"
                );
            }
            home.Model.Demolish(view.Building!);
        }
    }

    [Fact]
    public void EveryKindCanBeShownBrokenAndRepaired()
    {
        home.Teleport(home.PositionOf(X, Y - 2));
        foreach (var id in home.References.BuilderFurnitures.Keys)
        {
            var furniture = home.AddFurniture(id);
            var view = home.ViewOf<BuilderStructureControllerBase>(furniture);
            home.Break(furniture);
            Assert.Equal(furniture.IsBroken, view.Container.BrokenRenderer.Enabled);
            furniture.Repair();
            var isFigure = view is DummyStructureController;
            Assert.All(view.Container.Renderers, renderer => Assert.Equal(!isFigure, renderer.Enabled));
            Assert.Equal(isFigure, view.Object.GetComponentsInChildren<CharacterContainer>().Count > 0);
            home.Model.Demolish(furniture);
        }
    }

    /// <summary>Build mode hides a piece while it is moved.</summary>
    [Fact]
    public void CoatStandKeepsItsPoseWhenItIsHiddenAndShown()
    {
        var stand = (DummyBuilding)home.AddFurniture("furniture_coat_stand");
        var view = home.ViewOf<DummyStructureController>(stand);
        home.Play.Run(1);
        var atEase = GetPose();
        stand.SetPose(2);
        home.Play.Run(1);
        var greeting = GetPose();
        Assert.NotEqual(atEase, greeting);

        view.Object.Active = false;
        view.Object.Active = true;
        home.Play.Run(1);
        Assert.Equal(greeting, GetPose());

        int GetPose() =>
            view.Object.GetComponentInChildren<CharacterContainer>()!.AnimatorController.Animator.Current().Name;
    }

    [Fact]
    public void BrokenWallOpensTheRoofUntilItIsRepaired()
    {
        home.AddFloor(X, Y);
        var walls = Enumerable.Range(0, 4).Select(side => home.AddWall(side)).ToList();
        Assert.Equal(1, home.CountRoofTiles());
        home.Break(walls[2]);
        Assert.Equal(0, home.CountRoofTiles());
        walls[2].Repair();
        Assert.Equal(1, home.CountRoofTiles());
        Assert.False(home.Builder.BuilderContainer.Roof.Active);
    }

    [Fact]
    public void RoofRisesFromTheWallsToTheMiddleOfTheHouse()
    {
        for (var x = 0; x < 3; x++)
        for (var y = 0; y < 3; y++)
        {
            home.AddFloor(X + x, Y + y);
            foreach (var (side, isOutside) in ((int, bool)[])[(0, y == 0), (1, x == 0), (2, y == 2), (3, x == 2)])
                if (isOutside)
                    home.AddWall(side, "simple", X + x, Y + y);
        }

        Assert.Equal(9, home.CountRoofTiles());

        var tiles = home.Builder.BuilderContainer.Roof.GetComponentsInChildren<RoofTile>(includeInactive: true);
        var middle = home.PositionOf(X + 1, Y + 1);
        var byDistance = tiles.ToLookup(tile => MathF.Round(Vector3.Distance(tile.Transform.Position, middle)), Top);
        Assert.Equal([0, 2, 3], byDistance.Select(static ring => ring.Key).Order());
        Assert.All(byDistance, static ring => Assert.Single(ring.Distinct()));
        Assert.True(byDistance[0].First() > byDistance[2].First() && byDistance[2].First() >= byDistance[3].First());

        static float Top(RoofTile tile) => MathF.Round(tile.Renderers[0].Mesh!.Bounds.Max.Y, 1);
    }

    [Theory]
    [InlineData("simple", 0, false)]
    [InlineData("window", 0, false)]
    [InlineData("door", 0, true)]
    [InlineData("door", -0.7f, true)]
    [InlineData("door", 0.7f, true)]
    public void OnlyADoorLetsThePlayerThrough(string kind, float offset, bool passes)
    {
        home.AddFloor(X, Y);
        home.AddWall(side: 0, kind);
        home.Teleport(home.PositionOf(X, Y) + new Vector3(offset, 0, -3));
        home.Play.World.Input.Press(Key.W);
        home.Play.World.Input.Press(Key.A);
        home.Play.Run(1.2);
        Assert.Equal(passes, home.Battle.Character.Position.Z > home.PositionOf(X, Y).Z - 1);
    }

    /// <summary>The player stands at the wall, which opens a door.</summary>
    [Theory]
    [InlineData("simple", 0, true)]
    [InlineData("window", 0, false)]
    [InlineData("window", 0.7f, false)]
    [InlineData("window", 0.8f, true)]
    [InlineData("window", -0.8f, true)]
    [InlineData("door", 0.65f, false)]
    [InlineData("door", 0.75f, true)]
    public void ShotsPassAWallOnlyThroughItsOpening(string kind, float offset, bool isBlocked)
    {
        home.AddFloor(X, Y);
        var wall = home.Battle.Location.GetWorldPosition(home.AddWall(side: 0, kind));
        home.Teleport(wall - Vector3.UnitZ * 0.6f);
        var target = wall + new Vector3(offset, 0, 2);
        Assert.Equal(isBlocked, WeaponStrike.IsBlocked(target - Vector3.UnitZ * 4, target));
    }

    [Fact]
    public void DoorSwingsAwayFromThePlayerAndBlocksAgainAfterARepair()
    {
        home.AddFloor(X, Y);
        var door = home.AddWall(side: 0, "door");
        var hatch = home.ViewOf<WallStructureController>(door).Hatch!;
        foreach (var side in (int[])[-1, 1])
        {
            home.Teleport(hatch.Transform.Position + Vector3.UnitZ * side);
            Assert.True(hatch.Leaf.PointToWorld(Vector3.UnitX).Z * side < hatch.Transform.Position.Z * side - 0.5f);
            home.Teleport(home.PositionOf(X + 2, Y));
            Assert.True(hatch.Blocker.Active);
        }
        home.Break(door);
        Assert.False(hatch.Blocker.Active);
        home.Teleport(hatch.Transform.Position + Vector3.UnitZ);
        home.Teleport(home.PositionOf(X + 2, Y));
        Assert.False(hatch.Blocker.Active);
        door.Repair();
        Assert.True(hatch.Blocker.Active);
    }

    [Fact]
    public void AutoModeLeavesTheHouseThroughItsClosedDoor()
    {
        for (var x = X; x < X + 2; x++)
        for (var y = Y; y < Y + 2; y++)
            home.AddFloor(x, y);
        for (var i = 0; i < 2; i++)
        {
            home.AddWall(side: 0, i == 0 ? "door" : "simple", X + i, Y);
            home.AddWall(side: 2, "simple", X + i, Y + 1);
            home.AddWall(side: 3, "simple", X + 1, Y + i);
            home.AddWall(side: 1, "simple", X, Y + i);
        }
        home.Teleport(home.PositionOf(X + 1, Y + 1));
        home.Battle.BattleContext.AddAction("character_auto", home.Battle.Character);
        home.Play.RunUntil(() => home.Battle.Character.Position.Z < home.PositionOf(X, Y).Z - 1.5f, 6);
    }

    [Fact]
    public void UsingJunkOrABrokenWallClearsItAndUsingBrokenFurnitureRepairsIt()
    {
        home.Use(home.AddFurniture("junk_beams"), seconds: 3);
        Assert.Empty(home.Builder.BuilderGridFurniture.Grid);
        Assert.True(home.Bag.StackAmount("wood") > 0);

        home.AddFloor(X, Y);
        var wall = home.AddWall(side: 0);
        home.Break(wall);
        home.Use(wall, seconds: 3);
        Assert.Empty(home.Builder.BuilderGridWall.Grid);

        var stove = home.AddFurniture("furniture_stove");
        home.Break(stove);
        home.Use(stove, seconds: 3);
        Assert.False(stove.IsBroken);
    }

    [Fact]
    public void JunkFollowsTheSiegeTrigger()
    {
        var junk = home.ViewOf<JunkStructureController>(home.AddFurniture("junk_beams"));
        Assert.True(junk.CheckUse);
        home.Battle.Location.SetTrigger("siege", true);
        Assert.False(junk.CheckUse);
        home.Battle.Location.SetTrigger("siege", false);
        Assert.True(junk.CheckUse);
    }

    [Theory]
    [InlineData("furniture_basket", "loot")]
    [InlineData("furniture_chest_small", "loot")]
    [InlineData("furniture_strongbox", "loot")]
    [InlineData("furniture_stove", "conversion")]
    [InlineData("furniture_oiling_rack", "weapon_stand")]
    [InlineData("furniture_ward", "trophy")]
    [InlineData("furniture_coat_stand", "equip_dummy")]
    public void UsingFurnitureOpensItsScreen(string id, string dialogId)
    {
        home.Use(home.AddFurniture(id));
        Assert.Equal(dialogId, (home.Battle.DialogsController.CurrentDialog as DialogController)?.DialogId);
    }

    [Fact]
    public void SaunaSteamsWhileThePlayerWashes()
    {
        var sauna = home.AddFurniture("furniture_sauna");
        var steam = home.ViewOf<CleanlinessStructureController>(sauna).Container.WorkEffects!;
        home.Give("full_waterskin", 1);
        var water = home.Bag.StackAmount("full_waterskin");
        home.Battle.Character.Stats["cleanliness"].SetAmount(80);
        home.Use(sauna);
        home.Battle.BattleUiController.Container.OverlayDialogsController.CompleteCleanliness!.ConfirmButton!.Click();
        home.Play.Run(2);
        Assert.True(steam.Active);
        home.Play.Run(9);

        Assert.False(steam.Active);
        Assert.Equal(0, home.Battle.Character.Stats["cleanliness"].GetAmount(), 1.0);
        Assert.Equal((water - 1, 1), (home.Bag.StackAmount("full_waterskin"), home.Bag.StackAmount("waterskin")));
    }

    /// <summary>Water from a quick slot frees no room in the bag.</summary>
    [Fact]
    public void SaunaReturnsTheWaterskinEvenIfTheBagIsFull()
    {
        var hero = home.Battle.Character;
        hero.Inventories.ClearCells();
        home.Bag.Give("stone", 20 * home.Bag.CellsCount());
        hero.TaggedEquip["quick"].Add(home.References.InventoryStacks["full_waterskin"].CreateStack());
        home.Use(home.AddFurniture("furniture_sauna"));
        home.Battle.BattleUiController.Container.OverlayDialogsController.CompleteCleanliness!.ConfirmButton!.Click();
        Assert.Equal(
            (0, 1),
            (hero.OwnedAmount("full_waterskin"), home.Play.Game.Player!.ShopInbox.CountAvailable("waterskin"))
        );
    }

    [Fact]
    public void UpgradedChestGetsANewViewAndKeepsItsContentsPaintAndRotation()
    {
        home.AddFloor(X, Y, grade: 2);
        var chest = (GradableContainerFurnitureBuilding)home.AddFurniture("furniture_chest_small");
        chest.Rotation = 3;
        home.Give("berry_dye", 5);
        chest.BuyColor(home.Play.Game.Player!, "red");
        foreach (var item in (string[])["berries", "wood", "plank"])
            home.Give(item, 1, chest.Inventories);
        chest.GradeUp(new Arguments { ["player"] = home.Play.Game.Player!, ["building"] = chest });
        home.Play.Run(0.5);

        var view = home.ViewOf<BuilderChestController>(chest);
        Assert.Equal(
            ("furniture_chest_medium", 3, "timber"),
            (view.StructureView.Id, view.Container.RotationIndex, view.GetContentCategory())
        );
        Assert.NotNull(view.ContentToken!.Mesh);
        Assert.Equal((Color)home.References.ChestPaintViews["red"].Color32, view.Container.Renderers[0].Tint);
        Assert.Same(chest, home.Model.GetFurnitureModel(X, Y));
    }

    [Fact]
    public void StoveBurnsAndWarmsUntilItsFuelIsGoneWithoutADialogOpen()
    {
        var building = (WorkbenchFurnitureBuilding)home.AddFurniture("furniture_stove");
        var (stove, fire) = (
            (FuelWorkbench)building.Workbench,
            home.ViewOf<WorkbenchStructureController>(building).Container.WorkEffects!
        );
        var warming = home.Battle.Character.States[StateIds.Warming];
        home.Play.Teleport(fire.Transform.Position + new Vector3(0, 0, -1.5f));
        home.Give("raw_meat", 10, stove.InputInventories);
        home.Play.Run(1.1);
        Assert.Equal((false, false), (fire.Active, warming.Activated));
        home.Give("wood", 1, stove.FuelInventories);
        home.Play.Run(1.1);
        Assert.Equal((true, true), (fire.Active, warming.Activated));
        home.Play.Run(stove.Fuel + 2);
        Assert.Equal((false, false), (fire.Active, warming.Activated));
    }

    [Fact]
    public void HerbBedShowsWhatGrowsInItWithRipePlantsFirst()
    {
        var building = (WorkbenchFurnitureBuilding)home.AddFurniture("furniture_herb_bed");
        var view = home.ViewOf<WorkbenchProductionController>(building);
        home.Give("barley", 2, building.Workbench.OutputInventories);
        home.Give("barley", 1, building.Workbench.InputInventories);
        home.Play.Run(0.1);
        Assert.Equal("BBbbb-------", string.Concat(view.Slots.Select(Describe)));

        building.Workbench.InputInventories.ClearCells();
        building.Workbench.OutputInventories.ClearCells();
        home.Give("herbs", 1, building.Workbench.InputInventories);
        home.Play.Run(0.1);
        Assert.Equal("hhh---------", string.Concat(view.Slots.Select(Describe)));

        static char Describe(MeshRenderer slot)
        {
            var plant = slot.Mesh?.Name switch
            {
                null => '-',
                "grown barley" => 'B',
                "grown herb" => 'H',
                _ => '?',
            };
            return slot.Transform.LocalScale == Vector3.One ? plant : char.ToLowerInvariant(plant);
        }
    }

    [Fact]
    public void AnvilOfTheGunBenchMendsWornGearForIron()
    {
        var bench = home.AddFurniture("furniture_gun_bench");
        var anvil = home.ViewOf<GunsmithWorkbenchStructureController>(bench).WeaponEnvironment;
        var knife = (IDurabilityInventoryStack)home.Battle.Character.WeaponStack!;
        knife.AddDurability(1 - knife.Durability);
        home.Give("iron_axe", 1);
        var axe = home.Bag.GetStacksById<IDurabilityInventoryStack>("iron_axe")[0];
        axe.AddDurability(-axe.Durability);
        home.Give("iron", 3);
        home.Teleport(home.PositionOf(X, Y) - Vector3.UnitZ * 1.4f);
        Assert.Same(bench, home.Battle.Character.UseTarget.Item);

        home.Use(anvil.LocationObject!, anvil.Transform.Position - Vector3.UnitZ * 0.9f);
        home.Play.Game.OverlayDialogs!.ActionStacksPayDialog!.ConfirmButton!.Click();

        Assert.Equal((knife.GetMaximumDurability(), 1), (knife.Durability, home.Bag.StackAmount("iron")));
        Assert.Equal(axe.GetMaximumDurability(), axe.Durability);

        home.Play.Run(1);
        home.Use(anvil.LocationObject!, anvil.Transform.Position - Vector3.UnitZ * 0.9f);
        Assert.False(home.Play.Game.OverlayDialogs!.ActionStacksPayDialog!.IsShow);
    }

    [Theory]
    [InlineData("false", false)]
    [InlineData("true", true)]
    public void EmptiedFestiveTreeShowsGiftsAgainOnlyWhenItIsDue(string requirement, bool returns)
    {
        home.Dispose();
        home = new(
            $$"""
            {
                "furniture_views": {"furniture_basket": {"prefab": "Structures/festive_tree"} },
                "requirements": {"chest_christmas_tree": {"type": "{{requirement}}"} }
            }
            """
        );
        var tree = (ContainerFurnitureBuilding)home.AddFurniture("furniture_basket");
        var gifts = home.ViewOf<ChristmasTreeChestController>(tree).GiftsGo;
        home.Give("wood", 1, tree.Inventories);
        Assert.True(gifts.Active);
        tree.Inventories.ClearCells();
        Assert.False(gifts.Active);
        home.Play.Run(1.1);
        Assert.Equal(returns, gifts.Active);
    }

    [Fact]
    public void OnlyAUsableDecorationIsATargetWhileWhole()
    {
        var plain = home.ViewOf<DecorationStructureController>(home.AddFurniture("furniture_seed_cabinet"));
        var usable = home.ViewOf<DecorationStructureController>(home.AddFurniture("furniture_stool", X + 2));
        Assert.Equal((false, true), (plain.CheckUse, usable.CheckUse));
    }

    [Fact]
    public void ChestTokenCatchesUpAfterAMoveInterruptedItsRecount()
    {
        var chest = (ContainerFurnitureBuilding)home.AddFurniture("furniture_chest_small");
        var view = home.ViewOf<BuilderChestController>(chest);
        home.Give("wood", 1, chest.Inventories);
        view.Object.Active = false;
        view.Object.Active = true;
        home.Play.Run(0.5);
        Assert.NotNull(view.ContentToken!.Mesh);
    }

    [Fact]
    public void DoorOpensForAWatchedCharacterUntilTheWatchEnds()
    {
        home.AddFloor(X, Y);
        var hatch = home.ViewOf<WallStructureController>(home.AddWall(side: 0, "door")).Hatch!;
        // Within watching distance, but outside the door's own trigger.
        var (near, far) = (hatch.Transform.Position + new Vector3(1.6f, 0, -1), home.PositionOf(X + 3, Y));
        hatch.StartWatching(home.Battle.Character);
        Assert.Equal((true, false), (IsOpenAt(near), IsOpenAt(far)));
        hatch.StopWatching();
        Assert.False(IsOpenAt(near));

        bool IsOpenAt(Vector3 position)
        {
            home.Teleport(position);
            return hatch.IsOpen;
        }
    }

    [Fact]
    public void KennelGateIsOpenWhileThePlayerIsNear()
    {
        var kennel = home.ViewOf<PetEnclosureStructureController>(home.AddFurniture("furniture_kennel"));
        // Build mode hides a structure while it is moved.
        kennel.Object.Active = false;
        kennel.Object.Active = true;
        var gate = kennel.Hatch;
        foreach (
            var (distance, isOpen) in ((float, bool)[])
                [(2.2f, false), (1.8f, true), (0.5f, true), (1.8f, true), (2.2f, false)]
        )
        {
            home.Teleport(gate.Transform.Position - Vector3.UnitZ * distance);
            Assert.Equal((distance, isOpen), (distance, gate.IsOpen));
        }
    }

    [Fact]
    public void UsingAConstructionSiteTurnsThePlayerToIt()
    {
        var site = home.AddFurniture("furniture_forge_site");
        home.Use(site, home.PositionOf(X, Y) - Vector3.UnitX * 1.4f);
        Assert.Equal(90, home.Battle.Character.Rotation.Y, 5f);
    }

    [Fact]
    public void DraftOnOtherFurnitureBlamesTheSpotNotTheFloor()
    {
        var bed = home.References.FurnitureViews["furniture_bed"];
        home.AddFloor(X, Y);
        home.AddFurniture("furniture_stool");
        home.Builder.ChangeBuilderMode(true);
        home.Builder.Tool.StartBuilding(bed, firstTime: true);
        Assert.Equal(("ui_builder_needs_room", "ui_builder_needs_floor"), (RefusalAt(X), RefusalAt(X + 1)));

        string RefusalAt(int x)
        {
            home.Builder.Tool.MoveDraft(home.Builder.BuilderGridFoundation.FromModel(x, Y));
            return home.Builder.Tool.GetDraftRefusal();
        }
    }

    [Fact]
    public void PlayerComesHomeBesideTheBedInTheSmallestHouse()
    {
        foreach (var (x, sides) in ((int, int[])[])[(X, [0, 1, 2]), (X + 1, [0, 2, 3])])
        {
            home.AddFloor(x, Y);
            foreach (var side in sides)
                home.AddWall(side, "simple", x);
        }
        home.AddFurniture("furniture_bed");
        home.Battle.Location.Leave();
        home.Play.Run(4);
        var offset = home.Battle.Character.Position - home.PositionOf(X, Y);
        Assert.True(offset.X is > 0.8f and < 3 && Math.Abs(offset.Z) < 1, $"The player is at {offset}");
    }

    [Fact]
    public void PlayerWhoWakesInABedCanWalkAway()
    {
        home.AddFloor(X, Y);
        home.AddFurniture("furniture_bed");
        home.Teleport(home.PositionOf(X, Y));
        home.Play.World.Input.Press(Key.D);
        home.Play.Run(1);
        var offset = home.Battle.Character.Position - home.PositionOf(X, Y);
        Assert.True(offset.Length() > 2 && offset.Y < 0.2f, $"The player is at {offset}");
    }

    [Fact]
    public void UseKeyWalksRoundFurnitureThatBlocksTheWay()
    {
        for (var x = X; x < X + 3; x++)
            home.AddFloor(x, Y);
        var site = home.AddFurniture("furniture_forge_site");
        home.AddFurniture("furniture_bed", X + 1);
        home.Use(site, home.PositionOf(X, Y) + Vector3.UnitX * 3, 3);
        Assert.NotNull(home.Play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog);
    }
}
