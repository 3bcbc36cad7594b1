using Emberhold.Game.Core;
using Emberhold.Game.Net.Start;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>Points at which a garbage collection pause goes unnoticed.</summary>
public enum GcPoint
{
    BootEngineInit = 0,
    SceneTransition = 1,
    SceneLoad = 2,
}

public enum GcAction
{
    Collect = 0,
    UnloadAssets = 1,
    Skip = 2,
}

/// <summary>
/// Chooses the memory cleanup at each point from the start configuration and free memory, and records the choice for
/// crash reports.
/// </summary>
/// <param name="bootSkipAboveMb">Cleanup is skipped above this much free memory; 0 disables the check.</param>
/// <param name="bootAction">3 releases unused assets, 4 skips, anything else runs a full collection.</param>
public sealed class GcStrategy(float bootSkipAboveMb, int bootAction, float sceneSkipAboveMb, int sceneAction)
{
    const int ActionUnloadAssets = 3;
    const int ActionSkip = 4;

    bool isStrategyLogged;

    public GcStrategy(ConnectionInfo info)
        : this(info.GcBootSkipAboveMb, info.GcBootAction, info.GcSceneSkipAboveMb, info.GcSceneAction) { }

    /// <summary>Picks the action.</summary>
    /// <param name="freeMb">Negative when unknown.</param>
    public GcAction Decide(GcPoint point, float freeMb)
    {
        var threshold = SkipAboveMbFor(point);
        if (threshold > 0 && freeMb > threshold)
            return GcAction.Skip;
        return (point == GcPoint.BootEngineInit ? bootAction : sceneAction) switch
        {
            ActionUnloadAssets => GcAction.UnloadAssets,
            ActionSkip => GcAction.Skip,
            _ => GcAction.Collect,
        };
    }

    /// <summary>Runs the cleanup between two frames.</summary>
    public async Task CollectAt(GcPoint point)
    {
        await Frame.End();
        var action = Decide(point, SkipAboveMbFor(point) > 0 ? ReadFreeMemoryMb() : -1);
        SetLogKeys(point, action);
        if (action == GcAction.UnloadAssets)
            World.Current.ReleaseUnused();
        else if (action == GcAction.Collect)
            GC.Collect();
        await Frame.End();
    }

    static float ReadFreeMemoryMb()
    {
        try
        {
            const string Field = "MemAvailable:";
            var line = File.ReadLines("/proc/meminfo")
                .First(static line => line.StartsWith(Field, StringComparison.Ordinal));
            return long.Parse(line.AsSpan(Field.Length).Trim().TrimEnd(" kB")) / 1024f;
        }
        catch (Exception exception) when (exception is IOException or InvalidOperationException or FormatException)
        {
            AnalyticsService.TrackClientLog($"GcStrategy::ReadFreeMemoryMb failed: {exception.Message}");
            return -1;
        }
    }

    float SkipAboveMbFor(GcPoint point) => point == GcPoint.BootEngineInit ? bootSkipAboveMb : sceneSkipAboveMb;

    void SetLogKeys(GcPoint point, GcAction action)
    {
        if (!isStrategyLogged)
            AnalyticsService.SetLogKey(
                "gc.strategy",
                $"b={bootSkipAboveMb}/{bootAction};s={sceneSkipAboveMb}/{sceneAction}"
            );
        isStrategyLogged = true;
        var label = action switch
        {
            GcAction.Skip => "skip",
            GcAction.UnloadAssets => "unload",
            _ => "collect_g2",
        };
        AnalyticsService.SetLogKey("gc.point", $"{point}:{label}");
    }
}
