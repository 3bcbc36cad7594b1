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
    const float DecelerationRate = 0.135f;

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
            var (low, high) = Limits;
            var position = ContentPosition;
            return new Vector2(
                Normalize(high.X - position.X, high.X - low.X, 0),
                Normalize(high.Y - position.Y, high.Y - low.Y, 1)
            );
        }
        set
        {
            var (low, high) = Limits;
            Stop();
            ContentPosition = high - Vector2.Clamp(value, Vector2.Zero, Vector2.One) * (high - low);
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
        grabbedAt = ToViewport(e.PressPosition);
        grabbedPosition = ContentPosition;
    }

    public void Drag(PointerEvent e)
    {
        if (drag != e)
            return;
        var target = grabbedPosition + MaskAxes(ToViewport(e.Position) - grabbedAt);
        var (low, high) = Limits;
        var overscroll = target - Vector2.Clamp(target, low, high);
        // Rubber banding: resistance grows with the overscroll.
        var viewport = Viewport.Size;
        ContentPosition =
            target
            - overscroll
            + new Vector2(RubberBand(overscroll.X, viewport.X), RubberBand(overscroll.Y, viewport.Y));
    }

    public void EndDrag(PointerEvent e)
    {
        if (drag == e)
            drag = null;
    }

    public void Scroll(PointerEvent e)
    {
        // A horizontal-only view maps the vertical wheel to its own axis.
        var notches = IsVertical ? e.Scroll : new Vector2(e.Scroll.X - e.Scroll.Y, 0);
        velocity = Vector2.Zero;
        wheel -= MaskAxes(notches) * Notch;
    }

    public void LateUpdate()
    {
        if (Content.Object.IsDestroyed)
            return;
        var seconds = World.Time.Delta;
        var before = ContentPosition;
        if (drag is null && seconds > 0)
            Run(seconds);
        else if (drag is not null && seconds > 0 && !float.IsNaN(lastPosition.X))
            velocity = Vector2.Lerp(velocity, (before - lastPosition) / seconds, Math.Min(seconds * 10, 1));
        ShowBars();
        var position = ContentPosition;
        if (position == lastPosition)
            return;
        lastPosition = position;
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
    Vector2 ContentPosition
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

    RectTransform Viewport =>
        Content.Parent as RectTransform
        ?? throw new InvalidOperationException($"{Object.Path} has content without a viewport");

    /// <summary>Minimum and maximum content position.</summary>
    (Vector2 Low, Vector2 High) Limits
    {
        get
        {
            var (viewport, content) = (Viewport, Content);
            var center = content.LocalPosition;
            var position = new Vector2(center.X, center.Y);
            var scale = new Vector2(content.LocalScale.X, content.LocalScale.Y);
            // Content smaller than the viewport aligns to its pivot.
            var spare = Vector2.Max(viewport.Size - content.Size * scale, Vector2.Zero);
            var low = position + content.Min * scale - spare * content.Pivot;
            var high = position + content.Max * scale + spare * (Vector2.One - content.Pivot);
            var min = content.AnchoredPosition + viewport.Max - high;
            // Guard against rounding that puts the maximum below the minimum.
            return (min, Vector2.Max(content.AnchoredPosition + viewport.Min - low, min));
        }
    }

    void Run(float seconds)
    {
        var position = ContentPosition;
        var (low, high) = Limits;
        // The wheel never overscrolls.
        var part = wheel * (1 - MathF.Exp(-18 * seconds));
        if (wheel.LengthSquared() < 0.25f)
            part = wheel;
        wheel -= part;
        if (part != Vector2.Zero)
            position = Vector2.Clamp(position + part, low, high);

        (position.X, velocity.X) = Run(position.X, velocity.X, low.X, high.X, seconds);
        (position.Y, velocity.Y) = Run(position.Y, velocity.Y, low.Y, high.Y, seconds);
        ContentPosition = position;
    }

    static (float Place, float Velocity) Run(float position, float velocity, float low, float high, float seconds)
    {
        var overscroll = position - Math.Clamp(position, low, high);
        if (MathF.Abs(overscroll) > 0.01f)
        {
            // Critically damped spring.
            var pull = 2 / ReturnTime;
            var offset = (velocity + pull * overscroll) * seconds;
            var fade = MathF.Exp(-pull * seconds);
            velocity = (velocity - pull * offset) * fade;
            var next = (overscroll + offset) * fade;
            return MathF.Abs(next) < 0.5f ? (position - overscroll, 0) : (position - overscroll + next, velocity);
        }
        velocity *= MathF.Pow(DecelerationRate, seconds);
        return MathF.Abs(velocity) < 1 ? (position, 0) : (position + velocity * seconds, velocity);
    }

    void ShowBars()
    {
        var (position, viewport, content) = (Position, Viewport.Size, Vector2.Max(Content.Size, Vector2.One));
        HorizontalBar?.Show(position.X, viewport.X / content.X);
        VerticalBar?.Show(position.Y, viewport.Y / content.Y);
    }

    void MoveHorizontally(float fraction) => Position = Position with { X = fraction };

    void MoveVertically(float fraction) => Position = Position with { Y = fraction };

    Vector2 MaskAxes(Vector2 offset) => new(IsHorizontal ? offset.X : 0, IsVertical ? offset.Y : 0);

    Vector2 ToViewport(Vector2 point) => World.Interface.PointOn(Viewport, point);

    static float Normalize(float offset, float whole, float rest) =>
        whole > 0.01f ? Math.Clamp(offset / whole, 0, 1) : rest;

    static float RubberBand(float overscroll, float viewport) =>
        MathF.CopySign((1 - 1 / (MathF.Abs(overscroll) * 0.55f / Math.Max(viewport, 1) + 1)) * viewport, overscroll);
}
