/*
 * Decides whether frame statistics run and records why they stopped. Resolve fixes the level once;
 * after that the level can only fall to 0, through ReportContextDisabled or SelfDisable. Both
 * update the crash report keys before sending a status event, so each shows the new level. Retired
 * segments and failed sends are reported without changing the level.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Feature gate for frame statistics, resolved once per run. Reports each status change.</summary>
public sealed class FrameStatsFeatureGate
{
    /// <summary>Crash report key for the reason why a part of the measurement was switched off.</summary>
    public const string DisabledReasonKey = "frame_stats.disabled_reason";

    /// <summary>
    /// Higher requested levels are cut to this, with the limit reason "client_max".
    /// </summary>
    const int ClientSupportedMax = 1;
    const int SchemaVersion = 1;

    bool isResolved;
    int resolvedLevel;
    string source = "fallback";
    string limitReason = "none";

    public int EffectiveLevel { get; private set; }

    public bool SelfDisabled { get; private set; }

    public bool IsEnabled => EffectiveLevel > 0;

    /// <summary>Remote config, if available, overrides the start configuration.</summary>
    public void Resolve(ConnectionInfo settings)
    {
        // The start configuration's level doubles as the default for the remote lookup, which
        // reports whether a remote value was used.
        var (level, fromRemote) = (settings.FrameStatsDefaultLevel, false);
        if (CloudServicesAdapter.Instance.RemoteConfigService is { } remote)
            level = remote.GetInt(RemoteConfigService.FrameStatsLevelKey, level, out fromRemote);
        Resolve(level, fromRemote);
    }

    public void Resolve(int level, bool fromRemote)
    {
        // The first call wins; later values are ignored.
        if (isResolved)
            return;
        isResolved = true;
        resolvedLevel = level;
        source = fromRemote ? "remote" : "fallback";
        limitReason = level > ClientSupportedMax ? "client_max" : "none";
        // A SelfDisable that came before the resolution still holds. Otherwise level 3 becomes 1
        // and a negative level becomes 0, while resolvedLevel keeps the requested value.
        EffectiveLevel = SelfDisabled ? 0 : Math.Clamp(level, 0, ClientSupportedMax);
        SetLogKeys();
        if (IsEnabled)
            Report("enrolled");
    }

    /// <summary>Disables the feature for this run after a measurement error.</summary>
    public void ReportContextDisabled(string reason)
    {
        // At level 0 there is nothing to switch off, so no event is sent.
        if (!IsEnabled)
            return;
        EffectiveLevel = 0;
        SetLogKeys();
        Report("context_disabled", reason);
    }

    /// <summary>Disables the feature for this run after a counter failure.</summary>
    public void SelfDisable(string reason)
    {
        // Tests its own flag rather than the level, so the first failure is reported even if the
        // level is already 0.
        if (SelfDisabled)
            return;
        (EffectiveLevel, SelfDisabled) = (0, true);
        SetLogKeys();
        Report("self_disabled", reason);
    }

    public void ReportSegmentsRetired(string reason) => Report("segments_retired", reason);

    public void ReportSendFailed(string reason) => Report("send_failed", reason);

    void SetLogKeys()
    {
        AnalyticsService.SetLogKey("frame_stats.source", source);
        AnalyticsService.SetLogKey("frame_stats.limit_reason", limitReason);
        AnalyticsService.SetLogKey("frame_stats.resolved_level", $"{resolvedLevel}");
        AnalyticsService.SetLogKey("frame_stats.effective_level", $"{EffectiveLevel}");
        AnalyticsService.SetLogKey("frame_stats.self_disabled", SelfDisabled ? "1" : "0");
    }

    /// <summary>
    /// Catches its own exceptions because it is called from error handlers, where another exception
    /// would escape to the game.
    /// </summary>
    void Report(string status, string reason = "")
    {
        try
        {
            AnalyticsService.TrackPerf(
                ("action", "frame_stats_status"),
                ("schema_version", SchemaVersion),
                ("status", status),
                ("level", EffectiveLevel),
                ("resolved_level", resolvedLevel),
                ("source", source),
                ("limit_reason", limitReason),
                ("reason", reason)
            );
        }
        catch (Exception exception)
        {
            AnalyticsService.SetLogKey("frame_stats.status_send_failed", exception.GetType().Name);
        }
    }
}
