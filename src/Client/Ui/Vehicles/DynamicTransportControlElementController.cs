/*
 * Turns the drag of one finger, or two bound keys, into a stepped direction that other code reads
 * from State. Init subscribes to the static swipe events and the key events, and leaves the
 * matching removals in UntilDisposed. OnSwipeStart claims the knob for a finger, OnSwipe moves it
 * and updates State, and OnSwipeEnd frees it again.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Controls;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Vehicles;

/// <summary>A knob that follows a drag and snaps it to whole steps along its axes. Two keys do the same.</summary>
public sealed class DynamicTransportControlElementController : ControllerBase
{
    /// <summary>Screen pixels.</summary>
    const float DeadZone = 15;

    /// <summary>
    /// The finger that holds the knob, or null while it is free.
    /// </summary>
    int? fingerId;
    /// <summary>
    /// The knob's anchored position at Init, to which it returns when the finger lifts.
    /// </summary>
    Vector2 origin;

    public required RectTransform Knob { get; init; }

    /// <summary>The area in which a drag may start.</summary>
    public required RectTransform ReactionZone { get; init; }

    /// <summary>The value of one step on each axis.</summary>
    public required Vector2 Axes { get; init; }

    /// <summary>A key binding.</summary>
    public required string PositiveInput { get; init; }

    /// <summary>A key binding.</summary>
    public required string NegativeInput { get; init; }

    public (int X, int Y) State { get; private set; }

    public void Init(GameManager manager)
    {
        (origin, fingerId, State) = (Knob.AnchoredPosition, null, default);
        TouchController.OnSwipeStart += OnSwipeStart;
        TouchController.OnSwipe += OnSwipe;
        TouchController.OnSwipeEnd += OnSwipeEnd;
        UntilDisposed.Add(() =>
        {
            TouchController.OnSwipeStart -= OnSwipeStart;
            TouchController.OnSwipe -= OnSwipe;
            TouchController.OnSwipeEnd -= OnSwipeEnd;
        });
        Bind(manager.InputController.InputSource.GetBindingInfo(PositiveInput), Axes);
        Bind(manager.InputController.InputSource.GetBindingInfo(NegativeInput), -Axes);
        CallInited();
    }

    /// <summary>The gesture events are static and would otherwise keep a destroyed knob alive.</summary>
    protected override void OnDestroyed() => Dispose();

    void Bind(InputSourceLink binding, Vector2 step)
    {
        binding.ButtonDownEventSource?.Callback += OnDown;
        binding.ButtonUpEventSource?.Callback += OnUp;
        UntilDisposed.Add(() =>
        {
            binding.ButtonDownEventSource?.Callback -= OnDown;
            binding.ButtonUpEventSource?.Callback -= OnUp;
        });

        void OnDown(PointerEvent? e) => SetState(step);
        // Resets both axes at once and does not subtract the key's step.
        void OnUp(PointerEvent? e) => State = default;
    }

    void OnSwipeStart(TouchControllerGesture gesture)
    {
        // Claimed only while free, so a second finger in the zone cannot take the knob over.
        if (fingerId is null && ReactionZone.Contains(World.Interface.ScreenToWorld(gesture.StartPosition)))
            fingerId = gesture.FingerId;
    }

    void OnSwipe(TouchControllerGesture gesture)
    {
        if (gesture.FingerId != fingerId)
            return;
        Knob.Position = World.Interface.ScreenToWorld(gesture.Position);
        var drag = gesture.Position - gesture.StartPosition;
        // With Axes (1, 0), a drag of (20, -40) has a weighted length of 20, and its signs (1, -1)
        // times Axes give (1, 0). A drag of (10, 90) weighs only 10 and stays at rest, because
        // movement along an axis with step 0 does not count.
        SetState(
            (drag * Axes).Length() < DeadZone ? default : new Vector2(Math.Sign(drag.X), Math.Sign(drag.Y)) * Axes
        );
    }

    void OnSwipeEnd(TouchControllerGesture gesture)
    {
        if (gesture.FingerId == fingerId)
            (fingerId, State, Knob.AnchoredPosition) = (null, default, origin);
    }

    /// <summary>
    /// The casts cut off fractions, so a step of 0.5 on an axis would end as 0.
    /// </summary>
    void SetState(Vector2 value) => State = ((int)value.X, (int)value.Y);
}
