namespace Emberhold.Platform.Frames;

/// <summary>The times of the current frame, in seconds. All clocks come from one time provider.</summary>
public sealed class FrameTime(TimeProvider provider)
{
    /// <summary>Length of a fixed step.</summary>
    public const float Step = 1f / 60;

    /// <summary>A longer frame counts as this long: after a hitch nothing leaps.</summary>
    public const float Longest = 0.33f;

    readonly long started = provider.GetTimestamp();
    long last = provider.GetTimestamp();

    public TimeProvider Provider { get; } = provider;

    /// <summary>Since the frame before, at most <see cref="Longest"/>.</summary>
    public float Delta { get; private set; }

    /// <summary>Since the frame before, as it was.</summary>
    public float RealDelta { get; private set; }

    /// <summary>Sum of all <see cref="Delta"/>: what waits for seconds go by.</summary>
    public double Now { get; private set; }

    /// <summary>Since the world began, free of clamping; moves on within a frame too.</summary>
    public double RealNow => Provider.GetElapsedTime(started).TotalSeconds;

    public long Frame { get; private set; }

    internal void Advance()
    {
        var now = Provider.GetTimestamp();
        RealDelta = (float)Provider.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        Delta = Math.Min(RealDelta, Longest);
        Now += Delta;
        Frame++;
    }
}
