/*
 * Reports what happens between process start and session end through two routes. Track writes a
 * free-form line to the client log, while Events writes a structured event and is null until
 * CloudServicesAdapter has started its services. Request, HTTP and load-step calls use only Track,
 * the sign-in calls use both, and the rest use only Events, so what those report before the
 * services run is dropped, not queued. No method here reads the player or the state set by Init,
 * so they can run before it.
 */
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;

namespace Emberhold.Game.Telemetry;

// Boot, connection, authentication and session events.
public sealed partial class AnalyticsManager
{
    /// <summary>Too frequent to log.</summary>
    const string IgnoredRequest = "battle_input";

    /// <summary>
    /// The parts are joined with underscores, so message "login" and action "sent" give
    /// "request_login_sent".
    /// </summary>
    public void SendRequestTrack(string message, string action)
    {
        if (message != IgnoredRequest)
            Track($"request_{message}_{action}");
    }

    /// <summary>
    /// Applies the same filter as SendRequestTrack. The two must stay in step, or the log would
    /// show results without their requests.
    /// </summary>
    public void SendRequestTrackResult(string message, string action, string result)
    {
        if (message != IgnoredRequest)
            Track($"request_{message}_{action}: '{result}'");
    }

    /// <summary>
    /// Unlike the request methods, this one filters nothing, so a frequent message name would fill
    /// the log.
    /// </summary>
    public void SendHttpTrack(string message, string action) => Track($"http_{message}_{action}");

    public void SendHttpTrackResult(string message, string action, string result) =>
        Track($"http_{message}_{action}: '{result}'");

    /// <summary>
    /// For step "config", name "quests" and result "ok" the line is "config_quests:result:ok".
    /// </summary>
    public void SendLoadStepTrack(string step, string name, string result) => Track($"{step}_{name}:result:{result}");

    public void PingEvent(double latency, double packetLoss) => Events?.Ping(latency, packetLoss);

    public void DisconnectEvent(string reason, string phase, bool isPlayerBuilt) =>
        Events?.Disconnect(reason, phase, isPlayerBuilt ? "true" : "false");

    /// <summary>
    /// The two outputs spell the source differently: the client line has the enum member name, such
    /// as ManualLogin, and the event has manual_login. A log search has to allow for both.
    /// </summary>
    public void SendAuthGpgsInitAttempt(AuthAttemptSource source, string servicesAvailable)
    {
        Track($"auth.gpgs_init_attempt source={source} gms={servicesAvailable}");
        Events?.AuthGpgsInitAttempt(source, servicesAvailable);
    }

    /// <summary>
    /// A null reason shows as '' in the client line. The flag reads True or False there but true or
    /// false in the event, because Send formats booleans itself.
    /// </summary>
    public void SendAuthGpgsInitResult(bool success, string? failureReason, long elapsedMs)
    {
        Track($"auth.gpgs_init_result success={success} reason='{failureReason}' elapsed_ms={elapsedMs}");
        Events?.AuthGpgsInitResult(success, failureReason, elapsedMs);
    }

    public void SendAuthIdtokenRetrieveResult(
        bool success,
        string? source,
        long elapsedMs,
        string? errorReason,
        string? subHash
    )
    {
        // The client line carries only the length of the hash, with 0 for null, while the event
        // below receives the value itself.
        Track(
            $"auth.idtoken_retrieve_result success={success} source='{source}' elapsed_ms={elapsedMs} "
                + $"error='{errorReason}' sub_hash_len={subHash?.Length ?? 0}"
        );
        Events?.AuthIdtokenRetrieveResult(success, source, elapsedMs, errorReason, subHash);
    }

    public void SendAuthRecoveryResult(bool matched, AuthRecoveryMethod method, long elapsedMs, string? subHash)
    {
        Track(
            $"auth.recovery_result matched={matched} method={method} elapsed_ms={elapsedMs} "
                + $"sub_hash_len={subHash?.Length ?? 0}"
        );
        Events?.AuthRecoveryResult(matched, method, elapsedMs, subHash);
    }

    public void SendAuthFallbackUserIdGenerated(string trigger)
    {
        Track($"auth.fallback_user_id_generated trigger='{trigger}'");
        Events?.AuthFallbackUserIdGenerated(trigger);
    }

    /// <summary>Sent before the local saves are scanned.</summary>
    public void TrackInitLoadStart(
        bool fromScratch,
        string? fromScratchReason,
        int existingFilesCount,
        bool catalogueExisted,
        int installAgeHours
    ) =>
        Events?.InitTrack(
            "load_start",
            ("from_scratch", fromScratch),
            ("from_scratch_reason", fromScratchReason),
            ("existing_files_count", existingFilesCount),
            ("catalogue_existed", catalogueExisted),
            ("install_age_h", installAgeHours)
        );

    /// <summary>
    /// The cast drops the fraction, so 1534.9 is reported as 1534. When Events is null the
    /// arguments are not evaluated either, so slots is not read.
    /// </summary>
    public void TrackInitLoadFinish(string result, double elapsedMs, LoadDiagnostics slots) =>
        Events?.InitTrack(
            "load_finish",
            ("result", result),
            ("elapsed_ms", (long)elapsedMs),
            ("slot_count", slots.SlotCount),
            ("slot_real", slots.SlotRealCount),
            ("slot_empty", slots.SlotEmptyCount),
            ("slot_corrupted", slots.SlotCorruptedCount)
        );

    /// <summary>
    /// The gap is taken before the fractions are cut, so it can differ from the difference of the
    /// two logged times: 100.2 and 99.9 are logged as 100 and 99, but ts_gap is 0. It is negative
    /// when the server time is the larger one.
    /// </summary>
    public void TrackInitLoadSource(
        LoadedSaveContext loaded,
        bool isNewPlayer,
        double localTs,
        double serverTs,
        int localLevel,
        int serverLevel
    ) =>
        Events?.InitTrack(
            "load_source",
            ("save_source", loaded.SelectedSaveSource == SaveSource.Local ? "local" : "server"),
            ("is_new_player", isNewPlayer),
            ("local_ts", (long)localTs),
            ("server_ts", (long)serverTs),
            ("ts_gap", (long)(localTs - serverTs)),
            ("local_level", localLevel),
            ("server_level", serverLevel),
            ("selected_marker", (long)loaded.SelectedSaveMarker)
        );

    /// <summary>Reports the customization dialog's experiment arm and its configured value.</summary>
    public void TrackFtueDialogGroup(string? group, int raw) =>
        Events?.InitTrack("ftue_dialog_group", ("group", group), ("ftue_dialog_raw", raw));

    public void TrackDailyLoginGroup(string? group, string? remoteState) =>
        Events?.InitTrack("daily_login_group", ("group", group), ("rc_state", remoteState));

    /// <summary>
    /// InitTrack puts the action in front of these fields, so callers should not pass an "action"
    /// of their own.
    /// </summary>
    public void TrackLoadComplete(params ReadOnlySpan<(string Name, object? Value)> fields) =>
        Events?.InitTrack("load_complete", fields);

    public void TrackSceneLoad(string sceneId, string? locationId, long durationMs, long engineAliveMs) =>
        Events?.SceneLoad(sceneId, locationId, durationMs, engineAliveMs);

    public void Send(SessionEndPayload end) => Events?.SessionEnd(end);

    /// <summary>
    /// Needs neither Init nor a running CloudAnalyticsService, which is why the sign-in methods
    /// call it as well as Events.
    /// </summary>
    static void Track(string line) => AnalyticsService.TrackClientLog(line, LogChannel.Analytics);
}
