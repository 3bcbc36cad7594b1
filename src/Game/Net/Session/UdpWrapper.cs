/*
 * Keeps one named connection going on a network layer that serves several, so each network handler
 * first compares the connection name. Connect opens the transport, the network's Connected event
 * starts authorization, and only its Authorized event lets messages out. A lost connection is
 * reopened at once until the attempt limit is passed. An "already_connected" refusal is instead
 * retried after a delay, and both that delay and the authorization timeout advance only when
 * Update is called. Closing ends in the Closed event, which may have to wait until the network
 * reports the disconnect.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Udp;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Net.Session;

/// <summary>State machine of one named connection on a shared network layer.</summary>
public sealed class UdpWrapper : IUdpWrapper
{
    const string AlreadyConnected = "already_connected";
    const string Lost = "disconnected";
    const double StatisticWindow = 60_000;

    static readonly StringValue NotConnected = new("not_connected");

    readonly IClientUdpNetwork udpNetworkClient;
    readonly IAnalyticsManager? analyticsManager;
    readonly INow now;
    readonly NetworkStatistic statistic;
    readonly ReplicationSettings settings = new();
    readonly ConnectionParams @params;
    readonly LogCounter connectCounter;
    readonly LogCounter authCounter;

    UdpAuthorizeState authorizeState = UdpAuthorizeState.NotAuthorized;
    bool isTransportStopped;
    /// <summary>
    /// Kept in a field because a close can finish later, in OnUdpDisconnected, where the reason is
    /// no longer at hand.
    /// </summary>
    string closeReason = "";

    // Target and credentials of the next attempt.
    string address = "";
    int port;
    string destination = "";
    string peer = "";
    string token = "";

    // Attempts since the last success.
    int currentReconnectCount;
    int currentReauthCount;

    /// <summary>
    /// Reading of the clock at the last authorization request. Both the timeout and the retry delay
    /// in Update are measured from it.
    /// </summary>
    double lastStartAuthorize;
    /// <summary>
    /// Set by an "already_connected" error and cleared by a success, a new connection or
    /// ClearCounters.
    /// </summary>
    bool isNeedReauth;

    /// <summary>Creates a closed connection.</summary>
    /// <param name="now">A monotonic clock.</param>
    public UdpWrapper(
        IClientUdpNetwork udpNetworkClient,
        IAnalyticsManager? analyticsManager,
        string connection,
        INow now,
        ConnectionParams connectionParams,
        LogCounter connectCounter,
        LogCounter authCounter
    )
    {
        this.udpNetworkClient = udpNetworkClient;
        this.analyticsManager = analyticsManager;
        Connection = connection;
        this.now = now;
        @params = connectionParams;
        this.connectCounter = connectCounter;
        this.authCounter = authCounter;
        statistic = new NetworkStatistic(now, udpNetworkClient, connection, StatisticWindow);
        // The handlers stay attached after a close, so Connect or Start can reuse a closed
        // connection.
        udpNetworkClient.Connected += OnConnected;
        udpNetworkClient.Disconnected += OnUdpDisconnected;
        udpNetworkClient.Authorized += OnAuthorized;
        udpNetworkClient.ErrorReceived += OnUdpErrorReceived;
        udpNetworkClient.RequestReceived += OnUdpRequestReceived;
        udpNetworkClient.QualityUpdated += OnQualityUpdated;
    }

    public event Action? Connecting;
    public event Action<string>? Closed;
    public event Action? Authorized;
    public event Action? Disconnected;
    public event Action<IValue, ICallbacks>? RequestReceived;
    public event Action<int>? LatencyUpdated;

    public int LastPing { get; private set; }

    public INetworkStatistic Statistic => statistic;

    public bool IsAuthenticated => authorizeState == UdpAuthorizeState.Authorized;

    public string Connection { get; }

    public UdpConnectState ConnectState { get; private set; } = UdpConnectState.Closed;

    /// <summary>Messages that arrive while this is false belong to a stale connection.</summary>
    bool IsOpen => ConnectState == UdpConnectState.Connected && !isTransportStopped;

    /// <summary>
    /// The target is stored in every state. During an attempt nothing else happens here, and
    /// Authorize picks up the new credentials once the network connects. On an open connection,
    /// Authorize sends them only if it is neither authorized nor waiting for an answer.
    /// </summary>
    public void Connect(string address, int port, string destination, string peer, string token, int defaultPing)
    {
        (this.address, this.port, this.destination, this.peer, this.token) = (address, port, destination, peer, token);
        switch (ConnectState)
        {
            case UdpConnectState.Disconnected or UdpConnectState.Closed:
                ClearCounters();
                UdpConnect(LastPing == 0 ? defaultPing : LastPing);
                break;
            case UdpConnectState.Connected:
                Authorize();
                break;
        }
    }

    public void SendMessage(Message message, ICallbacks callbacks)
    {
        if (!IsAuthenticated)
        {
            callbacks.Fail(NotConnected);
            return;
        }
        // Closing is passed along so that the callbacks of a single request can shut down the
        // whole connection with a reason.
        var timed = new TimeoutCallbacks(analyticsManager, message.Type, callbacks, Closing);
        analyticsManager?.SendRequestTrack(message.Type, "send");
        udpNetworkClient.Request(Connection, message.To(settings), timed);
    }

    public void SendUnreliableMessage(Message message)
    {
        if (!IsAuthenticated)
            return;
        analyticsManager?.SendRequestTrack(message.Type, "usend");
        udpNetworkClient.UnreliableRequest(Connection, message.To(settings));
    }

    public void Update()
    {
        if (!IsOpen)
            return;
        // With a retry delay of 2000, a request started at 10000 and refused at 10300 is repeated
        // by the first Update after 12000, not after 12300.
        var waited = now.Get - lastStartAuthorize;
        if (authorizeState == UdpAuthorizeState.Authorizing && waited >= @params.UdpClientAuthorizeTimeout)
            Closing("close_waiter");
        else if (isNeedReauth && waited > @params.UdpReauthDelay)
            Reauthenticate();
    }

    public void Close(string reason)
    {
        closeReason = reason;
        // An attempt in progress is only marked. If it then fails, OnUdpDisconnected sees the mark
        // and closes with the stored reason instead of reconnecting.
        if (ConnectState == UdpConnectState.Connecting)
            ConnectState = UdpConnectState.ConnectingClose;
        else
            Closing(reason);
    }

    /// <summary>
    /// Does not end the connection for good: unless a close is under way, the reported disconnect
    /// is handled as a loss and leads to a reconnect. Use Close to stay closed.
    /// </summary>
    public void Disconnect()
    {
        if (ConnectState == UdpConnectState.Connecting)
            ConnectState = UdpConnectState.ConnectingDisconnect;
        else
            udpNetworkClient.Disconnect(Connection);
    }

    public void ClearCounters()
    {
        currentReconnectCount = 0;
        currentReauthCount = 0;
        isNeedReauth = false;
    }

    /// <summary>
    /// Resumes after Stopped. Any state but Closed is treated as a lost connection and reconnects
    /// to the stored target; a closed one reopens only with force.
    /// </summary>
    public void Start(bool force)
    {
        ClearCounters();
        // Must precede the reconnect, because OnConnected ignores events while the flag is set.
        isTransportStopped = false;
        if (ConnectState != UdpConnectState.Closed)
            OnDisconnected();
        else if (force)
            UdpConnect(LastPing);
    }

    /// <summary>
    /// Leaves the state as it is, but Update and most network events are ignored until Start, and a
    /// close finishes without waiting for the network.
    /// </summary>
    public void Stopped() => isTransportStopped = true;

    void UdpConnect(int startPing)
    {
        if (ConnectState is not (UdpConnectState.Closed or UdpConnectState.Disconnected))
            return;
        ConnectState = UdpConnectState.Connecting;
        connectCounter.Inc();
        try
        {
            udpNetworkClient.Connect(Connection, address, port, startPing);
            Connecting?.Invoke();
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            // A throw counts as a lost connection, so the retry is immediate and recursive. The
            // attempt limit ends the recursion.
            OnDisconnected();
        }
    }

    void Authorize()
    {
        if (!IsOpen || authorizeState != UdpAuthorizeState.NotAuthorized)
            return;
        authorizeState = UdpAuthorizeState.Authorizing;
        lastStartAuthorize = now.Get;
        authCounter.Inc();
        udpNetworkClient.Authorize(Connection, destination, peer, token);
    }

    void Reauthenticate()
    {
        // With a limit of 3, the first three calls go on to Authorize and the fourth closes.
        if (++currentReauthCount > @params.UdpUserReconnectCount)
            Closing(AlreadyConnected);
        else
            Authorize();
    }

    void Closing(string reason)
    {
        if (ConnectState is UdpConnectState.Closing or UdpConnectState.Closed)
            return;
        closeReason = reason;
        if (!isTransportStopped && ConnectState is UdpConnectState.Connected or UdpConnectState.Connecting)
        {
            // Set before Disconnect, which would otherwise only mark a connecting attempt. It also
            // tells OnUdpDisconnected to finish the close rather than reconnect.
            ConnectState = UdpConnectState.Closing;
            Disconnect();
        }
        else
        {
            // There is no live transport to wait for, so Closed is raised right away.
            EndClose();
        }
    }

    void EndClose()
    {
        ConnectState = UdpConnectState.Closed;
        authorizeState = UdpAuthorizeState.NotAuthorized;
        Closed?.Invoke(closeReason);
    }

    void OnConnected(IClientUdpNetwork network, string connection)
    {
        if (connection != Connection || isTransportStopped)
            return;
        connectCounter.Call();
        // Authorize checks IsOpen, so the state has to change first.
        ConnectState = UdpConnectState.Connected;
        isNeedReauth = false;
        Authorize();
    }

    void OnAuthorized(IClientUdpNetwork network, string connection)
    {
        if (connection != Connection || !IsOpen)
            return;
        authCounter.Call();
        ClearCounters();
        authorizeState = UdpAuthorizeState.Authorized;
        Authorized?.Invoke();
    }

    void OnUdpErrorReceived(IClientUdpNetwork network, string connection, IValue reason)
    {
        if (connection != Connection || !IsOpen)
            return;
        // Any error revokes the authorization. Authorize would also refuse to run again from
        // another state.
        authorizeState = UdpAuthorizeState.NotAuthorized;
        var text = reason.AsString("");
        if (text == AlreadyConnected)
            isNeedReauth = true;
        else
            Closing(text);
    }

    void OnUdpDisconnected(IClientUdpNetwork network, string connection)
    {
        if (connection != Connection)
            return;
        if (ConnectState == UdpConnectState.Closing)
        {
            EndClose();
            return;
        }
        if (isTransportStopped)
            return;
        if (ConnectState == UdpConnectState.ConnectingClose)
            Closing(closeReason);
        else
            OnDisconnected();
    }

    void OnDisconnected()
    {
        // Read before the reset below, so that Disconnected is raised only for a connection that
        // had been authorized.
        var wasAuthenticated = IsAuthenticated;
        ConnectState = UdpConnectState.Disconnected;
        authorizeState = UdpAuthorizeState.NotAuthorized;
        if (wasAuthenticated)
            Disconnected?.Invoke();
        // Only an authorization or an explicit Connect or Start resets this count, so connections
        // that drop before authorizing use it up too. With a limit of 3, the fourth loss in a row
        // closes.
        if (++currentReconnectCount > @params.UdpUserReconnectCount)
            Closing(Lost);
        else
            UdpConnect(LastPing);
    }

    void OnUdpRequestReceived(IClientUdpNetwork network, string connection, IValue value, ICallbacks callbacks)
    {
        if (connection == Connection)
            RequestReceived?.Invoke(value, callbacks);
    }

    void OnQualityUpdated(IClientUdpNetwork network, string connection, int roundTripTime, float packetLoss)
    {
        if (connection != Connection)
            return;
        // Raised before LastPing changes, so a subscriber that reads LastPing still sees the
        // previous value.
        LatencyUpdated?.Invoke(roundTripTime);
        // Also serves as the starting ping of the next connection attempt.
        LastPing = roundTripTime;
        statistic.SetLatency(roundTripTime, packetLoss);
    }
}
