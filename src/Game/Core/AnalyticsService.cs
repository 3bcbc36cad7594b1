using System.Collections.Concurrent;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Core;

/// <summary>
/// Where the game reports what went wrong and what helps to understand it. Callable from anywhere, at any time, on any
/// thread. Everything goes to the program's own log; never hand it a credential.
/// </summary>
public static class AnalyticsService
{
    static readonly ConcurrentDictionary<string, string> Keys = new();

    /// <summary>A fault that the game survives.</summary>
    public static void TrackClientError(string message) => Log.Error(message);

    /// <summary>A line that tells what the game was doing.</summary>
    public static void TrackClientLog(string message, LogChannel channel = LogChannel.Default) =>
        Log.Info(channel == LogChannel.Default ? message : $"{channel}: {message}");

    public static void TrackException(Exception exception) => TrackExceptionWithLog(exception, "Exception");

    public static void TrackExceptionWithLog(Exception exception, string logMessage) =>
        Log.Error(
            $"{logMessage} [{string.Join(", ", Keys.OrderBy(key => key.Key).Select(key => $"{key.Key}={key.Value}"))}]",
            exception
        );

    /// <summary>How the start configuration was found.</summary>
    public static void TrackConfigLoad(IEnumerable<(string Name, object Value)> fields) =>
        Log.Info($"config_load {string.Join(' ', fields.Select(field => $"{field.Name}={field.Value}"))}");

    /// <summary>The server did not take a save.</summary>
    /// <param name="elapsedMs">Since it was written.</param>
    public static void TrackSaveSendFailed(string result, int attempts, double elapsedMs) =>
        Log.Info($"save_send_failed result={result} attempts={attempts} elapsed_ms_since_stage={elapsedMs:F0}");

    /// <summary>A fact that stands beside every exception reported from now on.</summary>
    public static void SetLogKey(string key, string value) => Keys[key] = value;
}
