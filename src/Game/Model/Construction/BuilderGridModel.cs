using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Collections;

namespace Emberhold.Game.Model.Construction;

/// <summary>
/// Occupancy grid of a base: each cell refers to the structure that covers it. Grids are derived from the structure
/// collections and never saved. Cells outside the grid read as empty and ignore writes.
/// </summary>
/// <remarks>Rectangles are half-open, except in <see cref="RectInsideGrid"/>.</remarks>
public class BuilderGridModel(int sizeX, int sizeY)
{
    readonly IndexedItem?[,] cells = new IndexedItem?[sizeY, sizeX];

    public int SizeX => cells.GetLength(1);

    public int SizeY => cells.GetLength(0);

    /// <summary>The reference in a cell; its index is the structure's uid in its collection.</summary>
    public IndexedItem? this[int x, int y]
    {
        get => PointInsideGrid(x, y) ? cells[y, x] : null;
        internal set
        {
            if (PointInsideGrid(x, y))
                cells[y, x] = value;
        }
    }

    public bool PointInsideGrid(int x, int y) => x >= 0 && y >= 0 && x < SizeX && y < SizeY;

    /// <summary>Checks a rectangle given by its first and last cell, both inclusive.</summary>
    public bool RectInsideGrid(int x, int y, int right, int bottom) =>
        PointInsideGrid(x, y) && PointInsideGrid(right, bottom);

    /// <summary>The references in a rectangle, row by row, once per covered cell.</summary>
    public IEnumerable<IndexedItem> GetRectItems(int x, int y, int right, int bottom)
    {
        for (var row = y; row < bottom; row++)
        for (var column = x; column < right; column++)
            if (this[column, row] is { } item)
                yield return item;
    }

    /// <param name="moved">A structure whose own cells count as free.</param>
    public bool IsRectFree(int x, int y, int right, int bottom, IndexedItem? moved = null) =>
        PointInsideGrid(x, y) && GetRectItems(x, y, right, bottom).All(item => item.Index == moved?.Index);

    internal void RemoveRectItem(int x, int y, int right, int bottom) => SetRectItem(x, y, right, bottom, null);

    internal void SetRectItem(int x, int y, int right, int bottom, IndexedItem? item)
    {
        for (var row = y; row < bottom; row++)
        for (var column = x; column < right; column++)
            this[column, row] = item;
    }

    /// <summary>Empties the cells of a structure by uid, because an upgrade may have changed its footprint.</summary>
    internal void RemoveItem(string uid)
    {
        for (var y = 0; y < SizeY; y++)
        for (var x = 0; x < SizeX; x++)
            if (cells[y, x]?.Index == uid)
                cells[y, x] = null;
    }

    internal void Clear() => Array.Clear(cells);
}

/// <summary>The grid of a location without a base. It has no cells, so every placement is refused.</summary>
public sealed class EmptyBuilderGridModel : BuilderGridModel
{
    public EmptyBuilderGridModel(int _, int __)
        : base(0, 0) { }
}

sealed class BuilderGridTypes : TypeTable<BuilderGridModel>
{
    public BuilderGridTypes()
    {
        Add<EmptyBuilderGridModel>("");
        Add<BuilderGridModel>("home");
    }
}
