using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>CPU time of the previous frame. Rendering runs on the main thread and is part of its time.</summary>
public readonly record struct FrameCounterSample(long MainThreadNs, long RenderThreadNs);

/// <summary>A counter cannot be read. The message is a token such as "render_missing".</summary>
public sealed class FrameCounterUnavailableException(string detail) : Exception(detail);

public interface IFrameCounterSource
{
    /// <exception cref="FrameCounterUnavailableException">A counter has stopped.</exception>
    FrameCounterSample Read();
}

/// <summary>Reads the engine's frame timers.</summary>
public sealed class ProfilerFrameCounterSource : IFrameCounterSource
{
    readonly World world;

    /// <exception cref="FrameCounterUnavailableException">There is no graphics device.</exception>
    public ProfilerFrameCounterSource(World world) =>
        this.world = world.Graphics.IsOpen ? world : throw new FrameCounterUnavailableException("render_missing");

    public FrameCounterSample Read() =>
        world.Graphics.IsOpen
            ? new FrameCounterSample(Nanoseconds(world.Costs.LastFrame), Nanoseconds(world.Graphics.Statistics.Total))
            : throw new FrameCounterUnavailableException("render_stopped");

    static long Nanoseconds(double milliseconds) => (long)(milliseconds * 1e6);
}

/// <summary>Isolates a counter source: its first failure drops it and switches frame statistics off.</summary>
public sealed class FrameCounterSourceHost
{
    readonly FrameStatsFeatureGate gate;
    IFrameCounterSource? source;

    public FrameCounterSourceHost(FrameStatsFeatureGate gate, Func<IFrameCounterSource> factory)
    {
        this.gate = gate;
        try
        {
            source = factory();
        }
        catch (Exception exception)
        {
            Fail("counter_create", exception);
        }
    }

    public bool TryRead(out FrameCounterSample sample)
    {
        sample = default;
        try
        {
            sample = source?.Read() ?? default;
        }
        catch (Exception exception)
        {
            Fail("counter_read", exception);
        }
        return source is not null;
    }

    void Fail(string stage, Exception exception)
    {
        source = null;
        var detail = exception is FrameCounterUnavailableException ? exception.Message : exception.GetType().Name;
        var reason = $"{stage}:{detail}";
        AnalyticsService.SetLogKey(FrameStatsFeatureGate.DisabledReasonKey, reason);
        gate.SelfDisable(reason);
    }
}
