/*
 * Keeps a count for each building cell of how many obstacles cover it, so overlapping obstacles
 * can be removed independently. Init sets the grid and rebuilds the counts from the objects
 * collection; later changes turn a collider's bounds into a range of cells and shift each count by
 * one. An addition must be matched by a removal with the same bounds.
 */
using System.Numerics;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Platform.Physics;

namespace Emberhold.Client.Scene.Locations;

/// <summary>Reference-counts the building cells that lie under generated objects.</summary>
public sealed class LocationControllerBlockedSlots(LocationControllerObjectsCollection objects)
{
    /// <summary>Tag of resource colliders that prevent building.</summary>
    public const string BuilderObstacle = "BuilderObstacle";

    /// <summary>
    /// Holds only positive counts, so the presence of a key means blocked.
    /// </summary>
    readonly Dictionary<(int X, int Z), int> counts = [];
    int cellSize;
    int sizeX;
    int sizeZ;

    /// <summary>Sets the grid and refills it. Until then every cell is free.</summary>
    public void Init(int cellSize, int gridSizeX, int gridSizeZ)
    {
        (this.cellSize, sizeX, sizeZ) = (cellSize, gridSizeX, gridSizeZ);
        // Without this a second Init would count the same objects twice. It also drops cells added
        // singly before.
        counts.Clear();
        foreach (var campfire in objects.LocationCampfires.Values)
            AddSlot(campfire.Container.ResourceChecker);
        foreach (var loot in objects.LocationLoots.Values)
            AddSlot(loot.Container.ResourceChecker);
        foreach (var checker in objects.LocationDecors.Values.SelectMany(decor => decor.Container.ResourceCheckers))
            AddSlot(checker);
        foreach (var (model, resource) in objects.LocationResources)
            if (model.CanUse)
                AddSlot(ObstacleOf(resource));
    }

    public void AddSlot(Collider? collider) => Count(collider, 1);

    public void RemoveSlots(Collider? collider) => Count(collider, -1);

    public void RemoveSlots(LocationResourceController resource) => RemoveSlots(ObstacleOf(resource));

    public void AddSlot(int x, int z) => Count(x, z, 1);

    public void RemoveSlot(int x, int z) => Count(x, z, -1);

    /// <summary>Whether the cell is blocked.</summary>
    public bool CheckSlot(int x, int z) => counts.ContainsKey((x, z));

    public (int X, int Z) GetGridCellCoords(Vector3 position) =>
        (
            LocationController.CellOf(position.X, cellSize, sizeX),
            LocationController.CellOf(position.Z, cellSize, sizeZ)
        );

    /// <summary>
    /// Null for a resource without a tagged collider, which Count then ignores.
    /// </summary>
    static Collider? ObstacleOf(LocationResourceController resource) =>
        resource.Container.Collider is { Object.Tag: BuilderObstacle } collider ? collider : null;

    void Count(Collider? collider, int change)
    {
        if (collider is null || cellSize <= 0)
            return;
        // The range is clipped to the grid. With cell size 2 and 10 cells, bounds from x = -1 to
        // 1.5 cover cells 4 and 5.
        var (first, last) = (GetGridCellCoords(collider.Bounds.Min), GetGridCellCoords(collider.Bounds.Max));
        for (var x = Math.Max(first.X, 0); x <= Math.Min(last.X, sizeX - 1); x++)
        for (var z = Math.Max(first.Z, 0); z <= Math.Min(last.Z, sizeZ - 1); z++)
            Count(x, z, change);
    }

    void Count(int x, int z, int change)
    {
        // Two obstacles give 2; removing one leaves 1, still blocked. An unmatched removal leaves
        // no negative count.
        var count = counts.GetValueOrDefault((x, z)) + change;
        if (count > 0)
            counts[(x, z)] = count;
        else
            counts.Remove((x, z));
    }
}
