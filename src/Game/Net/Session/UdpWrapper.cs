using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Net.Session;

/// <summary>The connection over the network layer, where others may live beside it under other names.</summary>
public sealed class UdpWrapper : IUdpWrapper
{
    private const string AlreadyConnected = "already_connected";
    private const string Lost = "disconnected";
    private const double StatisticTime = 60_000;

    private static readonly StringValue NotConnected = new("not_connected");

    private readonly IClientUdpNetwork _udpNetworkClient;
    private readonly IAnalyticsManager _analyticsManager;
    private readonly INow _now;
    private readonly NetworkStatistic _statistic;
    private readonly ReplicationSettings _settings = new();
    private readonly ConnectionParams _params;
    private readonly LogCounter _connectCounter;
    private readonly LogCounter _authCounter;

    private UdpAuthorizeState _authorizeState = UdpAuthorizeState.NotAuthorized;
    private bool _isTransportStopped;
    private string _closeReason = "";

    // What the next attempt connects to, and as whom.
    private string _address = "";
    private int _port;
    private string _destination = "";
    private string _peer = "";
    private string _token = "";

    // Since the last success.
    private int _currentReconnectCount;
    private int _currentReauthCount;

    private double _lastStartAuthorize;
    private bool _isWaitingForAuthorization;
    private bool _isNeedReauth;

    /// <param name="now">A clock that only moves forward.</param>
    public UdpWrapper(
        IClientUdpNetwork udpNetworkClient,
        IAnalyticsManager analyticsManager,
        string connection,
        INow now,
        ConnectionParams connectionParams,
        LogCounter connectCounter,
        LogCounter authCounter
    )
    {
        _udpNetworkClient = udpNetworkClient;
        _analyticsManager = analyticsManager;
        Connection = connection;
        _now = now;
        _params = connectionParams;
        _connectCounter = connectCounter;
        _authCounter = authCounter;
        _statistic = new NetworkStatistic(now, udpNetworkClient, connection, StatisticTime);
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

    public INetworkStatistic Statistic => _statistic;

    public bool IsAuthenticated => _authorizeState == UdpAuthorizeState.Authorized;

    public string Connection { get; }

    public UdpConnectState ConnectState { get; private set; } = UdpConnectState.Closed;

    public void Connect(string address, int port, string destination, string peer, string token, int defaultPing)
    {
        (_address, _port, _destination, _peer, _token) = (address, port, destination, peer, token);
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
        var timed = new TimeoutCallbacks(_analyticsManager, message.Type, callbacks, Closing);
        _analyticsManager.SendRequestTrack(message.Type, "send");
        _udpNetworkClient.Request(Connection, message.To(_settings), timed);
    }

    public void SendUnreliableMessage(Message message)
    {
        if (!IsAuthenticated)
            return;
        _analyticsManager.SendRequestTrack(message.Type, "usend");
        _udpNetworkClient.UnreliableRequest(Connection, message.To(_settings));
    }

    public void Update()
    {
        var waited = _now.Get - _lastStartAuthorize;
        if (_isWaitingForAuthorization && waited >= _params.UdpClientAuthorizeTimeout)
            Closing("close_waiter");
        if (_isNeedReauth && waited > _params.UdpReauthDelay)
            Reauthenticate();
    }

    public void Close(string reason)
    {
        _closeReason = reason;
        if (ConnectState == UdpConnectState.Connecting)
            ConnectState = UdpConnectState.ConnectingClose;
        else
            Closing(reason);
    }

    public void Disconnect()
    {
        if (ConnectState == UdpConnectState.Connecting)
            ConnectState = UdpConnectState.ConnectingDisconnect;
        else
            _udpNetworkClient.Disconnect(Connection);
    }

    public void ClearCounters()
    {
        _currentReconnectCount = 0;
        _currentReauthCount = 0;
        StopWaiting();
    }

    public void Start(bool force)
    {
        ClearCounters();
        _isTransportStopped = false;
        if (ConnectState != UdpConnectState.Closed)
            OnDisconnected();
        else if (force)
            UdpConnect(LastPing);
    }

    public void Stopped() => _isTransportStopped = true;

    private void UdpConnect(int startPing)
    {
        if (ConnectState is not (UdpConnectState.Closed or UdpConnectState.Disconnected))
            return;
        ConnectState = UdpConnectState.Connecting;
        _connectCounter.Inc();
        try
        {
            _udpNetworkClient.Connect(Connection, _address, _port, startPing);
            Connecting?.Invoke();
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            OnDisconnected();
        }
    }

    private void Authorize()
    {
        if (_isTransportStopped || _authorizeState != UdpAuthorizeState.NotAuthorized)
            return;
        _authorizeState = UdpAuthorizeState.Authorizing;
        _isWaitingForAuthorization = true;
        _lastStartAuthorize = _now.Get;
        _authCounter.Inc();
        _udpNetworkClient.Authorize(Connection, _destination, _peer, _token);
    }

    private void Reauthenticate()
    {
        if (++_currentReauthCount > _params.UdpUserReconnectCount)
            Closing(AlreadyConnected);
        else
            Authorize();
    }

    private void Closing(string reason)
    {
        if (ConnectState is UdpConnectState.Closing or UdpConnectState.Closed)
            return;
        StopWaiting();
        _closeReason = reason;
        if (!_isTransportStopped && ConnectState is UdpConnectState.Connected or UdpConnectState.Connecting)
        {
            ConnectState = UdpConnectState.Closing;
            Disconnect();
        }
        else
        {
            EndClose();
        }
    }

    private void EndClose()
    {
        ConnectState = UdpConnectState.Closed;
        _authorizeState = UdpAuthorizeState.NotAuthorized;
        Closed?.Invoke(_closeReason);
    }

    private void StopWaiting()
    {
        _isWaitingForAuthorization = false;
        _isNeedReauth = false;
    }

    private void OnConnected(IClientUdpNetwork network, string connection)
    {
        if (connection != Connection || _isTransportStopped)
            return;
        _connectCounter.Call();
        ConnectState = UdpConnectState.Connected;
        Authorize();
    }

    private void OnAuthorized(IClientUdpNetwork network, string connection)
    {
        if (connection != Connection)
            return;
        _authCounter.Call();
        ClearCounters();
        _authorizeState = UdpAuthorizeState.Authorized;
        Authorized?.Invoke();
    }

    private void OnUdpErrorReceived(IClientUdpNetwork network, string connection, IValue reason)
    {
        if (connection != Connection)
            return;
        _authorizeState = UdpAuthorizeState.NotAuthorized;
        var text = reason.AsString("");
        if (text == AlreadyConnected)
            _isNeedReauth = true;
        else
            Closing(text);
    }

    private void OnUdpDisconnected(IClientUdpNetwork network, string connection)
    {
        if (connection != Connection)
            return;
        if (ConnectState == UdpConnectState.Closing)
        {
            EndClose();
            return;
        }
        if (_isTransportStopped)
            return;
        _isWaitingForAuthorization = false;
        if (ConnectState == UdpConnectState.ConnectingClose)
            Closing(_closeReason);
        else
            OnDisconnected();
    }

    private void OnDisconnected()
    {
        var wasAuthenticated = IsAuthenticated;
        ConnectState = UdpConnectState.Disconnected;
        _authorizeState = UdpAuthorizeState.NotAuthorized;
        if (wasAuthenticated)
            Disconnected?.Invoke();
        if (++_currentReconnectCount > _params.UdpUserReconnectCount)
            Closing(Lost);
        else
            UdpConnect(LastPing);
    }

    private void OnUdpRequestReceived(IClientUdpNetwork network, string connection, IValue value, ICallbacks callbacks)
    {
        if (connection == Connection)
            RequestReceived?.Invoke(value, callbacks);
    }

    private void OnQualityUpdated(IClientUdpNetwork network, string connection, int roundTripTime, float packetLoss)
    {
        if (connection != Connection)
            return;
        LatencyUpdated?.Invoke(roundTripTime);
        LastPing = roundTripTime;
        _statistic.SetLatency(roundTripTime, packetLoss);
    }
}
