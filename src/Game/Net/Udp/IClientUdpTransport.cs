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
/// Non-blocking transport for byte messages. An address is the host name concatenated with the port. Events are raised
/// inside <see cref="Update"/>, on the calling thread.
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

    /// <summary>Raised last, after a disconnect for every address. The transport can then be restarted.</summary>
    event TransportStoppedHandler? Stopped;

    /// <summary>Returns false if already running.</summary>
    bool Start();

    void Stop();

    void Update();

    /// <summary>Starts connecting.</summary>
    /// <param name="startRtt">Initial round-trip time in milliseconds, or 0.</param>
    void Connect(string host, int port, int startRtt);

    void Disconnect(string address);

    /// <summary>Disconnects after all queued messages have been delivered.</summary>
    void DisconnectLater(string address);

    void Send(string address, byte[] bytes);

    void UnreliableSend(string address, byte[] bytes);
}
