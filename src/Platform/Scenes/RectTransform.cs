using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// A widget's transform: a rectangle anchored to its parent's, in units of a 1920×1080 screen with y up. The pivot is
/// the point that <see cref="AnchoredPosition"/> positions and that it rotates about.
/// </summary>
public sealed class RectTransform : Transform
{
    static readonly Vector2 Middle = new(0.5f);

    Vector2 anchorMin = Middle;
    Vector2 anchorMax = Middle;
    Vector2 pivot = Middle;
    Vector2 anchoredPosition;
    Vector2 sizeDelta = new(100);
    Vector2 size;
    float z;
    bool sizeKnown;

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>Offset of the pivot from the anchor point.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            if (anchoredPosition == value)
                return;
            anchoredPosition = value;
            MarkMoved();
        }
    }

    /// <summary>Size relative to the rectangle spanned by the anchors.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Set(ref sizeDelta, value);
    }

    /// <summary>Offset of the bottom left corner from the minimum anchor.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// <summary>Offset of the top right corner from the maximum anchor.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * pivot;
        }
    }

    public Vector2 Size
    {
        get
        {
            if (!sizeKnown)
            {
                size = ParentSize * (anchorMax - anchorMin) + sizeDelta;
                sizeKnown = true;
            }
            return size;
        }
        set => SizeDelta = value - ParentSize * (anchorMax - anchorMin);
    }

    /// <summary>Bottom left corner relative to the pivot.</summary>
    public Vector2 Min => -Size * pivot;

    public Vector2 Max => Size * (Vector2.One - pivot);

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + anchoredPosition, z);
        set
        {
            if (z != value.Z)
            {
                z = value.Z;
                MarkMoved();
            }
            AnchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
        }
    }

    /// <summary>Fills the parent, with a margin on each side.</summary>
    public RectTransform Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SizeDelta = new Vector2(-left - right, -bottom - top);
        AnchoredPosition = new Vector2(left, bottom) + SizeDelta * pivot;
        return this;
    }

    /// <summary>
    /// Sets anchors and pivot to one normalised point, where (0, 1) is the top left, then sets position and size.
    /// </summary>
    public RectTransform Pin(Vector2 corner, Vector2 position, Vector2 extent)
    {
        AnchorMin = AnchorMax = Pivot = corner;
        AnchoredPosition = position;
        SizeDelta = extent;
        return this;
    }

    /// <summary>Order: bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var (min, max) = (Min, Max);
        corners[0] = PointToWorld(new Vector3(min, 0));
        corners[1] = PointToWorld(new Vector3(min.X, max.Y, 0));
        corners[2] = PointToWorld(new Vector3(max, 0));
        corners[3] = PointToWorld(new Vector3(max.X, min.Y, 0));
    }

    public bool Contains(Vector3 worldPoint)
    {
        var point = PointToLocal(worldPoint);
        var (min, max) = (Min, Max);
        return point.X >= min.X && point.X <= max.X && point.Y >= min.Y && point.Y <= max.Y;
    }

    internal override void ChildrenChanged() => Object.World?.RectChanged?.Invoke(this, true);

    internal override void ParentChanged()
    {
        InvalidateSize();
        base.ParentChanged();
    }

    Vector2 ParentSize => Parent is RectTransform parent ? parent.Size : Vector2.Zero;

    /// <summary>Pivot position for a zero anchored position, relative to the parent's pivot.</summary>
    Vector2 AnchorPoint =>
        Parent is RectTransform parent
            ? parent.Min + parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot)
            : Vector2.Zero;

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        InvalidateSize();
        MarkMoved();
        Object?.World?.RectChanged?.Invoke(this, false);
    }

    void InvalidateSize()
    {
        if (!sizeKnown)
            return;
        sizeKnown = false;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Transform is RectTransform rect)
                rect.InvalidateSize();
    }
}
