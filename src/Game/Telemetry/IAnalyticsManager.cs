using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;

namespace Emberhold.Game.Telemetry;

/// <summary>Analytics calls used by the network and save code.</summary>
public interface IAnalyticsManager
{
    /// <summary>Logs a socket request.</summary>
    /// <param name="message">Message type.</param>
    /// <param name="action">For example "send" or "ack".</param>
    void SendRequestTrack(string message, string action);

    void SendRequestTrackResult(string message, string action, string result);

    /// <summary>Logs an HTTP request to the gateway.</summary>
    void SendHttpTrack(string message, string action);

    void SendHttpTrackResult(string message, string action, string result);

    /// <summary>Logs boot progress.</summary>
    /// <param name="step">For example "step_02".</param>
    void SendLoadStepTrack(string step, string name, string result);

    /// <summary>Reports recent connection quality.</summary>
    /// <param name="latency">Median, in milliseconds.</param>
    /// <param name="packetLoss">In percent.</param>
    void PingEvent(double latency, double packetLoss);

    /// <param name="phase">"boot" or "in_session".</param>
    void DisconnectEvent(string reason, string phase, bool isPlayerBuilt);

    /// <summary>Reports that a new account was created, and why.</summary>
    void SendAuthFallbackUserIdGenerated(string trigger);

    /// <summary>Sent before the local saves are scanned.</summary>
    /// <param name="installAgeHours">-1 on the first launch.</param>
    void TrackInitLoadStart(
        bool fromScratch,
        string? fromScratchReason,
        int existingFilesCount,
        bool catalogueExisted,
        int installAgeHours
    );

    /// <summary>Reports the result of scanning the local saves.</summary>
    /// <param name="result">"success", "newplayer" or "error".</param>
    void TrackInitLoadFinish(string result, double elapsedMs, LoadDiagnostics slots);

    /// <summary>Reports whether the local or the server save was chosen, with both timestamps and levels.</summary>
    void TrackInitLoadSource(
        LoadedSaveContext loaded,
        bool isNewPlayer,
        double localTs,
        double serverTs,
        int localLevel,
        int serverLevel
    );
}
