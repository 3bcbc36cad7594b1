using Emberhold.Platform.Preferences;
using Emberhold.Platform.Window;

namespace Emberhold.Desktop;

/// <summary>Keeps the window's size and mode from one start to the next.</summary>
static class WindowPreferences
{
    const string Width = "window_width";
    const string Height = "window_height";
    const string Mode = "window_mode";

    /// <param name="size">Overrides what was saved.</param>
    public static WindowPlacement Read(PreferenceStore preferences, (int Width, int Height)? size) =>
        size is var (width, height)
            ? new(width, height)
            : new(
                preferences.GetInt(Width, Options.DefaultSize.Width),
                preferences.GetInt(Height, Options.DefaultSize.Height),
                (WindowMode)preferences.GetInt(Mode)
            );

    public static void Write(PreferenceStore preferences, WindowPlacement placement)
    {
        preferences.SetInt(Width, placement.Width);
        preferences.SetInt(Height, placement.Height);
        preferences.SetInt(Mode, (int)placement.Mode);
    }
}
