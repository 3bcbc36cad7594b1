using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>Uniform grid of the footprints on a rectangle of ground.</summary>
sealed class FootprintGrid
{
    const float CellSize = 4;

    readonly List<Footprint>[] cells;
    readonly int columns;
    readonly int rows;
    int searches;

    public FootprintGrid(Vector2 min, Vector2 max)
    {
        (Min, Max) = (min, max);
        columns = (int)MathF.Ceiling((max.X - min.X) / CellSize) + 1;
        rows = (int)MathF.Ceiling((max.Y - min.Y) / CellSize) + 1;
        cells = new List<Footprint>[columns * rows];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = [];
    }

    public Vector2 Min { get; }

    public Vector2 Max { get; }

    public void Add(Footprint footprint)
    {
        var (low, high) = (CellOf(footprint.Min), CellOf(footprint.Max));
        for (var row = low.Row; row <= high.Row; row++)
        for (var column = low.Column; column <= high.Column; column++)
            cells[row * columns + column].Add(footprint);
    }

    public void Remove(Footprint footprint)
    {
        var (low, high) = (CellOf(footprint.Min), CellOf(footprint.Max));
        for (var row = low.Row; row <= high.Row; row++)
        for (var column = low.Column; column <= high.Column; column++)
            cells[row * columns + column].Remove(footprint);
    }

    /// <summary>Whether the point is on the ground, within the margin, and outside all footprints.</summary>
    public bool IsFree(Vector2 point, float margin = 0)
    {
        if (Vector2.Clamp(point, Min - new Vector2(margin), Max + new Vector2(margin)) != point)
            return false;
        var (column, row) = CellOf(point);
        foreach (var footprint in cells[row * columns + column])
            if (footprint.Contains(point))
                return false;
        return true;
    }

    /// <summary>Line-of-sight test between two points.</summary>
    public bool IsClear(Vector2 from, Vector2 to)
    {
        if (from.Y > to.Y)
            (from, to) = (to, from);
        var (first, last) = (CellOf(from).Row, CellOf(to).Row);
        var slope = to.Y > from.Y ? (to.X - from.X) / (to.Y - from.Y) : 0;
        for (var row = first; row <= last; row++)
        {
            // The part of the segment in this row; the first and last rows extend to its endpoints.
            var enter = row == first ? from.X : from.X + slope * (Min.Y + row * CellSize - from.Y);
            var leave = row == last ? to.X : from.X + slope * (Min.Y + (row + 1) * CellSize - from.Y);
            var (left, right) = (ColumnOf(MathF.Min(enter, leave)), ColumnOf(MathF.Max(enter, leave)));
            for (var column = left; column <= right; column++)
                foreach (var footprint in cells[row * columns + column])
                    if (footprint.ClipSegment(from, to, out _, out _))
                        return false;
        }
        return true;
    }

    /// <summary>Adds the footprints that may overlap a box, possibly with duplicates.</summary>
    public void Collect(Vector2 min, Vector2 max, List<Footprint> found)
    {
        var (low, high) = (CellOf(min), CellOf(max));
        for (var row = low.Row; row <= high.Row; row++)
        for (var column = low.Column; column <= high.Column; column++)
            found.AddRange(cells[row * columns + column]);
    }

    /// <summary>
    /// Returns a search id for <see cref="Collect(Vector2, int, Horizon, int, List{Footprint})"/>, which visits each
    /// footprint once per search.
    /// </summary>
    public int BeginSearch() => ++searches;

    /// <summary>
    /// Adds the footprints of one ring of cells around the point (0 is its own cell), skipping cells hidden by the
    /// horizon. Returns false when this and all later rings are hidden or off the grid.
    /// </summary>
    public bool Collect(Vector2 point, int ring, Horizon horizon, int search, List<Footprint> found)
    {
        var (column, row) = CellOf(point);
        var isOpen = false;
        for (var y = Math.Max(row - ring, 0); y <= Math.Min(row + ring, rows - 1); y++)
        {
            var isEnd = y == row - ring || y == row + ring;
            for (var x = column - ring; x <= column + ring; x += isEnd || ring == 0 ? 1 : 2 * ring)
            {
                if (x < 0 || x >= columns)
                    continue;
                var corner = Min + new Vector2(x, y) * CellSize;
                if (horizon.IsHidden(corner, corner + new Vector2(CellSize)))
                    continue;
                isOpen = true;
                foreach (var footprint in cells[y * columns + x])
                {
                    if (footprint.LastSearch == search)
                        continue;
                    footprint.LastSearch = search;
                    found.Add(footprint);
                }
            }
        }
        return isOpen;
    }

    /// <summary>Lower bound of the distance from the centre cell to anything first found in this ring.</summary>
    public static float MinDistance(int ring) => MathF.Max(0, ring - 1) * CellSize;

    (int Column, int Row) CellOf(Vector2 point) =>
        (ColumnOf(point.X), Math.Clamp((int)((point.Y - Min.Y) / CellSize), 0, rows - 1));

    int ColumnOf(float x) => Math.Clamp((int)((x - Min.X) / CellSize), 0, columns - 1);
}
