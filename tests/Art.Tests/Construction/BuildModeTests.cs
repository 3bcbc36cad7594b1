/*
 * Tests build mode by starting, moving, turning and confirming drafts with the BuilderTool, then
 * reading the outcome from the building model and from the scene. BuildingFixture supplies the
 * location, the bag and the player. X and Y name a base cell in model coordinates, while the tool
 * works in grid cells, so the grids' FromModel and ToModel convert between them. Edit selects a
 * structure before it changes it, as the tool's operations act on the selection, and EnterAtHut
 * brings the player and the category into a known state first.
 */
using System.Numerics;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;
using static Emberhold.Art.Tests.Construction.BuildingFixture;

namespace Emberhold.Art.Tests.Construction;

public sealed class BuildModeTests : IDisposable
{
    readonly BuildingFixture home = new();

    BuilderController Builder => home.Builder;

    BuilderTool Tool => Builder.Tool;

    public void Dispose() => home.Dispose();

    [Fact]
    public void SceneMatchesModelAfterRandomOperations()
    {
        // The fixed seed repeats the same sequence of operations, so a failure can be replayed.
        var random = new Random(7);
        // The floor is listed twice and so is drawn in half of the picks, which gives walls and
        // furniture something to stand on.
        string[] grades = ["floor_wattle", "floor_wattle", "wall_wattle", "door_wattle"];
        string[] furniture = ["furniture_stool", "furniture_basket", "furniture_sawhorse"];
        Builder.ChangeBuilderMode(true);
        for (var step = 0; step < 600; step++)
        {
            // Any item that falls below 5 is topped up, so the building does not dry up after the
            // first steps.
            foreach (var item in (string[])["wood", "plank", "stone", "rope", .. furniture])
                if (home.Bag.StackAmount(item) < 5)
                    home.Give(item, 5);
            var cell = Builder.BuilderGridFoundation.FromModel(X + random.Next(4), Y + random.Next(3));
            if (random.Next(2) == 0)
            {
                var view =
                    random.Next(4) == 0
                        ? home.References.FurnitureViews[furniture[random.Next(furniture.Length)]]
                        : home.References.GradesViews[grades[random.Next(grades.Length)]];
                Tool.StartBuilding(view, firstTime: true);
                // The cell comes from the foundation grid and walls have a grid of their own, so a
                // wall stays where the tool started it.
                if (view.StructureType != StructureType.Wall)
                    Tool.MoveDraft(cell);
                Tool.RotateBuilding();
                // The result is ignored on purpose: a refused placement is a valid step and must
                // leave model and scene in agreement too.
                home.Confirm();
            }
            else if (home.Model.GetBuildings() is { Count: > 0 } buildings)
                Edit(buildings[random.Next(buildings.Count)], random.Next(4), cell);
        }
        // Leaves build mode and lets half a second pass, so that no draft or movement is left over
        // when the scene is compared with the model.
        Builder.ChangeBuilderMode(false);
        home.Play.Run(0.5);

        // Inactive objects are included, so a hidden leftover of a removed building makes the
        // count differ.
        var shown = Builder.Object.GetComponentsInChildren<BuilderStructureControllerBase>(includeInactive: true);
        // Without this, an empty home would satisfy the comparison below.
        Assert.All(
            (int[])[home.Model.Foundaments.Count, home.Model.Walls.Count, home.Model.Furnitures.Count],
            count => Assert.True(count > 0)
        );
        Assert.Equal(home.Model.GetBuildings().Count, shown.Count);
        foreach (var building in home.Model.GetBuildings())
        {
            var view = Assert.Single(shown, view => view.Building == building);
            Assert.True(view.Object.Active);
            Assert.Equal(building.Description.Id, view.StructureView.Id);
            // The height is dropped, so only the place on the ground is compared.
            Assert.Equal(home.Battle.Location.GetWorldPosition(building), view.Transform.Position with { Y = 0 });
            // Rotation counts quarter turns, so 3 must show as a yaw of 270 degrees, within 0.1.
            if (building is IFurnitureBuilding piece)
                Assert.Equal(
                    0,
                    Angles.Difference(piece.Rotation * 90, view.Container.RotatorController.Transform.Yaw),
                    0.1
                );
        }
    }

    [Fact]
    public void RepeatedConfirmationWallsInTheOutlineAndRoofsIt()
    {
        home.AddFloor(X, Y);
        home.AddFloor(X + 1, Y);
        home.Give("wood", 20);
        Builder.ChangeBuilderMode(true);
        Tool.StartBuilding(home.References.GradesViews["wall_wattle"], firstTime: true);
        // Two floors side by side have an outline of six edges. Each confirmation places a wall
        // and moves the draft to the next edge, so no move is needed in between.
        var walls = Enumerable.Range(0, 6).Select(_ => home.Confirm()!).ToList();

        // Wall coordinates are doubled, so that edges and cell centres both fall on whole numbers.
        // Neighbours along the outline are therefore 2 apart: (2X + 1, 2Y) and (2X + 3, 2Y) on a
        // straight side, or (2X + 3, 2Y) and (2X + 4, 2Y + 1) round a corner.
        Assert.All(
            walls.Zip(walls.Skip(1)),
            pair => Assert.Equal(2, Math.Abs(pair.First.X - pair.Second.X) + Math.Abs(pair.First.Y - pair.Second.Y))
        );
        Assert.Equal(2, home.CountRoofTiles());
        // The inner wall comes last.
        Assert.Equal((2 * X + 2, 2 * Y + 1), home.Confirm() is { } inner ? (inner.X, inner.Y) : default);
        // With all seven edges walled there is no place for another draft, so the tool drops it.
        Assert.False(Tool.HasDraft);
    }

    [Fact]
    public void ClicksMoveTheDraftAndColourItByTheModelsCheck()
    {
        home.AddFloor(X, Y);
        home.AddFloor(X + 1, Y);
        home.AddFurniture("furniture_stool", X + 1, Y);
        home.Give("furniture_chest_small", 1);
        EnterAtHut(category: 1);
        Tool.StartBuilding(home.References.FurnitureViews["furniture_chest_small"], firstTime: true);
        var (draft, materials) = (Tool.Draft!, Builder.BuilderContainer);

        // There is no floor at this cell. The draft still moves there, but takes the unavailable
        // material and cannot be confirmed.
        home.Click(home.PositionOf(X, Y + 1));
        Assert.Same(materials.DraftUnavailableMaterial, draft.Container.Renderers[0].Material);
        Assert.Null(home.Confirm());

        home.Click(home.PositionOf(X, Y));
        Assert.Same(materials.DraftAvailableMaterial, draft.Container.Renderers[0].Material);

        // An occupied cell neither takes the draft nor gets selected.
        var refusals = new List<string>();
        Tool.MoveRefused += refusals.Add;
        home.Click(home.PositionOf(X + 1, Y));
        Assert.Equal(["ui_builder_tile_taken"], refusals);
        Assert.Null(Tool.SelectedStructure);
        // The refused click left the draft where it was, so the chest lands on (X, Y) and not on
        // the stool's cell.
        Assert.Equal((X, Y), home.Confirm() is { } chest ? (chest.X, chest.Y) : default);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void FurnitureOfAPlayerIndoorsStartsOnTheSameFloor(int owned)
    {
        home.AddFloor(X, Y);
        home.AddFloor(X, Y - 1);
        // With 0 owned, the draft must start on the same cell as with 1; only the confirmation
        // differs.
        home.Give("furniture_chest_small", owned);
        home.Teleport(home.PositionOf(X, Y));
        Builder.ChangeBuilderMode(true);
        home.Play.Run(0.1);
        Tool.StartBuilding(home.References.FurnitureViews["furniture_chest_small"], firstTime: true);
        // The player stands on (X, Y), so the draft starts on the other cell of the floor.
        Assert.Equal((X, Y - 1), Builder.BuilderGridFurniture.ToModel(Tool.CurrentCell));
        Assert.Equal(owned > 0, home.Confirm() is not null);
    }

    [Fact]
    public void FurnitureStartsIndoorsThoughTheMiddleOfTheScreenIsTaken()
    {
        // Floors a block of three by three cells and puts stools on seven of them. Only the
        // player's cell and the one at Y - 1 stay free, so the draft has a single place to go.
        foreach (var (x, y) in from x in (int[])[-1, 0, 1] from y in (int[])[-1, 0, 1] select (x, y))
        {
            home.AddFloor(X + x, Y + y);
            if ((x, y) is not ((0, 0) or (0, -1)))
                home.AddFurniture("furniture_stool", X + x, Y + y);
        }
        home.Teleport(home.PositionOf(X, Y));
        Builder.ChangeBuilderMode(true);
        home.Play.Run(0.1);
        Tool.StartBuilding(home.References.FurnitureViews["furniture_chest_small"], firstTime: true);
        Assert.Equal((X, Y - 1), Builder.BuilderGridFurniture.ToModel(Tool.CurrentCell));
    }

    [Fact]
    public void FurnitureStartsBesideABlockedCell()
    {
        home.Teleport(home.PositionOf(X, Y));
        Builder.ChangeBuilderMode(true);
        home.Play.Run(0.1);
        var first = Start();
        // Blocks the cell that the first draft chose, in grid coordinates. The second draft must
        // then start on a direct neighbour, hence the distance of exactly 1 without diagonals.
        home.Battle.LocationController.BlockedSlots.AddSlot(first.X, first.Z);
        var second = Start();
        Assert.Equal(1, Math.Abs(second.X - first.X) + Math.Abs(second.Z - first.Z));

        BuilderCellCoords Start()
        {
            Tool.StartBuilding(home.References.FurnitureViews["furniture_sawhorse"], firstTime: true);
            return Tool.CurrentCell;
        }
    }

    [Fact]
    public void RunOfStakesStaysOutsideAndLeavesTheDoorFree()
    {
        home.AddFloor(X, Y);
        home.AddFloor(X + 1, Y);
        // Side 0 faces the cell at Y - 1, which is the one that has to stay free in front of the
        // door.
        home.AddWall(0, "door");
        home.Give("furniture_stakes", 9);
        home.Teleport(home.PositionOf(X + 1, Y - 1));
        Builder.ChangeBuilderMode(true);
        home.Play.Run(0.1);
        Tool.StartBuilding(home.References.FurnitureViews["furniture_stakes"], firstTime: true);
        // All nine confirmations must yield a building, so the run has to find its own way past
        // the floor and the doorstep.
        for (var i = 0; i < 9; i++)
            Assert.IsAssignableFrom<IBuilding>(home.Confirm());
        Assert.All(home.Model.Furnitures, stakes => Assert.Null(home.Model.GetFoundamentModel(stakes.X, stakes.Y)));
        Assert.Null(home.Model.GetFurnitureModel(X, Y - 1));
    }

    [Fact]
    public void StakesNeedBareGround()
    {
        home.AddFloor(X, Y);
        home.Give("furniture_stakes", 1);
        Builder.ChangeBuilderMode(true);
        Tool.StartBuilding(home.References.FurnitureViews["furniture_stakes"], firstTime: true);
        // Moves the draft onto the floor, where the stakes are refused although one is owned. The
        // draft outlives the failed confirmation, so its reason can still be read.
        Tool.MoveDraft(Builder.BuilderGridFoundation.FromModel(X, Y));
        Assert.Null(home.Confirm());
        Assert.Equal("ui_builder_needs_bare_ground", Tool.GetDraftRefusal());
    }

    [Theory]
    [InlineData("furniture_stakes")]
    [InlineData("furniture_wiretrap")]
    public void TrapStartsOutsideTheNearestWindow(string trap)
    {
        home.AddFloor(X, Y);
        home.AddWall(0, "window");
        home.Give(trap, 1);
        // The player stands five cells away on both axes, so a draft that starts at Y - 1 got its
        // place from the window on side 0 and not from the player.
        home.Teleport(home.PositionOf(X + 5, Y + 5));
        Builder.ChangeBuilderMode(true);
        home.Play.Run(0.1);
        Tool.StartBuilding(home.References.FurnitureViews[trap], firstTime: true);
        Assert.Equal((X, Y - 1), Builder.BuilderGridFurniture.ToModel(Tool.CurrentCell));
    }

    /// <summary>The trough, the basket and the gate are at its front.</summary>
    [Theory]
    [InlineData(0)] // Inside the hut.
    [InlineData(2)]
    public void KennelStartsWithItsFrontAwayFromTheHut(int playerRow)
    {
        // A row of four floors with a wall on side 2 of each, which is the side opposite the one
        // that faces Y - 1.
        for (var x = X; x < X + 4; x++)
        {
            home.AddFloor(x, Y);
            home.AddWall(side: 2, "simple", x);
        }
        home.Give("furniture_kennel", 1);
        home.Teleport(home.PositionOf(X + 1, Y + playerRow));
        Builder.ChangeBuilderMode(true);
        home.Play.Run(0.1);
        var kennel = home.References.FurnitureViews["furniture_kennel"];
        Tool.StartBuilding(kennel, firstTime: true);
        var grid = Builder.BuilderGridFurniture;
        // Asks the grid directly for a site near a point that does not depend on the player. The
        // value is read without a check, so a search that finds nothing fails the test here.
        var site = grid.GetGridCellCoords(grid.FindSite(kennel, home.PositionOf(X + 1, Y + 1))!.Value);
        foreach (var cell in (BuilderCellCoords[])[Tool.CurrentCell, site])
        {
            var (x, y) = grid.ToModel(cell);
            // The kennel is two cells wide, and its front is towards lower y. Neither of the two
            // cells in front may be floor, or the kennel would open into the hut.
            Assert.Null(home.Model.GetFoundamentModel(x, y - 1));
            Assert.Null(home.Model.GetFoundamentModel(x + 1, y - 1));
        }
        Assert.NotNull(home.Confirm());
    }

    [Fact]
    public void ClickSelectsOnlyTheActiveCategory()
    {
        home.AddFloor(X, Y);
        var stool = home.AddFurniture("furniture_stool");
        // Raised by 0.3 to meet the stool above the floor. The same point serves both clicks, so
        // only the category decides between floor and stool.
        var point = home.PositionOf(X, Y) + Vector3.UnitY * 0.3f;
        EnterAtHut(category: 0);
        home.Click(point);
        Assert.Same(home.Model.GetFoundamentModel(X, Y), Tool.SelectedStructure?.Building);

        Builder.ChangeStructureCategory(1);
        home.Click(point);
        Assert.Same(stool, Tool.SelectedStructure?.Building);

        // Nothing stands on this cell, so the click has to clear the selection.
        home.Click(home.PositionOf(X + 1, Y + 1));
        Assert.Null(Tool.SelectedStructure);
    }

    [Fact]
    public void LeavingDuringAMovePutsTheFurnitureBackAndFreesTheInput()
    {
        var stool = home.AddFurniture("furniture_stool");
        EnterAtHut(category: 1);
        var grid = Builder.BuilderGridFurniture;
        Tool.SelectStructure(grid.FromModel(X, Y), grid);
        Tool.PrepareMoving();
        // Moves and turns the draft but never confirms it, so the stool in the model must keep its
        // cell and rotation when build mode ends.
        Tool.MoveDraft(grid.FromModel(X + 1, Y));
        Tool.RotateBuilding();
        Builder.ChangeBuilderMode(false);
        home.Play.Run(1);

        Assert.Equal((X, Y, 0), (stool.X, stool.Y, stool.Rotation));
        Assert.True(Builder.GetBuildingController(stool)!.Object.Active);
        Assert.False(Tool.HasDraft);
        // The mode blocks battle input and keeps the character busy while it is on. Leaving in
        // mid-move must undo both, or the player could not act afterwards.
        Assert.False(home.Play.Game.InputController.InputContext.DisableBattleInput);
        Assert.False(home.Battle.Character.States[StateIds.Busy].Activated);
    }

    [Fact]
    public void RemovingAFloorSalvagesTheWallsThatFallWithIt()
    {
        home.AddFloor(X, Y);
        home.AddFloor(X + 1, Y);
        // Side 3 faces the neighbouring floor at X + 1, so this wall borders both floors.
        var shared = home.AddWall(side: 3);
        home.AddWall(side: 0);
        home.AddWall(side: 1);
        var before = home.Bag.StackAmount("wood");
        Builder.ChangeBuilderMode(true);
        Edit(home.Model.GetFoundamentModel(X, Y)!, operation: 0, default);

        // The walls on sides 0 and 1 lose their only floor and go with it. The shared one still
        // borders a floor and must be the single wall left in the grid.
        Assert.Same(shared, Assert.Single(Builder.BuilderGridWall.Grid).Value.Building);
        Assert.Equal(before + 2, home.Bag.StackAmount("wood"));
    }

    [Fact]
    public void GrassReturnsWhenABaseIsTakenDown()
    {
        // Taken before anything is built, as the state that the grass must return to at the end.
        var grown = GrassHeights();
        home.AddFloor(X, Y);
        home.AddFloor(X + 1, Y);
        var floored = GrassHeights();
        Assert.True(floored.Count(IsSunk) > grown.Count(IsSunk));

        var (stool, next) = (home.AddFurniture("furniture_stool"), Builder.BuilderGridFurniture.FromModel(X + 1, Y));
        home.Give("plank", 10);
        Builder.ChangeBuilderMode(true);
        // Upgrades a floor, then moves and removes the stool. None of this changes which cells are
        // floored, so the grass must stay as it was.
        Edit(home.Model.GetFoundamentModel(X + 1, Y)!, operation: 1, default);
        Edit(stool, operation: 2, next);
        Edit(stool, operation: 0, default);
        Assert.Equal((2, 0), (home.Model.FoundamentLevel(X + 1, Y), home.Model.Furnitures.Count));
        Assert.Equal(floored, GrassHeights(), IsClose);

        // Iterates over a copy, because each removal changes the model's own collection.
        foreach (var floor in home.Model.Foundaments.ToList())
            Edit(floor, operation: 0, default);
        Assert.Equal(grown, GrassHeights(), IsClose);

        // Lists the vertex heights of all chunks in one fixed order, so that two lists can be
        // compared vertex by vertex. Chunks without terrain add nothing.
        List<float> GrassHeights() =>
            [
                .. home
                    .Battle.LocationController.Chunks.Cast<LocationControllerChunk>()
                    .SelectMany(chunk => chunk.ChunkTerrain?.GrassMesh.Positions.ToArray() ?? [])
                    .Select(vertex => vertex.Y),
            ];

        // Grass under a floor is pushed far down and not deleted, so the number of vertices stays
        // the same and a height below -4 marks the hidden ones.
        static bool IsSunk(float height) => height < -4;

        static bool IsClose(float expected, float actual) => MathF.Abs(expected - actual) < 0.01f;
    }

    [Fact]
    public void BushGivesWayToWhatIsBuiltInAnyCellThatItReaches()
    {
        var floors = Builder.BuilderGridFoundation;
        // Looks for a bush that reaches into a second cell: its centre and a point 0.9 along x
        // must lie in different cells. First throws if the location has no such bush.
        var (bush, own, beside) = home
            .Battle.LocationController.ObjectsCollection.LocationBushes.Values.Select(bush =>
                (bush, Cell(bush.Transform.Position), Cell(bush.Transform.Position + new Vector3(0.9f, 0, 0)))
            )
            .First(bush => bush.Item2 != bush.Item3);
        home.AddFloor(beside.X, beside.Y);
        Assert.False(bush.Object.Active);
        home.AddFloor(own.X, own.Y);
        // Frees one of the two cells. The bush must stay hidden while the other is still built on,
        // and may return only when both are free.
        home.Model.Demolish(home.Model.GetFoundamentModel(beside.X, beside.Y)!);
        Assert.False(bush.Object.Active);
        home.Model.Demolish(home.Model.GetFoundamentModel(own.X, own.Y)!);
        Assert.True(bush.Object.Active);

        (int X, int Y) Cell(Vector3 position) => floors.ToModel(floors.GetGridCellCoords(position));
    }

    [Fact]
    public void FloorDraftAvoidsCellsUnderTrees()
    {
        home.Give("wood", 5);
        var (grid, slots) = (Builder.BuilderGridFoundation, home.Battle.LocationController.BlockedSlots);
        var cell = grid.FromModel(X + 1, Y + 1);
        // Blocks the slot itself, as a tree would. The search must then offer the next cell along
        // the second axis, and building on the blocked cell must end in ERROR although wood is in
        // the bag.
        slots.AddSlot(cell.X, cell.Z);

        Assert.Equal(cell.Shifted(0, 1), grid.GetFreeCellCoords(cell));
        Assert.Equal(
            ECheckBuilding.ERROR,
            Tool.TryCompleteBuildingInModel(home.References.GradesViews["floor_wattle"], out _, checkOnly: false, cell)
        );
    }

    [Fact]
    public void CampBlocksOnlyTheCellsUnderItsThings()
    {
        EnterAtHut(category: 0);
        var slots = home.Battle.LocationController.BlockedSlots;

        // These are fixed grid slots in the camp's layout, so moving the fire ring means changing
        // both.
        Assert.True(slots.CheckSlot(17, 17), "The fire ring");
        Assert.False(slots.CheckSlot(19, 17), "Open ground beside it");
    }

    [Fact]
    public void DraggingAndZoomingStayWithinTheirLimits()
    {
        EnterAtHut(category: 0);
        var (input, rig) = (home.Play.World.Input, home.Battle.CameraSystemController);
        var center = home.Play.World.Screen.Size / 2;
        // Thirty drags of up to 180 pixels, each with a scroll, go far beyond what the limits
        // allow, so the final values are the limits themselves.
        for (var drag = 0; drag < 30; drag++)
        {
            // Returns to the centre before the button goes down, so the way back does not count as
            // a drag in the other direction.
            input.Move(center);
            input.Scroll(new Vector2(0, -2));
            input.Press(PointerButton.Primary);
            for (var step = 0; step < 4; step++)
            {
                input.Move(center + new Vector2(0, step * 60));
                home.Play.Run(0.02);
            }
            input.Release(PointerButton.Primary);
            home.Play.Run(0.02);
        }

        // A vertical drag shifts the view along x and z together, so both coordinates stop at -38.
        Assert.Equal(new Vector3(-38, 0, -38), rig.FollowPosition with { Y = 0 });
        Assert.Equal(rig.MaximumCameraDistance, rig.TargetCameraDistance);
    }

    [Fact]
    public void SelectionRequirementFollowsThePalette()
    {
        var node = JsonReader.ReadNode("""{"type": "ui_builder_structure_selected", "structure_type": "wall"}""");
        var observer = new UiBuilderStructureSelectedRequirement(node).Observe(home.Play.Game.Player!);
        List<bool> events = [];
        observer.Completed += _ => events.Add(true);
        observer.Incompleted += _ => events.Add(false);
        // Attached after the handlers are added, so that no event is missed.
        observer.Attach();
        foreach (var id in (string[])["floor_wattle", "wall_wattle", "door_wattle", "floor_wattle"])
            home.Play.Game.ModelView.BuilderModeModelView.CurrentStructure.Item = home.References.GradesViews[id];
        // The first floor raises nothing, as the requirement was not met before. The wall
        // completes it, the door is a wall too and changes nothing, and the last floor ends it:
        // two events for four selections.
        Assert.Equal([true, false], events);
    }

    void EnterAtHut(int category)
    {
        // Places the player beside the hut before the mode starts, since the start position
        // follows the player. The second afterwards lets the view settle before a test clicks or
        // reads anything.
        home.Teleport(home.PositionOf(X + 1, Y - 1));
        Builder.ChangeBuilderMode(true);
        Builder.ChangeStructureCategory(category);
        home.Play.Run(1);
    }

    /// <param name="operation">0 removes; the others upgrade a floor or wall, and turn or move furniture.</param>
    void Edit(IBuilding building, int operation, BuilderCellCoords destination)
    {
        var type = Builder.GetBuildingStructureView(building).StructureType;
        var grid = Builder.GetGrid(type);
        // The selection has to come first, as the calls below take no building and act on what is
        // selected. Their results are ignored, so a refused operation simply leaves the building
        // as it is.
        Tool.SelectStructure(grid.FromModel(building.X, building.Y), grid);
        // Any operation other than 0 upgrades a floor or wall. For furniture, 1 turns it and
        // higher numbers move it, so a random number from 0 to 3 moves it in half of the cases.
        if (operation == 0 && type == StructureType.Furniture)
            Tool.TryCompleteFurnitureRemoveInModel(checkOnly: false);
        else if (operation == 0)
            Tool.TryDestroyBuildingInModel(checkOnly: false);
        else if (type != StructureType.Furniture)
            Tool.TryUpgradeBuildingInModel(checkOnly: false);
        else if (operation == 1)
            Tool.RotateBuilding();
        else
        {
            // Preparing turns the selected piece into a draft, which must exist before it can be
            // moved and turned. The last call writes the new cell and rotation to the model.
            Tool.PrepareMoving();
            Tool.MoveDraft(destination);
            Tool.RotateBuilding();
            Tool.TryCompleteFurnitureTranslateInModel(checkOnly: false);
        }
    }
}
