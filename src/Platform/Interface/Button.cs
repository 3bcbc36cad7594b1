using Emberhold.Platform.Hosting;

namespace Emberhold.Platform.Interface;

public sealed class Button : Control, IPointerClick
{
    public event Action? Clicked;

    /// <summary>As if the player had clicked, also while he could not.</summary>
    public void Click() => Clicked?.Invoke();

    public void PointerClick(PointerEvent e)
    {
        if (IsUsable && e.Button == PointerButton.Primary)
            Click();
    }
}
