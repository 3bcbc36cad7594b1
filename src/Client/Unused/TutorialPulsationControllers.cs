/*
 * Draws attention to a button, a pointer or the d-pad by pulsing it, and removes the hint once the
 * player responds. Begin starts the pulse or subscribes to input, a press or swipe leads to End,
 * and End restores the look and destroys the component; OnDestroyed then releases handlers and
 * tweens. The button hint computes its scale each frame, while the others loop a tween whose
 * Duration is PulsationTime.
 */
using System.Numerics;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Tweens;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Pulses a button's scale while it is interactable.</summary>
public sealed class TutorialButtonPulsationController : TutorialPulsation, IUpdate
{
    /// <summary>
    /// The button that Begin subscribed to, kept because Button can be reassigned and the handler
    /// must come off the same one. Null until Begin.
    /// </summary>
    Button? subscribedButton;

    public Button Button { get; set; } = null!;

    /// <summary>The transform to scale.</summary>
    public Transform Target { get; set; } = null!;

    public float Scale { get; set; } = 1.2f;

    public void Update()
    {
        if (!Button.Interactable)
            return;
        var time = (float)(World.Time.Now % (2 * PulsationTime));
        // Climbs by one per second, is capped at 1, then falls. With PulsationTime 2 it climbs for
        // 1 s, holds for 2 s and falls for 1 s; with 0.5 it peaks at 0.5, so a Scale of 1.2
        // reaches only 1.1.
        var pulse = Math.Min(1, Math.Min(time, 2 * PulsationTime - time));
        Target.LocalScale = new Vector3(1 + (Scale - 1) * pulse);
    }

    protected override void Begin()
    {
        subscribedButton = Button;
        Button.Clicked += End;
    }

    protected override void OnDestroyed() => subscribedButton?.Clicked -= End;

    public override void End()
    {
        Target.LocalScale = Vector3.One;
        Destroy();
    }
}

/// <summary>A pulsing pointer that stops when pressed.</summary>
public abstract class TutorialPointer : TutorialPulsation, IPointerDown
{
    TweenAnimation? tween;

    public void PointerDown(PointerEvent e) => End();

    public override void End()
    {
        tween?.StopAndReset();
        Destroy();
    }

    protected sealed override void Begin()
    {
        tween = Object.AddComponent(MakeTween());
        (tween.Duration, tween.Loop, tween.PinPong) = (PulsationTime, true, true);
        tween.Play(false);
    }

    /// <summary>
    /// The tween is a component of its own on the same object, so it has to be destroyed
    /// separately.
    /// </summary>
    protected override void OnDestroyed() => tween?.Destroy();

    protected abstract TweenAnimation MakeTween();
}

public sealed class TutorialPointerPulsationController : TutorialPointer
{
    public float Scale { get; set; } = 1.2f;

    protected override TweenAnimation MakeTween() => new ScaleAnimation { From = Vector3.One, To = new Vector3(Scale) };
}

/// <summary>Pulses the d-pad and keeps it disabled until its step is reached; the first swipe then ends the hint.</summary>
public sealed class TutorialDpadPulsationController : TutorialPulsation, IUpdate
{
    TweenAnimation? tween;

    public DpadController Dpad { get; set; } = null!;

    /// <summary>
    /// Written each frame, so a SetEnabled call from elsewhere does not last while the hint lives.
    /// </summary>
    public void Update() => Dpad.SetEnabled(StateElement.State > 0);

    public override void End()
    {
        tween?.StopAndReset();
        // The state may still be 0 here, and Update will not run again to enable the pad.
        Dpad.SetEnabled(true);
        Destroy();
    }

    protected override void Begin()
    {
        tween = Object.AddComponent(new ScaleAnimation { From = Vector3.One, To = new Vector3(1.1f) });
        (tween.Duration, tween.Loop, tween.PinPong) = (PulsationTime, true, true);
        tween.Play(false);
        Dpad.TutorSwipeStarted += OnSwipeStarted;
    }

    protected override void OnDestroyed()
    {
        tween?.Destroy();
        Dpad.TutorSwipeStarted -= OnSwipeStarted;
    }

    void OnSwipeStarted()
    {
        // A swipe reported in state 0 must not use up the hint before its step is reached.
        if (StateElement.State > 0)
            End();
    }
}

public sealed class TutorialPointerColorPulsationController : TutorialPointer
{
    public Image Image { get; set; } = null!;

    public Color ColorStart { get; set; } = Color.White;

    public Color ColorFinish { get; set; } = Color.White;

    /// <summary>
    /// Reads the properties once, when Begin runs. Both colours default to white, so at least one
    /// must be set for a visible pulse.
    /// </summary>
    protected override TweenAnimation MakeTween() =>
        new ColorAnimation
        {
            ImageList = [Image],
            From = ColorStart,
            To = ColorFinish,
        };
}
