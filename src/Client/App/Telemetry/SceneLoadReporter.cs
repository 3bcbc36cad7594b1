using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;

namespace Emberhold.Client.App.Telemetry;

/// <summary>Reports scene load times: once per player and version, plus once per run when slow.</summary>
public sealed class SceneLoadReporter(AnalyticsManager analytics, PreferenceStore preferences)
{
    const char Separator = ';';

    readonly HashSet<string> slow = [];
    string? currentUid;
    HashSet<string> reported = [];

    /// <summary>Reports one load if it is due.</summary>
    /// <param name="uid">Empty while there is no player.</param>
    /// <param name="locationId">Null if the scene is not a location.</param>
    /// <param name="engineAliveMs">Time since process start.</param>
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
        if (currentUid != uid)
        {
            currentUid = uid;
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
