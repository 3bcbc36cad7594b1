namespace Emberhold.Platform.Scenes;

/// <summary>Manually advanced time provider, for deterministic tests and screenshots.</summary>
/// <param name="start">Defaults to the Unix epoch.</param>
public sealed class SteppedTime(DateTimeOffset? start = null) : TimeProvider
{
    long now;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => now;

    public override DateTimeOffset GetUtcNow() => (start ?? DateTimeOffset.UnixEpoch).AddTicks(now);

    public void Advance(double seconds) => now += (long)Math.Round(seconds * TimeSpan.TicksPerSecond);
}
