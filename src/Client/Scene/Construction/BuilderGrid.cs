using System.Numerics;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Locations;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Client.Scene.Construction;

/// <summary>A cell of a scene grid. Cell (0, 0) is the corner with the smallest world x and z.</summary>
public readonly record struct BuilderCellCoords(int X, int Z)
{
    public BuilderCellCoords Shifted(int x, int z) => new(X + x, Z + z);

    public int DistanceSquared(BuilderCellCoords other) =>
        (X - other.X) * (X - other.X) + (Z - other.Z) * (Z - other.Z);
}

/// <summary>
/// The views of one kind of structure, by cell. A grid is centred on the origin and surrounds the model's grid with a
/// border of unusable cells. Views share meshes and materials, so the renderer draws them instanced.
/// </summary>
/// <param name="border">Width of the unusable border, and thus the offset from model cells to grid cells.</param>
public abstract class BuilderGrid(BuilderController builder, int cellSize, int sizeX, int sizeZ, int border)
    : IDisposable
{
    readonly Dictionary<BuilderCellCoords, BuilderStructureControllerBase> structures = [];
    bool isSelectable = true;

    public IReadOnlyDictionary<BuilderCellCoords, BuilderStructureControllerBase> Grid => structures;

    /// <summary>In metres.</summary>
    public int CellSize => cellSize;

    public int GridSizeX => sizeX;

    public int GridSizeZ => sizeZ;

    protected BuilderController Builder => builder;

    LocationControllerObjectsCollection Registry => builder.LocationController.ObjectsCollection;

    public BuilderCellCoords FromModel(int x, int y) => new(x + border, y + border);

    public (int X, int Y) ToModel(BuilderCellCoords cell) => (cell.X - border, cell.Z - border);

    public virtual Vector3 GetGridCellPosition(BuilderCellCoords cell) =>
        new Vector3(cell.X - sizeX * 0.5f + 0.5f, 0, cell.Z - sizeZ * 0.5f + 0.5f) * cellSize;

    /// <summary>The result may lie outside the grid.</summary>
    public virtual BuilderCellCoords GetGridCellCoords(Vector3 position) =>
        new(
            LocationController.CellOf(position.X, cellSize, sizeX),
            LocationController.CellOf(position.Z, cellSize, sizeZ)
        );

    /// <summary>The yaw in degrees that the cell gives its structure.</summary>
    public abstract float GetGridCellRotation(BuilderCellCoords cell);

    /// <summary>Finds a cell for a draft, near the start.</summary>
    public abstract BuilderCellCoords? GetFreeCellCoords(BuilderCellCoords start);

    public bool CheckCellCoordsInBorders(BuilderCellCoords cell) =>
        cell.X >= border && cell.Z >= border && cell.X < sizeX - border && cell.Z < sizeZ - border;

    /// <summary>Checks that a draft may stand on the cell. The model may still refuse to build there.</summary>
    public virtual bool IsFree(BuilderCellCoords cell) =>
        CheckCellCoordsInBorders(cell) && !structures.ContainsKey(cell);

    public BuilderStructureControllerBase? GetBuilderStructure(BuilderCellCoords cell) =>
        structures.GetValueOrDefault(cell);

    /// <summary>Shows a building. Does nothing if the cell is taken.</summary>
    public virtual void AddStructure(IBuilding model, StructureView view, BuilderCellCoords cell, int rotationIndex)
    {
        if (structures.ContainsKey(cell))
            return;
        var structure = builder.InstantiateStructure(view);
        try
        {
            structure.Container.RotationIndex = rotationIndex;
            Place(structure, cell);
            structure.Attach(model);
        }
        catch
        {
            structure.DestroyObject(useSfx: false);
            throw;
        }
        structure.SetDimmed(!isSelectable);
        Registry.AddToMain(model, structure);
        structures.Add(cell, structure);
    }

    /// <summary>Puts a view on a cell without entering it in the grid.</summary>
    public void Place(BuilderStructureControllerBase structure, BuilderCellCoords cell)
    {
        structure.Transform.Position = GetGridCellPosition(cell);
        structure.Container.RotatorController.SetRotation(
            GetGridCellRotation(cell) + structure.Container.Angle,
            instant: true
        );
    }

    /// <summary>Does nothing if the source is empty or the target is taken by another structure.</summary>
    public void MoveStructure(BuilderCellCoords from, BuilderCellCoords to)
    {
        if ((from != to && structures.ContainsKey(to)) || !structures.Remove(from, out var structure))
            return;
        structures.Add(to, structure);
        Place(structure, to);
    }

    public void RemoveStructure(BuilderCellCoords cell, bool useSfx)
    {
        if (!structures.Remove(cell, out var structure))
            return;
        Registry.RemoveFromMain(structure.Building!);
        structure.DestroyObject(useSfx);
    }

    /// <summary>Structures that cannot be selected are dimmed, and picking passes through them.</summary>
    public void Selectable(bool selectable)
    {
        if (isSelectable == selectable)
            return;
        isSelectable = selectable;
        foreach (var structure in structures.Values)
            structure.SetDimmed(!selectable);
    }

    /// <summary>Finds the first selectable structure along a ray, if it is nearer than <paramref name="distance"/>.</summary>
    public BuilderCellCoords? Pick(Vector3 origin, Vector3 direction, ref float distance)
    {
        if (!isSelectable)
            return null;
        BuilderCellCoords? picked = null;
        foreach (var (cell, structure) in structures)
            if (structure.Container.Collider.Raycast(origin, direction, distance, out var hit))
                (picked, distance) = (cell, hit.Distance);
        return picked;
    }

    public void Dispose()
    {
        foreach (var structure in structures.Values)
            structure.Dispose();
        structures.Clear();
    }

    /// <summary>Searches outwards in a square spiral for a free cell that passes a check.</summary>
    protected BuilderCellCoords? SpiralCheck(BuilderCellCoords start, Func<BuilderCellCoords, bool> accepts)
    {
        start = new(
            Math.Max(Math.Min(start.X, sizeX - border - 1), border),
            Math.Max(Math.Min(start.Z, sizeZ - border - 1), border)
        );
        var side = 2 * Math.Max(sizeX, sizeZ);
        var (x, z, stepX, stepZ) = (0, 0, -1, 0);
        for (var i = 0; i < side * side; i++)
        {
            var cell = start.Shifted(x, z);
            if (IsFree(cell) && accepts(cell))
                return cell;
            if (z == x || (z < 0 && z == -x) || (z > 0 && z == 1 - x))
                (stepX, stepZ) = (stepZ, -stepX);
            (x, z) = (x + stepX, z + stepZ);
        }
        return null;
    }
}

public sealed class BuilderGridFoundation(BuilderController builder, LocationDescription location)
    : BuilderGrid(builder, cellSize: 2, location.GridSizeX + 2, location.GridSizeZ + 2, border: 1)
{
    /// <summary>Height of a floor's surface above the ground.</summary>
    public const float FloorHeight = 0.045f;

    const string DefaultKind = "default";

    /// <summary>Neighbouring floors alternate, which hides the repetition.</summary>
    public override float GetGridCellRotation(BuilderCellCoords cell) => (cell.X + cell.Z) % 2 * 90;

    /// <summary>Offers only cells that the model accepts, so none while the player cannot pay.</summary>
    public override BuilderCellCoords? GetFreeCellCoords(BuilderCellCoords start)
    {
        var references = Builder.Manager.References;
        var view = references.GradesViews[references.BuilderFoundaments[DefaultKind].Grades[0].Id];
        return SpiralCheck(
            start,
            cell => Builder.Tool.TryCompleteBuildingInModel(view, out _, checkOnly: true, cell) == ECheckBuilding.OK
        );
    }
}
