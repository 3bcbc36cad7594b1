using Emberhold.Platform.Hosting;

namespace Emberhold.Platform.Interface;

public sealed class Button : Control, IPointerClick
{
    public event Action? Clicked;

    /// <summary>Raises the click even if the button is not interactable.</summary>
    public void Click() => Clicked?.Invoke();

    public void PointerClick(PointerEvent e)
    {
        if (IsUsable && e.Button == PointerButton.Primary)
            Click();
    }
}
