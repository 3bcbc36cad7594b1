/*
 * Offers named connections on top of a protocol that knows only addresses. Connect creates one
 * peer and enters it in two maps, by name for outgoing calls and by address for incoming events,
 * and the peer stays in both until the protocol reports the disconnect. Outgoing calls look up the
 * name and pass the peer's address down; incoming events look up the address and are raised again
 * with the name, while replies go to the peer that took the request. Update must be called
 * regularly, as it both delivers events and fails requests that have timed out.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Udp;

/// <summary>Maps connection names to protocol addresses and tracks pending requests.</summary>
public sealed class ProtocolClientUdpNetwork : IClientUdpNetwork
{
    static readonly StringValue NotConnectedMessage = new("not_connected");

    readonly IClientUdpProtocol protocol;
    readonly INow now;
    readonly int timeout;
    readonly Dictionary<string, ClientPeer> fromConnection = [];
    readonly Dictionary<string, ClientPeer> fromAddress = [];
    /// <summary>
    /// Reused by each Update to avoid a new list per call. Update must therefore not be called from
    /// a timeout callback: clearing the list would break the running loop.
    /// </summary>
    readonly List<ClientPeer> updated = [];

    /// <summary>Subscribes to the protocol.</summary>
    /// <param name="now">A monotonic clock: a wall clock jump would time out every pending request.</param>
    /// <param name="timeout">Request timeout in milliseconds.</param>
    public ProtocolClientUdpNetwork(IClientUdpProtocol protocol, INow now, int timeout)
    {
        (this.protocol, this.now, this.timeout) = (protocol, now, timeout);
        protocol.Connected += OnConnected;
        protocol.Disconnected += OnDisconnected;
        protocol.Authorized += OnAuthorized;
        protocol.RequestReceived += OnRequestReceived;
        protocol.UnreliableRequestReceived += OnUnreliableRequestReceived;
        protocol.AckReceived += OnAckReceived;
        protocol.FailReceived += OnFailReceived;
        protocol.ErrorReceived += OnErrorReceived;
        protocol.QualityUpdated += OnQualityUpdated;
        protocol.StatisticUpdated += OnStatisticUpdated;
        // Error and Stopped concern the whole protocol and carry no address, so they need no
        // lookup.
        protocol.Error += _ => Error?.Invoke(this);
        protocol.Stopped += _ => Stopped?.Invoke(this);
    }

    public event NetworkHandler? Connected;
    public event NetworkHandler? Disconnected;
    public event NetworkHandler? Authorized;
    public event NetworkRequestReceivedHandler? RequestReceived;
    public event NetworkUnreliableRequestReceivedHandler? UnreliableRequestReceived;
    public event NetworkErrorReceivedHandler? ErrorReceived;
    public event NetworkQualityUpdatedHandler? QualityUpdated;
    public event NetworkStatisticUpdatedHandler? StatisticUpdated;
    public event NetworkErrorHandler? Error;
    public event NetworkStoppedHandler? Stopped;

    public bool Start() => protocol.Start();

    public void Stop() => protocol.Stop();

    public void Update()
    {
        // Deliver what has arrived first, so that a reply received in this call counts before its
        // request is checked for a timeout.
        protocol.Update();

        // Iterate a snapshot: a callback may connect or disconnect.
        updated.Clear();
        updated.AddRange(fromConnection.Values);
        foreach (var peer in updated)
            peer.FailTimedOut();
    }

    public void Connect(string connection, string address, int port, int startRtt)
    {
        // Must match the transport's address format, or no event would find this peer.
        var key = address + port;
        // Check both maps before changing either, so that a refused call leaves them in step. A
        // name stays taken after Disconnect until the disconnect event has come in.
        if (fromConnection.ContainsKey(connection) || fromAddress.ContainsKey(key))
            throw new ArgumentException($"{connection} or {key} is connected already");
        var peer = new ClientPeer(protocol, key, now, timeout, connection);
        // Register the peer before connecting, so that an event for this address finds it however
        // early it comes.
        fromAddress.Add(key, peer);
        fromConnection.Add(connection, peer);
        protocol.Connect(address, port, startRtt);
    }

    public void Disconnect(string connection)
    {
        // Only asks for the disconnect; OnDisconnected removes the peer. An unknown name is
        // ignored.
        if (fromConnection.TryGetValue(connection, out var peer))
            protocol.Disconnect(peer.Address);
    }

    public void DisconnectLater(string connection)
    {
        if (fromConnection.TryGetValue(connection, out var peer))
            protocol.DisconnectLater(peer.Address);
    }

    public void Authorize(string connection, string destination, string peer, string token)
    {
        if (fromConnection.TryGetValue(connection, out var known))
            protocol.Authorize(known.Address, destination, peer, token);
    }

    public void Request(string connection, IValue value, ICallbacks callbacks)
    {
        // Without a connection the callback fails at once, before this method returns.
        if (fromConnection.TryGetValue(connection, out var peer))
            peer.Request(value, callbacks);
        else
            callbacks.Fail(NotConnectedMessage);
    }

    public void UnreliableRequest(string connection, IValue value)
    {
        if (fromConnection.TryGetValue(connection, out var peer))
            protocol.UnreliableRequest(peer.Address, value);
    }

    /// <summary>
    /// Called by UdpNetworkCallbacks when a server request is answered. The name is looked up only
    /// now, so the answer is dropped if no connection has that name any more.
    /// </summary>
    internal void Response(string connection, long id, IValue value)
    {
        if (fromConnection.TryGetValue(connection, out var peer))
            protocol.Response(peer.Address, id, value);
    }

    void OnConnected(IClientUdpProtocol sender, string address)
    {
        if (fromAddress.TryGetValue(address, out var peer))
            Connected?.Invoke(this, peer.Connection);
    }

    void OnDisconnected(IClientUdpProtocol sender, string address)
    {
        if (fromAddress.Remove(address, out var peer))
        {
            // Clear both maps before running outside code: a request made from a callback then
            // fails as not connected, and a Disconnected handler can connect under the same name
            // again.
            fromConnection.Remove(peer.Connection);
            peer.FailAll();
            Disconnected?.Invoke(this, peer.Connection);
        }
    }

    void OnAuthorized(IClientUdpProtocol sender, string address)
    {
        if (fromAddress.TryGetValue(address, out var peer))
            Authorized?.Invoke(this, peer.Connection);
    }

    void OnRequestReceived(IClientUdpProtocol sender, string address, long id, IValue value)
    {
        // The callbacks object holds the name and the id, so a handler may answer later.
        if (fromAddress.TryGetValue(address, out var peer))
            RequestReceived?.Invoke(this, peer.Connection, value, new UdpNetworkCallbacks(this, peer.Connection, id));
    }

    void OnUnreliableRequestReceived(IClientUdpProtocol sender, string address, IValue value)
    {
        if (fromAddress.TryGetValue(address, out var peer))
            UnreliableRequestReceived?.Invoke(this, peer.Connection, value);
    }

    /// <summary>
    /// A reply for an address that is no longer known is dropped; the peer went through FailAll
    /// when it was removed.
    /// </summary>
    void OnAckReceived(IClientUdpProtocol sender, string address, long id, IValue value) =>
        fromAddress.GetValueOrDefault(address)?.Ack(id, value);

    void OnFailReceived(IClientUdpProtocol sender, string address, long id, IValue value) =>
        fromAddress.GetValueOrDefault(address)?.Fail(id, value);

    void OnErrorReceived(IClientUdpProtocol sender, string address, IValue error)
    {
        if (fromAddress.TryGetValue(address, out var peer))
            ErrorReceived?.Invoke(this, peer.Connection, error);
    }

    void OnQualityUpdated(IClientUdpProtocol sender, string address, int roundTripTime, float packetLoss)
    {
        if (fromAddress.TryGetValue(address, out var peer))
            QualityUpdated?.Invoke(this, peer.Connection, roundTripTime, packetLoss);
    }

    void OnStatisticUpdated(
        IClientUdpProtocol sender,
        string address,
        int packetsSent,
        int packetsLost,
        int incomingDataTotal,
        int outgoingDataTotal
    )
    {
        if (fromAddress.TryGetValue(address, out var peer))
            StatisticUpdated?.Invoke(
                this,
                peer.Connection,
                packetsSent,
                packetsLost,
                incomingDataTotal,
                outgoingDataTotal
            );
    }
}
