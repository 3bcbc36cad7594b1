using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// The place of a widget: a rectangle tied to its parent's by two anchors, in units of a 1920×1080 screen, y up. The
/// pivot is the point of it that <see cref="AnchoredPosition"/> moves and that it turns about.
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

    /// <summary>From the anchors' own point to the pivot.</summary>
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

    /// <summary>How much larger than the rectangle between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Set(ref sizeDelta, value);
    }

    /// <summary>From the lower anchor to the lower left corner.</summary>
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

    /// <summary>From the upper anchor to the upper right corner.</summary>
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

    /// <summary>Lower left corner as seen from the pivot.</summary>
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

    /// <summary>Fills its parent, less a margin on each side.</summary>
    public RectTransform Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SizeDelta = new Vector2(-left - right, -bottom - top);
        AnchoredPosition = new Vector2(left, bottom) + SizeDelta * pivot;
        return this;
    }

    /// <summary>Ties one point of it to the same point of its parent: (0, 1) is the upper left corner.</summary>
    public RectTransform Pin(Vector2 corner, Vector2 position, Vector2 extent)
    {
        AnchorMin = AnchorMax = Pivot = corner;
        AnchoredPosition = position;
        SizeDelta = extent;
        return this;
    }

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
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

    internal override void ChildrenChanged() => Object.World?.Interface.ChildrenChanged(this);

    internal override void ParentChanged()
    {
        ForgetSize();
        base.ParentChanged();
    }

    Vector2 ParentSize => Parent is RectTransform parent ? parent.Size : Vector2.Zero;

    /// <summary>Where the pivot lies with an anchored position of zero, as seen from the parent's pivot.</summary>
    Vector2 AnchorPoint =>
        Parent is RectTransform parent
            ? parent.Min + parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot)
            : Vector2.Zero;

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        ForgetSize();
        MarkMoved();
        Object?.World?.Interface.MarkLayout(this);
    }

    void ForgetSize()
    {
        if (!sizeKnown)
            return;
        sizeKnown = false;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Transform is RectTransform rect)
                rect.ForgetSize();
    }
}
