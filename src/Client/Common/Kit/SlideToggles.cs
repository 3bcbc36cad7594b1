using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>A switch whose knob is dragged or clicked along a track and snaps to the nearest stop.</summary>
public abstract class SlideToggle<TState> : ControllerBase, IPointerClick, IPotentialDrag, IDrag, IEndDrag
    where TState : struct
{
    float grabbedAt;

    /// <summary>Invoked when the player selects a different state.</summary>
    public Action<TState>? ChangeState { get; set; }

    public TState CurrentState { get; private set; }

    /// <summary>The knob, anchored to the centre of the track.</summary>
    public RectTransform ToggleTransform { get; set; } = null!;

    /// <summary>Anchored positions of the knob, from left to right.</summary>
    public IReadOnlyList<Vector2> Stops { get; set; } = [];

    public void Init(TState state)
    {
        SetCurrentState(state);
        CallInited();
    }

    /// <summary>Sets the state without invoking the callback.</summary>
    public void SetCurrentState(TState state)
    {
        CurrentState = state;
        SetToggleState(state);
    }

    /// <summary>Updates the visuals only.</summary>
    public void SetToggleState(TState state)
    {
        ToggleTransform.AnchoredPosition = Stops[StopOf(state)];
        ShowLook(state);
    }

    protected override void OnDispose() => ChangeState = null;

    public void PointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Primary)
            Settle(StateAfterClick(e));
    }

    public void PotentialDrag(PointerEvent e)
    {
        e.UsesDragThreshold = false;
        grabbedAt = PointerX(e) - ToggleTransform.AnchoredPosition.X;
    }

    public void Drag(PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;
        MoveKnob(PointerX(e) - grabbedAt);
        ShowLook(Snap(ToggleTransform.AnchoredPosition.X));
    }

    public void EndDrag(PointerEvent e) => Settle(Snap(ToggleTransform.AnchoredPosition.X));

    protected abstract int StopOf(TState state);

    /// <summary>Returns the state for a knob position.</summary>
    protected abstract TState Snap(float x);

    protected virtual void ShowLook(TState state) { }

    protected virtual TState StateAfterClick(PointerEvent e)
    {
        MoveKnob(PointerX(e));
        return Snap(ToggleTransform.AnchoredPosition.X);
    }

    void Settle(TState state)
    {
        SetToggleState(state);
        if (EqualityComparer<TState>.Default.Equals(CurrentState, state))
            return;
        CurrentState = state;
        ChangeState?.Invoke(state);
    }

    protected float Midpoint(int stop) => (Stops[stop].X + Stops[stop + 1].X) / 2;

    void MoveKnob(float x) =>
        ToggleTransform.AnchoredPosition = ToggleTransform.AnchoredPosition with
        {
            X = Math.Clamp(x, Stops[0].X, Stops[^1].X),
        };

    float PointerX(PointerEvent e) => World.Interface.PointOn(ToggleTransform.Object.Parent!.Rect, e.Position).X;
}

/// <summary>Appearance of a switch at one stop.</summary>
public sealed record ToggleLook(string Term, Color Label, Color Background, Sprite? Sprite);

/// <summary>Selects one of the four graphics quality levels.</summary>
public sealed class GraphicStateToggleController : SlideToggle<GraphicsQuality>
{
    public CustomText ToggleLabel { get; set; } = null!;

    public TermText ToggleLabelLocalize { get; set; } = null!;

    public Image ToggleBackground { get; set; } = null!;

    /// <summary>One per quality level, lowest first.</summary>
    public IReadOnlyList<ToggleLook> Looks { get; set; } = [];

    protected override int StopOf(GraphicsQuality state) => state - GraphicsQuality.UltraLow;

    protected override GraphicsQuality Snap(float x) =>
        x <= Midpoint(0) ? GraphicsQuality.UltraLow
        : x <= Midpoint(1) ? GraphicsQuality.Low
        : x >= Midpoint(2) ? GraphicsQuality.Ultra
        : GraphicsQuality.High;

    protected override void ShowLook(GraphicsQuality state)
    {
        var look = Looks[StopOf(state)];
        ToggleLabelLocalize.Term = look.Term;
        ToggleLabel.Color = look.Label;
        ToggleBackground.Color = look.Background;
        ToggleBackground.Sprite = look.Sprite;
    }
}

/// <summary>A two-way switch: left is 0, right is 1.</summary>
public sealed class DoubleStateToggleController : SlideToggle<int>
{
    protected override int StopOf(int state) => state;

    protected override int Snap(float x) => x > Midpoint(0) ? 1 : 0;
}

/// <summary>An on/off switch; a click anywhere toggles it.</summary>
public sealed class ToggleController : SlideToggle<bool>
{
    public TermText ToggleLabelLocalize { get; set; } = null!;

    /// <summary>Active while the switch is on.</summary>
    public SceneObject? Mark { get; set; }

    protected override int StopOf(bool state) => state ? 1 : 0;

    protected override bool StateAfterClick(PointerEvent e) => !CurrentState;

    protected override bool Snap(float x) => x > 0;

    protected override void ShowLook(bool state)
    {
        ToggleLabelLocalize.Term = state ? "ui_settings_dialog_toggle_on" : "ui_settings_dialog_toggle_off";
        Mark?.Active = state;
    }
}
