using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Udp;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Net.Session;

/// <summary>
/// The game server side of the session: the user connection, its requests and server time. The subclass resolves the
/// server's address.
/// </summary>
public abstract class UdpBtlConnectManager : IBtlConnectManager
{
    protected const string ManualClose = "manual_close";

    /// <summary>Milliseconds between attempts to restart the transport.</summary>
    const double RestartInterval = 1000;

    static readonly StringValue WrongUid = new("wrong_uid");
    static readonly StringValue NotSent = new("not_sent");

    readonly INow now;
    readonly ProtocolClientUdpNetwork udpNetworkClient;
    readonly UdpWrapper udpUserWrapper;
    bool isNetworkUpdate = true;

    /// <summary>Clock time of the next attempt to restart the transport; null while none is due.</summary>
    double? restartAt;

    /// <summary>True from the first connection attempt until a manual close.</summary>
    bool shouldReconnect;

    List<ISocketRequest> requests = [];
    List<ISocketRequest> batch = [];
    readonly List<ISocketRequest> sendingRequests = [];

    /// <summary>Creates the session and starts its transport.</summary>
    /// <param name="now">A monotonic clock.</param>
    /// <param name="timeout">Request timeout in milliseconds.</param>
    protected UdpBtlConnectManager(
        IClientUdpTransport transport,
        IAnalyticsManager analyticsManager,
        INow now,
        int timeout,
        ConnectionParams connectionParams
    )
    {
        this.now = now;
        var protocol = new TransportClientUdpProtocol(transport, new MessagePackDecoder(), new MessagePackEncoder());
        udpNetworkClient = new ProtocolClientUdpNetwork(protocol, now, timeout);
        udpNetworkClient.Error += _ => Stop();
        udpNetworkClient.Stopped += _ => RestartNetwork();
        udpNetworkClient.Start();
        udpUserWrapper = new UdpWrapper(
            udpNetworkClient,
            analyticsManager,
            "user",
            now,
            connectionParams,
            new LogCounter(count => LogUdpConnected?.Invoke(count)),
            new LogCounter(count => LogUdpAuthenticated?.Invoke(count))
        );
        udpUserWrapper.Connecting += () => OnUserConnecting?.Invoke();
        udpUserWrapper.Authorized += OnUdpUserAuthorized;
        udpUserWrapper.Closed += OnUdpUserClosed;
        udpUserWrapper.RequestReceived += OnUdpRequestReceived;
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

    public INetworkStatistic Statistic => udpUserWrapper.Statistic;

    public IClientUdpNetwork UdpNetworkClient => udpNetworkClient;

    public IUdpWrapper UdpUserWrapper => udpUserWrapper;

    public bool IsTransportStopped { get; private set; }

    /// <summary>True while a request has been sent and its callback has not run yet.</summary>
    public bool IsAwaitingResponse => sendingRequests.Count > 0;

    /// <summary>Id of the account being connected.</summary>
    protected string LastAuthUid { get; set; } = "";

    public abstract void Generate();

    public abstract void Migrate(string uid, string auth);

    public abstract void Authorize(string uid, IValue auth);

    public void Connect() => OnConnected?.Invoke();

    public virtual void Update()
    {
        if (isNetworkUpdate)
            UpdateNetwork();
        if (udpUserWrapper.IsAuthenticated && !IsTransportStopped)
        {
            SendRequests();
            FinishRequests();
        }
        udpUserWrapper.Update();
    }

    public void AddRequest(ISocketRequest request) => requests.Add(request);

    public void SendMessage(Message message, ICallbacks callbacks) => udpUserWrapper.SendMessage(message, callbacks);

    public virtual void ResetConnection() => udpUserWrapper.ClearCounters();

    public virtual void Close()
    {
        shouldReconnect = false;
        udpUserWrapper.Close(ManualClose);
    }

    public virtual void Dispose()
    {
        udpUserWrapper.Close("dispose");
        if (!IsTransportStopped)
            udpNetworkClient.Stop();
    }

    public void Pause()
    {
        Stop();
        isNetworkUpdate = false;
    }

    /// <summary>The connection is restored once the network reports that it has stopped.</summary>
    public void Unpause() => isNetworkUpdate = true;

    protected void ConnectUdp(string host, int port, string token)
    {
        shouldReconnect = true;
        udpUserWrapper.Connect(host, port, LastAuthUid, LastAuthUid, token, 0);
    }

    /// <summary>Called when the connection has closed for good.</summary>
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

    void UpdateNetwork()
    {
        try
        {
            if (now.Get >= restartAt)
                RestartNetwork();
            udpNetworkClient.Update();
        }
        catch (Exception exception)
        {
            // The remaining events are delivered next frame.
            AnalyticsService.TrackException(exception);
        }
    }

    void SendRequests()
    {
        if (requests.Count == 0)
            return;
        // Swap the lists: a failure callback may queue a new request, which is sent next frame.
        (requests, batch) = (batch, requests);
        foreach (var request in batch)
        {
            sendingRequests.Add(request);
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
        batch.Clear();
    }

    void Send(ISocketRequest request)
    {
        if (request.CheckFail(LastAuthUid))
        {
            request.Callbacks.Fail(WrongUid);
            return;
        }
        SendMessage(request.Message, request.Callbacks);
        request.Load();
    }

    void FinishRequests()
    {
        for (var i = 0; i < sendingRequests.Count; )
        {
            var request = sendingRequests[i];
            if (!request.CheckLoaded())
            {
                i++;
                continue;
            }
            sendingRequests.RemoveAt(i);
            // A throwing callback must not block the other responses.
            AnalyticsService.RunIsolated(request.CallFinish);
        }
    }

    void Stop()
    {
        if (IsTransportStopped)
            return;
        IsTransportStopped = true;
        udpUserWrapper.Disconnect();
        udpUserWrapper.Stopped();
        udpNetworkClient.Stop();
    }

    void RestartNetwork()
    {
        // Throws if no socket can be opened.
        restartAt = now.Get + RestartInterval;
        udpNetworkClient.Start();
        restartAt = null;
        // Otherwise the network thread has failed, and the connection is already being restored.
        if (!IsTransportStopped)
            return;
        IsTransportStopped = false;
        udpUserWrapper.Start(force: shouldReconnect);
    }

    void OnUdpUserAuthorized()
    {
        AnalyticsService.TrackClientLog(
            "OnUdpUserAuthorized socket: success",
            Framework.Diagnostics.LogChannel.UdpBattle
        );
        IsAuthenticated = true;
        ResetConnection();
        OnAuthenticated?.Invoke();
    }

    void OnUdpUserClosed(string reason)
    {
        IsAuthenticated = false;
        CallClose(reason);
    }

    void OnUdpRequestReceived(IValue value, ICallbacks callbacks)
    {
        if (value.TryGetNode(0).AsString("") == "ping")
            OnTsReceive?.Invoke(value.TryGetNode(1).AsLong() / 1000.0);
    }
}
