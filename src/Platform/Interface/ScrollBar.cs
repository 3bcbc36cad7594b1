using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>A scroll bar. Its own object is the track and the handle is a child.</summary>
public sealed class ScrollBar(Axis axis = Axis.Vertical) : Control, IPotentialDrag, IDrag
{
    const float SmallestHandle = 0.08f;

    float position = 1;
    float visible = 1;
    float grabbedAt;

    /// <summary>Raised with the new <see cref="Position"/> when the player moves it.</summary>
    public event Action<float>? Moved;

    public RectTransform? Handle
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>0 at the left or bottom end, 1 at the other.</summary>
    public float Position => position;

    /// <summary>Sets the scroll position and the visible fraction of the content.</summary>
    public void Show(float position, float visible)
    {
        (position, visible) = (Math.Clamp(position, 0, 1), Math.Clamp(visible, 0, 1));
        if (this.position == position && this.visible == visible)
            return;
        (this.position, this.visible) = (position, visible);
        Show();
    }

    public override void PointerDown(PointerEvent e)
    {
        base.PointerDown(e);
        var (start, length) = HandlePlace;
        var at = PlaceOf(e);
        // A press beside the handle centres the handle on the pointer.
        grabbedAt = at >= start && at <= start + length ? at - start : length / 2;
        Pull(e);
    }

    void IPotentialDrag.PotentialDrag(PointerEvent e) => e.WaitsForWay = false;

    void IDrag.Drag(PointerEvent e) => Pull(e);

    void Pull(PointerEvent e)
    {
        var free = 1 - HandlePlace.Length;
        if (!IsUsable || e.Button != PointerButton.Primary || free <= 0)
            return;
        var next = Math.Clamp((PlaceOf(e) - grabbedAt) / free, 0, 1);
        if (next == position)
            return;
        position = next;
        Show();
        Moved?.Invoke(position);
    }

    /// <summary>In fractions of the track.</summary>
    (float Start, float Length) HandlePlace
    {
        get
        {
            var length = Math.Max(visible, SmallestHandle);
            return ((1 - length) * position, length);
        }
    }

    float PlaceOf(PointerEvent e)
    {
        var rect = Object.Rect;
        var place = World.Interface.PointOn(rect, e.Position);
        return axis == Axis.Horizontal
            ? (place.X - rect.Min.X) / Math.Max(rect.Size.X, 0.01f)
            : (place.Y - rect.Min.Y) / Math.Max(rect.Size.Y, 0.01f);
    }

    void Show()
    {
        if (Handle is not { } handle)
            return;
        var (start, length) = HandlePlace;
        // Hide the handle when there is nothing to scroll.
        handle.Object.Active = length < 1;
        if (axis == Axis.Horizontal)
            (handle.AnchorMin, handle.AnchorMax) = (new(start, 0), new(start + length, 1));
        else
            (handle.AnchorMin, handle.AnchorMax) = (new(0, start), new(1, start + length));
    }
}
