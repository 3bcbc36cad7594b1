using Emberhold.Platform.Hosting;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Resolution and refresh rate. The rate is a fraction: 59.94 Hz is 60000 / 1001.</summary>
public readonly record struct DisplayMode(int Width, int Height, int RefreshNumerator, int RefreshDenominator)
{
    const long MinPlausibleHz = 20;
    const long MaxPlausibleHz = 1000;

    public bool IsKnown => RefreshNumerator > 0;

    /// <summary>Returns the default (unknown) mode if the system reports no rate or an implausible one.</summary>
    public static DisplayMode Of(Screen screen)
    {
        var (numerator, denominator) = screen.RefreshRate;
        return
            screen.IsVisible
            && denominator > 0
            && numerator >= denominator * MinPlausibleHz
            && numerator <= denominator * MaxPlausibleHz
            ? new DisplayMode((int)screen.Size.X, (int)screen.Size.Y, numerator, denominator)
            : default;
    }
}
