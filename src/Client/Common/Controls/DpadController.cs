using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Controls;

/// <summary>Turns the deflection of a d-pad into game input.</summary>
public interface IDpadProducer
{
    /// <param name="direction">Unit vector in screen axes.</param>
    /// <param name="speed">Deflection, 0 to 1.</param>
    void Add(Vector2 direction, float speed);

    /// <summary>Called when a deflection starts.</summary>
    void Reset();

    /// <summary>Called when the d-pad is released or disabled.</summary>
    void Stop();
}

public sealed class DpadContainer : Component
{
    /// <summary>The visible part, hidden in keyboard mode.</summary>
    public required SceneObject DpadView { get; set; }

    /// <summary>The base. The knob travels half its width.</summary>
    public required RectTransform DpadTransform { get; set; }

    /// <summary>The knob, anchored to the centre of the base.</summary>
    public required RectTransform JoystickTransform { get; set; }
}

/// <summary>
/// The movement stick. Feeds its producer from a drag in the lower left of the screen or from the movement axes. The axes work
/// while the stick is hidden.
/// </summary>
public class DpadController : ControllerBase
{
    const int NoFinger = -1;
    const float LongScreenRatio = 1.8f;

    IDpadProducer? producer;
    Vector2 defaultCenter;
    Vector2 startPoint;
    int finger = NoFinger;
    bool isUiEnabled;
    bool isEnabled;
    bool isVisible;
    bool areAxesDeflected;

    /// <summary>Raised whenever the player steers.</summary>
    public event Action? TutorSwipeStarted;

    public DpadContainer DpadContainer { get; set; } = null!;

    public bool IsEnabled => isEnabled && isVisible;

    protected GameManager Manager { get; private set; } = null!;

    /// <summary>Whether the base jumps to where the drag began.</summary>
    protected virtual bool IsMovable => true;

    protected virtual bool IsHiddenByMode =>
        Manager.InputController.KeyboardEnabled || Manager.ModelView.TransportModeModelView.IsAciveMode;

    protected virtual DpadAxesEventSource AxesSource => Manager.InputController.InputContext.MainDpadAxesEventSource;

    /// <summary>False while the game is paused, even if a movement key is held.</summary>
    bool IsDeflected =>
        AxesSource.AxesActivated
        && !Manager.InputController.InputContext.VirtualCursorMode
        && !Manager.PauseService.IsPaused;

    float Travel => DpadContainer.DpadTransform.Size.X / 2;

    public void Init(GameManager manager, IDpadProducer dpadProducer)
    {
        Manager = manager;
        producer = dpadProducer;
        isUiEnabled = true;
        CalculateScreenArea();
        SetVisible(!IsHiddenByMode);
        World.Screen.Resized += CalculateScreenArea;
        manager.InputController.EnabledKeyboardDevicesChanged += OnKeyboardModeChanged;
        manager.ModelView.TransportModeModelView.OnModeChange += OnTransportModeChanged;
        TouchController.OnSwipeStart += OnSwipeStart;
        TouchController.OnSwipe += OnSwipe;
        TouchController.OnSwipeEnd += OnSwipeEnd;
        UntilDisposed.Add(() =>
        {
            World.Screen.Resized -= CalculateScreenArea;
            manager.InputController.EnabledKeyboardDevicesChanged -= OnKeyboardModeChanged;
            manager.ModelView.TransportModeModelView.OnModeChange -= OnTransportModeChanged;
            UnsubscribeFromGestures();
        });
        CallInited();
    }

    protected override void OnDispose()
    {
        SetEnabled(false);
        producer = null;
    }

    public void SetUiEnabled(bool enabled)
    {
        isUiEnabled = enabled;
        if (InitedController)
            UpdateVisibility();
    }

    public void SetEnabled(bool enabled)
    {
        var wasEnabled = isEnabled;
        isEnabled = enabled;
        if (producer is null)
            return;
        if (!enabled)
        {
            areAxesDeflected = false;
            producer.Stop();
        }
        else if (!wasEnabled)
        {
            ResetPosition();
        }
    }

    /// <summary>Feeds the axes to the producer. Call once per frame.</summary>
    public void CallUpdate()
    {
        if (!isEnabled || producer is null || Manager.ModelView.TransportModeModelView.IsAciveMode)
            return;
        if (IsDeflected)
        {
            var axes = AxesSource.AxesState;
            if (Manager.ModelView.DialogsModel.Dialogs?.CurrentDialog is null)
                Run(axes);
            if (isVisible)
                MoveKnob(axes * Travel);
            if (!areAxesDeflected)
                producer.Reset();
            areAxesDeflected = true;
        }
        else if (areAxesDeflected)
        {
            areAxesDeflected = false;
            producer.Stop();
            MoveKnob(Vector2.Zero);
        }
    }

    public void Run(Vector2 axes)
    {
        TutorSwipeStarted?.Invoke();
        producer?.Add(Normalize(axes), Math.Min(axes.Length(), 1));
    }

    public void ResetPosition()
    {
        finger = NoFinger;
        DpadContainer.DpadTransform.AnchoredPosition = defaultCenter;
        MoveKnob(Vector2.Zero);
    }

    /// <summary>Returns the anchored position at which the base rests.</summary>
    protected virtual Vector2 GetDefaultCenter()
    {
        var screen = World.Screen.Size;
        var eighth = screen.X / 8;
        return ToAnchored(new Vector2(eighth * (screen.X > screen.Y * LongScreenRatio ? 0.95f : 1.3f), eighth));
    }

    protected virtual bool IsWrongGesturePosition(in TouchControllerGesture gesture)
    {
        var (screen, start) = (World.Screen.Size, gesture.StartPosition);
        return TouchController.IsFingerOverUIElement(gesture.FingerId)
            || start.Length() < screen.Y / 8
            || start.X > screen.X / 3
            || start.Y > screen.Y / 2;
    }

    /// <summary>The gesture events are static and would otherwise keep a destroyed d-pad alive.</summary>
    protected override void OnDestroyed() => UnsubscribeFromGestures();

    static Vector2 Normalize(Vector2 vector) => vector == Vector2.Zero ? vector : Vector2.Normalize(vector);

    void UnsubscribeFromGestures()
    {
        TouchController.OnSwipeStart -= OnSwipeStart;
        TouchController.OnSwipe -= OnSwipe;
        TouchController.OnSwipeEnd -= OnSwipeEnd;
    }

    void CalculateScreenArea()
    {
        defaultCenter = GetDefaultCenter();
        CancelDrag();
    }

    void OnKeyboardModeChanged(bool enabled) => UpdateVisibility();

    void OnTransportModeChanged(bool previous, bool current) => UpdateVisibility();

    void UpdateVisibility()
    {
        var visible = isUiEnabled && !IsHiddenByMode;
        if (visible != isVisible)
            SetVisible(visible);
    }

    void SetVisible(bool visible)
    {
        isVisible = visible;
        DpadContainer.DpadView.Active = visible;
        CancelDrag();
    }

    /// <summary>Stops the producer too: the release of a forgotten finger would be ignored.</summary>
    void CancelDrag()
    {
        if (finger != NoFinger)
            producer?.Stop();
        ResetPosition();
    }

    void OnSwipeStart(TouchControllerGesture gesture)
    {
        if (!IsEnabled || finger != NoFinger || IsWrongGesturePosition(gesture))
            return;
        (finger, startPoint) = (gesture.FingerId, gesture.StartPosition);
        TutorSwipeStarted?.Invoke();
        producer!.Reset();
    }

    void OnSwipe(TouchControllerGesture gesture)
    {
        if (!IsEnabled || gesture.FingerId != finger || !Object.ActiveInHierarchy)
            return;
        if (Manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count > 0)
            return;
        var delta = ToAnchored(gesture.Position) - ToAnchored(startPoint);
        producer!.Add(Normalize(delta), Math.Min(delta.Length() / Travel, 1));
        MoveKnob(delta);
        if (IsMovable)
            DpadContainer.DpadTransform.AnchoredPosition = ToAnchored(startPoint);
    }

    void OnSwipeEnd(TouchControllerGesture gesture)
    {
        if (IsEnabled && gesture.FingerId == finger)
            CancelDrag();
    }

    void MoveKnob(Vector2 offset) =>
        DpadContainer.JoystickTransform.AnchoredPosition = Normalize(offset) * Math.Min(offset.Length(), Travel);

    /// <summary>Converts a screen point to an anchored position of the base, whose anchors are centred in its parent.</summary>
    Vector2 ToAnchored(Vector2 screenPoint) =>
        World.Interface.PointOn(DpadContainer.DpadTransform.Object.Parent!.Rect, screenPoint);
}

/// <summary>The aiming stick of a quick slot. It stays where it was laid out, and its button shows and hides it.</summary>
public sealed class QuickButtonDpadController : DpadController
{
    protected override bool IsMovable => false;

    protected override bool IsHiddenByMode => Manager.InputController.KeyboardEnabled;

    protected override DpadAxesEventSource AxesSource =>
        Manager.InputController.InputContext.QuickButtonDpadAxesEventSource;

    protected override Vector2 GetDefaultCenter() => DpadContainer.DpadTransform.AnchoredPosition;

    protected override bool IsWrongGesturePosition(in TouchControllerGesture gesture) =>
        DpadContainer.DpadTransform.Contains(World.Interface.ScreenToWorld(gesture.StartPosition));
}
