namespace Emberhold.Game.Net.Requests;

/// <summary>Where the rest of the game asks the server for something.</summary>
public interface IServerRequestSender
{
    /// <summary>
    /// Waits for as long as the player is not connected, then ends with the server's answer or refusal. What a lost
    /// connection cut off fails as soon as there is another: whoever needs it asks again. Faults only when there is no such
    /// request, or its parameters are wrong.
    /// </summary>
    /// <param name="requestId">One of <see cref="SocketRequestTypes"/>.</param>
    Task<SocketRequestResult> SendRequestAsync(string requestId, IReadOnlyDictionary<string, string> parameters);
}
