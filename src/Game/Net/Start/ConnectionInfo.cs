using Emberhold.Framework.Data;

namespace Emberhold.Game.Net.Start;

/// <summary>What the start configuration says about this build: where the servers are, and switches for the whole run.</summary>
public sealed class ConnectionInfo
{
    const int ShortestTimeOut = 1000;

    public ConnectionInfo(DataNode version, string platform, ConnectionParams connectionParams)
    {
        // These three are the same on every platform.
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

    public bool UdpChecksumEnabled { get; }

    /// <summary>How long the server may take to answer, in milliseconds.</summary>
    public int TimeOut { get; }

    /// <summary>How many seconds the game clock runs on without a word from the server.</summary>
    public float LagTs { get; }

    /// <summary>Where the static data lies.</summary>
    public IReadOnlyList<string> ReferenceUrls { get; }

    /// <summary>The gateway of this run; none when the configuration names none.</summary>
    public string? SocketUrl { get; }

    /// <summary>Seconds from a change to its save.</summary>
    public float WaitSaveTime { get; }

    public bool SceneLoadAnalyticsEnabled { get; }

    /// <summary>Milliseconds from which on loading a scene is reported as slow; the same for the whole start below.</summary>
    public float SceneLoadSlowMs { get; }

    public float LoadCompleteSlowMs { get; }

    /// <summary>Only who plays in one of them is offered videos; if there are none, everybody is.</summary>
    public IReadOnlyList<string> AdsLanguages { get; }

    /// <summary>Report now and then how good the connection is.</summary>
    public bool EnableStatistics { get; }

    public bool ShowPatchNote { get; }

    public IReadOnlyList<string> PatchNoteUrls { get; }

    /// <summary>News are shown in place of the patch note.</summary>
    public bool EnableNewsDialog { get; }

    public bool SendStatsEvents { get; }

    public bool SendAdditionalStatsEvents { get; }

    /// <summary>The salt that links for testers are made with; empty when there is no test.</summary>
    public string BetaData { get; }

    public int FtueDialog { get; }

    // Cleaning memory at the start and between scenes: above how much not to, and how.
    public float GcBootSkipAboveMb { get; }

    public int GcBootAction { get; }

    public float GcSceneSkipAboveMb { get; }

    public int GcSceneAction { get; }

    public int FrameStatsDefaultLevel { get; }

    public bool PerfDistEnabled { get; }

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
