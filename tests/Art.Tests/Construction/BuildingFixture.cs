using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Construction;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Construction;

/// <summary>Drives base building in the play scene. Cells are model cells.</summary>
sealed class BuildingFixture : IDisposable
{
    /// <summary>The first cell of the old hut, whose ground is clear of trees.</summary>
    public const int X = 17;
    public const int Y = 20;

    /// <param name="data">Overrides fields of content records.</param>
    public BuildingFixture(string? data = null)
    {
        Play = new PlayFixture(data: data);
        Model.GetBuildings().ForEach(Model.Demolish);
        Play.Run(0.1);
    }

    public PlayFixture Play { get; }

    public BattleController Battle => Play.Battle;

    public BuilderController Builder => Battle.BuilderController;

    public BuilderModel Model => Battle.Location.Builder;

    public References References => Play.Game.References;

    public IInventories Bag => Battle.Character.Inventories;

    Player Player => Play.Game.Player!;

    public void Dispose() => Play.Dispose();

    public void Give(string item, int amount, IInventories? target = null) =>
        (target ?? Bag).Add(References.InventoryStacks[item].CreateStack(new DataNode { ["amount"] = amount }));

    public void AddFloor(int x, int y, int grade = 0) =>
        Model.BuildGradeFoundament(Player, x, y, References.BuilderFoundaments["default"], grade, sendEvent: true);

    public GradeableBuilding AddWall(int side, string kind = "simple", int x = X, int y = Y)
    {
        var (wallX, wallY) = WallLattice.FoundamentToWallCoords(x, y, side);
        Model.BuildGradeWall(Player, wallX, wallY, References.BuilderWalls[kind], 0, sendEvent: true);
        return Model.GetWallModel(wallX, wallY)!;
    }

    public IFurnitureBuilding AddFurniture(string id, int x = X, int y = Y) =>
        Battle.Location.AddFurniture(Player, id, x, y);

    public T ViewOf<T>(IBuilding building) => Assert.IsAssignableFrom<T>(Builder.GetBuildingController(building));

    public void Break(IBuilding building) => building.DamageBuilding(Player, Battle.Location, int.MaxValue, false);

    public Vector3 PositionOf(int x, int y) => Battle.Location.Description.GridPointToReal(x, y);

    public void Teleport(Vector3 position)
    {
        Battle.Character.SetPosition(position, sendEvent: true, strictConfirm: true);
        Battle.Character.SetRotation(Vector3.Zero, true);
        Play.Run(0.3);
    }

    /// <summary>Clicks a point of the world on the screen, with a small movement, as with a real mouse.</summary>
    public void Click(Vector3 point)
    {
        var input = Play.World.Input;
        input.Move(Battle.LocationCamera.WorldToScreen(point).AsVector2());
        input.Press(PointerButton.Primary);
        Play.Run(0.05);
        input.Move(input.Position + Vector2.One);
        input.Release(PointerButton.Primary);
        Play.Run(0.4);
    }

    /// <summary>Steps up to a building from the south and presses the use key.</summary>
    public void Use(IBuilding building, double seconds = 1) =>
        Use(building, Battle.Location.GetWorldPosition(building) - Vector3.UnitZ * 1.4f, seconds);

    public void Use(ILocationObject target, Vector3 standpoint, double seconds = 1)
    {
        Teleport(standpoint);
        Assert.Same(target, Battle.Character.UseTarget.Item);
        Play.Press(Key.E);
        Play.Run(seconds);
    }

    /// <summary>Builds the draft if the model accepts it, and starts the next one.</summary>
    public IBuilding? Confirm()
    {
        var tool = Builder.Tool;
        if (tool.Draft is not { StructureView: var view })
            return null;
        var (furniture, structure) = (default(IFurnitureBuilding), default(GradeableBuilding));
        if (view.StructureType == StructureType.Furniture)
            tool.TryCompleteFurnitureBuildingInModel(out furniture, checkOnly: false);
        else
            tool.TryCompleteBuildingInModel(view, out structure, checkOnly: false);
        if ((furniture ?? (IBuilding?)structure) is not { } building)
            return null;
        tool.StartBuilding(view, firstTime: false);
        return building;
    }

    public int CountRoofTiles()
    {
        while (!Builder.Roof.IsUpToDate)
            Play.Run(0.02);
        return Builder.Roof.Covered.Count;
    }
}
