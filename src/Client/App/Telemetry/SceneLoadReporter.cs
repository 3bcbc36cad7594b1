using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Telemetry;

/// <summary>
/// Tells how long the way into a scene takes: once for each player and version of the game, and once more in a run when it
/// took too long.
/// </summary>
public sealed class SceneLoadReporter(AnalyticsManager analytics, PreferenceStore preferences)
{
    const char Separator = ';';

    readonly HashSet<string> slow = [];
    string? knownPlayer;
    HashSet<string> reported = [];

    /// <param name="uid">Whose game it is; empty while there is no player.</param>
    /// <param name="locationId">The place, where the scene is one.</param>
    /// <param name="engineAliveMs">Since the program began.</param>
    public void TrackSceneLoad(
        string uid,
        int version,
        string sceneId,
        string? locationId,
        long durationMs,
        long engineAliveMs,
        ConnectionInfo settings
    )
    {
        var remote = CloudServicesAdapter.Instance.RemoteConfigService;
        var isEnabled = settings.SceneLoadAnalyticsEnabled;
        if (!(remote?.GetBool(RemoteConfigService.SceneLoadAnalyticsEnabledKey, isEnabled) ?? isEnabled))
            return;
        var preference = $"scene_load_reported_{uid}_{version}";
        if (knownPlayer != uid)
        {
            knownPlayer = uid;
            slow.Clear();
            reported = [.. preferences.GetText(preference).Split(Separator, StringSplitOptions.RemoveEmptyEntries)];
        }
        var key = locationId ?? sceneId;
        var slowMs =
            remote?.GetFloat(RemoteConfigService.SceneLoadSlowMsKey, settings.SceneLoadSlowMs)
            ?? settings.SceneLoadSlowMs;
        var isFirst = reported.Add(key);
        var isFirstSlow = durationMs > slowMs && slow.Add(key);
        if (isFirst)
        {
            preferences.SetText(preference, string.Join(Separator, reported));
            preferences.Save();
        }
        if (isFirst || isFirstSlow)
            analytics.TrackSceneLoad(sceneId, locationId, durationMs, engineAliveMs);
    }
}
