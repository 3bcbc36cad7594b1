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
/// The client's one session with the game server, from the account to the authorised connection and the requests on it.
/// All events are raised on the main thread.
/// </summary>
public interface IBtlConnectManager
{
    /// <summary>The session ended. The manager does not try again by itself, unless the game is paused and goes on.</summary>
    event BtlConnectManagerClosedHandler? OnClosed;

    /// <summary>Another authorisation began; the first one is not told.</summary>
    event BtlConnectManagerHandler? OnStartAuthenticated;
    event BtlConnectManagerHandler? OnAuthenticated;
    event BtlConnectManagerHandler? OnUserConnecting;

    /// <summary>Ready to be asked for an account or to authorise one.</summary>
    event BtlConnectManagerHandler? OnConnected;

    /// <summary>The server's time, in seconds since 1970.</summary>
    event BtlConnectManagerDoubleHandler? OnTsReceive;

    /// <summary>The gateway gave an account.</summary>
    event BtlConnectManagerAuthHandler? OnGetAuth;

    bool IsAuthenticated { get; }

    INetworkStatistic Statistic { get; }

    void Connect();

    void Generate();

    void Migrate(string uid, string auth);

    void Authorize(string uid, IValue auth);

    void Update();

    /// <summary>The request waits for as long as it takes to be authorised.</summary>
    void AddRequest(ISocketRequest request);

    void ResetConnection();

    void Close();

    /// <summary>Sends at once, or fails at once.</summary>
    void SendMessage(Message message, ICallbacks callbacks);

    void Dispose();

    void Pause();

    void Unpause();

    IClientUdpNetwork UdpNetworkClient { get; }

    IUdpWrapper UdpUserWrapper { get; }

    bool IsTransportStopped { get; }

    // How many attempts a step took, told once a session.
    event Action<int>? LogGenerated;
    event Action<int>? LogMigrated;
    event Action<int>? LogChannel;
    event Action<int>? LogUdpConnected;
    event Action<int>? LogUdpAuthenticated;
}
