/*
 * Turns pointer and selection callbacks into plain events. Pointer events pass only for the
 * primary button while Interactable is true; Select and Deselect are raised regardless of it.
 */
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Unused;

public interface ISelectable
{
    bool Interactable { get; set; }

    event Action? Click;
}

/// <summary>
/// A button whose visual state is set by its owner; <see cref="Interactable"/> only gates its events.
/// </summary>
public sealed class ButtonControl
    : GraphicStateControl,
        ISelectable,
        IPointerClick,
        IPointerDown,
        IPointerUp,
        ISelect,
        IDeselect
{
    public event Action? Click;
    public event Action? Down;
    public event Action? Up;
    public event Action? Select;
    public event Action? Deselect;

    public bool Interactable { get; set; } = true;

    void IPointerClick.PointerClick(PointerEvent e)
    {
        if (Accepts(e))
            Click?.Invoke();
    }

    void IPointerDown.PointerDown(PointerEvent e)
    {
        if (!Accepts(e))
            return;
        // Selection comes before Down, so Down handlers run after the select request. A rejected
        // press does not select the button either.
        World.Interface.Select(Object);
        Down?.Invoke();
    }

    void IPointerUp.PointerUp(PointerEvent e)
    {
        if (Accepts(e))
            Up?.Invoke();
    }

    /// <summary>
    /// Checked afresh for each event: if Interactable is cleared between press and release, Down
    /// has been raised but Up is not.
    /// </summary>
    bool Accepts(PointerEvent e) => Interactable && e.Button == PointerButton.Primary;

    void ISelect.Select() => Select?.Invoke();

    void IDeselect.Deselect() => Deselect?.Invoke();
}
