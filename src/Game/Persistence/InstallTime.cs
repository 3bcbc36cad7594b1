using Emberhold.Platform.Preferences;

namespace Emberhold.Game.Persistence;

/// <summary>Since when the game has been on this device.</summary>
static class InstallTime
{
    const string PrefsKey = "install_ts_unix";

    /// <summary>Whole hours since the first start, which notes its time; -1 there, and when the device's clock went back.</summary>
    public static int GetAgeHours(PreferenceStore options, DateTimeOffset now)
    {
        var seconds = (int)now.ToUnixTimeSeconds();
        var installed = options.GetInt(PrefsKey);
        if (installed > 0)
            return seconds < installed ? -1 : (seconds - installed) / 3600;
        options.SetInt(PrefsKey, seconds);
        options.Save();
        return -1;
    }
}
