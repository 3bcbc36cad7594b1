using System.Collections.Concurrent;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>
/// Reports faults with the facts that help to understand them. They go to the program's own log and stay on this machine.
/// Callable from any thread.
/// </summary>
public sealed class CrashReportService
{
    readonly ConcurrentDictionary<string, string> keys = new();

    public CrashReportService() => SetKey("app.lifecycle_phase", "init");

    public void SetKey(string key, string value) => keys[key] = value;

    /// <param name="logMessage">What the game was doing.</param>
    public void Record(Exception exception, string logMessage) =>
        Log.Error(
            $"{logMessage} [{string.Join(", ", keys.OrderBy(key => key.Key).Select(key => $"{key.Key}={key.Value}"))}]",
            exception
        );
}
