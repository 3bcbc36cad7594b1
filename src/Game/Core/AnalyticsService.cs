using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Core;

/// <summary>
/// Where the game reports what went wrong and what helps to understand it. Callable from anywhere, at any time, on any
/// thread, whether the services behind it have started or never will. Everything goes to the program's own log; never hand
/// it a credential.
/// </summary>
public static class AnalyticsService
{
    static readonly PendingAnalyticsKeys Pending = new();

    static CrashReportService? Crashes => CloudServicesAdapter.Instance.CrashReportService;

    static CloudAnalyticsService? Events => CloudServicesAdapter.Instance.AnalyticsService;

    /// <summary>A fault that the game survives.</summary>
    public static void TrackClientError(string message) => Log.Error(message);

    /// <summary>A line that tells what the game was doing.</summary>
    public static void TrackClientLog(string message, LogChannel channel = LogChannel.Default) =>
        Log.Info(message, channel);

    public static void TrackException(Exception exception) => TrackExceptionWithLog(exception, "Exception");

    public static void TrackExceptionWithLog(Exception exception, string logMessage)
    {
        if (Crashes is { } crashes)
            crashes.Record(exception, logMessage);
        else
            Log.Error(logMessage, exception);
    }

    /// <summary>A fact that stands beside every exception reported from now on.</summary>
    public static void SetLogKey(string key, string value)
    {
        Pending.AddCrashReportKey(key, value);
        ApplyPendingKeys();
    }

    /// <summary>The same, and players are told apart by it.</summary>
    public static void SetGlobalKey(string key, string value)
    {
        Pending.AddCrashReportKey(key, value);
        Pending.AddUserProperty(key, value);
        ApplyPendingKeys();
    }

    /// <summary>The services get what was said so far, if they have started.</summary>
    public static void ApplyPendingKeys()
    {
        if (Crashes is { } crashes && Events is { } events)
            Pending.Flush(crashes.SetKey, events.SetUserProperty);
    }

    public static void TrackIapInitFailed(string reason) => Events?.IapInitFailed(reason);

    /// <param name="action">The step at which it failed.</param>
    public static void TrackPurchaseFailure(
        string action,
        string? productId,
        string? transactionId,
        string? reason,
        string? message
    ) => Events?.PurchaseFailure(action, productId, transactionId, reason, message);

    /// <summary>A save of this run is on the disk for the first time.</summary>
    public static void TrackInitFirstTimePersisted(long timeSinceLoadMs, int slotIndex, long previousSizeBytes) =>
        Events?.InitTrack(
            "first_time_persisted",
            ("time_since_load_ms", timeSinceLoadMs),
            ("slot_index", slotIndex),
            ("prev_size_bytes", previousSizeBytes)
        );

    /// <summary>The server did not take a save.</summary>
    /// <param name="elapsedMs">Since it was written.</param>
    public static void TrackSaveSendFailed(string? result, int attempts, double elapsedMs) =>
        Events?.InitTrack(
            "save_send_failed",
            ("result", result),
            ("attempts", attempts),
            ("elapsed_ms_since_stage", (long)elapsedMs)
        );

    /// <summary>A purchase in the save that cannot be what it says.</summary>
    public static void TrackTransactionLoadGuard(string reason, string? transactionId, string? orderId, long ts) =>
        Events?.InitTrack(reason, ("transaction_id", transactionId), ("order_id", orderId), ("ts", ts));

    /// <summary>How the start configuration was found.</summary>
    public static void TrackConfigLoad(IEnumerable<(string Name, object Value)> fields) =>
        Events?.InitTrack("config_load", [.. fields]);

    public static void TrackInitRemoteConfig(string? result, long elapsedMs, string? lastFetchStatus) =>
        Events?.InitTrack(
            "remote_config",
            ("result", result),
            ("elapsed_ms", elapsedMs),
            ("last_fetch_status", lastFetchStatus)
        );

    /// <summary>Frames and what they cost. The fields bring their own "action".</summary>
    public static void TrackPerf(params ReadOnlySpan<(string Name, object? Value)> fields) => Events?.PerfTrack(fields);
}
