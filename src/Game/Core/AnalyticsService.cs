using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Core;

/// <summary>
/// Error and diagnostics reporting. Thread-safe, and usable before the cloud services have started. Everything is
/// written to the log, so never pass credentials.
/// </summary>
public static class AnalyticsService
{
    static CrashReportService? Crashes => CloudServicesAdapter.Instance.CrashReportService;

    static PendingAnalyticsKeys Pending => CloudServicesAdapter.Instance.PendingKeys;

    static CloudAnalyticsService? Events => CloudServicesAdapter.Instance.AnalyticsService;

    /// <summary>Logs a recoverable error.</summary>
    public static void TrackClientError(string message) => Log.Error(message);

    /// <summary>Logs a breadcrumb that describes what the game was doing.</summary>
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

    /// <summary>Runs every action; an exception is reported and does not stop the rest.</summary>
    public static void RunIsolated(params ReadOnlySpan<Action> actions)
    {
        foreach (var action in actions)
            try
            {
                action();
            }
            catch (Exception exception)
            {
                TrackException(exception);
            }
    }

    /// <summary>Sets a key that is attached to every later exception report.</summary>
    public static void SetLogKey(string key, string value)
    {
        Pending.AddCrashReportKey(key, value);
        ApplyPendingKeys();
    }

    /// <summary>Sets a crash report key and a user property of the same name.</summary>
    public static void SetGlobalKey(string key, string value)
    {
        Pending.AddCrashReportKey(key, value);
        Pending.AddUserProperty(key, value);
        ApplyPendingKeys();
    }

    /// <summary>Flushes the buffered keys to the services, if they have started.</summary>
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

    /// <summary>Reports the first save of this session that reached the disk.</summary>
    public static void TrackInitFirstTimePersisted(long timeSinceLoadMs, int slotIndex, long previousSizeBytes) =>
        Events?.InitTrack(
            "first_time_persisted",
            ("time_since_load_ms", timeSinceLoadMs),
            ("slot_index", slotIndex),
            ("prev_size_bytes", previousSizeBytes)
        );

    /// <summary>Reports that the server rejected a save.</summary>
    /// <param name="elapsedMs">Milliseconds since the save was written.</param>
    public static void TrackSaveSendFailed(string? result, int attempts, double elapsedMs) =>
        Events?.InitTrack(
            "save_send_failed",
            ("result", result),
            ("attempts", attempts),
            ("elapsed_ms_since_stage", (long)elapsedMs)
        );

    /// <summary>Reports an invalid purchase record found in the save.</summary>
    public static void TrackTransactionLoadGuard(string reason, string? transactionId, string? orderId, long ts) =>
        Events?.InitTrack(reason, ("transaction_id", transactionId), ("order_id", orderId), ("ts", ts));

    /// <summary>Reports how the start configuration was loaded.</summary>
    public static void TrackConfigLoad(IEnumerable<(string Name, object Value)> fields) =>
        Events?.InitTrack("config_load", [.. fields]);

    public static void TrackInitRemoteConfig(string? result, long elapsedMs, string? lastFetchStatus) =>
        Events?.InitTrack(
            "remote_config",
            ("result", result),
            ("elapsed_ms", elapsedMs),
            ("last_fetch_status", lastFetchStatus)
        );

    /// <summary>Reports frame timings. The fields must include "action".</summary>
    public static void TrackPerf(params ReadOnlySpan<(string Name, object? Value)> fields) => Events?.PerfTrack(fields);
}
