using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Net.Session;

/// <summary>
/// The session's side towards the game server: the player's connection, the requests that go over it, and the server's
/// time. Where the connection leads is for the derived class to find out.
/// </summary>
public abstract class UdpBtlConnectManager : IBtlConnectManager
{
    protected const string ManualClose = "manual_close";

    private static readonly StringValue WrongUid = new("wrong_uid");
    private static readonly StringValue NotSent = new("not_sent");

    private readonly ProtocolClientUdpNetwork _udpNetworkClient;
    private readonly UdpWrapper _udpUserWrapper;
    private bool _isNetworkUpdate = true;

    private List<ISocketRequest> _requests = [];
    private List<ISocketRequest> _taken = [];
    private readonly List<ISocketRequest> _sendingRequests = [];

    /// <param name="now">A clock that only moves forward.</param>
    /// <param name="timeout">How long a request may stay unanswered, in milliseconds.</param>
    protected UdpBtlConnectManager(
        IClientUdpTransport transport,
        IAnalyticsManager analyticsManager,
        INow now,
        int timeout,
        ConnectionParams connectionParams
    )
    {
        var protocol = new TransportClientUdpProtocol(transport, new MessagePackDecoder(), new MessagePackEncoder());
        _udpNetworkClient = new ProtocolClientUdpNetwork(protocol, now, timeout);
        _udpNetworkClient.Error += _ => Stop();
        _udpNetworkClient.Stopped += OnNetworkStopped;
        _udpNetworkClient.Start();
        _udpUserWrapper = new UdpWrapper(
            _udpNetworkClient,
            analyticsManager,
            "user",
            now,
            connectionParams,
            new LogCounter(count => LogUdpConnected?.Invoke(count)),
            new LogCounter(count => LogUdpAuthenticated?.Invoke(count))
        );
        _udpUserWrapper.Connecting += () => OnUserConnecting?.Invoke();
        _udpUserWrapper.Authorized += OnUdpUserAuthorized;
        _udpUserWrapper.Closed += OnUdpUserClosed;
        _udpUserWrapper.RequestReceived += OnUdpRequestReceived;
    }

    public event BtlConnectManagerClosedHandler? OnClosed;
    public event BtlConnectManagerHandler? OnStartAuthenticated;
    public event BtlConnectManagerHandler? OnAuthenticated;
    public event BtlConnectManagerHandler? OnUserConnecting;
    public event BtlConnectManagerHandler? OnConnected;
    public event BtlConnectManagerDoubleHandler? OnTsReceive;
    public event BtlConnectManagerAuthHandler? OnGetAuth;
    public event Action<int>? LogGenerated;
    public event Action<int>? LogMigrated;
    public event Action<int>? LogChannel;
    public event Action<int>? LogUdpConnected;
    public event Action<int>? LogUdpAuthenticated;

    public bool IsAuthenticated { get; private set; }

    public INetworkStatistic Statistic => _udpUserWrapper.Statistic;

    public IClientUdpNetwork UdpNetworkClient => _udpNetworkClient;

    public IUdpWrapper UdpUserWrapper => _udpUserWrapper;

    public bool IsTransportStopped { get; private set; }

    /// <summary>The player whom the connection is for.</summary>
    protected string LastAuthUid { get; set; } = "";

    public abstract void Generate();

    public abstract void Migrate(string uid, string auth);

    public abstract void Authorize(string uid, IValue auth);

    public void Connect() => OnConnected?.Invoke();

    public virtual void Update()
    {
        if (_isNetworkUpdate)
            UpdateNetwork();
        if (_udpUserWrapper.IsAuthenticated && !IsTransportStopped)
        {
            SendRequests();
            FinishRequests();
        }
        _udpUserWrapper.Update();
    }

    public void AddRequest(ISocketRequest request) => _requests.Add(request);

    public void SendMessage(Message message, ICallbacks callbacks) => _udpUserWrapper.SendMessage(message, callbacks);

    public virtual void ResetConnection() => _udpUserWrapper.ClearCounters();

    public virtual void Close() => _udpUserWrapper.Close(ManualClose);

    public virtual void Dispose()
    {
        _udpUserWrapper.Close("dispose");
        if (!IsTransportStopped)
            _udpNetworkClient.Stop();
    }

    public void Pause()
    {
        Stop();
        _isNetworkUpdate = false;
    }

    /// <summary>The connection comes back when the network has told that it stopped.</summary>
    public void Unpause() => _isNetworkUpdate = true;

    protected void ConnectUdp(string host, int port, string token) =>
        _udpUserWrapper.Connect(host, port, LastAuthUid, LastAuthUid, token, 0);

    /// <summary>The connection was given up.</summary>
    protected virtual void CallClose(string reason)
    {
        IsAuthenticated = false;
        OnClosed?.Invoke(reason);
    }

    protected void CallOnStartAuthenticated() => OnStartAuthenticated?.Invoke();

    protected void CallOnGetAuth(string uid, IValue authorizationInfo) => OnGetAuth?.Invoke(uid, authorizationInfo);

    protected void CallLogGenerated(int count) => LogGenerated?.Invoke(count);

    protected void CallLogMigrated(int count) => LogMigrated?.Invoke(count);

    protected void CallLogChannel(int count) => LogChannel?.Invoke(count);

    private void UpdateNetwork()
    {
        try
        {
            _udpNetworkClient.Update();
        }
        catch (Exception exception)
        {
            // What else has happened is told in the next frame.
            AnalyticsService.TrackException(exception);
        }
    }

    private void SendRequests()
    {
        if (_requests.Count == 0)
            return;
        // Whoever hears of a failure may ask again at once: that goes out in the next frame.
        (_requests, _taken) = (_taken, _requests);
        foreach (var request in _taken)
        {
            _sendingRequests.Add(request);
            try
            {
                Send(request);
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackException(exception);
                request.Callbacks.Fail(NotSent);
            }
        }
        _taken.Clear();
    }

    private void Send(ISocketRequest request)
    {
        if (request.CheckFail(LastAuthUid))
        {
            request.Callbacks.Fail(WrongUid);
            return;
        }
        SendMessage(request.Message, request.Callbacks);
        request.Load();
    }

    private void FinishRequests()
    {
        for (var i = 0; i < _sendingRequests.Count; )
        {
            var request = _sendingRequests[i];
            if (!request.CheckLoaded())
            {
                i++;
                continue;
            }
            _sendingRequests.RemoveAt(i);
            try
            {
                request.CallFinish();
            }
            catch (Exception exception)
            {
                // A fault of one caller keeps nobody else from his answer.
                AnalyticsService.TrackException(exception);
            }
        }
    }

    private void Stop()
    {
        if (IsTransportStopped)
            return;
        IsTransportStopped = true;
        _udpUserWrapper.Disconnect();
        _udpUserWrapper.Stopped();
        _udpNetworkClient.Stop();
    }

    private void OnNetworkStopped(IClientUdpNetwork network)
    {
        _udpNetworkClient.Start();
        _udpUserWrapper.Start(true);
        IsTransportStopped = false;
    }

    private void OnUdpUserAuthorized()
    {
        AnalyticsService.TrackClientLog("OnUdpUserAuthorized socket: success", Core.LogChannel.UdpBattle);
        IsAuthenticated = true;
        ResetConnection();
        OnAuthenticated?.Invoke();
    }

    private void OnUdpUserClosed(string reason)
    {
        IsAuthenticated = false;
        CallClose(reason);
    }

    private void OnUdpRequestReceived(IValue value, ICallbacks callbacks)
    {
        if (value.TryGetNode(0).AsString("") == "ping")
            OnTsReceive?.Invoke(value.TryGetNode(1).AsLong() / 1000.0);
    }
}
