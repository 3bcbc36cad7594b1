using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Tint per interaction state, multiplied into a control and its children.</summary>
public sealed record ControlTints(Color Normal, Color Hovered, Color Pressed, Color Disabled)
{
    public static readonly ControlTints Standard = new(
        Color.White,
        new Color(1.12f, 1.12f, 1.12f),
        new Color(0.84f, 0.84f, 0.84f),
        new Color(0.68f, 0.68f, 0.68f, 0.62f)
    );

    /// <summary>No visual feedback.</summary>
    public static readonly ControlTints None = new(Color.White, Color.White, Color.White, Color.White);
}

/// <summary>
/// Base class of interactive widgets, with hover and press feedback. Disabled for the player by
/// <see cref="Interactable"/> or by an ancestor <see cref="Group"/>; code can still operate it.
/// </summary>
public abstract class Control : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    const double FadeTime = 0.08;

    ControlTints tints = ControlTints.Standard;
    Color fadeFrom;
    Color fadeTo;
    double fadeStart;
    bool isShown;
    bool interactable = true;
    bool isHovered;
    PointerEvent? press;

    public bool Interactable
    {
        get => interactable;
        set => Set(ref interactable, value);
    }

    public ControlTints Tints
    {
        get => tints;
        set => Set(ref tints, value);
    }

    /// <summary>True if the control currently accepts input.</summary>
    public bool IsUsable => interactable && IsOn && Group.Allows(Object);

    /// <summary>Returns the current tint, cross-fading between states.</summary>
    internal Color GetTint(bool groupsAllow, out bool isFading)
    {
        var target =
            !groupsAllow || !interactable ? tints.Disabled
            : press is not null && isHovered && (!press.IsDragging || press.Dragged == Object) ? tints.Pressed
            : isHovered ? tints.Hovered
            : tints.Normal;
        var now = World.Time.Now;
        if (target != fadeTo)
            (fadeFrom, fadeTo, fadeStart) = (Faded(now), target, isShown ? now : double.NegativeInfinity);
        isShown = true;
        isFading = now - fadeStart < FadeTime;
        return Faded(now);
    }

    Color Faded(double now) => Color.Lerp(fadeFrom, fadeTo, (float)((now - fadeStart) / FadeTime));

    public virtual void PointerEnter(PointerEvent e) => Set(ref isHovered, true);

    public virtual void PointerExit(PointerEvent e) => Set(ref isHovered, false);

    public virtual void PointerDown(PointerEvent e) =>
        Set(ref press, IsUsable && e.Button == PointerButton.Primary ? e : null);

    public virtual void PointerUp(PointerEvent e) => Set(ref press, null);

    protected override void OnDisabled()
    {
        isHovered = isShown = false;
        press = null;
        Canvas.Above(Object)?.MarkChanged();
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsOn)
            Canvas.Above(Object)?.MarkChanged();
    }
}
