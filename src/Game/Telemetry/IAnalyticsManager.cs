using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;

namespace Emberhold.Game.Telemetry;

/// <summary>Keeps track of what was asked of the server and how it ended.</summary>
public interface IAnalyticsManager
{
    /// <param name="message">The type of the message.</param>
    /// <param name="action">"send" or "ack", for example.</param>
    void SendRequestTrack(string message, string action);

    void SendRequestTrackResult(string message, string action, string result);

    /// <summary>The same for calls to the gateway.</summary>
    void SendHttpTrack(string message, string action);

    void SendHttpTrackResult(string message, string action, string result);

    /// <summary>How far the start has come, in its fixed steps.</summary>
    /// <param name="step">"step_02", for example.</param>
    void SendLoadStepTrack(string step, string name, string result);

    /// <summary>How good the connection was lately.</summary>
    /// <param name="latency">The median, in milliseconds.</param>
    /// <param name="packetLoss">In percent.</param>
    void PingEvent(double latency, double packetLoss);

    /// <param name="phase">"boot" or "in_session".</param>
    void DisconnectEvent(string reason, string phase, bool isPlayerBuilt);

    /// <summary>A new account was made, because of the trigger.</summary>
    void SendAuthFallbackUserIdGenerated(string trigger);

    /// <summary>Saves are about to be looked for on this device.</summary>
    /// <param name="installAgeHours">-1 at the first start.</param>
    void TrackInitLoadStart(
        bool fromScratch,
        string? fromScratchReason,
        int existingFilesCount,
        bool catalogueExisted,
        int installAgeHours
    );

    /// <summary>What the saves on this device were found to be.</summary>
    /// <param name="result">"success", "newplayer" or "error".</param>
    void TrackInitLoadFinish(string result, double elapsedMs, LoadDiagnostics slots);

    /// <summary>Which save the game begins with, how old the two were and how far the player had come in them.</summary>
    void TrackInitLoadSource(
        LoadedSaveContext loaded,
        bool isNewPlayer,
        double localTs,
        double serverTs,
        int localLevel,
        int serverLevel
    );
}
