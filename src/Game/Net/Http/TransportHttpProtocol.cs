using System.Globalization;
using Emberhold.Framework.Codecs;

namespace Emberhold.Game.Net.Http;

/// <summary>The gateway's calls over a transport, numbered so that each answer finds its handler once.</summary>
public sealed class TransportHttpProtocol : IHttpProtocol
{
    private const string InvalidFormat = "invalid_format";

    private readonly IHttpTransport _transport;
    private readonly IDecoder _decoder;
    private readonly Dictionary<int, IHttpCallbacks> _callbacks = [];
    private int _count;

    public TransportHttpProtocol(IHttpTransport transport, IDecoder decoder)
    {
        _transport = transport;
        _decoder = decoder;
        transport.Received += OnTransportReceived;
        transport.Error += OnTransportError;
    }

    public void Generate(IHttpCallbacks callbacks) => Send([new("method", "generate")], callbacks);

    public void Migrate(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        AuthorizeRequest("migrate", uid, authorizationInfo, callbacks);

    public void Channel(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        AuthorizeRequest("channel", uid, authorizationInfo, callbacks);

    public void Update() => _transport.Update();

    public void Dispose()
    {
        _transport.Received -= OnTransportReceived;
        _transport.Error -= OnTransportError;
        _transport.Dispose();
        var canceled = _callbacks.Values.ToArray();
        _callbacks.Clear();
        foreach (var callbacks in canceled)
            callbacks.Fail("canceled");
    }

    private void AuthorizeRequest(string method, string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        Send([new("method", method), new("uid", uid), new("token", authorizationInfo)], callbacks);

    private void Send(IReadOnlyList<KeyValuePair<string, string>> arguments, IHttpCallbacks callbacks)
    {
        var id = _count++;
        _callbacks.Add(id, callbacks);
        _transport.Send(id, arguments);
    }

    private void OnTransportReceived(IHttpTransport transport, int id, int statusCode, byte[] data)
    {
        if (!_callbacks.Remove(id, out var callbacks))
            return;

        if (statusCode is not (200 or 400))
            callbacks.Fail(statusCode.ToString(CultureInfo.InvariantCulture));
        else if (!_decoder.TryDecode(data, out var value))
            callbacks.Fail(InvalidFormat);
        else if (statusCode == 200)
            callbacks.Ack(value);
        else
            callbacks.Fail(value.TryGetNode("error").AsString(InvalidFormat));
    }

    private void OnTransportError(IHttpTransport transport, int id, string reason)
    {
        if (_callbacks.Remove(id, out var callbacks))
            callbacks.Fail(reason);
    }
}
