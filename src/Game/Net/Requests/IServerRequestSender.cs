namespace Emberhold.Game.Net.Requests;

/// <summary>Where the rest of the game asks the server for something.</summary>
public interface IServerRequestSender
{
    /// <summary>
    /// Ends when the server answered or refused, or when the connection could not bring the request there. Until then it
    /// waits, through reconnects too. Faults only when there is no such request or its parameters are wrong.
    /// </summary>
    /// <param name="requestId">One of <see cref="SocketRequestTypes"/>.</param>
    Task<SocketRequestResult> SendRequestAsync(string requestId, IReadOnlyDictionary<string, string> parameters);
}
