namespace Emberhold.Game.Telemetry;

/// <summary>
/// Keeps what is told to the services before they have started. They may never start: a full map takes no new keys, and
/// still updates those that it has. Callable from any thread.
/// </summary>
public sealed class PendingAnalyticsKeys
{
    public const int Capacity = 64;

    readonly Lock gate = new();
    readonly Dictionary<string, string> crashReportKeys = [];
    readonly Dictionary<string, string> userProperties = [];

    public void AddCrashReportKey(string key, string value) => Store(crashReportKeys, key, value);

    public void AddUserProperty(string key, string value) => Store(userProperties, key, value);

    /// <summary>Hands everything over, and forgets it when that went well.</summary>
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
