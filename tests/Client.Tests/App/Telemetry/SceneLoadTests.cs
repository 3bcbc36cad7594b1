/*
 * Feeds scene loads of several players into the reporter and reads back from the log which
 * durations it let through. What was already reported is kept in preferences per player, so a
 * second reporter over the same store stands for the next run of the game.
 */
using Emberhold.Client.App.Telemetry;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry;

public sealed class SceneLoadTests : IDisposable
{
    readonly PreferenceStore preferences = new();
    readonly List<string> durations = [];

    public SceneLoadTests()
    {
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
        CloudServicesAdapter.Instance.Init();
        Log.Written += OnLog;
    }

    public void Dispose()
    {
        Log.Written -= OnLog;
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
    }

    [Fact]
    public void ReportsFirstLoadAndFirstSlowLoad()
    {
        // Marks map and farm as already reported for ann, so her farm load of 30 and her normal
        // map loads stay silent. Her 5001 passes because it is over the 5000 limit, and 5002 is
        // then a repeat.
        preferences.SetText("scene_load_reported_ann_1", ";map;;farm;");
        var first = new SceneLoadReporter(new AnalyticsManager(), preferences);
        Load(first, "ann", "play home", 10);
        Load(first, "ann", "play home", 20);
        Load(first, "ann", "play farm", 30);
        Load(first, "ann", "map", 5001);
        Load(first, "ann", "map", 5002);
        Load(first, "bob", "map", 5003);
        Load(first, "bob", "map", 5004);
        var next = new SceneLoadReporter(new AnalyticsManager(), preferences);
        Load(next, "ann", "play home", 40);
        Load(next, "ann", "play home", 5005);
        // A load while analytics is off must not count as the first one, which is why the 60 below
        // is still reported.
        Load(next, "eve", "map", 50, """{ "scene_load_analytics_enabled": false }""");
        Load(next, "eve", "map", 60);
        Assert.Equal(["10", "5001", "5003", "5005", "60"], durations);
    }

    /// <summary>
    /// Takes the text between "duration_ms=" and the next space. A log line without that field
    /// would fail the test with an index exception.
    /// </summary>
    void OnLog(LogLevel level, string text) => durations.Add(text.Split("duration_ms=")[1].Split(' ')[0]);

    static void Load(
        SceneLoadReporter reporter,
        string player,
        string scene,
        long duration,
        string settings = """{ "scene_load_slow_ms": 5000 }"""
    )
    {
        // "play home" gives the scene play and the location home, while "map" has no second word
        // and passes null.
        var names = scene.Split(' ');
        var info = new ConnectionInfo(JsonReader.ReadNode(settings), "android", new ConnectionParams());
        reporter.TrackSceneLoad(player, 1, names[0], names.ElementAtOrDefault(1), duration, 0, info);
    }
}
