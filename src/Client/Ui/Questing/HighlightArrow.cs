using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>
/// The arrow beside a highlighted widget. It stands on a side where it covers no text and no other button and is not cut off
/// by the screen; where there is none, the frame alone has to do.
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
    readonly List<IPointerClick> buttons = [];
    readonly List<(Vector2 Min, Vector2 Max)> taken = [];
    double nextCheck;
    SceneObject? placedAt;

    /// <summary>A child of this object that points down and moves up from its origin.</summary>
    public required SceneObject Pointer { get; init; }

    /// <summary>The space that the moving arrow needs, across and along its direction.</summary>
    public required Vector2 Extent { get; init; }

    public void LateUpdate()
    {
        if (placedAt == Object.Parent && World.Time.RealNow < nextCheck)
            return;
        (placedAt, nextCheck) = (Object.Parent, World.Time.RealNow + SecondsBetweenChecks);
        var (min, max) = BoxOf(Object.Rect, Object.Rect.Min, Object.Rect.Max);
        var canvas = Canvas.Above(Object.Parent);
        while (canvas?.Outer is { } outer)
            canvas = outer;
        if (canvas is null)
            return;
        FindTaken(canvas, (min + max) / 2);
        var screen = BoxOf(canvas.Rect, canvas.Rect.Min, canvas.Rect.Max);
        var place = Array.FindIndex(Places, place => IsFree(place, min, max, screen));
        Pointer.Active = place >= 0;
        if (place < 0)
            return;
        var (side, gap) = Places[place];
        Pointer.Rect.AnchorMin = Pointer.Rect.AnchorMax = (Vector2.One + side) / 2;
        Pointer.Rect.AnchoredPosition = gap * side;
        Pointer.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(-side.X, side.Y));
    }

    static (Vector2 Min, Vector2 Max) BoxOf(RectTransform rect, Vector2 min, Vector2 max)
    {
        var (a, b) = (rect.PointToWorld(new Vector3(min, 0)), rect.PointToWorld(new Vector3(max, 0)));
        return (new Vector2(a.X, a.Y), new Vector2(b.X, b.Y));
    }

    static bool IsVisible(SceneObject widget, (Vector2 Min, Vector2 Max) box)
    {
        if (widget.GetComponentInParents<Group>() is { Alpha: <= 0 })
            return false;
        if (widget.GetComponentInParents<Clip>() is not { } clip)
            return true;
        var (min, max) = BoxOf(clip.Object.Rect, clip.Object.Rect.Min, clip.Object.Rect.Max);
        return Overlap(box, (min, max));
    }

    static bool Overlap((Vector2 Min, Vector2 Max) a, (Vector2 Min, Vector2 Max) b) =>
        a.Min.X < b.Max.X && b.Min.X < a.Max.X && a.Min.Y < b.Max.Y && b.Min.Y < a.Max.Y;

    bool IsFree((Vector2 Side, float Gap) place, Vector2 min, Vector2 max, (Vector2 Min, Vector2 Max) screen)
    {
        var (side, gap) = place;
        var center = (min + max) / 2 + side * ((max - min) / 2 + new Vector2(gap + Extent.Y / 2));
        var half = (side.X == 0 ? Extent : new Vector2(Extent.Y, Extent.X)) / 2;
        var box = (Min: center - half, Max: center + half);
        return box.Min.X >= screen.Min.X
            && box.Min.Y >= screen.Min.Y
            && box.Max.X <= screen.Max.X
            && box.Max.Y <= screen.Max.Y
            && !taken.Exists(other => Overlap(box, other));
    }

    /// <summary>Collects the texts and the other buttons of the interface.</summary>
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
            Add(label.Object, BoxOf(label.Rect, label.Corner + bounds.Min, label.Corner + bounds.Max));
        }
        buttons.Clear();
        canvas.Object.GetComponentsInChildren(buttons);
        foreach (var button in buttons)
        {
            var widget = ((Component)button).Object;
            if (widget.Transform is not RectTransform rect)
                continue;
            var box = BoxOf(rect, rect.Min, rect.Max);
            // Not the widget itself, nor what lies behind it, such as a backdrop that closes a dialog.
            if (!Overlap(box, (center, center)))
                Add(widget, box);
        }

        void Add(SceneObject widget, (Vector2 Min, Vector2 Max) box)
        {
            if (IsVisible(widget, box))
                taken.Add(box);
        }
    }
}
