using Emberhold.Client.Common.States;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>A dialog button with its caption and optional key tip.</summary>
public class ButtonContainer : Component
{
    public required SceneObject Root { get; set; }

    public required Button Button { get; set; }

    public CustomText? ButtonLabel { get; set; }

    public TermText? ButtonLocalize { get; set; }

    public SceneObject? KeyboardTip { get; set; }

    public CustomText? KeyboardTipText { get; set; }

    /// <summary>State 0 is the enabled appearance, 1 the disabled one, and 2 that of an enabled button in the background.</summary>
    public StateElementBase? States { get; set; }

    public bool Interactable => Button.Exists() && Button.Interactable;

    public void ChangeInteractable(bool interactable)
    {
        Button.Interactable = interactable;
        States?.State = interactable ? 0 : 1;
    }

    /// <summary>
    /// Shows an enabled button in slate, because another button has the main action of the screen, or it would only give a refusal.
    /// </summary>
    public void SetBackground(bool isBackground)
    {
        if (Interactable)
            States?.State = isBackground ? 2 : 0;
    }

    public void SetLocalizeTerm(string term) => ButtonLocalize?.Term = term;
}
