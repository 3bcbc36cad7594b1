namespace Emberhold.Game.Net.Http;

public delegate void TransportReceivedHandler(IHttpTransport transport, int id, int statusCode, byte[] data);

public delegate void TransportErrorHandler(IHttpTransport transport, int id, string reason);

/// <summary>Sends gateway calls. Each call ends with exactly one event, raised inside <see cref="Update"/>.</summary>
public interface IHttpTransport : IDisposable
{
    event TransportReceivedHandler? Received;
    event TransportErrorHandler? Error;

    void Send(int id, IReadOnlyList<KeyValuePair<string, string>> arguments);

    void Update();
}
