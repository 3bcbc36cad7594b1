namespace Emberhold.Platform.Frames;

/// <summary>Manually advanced time provider, for deterministic tests and screenshots.</summary>
public sealed class SteppedTime : TimeProvider
{
    long now;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => now;

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddTicks(now);

    public void Advance(double seconds) => now += (long)Math.Round(seconds * TimeSpan.TicksPerSecond);
}
