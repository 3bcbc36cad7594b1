using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// Scrolls content inside a viewport (the content's parent) by wheel, scroll bars, or drag with inertia and elastic
/// ends. Children that handle drags may forward them here.
/// </summary>
public sealed class ScrollView : Component, ILateUpdate, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Fraction of the velocity left after one second of coasting.</summary>
    const float SpeedLeft = 0.135f;

    /// <summary>Seconds to spring back from overscroll.</summary>
    const float ReturnTime = 0.1f;

    /// <summary>Units per wheel notch.</summary>
    const float Notch = 96;

    Vector2 velocity;
    Vector2 wheel;
    Vector2 exact;
    Vector2 shown = new(float.NaN);
    Vector2 lastPosition = new(float.NaN);
    Vector2 grabbedAt;
    Vector2 grabbedPosition;
    PointerEvent? drag;

    /// <summary>Raised with the new <see cref="Position"/> when the content moves.</summary>
    public event Action<Vector2>? Moved;

    public required RectTransform Content { get; set; }

    public bool IsHorizontal { get; set; }

    public bool IsVertical { get; set; } = true;

    public ScrollBar? HorizontalBar
    {
        get;
        set
        {
            field?.Moved -= MoveHorizontally;
            field = value;
            field?.Moved += MoveHorizontally;
        }
    }

    public ScrollBar? VerticalBar
    {
        get;
        set
        {
            field?.Moved -= MoveVertically;
            field = value;
            field?.Moved += MoveVertically;
        }
    }

    /// <summary>Units per second; exactly zero at rest.</summary>
    public Vector2 Velocity
    {
        get => velocity;
        set => velocity = value;
    }

    /// <summary>Normalised scroll position; (0, 1) shows the top left corner.</summary>
    public Vector2 Position
    {
        get
        {
            var (low, high) = Reach;
            var place = Place;
            return new Vector2(
                ShareOf(high.X - place.X, high.X - low.X, 0),
                ShareOf(high.Y - place.Y, high.Y - low.Y, 1)
            );
        }
        set
        {
            var (low, high) = Reach;
            Stop();
            Place = high - Vector2.Clamp(value, Vector2.Zero, Vector2.One) * (high - low);
        }
    }

    /// <summary>Stops inertia and wheel scrolling.</summary>
    public void Stop() => velocity = wheel = Vector2.Zero;

    public void PotentialDrag(PointerEvent e) => Stop();

    public void BeginDrag(PointerEvent e)
    {
        // Ignore a second finger while the first is dragging.
        if (drag is not null || !IsOn || e.Button != PointerButton.Primary)
            return;
        drag = e;
        Stop();
        grabbedAt = PlaceOf(e.PressPosition);
        grabbedPosition = Place;
    }

    public void Drag(PointerEvent e)
    {
        if (drag != e)
            return;
        var wanted = grabbedPosition + Free(PlaceOf(e.Position) - grabbedAt);
        var (low, high) = Reach;
        var beyond = wanted - Vector2.Clamp(wanted, low, high);
        // Rubber banding: resistance grows with the overscroll.
        var window = Window.Size;
        Place = wanted - beyond + new Vector2(Resist(beyond.X, window.X), Resist(beyond.Y, window.Y));
    }

    public void EndDrag(PointerEvent e)
    {
        if (drag == e)
            drag = null;
    }

    public void Scroll(PointerEvent e)
    {
        // A horizontal-only view maps the vertical wheel to its own axis.
        var notches = IsVertical ? new Vector2(e.Scroll.X, e.Scroll.Y) : new Vector2(e.Scroll.X - e.Scroll.Y, 0);
        velocity = Vector2.Zero;
        wheel += Free(new Vector2(notches.X, -notches.Y)) * Notch;
    }

    public void LateUpdate()
    {
        if (Content.Object.IsDestroyed)
            return;
        var seconds = World.Time.Delta;
        var before = Place;
        if (drag is null && seconds > 0)
            Run(seconds);
        else if (drag is not null && seconds > 0 && !float.IsNaN(lastPosition.X))
            velocity = Vector2.Lerp(velocity, (before - lastPosition) / seconds, Math.Min(seconds * 10, 1));
        ShowBars();
        var place = Place;
        if (place == lastPosition)
            return;
        lastPosition = place;
        Moved?.Invoke(Position);
    }

    protected override void OnDisabled()
    {
        drag = null;
        Stop();
    }

    /// <summary>
    /// Exact content position. The displayed position is snapped to whole pixels so that children do not jitter against
    /// each other.
    /// </summary>
    Vector2 Place
    {
        get => Content.AnchoredPosition == shown ? exact : Content.AnchoredPosition;
        set
        {
            var pixels = Canvas.Above(Content.Object)?.ScaleFactor ?? 1;
            exact = value;
            shown = new Vector2(MathF.Round(value.X * pixels), MathF.Round(value.Y * pixels)) / pixels;
            Content.AnchoredPosition = shown;
        }
    }

    RectTransform Window =>
        Content.Parent as RectTransform
        ?? throw new InvalidOperationException($"{Object.Path} has content without a viewport");

    /// <summary>Minimum and maximum content position.</summary>
    (Vector2 Low, Vector2 High) Reach
    {
        get
        {
            var (window, content) = (Window, Content);
            var center = content.LocalPosition;
            var place = new Vector2(center.X, center.Y);
            var scale = new Vector2(content.LocalScale.X, content.LocalScale.Y);
            // Content smaller than the viewport aligns to its pivot.
            var spare = Vector2.Max(window.Size - content.Size * scale, Vector2.Zero);
            var low = place + content.Min * scale - spare * content.Pivot;
            var high = place + content.Max * scale + spare * (Vector2.One - content.Pivot);
            var least = content.AnchoredPosition + window.Max - high;
            // Guard against rounding that puts the maximum below the minimum.
            return (least, Vector2.Max(content.AnchoredPosition + window.Min - low, least));
        }
    }

    void Run(float seconds)
    {
        var place = Place;
        var (low, high) = Reach;
        // The wheel never overscrolls.
        var part = wheel * (1 - MathF.Exp(-18 * seconds));
        if (wheel.LengthSquared() < 0.25f)
            part = wheel;
        wheel -= part;
        if (part != Vector2.Zero)
            place = Vector2.Clamp(place + part, low, high);

        (place.X, velocity.X) = Run(place.X, velocity.X, low.X, high.X, seconds);
        (place.Y, velocity.Y) = Run(place.Y, velocity.Y, low.Y, high.Y, seconds);
        Place = place;
    }

    static (float Place, float Velocity) Run(float place, float velocity, float low, float high, float seconds)
    {
        var beyond = place - Math.Clamp(place, low, high);
        if (MathF.Abs(beyond) > 0.01f)
        {
            // Critically damped spring.
            var pull = 2 / ReturnTime;
            var way = (velocity + pull * beyond) * seconds;
            var fade = MathF.Exp(-pull * seconds);
            velocity = (velocity - pull * way) * fade;
            var next = (beyond + way) * fade;
            return MathF.Abs(next) < 0.5f ? (place - beyond, 0) : (place - beyond + next, velocity);
        }
        velocity *= MathF.Pow(SpeedLeft, seconds);
        return MathF.Abs(velocity) < 1 ? (place, 0) : (place + velocity * seconds, velocity);
    }

    void ShowBars()
    {
        var (position, window, content) = (Position, Window.Size, Vector2.Max(Content.Size, Vector2.One));
        HorizontalBar?.Show(position.X, window.X / content.X);
        VerticalBar?.Show(position.Y, window.Y / content.Y);
    }

    void MoveHorizontally(float share) => Position = Position with { X = share };

    void MoveVertically(float share) => Position = Position with { Y = share };

    Vector2 Free(Vector2 way) => new(IsHorizontal ? way.X : 0, IsVertical ? way.Y : 0);

    Vector2 PlaceOf(Vector2 point) => World.Interface.PointOn(Window, point);

    static float ShareOf(float way, float whole, float rest) => whole > 0.01f ? Math.Clamp(way / whole, 0, 1) : rest;

    static float Resist(float beyond, float window) =>
        MathF.CopySign((1 - 1 / (MathF.Abs(beyond) * 0.55f / Math.Max(window, 1) + 1)) * window, beyond);
}
