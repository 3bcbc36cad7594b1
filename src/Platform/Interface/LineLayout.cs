/*
 * Implements one layout algorithm for both directions; Row and Column differ only in the axis they
 * pass as the line. Measure reports the size that the children need together, and Arrange then
 * divides the actual size among them. Both read child sizes through SizeOf, so the stretch
 * settings affect the totals and the shares alike.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Horizontal layout, left to right.</summary>
public sealed class Row() : LineLayout(Axis.Horizontal);

/// <summary>Vertical layout, top to bottom.</summary>
public sealed class Column() : LineLayout(Axis.Vertical);

/// <summary>
/// Lays out children along one axis at their preferred sizes. Flexible children share any spare space; when space is
/// short, all shrink towards their minimum.
/// </summary>
public abstract class LineLayout(Axis line) : LayoutGroup
{
    float spacing;
    bool stretchesWidth;
    bool stretchesHeight;

    /// <summary>
    /// Gap between neighbouring children; none is added before the first or after the last.
    /// </summary>
    public float Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>Treats every child as flexible in width.</summary>
    public bool StretchesWidth
    {
        get => stretchesWidth;
        set => Set(ref stretchesWidth, value);
    }

    public bool StretchesHeight
    {
        get => stretchesHeight;
        set => Set(ref stretchesHeight, value);
    }

    /// <summary>
    /// Sizes add up along the line, while across it the largest child decides. Preferred widths 30
    /// and 50 with spacing 10 and total padding 20 give a Row a preferred width of 110.
    /// </summary>
    protected override LayoutSize Measure(Axis axis)
    {
        var total = new LayoutSize(0, 0, 0);
        foreach (var item in Items)
        {
            var size = SizeOf(item, axis);
            total =
                axis == line
                    ? new(total.Min + size.Min, total.Preferred + size.Preferred, total.Flexible + size.Flexible)
                    : new(
                        Math.Max(total.Min, size.Min),
                        Math.Max(total.Preferred, size.Preferred),
                        Math.Max(total.Flexible, size.Flexible)
                    );
        }
        var around = Along(Padding.Sum, axis) + (axis == line ? Gaps : 0);
        return total with { Min = total.Min + around, Preferred = total.Preferred + around };
    }

    protected override void Arrange(Axis axis)
    {
        if (axis == line)
            ArrangeLine(axis);
        else
            ArrangeAcross(axis);
    }

    /// <summary>
    /// The lower bound keeps an empty group from getting a negative gap.
    /// </summary>
    float Gaps => spacing * Math.Max(Items.Count - 1, 0);

    void ArrangeLine(Axis axis)
    {
        var desired = GetSize(axis);
        var space = Along(Object.Rect.Size, axis);
        // Extra is the spare length per unit of flexible weight: 60 spare over a total weight of 2
        // gives 30. Shrink is the part kept of the range from minimum to preferred: minimum 100,
        // preferred 200 and space 150 give 0.5. It stops at 0, so children keep their minimum and
        // overflow a smaller space.
        var (extra, shrink) = (0f, 1f);
        if (space >= desired.Preferred)
            extra = desired.Flexible > 0 ? (space - desired.Preferred) / desired.Flexible : 0;
        else if (desired.Preferred > desired.Min)
            shrink = Math.Max((space - desired.Min) / (desired.Preferred - desired.Min), 0);

        // Without flexible children the line may be shorter than the space, so StartOf gets the
        // preferred length to position it as a block.
        var isFull = extra > 0 || space < desired.Preferred;
        var start = StartOf((isFull ? space : desired.Preferred) - Along(Padding.Sum, axis), axis);
        foreach (var item in Items)
        {
            var size = SizeOf(item, axis);
            var extent = size.Min + (size.Preferred - size.Min) * shrink + size.Flexible * extra;
            Place(item, axis, start, extent);
            start += extent + spacing;
        }
    }

    void ArrangeAcross(Axis axis)
    {
        var space = Along(Object.Rect.Size - Padding.Sum, axis);
        foreach (var item in Items)
        {
            var size = SizeOf(item, axis);
            // A flexible child fills the space; others stop at their preferred size. With minimum
            // 10 and preferred 25, a space of 40 gives 25 and a space of 5 gives 10.
            var extent =
                size.Flexible > 0
                    ? Math.Max(space, size.Min)
                    : Math.Clamp(space, size.Min, Math.Max(size.Preferred, size.Min));
            Place(item, axis, StartOf(extent, axis), extent);
        }
    }

    /// <summary>
    /// Stretching raises the weight to at least 1 but keeps a larger weight of the child's own.
    /// </summary>
    LayoutSize SizeOf(RectTransform item, Axis axis)
    {
        var size = LayoutSizes.Of(item, axis);
        return Stretches(axis) ? size with { Flexible = Math.Max(size.Flexible, 1) } : size;
    }

    bool Stretches(Axis axis) => axis == Axis.Horizontal ? stretchesWidth : stretchesHeight;
}
