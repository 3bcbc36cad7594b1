using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>A scroll bar. Its own object is the track and the handle is a child.</summary>
public sealed class ScrollBar(Axis axis = Axis.Vertical) : Control, IPotentialDrag, IDrag
{
    const float MinHandleLength = 0.08f;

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
        var (start, length) = HandleSpan;
        var at = TrackFractionAt(e);
        // A press beside the handle centres the handle on the pointer.
        grabbedAt = at >= start && at <= start + length ? at - start : length / 2;
        MoveToPointer(e);
    }

    void IPotentialDrag.PotentialDrag(PointerEvent e) => e.UsesDragThreshold = false;

    void IDrag.Drag(PointerEvent e) => MoveToPointer(e);

    void MoveToPointer(PointerEvent e)
    {
        var free = 1 - HandleSpan.Length;
        if (!IsUsable || e.Button != PointerButton.Primary || free <= 0)
            return;
        var next = Math.Clamp((TrackFractionAt(e) - grabbedAt) / free, 0, 1);
        if (next == position)
            return;
        position = next;
        Show();
        Moved?.Invoke(position);
    }

    /// <summary>In fractions of the track.</summary>
    (float Start, float Length) HandleSpan
    {
        get
        {
            var length = Math.Max(visible, MinHandleLength);
            return ((1 - length) * position, length);
        }
    }

    float TrackFractionAt(PointerEvent e)
    {
        var rect = Object.Rect;
        var point = World.Interface.PointOn(rect, e.Position);
        return axis == Axis.Horizontal
            ? (point.X - rect.Min.X) / Math.Max(rect.Size.X, 0.01f)
            : (point.Y - rect.Min.Y) / Math.Max(rect.Size.Y, 0.01f);
    }

    void Show()
    {
        if (Handle is not { } handle)
            return;
        var (start, length) = HandleSpan;
        // Hide the handle when there is nothing to scroll.
        handle.Object.Active = length < 1;
        if (axis == Axis.Horizontal)
            (handle.AnchorMin, handle.AnchorMax) = (new(start, 0), new(start + length, 1));
        else
            (handle.AnchorMin, handle.AnchorMax) = (new(0, start), new(1, start + length));
    }
}
