/*
 * Checks that BootTimingReporter writes a single log line, either when the first scene appears or
 * when waiting for it takes too long. The test plays the boot events in order, passing game time
 * between them, and collects what is logged.
 */
using Emberhold.Client.App.Telemetry;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry;

public sealed class BootTimingTests : IDisposable
{
    readonly TestGame game = new();
    readonly List<string> lines = [];

    public BootTimingTests()
    {
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
        CloudServicesAdapter.Instance.Init();
        // The log event and the adapter are static, so Dispose has to unsubscribe and put a fresh
        // adapter in place, or this test would reach into others.
        Log.Written += OnLog;
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
        game.Dispose();
    }

    /// <param name="sceneAfter">Seconds from the end of the loader to the first scene.</param>
    [Theory]
    [InlineData(3, "total_ms=5000 scene_swap_ms=700 target_scene=map scene_timed_out=false first_interactive_ms=1000")]
    [InlineData(40, "total_ms=32000 scene_swap_ms=0 target_scene= scene_timed_out=true first_interactive_ms=1000")]
    public void ReportsOnFirstSceneOrTimeout(int sceneAfter, string expected)
    {
        var manager = game.Manager;
        manager.Context.ConnectionInfo = new ConnectionInfo(new DataNode(), "android", new ConnectionParams());
        var reporter = new BootTimingReporter(manager);
        game.Pass(1);
        reporter.MarkFirstInteractive();
        game.Pass(1);
        // Comes at second 2 and must be ignored, as 1000 ms is expected.
        reporter.MarkFirstInteractive();
        reporter.OnGameLoaderComplete(manager.GameLoader);
        // The loader ends at second 2. A scene 3 seconds later gives 5000 ms; with 40 the report
        // is made at 32000, after 30 seconds of waiting, and the scene that follows changes
        // nothing.
        for (var second = 0; second < sceneAfter; second++)
            game.Pass(1);
        reporter.OnSceneShown("map", 700);
        reporter.OnSceneShown("home", 1);
        var fields = Assert.Single(lines).Split(' ');
        Assert.Contains(
            "engine_services_ok=false use_unused_tx_pending_count=0 first_launch=",
            string.Join(' ', fields)
        );
        // Compares only the fields named in the expected text, in the order of the log line.
        Assert.Equal(expected.Split(' '), fields.Where(field => expected.Contains($"{field.Split('=')[0]}=")));
    }

    void OnLog(LogLevel level, string text) => lines.Add(text);
}
