using System.Collections.Concurrent;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>Writes exceptions and their context keys to the local log. Thread-safe.</summary>
public sealed class CrashReportService
{
    readonly ConcurrentDictionary<string, string> keys = new();

    public CrashReportService() => SetKey("app.lifecycle_phase", "init");

    public void SetKey(string key, string value) => keys[key] = value;

    /// <summary>Logs an exception.</summary>
    /// <param name="logMessage">Describes the operation that failed.</param>
    public void Record(Exception exception, string logMessage) =>
        Log.Error(
            $"{logMessage} [{string.Join(", ", keys.OrderBy(key => key.Key).Select(key => $"{key.Key}={key.Value}"))}]",
            exception
        );
}
