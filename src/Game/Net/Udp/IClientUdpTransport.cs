namespace Emberhold.Game.Net.Udp;

public delegate void TransportConnectedHandler(IClientUdpTransport transport, string address);

public delegate void TransportDisconnectedHandler(IClientUdpTransport transport, string address);

public delegate void TransportReceivedHandler(IClientUdpTransport transport, string address, byte[] bytes);

/// <param name="packetLoss">In percent.</param>
public delegate void TransportQualityUpdatedHandler(
    IClientUdpTransport transport,
    string address,
    int roundTripTime,
    float packetLoss
);

public delegate void TransportStatisticUpdatedHandler(
    IClientUdpTransport transport,
    string address,
    int packetsSent,
    int packetsLost,
    int incomingDataTotal,
    int outgoingDataTotal
);

public delegate void TransportErrorHandler(IClientUdpTransport transport);

public delegate void TransportStoppedHandler(IClientUdpTransport transport);

/// <summary>
/// Carries byte arrays to servers and back. An address is the host's text followed at once by the port. Nothing here
/// waits; all events come out of <see cref="Update"/>, on the thread that calls it.
/// </summary>
public interface IClientUdpTransport
{
    event TransportConnectedHandler? Connected;
    event TransportDisconnectedHandler? Disconnected;
    event TransportReceivedHandler? Received;
    event TransportReceivedHandler? UnreliableReceived;
    event TransportQualityUpdatedHandler? QualityUpdated;
    event TransportStatisticUpdatedHandler? StatisticUpdated;
    event TransportErrorHandler? Error;

    /// <summary>The last event of a run, after a disconnect for each address. From then on it can start again.</summary>
    event TransportStoppedHandler? Stopped;

    /// <summary>False when it runs already.</summary>
    bool Start();

    void Stop();

    void Update();

    /// <param name="startRtt">A round-trip time in milliseconds to begin with, or 0.</param>
    void Connect(string host, int port, int startRtt);

    void Disconnect(string address);

    /// <summary>Disconnects after everything that was sent before has arrived.</summary>
    void DisconnectLater(string address);

    void Send(string address, byte[] bytes);

    void UnreliableSend(string address, byte[] bytes);
}
