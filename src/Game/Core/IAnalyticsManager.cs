namespace Emberhold.Game.Core;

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
}
