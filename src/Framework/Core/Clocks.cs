namespace Emberhold.Framework.Core;

/// <summary>A clock in milliseconds.</summary>
public interface INow
{
    double Get { get; }
}

/// <summary>
/// Milliseconds since 1970, as the machine's calendar has them. Goes back when that is set back: measure time-outs
/// with <see cref="SteadyNow"/>.
/// </summary>
public sealed class RealNow(TimeProvider time) : INow
{
    public double Get => (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalMilliseconds;
}

/// <summary>Starts at the real time and goes on evenly, whatever happens to the machine's calendar.</summary>
public sealed class SteadyNow(TimeProvider time) : INow
{
    readonly double start = new RealNow(time).Get;
    readonly long startTimestamp = time.GetTimestamp();

    public double Get => start + time.GetElapsedTime(startTimestamp).TotalMilliseconds;
}

/// <summary>A clock that its owner sets, to keep in step with a server for example.</summary>
public sealed class SetNow : INow
{
    long time;

    public double Get => time;

    public void Set(long time) => this.time = time;
}
