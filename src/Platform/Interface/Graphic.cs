using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Base class of components that draw into their object's rectangle. Siblings are drawn in order, children above their
/// parent.
/// </summary>
public abstract class Graphic : Component, ITransformListener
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

    /// <summary>Null for the default UI material.</summary>
    public Material? Material
    {
        get => material;
        set => Set(ref material, value);
    }

    /// <summary>Whether hit testing sees it. Turn it off for decoration.</summary>
    public bool IsPointerTarget { get; set; } = true;

    /// <summary>Marks it dirty. Cheap: the rebuild happens before the next draw.</summary>
    public void MarkChanged()
    {
        if (isMarked || !IsOn)
            return;
        isMarked = true;
        Canvas.Above(Object)?.MarkChanged();
    }

    /// <summary>Emits geometry in local units: x right, y up, origin at the pivot.</summary>
    protected abstract void Paint(WidgetPainter painter);

    protected override void OnEnabled()
    {
        Transform.AddListener(this);
        isMarked = false;
        MarkChanged();
    }

    protected override void OnDisabled()
    {
        Transform.RemoveListener(this);
        Canvas.Above(Object)?.MarkChanged();
    }

    void ITransformListener.OnTransformChanged() => MarkChanged();

    internal void PaintOn(WidgetPainter painter)
    {
        isMarked = false;
        Paint(painter);
    }

    /// <summary>Sets a field and marks the widget dirty if the value changed.</summary>
    protected bool Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        MarkChanged();
        return true;
    }
}
