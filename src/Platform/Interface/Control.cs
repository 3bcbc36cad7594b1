using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Multiplies the colours of a control, and of all that lies on it, while the player does something with it.</summary>
public sealed record ControlLook(Color Normal, Color Hovered, Color Pressed, Color Disabled)
{
    public static readonly ControlLook Standard = new(
        Color.White,
        new Color(1.12f, 1.12f, 1.12f),
        new Color(0.84f, 0.84f, 0.84f),
        new Color(0.7f, 0.7f, 0.7f, 0.45f)
    );

    /// <summary>Shows nothing of what the player does.</summary>
    public static readonly ControlLook Still = new(Color.White, Color.White, Color.White, Color.White);
}

/// <summary>
/// What the player can use with the pointer, and shows it. A <see cref="Group"/> above can switch it off as well as its
/// own <see cref="Interactable"/>; code can use it either way.
/// </summary>
public abstract class Control : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    const double FadeTime = 0.08;

    ControlLook look = ControlLook.Standard;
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

    public ControlLook Look
    {
        get => look;
        set => Set(ref look, value);
    }

    /// <summary>Whether the player can use it now.</summary>
    public bool IsUsable => interactable && IsOn && Group.Allows(Object);

    /// <summary>Its colour at this moment; it fades from one state to the next.</summary>
    internal Color GetTint(bool groupsAllow, out bool isFading)
    {
        var wanted =
            !groupsAllow || !interactable ? look.Disabled
            : press is not null && isHovered && (!press.IsDragging || press.Dragged == Object) ? look.Pressed
            : isHovered ? look.Hovered
            : look.Normal;
        var now = World.Time.Now;
        if (wanted != fadeTo)
            (fadeFrom, fadeTo, fadeStart) = (Faded(now), wanted, isShown ? now : double.NegativeInfinity);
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
