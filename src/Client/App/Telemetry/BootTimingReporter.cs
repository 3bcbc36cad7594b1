/*
 * Collects boot timings from several callbacks and sends them as a single load event. The report
 * needs the loader's step durations and then either the first scene or the end of the watchdog
 * wait; the loader and the scene may finish in either order. OnGameLoaderComplete and OnSceneShown
 * store their part, and whichever completes the pair leads to Report, which lets only the first
 * call through. EmitLoadComplete then decides whether this run is worth sending.
 */
using Emberhold.Client.App.Boot;
using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Telemetry;

/// <summary>
/// Reports the time from launch to the first scene: always on a player's first run of a version, afterwards only when
/// slow.
/// </summary>
public sealed class BootTimingReporter(GameManager manager)
{
    /// <summary>After this long the report is sent without the first scene.</summary>
    static readonly TimeSpan SceneShownWatchdog = TimeSpan.FromSeconds(30);

    /// <summary>Event field name of each step's duration.</summary>
    static readonly (string Field, string StepId)[] Steps =
    [
        ("references_ms", "load_references"),
        ("player_ms", "load_player"),
        ("assets_ms", "assets_load"),
        ("engine_ms", "engine_init"),
        ("engine_services_ms", "engine_services_init"),
        ("use_unused_tx_ms", "use_unused_transactions"),
        ("licence_dlg_ms", "show_licence_dialog"),
        ("system_req_dlg_ms", "confirm_system_requirements"),
        ("patch_note_ms", "patch_note_loading"),
        ("load_manager_ms", "load_manager_init"),
        ("host_conn_ms", "host_connection"),
        ("load_config_ms", "load_config"),
        ("start_scene_init_ms", "start_scene_initialization"),
    ];

    readonly FrameTime time = manager.World.Time;
    readonly double startTime = manager.World.Time.RealNow;
    /// <summary>
    /// Serves both as the mark that the report was handled and as the signal that ends the watchdog
    /// delay.
    /// </summary>
    readonly CancellationTokenSource reported = new();

    // Null until the loader completes.
    Dictionary<string, long>? steps;
    long loaderMs;
    long? firstInteractiveMs;
    (string Id, long SwapMs)? scene;

    /// <summary>
    /// Counted from the creation of this object, not from the zero of the clock: created at 2.25 s
    /// and read at 12.5 s, it gives 10250.
    /// </summary>
    long ElapsedMs => (long)((time.RealNow - startTime) * 1000);

    /// <summary>Records when the early customization dialog opened, during loading.</summary>
    public void MarkFirstInteractive() => firstInteractiveMs ??= ElapsedMs;

    public void OnGameLoaderComplete(GameLoader loader)
    {
        if (steps is not null)
            return;
        // Copied, so later changes to the loader's own durations do not reach the report. A
        // non-null value also tells OnSceneShown that it may report.
        steps = new Dictionary<string, long>(loader.LastLoadStepDurations);
        loaderMs = loader.LastLoadTotalMs;
        WaitForScene().Forget();
    }

    /// <summary>Records the first scene.</summary>
    /// <param name="swapMs">Duration of the scene transition.</param>
    public void OnSceneShown(string sceneId, long swapMs)
    {
        // Only the first scene counts. If the loader is not done yet, the scene is just kept, and
        // WaitForScene reports it without delay later.
        scene ??= (sceneId, swapMs);
        if (steps is not null)
            Report();
    }

    async Task WaitForScene()
    {
        // When the scene arrives during the delay, OnSceneShown reports and cancels the token; the
        // delay then throws, and the call below is not reached.
        if (scene is null)
            await Task.Delay(SceneShownWatchdog, time.Provider, reported.Token);
        Report();
    }

    void Report()
    {
        if (reported.IsCancellationRequested)
            return;
        // Cancelled before sending, so a failed attempt is logged but not repeated by a later
        // call.
        reported.Cancel();
        try
        {
            EmitLoadComplete();
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientLog($"BootTimingReporter::TryEmitBootTiming failed: {exception.Message}");
        }
    }

    void EmitLoadComplete()
    {
        var total = ElapsedMs;
        var settings = manager.Context.ConnectionInfo;
        // The connection settings supply the threshold both as the remote default and when there
        // is no remote service.
        var slowMs =
            CloudServicesAdapter.Instance.RemoteConfigService?.GetFloat(
                RemoteConfigService.LoadCompleteSlowMsKey,
                settings.LoadCompleteSlowMs
            ) ?? settings.LoadCompleteSlowMs;
        var preference = $"load_complete_reported_{manager.PlayersManager.Uid}_{manager.Build.Version}";
        var preferences = manager.World.Preferences;
        // With a threshold of 8000, a run already reported for this player and version is dropped
        // at 8000 ms and sent at 8001 ms.
        if (preferences.GetInt(preference) > 0 && total <= slowMs)
            return;
        preferences.SetInt(preference, 1);
        var fields = new List<(string, object?)>
        {
            ("total_ms", total),
            ("gameloader_ms", loaderMs),
            ("scene_swap_ms", scene?.SwapMs ?? 0),
            ("target_scene", scene?.Id),
        };
        // Steps is set before either path can reach Report. A step the loader did not record is
        // sent as 0, and one missing from the table is not sent.
        fields.AddRange(Steps.Select(step => (step.Field, (object?)steps!.GetValueOrDefault(step.StepId))));
        fields.Add(("engine_alive_ms", (long)(time.RealNow * 1000)));
        fields.Add(("engine_services_ok", manager.Context.EngineServicesInitOk));
        fields.Add(("use_unused_tx_pending_count", manager.Context.UseUnusedTxPendingCount));
        fields.Add(("first_launch", manager.Context.IsFirstLaunch));
        // Still null only when the watchdog ran out; the scene fields above are then 0 and null.
        fields.Add(("scene_timed_out", scene is null));
        // Without an early dialog, the player is taken to have waited for the whole load.
        fields.Add(("first_interactive_ms", firstInteractiveMs ?? total));
        manager.AnalyticsManager.TrackLoadComplete([.. fields]);
    }
}
