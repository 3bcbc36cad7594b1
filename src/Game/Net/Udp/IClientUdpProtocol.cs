/*
 * Defines the contract between the network layer, which works with connection names, and the byte
 * transport, which works with addresses. Callers start it, connect, and then keep calling Update,
 * because the transport raises its events inside that call and the protocol passes them on. An
 * address is the host name joined to the port, so "host" and 7000 give "host7000", and it
 * identifies the connection in both calls and events.
 */
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Udp;

public delegate void ProtocolConnectedHandler(IClientUdpProtocol protocol, string address);

public delegate void ProtocolDisconnectedHandler(IClientUdpProtocol protocol, string address);

public delegate void ProtocolAuthorizedHandler(IClientUdpProtocol protocol, string address);

/// <summary>
/// The id comes from the server and must be handed back to Response unchanged, so that the server
/// can match the answer.
/// </summary>
public delegate void ProtocolRequestReceivedHandler(IClientUdpProtocol protocol, string address, long id, IValue value);

public delegate void ProtocolUnreliableRequestReceivedHandler(
    IClientUdpProtocol protocol,
    string address,
    IValue value
);

public delegate void ProtocolResponseReceivedHandler(
    IClientUdpProtocol protocol,
    string address,
    long id,
    IValue value
);

public delegate void ProtocolErrorReceivedHandler(IClientUdpProtocol protocol, string address, IValue error);

/// <param name="packetLoss">In percent.</param>
public delegate void ProtocolQualityUpdatedHandler(
    IClientUdpProtocol protocol,
    string address,
    int roundTripTime,
    float packetLoss
);

/// <summary>
/// The numbers are totals since the connection began, not deltas, so a listener subtracts the
/// previous report itself.
/// </summary>
public delegate void ProtocolStatisticUpdatedHandler(
    IClientUdpProtocol protocol,
    string address,
    int packetsSent,
    int packetsLost,
    int incomingDataTotal,
    int outgoingDataTotal
);

public delegate void ProtocolErrorHandler(IClientUdpProtocol protocol);

public delegate void ProtocolStoppedHandler(IClientUdpProtocol protocol);

/// <summary>Message layer over the transport: authorization, requests and responses.</summary>
public interface IClientUdpProtocol
{
    event ProtocolConnectedHandler? Connected;
    event ProtocolDisconnectedHandler? Disconnected;
    event ProtocolAuthorizedHandler? Authorized;
    event ProtocolRequestReceivedHandler? RequestReceived;
    event ProtocolUnreliableRequestReceivedHandler? UnreliableRequestReceived;
    event ProtocolResponseReceivedHandler? AckReceived;
    event ProtocolResponseReceivedHandler? FailReceived;
    event ProtocolErrorReceivedHandler? ErrorReceived;
    event ProtocolQualityUpdatedHandler? QualityUpdated;
    event ProtocolStatisticUpdatedHandler? StatisticUpdated;
    event ProtocolErrorHandler? Error;
    event ProtocolStoppedHandler? Stopped;

    bool Start();

    /// <summary>
    /// Stopping ends with events: keep calling Update until Stopped, which follows a Disconnected
    /// for every address.
    /// </summary>
    void Stop();

    void Update();

    void Connect(string host, int port, int startRtt);

    void Disconnect(string address);

    void DisconnectLater(string address);

    void Authorize(string address, string destination, string peer, string token);

    /// <summary>
    /// The caller picks the id, which is the only link from a later AckReceived or FailReceived
    /// back to this request.
    /// </summary>
    void Request(string address, long id, IValue value);

    void UnreliableRequest(string address, IValue value);

    /// <summary>Responds to a server request.</summary>
    /// <param name="id">Id of the server's request.</param>
    void Response(string address, long id, IValue value);
}
