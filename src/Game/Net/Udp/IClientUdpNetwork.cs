using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Udp;

public delegate void NetworkHandler(IClientUdpNetwork network, string connection);

public delegate void NetworkRequestReceivedHandler(
    IClientUdpNetwork network,
    string connection,
    IValue value,
    ICallbacks callbacks
);

public delegate void NetworkUnreliableRequestReceivedHandler(
    IClientUdpNetwork network,
    string connection,
    IValue value
);

public delegate void NetworkErrorReceivedHandler(IClientUdpNetwork network, string connection, IValue reason);

/// <param name="packetLoss">In percent.</param>
public delegate void NetworkQualityUpdatedHandler(
    IClientUdpNetwork network,
    string connection,
    int roundTripTime,
    float packetLoss
);

public delegate void NetworkStatisticUpdatedHandler(
    IClientUdpNetwork network,
    string connection,
    int packetsSent,
    int packetsLost,
    int incomingDataTotal,
    int outgoingDataTotal
);

public delegate void NetworkErrorHandler(IClientUdpNetwork network);

public delegate void NetworkStoppedHandler(IClientUdpNetwork network);

/// <summary>
/// Connections by name, and requests that each end once: answered, refused, timed out or cut off. All events and answers
/// come out of <see cref="Update"/>, but for a request on a name that is not connected, which fails inside the call.
/// </summary>
public interface IClientUdpNetwork
{
    event NetworkHandler? Connected;

    /// <summary>The connection's open requests have failed by now, and its name is free.</summary>
    event NetworkHandler? Disconnected;

    event NetworkHandler? Authorized;

    /// <summary>The server asks something; the answer may come at once or later.</summary>
    event NetworkRequestReceivedHandler? RequestReceived;
    event NetworkUnreliableRequestReceivedHandler? UnreliableRequestReceived;
    event NetworkErrorReceivedHandler? ErrorReceived;
    event NetworkQualityUpdatedHandler? QualityUpdated;
    event NetworkStatisticUpdatedHandler? StatisticUpdated;
    event NetworkErrorHandler? Error;
    event NetworkStoppedHandler? Stopped;

    /// <summary>False when it runs already.</summary>
    bool Start();

    void Stop();

    void Update();

    /// <param name="startRtt">A round-trip time in milliseconds to begin with, or 0.</param>
    /// <exception cref="ArgumentException">The name or the address is in use.</exception>
    void Connect(string connection, string address, int port, int startRtt);

    void Disconnect(string connection);

    /// <summary>Disconnects after everything that was sent before has arrived.</summary>
    void DisconnectLater(string connection);

    void Authorize(string connection, string destination, string peer, string token);

    void Request(string connection, IValue value, ICallbacks callbacks);

    /// <summary>May get lost, and is never answered.</summary>
    void UnreliableRequest(string connection, IValue value);
}
