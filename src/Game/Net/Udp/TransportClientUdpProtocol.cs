/*
 * Translates between typed calls and events on one side and encoded byte messages on the other.
 * Outgoing reliable calls build a list of kind and arguments, encode it and hand it to the
 * transport; incoming reliable bytes are decoded in OnReceived, where the kind picks the event to
 * raise. The class keeps no state about connections or requests: ids are passed through, and
 * matching replies to requests is left to the subscriber. Events are raised synchronously within
 * the transport's own, so they come during Update.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Udp;

/// <summary>
/// Protocol over a transport. A reliable message is a list that starts with its kind; an unreliable message is a bare
/// value.
/// </summary>
public sealed class TransportClientUdpProtocol : IClientUdpProtocol
{
    readonly IClientUdpTransport transport;
    readonly IDecoder decoder;
    readonly IEncoder encoder;
    /// <summary>
    /// These are the kinds a client sends. The ones it receives are the cases in OnReceived, and
    /// the two sets differ: a server answers with ack or fail, a client with response.
    /// </summary>
    readonly StringValue authorize = new("authorize");
    readonly StringValue response = new("response");
    readonly StringValue request = new("request");

    public TransportClientUdpProtocol(IClientUdpTransport transport, IDecoder decoder, IEncoder encoder)
    {
        (this.transport, this.decoder, this.encoder) = (transport, decoder, encoder);
        transport.Connected += (_, address) => Connected?.Invoke(this, address);
        transport.Disconnected += (_, address) => Disconnected?.Invoke(this, address);
        transport.Received += OnReceived;
        // The arguments of Invoke are evaluated only if there is a subscriber, so without one the
        // bytes are not even decoded.
        transport.UnreliableReceived += (_, address, bytes) =>
            UnreliableRequestReceived?.Invoke(this, address, decoder.Decode(bytes));
        transport.QualityUpdated += (_, address, roundTripTime, packetLoss) =>
            QualityUpdated?.Invoke(this, address, roundTripTime, packetLoss);
        // The four counters are all int, so a swapped pair would still compile; keep the order of
        // the delegate.
        transport.StatisticUpdated += (_, address, sent, lost, incoming, outgoing) =>
            StatisticUpdated?.Invoke(this, address, sent, lost, incoming, outgoing);
        transport.Error += _ => Error?.Invoke(this);
        transport.Stopped += _ => Stopped?.Invoke(this);
    }

    public event ProtocolConnectedHandler? Connected;
    public event ProtocolDisconnectedHandler? Disconnected;
    public event ProtocolAuthorizedHandler? Authorized;
    public event ProtocolRequestReceivedHandler? RequestReceived;
    public event ProtocolUnreliableRequestReceivedHandler? UnreliableRequestReceived;
    public event ProtocolResponseReceivedHandler? AckReceived;
    public event ProtocolResponseReceivedHandler? FailReceived;
    public event ProtocolErrorReceivedHandler? ErrorReceived;
    public event ProtocolQualityUpdatedHandler? QualityUpdated;
    public event ProtocolStatisticUpdatedHandler? StatisticUpdated;
    public event ProtocolErrorHandler? Error;
    public event ProtocolStoppedHandler? Stopped;

    public bool Start() => transport.Start();

    public void Stop() => transport.Stop();

    public void Update() => transport.Update();

    public void Connect(string host, int port, int startRtt) => transport.Connect(host, port, startRtt);

    public void Disconnect(string address) => transport.Disconnect(address);

    public void DisconnectLater(string address) => transport.DisconnectLater(address);

    public void Authorize(string address, string destination, string peer, string token) =>
        Send(address, [authorize, new StringValue(destination), new StringValue(peer), new StringValue(token)]);

    public void Request(string address, long id, IValue value) => Send(address, [request, new LongValue(id), value]);

    /// <summary>
    /// Sends the value without a kind or an id, so no AckReceived or FailReceived can be matched to
    /// it.
    /// </summary>
    public void UnreliableRequest(string address, IValue value) =>
        transport.UnreliableSend(address, encoder.Encode(value));

    public void Response(string address, long id, IValue value) => Send(address, [response, new LongValue(id), value]);

    void Send(string address, List<IValue> message) => transport.Send(address, encoder.Encode(new ListValue(message)));

    void OnReceived(IClientUdpTransport sender, string address, byte[] bytes)
    {
        var message = decoder.Decode(bytes);
        // A kind without a case is ignored. For example, [ack, 7, value] raises AckReceived with
        // id 7, while authorized needs no further elements and error has its value at index 1, as
        // it carries no id.
        switch (message[0].AsString())
        {
            case "request":
                RequestReceived?.Invoke(this, address, message[1].AsLong(), message[2]);
                break;
            case "ack":
                AckReceived?.Invoke(this, address, message[1].AsLong(), message[2]);
                break;
            case "fail":
                FailReceived?.Invoke(this, address, message[1].AsLong(), message[2]);
                break;
            case "authorized":
                Authorized?.Invoke(this, address);
                break;
            case "error":
                ErrorReceived?.Invoke(this, address, message[1]);
                break;
        }
    }
}
