using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;

namespace Emberhold.Game.Core;

/// <summary>Reports to the program's own log; nothing leaves the machine.</summary>
public sealed class AnalyticsManager : IAnalyticsManager
{
    public void SendRequestTrack(string message, string action) => Track($"request_{message}_{action}");

    public void SendRequestTrackResult(string message, string action, string result) =>
        Track($"request_{message}_{action}: '{result}'");

    public void SendHttpTrack(string message, string action) => Track($"http_{message}_{action}");

    public void SendHttpTrackResult(string message, string action, string result) =>
        Track($"http_{message}_{action}: '{result}'");

    public void SendLoadStepTrack(string step, string name, string result) => Track($"{step}_{name}:result:{result}");

    public void PingEvent(double latency, double packetLoss) =>
        Track($"network ping latency={latency} packet_loss={packetLoss}");

    public void DisconnectEvent(string reason, string phase, bool isPlayerBuilt) =>
        Track($"network disconnect reason={reason} phase={phase} player_built={isPlayerBuilt}");

    public void SendAuthFallbackUserIdGenerated(string trigger) =>
        Track($"auth.fallback_user_id_generated trigger='{trigger}'");

    public void TrackInitLoadFinish(string result, double elapsedMs, LoadDiagnostics slots) =>
        Track($"init load_finish result={result} elapsed_ms={elapsedMs:F0} {slots}");

    public void TrackInitLoadSource(LoadedSaveContext loaded, bool isNewPlayer, double localTs, double serverTs) =>
        Track($"init load_source is_new_player={isNewPlayer} local_ts={localTs:F0} server_ts={serverTs:F0} {loaded}");

    private static void Track(string line) => AnalyticsService.TrackClientLog(line, LogChannel.Analytics);
}
