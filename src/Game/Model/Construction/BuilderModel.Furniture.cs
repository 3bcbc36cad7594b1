using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Entities.Collections;

namespace Emberhold.Game.Model.Construction;

public delegate void AddFurnitureHandler(IFurnitureBuilding building, int x, int y);

public delegate void RemoveFurnitureHandler(FurnitureBuildingDescription description, int x, int y, bool useSfx);

// A piece covers SizeX by SizeZ cells from its position, whatever its rotation.
public sealed partial class BuilderModel
{
    public event AddFurnitureHandler? OnAddFurniture;

    public event RemoveFurnitureHandler? OnRemoveFurniture;

    public IFurnitureBuilding? GetFurnitureModel(int x, int y) =>
        FurnitureGrid[x, y] is { } item ? GetFurnitureModel(item) : null;

    public IFurnitureBuilding GetFurnitureModel(IndexedItem item) => Furnitures[item.Index];

    /// <summary>Returns the furniture references on the two sides of a wall cell.</summary>
    public (IndexedItem? First, IndexedItem? Second) GetFurnitureNearWall(int x, int y)
    {
        var first = WallLattice.WallToFoundamentCoords(x, y, 0);
        var second = WallLattice.WallToFoundamentCoords(x, y, 1);
        return (FurnitureGrid[first.X, first.Y], FurnitureGrid[second.X, second.Y]);
    }

    /// <summary>Checks the ground under a footprint. It must be all floor or all bare ground.</summary>
    public bool CheckFurnitureRectFoundamentLevel(int x, int y, FurnitureBuildingDescription description)
    {
        var onFloor = FoundamentGrid[x, y] is not null;
        for (var row = y; row < y + description.SizeZ; row++)
        for (var column = x; column < x + description.SizeX; column++)
        {
            var foundament = GetFoundamentModel(column, row);
            if (foundament is not null != onFloor || !description.FoundamentChecker.Check(foundament))
                return false;
        }
        return true;
    }

    /// <summary>Checks whether a placed piece could take the footprint of a description at a position.</summary>
    public bool CheckFurnitureFits(
        IFurnitureBuilding furniture,
        int x,
        int y,
        FurnitureBuildingDescription description
    ) =>
        IsFootprintFree(x, y, description, ReferenceTo(furniture))
        && CheckFurnitureRectFoundamentLevel(x, y, description);

    public ECheckPlaceFurnitureState CheckBuildFurniture(
        IEntity player,
        int x,
        int y,
        FurnitureBuildingDescription description
    ) =>
        !description.BuildRequirement.Check(player) ? ECheckPlaceFurnitureState.ERROR_RRQUIREMENT
        : !description.BuildPrice.Check(player, Arguments.None) ? ECheckPlaceFurnitureState.ERROR_PRICE
        : !IsFootprintFree(x, y, description, null) ? ECheckPlaceFurnitureState.ERROR_PLACE
        : Furnitures.CountFurniture(description) >= description.MaxAmount ? ECheckPlaceFurnitureState.ERROR_LIMIT
        : !CheckFurnitureRectFoundamentLevel(x, y, description) ? ECheckPlaceFurnitureState.ERROR_FOUNDAMENT_LEVEL
        : ECheckPlaceFurnitureState.OK;

    /// <summary>Checks the ground, the limit and what stands there, but neither requirement nor price.</summary>
    public bool HasRoomFor(FurnitureBuildingDescription description, int x, int y) =>
        IsFootprintFree(x, y, description, null)
        && CheckFurnitureRectFoundamentLevel(x, y, description)
        && Furnitures.CountFurniture(description) < description.MaxAmount;

    public IFurnitureBuilding BuildFurniture(
        IEntity player,
        IEntity location,
        int x,
        int y,
        int rotateIndex,
        FurnitureBuildingDescription description,
        bool sendEvent,
        bool isFree = false
    )
    {
        if (!isFree)
            description.BuildPrice.Pay(player, Arguments.None);
        var furniture = PlaceFurniture(description, x, y, rotateIndex);
        description.BuildReward.Award(
            player,
            new Arguments
            {
                ["building"] = furniture,
                ["location"] = location,
                ["player"] = player,
            }
        );
        if (sendEvent)
            OnAddFurniture?.Invoke(furniture, x, y);
        return furniture;
    }

    /// <summary>Puts back a piece that was unset, with its state and a new uid.</summary>
    public void AddExistingFurnitureBuilding(IFurnitureBuilding building, int x, int y, bool sendEvent)
    {
        building.SetPosition(x, y);
        Furnitures.AddExistingItem(building);
        GridAddFurniture(building);
        if (sendEvent)
            OnAddFurniture?.Invoke(building, x, y);
    }

    /// <summary>Places and fills a piece of a location's initial layout, without a price, a reward or an event.</summary>
    public void SetFurniture(IEntity location, BuildingFurnitureLocationDescription placement)
    {
        var description = context.References.BuilderFurnitures[placement.Id];
        var (x, y) = placement.Position;
        placement.Fill(location, PlaceFurniture(description, x, y, placement.Rotation));
    }

    /// <summary>The position must be the first cell of the footprint.</summary>
    public ECheckRemoveFurnitureState CheckRemoveFurniture(IEntity player, int x, int y) =>
        GetFurnitureModel(x, y) is not { } furniture ? ECheckRemoveFurnitureState.ERROR_NO_FURNITURE
        : !furniture.FurnitureDescription.PickUpRequirement.Check(furniture)
            ? ECheckRemoveFurnitureState.ERROR_NOT_PICKABLE
        : !furniture.Description.RemoveRequirement.Check(player) ? ECheckRemoveFurnitureState.ERROR_NO_INVENTORY_PLACE
        : (furniture.X, furniture.Y) != (x, y) ? ECheckRemoveFurnitureState.ERROR_WRONG_FURNITURE
        : !furniture.CheckRemove() ? ECheckRemoveFurnitureState.ERROR_SOMETHING_INSIDE
        : ECheckRemoveFurnitureState.OK;

    /// <summary>Picks a piece up: removes it and awards its remove reward.</summary>
    public void RemoveFurniture(IEntity player, IEntity location, int x, int y, bool sendEvent)
    {
        var furniture = UnsetFurniture(x, y, sendEvent, useFx: false);
        furniture.Description.RemoveReward.Award(
            player,
            new Arguments { ["building"] = furniture, ["location"] = location }
        );
    }

    /// <summary>Removes the piece that covers the cell, without a reward, and returns it.</summary>
    public IFurnitureBuilding UnsetFurniture(int x, int y, bool sendEvent, bool useFx)
    {
        var furniture = GetFurnitureModel(x, y)!;
        UnsetFurniture(furniture, sendEvent, useFx);
        return furniture;
    }

    public void UnsetFurniture(IFurnitureBuilding furniture, bool sendEvent, bool useFx)
    {
        FurnitureGrid.RemoveItem(furniture.UId);
        Furnitures.RemoveItem(furniture);
        if (sendEvent)
            OnRemoveFurniture?.Invoke(furniture.FurnitureDescription, furniture.X, furniture.Y, useFx);
    }

    /// <summary>The old position must be the first cell of the footprint.</summary>
    public bool CheckTranslateFurniture(int oldX, int oldY, int newX, int newY) =>
        GetFurnitureModel(oldX, oldY) is { } furniture
        && (furniture.X, furniture.Y) == (oldX, oldY)
        && CheckFurnitureFits(furniture, newX, newY, furniture.FurnitureDescription);

    public void TranslateFurniture(int oldX, int oldY, int newX, int newY)
    {
        var furniture = GetFurnitureModel(oldX, oldY)!;
        FurnitureGrid.RemoveItem(furniture.UId);
        furniture.SetPosition(newX, newY);
        GridAddFurniture(furniture);
    }

    /// <summary>Checks that a footprint is inside the grid, unoccupied, and not crossed by a wall.</summary>
    bool IsFootprintFree(int x, int y, FurnitureBuildingDescription description, IndexedItem? moved)
    {
        var (right, bottom) = (x + description.SizeX, y + description.SizeZ);
        return FurnitureGrid.RectInsideGrid(x, y, right - 1, bottom - 1)
            && WallGrid.IsRectFree(2 * x + 1, 2 * y + 1, 2 * right, 2 * bottom)
            && FurnitureGrid.IsRectFree(x, y, right, bottom, moved);
    }

    IFurnitureBuilding PlaceFurniture(FurnitureBuildingDescription description, int x, int y, int rotation)
    {
        var furniture = Furnitures.AddItem(description);
        furniture.Init();
        furniture.SetPosition(x, y);
        furniture.Rotation = rotation;
        GridAddFurniture(furniture);
        return furniture;
    }

    void GridAddFurniture(IFurnitureBuilding furniture) =>
        FurnitureGrid.SetRectItem(
            furniture.X,
            furniture.Y,
            furniture.X + furniture.FurnitureDescription.SizeX,
            furniture.Y + furniture.FurnitureDescription.SizeZ,
            ReferenceTo(furniture)
        );
}
