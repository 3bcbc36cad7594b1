using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Net.Session;

/// <summary>Transport state of a connection.</summary>
public enum UdpConnectState
{
    Disconnected = 0,
    Connecting = 1,

    /// <summary>A disconnect was requested while connecting.</summary>
    ConnectingDisconnect = 2,

    /// <summary>A close was requested while connecting.</summary>
    ConnectingClose = 3,
    Connected = 4,
    Closing = 5,
    Closed = 6,
}

public enum UdpAuthorizeState
{
    NotAuthorized = 0,
    Authorizing = 1,
    Authorized = 2,
}

/// <summary>A named connection that authorizes and reconnects automatically, up to a retry limit.</summary>
public interface IUdpWrapper
{
    event Action? Connecting;

    /// <summary>Raised with the reason when the connection closes for good.</summary>
    event Action<string>? Closed;
    event Action? Authorized;

    /// <summary>Raised when an authorized connection is lost.</summary>
    event Action? Disconnected;
    event Action<IValue, ICallbacks>? RequestReceived;

    /// <summary>Raised with the round-trip time in milliseconds.</summary>
    event Action<int>? LatencyUpdated;

    /// <summary>Fails immediately if not authorized.</summary>
    void SendMessage(Message message, ICallbacks callbacks);

    void SendUnreliableMessage(Message message);

    void Update();

    /// <summary>Connects and authorizes.</summary>
    /// <param name="defaultPing">Initial round-trip time, used until one is measured.</param>
    void Connect(string address, int port, string destination, string peer, string token, int defaultPing);

    int LastPing { get; }

    void Close(string reason);

    void ClearCounters();

    void Disconnect();

    /// <summary>Resumes after the transport has restarted.</summary>
    /// <param name="force">Connects even if closed.</param>
    void Start(bool force);

    /// <summary>Marks the transport as stopping, so that its disconnects do not trigger reconnects.</summary>
    void Stopped();

    INetworkStatistic Statistic { get; }

    bool IsAuthenticated { get; }

    string Connection { get; }

    UdpConnectState ConnectState { get; }
}
