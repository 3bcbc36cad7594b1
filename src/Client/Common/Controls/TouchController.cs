using System.Numerics;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Controls;

/// <summary>A swipe or tap. Positions are in screen pixels.</summary>
/// <param name="SwipeVector">Movement since the previous frame.</param>
public readonly record struct TouchControllerGesture(
    int FingerId,
    Vector2 StartPosition,
    Vector2 Position,
    Vector2 SwipeVector
);

/// <summary>A two-finger pinch, in screen pixels.</summary>
public sealed class TouchControllerPinch(int fingerId0, int fingerId1, Vector2 position0, Vector2 position1)
{
    /// <summary>Keeps <see cref="PinchValue"/> finite when both fingers start at the same point.</summary>
    const float Epsilon = 0.00001f;

    public int FingerId0 => fingerId0;

    public int FingerId1 => fingerId1;

    public float StartMagnitude { get; } = Vector2.Distance(position0, position1) + Epsilon;

    public Vector2 CurrentPosition0 { get; internal set; } = position0;

    public Vector2 CurrentPosition1 { get; internal set; } = position1;

    public float CurrentMagnitude => Vector2.Distance(CurrentPosition0, CurrentPosition1) + Epsilon;

    /// <summary>1 at the start, above 1 as the fingers spread.</summary>
    public float PinchValue => CurrentMagnitude / StartMagnitude;

    public float TotalMagnitudePinch => CurrentMagnitude - StartMagnitude;
}

/// <summary>
/// Gesture recognizer for taps, swipes and pinches. The primary mouse button acts as finger <see cref="Input.Mouse"/>, and the
/// wheel as a pinch.
/// </summary>
public sealed class TouchController : Component, IUpdate
{
    const int MaxTouchAllowed = 20;
    const float WheelPinchStart = 1000;
    const float PixelsPerNotch = 60;

    [ThreadStatic]
    static TouchController? instance;

    readonly Dictionary<int, SwipeInfo> fingers = [];
    readonly List<SwipeInfo> held = [];
    TouchControllerPinch? pinch;

    [field: ThreadStatic]
    public static event Action<TouchControllerGesture>? OnSwipeStart;

    /// <summary>Raised every frame of a swipe, even while the finger holds still.</summary>
    [field: ThreadStatic]
    public static event Action<TouchControllerGesture>? OnSwipe;

    [field: ThreadStatic]
    public static event Action<TouchControllerGesture>? OnSwipeEnd;

    [field: ThreadStatic]
    public static event Action<TouchControllerGesture>? OnSimpleTap;

    [field: ThreadStatic]
    public static event Action<TouchControllerPinch>? OnPinchStart;

    [field: ThreadStatic]
    public static event Action<TouchControllerPinch>? OnPinchProceed;

    [field: ThreadStatic]
    public static event Action<TouchControllerPinch>? OnPinchEnd;

    /// <summary>Swipe threshold as a fraction of the screen height, or of its width.</summary>
    public float SwipeMinimalDistance { get; init; } = 0.01f;

    public bool DistanceFromHeight { get; init; } = true;

    /// <summary>Whether the finger's current or last press began over a widget.</summary>
    public static bool IsFingerOverUIElement(int fingerId) =>
        instance.Exists() && instance.fingers.TryGetValue(fingerId, out var finger) && finger.IsOverUi;

    public void Update()
    {
        foreach (var change in World.Input.Pointers)
            if (change.Phase == PointerPhase.Scrolled)
                PinchByWheel(change);
            else if (change.Button == PointerButton.Primary)
                Apply(change);
        foreach (var finger in held)
            Track(finger);
        UpdatePinch();
    }

    protected override void OnAwake() => instance = this;

    protected override void OnDestroyed()
    {
        // The map has no touch controls to replace the reference, which would keep the whole scene in memory.
        if (instance == this)
            instance = null;
    }

    void Apply(in PointerChange change)
    {
        if (change.Phase == PointerPhase.Pressed)
        {
            Press(change.Pointer, change.Position);
            return;
        }
        if (!fingers.TryGetValue(change.Pointer, out var finger) || !held.Contains(finger))
            return;
        finger.Position = change.Position;
        if (change.Phase == PointerPhase.Moved)
            return;
        held.Remove(finger);
        // A cancelled swipe ends too, or a d-pad would stay deflected.
        if (finger.IsSwipe)
            OnSwipeEnd?.Invoke(finger.Gesture);
        else if (change.Phase == PointerPhase.Released && !ExceedsThreshold(finger))
            OnSimpleTap?.Invoke(finger.Gesture);
    }

    void Press(int id, Vector2 position)
    {
        if (held.Count == MaxTouchAllowed)
            return;
        if (!fingers.TryGetValue(id, out var finger))
            fingers[id] = finger = new SwipeInfo(id);
        finger.StartPosition = finger.LastPosition = finger.Position = position;
        finger.IsOverUi = World.Interface.IsPointerOver(id);
        finger.IsSwipe = false;
        if (!held.Contains(finger))
            held.Add(finger);
    }

    void Track(SwipeInfo finger)
    {
        if (finger.IsSwipe)
        {
            OnSwipe?.Invoke(finger.Gesture);
        }
        else if (ExceedsThreshold(finger))
        {
            finger.IsSwipe = true;
            OnSwipeStart?.Invoke(finger.Gesture);
        }
        finger.LastPosition = finger.Position;
    }

    bool ExceedsThreshold(SwipeInfo finger) =>
        Vector2.Distance(finger.Position, finger.StartPosition)
        > SwipeMinimalDistance * (DistanceFromHeight ? World.Screen.Size.Y : World.Screen.Size.X);

    void UpdatePinch()
    {
        if (held is not [var first, var second])
        {
            if (pinch is { } ended)
            {
                pinch = null;
                OnPinchEnd?.Invoke(ended);
            }
        }
        else if (pinch is null)
        {
            pinch = new TouchControllerPinch(first.Id, second.Id, first.Position, second.Position);
            OnPinchStart?.Invoke(pinch);
        }
        else
        {
            (pinch.CurrentPosition0, pinch.CurrentPosition1) = (first.Position, second.Position);
            OnPinchProceed?.Invoke(pinch);
        }
    }

    /// <summary>Raises a complete pinch; scrolling up spreads the fingers.</summary>
    void PinchByWheel(in PointerChange change)
    {
        if (pinch is not null || World.Interface.IsPointerOver(change.Pointer))
            return;
        var second = change.Position + new Vector2(WheelPinchStart, 0);
        var wheel = new TouchControllerPinch(change.Pointer, change.Pointer, change.Position, second);
        OnPinchStart?.Invoke(wheel);
        wheel.CurrentPosition1 += new Vector2(Math.Max(change.Wheel.Y * PixelsPerNotch, -WheelPinchStart), 0);
        OnPinchProceed?.Invoke(wheel);
        OnPinchEnd?.Invoke(wheel);
    }

    sealed class SwipeInfo(int id)
    {
        public int Id => id;

        public Vector2 StartPosition { get; set; }

        public Vector2 LastPosition { get; set; }

        public Vector2 Position { get; set; }

        public bool IsOverUi { get; set; }

        public bool IsSwipe { get; set; }

        public TouchControllerGesture Gesture => new(id, StartPosition, Position, Position - LastPosition);
    }
}
