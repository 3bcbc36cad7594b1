using Emberhold.Game.Core;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Decides once a run whether the cost of frames is told, and tells of each change of that.</summary>
public sealed class FrameStatsFeatureGate
{
    const int ClientSupportedMax = 1;
    const int SchemaVersion = 1;

    int resolvedLevel;
    string source = "fallback";
    string limitReason = "none";

    public int EffectiveLevel { get; private set; }

    public bool IsEnabled => EffectiveLevel > 0;

    /// <summary>A server has the last word, if there is one.</summary>
    public void Resolve(ConnectionInfo settings)
    {
        var (level, fromRemote) = (settings.FrameStatsDefaultLevel, false);
        if (CloudServicesAdapter.Instance.RemoteConfigService is { } remote)
            level = remote.GetInt(RemoteConfigService.FrameStatsLevelKey, level, out fromRemote);
        Resolve(level, fromRemote);
    }

    public void Resolve(int level, bool fromRemote)
    {
        resolvedLevel = level;
        source = fromRemote ? "remote" : "fallback";
        limitReason = level > ClientSupportedMax ? "client_max" : "none";
        EffectiveLevel = Math.Clamp(level, 0, ClientSupportedMax);
        Stamp();
        if (IsEnabled)
            Report("enrolled");
    }

    /// <summary>Measuring has failed and ends for this run.</summary>
    public void ReportContextDisabled(string reason)
    {
        if (!IsEnabled)
            return;
        EffectiveLevel = 0;
        Stamp();
        Report("context_disabled", reason);
    }

    void Stamp()
    {
        AnalyticsService.SetLogKey("frame_stats.source", source);
        AnalyticsService.SetLogKey("frame_stats.limit_reason", limitReason);
        AnalyticsService.SetLogKey("frame_stats.resolved_level", $"{resolvedLevel}");
        AnalyticsService.SetLogKey("frame_stats.effective_level", $"{EffectiveLevel}");
    }

    void Report(string status, string reason = "") =>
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
