/*
 * Measures and places equal cells for the Items that LayoutGroup.Remeasure collects before it
 * calls Measure. Both Measure and Arrange handle one axis per call. The column count can depend on
 * the rectangle's current width, so the width must be final before the vertical axis is measured
 * or arranged.
 */
using System.Numerics;

namespace Emberhold.Platform.Interface;

/// <summary>Lays out children in equal cells, row by row from the top left.</summary>
public sealed class GridLayout : LayoutGroup
{
    Vector2 cellSize = new(96);
    Vector2 spacing = new(8);
    int columns;

    public Vector2 CellSize
    {
        get => cellSize;
        set => Set(ref cellSize, value);
    }

    public Vector2 Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>0 fits as many columns as the width allows.</summary>
    public int Columns
    {
        get => columns;
        set => Set(ref columns, value);
    }

    protected override LayoutSize Measure(Axis axis)
    {
        // Widths are resolved before heights, so the row count is known here.
        var count =
            axis == Axis.Vertical ? RowCount
            : columns > 0 ? Math.Min(columns, Items.Count)
            : 1;
        var length = LengthOf(count, axis) + Along(Padding.Sum, axis);
        // With automatic columns the minimum is one column and the preferred width is a single
        // row: 5 default cells give 96 and 5 * 96 + 4 * 8 = 512, plus padding.
        var preferred = axis == Axis.Horizontal && columns == 0 ? LengthOf(Items.Count, axis) + Padding.Sum.X : length;
        return new LayoutSize(length, preferred, 0);
    }

    protected override void Arrange(Axis axis)
    {
        var perRow = PerRow;
        // A row that is not full is aligned by the cells it holds, not by the columns it could
        // hold.
        var count = axis == Axis.Horizontal ? Math.Min(perRow, Items.Count) : RowCount;
        var start = StartOf(LengthOf(count, axis), axis);
        var (cell, step) = (Along(cellSize, axis), Along(cellSize + spacing, axis));
        for (var i = 0; i < Items.Count; i++)
            Place(Items[i], axis, start + step * (axis == Axis.Horizontal ? i % perRow : i / perRow), cell);
    }

    int PerRow
    {
        get
        {
            if (columns > 0)
                return columns;
            // n cells have n - 1 gaps, so one spacing is added: 304 units fit (304 + 8) / 104 = 3
            // default columns. The 0.01 keeps rounding from losing a column that fits exactly.
            var space = Object.Rect.Size.X - Padding.Sum.X + spacing.X + 0.01f;
            // At least one column, since RowCount and Arrange divide by this.
            return Math.Max(1, (int)(space / Math.Max(cellSize.X + spacing.X, 0.01f)));
        }
    }

    /// <summary>
    /// Rounds up: 7 items at 3 per row give 9 / 3 = 3 rows, and no items give 0.
    /// </summary>
    int RowCount => (Items.Count + PerRow - 1) / PerRow;

    float LengthOf(int count, Axis axis) =>
        count <= 0 ? 0 : count * Along(cellSize, axis) + (count - 1) * Along(spacing, axis);
}
