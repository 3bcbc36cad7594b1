using Emberhold.Platform.Preferences;

namespace Emberhold.Game.Persistence;

/// <summary>Tracks the time of the first launch.</summary>
static class InstallTime
{
    const string PrefsKey = "install_ts_unix";

    /// <summary>
    /// Returns whole hours since the first launch, or -1 on the first launch and if the clock was set back.
    /// </summary>
    public static int GetAgeHours(PreferenceStore preferences, DateTimeOffset now)
    {
        var seconds = (int)now.ToUnixTimeSeconds();
        var installed = preferences.GetInt(PrefsKey);
        if (installed > 0)
            return seconds < installed ? -1 : (seconds - installed) / 3600;
        preferences.SetInt(PrefsKey, seconds);
        preferences.Save();
        return -1;
    }
}
