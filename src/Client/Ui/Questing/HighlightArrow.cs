using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>
/// The arrow beside a highlighted widget, on a side where it covers no text, no item and no other button and is not cut off
/// by the screen. Hidden if there is no such side.
/// </summary>
public sealed class HighlightArrow : Component, ILateUpdate
{
    const double SecondsBetweenChecks = 0.25;

    /// <summary>Directions from the widget, with the distance to it. The second round skips a key cap or caption.</summary>
    static readonly (Vector2 Side, float Gap)[] Places =
    [
        .. from gap in (float[])[0, 34]
        from side in (Vector2[])[Vector2.UnitY, -Vector2.UnitX, Vector2.UnitX, -Vector2.UnitY]
        select (side, gap),
    ];

    readonly List<Label> labels = [];
    readonly List<IPointerListener> listeners = [];
    readonly List<WidgetBox> taken = [];
    double nextCheck;
    SceneObject? placedAt;

    /// <summary>Draws the whole highlight above the list that holds the widget.</summary>
    public required Canvas Canvas { get; init; }

    /// <summary>A child of this object that points down and moves up from its origin.</summary>
    public required SceneObject Pointer { get; init; }

    /// <summary>The space that the moving arrow needs, across and along its direction.</summary>
    public required Vector2 Extent { get; init; }

    public void LateUpdate()
    {
        var center = WidgetBox.Of(Object.Rect).Center;
        Canvas.Enabled = IsVisible(Object, new WidgetBox(center, center));
        if (placedAt == Object.Parent && World.Time.RealNow < nextCheck)
            return;
        (placedAt, nextCheck) = (Object.Parent, World.Time.RealNow + SecondsBetweenChecks);
        var canvas = Canvas.Above(Object.Parent);
        while (canvas?.Outer is { } outer)
            canvas = outer;
        if (canvas is null)
            return;
        var (target, screen) = (WidgetBox.Of(Object.Rect), WidgetBox.Of(canvas.Rect));
        FindTaken(canvas, target.Center);
        var place = Array.FindIndex(Places, place => IsFree(place, target, screen));
        Pointer.Active = place >= 0;
        if (place < 0)
            return;
        var (side, gap) = Places[place];
        Pointer.Rect.AnchorMin = Pointer.Rect.AnchorMax = (Vector2.One + side) / 2;
        Pointer.Rect.AnchoredPosition = gap * side;
        Pointer.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(-side.X, side.Y));
    }

    static bool IsVisible(SceneObject widget, WidgetBox box) =>
        widget.GetComponentInParents<Group>() is not { Alpha: <= 0 }
        && (widget.GetComponentInParents<Clip>() is not { } clip || box.Overlaps(WidgetBox.Of(clip.Object.Rect)));

    bool IsFree((Vector2 Side, float Gap) place, WidgetBox target, WidgetBox screen)
    {
        var (side, gap) = place;
        var center = target.Center + side * (target.Size / 2 + new Vector2(gap + Extent.Y / 2));
        var box = WidgetBox.Around(center, side.X == 0 ? Extent : new Vector2(Extent.Y, Extent.X));
        return screen.Contains(box) && !taken.Exists(box.Overlaps);
    }

    /// <summary>Collects the texts of the interface, its other buttons and what shows a tooltip.</summary>
    void FindTaken(Canvas canvas, Vector2 center)
    {
        taken.Clear();
        labels.Clear();
        canvas.Object.GetComponentsInChildren(labels);
        foreach (var label in labels)
        {
            var bounds = label.Layout.Bounds;
            if (label.Text == "" || label.Color.A <= 0 || bounds.Min == bounds.Max)
                continue;
            Add(label.Object, WidgetBox.Of(label.Rect, label.Corner + bounds.Min, label.Corner + bounds.Max));
        }
        listeners.Clear();
        canvas.Object.GetComponentsInChildren(listeners);
        foreach (var listener in listeners)
        {
            var widget = ((Component)listener).Object;
            if (listener is not (IPointerClick or IPointerEnter) || widget.Transform is not RectTransform rect)
                continue;
            var box = WidgetBox.Of(rect);
            // Not the widget itself, nor what lies behind it, such as a backdrop that closes a dialog.
            if (!box.Overlaps(new WidgetBox(center, center)))
                Add(widget, box);
        }

        void Add(SceneObject widget, WidgetBox box)
        {
            if (IsVisible(widget, box))
                taken.Add(box);
        }
    }
}
