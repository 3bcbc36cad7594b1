using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;

namespace Emberhold.Client.App.Telemetry;

/// <summary>
/// Watches how smooth the game runs while the player is in a place: always how late its frames come, and what they cost where
/// the configuration asks for it.
/// </summary>
public sealed class FrameMeasurement(GameManager manager) : ILocationMeasurement
{
    /// <summary>After a change the next frames still pay for it.</summary>
    const int UnsteadyFrames = 3;

    readonly LocationFrameSampler sampler = new();
    readonly FrameCpuWork work = new();
    FrameBudget budget;
    int steadyFrames;
    string? location;
    int segmentIndex;
    bool isSegmentOpen;

    /// <summary>Above 0 the cost of frames is told too.</summary>
    public int Level { get; private set; }

    /// <summary>Called once, when the configuration is there.</summary>
    public void ResolveLevel()
    {
        var fromRemote = false;
        var fallback = manager.Context.ConnectionInfo.FrameStatsDefaultLevel;
        Level =
            CloudServicesAdapter.Instance.RemoteConfigService?.GetInt(
                RemoteConfigService.FrameStatsLevelKey,
                fallback,
                out fromRemote
            ) ?? fallback;
        AnalyticsService.SetLogKey("frame_stats.source", fromRemote ? "remote" : "fallback");
        AnalyticsService.SetLogKey("frame_stats.resolved_level", $"{Level}");
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        var world = manager.World;
        var current = new FrameBudget(world.Application.TargetFrameRate, manager.CurrentQuality, world.Screen.Size);
        if (current != budget)
        {
            CloseSegment("context_change");
            budget = current;
            steadyFrames = 0;
            AnalyticsService.SetLogKey("quality_tier", $"{current.Quality}");
            AnalyticsService.SetLogKey("fps_target", $"{current.FramesPerSecond}");
        }
        // A dialog may hide the world, which then costs nothing.
        var drawing = world.Graphics.Statistics;
        steadyFrames = drawing.World > 0 && !world.Application.IsPaused ? steadyFrames + 1 : 0;
        if (location is null || steadyFrames < UnsteadyFrames)
            return;
        sampler.Sample(world.Time.RealDelta, budget);
        if (Level <= 0)
            return;
        if (!isSegmentOpen)
            work.Reset();
        isSegmentOpen = true;
        work.Observe(world.Costs.LastFrame, drawing.Total, budget.DeadlineMs);
    }

    public void Enter(string location)
    {
        CloseSegment("superseded");
        this.location = location;
        segmentIndex = 0;
        steadyFrames = 0;
        sampler.Start(budget);
    }

    public string? Leave(out string skipReason)
    {
        skipReason = "not_active";
        if (location is null)
            return null;
        CloseSegment("leave");
        location = null;
        return manager.Context.ConnectionInfo.PerfDistEnabled
            ? sampler.GetResult(manager.World.Graphics.DeviceName, out skipReason)
            : null;
    }

    /// <summary>The window is minimised. Frames count again when it is back.</summary>
    public void Suspend()
    {
        CloseSegment("pause");
        steadyFrames = 0;
    }

    void CloseSegment(string reason)
    {
        if (!isSegmentOpen)
            return;
        isSegmentOpen = false;
        AnalyticsService.TrackPerf([
            ("action", "frame_segment"),
            ("schema_version", 1),
            ("location", location),
            ("segment_index", segmentIndex++),
            ("requested_fps", budget.FramesPerSecond),
            ("quality_level", (int)budget.Quality),
            ("close_reason", reason),
            ("deadline_ns", (long)(budget.DeadlineMs * 1e6)),
            .. work.ComposeFields(),
        ]);
    }
}
