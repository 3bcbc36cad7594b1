using Emberhold.Client.App;
using Emberhold.Client.Common.Controls;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>Shows the key of an input binding while the game is in keyboard mode.</summary>
public sealed class KeyTip(string binding, SceneObject root, CustomText label) : Component
{
    InputController? input;

    /// <summary>Hides the tip while the key does something else.</summary>
    public bool IsSuppressed
    {
        get;
        set
        {
            field = value;
            Show(input?.KeyboardEnabled == true);
        }
    }

    /// <summary>Returns what is printed on a key in the current language and keyboard layout.</summary>
    public static string NameOf(string key) =>
        World.Current.Texts.TryTranslate($"ui_key_{key.ToLowerInvariant()}")
        ?? (Enum.TryParse<Key>(key, out var known) ? World.Current.Input.NameOf(known) : key);

    protected override void OnEnabled()
    {
        input = GameManager.Instance?.InputController;
        input?.EnabledKeyboardDevicesChanged += Show;
        Show(input?.KeyboardEnabled == true);
    }

    protected override void OnDisabled() => input?.EnabledKeyboardDevicesChanged -= Show;

    void Show(bool isKeyboardMode)
    {
        label.Text = isKeyboardMode ? NameOf(input!.InputSource.GetBindingInfo(binding).Description) : "";
        root.Active = label.Text != "" && !IsSuppressed;
    }
}
