using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Base class of automatic layouts. Disabling it freezes the children in position. Inactive children and those ignored
/// through <see cref="LayoutElement"/> are skipped.
/// </summary>
public abstract class LayoutGroup : Component, ILayoutSize, ITransformListener
{
    readonly LayoutSize[] measured = new LayoutSize[2];
    Edges padding;
    Vector2 alignment = new(0, 1);

    public Edges Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Alignment of children that do not fill the group; (0, 1) is the top left.</summary>
    public Vector2 Alignment
    {
        get => alignment;
        set => Set(ref alignment, value);
    }

    /// <summary>The size at the last layout pass.</summary>
    internal Vector2 ArrangedSize { get; set; } = new(float.NaN);

    internal bool AwaitsCheck { get; set; }

    protected List<RectTransform> Items { get; } = [];

    public LayoutSize GetSize(Axis axis) => measured[(int)axis];

    /// <summary>Combines the children's sizes, which have already been measured.</summary>
    protected abstract LayoutSize Measure(Axis axis);

    protected abstract void Arrange(Axis axis);

    internal void Remeasure(Axis axis)
    {
        Items.Clear();
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (
                children[i] is { ActiveInHierarchy: true, Transform: RectTransform rect } child
                && child.GetComponent<LayoutElement>() is not { IsOn: true, IsIgnored: true }
            )
                Items.Add(rect);
        measured[(int)axis] = Measure(axis);
    }

    internal void Rearrange(Axis axis)
    {
        Arrange(axis);
        ArrangedSize = Object.Rect.Size;
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsOn)
            World.Interface.MarkLayout(Object.Rect);
    }

    /// <summary>Positions a child at an offset from the left or top edge.</summary>
    protected static void Place(RectTransform item, Axis axis, float start, float size)
    {
        var extent = item.SizeDelta;
        // Set one axis only: the child may control the other.
        if (axis == Axis.Horizontal)
        {
            (item.AnchorMin, item.AnchorMax) = (item.AnchorMin with { X = 0 }, item.AnchorMax with { X = 0 });
            extent.X = size;
            item.SizeDelta = extent;
            item.AnchoredPosition = item.AnchoredPosition with { X = start + extent.X * item.Pivot.X };
        }
        else
        {
            (item.AnchorMin, item.AnchorMax) = (item.AnchorMin with { Y = 1 }, item.AnchorMax with { Y = 1 });
            extent.Y = size;
            item.SizeDelta = extent;
            item.AnchoredPosition = item.AnchoredPosition with { Y = -start - extent.Y * (1 - item.Pivot.Y) };
        }
    }

    protected static float Along(Vector2 vector, Axis axis) => axis == Axis.Horizontal ? vector.X : vector.Y;

    /// <summary>Returns the offset from the left or top edge at which content of this length starts.</summary>
    protected float StartOf(float length, Axis axis)
    {
        var free = Along(Object.Rect.Size - padding.Sum, axis) - length;
        return axis == Axis.Horizontal ? padding.Left + free * alignment.X : padding.Top + free * (1 - alignment.Y);
    }

    protected override void OnEnabled()
    {
        Transform.AddListener(this);
        ArrangedSize = new Vector2(float.NaN);
        World.Interface.CheckSize(this);
    }

    protected override void OnDisabled()
    {
        Transform.RemoveListener(this);
        World.Interface.MarkLayout(Object.Rect);
    }

    void ITransformListener.OnTransformChanged() => World.Interface.CheckSize(this);
}
