/*
 * Turns gateway calls into numbered transport requests and their outcomes into Ack or Fail. Send
 * stores the callbacks under a new id, and the transport's events, raised from Update, look them
 * up by that id and remove them. Dispose fails whatever is still pending.
 */
using System.Globalization;
using Emberhold.Framework.Codecs;

namespace Emberhold.Game.Net.Http;

/// <summary>Gateway API over a transport. Matches responses to callbacks by request id.</summary>
public sealed class TransportHttpProtocol : IHttpProtocol
{
    const string InvalidFormat = "invalid_format";

    readonly IHttpTransport transport;
    readonly IDecoder decoder;
    readonly Dictionary<int, IHttpCallbacks> callbacks = [];
    int count;

    public TransportHttpProtocol(IHttpTransport transport, IDecoder decoder)
    {
        this.transport = transport;
        this.decoder = decoder;
        transport.Received += OnTransportReceived;
        transport.Error += OnTransportError;
    }

    public void Generate(IHttpCallbacks callbacks) => Send([new("method", "generate")], callbacks);

    public void Migrate(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        AuthorizeRequest("migrate", uid, authorizationInfo, callbacks);

    public void Channel(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        AuthorizeRequest("channel", uid, authorizationInfo, callbacks);

    public void Update() => transport.Update();

    public void Dispose()
    {
        // Unsubscribing first keeps the transport from reporting to this object while it is torn
        // down.
        transport.Received -= OnTransportReceived;
        transport.Error -= OnTransportError;
        transport.Dispose();
        // Iterates over a copy of the emptied dictionary, since a Fail handler may call back into
        // this object and change it.
        var canceled = callbacks.Values.ToArray();
        callbacks.Clear();
        foreach (var callbacks in canceled)
            callbacks.Fail("canceled");
    }

    void AuthorizeRequest(string method, string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        Send([new("method", method), new("uid", uid), new("token", authorizationInfo)], callbacks);

    void Send(IReadOnlyList<KeyValuePair<string, string>> arguments, IHttpCallbacks callbacks)
    {
        var id = count++;
        // Registered before sending, so that the id is known whenever its outcome arrives.
        this.callbacks.Add(id, callbacks);
        transport.Send(id, arguments);
    }

    void OnTransportReceived(IHttpTransport transport, int id, int statusCode, byte[] data)
    {
        // Removal before the call means a caller is notified once, and an unknown id is ignored.
        if (!callbacks.Remove(id, out var caller))
            return;

        // Only 200 and 400 bodies are decoded; a 503 fails with the reason "503". A decoded 400
        // fails with its "error" value, or with invalid_format as the fallback.
        if (statusCode is not (200 or 400))
            caller.Fail(statusCode.ToString(CultureInfo.InvariantCulture));
        else if (!decoder.TryDecode(data, out var value))
            caller.Fail(InvalidFormat);
        else if (statusCode == 200)
            caller.Ack(value);
        else
            caller.Fail(value.TryGetNode("error").AsString(InvalidFormat));
    }

    void OnTransportError(IHttpTransport transport, int id, string reason)
    {
        if (callbacks.Remove(id, out var caller))
            caller.Fail(reason);
    }
}
