using System.Numerics;
using Emberhold.Client.Ui.States;
using Emberhold.Client.Ui.Tweens;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

// Widgets that a new player should use pulse until he does. They are gone after that, or at once where his state says that
// he has used them already.

public abstract class TutorialPulsation : Component, IStart
{
    /// <summary>Above 0 when the player knows it.</summary>
    public StateElementBase StateElement { get; set; } = null!;

    public float PulsationTime { get; set; } = 0.7f;

    public void Start()
    {
        if (StateElement.State > 0)
            Destroy();
        else
            Begin();
    }

    protected abstract void Begin();
}

/// <summary>A button grows and shrinks as long as it can be pressed.</summary>
public sealed class TutorialButtonPulsationController : TutorialPulsation, IUpdate
{
    Button? listened;

    public Button Button { get; set; } = null!;

    /// <summary>What grows with it.</summary>
    public Transform Target { get; set; } = null!;

    public float Scale { get; set; } = 1.2f;

    public void Update()
    {
        if (!Button.Interactable)
            return;
        var time = (float)(World.Time.Now % (2 * PulsationTime));
        var way = Math.Min(1, Math.Min(time, 2 * PulsationTime - time));
        Target.LocalScale = new Vector3(1 + (Scale - 1) * way);
    }

    protected override void Begin()
    {
        listened = Button;
        Button.Clicked += End;
    }

    protected override void OnDestroyed() => listened?.Clicked -= End;

    void End()
    {
        Target.LocalScale = Vector3.One;
        Destroy();
    }
}

/// <summary>A pointer that is pressed away.</summary>
public abstract class TutorialPointer : TutorialPulsation, IPointerDown
{
    TweenAnimation? tween;

    public void PointerDown(PointerEvent e)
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

    protected override void OnDestroyed() => tween?.Destroy();

    protected abstract TweenAnimation MakeTween();
}

public sealed class TutorialPointerPulsationController : TutorialPointer
{
    public float Scale { get; set; } = 1.2f;

    protected override TweenAnimation MakeTween() => new ScaleAnimation { From = Vector3.One, To = new Vector3(Scale) };
}

public sealed class TutorialPointerColorPulsationController : TutorialPointer
{
    public Image Image { get; set; } = null!;

    public Color ColorStart { get; set; } = Color.White;

    public Color ColorFinish { get; set; } = Color.White;

    protected override TweenAnimation MakeTween() =>
        new ColorAnimation
        {
            ImageList = [Image],
            From = ColorStart,
            To = ColorFinish,
        };
}
