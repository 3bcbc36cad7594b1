namespace Emberhold.Platform.Frames;

/// <summary>Time that passes only when told to: pictures and tests see the same frames on every machine.</summary>
public sealed class SteppedTime : TimeProvider
{
    long now;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => now;

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddTicks(now);

    public void Pass(double seconds) => now += (long)Math.Round(seconds * TimeSpan.TicksPerSecond);
}
