/*
 * Copies the preferred size that LayoutSizes reports into its rectangle, one axis per Fit call,
 * and queues a layout when a setting changes while it is on.
 */
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Sizes its rectangle to the preferred size of its content.</summary>
public sealed class ContentFitter : Component
{
    public bool FitsWidth
    {
        get;
        set
        {
            field = value;
            Mark();
        }
    }

    public bool FitsHeight
    {
        get;
        set
        {
            field = value;
            Mark();
        }
    } = true;

    internal void Fit(Axis axis)
    {
        var (rect, size) = (Object.Rect, LayoutSizes.Of(Object.Rect, axis).Preferred);
        if (axis == Axis.Horizontal && FitsWidth)
            rect.Size = rect.Size with { X = size };
        else if (axis == Axis.Vertical && FitsHeight)
            rect.Size = rect.Size with { Y = size };
    }

    protected override void OnEnabled() => Mark();

    protected override void OnDisabled() => Mark();

    void Mark()
    {
        // A setting changed while off is only stored; OnEnabled calls Mark again to get it
        // applied.
        if (IsOn)
            World.Interface.MarkLayout(Object.Rect);
    }
}
