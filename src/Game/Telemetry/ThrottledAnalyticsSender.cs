namespace Emberhold.Game.Telemetry;

/// <summary>Rate limiter per event name and key.</summary>
public sealed class ThrottledAnalyticsSender
{
    readonly Dictionary<(string Event, string Key), double> emitted = [];

    /// <summary>Returns true if the interval has passed. Times are in seconds.</summary>
    public bool ShouldEmit(string eventName, string throttleKey, double interval, double now)
    {
        if (emitted.TryGetValue((eventName, throttleKey), out var last) && now - last < interval)
            return false;
        emitted[(eventName, throttleKey)] = now;
        return true;
    }

    public void Reset() => emitted.Clear();
}
