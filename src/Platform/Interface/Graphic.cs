using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// A component that shows something in the rectangle of its object. Siblings are drawn in their order, children on top of
/// their parent.
/// </summary>
public abstract class Graphic : Component, IFollowsPlace
{
    Color color = Color.White;
    Material? material;
    bool isMarked;

    public RectTransform Rect => Object.Rect;

    public Color Color
    {
        get => color;
        set => Set(ref color, value);
    }

    /// <summary>None for the plain look.</summary>
    public Material? Material
    {
        get => material;
        set => Set(ref material, value);
    }

    /// <summary>Whether the pointer meets it. What only decorates should let the pointer through.</summary>
    public bool IsPointerTarget { get; set; } = true;

    /// <summary>Has it drawn anew. Cheap: nothing happens before the next picture.</summary>
    public void MarkChanged()
    {
        if (isMarked || !IsOn)
            return;
        isMarked = true;
        Canvas.Above(Object)?.MarkChanged();
    }

    /// <summary>In its own units, x right and y up from the pivot.</summary>
    protected abstract void Paint(WidgetPainter painter);

    protected override void OnEnabled()
    {
        Transform.Follow(this);
        isMarked = false;
        MarkChanged();
    }

    protected override void OnDisabled()
    {
        Transform.Unfollow(this);
        Canvas.Above(Object)?.MarkChanged();
    }

    void IFollowsPlace.PlaceChanged() => MarkChanged();

    internal void PaintOn(WidgetPainter painter)
    {
        isMarked = false;
        Paint(painter);
    }

    /// <summary>Sets a field and marks the widget, if that changes anything.</summary>
    protected bool Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        MarkChanged();
        return true;
    }
}
