using Emberhold.Game.Core;
using Emberhold.Game.Net.Start;
using Emberhold.Platform.Frames;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>Moments at which nobody notices that memory is cleaned up.</summary>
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
/// Decides how much memory is cleaned up at such a moment: by the start configuration, and only where little is free. Each
/// decision stands beside the faults that are reported later.
/// </summary>
/// <param name="bootSkipAboveMb">With more MB free nothing is done; 0 does not ask.</param>
/// <param name="bootAction">3 forgets unused assets, 4 does nothing, all others collect everything.</param>
public sealed class GcStrategy(float bootSkipAboveMb, int bootAction, float sceneSkipAboveMb, int sceneAction)
{
    const int ActionUnloadAssets = 3;
    const int ActionSkip = 4;

    bool isPlanTold;

    public GcStrategy(ConnectionInfo info)
        : this(info.GcBootSkipAboveMb, info.GcBootAction, info.GcSceneSkipAboveMb, info.GcSceneAction) { }

    /// <param name="freeMb">Below 0 where nobody knows.</param>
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

    /// <summary>Between two frames.</summary>
    public async Task CollectAt(GcPoint point)
    {
        await Frame.End();
        var action = Decide(point, SkipAboveMbFor(point) > 0 ? ReadFreeMemoryMb() : -1);
        Tell(point, action);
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
        catch (Exception fault) when (fault is IOException or InvalidOperationException or FormatException)
        {
            AnalyticsService.TrackClientLog($"GcStrategy::ReadFreeMemoryMb failed: {fault.Message}");
            return -1;
        }
    }

    float SkipAboveMbFor(GcPoint point) => point == GcPoint.BootEngineInit ? bootSkipAboveMb : sceneSkipAboveMb;

    void Tell(GcPoint point, GcAction action)
    {
        if (!isPlanTold)
            AnalyticsService.SetLogKey(
                "gc.strategy",
                $"b={bootSkipAboveMb}/{bootAction};s={sceneSkipAboveMb}/{sceneAction}"
            );
        isPlanTold = true;
        var told = action switch
        {
            GcAction.Skip => "skip",
            GcAction.UnloadAssets => "unload",
            _ => "collect_g2",
        };
        AnalyticsService.SetLogKey("gc.point", $"{point}:{told}");
    }
}
