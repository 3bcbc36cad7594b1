/*
 * Stores one LayoutSize per axis and hands it to the layout through ILayoutSize.GetSize. The
 * property setters go through Set, which queues a layout only for a real change on an enabled
 * component. IsIgnored takes another path: LayoutGroup.Remeasure reads it from the child and
 * leaves that child out of its Items.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Overrides the layout sizes that its object's other components report. Negative values defer to them.
/// </summary>
public sealed class LayoutElement : Component, ILayoutSize
{
    // An object with a layout element is inflexible by default.
    LayoutSize width = new(Flexible: 0);
    LayoutSize height = new(Flexible: 0);
    bool isIgnored;

    public float MinWidth
    {
        get => width.Min;
        // The copy keeps the axis's other sizes, and Set compares it as a whole, so assigning the
        // current minimum again queues nothing.
        set => Set(ref width, width with { Min = value });
    }

    public float MinHeight
    {
        get => height.Min;
        set => Set(ref height, height with { Min = value });
    }

    public float PreferredWidth
    {
        get => width.Preferred;
        set => Set(ref width, width with { Preferred = value });
    }

    public float PreferredHeight
    {
        get => height.Preferred;
        set => Set(ref height, height with { Preferred = value });
    }

    public float FlexibleWidth
    {
        get => width.Flexible;
        set => Set(ref width, width with { Flexible = value });
    }

    public float FlexibleHeight
    {
        get => height.Flexible;
        set => Set(ref height, height with { Flexible = value });
    }

    /// <summary>Excludes the object from its parent's layout group.</summary>
    public bool IsIgnored
    {
        get => isIgnored;
        set => Set(ref isIgnored, value);
    }

    int ILayoutSize.Priority => 1;

    LayoutSize ILayoutSize.GetSize(Axis axis) => axis == Axis.Horizontal ? width : height;

    protected override void OnEnabled() => World.Interface.MarkLayout(Object.Rect);

    /// <summary>
    /// Remeasure honours IsIgnored only while this component is on, so switching it off can bring
    /// the object back into its parent's layout.
    /// </summary>
    protected override void OnDisabled() => World.Interface.MarkLayout(Object.Rect);

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        // Values set while off are only stored; OnEnabled queues the layout that picks them up.
        if (IsOn)
            World.Interface.MarkLayout(Object.Rect);
    }
}
