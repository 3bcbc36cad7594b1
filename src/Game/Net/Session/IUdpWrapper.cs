using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Net.Session;

/// <summary>How far the transport is with one connection.</summary>
public enum UdpConnectState
{
    Disconnected = 0,
    Connecting = 1,

    /// <summary>A disconnect was asked while connecting.</summary>
    ConnectingDisconnect = 2,

    /// <summary>A close was asked while connecting.</summary>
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

/// <summary>
/// One named connection that looks after itself: it authorises, comes back after a loss and gives up after too many.
/// </summary>
public interface IUdpWrapper
{
    event Action? Connecting;

    /// <summary>It ended for good, with the reason.</summary>
    event Action<string>? Closed;
    event Action? Authorized;

    /// <summary>It was authorised and got lost.</summary>
    event Action? Disconnected;
    event Action<IValue, ICallbacks>? RequestReceived;

    /// <summary>The round-trip time in milliseconds.</summary>
    event Action<int>? LatencyUpdated;

    /// <summary>Fails at once while not authorised.</summary>
    void SendMessage(Message message, ICallbacks callbacks);

    void SendUnreliableMessage(Message message);

    void Update();

    /// <param name="defaultPing">The round-trip time to begin with as long as none was measured.</param>
    void Connect(string address, int port, string destination, string peer, string token, int defaultPing);

    int LastPing { get; }

    void Close(string reason);

    void ClearCounters();

    void Disconnect();

    /// <summary>The transport runs again.</summary>
    /// <param name="force">Connect also when closed.</param>
    void Start(bool force);

    /// <summary>The transport stops: what comes of it from now on is its end, not a loss.</summary>
    void Stopped();

    INetworkStatistic Statistic { get; }

    bool IsAuthenticated { get; }

    string Connection { get; }

    UdpConnectState ConnectState { get; }
}
