/*
 * Flips a bool on a primary click while the control is usable and keeps the mark's active state
 * equal to it; clicks and code both go through Value, so both raise Changed.
 */
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>A check box.</summary>
public sealed class Toggle : Control, IPointerClick
{
    bool value;

    /// <summary>Raised when the value changes, by input or by code.</summary>
    public event Action<bool>? Changed;

    /// <summary>Shown while checked.</summary>
    public SceneObject? Mark
    {
        get;
        set
        {
            field = value;
            ShowMark();
        }
    }

    public bool Value
    {
        get => value;
        set
        {
            if (this.value == value)
                return;
            this.value = value;
            ShowMark();
            // Runs last, so handlers already see the new value and the updated mark.
            Changed?.Invoke(value);
        }
    }

    public void PointerClick(PointerEvent e)
    {
        if (IsUsable && e.Button == PointerButton.Primary)
            Value = !value;
    }

    void ShowMark() => Mark?.Active = value;
}
