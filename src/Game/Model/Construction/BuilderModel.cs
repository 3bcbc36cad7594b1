/*
 * Holds the structures of a base twice: collections own them and are saved, while grids map each
 * cell to a uid in those collections. The constructor derives the grids from the loaded
 * collections, and every later change must update both sides. Callers run a Check method first,
 * then the operation, which pays, places or removes, and raises an event on request. The Set
 * methods place without a price or event. Walls depend on the floors beside them, so
 * RemoveFoundament tests the surrounding walls again, while UnsetFoundament does not.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;

namespace Emberhold.Game.Model.Construction;

/// <summary>
/// Raised after the structure is in its collection and grid, so a handler can already look it up by
/// cell.
/// </summary>
public delegate void AddGradeBuildingHandler(GradeableBuilding building, int x, int y);

/// <summary>
/// Raised after the structure has left its collection and grid, so a handler must use the passed
/// building instead of looking it up.
/// </summary>
public delegate void RemoveGradeBuildingHandler(GradeableBuilding building, int x, int y, bool useSfx);

/// <summary>
/// The base of a location: its floors ("foundaments"), walls and furniture, and the grids that index them. Check
/// methods have no side effects; the matching operations do not check again. Wall coordinates are those of
/// <see cref="WallLattice"/>.
/// </summary>
public sealed partial class BuilderModel : IModel
{
    readonly EntityContext context;
    /// <summary>
    /// The three collections are created through this object, and Serialize writes it.
    /// </summary>
    readonly SavedFields fields;

    public BuilderModel(int sizeX, int sizeY, EntityContext context, DataNode saved, string gridType)
    {
        this.context = context;
        // The grid type decides whether anything can be built: "home" gives a grid with cells,
        // while an EmptyBuilderGridModel ignores the sizes and has none.
        FoundamentGrid = FactoryManager.Factory.Build<BuilderGridModel>(gridType, sizeX, sizeY);
        // Walls stand on the borders between cells, so this grid is finer: a base of 10 by 8 cells
        // gets 21 by 17 points. Cell x spans columns 2x to 2x + 2, and neighbours share a border
        // column. Cell (3, 2) has its centre at (7, 5).
        WallGrid = FactoryManager.Factory.Build<BuilderGridModel>(gridType, 2 * sizeX + 1, 2 * sizeY + 1);
        FurnitureGrid = FactoryManager.Factory.Build<BuilderGridModel>(gridType, sizeX, sizeY);
        var references = context.References;
        fields = saved;
        Foundaments = fields.Part(
            "foundaments",
            node => new GradeableBuildings(context, references.BuilderFoundaments, node)
        );
        Walls = fields.Part("walls", node => new GradeableBuildings(context, references.BuilderWalls, node));
        Furnitures = fields.Part("furnitures", node => new FurnitureBuildings(context, node));
        // The grids must exist before these loops. A floor or wall takes one grid cell, while
        // furniture fills its whole footprint and so goes through GridAddFurniture.
        foreach (var foundament in Foundaments)
            FoundamentGrid[foundament.X, foundament.Y] = ReferenceTo(foundament);
        foreach (var wall in Walls)
            WallGrid[wall.X, wall.Y] = ReferenceTo(wall);
        foreach (var furniture in Furnitures)
            GridAddFurniture(furniture);
    }

    public event AddGradeBuildingHandler? OnAddGradeBuilding;

    public event RemoveGradeBuildingHandler? OnRemoveGradeBuilding;

    public GradeableBuildings Foundaments { get; }

    public GradeableBuildings Walls { get; }

    public FurnitureBuildings Furnitures { get; }

    public BuilderGridModel FoundamentGrid { get; }

    public BuilderGridModel WallGrid { get; }

    public BuilderGridModel FurnitureGrid { get; }

    /// <summary>Nothing can be built while another player raids the home.</summary>
    public static bool IsRaided(IEntity player)
    {
        var references = player.Context.References;
        // The requirement's id is taken from the parameters of the "builder_button" view. The
        // requirement passes while there is no raid, hence the negation below.
        var id = references.ContentViews["builder_button"].ParamsNode.GetString("raid_notify_requirement");
        return !references.Requirements[id].Check(player);
    }

    /// <summary>
    /// Only furniture is attached and detached; floors and walls take no part in it.
    /// </summary>
    public void Attach() => Furnitures.Attach();

    public void Detach() => Furnitures.Detach();

    /// <summary>Returns a new list of the furniture, then the walls, then the floors.</summary>
    public List<IBuilding> GetBuildings() => [.. Furnitures, .. Walls, .. Foundaments];

    /// <summary>
    /// Builds a full list on each call and searches it linearly, so avoid it in tight loops.
    /// </summary>
    public bool Contains(IBuilding building) => GetBuildings().Contains(building);

    /// <summary>
    /// Removes a structure of any kind, with events and effects but without a reward. A floor leaves its walls standing, and
    /// stays itself while furniture stands on it.
    /// </summary>
    public void Demolish(IBuilding building)
    {
        // Floors and walls share the class GradeableBuilding, so membership in Walls tells them
        // apart. Whatever is left is treated as a floor and found by its position, and the check
        // also ensures that the cell holds one.
        if (building is IFurnitureBuilding furniture)
            UnsetFurniture(furniture, sendEvent: true, useFx: true);
        else if (Walls.Contains(building))
            RemoveWall((GradeableBuilding)building, sendEvent: true, useFx: true);
        else if (CheckRemoveFoundament(building.X, building.Y) == ECheckBuilding.OK)
            UnsetFoundament(building.X, building.Y, sendEvent: true, useFx: true);
    }

    public GradeableBuilding? GetFoundamentModel(int x, int y) =>
        FoundamentGrid[x, y] is { } item ? Foundaments[item.Index] : null;

    public GradeableBuilding? GetWallModel(int x, int y) => WallGrid[x, y] is { } item ? Walls[item.Index] : null;

    /// <summary>Returns the floor's grade index + 1, or 0 for bare ground.</summary>
    public int FoundamentLevel(int x, int y) => GetFoundamentModel(x, y)?.GradeIndex + 1 ?? 0;

    /// <summary>Awards every broken structure its break reward, which may remove it.</summary>
    public void UpdateBrokenBuildings(IEntity player, IEntity location)
    {
        var arguments = new Arguments { ["player"] = player, ["location"] = location };
        // Works on a copy, because a break reward may remove structures from the collections
        // during the loop. FindAll picks the broken ones before the first award, so a structure
        // that breaks during the loop is not visited.
        List<IBuilding> buildings = [.. Foundaments, .. Walls, .. Furnitures];
        foreach (var building in buildings.FindAll(building => building.IsBroken))
            building.Description.BrokeReward.Award(building, arguments);
    }

    /// <summary>
    /// A cell outside the grid counts as taken. Furniture standing on bare ground also blocks a
    /// floor. The price tested is that of grade 0, so an OK covers BuildGradeFoundament only for
    /// gradeIndex 0.
    /// </summary>
    public ECheckBuilding CheckBuildFoundament(
        IEntity player,
        int x,
        int y,
        GradeableBuildingDescription description
    ) =>
        FoundamentGrid.IsRectFree(x, y, x + 1, y + 1) && FurnitureGrid[x, y] is null
            ? CheckPrice(player, description.Grades[0])
            : ECheckBuilding.ERROR_REQUIREMENT;

    public void BuildGradeFoundament(
        IEntity player,
        int x,
        int y,
        GradeableBuildingDescription description,
        int gradeIndex,
        bool sendEvent
    )
    {
        // Charges the price of the given grade alone, not the sum of the grades below it.
        description.Grades[gradeIndex].BuildPrice.Pay(player, Arguments.None);
        var foundament = SetFoundament(x, y, description, gradeIndex);
        if (sendEvent)
            OnAddGradeBuilding?.Invoke(foundament, x, y);
    }

    /// <summary>Places a floor without a price or an event.</summary>
    public GradeableBuilding SetFoundament(int x, int y, GradeableBuildingDescription description, int grade) =>
        Place(Foundaments, FoundamentGrid, x, y, description, grade, isBroken: false);

    /// <summary>
    /// A missing floor and a floor under furniture give the same result, so callers cannot tell the
    /// two cases apart.
    /// </summary>
    public ECheckBuilding CheckRemoveFoundament(int x, int y) =>
        FoundamentGrid[x, y] is not null && FurnitureGrid[x, y] is null
            ? ECheckBuilding.OK
            : ECheckBuilding.ERROR_REQUIREMENT;

    /// <summary>
    /// The cell must hold a floor; call CheckRemoveFoundament first.
    /// </summary>
    public void RemoveFoundament(int x, int y, bool sendEvent, bool useFx) =>
        RemoveFoundament(GetFoundamentModel(x, y)!, sendEvent, useFx);

    /// <summary>Also removes the walls that lose their support. Those always raise their event, before the floor's.</summary>
    public void RemoveFoundament(GradeableBuilding foundament, bool sendEvent, bool useFx)
    {
        // The floor has to leave the grid before the walls are tested, or it would still count as
        // their support. Its own event is held back here and raised after the loop.
        Remove(Foundaments, FoundamentGrid, foundament, sendEvent: false, useFx);
        for (var side = 0; side < WallLattice.SideCount; side++)
        {
            var (x, y) = WallLattice.FoundamentToWallCoords(foundament.X, foundament.Y, side);
            // A wall between cells (3, 2) and (4, 2) survives the removal of (3, 2) if the floor
            // on (4, 2) still has the level that the wall's current grade needs.
            if (GetWallModel(x, y) is { } wall && !CheckWallFoundamentRequirement(x, y, wall.CurrentGradeDescription))
                RemoveWall(wall, sendEvent: true, useFx: false);
        }
        if (sendEvent)
            OnRemoveGradeBuilding?.Invoke(foundament, foundament.X, foundament.Y, useFx);
    }

    /// <summary>Removes a floor but leaves its walls standing.</summary>
    public void UnsetFoundament(int x, int y, bool sendEvent, bool useFx) =>
        Remove(Foundaments, FoundamentGrid, GetFoundamentModel(x, y)!, sendEvent, useFx);

    /// <summary>The last grade gives <see cref="ECheckBuilding.ERROR_PRICE"/>.</summary>
    public ECheckBuilding CheckFoundamentGrade(IEntity player, int x, int y) =>
        GetFoundamentModel(x, y) is { } foundament
            ? CheckPrice(player, foundament.NextGradeDescription)
            : ECheckBuilding.ERROR;

    /// <summary>
    /// The cell must hold a floor; CheckFoundamentGrade returns ERROR if it does not.
    /// </summary>
    public void FoundamentGrade(IEntity player, int x, int y) => GetFoundamentModel(x, y)!.Grade(player);

    /// <summary>Checks that a cell beside the wall has the floor level that the grade needs.</summary>
    public bool CheckWallFoundamentRequirement(int x, int y, GradeDescription grade)
    {
        // One side is enough: with levels 0 and 2 and a requirement of 2, the second cell passes.
        // The grid test matters at the edge, because a cell outside reads as level 0 and would
        // otherwise satisfy a requirement of 0.
        for (var index = 0; index < 2; index++)
        {
            var cell = WallLattice.WallToFoundamentCoords(x, y, index);
            if (
                FoundamentGrid.PointInsideGrid(cell.X, cell.Y)
                && FoundamentLevel(cell.X, cell.Y) >= grade.FoundationLevelRequirement
            )
                return true;
        }
        return false;
    }

    /// <summary>Checks that a wall would not cut through a piece of furniture.</summary>
    public bool CheckWallFurnitureRequirement(int x, int y) =>
        GetFurnitureNearWall(x, y) is not ({ } first, { } second) || first.Index != second.Index;

    /// <summary>
    /// Position, support and furniture are tested before the price, so ERROR_PRICE means that the
    /// wall would fit. Support and price are those of grade 0.
    /// </summary>
    public ECheckBuilding CheckBuildWall(IEntity player, int x, int y, GradeableBuildingDescription description) =>
        WallLattice.CheckWallCoords(x, y)
        && WallGrid.IsRectFree(x, y, x + 1, y + 1)
        && CheckWallFoundamentRequirement(x, y, description.Grades[0])
        && CheckWallFurnitureRequirement(x, y)
            ? CheckPrice(player, description.Grades[0])
            : ECheckBuilding.ERROR_REQUIREMENT;

    public void BuildGradeWall(
        IEntity player,
        int x,
        int y,
        GradeableBuildingDescription description,
        int gradeIndex,
        bool sendEvent
    )
    {
        var grade = description.Grades[gradeIndex];
        grade.BuildPrice.Pay(player, Arguments.None);
        // The reward is given before the wall is placed, so it cannot find this wall through the
        // grid.
        grade.BuildReward.Award(player);
        var wall = SetWall(x, y, description, gradeIndex, isBroken: false);
        if (sendEvent)
            OnAddGradeBuilding?.Invoke(wall, x, y);
    }

    /// <summary>Places a wall without a price, a reward or an event.</summary>
    public GradeableBuilding SetWall(
        int x,
        int y,
        GradeableBuildingDescription description,
        int grade,
        bool isBroken
    ) => Place(Walls, WallGrid, x, y, description, grade, isBroken);

    public bool CheckRemoveWall(int x, int y) => WallGrid[x, y] is not null;

    /// <summary>
    /// The point must hold a wall; CheckRemoveWall tells whether it does.
    /// </summary>
    public void RemoveWall(int x, int y, bool sendEvent, bool useFx) =>
        RemoveWall(GetWallModel(x, y)!, sendEvent, useFx);

    public void RemoveWall(GradeableBuilding wall, bool sendEvent, bool useFx) =>
        Remove(Walls, WallGrid, wall, sendEvent, useFx);

    /// <summary>The last grade gives <see cref="ECheckBuilding.ERROR_PRICE"/>.</summary>
    public ECheckBuilding CheckWallGrade(IEntity player, int x, int y)
    {
        if (GetWallModel(x, y) is not { } wall)
            return ECheckBuilding.ERROR;
        // The price comes first because it also covers the last grade: a null next grade gives
        // ERROR_PRICE. An OK thus proves that the next grade exists, which makes the
        // null-forgiving access below valid. A higher grade may need a higher floor level, so
        // support is tested again.
        var result = CheckPrice(player, wall.NextGradeDescription);
        return result != ECheckBuilding.OK || CheckWallFoundamentRequirement(x, y, wall.NextGradeDescription!)
            ? result
            : ECheckBuilding.ERROR_REQUIREMENT;
    }

    public void WallGrade(IEntity player, int x, int y) => GetWallModel(x, y)!.Grade(player);

    /// <summary>Empties the base without raising events.</summary>
    public void ClearAll()
    {
        // Collections and grids must be emptied together, or cells would refer to uids that their
        // collection no longer holds.
        Foundaments.Clear();
        Walls.Clear();
        Furnitures.Clear();
        FoundamentGrid.Clear();
        WallGrid.Clear();
        FurnitureGrid.Clear();
    }

    public void Serialize(ISerializeWriter writer) => fields.Write(writer);

    /// <summary>
    /// Lookups use the uid, because several structures can share one description.
    /// </summary>
    static IndexedItem ReferenceTo(IBuilding building) => new(building.Id, building.UId);

    /// <summary>
    /// With a null grade the comparison is null == true, which is false, so the result is
    /// ERROR_PRICE.
    /// </summary>
    static ECheckBuilding CheckPrice(IEntity player, GradeDescription? grade) =>
        grade?.BuildPrice.Check(player, Arguments.None) == true ? ECheckBuilding.OK : ECheckBuilding.ERROR_PRICE;

    /// <summary>
    /// Expects a free cell inside the grid. On a taken cell the new reference would replace the old
    /// one, leaving the earlier structure in the collection but out of reach by position.
    /// </summary>
    GradeableBuilding Place(
        GradeableBuildings buildings,
        BuilderGridModel grid,
        int x,
        int y,
        GradeableBuildingDescription description,
        int grade,
        bool isBroken
    )
    {
        // A new structure gets its state as a data node, the same form in which saved ones are
        // loaded.
        var state = new DataNode
        {
            ["x"] = x,
            ["y"] = y,
            ["grade"] = grade,
            ["broken"] = isBroken,
        };
        var building = new GradeableBuilding(context, description, state);
        buildings.AddItem(building);
        // Taken after AddItem, so the reference carries the uid that the building has in the
        // collection.
        grid[x, y] = ReferenceTo(building);
        return building;
    }

    void Remove(
        GradeableBuildings buildings,
        BuilderGridModel grid,
        GradeableBuilding building,
        bool sendEvent,
        bool useFx
    )
    {
        // Clearing one cell is enough, since floors and walls never cover more. This relies on the
        // building's position matching the cell it was placed in.
        grid[building.X, building.Y] = null;
        buildings.RemoveItem(building);
        if (sendEvent)
            OnRemoveGradeBuilding?.Invoke(building, building.X, building.Y, useFx);
    }
}
