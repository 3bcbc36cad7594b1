using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>Axis-aligned rectangle in the interface, for keeping widgets apart.</summary>
public readonly record struct WidgetBox(Vector2 Min, Vector2 Max)
{
    public Vector2 Center => (Min + Max) / 2;

    public Vector2 Size => Max - Min;

    public static WidgetBox Around(Vector2 center, Vector2 size) => new(center - size / 2, center + size / 2);

    /// <summary>Returns the widget's rectangle in world space.</summary>
    public static WidgetBox Of(RectTransform rect) => Of(rect, rect.Min, rect.Max);

    /// <summary>Converts a part of a widget from its local space to world space.</summary>
    public static WidgetBox Of(RectTransform rect, Vector2 min, Vector2 max) =>
        new(rect.PointToWorld(new Vector3(min, 0)).AsVector2(), rect.PointToWorld(new Vector3(max, 0)).AsVector2());

    public WidgetBox Moved(Vector2 displacement) => new(Min + displacement, Max + displacement);

    public bool Contains(WidgetBox other) =>
        other.Min.X >= Min.X && other.Min.Y >= Min.Y && other.Max.X <= Max.X && other.Max.Y <= Max.Y;

    /// <summary>Boxes that only touch do not overlap.</summary>
    public bool Overlaps(WidgetBox other) =>
        Min.X < other.Max.X && other.Min.X < Max.X && Min.Y < other.Max.Y && other.Min.Y < Max.Y;
}
