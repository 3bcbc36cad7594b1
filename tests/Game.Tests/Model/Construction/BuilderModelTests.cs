using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Entities.Collections;
using Xunit;

namespace Emberhold.Game.Tests.Model.Construction;

public sealed class BuilderModelTests : BaseFixture
{
    [Theory]
    [InlineData(1, 0, ECheckBuilding.OK)]
    [InlineData(0, 1, ECheckBuilding.OK)]
    [InlineData(2, 2, ECheckBuilding.ERROR_REQUIREMENT)] // corner
    [InlineData(1, 1, ECheckBuilding.ERROR_REQUIREMENT)] // centre of a floor
    [InlineData(2, 1, ECheckBuilding.ERROR_REQUIREMENT)] // through the bench
    [InlineData(1, 2, ECheckBuilding.ERROR_REQUIREMENT)] // taken
    [InlineData(7, 6, ECheckBuilding.ERROR_REQUIREMENT)] // no floor
    [InlineData(-1, 0, ECheckBuilding.ERROR_REQUIREMENT)]
    public void WallNeedsAFreeSupportedEdge(int x, int y, ECheckBuilding expected)
    {
        Builder.SetFoundament(0, 0, Floor, 0);
        Builder.SetFoundament(1, 0, Floor, 0);
        Builder.SetWall(1, 2, Wall, 0, false);
        Build("bench");

        Assert.Equal(expected, Builder.CheckBuildWall(Player, x, y, Wall));
    }

    [Theory]
    [InlineData("table", 0, 0, 3, ECheckPlaceFurnitureState.OK)]
    [InlineData("table", 5, 5, 2, ECheckPlaceFurnitureState.ERROR_PRICE)]
    [InlineData("table", 5, 5, 3, ECheckPlaceFurnitureState.ERROR_PLACE)]
    [InlineData("table", 1, 0, 3, ECheckPlaceFurnitureState.ERROR_PLACE)] // across a wall
    [InlineData("table", 3, 3, 3, ECheckPlaceFurnitureState.ERROR_FOUNDAMENT_LEVEL)]
    [InlineData("bench", 2, 1, 3, ECheckPlaceFurnitureState.ERROR_FOUNDAMENT_LEVEL)] // half on a floor
    [InlineData("bench", 3, 3, 3, ECheckPlaceFurnitureState.OK)]
    [InlineData("stool", 3, 3, 3, ECheckPlaceFurnitureState.ERROR_LIMIT)] // shares its tag with the bench
    [InlineData("stool", 1, 5, 3, ECheckPlaceFurnitureState.ERROR_PLACE)]
    public void FurnitureRefusalsComeInOrder(string id, int x, int y, int coins, ECheckPlaceFurnitureState expected)
    {
        for (var cell = 0; cell < 6; cell++)
            Builder.SetFoundament(cell % 3, cell / 3, Floor, 0);
        Builder.SetWall(4, 1, Wall, 0, false);
        Build("bench", 0, 5);
        Coins.SetAmount(coins);

        Assert.Equal(expected, Builder.CheckBuildFurniture(Player, x, y, Kind(id)));
    }

    [Fact]
    public void FloorNeedsAFreeCellWithoutFurniture()
    {
        Builder.SetFoundament(0, 0, Floor, 0);
        Build("bench", 1, 0);
        Assert.Equal(
            [ECheckBuilding.ERROR_REQUIREMENT, ECheckBuilding.ERROR_REQUIREMENT, ECheckBuilding.OK],
            new[] { 0, 2, 3 }.Select(x => Builder.CheckBuildFoundament(Player, x, 0, Floor))
        );
    }

    [Fact]
    public void LocationWithoutAGridRefusesEverything()
    {
        Home = Load("{}", "woods");

        Assert.NotEqual(ECheckBuilding.OK, Builder.CheckBuildFoundament(Player, 0, 0, Floor));
        Assert.NotEqual(ECheckBuilding.OK, Builder.CheckBuildWall(Player, 1, 0, Wall));
        Assert.NotEqual(ECheckPlaceFurnitureState.OK, Builder.CheckBuildFurniture(Player, 0, 0, Kind("stool")));
    }

    [Fact]
    public void GridRectanglesAreHalfOpen()
    {
        var grid = new BuilderGridModel(3, 2);
        var item = new IndexedItem("bench", "1");
        grid.SetRectItem(1, 1, 3, 2, item);
        Assert.Equal([item, item], grid.GetRectItems(0, 0, 3, 2));
        grid.RemoveRectItem(2, 0, 3, 2);
        Assert.Equal([item], grid.GetRectItems(0, 0, 3, 2));
    }

    [Fact]
    public void RemovingAFloorFirstRemovesTheWallsThatLoseSupport()
    {
        Builder.SetFoundament(0, 0, Floor, 0);
        Builder.SetFoundament(1, 0, Floor, 0);
        Builder.SetWall(0, 1, Wall, 0, false);
        Builder.SetWall(2, 1, Wall, 0, false);
        var removed = new List<string>();
        Builder.OnRemoveGradeBuilding += (building, x, y, useSfx) => removed.Add($"{building.Id} {x} {y} {useSfx}");

        Builder.RemoveFoundament(0, 0, sendEvent: true, useFx: true);

        Assert.Equal(["wall 0 1 False", "floor 0 0 True"], removed);
        Assert.Same(Builder.GetWallModel(2, 1), Assert.Single(Builder.Walls));
    }

    [Fact]
    public void DemolishedFloorLeavesItsWallsAndStaysUnderFurniture()
    {
        Builder.SetFoundament(0, 0, Floor, 0);
        Builder.SetWall(0, 1, Wall, 0, false);
        var (floor, stool) = (Builder.GetFoundamentModel(0, 0)!, Build("stool"));

        Builder.Demolish(floor);
        Assert.True(Builder.Contains(floor));
        Builder.Demolish(stool);
        Builder.Demolish(floor);
        Assert.Equal((0, 1, 0), (Builder.Foundaments.Count, Builder.Walls.Count, Builder.Furnitures.Count));
    }

    [Fact]
    public void WallUpgradeNeedsABetterFloorAndStopsAtTheLastGrade()
    {
        Builder.BuildGradeFoundament(Player, 0, 0, Floor, 0, false);
        Builder.BuildGradeWall(Player, 1, 0, Wall, 0, false);
        Assert.Equal(ECheckBuilding.ERROR_REQUIREMENT, Builder.CheckWallGrade(Player, 1, 0));
        Builder.FoundamentGrade(Player, 0, 0);
        Assert.Equal(ECheckBuilding.OK, Builder.CheckWallGrade(Player, 1, 0));

        Builder.WallGrade(Player, 1, 0);
        Builder.WallGrade(Player, 1, 0);

        Assert.Equal((991, 30), (Coins.GetAmount(), Builder.GetWallModel(1, 0)!.Health));
        Reload();
        Assert.Equal(30, Builder.GetWallModel(1, 0)!.Health);
        Assert.Equal(ECheckBuilding.ERROR_PRICE, Builder.CheckWallGrade(Player, 1, 0));
    }

    [Fact]
    public void StructureBreaksOnceAtZeroHealthAndCanBeRepaired()
    {
        var stool = Build("stool");
        var events = new List<string>();
        stool.BrokenStateChanged += (_, isBroken) => events.Add($"broken {isBroken}");
        stool.Changed += _ => events.Add("changed");

        stool.DamageBuilding(Player, Home, 4, false);
        Assert.Empty(events);
        stool.DamageBuilding(Player, Home, 1, false);
        stool.DamageBuilding(Player, Home, 1, false);
        Assert.False(stool.IsSolid);
        Assert.True(Load(Builder.ToSavedText()).Builder.GetFurnitureModel(0, 0)!.IsBroken);
        stool.Repair();

        Assert.Equal(["broken True", "changed", "broken False", "changed"], events);
        Assert.Equal((5, true), (stool.Health, stool.IsSolid));
    }

    [Fact]
    public void BreakRewardRunsAgainOnLoad()
    {
        Builder.SetWall(1, 0, Wall, 1, isBroken: true);
        Builder.SetWall(3, 0, Wall, 0, isBroken: true);

        Reload();

        Assert.Null(Builder.GetWallModel(1, 0));
        Assert.Equal(3, Assert.Single(Builder.Walls).X);
    }

    [Fact]
    public void StaleSavedIndexDoesNotReuseAUid()
    {
        Home = Load(
            """{"foundaments": {"index": 0, "items": {"4": {"description_id": "floor", "building": {} } } } }"""
        );

        Assert.Equal("5", Builder.SetFoundament(1, 1, Floor, 0).UId);
    }

    [Fact]
    public void UnknownFurnitureStopsTheLoad()
    {
        Assert.Throws<KeyNotFoundException>(() =>
            Load("""{"furnitures": {"items": {"0": {"description_id": "loom", "building": {} } } } }""")
        );
        Assert.Contains("'loom' not found", Assert.Single(Game.TakeReports()));
    }

    [Fact]
    public void NewLocationGetsItsLayoutAndReloadRestoresIt()
    {
        Home = Load("{}", "camp");
        Home.Init(Player);
        var initial = Builder.ToSavedText();
        var crate = (ContainerFurnitureBuilding)Builder.GetFurnitureModel(0, 0)!;
        var stand = (DummyBuilding)Builder.GetFurnitureModel(3, 0)!;

        Assert.Equal((2, true), (Builder.FoundamentLevel(0, 0), Builder.GetWallModel(1, 0)!.IsBroken));
        Assert.Equal((2, "red"), (crate.Rotation, crate.ColorId));
        Assert.Equal((3, 1), (crate.Inventories.StackAmount("wood"), crate.Inventories.OccupiedCellsCount()));
        Assert.True(((WorkbenchFurnitureBuilding)Builder.GetFurnitureModel(1, 0)!).Workbench.Working);
        Assert.Equal([5, 0], ((CollectionFurnitureBuilding)Builder.GetFurnitureModel(2, 0)!).Collection.Amounts.Values);
        Assert.Equal((2, 1, 1), (stand.Pose, stand.Gender, stand.Inventories.StackAmount("axe")));
        Assert.Equal(new Vector3(-5, 0, -6), Home.GetWorldPosition(Builder.GetWallModel(1, 0)!));
        Assert.Equal(new Vector3(1, 0, -5), Home.GetWorldPosition(stand));

        Builder.UnsetFurniture(crate, false, false);
        Home.ReloadBuilder();
        Assert.Equal(initial, Builder.ToSavedText());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void RandomOperationsKeepGridsAndSaveInStep(int seed)
    {
        var random = new RandomSource(seed);
        string[] kinds = ["stool", "bench", "table", "crate", "saw"];
        var performed = new HashSet<int>();
        for (var step = 0; step < 1500; step++)
        {
            Coins.SetAmount(1000);
            var (x, y) = (random.Range(-1, 7), random.Range(-1, 7));
            var operation = random.Range(0, 12);
            if (!TryOperation(operation, x, y))
                continue;
            performed.Add(operation);
            var reloaded = Load(Builder.ToSavedText()).Builder;
            Assert.Equal(Builder.ToSavedText(), reloaded.ToSavedText());
            Assert.Equal(DescribeGrids(reloaded), DescribeGrids(Builder));
            Assert.Equal(Builder.Furnitures.Count, Builder.Furnitures.TypedBuildings.Values.Sum(group => group.Count));
            // Overlapping pieces would cover fewer cells than their footprints add up to.
            Assert.Equal(
                Builder.Furnitures.Sum(piece => piece.FurnitureDescription.SizeX * piece.FurnitureDescription.SizeZ),
                Cells(Builder.FurnitureGrid).Count(uid => uid is not null)
            );
        }
        Assert.Equal(12, performed.Count);

        bool TryOperation(int operation, int x, int y)
        {
            var (wallX, wallY) = WallLattice.FoundamentToWallCoords(x, y, random.Range(0, 4));
            var (toX, toY) = (x + random.Range(-2, 3), y + random.Range(-2, 3));
            var kind = Kind(kinds[random.Range(0, kinds.Length)]);
            var arguments = Game.Context.Arguments;
            switch (operation)
            {
                case 0 or 1 when Builder.CheckBuildFoundament(Player, x, y, Floor) == ECheckBuilding.OK:
                    Builder.BuildGradeFoundament(Player, x, y, Floor, 0, true);
                    break;
                case 2 when Builder.CheckRemoveFoundament(x, y) == ECheckBuilding.OK:
                    Builder.RemoveFoundament(x, y, true, false);
                    break;
                case 3 when Builder.CheckFoundamentGrade(Player, x, y) == ECheckBuilding.OK:
                    Builder.FoundamentGrade(Player, x, y);
                    break;
                case 4 when Builder.CheckBuildWall(Player, wallX, wallY, Wall) == ECheckBuilding.OK:
                    Builder.BuildGradeWall(Player, wallX, wallY, Wall, 0, true);
                    break;
                case 5 when Builder.CheckRemoveWall(wallX, wallY):
                    Builder.RemoveWall(wallX, wallY, true, false);
                    break;
                case 6 when Builder.CheckWallGrade(Player, wallX, wallY) == ECheckBuilding.OK:
                    Builder.WallGrade(Player, wallX, wallY);
                    break;
                case 7 or 8 when Builder.CheckBuildFurniture(Player, x, y, kind) == ECheckPlaceFurnitureState.OK:
                    Build(kind.Id, x, y);
                    break;
                case 9 when Builder.CheckRemoveFurniture(Player, x, y) == ECheckRemoveFurnitureState.OK:
                    Builder.RemoveFurniture(Player, Home, x, y, true);
                    break;
                case 10 when Builder.CheckTranslateFurniture(x, y, toX, toY):
                    Builder.TranslateFurniture(x, y, toX, toY);
                    break;
                case 11
                    when Builder.GetFurnitureModel(x, y) is GradableContainerFurnitureBuilding chest
                        && chest.CheckGradeUp(Builder, arguments):
                    chest.GradeUp(arguments);
                    Builder.UnsetFurniture(chest, true, false);
                    Builder.AddExistingFurnitureBuilding(chest, x, y, false);
                    break;
                default:
                    return false;
            }
            return true;
        }
    }

    static string DescribeGrids(BuilderModel builder) =>
        string.Join(
            ',',
            [.. Cells(builder.FoundamentGrid), .. Cells(builder.WallGrid), .. Cells(builder.FurnitureGrid)]
        );

    static IEnumerable<string?> Cells(BuilderGridModel grid) =>
        Enumerable.Range(0, grid.SizeX * grid.SizeY).Select(i => grid[i % grid.SizeX, i / grid.SizeX]?.Index);
}
