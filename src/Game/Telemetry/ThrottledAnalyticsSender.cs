namespace Emberhold.Game.Telemetry;

/// <summary>Lets the same event pass only so often.</summary>
public sealed class ThrottledAnalyticsSender
{
    readonly Dictionary<(string Event, string Key), double> emitted = [];

    /// <param name="now">In seconds, as the interval.</param>
    public bool ShouldEmit(string eventName, string throttleKey, double interval, double now)
    {
        if (emitted.TryGetValue((eventName, throttleKey), out var last) && now - last < interval)
            return false;
        emitted[(eventName, throttleKey)] = now;
        return true;
    }

    public void Reset() => emitted.Clear();
}
