/*
 * Turns its rectangle and corner radius into a ClipArea, in pixels through AreaOf or in local
 * units through Contains, and marks the canvas above as changed when the radius, transform or
 * enabled state changes.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Clips its children's drawing and hit testing to its rectangle. A corner radius of half the height makes it circular.
/// </summary>
public sealed class Clip : Component, ITransformListener
{
    public float CornerRadius
    {
        get;
        set
        {
            field = value;
            Canvas.Above(Object)?.MarkChanged();
        }
    }

    internal ClipArea AreaOf(in Matrix4x4 toPixels)
    {
        var rect = Object.Rect;
        var (from, to) = (Vector2.Transform(rect.Min, toPixels), Vector2.Transform(rect.Max, toPixels));
        // The radius is in local units, so it is scaled by the length toPixels gives the local x
        // axis: at 2 pixels per unit, 8 becomes 16.
        var scale = new Vector2(toPixels.M11, toPixels.M12).Length();
        // Min and Max restore the corner order when toPixels flips an axis.
        return new ClipArea(Vector2.Min(from, to), Vector2.Max(from, to), CornerRadius * scale);
    }

    internal bool Contains(Vector3 worldPoint)
    {
        var rect = Object.Rect;
        var point = rect.PointToLocal(worldPoint);
        return new ClipArea(rect.Min, rect.Max, CornerRadius).Contains(new Vector2(point.X, point.Y));
    }

    protected override void OnEnabled()
    {
        Transform.AddListener(this);
        Canvas.Above(Object)?.MarkChanged();
    }

    protected override void OnDisabled()
    {
        Transform.RemoveListener(this);
        Canvas.Above(Object)?.MarkChanged();
    }

    void ITransformListener.OnTransformChanged() => Canvas.Above(Object)?.MarkChanged();
}
