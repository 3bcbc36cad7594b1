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

    private static void Track(string line) => AnalyticsService.TrackClientLog(line, LogChannel.Analytics);
}
