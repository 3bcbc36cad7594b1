using Emberhold.Framework.Data;

namespace Emberhold.Game.Net.Start;

/// <summary>This build's entry in the start configuration: server addresses and feature flags.</summary>
public sealed class ConnectionInfo
{
    const int ShortestTimeOut = 1000;

    public ConnectionInfo(DataNode version, string platform, ConnectionParams connectionParams)
    {
        // These three have no platform overrides.
        UdpChecksumEnabled = version.GetBool("udp_checksum_enabled");
        TimeOut = Math.Max(version.GetInt("timeout_server", connectionParams.HttpDefaultTimeout), ShortestTimeOut);
        LagTs = version.GetFloat("lag_ts", 180);

        var node = Patch(version, version.TryGetNode("platform_specific").TryGetNode(platform));
        ReferenceUrls = node.GetStringList("reference_urls");
        SocketUrl = node.GetStringList("host_urls") is { Count: > 0 } urls
            ? urls[Random.Shared.Next(urls.Count)]
            : null;
        WaitSaveTime = node.GetFloat("wait_save_time", 2.7f);
        SceneLoadAnalyticsEnabled = node.GetBool("scene_load_analytics_enabled", true);
        SceneLoadSlowMs = node.GetFloat("scene_load_slow_ms", 10_000);
        LoadCompleteSlowMs = node.GetFloat("load_complete_slow_ms", 30_000);
        AdsLanguages = node.GetStringList("ads_lang");
        EnableStatistics = node.GetBool("statistics");
        ShowPatchNote = node.GetBool("show_patch_note", true);
        PatchNoteUrls = node.GetStringList("patch_note_urls");
        EnableNewsDialog = node.GetBool("enable_news_dialog");
        SendStatsEvents = node.GetBool("send_stats_events");
        SendAdditionalStatsEvents = SendStatsEvents && node.GetBool("send_additional_stats_events");
        BetaData = node.GetString("beta_data");
        FtueDialog = node.GetInt("ftue_dialog", 1);
        GcBootSkipAboveMb = node.GetFloat("gc_boot_skip_above_mb", 400);
        GcBootAction = node.GetInt("gc_boot_action", 3);
        GcSceneSkipAboveMb = node.GetFloat("gc_scene_skip_above_mb");
        GcSceneAction = node.GetInt("gc_scene_action", 4);
        FrameStatsDefaultLevel = node.GetInt("frame_stats_default_level");
        PerfDistEnabled = node.GetBool("perf_dist_enabled", true);
    }

    /// <summary>True for <see cref="CreateMock"/>. The boot then applies none of the switches.</summary>
    public bool IsMock { get; private init; }

    public bool UdpChecksumEnabled { get; }

    /// <summary>Request timeout in milliseconds.</summary>
    public int TimeOut { get; }

    /// <summary>Seconds that the game clock keeps running without a time update from the server.</summary>
    public float LagTs { get; }

    /// <summary>Download URLs of the static data.</summary>
    public IReadOnlyList<string> ReferenceUrls { get; }

    /// <summary>Gateway URL for this run; null if none is configured.</summary>
    public string? SocketUrl { get; }

    /// <summary>Seconds between a change and its save.</summary>
    public float WaitSaveTime { get; }

    public bool SceneLoadAnalyticsEnabled { get; }

    /// <summary>Scene loads that take at least this long are reported as slow.</summary>
    public float SceneLoadSlowMs { get; }

    public float LoadCompleteSlowMs { get; }

    /// <summary>Languages in which video ads are offered; empty means all.</summary>
    public IReadOnlyList<string> AdsLanguages { get; }

    /// <summary>Enables periodic connection quality reports.</summary>
    public bool EnableStatistics { get; }

    public bool ShowPatchNote { get; }

    public IReadOnlyList<string> PatchNoteUrls { get; }

    /// <summary>Shows news instead of the patch note.</summary>
    public bool EnableNewsDialog { get; }

    public bool SendStatsEvents { get; }

    public bool SendAdditionalStatsEvents { get; }

    /// <summary>Salt of the beta activation links; empty if there is no beta.</summary>
    public string BetaData { get; }

    public int FtueDialog { get; }

    // Garbage collection at boot and between scenes: the heap size above which it is skipped, and the mode.
    public float GcBootSkipAboveMb { get; }

    public int GcBootAction { get; }

    public float GcSceneSkipAboveMb { get; }

    public int GcSceneAction { get; }

    public int FrameStatsDefaultLevel { get; }

    public bool PerfDistEnabled { get; }

    /// <summary>Creates the defaults for a run without a server, whose clock never waits for a time update.</summary>
    public static ConnectionInfo CreateMock() =>
        new(new DataNode { ["lag_ts"] = 600_000, ["enable_news_dialog"] = true }, "", new()) { IsMock = true };

    static DataNode Patch(DataNode node, DataNode patch)
    {
        var patched = new DataNode();
        foreach (var (key, value) in node)
            patched[key] = value;
        foreach (var (key, value) in patch)
            patched[key] = value;
        return patched;
    }
}
