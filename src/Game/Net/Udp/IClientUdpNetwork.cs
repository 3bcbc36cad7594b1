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
/// Named connections with requests that each complete exactly once: acknowledged, rejected, timed out or disconnected.
/// Events and callbacks run inside <see cref="Update"/>, except that a request on an unknown connection fails
/// synchronously.
/// </summary>
public interface IClientUdpNetwork
{
    event NetworkHandler? Connected;

    /// <summary>Raised after the connection's pending requests have failed and its name has been released.</summary>
    event NetworkHandler? Disconnected;

    event NetworkHandler? Authorized;

    /// <summary>Raised for a server request, which may be answered immediately or later.</summary>
    event NetworkRequestReceivedHandler? RequestReceived;
    event NetworkUnreliableRequestReceivedHandler? UnreliableRequestReceived;
    event NetworkErrorReceivedHandler? ErrorReceived;
    event NetworkQualityUpdatedHandler? QualityUpdated;
    event NetworkStatisticUpdatedHandler? StatisticUpdated;
    event NetworkErrorHandler? Error;
    event NetworkStoppedHandler? Stopped;

    /// <summary>Returns false if already running.</summary>
    bool Start();

    void Stop();

    void Update();

    /// <summary>Starts connecting.</summary>
    /// <param name="startRtt">Initial round-trip time in milliseconds, or 0.</param>
    /// <exception cref="ArgumentException">The name or the address is in use.</exception>
    void Connect(string connection, string address, int port, int startRtt);

    void Disconnect(string connection);

    /// <summary>Disconnects after all queued messages have been delivered.</summary>
    void DisconnectLater(string connection);

    void Authorize(string connection, string destination, string peer, string token);

    void Request(string connection, IValue value, ICallbacks callbacks);

    /// <summary>Sends an unreliable message that has no response.</summary>
    void UnreliableRequest(string connection, IValue value);
}
