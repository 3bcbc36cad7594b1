/*
 * Measures each frame of a location visit and produces two results: a dropped-frame record
 * returned by Leave, and CPU segments sent as analytics events. Enter starts a visit, Update feeds
 * it once per frame, and Leave or End finishes it. Each update ticks the context, then hands one
 * snapshot to both the sampler and the segments, so they judge a frame by the same deadline.
 * Enter, Update and Leave run inside Guard, where the first exception turns measurement off for
 * the life of the object.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>
/// Measures performance during a location visit: dropped frames always, CPU time when the configuration enables it.
/// </summary>
public sealed class FrameMeasurement(GameManager manager) : ILocationMeasurement
{
    readonly FrameMeasurementContext context = new();
    readonly LocationFrameSampler sampler = new();
    /// <summary>
    /// Non-null once installed, and kept after the segments are retired, so a later Enter does not
    /// create them again.
    /// </summary>
    FrameCounterSourceHost? counters;
    /// <summary>
    /// Null while the gate is off and after a fault. Measure then skips the counters.
    /// </summary>
    FrameSegmentLifecycle? segments;
    (long, QualityProvenance) logged;
    bool isDisabled;

    /// <summary>
    /// Has to be resolved before Enter for segments to start. Until then its level is 0, and the
    /// next Enter tries again.
    /// </summary>
    public FrameStatsFeatureGate Gate { get; } = new();

    /// <summary>Replaces the engine's frame timers in tests.</summary>
    public Func<IFrameCounterSource>? CounterFactory { get; init; }

    /// <summary>Call once per frame.</summary>
    public void Update() => Guard("update", static measurement => measurement.Measure());

    public void Enter(string location)
    {
        // Stands outside Guard so that an earlier visit's count ends even when measurement is
        // disabled.
        sampler.Stop();
        Guard(
            "enter",
            _ =>
            {
                // Makes the next two ticks unusable; the third can count again.
                context.StampTransition();
                InstallFrameCounters();
                segments?.BeginVisit(location);
                // Dropped frames depend on this setting, while the segments depend on Gate.
                if (manager.Context.ConnectionInfo.PerfDistEnabled)
                    sampler.Start(context.Snapshot());
            }
        );
    }

    public string? Leave(out string skipReason)
    {
        string? sample = null;
        // Applies when the guarded block is skipped or throws before the sampler sets its own
        // reason.
        var reason =
            !sampler.Active ? "not_active"
            : isDisabled ? "context_unreachable"
            : "leave_fault";
        Guard(
            "leave",
            _ =>
            {
                // CloseSegment catches its own exceptions, so a failing segment does not cost the
                // dropped-frame record.
                CloseSegment("leave");
                sample = sampler.StopAndGetResult(manager.World.Graphics.DeviceName, context.Snapshot(), out reason);
            }
        );
        // Needed when Guard skipped or aborted the block, which leaves the sampler active.
        sampler.Stop();
        skipReason = reason;
        return sample;
    }

    public void End()
    {
        // Discards the counts: only Leave returns a record.
        sampler.Stop();
        CloseSegment("teardown");
    }

    /// <summary>Closes the segment when the window is minimised. Sampling resumes when it is restored.</summary>
    public void Suspend() => CloseSegment("pause", endsVisit: false);

    void InstallFrameCounters()
    {
        if (counters is not null || !Gate.IsEnabled)
            return;
        counters = new FrameCounterSourceHost(
            Gate,
            CounterFactory ?? (() => new ProfilerFrameCounterSource(manager.World))
        );
        var sender = new FrameSegmentEventSender(
            static fields => AnalyticsService.TrackPerf(fields),
            Gate.ReportSendFailed
        );
        // Checked again because the host was given the gate and may have switched it off by now.
        segments = Gate.IsEnabled ? new FrameSegmentLifecycle(sender.Send) : null;
    }

    /// <summary>An exception retires the segments for this run; dropped frames are still counted.</summary>
    void CloseSegment(string closeReason, bool endsVisit = true)
    {
        try
        {
            if (endsVisit)
                segments?.EndVisit(closeReason);
            else
                segments?.Close(closeReason);
        }
        catch (Exception exception)
        {
            // Only the segments go. The sampler stays active and isDisabled stays false.
            segments = null;
            var reason = $"close:{exception.GetType().Name}";
            AnalyticsService.SetLogKey(FrameStatsFeatureGate.DisabledReasonKey, reason);
            Gate.ReportSegmentsRetired(reason);
        }
    }

    void Measure()
    {
        var world = manager.World;
        var drawing = world.Graphics.Statistics;
        // Has to come before Snapshot, or a changed setting would be judged by the old deadline.
        context.Tick(
            world.Application.TargetFrameRate,
            (int)manager.CurrentQuality.Item,
            manager.QualityProvenance,
            DisplayMode.Of(world.Screen),
            worldDrawn: drawing.World > 0 && !world.Graphics.IsCovered && !world.Application.IsPaused
        );
        var frame = context.Snapshot();
        // Provenance is compared separately because changing it does not start a new generation.
        if (logged != (frame.SegmentGeneration, frame.QualityProvenance))
            SetLogKeys(frame);
        // Runs before the counters are read, so a counter fault does not lose the frame.
        sampler.Sample(world.Time.RealDelta, frame);
        if (segments is null)
            return;
        // The counters exist here because segments are only created after them.
        if (counters!.TryRead(out var sample))
        {
            segments.OnFrame(frame, sample.MainThreadNs, sample.RenderThreadNs);
            return;
        }
        // Reports what the open segment has gathered before the segments are dropped.
        CloseSegment("counter_fault");
        segments = null;
    }

    /// <summary>Attaches the current quality and frame budget to crash reports.</summary>
    void SetLogKeys(in FrameSampleContext frame)
    {
        logged = (frame.SegmentGeneration, frame.QualityProvenance);
        var display = frame.Display;
        AnalyticsService.SetLogKey("quality_tier", $"{manager.CurrentQuality.Item}");
        AnalyticsService.SetLogKey("fps_target", $"{frame.RequestedFps}");
        AnalyticsService.SetLogKey(
            "frame_stats.refresh_ratio",
            display.IsKnown ? $"{display.RefreshNumerator}/{display.RefreshDenominator}" : "unknown"
        );
        AnalyticsService.SetLogKey("frame_stats.deadline_ms", $"{frame.DeadlineMs:F3}");
        AnalyticsService.SetLogKey("frame_stats.deadline_exact", frame.IsDeadlineExact ? "1" : "0");
        AnalyticsService.SetLogKey(
            "frame_stats.quality_source",
            QualityProvenanceStore.ToToken(frame.QualityProvenance)
        );
    }

    /// <summary>An exception disables measurement for this run without affecting gameplay.</summary>
    void Guard(string stage, Action<FrameMeasurement> action)
    {
        if (isDisabled)
            return;
        try
        {
            action(this);
        }
        catch (Exception exception)
        {
            (isDisabled, segments) = (true, null);
            // Combines stage and exception type, for example "update:InvalidOperationException".
            var reason = $"{stage}:{exception.GetType().Name}";
            AnalyticsService.SetLogKey(FrameStatsFeatureGate.DisabledReasonKey, reason);
            AnalyticsService.TrackException(exception);
            Gate.ReportContextDisabled(reason);
        }
    }
}
