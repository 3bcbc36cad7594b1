/*
 * Fills a label with the description of one input binding and hides its root whenever that text is
 * empty, both on enabling and at each change of the keyboard devices.
 */
using Emberhold.Client.App;
using Emberhold.Client.Ui.Controls;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

/// <summary>Shows the key of an input binding while the game is in keyboard mode.</summary>
public sealed class KeyTip(string binding, SceneObject root, CustomText label) : Component
{
    InputController? input;

    protected override void OnEnabled()
    {
        input = GameManager.Instance?.InputController;
        input?.EnabledKeyboardDevicesChanged += Show;
        Show(input?.KeyboardEnabled == true);
    }

    protected override void OnDisabled() => input?.EnabledKeyboardDevicesChanged -= Show;

    void Show(bool isKeyboardMode)
    {
        // The input exists here, since OnEnabled passes true only with one.
        label.Text = isKeyboardMode ? input!.InputSource.GetBindingInfo(binding).Description : "";
        root.Active = label.Text != "";
    }
}
