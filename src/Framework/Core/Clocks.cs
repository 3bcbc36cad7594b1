namespace Emberhold.Framework.Core;

/// <summary>A clock in milliseconds.</summary>
public interface INow
{
    double Get { get; }
}

/// <summary>
/// Wall clock in Unix milliseconds. It jumps when the system clock is changed, so measure timeouts with
/// <see cref="SteadyNow"/>.
/// </summary>
public sealed class RealNow(TimeProvider time) : INow
{
    public double Get => (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalMilliseconds;
}

/// <summary>Monotonic clock that starts at the wall clock time.</summary>
public sealed class SteadyNow(TimeProvider time) : INow
{
    readonly double start = new RealNow(time).Get;
    readonly long startTimestamp = time.GetTimestamp();

    public double Get => start + time.GetElapsedTime(startTimestamp).TotalMilliseconds;
}

/// <summary>Manually set clock, for example to follow a server's time.</summary>
public sealed class SetNow : INow
{
    long time;

    public double Get => time;

    public void Set(long time) => this.time = time;
}
