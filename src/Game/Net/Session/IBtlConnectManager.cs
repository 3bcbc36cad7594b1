using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Net.Session;

public delegate void BtlConnectManagerHandler();

public delegate void BtlConnectManagerClosedHandler(string reason);

public delegate void BtlConnectManagerDoubleHandler(double value);

public delegate void BtlConnectManagerAuthHandler(string uid, IValue authorizationInfo);

/// <summary>
/// The client's session with the game server: account creation, authorization and requests. All events are raised on
/// the main thread.
/// </summary>
public interface IBtlConnectManager
{
    /// <summary>Raised when the session ends. There are no further retries, except on resuming from a pause.</summary>
    event BtlConnectManagerClosedHandler? OnClosed;

    /// <summary>Raised when a re-authorization starts, but not for the first authorization.</summary>
    event BtlConnectManagerHandler? OnStartAuthenticated;
    event BtlConnectManagerHandler? OnAuthenticated;
    event BtlConnectManagerHandler? OnUserConnecting;

    /// <summary>Raised when the session is ready to create or authorize an account.</summary>
    event BtlConnectManagerHandler? OnConnected;

    /// <summary>Raised with the server time in Unix seconds.</summary>
    event BtlConnectManagerDoubleHandler? OnTsReceive;

    /// <summary>Raised when the gateway returns an account.</summary>
    event BtlConnectManagerAuthHandler? OnGetAuth;

    bool IsAuthenticated { get; }

    INetworkStatistic Statistic { get; }

    void Connect();

    void Generate();

    void Migrate(string uid, string auth);

    void Authorize(string uid, IValue auth);

    void Update();

    /// <summary>Queues a request until the connection is authorized.</summary>
    void AddRequest(ISocketRequest request);

    void ResetConnection();

    void Close();

    /// <summary>Sends immediately, or fails immediately if not authorized.</summary>
    void SendMessage(Message message, ICallbacks callbacks);

    void Dispose();

    /// <summary>Stops the transport until <see cref="Unpause"/>. Requests wait meanwhile.</summary>
    void Pause();

    void Unpause();

    IClientUdpNetwork UdpNetworkClient { get; }

    IUdpWrapper UdpUserWrapper { get; }

    bool IsTransportStopped { get; }

    // Number of attempts that each step took; raised once per session.
    event Action<int>? LogGenerated;
    event Action<int>? LogMigrated;
    event Action<int>? LogChannel;
    event Action<int>? LogUdpConnected;
    event Action<int>? LogUdpAuthenticated;
}
