using System.Diagnostics;
using System.Globalization;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Telemetry;

/// <summary>Source of server-side feature switches.</summary>
public interface IRemoteConfig
{
    /// <summary>"success", "failure" or "pending".</summary>
    string LastFetchStatus { get; }

    /// <summary>Returns true if new values were activated.</summary>
    Task<bool> FetchAndActivate();

    /// <summary>Returns null for a key that the server has not set.</summary>
    string? GetValue(string key);
}

/// <summary>Reads remote switches, falling back to the caller's default from the start configuration.</summary>
/// <param name="config">Null when there is no remote source, as on the desktop.</param>
public sealed class RemoteConfigService(IRemoteConfig? config = null)
{
    public const string SceneLoadAnalyticsEnabledKey = "scene_load_analytics_enabled";
    public const string SceneLoadSlowMsKey = "scene_load_slow_ms";
    public const string LoadCompleteSlowMsKey = "load_complete_slow_ms";
    public const string FrameStatsLevelKey = "frame_stats_level";

    const string ConfigStateKey = "config_rc";
    const double FetchWatchTimeout = 10;

    /// <summary>Starts the fetch in the background, if there is a source.</summary>
    public void Init()
    {
        if (config is not null)
            Fetch(config).Forget();
    }

    public bool GetBool(string key, bool fallback) => GetBool(key, fallback, out _);

    public bool GetBool(string key, bool fallback, out bool fromRemote)
    {
        fromRemote = bool.TryParse(GetValue(key), out var value);
        return fromRemote ? value : fallback;
    }

    public int GetInt(string key, int fallback, out bool fromRemote)
    {
        fromRemote = int.TryParse(GetValue(key), CultureInfo.InvariantCulture, out var value);
        return fromRemote ? value : fallback;
    }

    public float GetFloat(string key, float fallback) =>
        float.TryParse(GetValue(key), CultureInfo.InvariantCulture, out var value) ? value : fallback;

    string? GetValue(string key)
    {
        try
        {
            return config?.GetValue(key);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return null;
        }
    }

    static async Task Fetch(IRemoteConfig config)
    {
        AnalyticsService.SetLogKey(ConfigStateKey, "init");
        var started = Stopwatch.GetTimestamp();
        string result,
            status;
        try
        {
            var fetch = config.FetchAndActivate();
            var inTime = await Task.WhenAny(fetch, Frame.Seconds(FetchWatchTimeout)) == fetch;
            result =
                !inTime ? "timeout"
                : await fetch ? "activated"
                : config.LastFetchStatus == "failure" ? "failed"
                : "fetched_no_change";
            status = config.LastFetchStatus;
        }
        catch (Exception)
        {
            (result, status) = ("failed", "exception");
        }
        AnalyticsService.SetLogKey(ConfigStateKey, result);
        AnalyticsService.TrackInitRemoteConfig(
            result,
            (long)Stopwatch.GetElapsedTime(started).TotalMilliseconds,
            status
        );
    }
}
