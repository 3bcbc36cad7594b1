namespace Emberhold.Game.Telemetry;

/// <summary>
/// Buffers keys set before the reporting services start. Bounded, since they may never start: when full it only updates
/// existing keys. Thread-safe.
/// </summary>
public sealed class PendingAnalyticsKeys
{
    public const int Capacity = 64;

    readonly Lock gate = new();
    readonly Dictionary<string, string> crashReportKeys = [];
    readonly Dictionary<string, string> userProperties = [];

    public void AddCrashReportKey(string key, string value) => Store(crashReportKeys, key, value);

    public void AddUserProperty(string key, string value) => Store(userProperties, key, value);

    /// <summary>Applies all keys, and clears them unless a callback throws.</summary>
    public void Flush(Action<string, string> applyCrashReportKey, Action<string, string> applyUserProperty)
    {
        lock (gate)
        {
            foreach (var (key, value) in crashReportKeys)
                applyCrashReportKey(key, value);
            foreach (var (key, value) in userProperties)
                applyUserProperty(key, value);
            crashReportKeys.Clear();
            userProperties.Clear();
        }
    }

    void Store(Dictionary<string, string> map, string key, string value)
    {
        if (key == "")
            return;
        lock (gate)
            if (map.Count < Capacity || map.ContainsKey(key))
                map[key] = value;
    }
}
