namespace Emberhold.Game.Net.Requests;

/// <summary>Entry point for game server requests.</summary>
public interface IServerRequestSender
{
    /// <summary>
    /// Sends a request once connected and completes with the response or the failure reason. A request interrupted by a
    /// disconnect fails after the reconnect and is not retried. Throws only for an unknown request or invalid
    /// parameters.
    /// </summary>
    /// <param name="requestId">One of <see cref="SocketRequestTypes"/>.</param>
    Task<SocketRequestResult> SendRequestAsync(string requestId, IReadOnlyDictionary<string, string> parameters);
}
