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
/// The session's side towards the game server: the player's connection, the requests that go over it, and the server's
/// time. Where the connection leads is for the derived class to find out.
/// </summary>
public abstract class UdpBtlConnectManager : IBtlConnectManager
{
    protected const string ManualClose = "manual_close";

    static readonly StringValue WrongUid = new("wrong_uid");
    static readonly StringValue NotSent = new("not_sent");

    readonly ProtocolClientUdpNetwork udpNetworkClient;
    readonly UdpWrapper udpUserWrapper;
    bool isNetworkUpdate = true;

    /// <summary>The player was let in, or on his way, and has not left by himself since.</summary>
    bool wantsIn;

    List<ISocketRequest> requests = [];
    List<ISocketRequest> taken = [];
    readonly List<ISocketRequest> sendingRequests = [];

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
        udpNetworkClient = new ProtocolClientUdpNetwork(protocol, now, timeout);
        udpNetworkClient.Error += _ => Stop();
        udpNetworkClient.Stopped += OnNetworkStopped;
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

    /// <summary>The player whom the connection is for.</summary>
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
        wantsIn = false;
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

    /// <summary>The connection comes back when the network has told that it stopped.</summary>
    public void Unpause() => isNetworkUpdate = true;

    protected void ConnectUdp(string host, int port, string token)
    {
        wantsIn = true;
        udpUserWrapper.Connect(host, port, LastAuthUid, LastAuthUid, token, 0);
    }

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

    void UpdateNetwork()
    {
        try
        {
            udpNetworkClient.Update();
        }
        catch (Exception exception)
        {
            // What else has happened is told in the next frame.
            AnalyticsService.TrackException(exception);
        }
    }

    void SendRequests()
    {
        if (requests.Count == 0)
            return;
        // Whoever hears of a failure may ask again at once: that goes out in the next frame.
        (requests, taken) = (taken, requests);
        foreach (var request in taken)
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
        taken.Clear();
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

    void Stop()
    {
        if (IsTransportStopped)
            return;
        IsTransportStopped = true;
        udpUserWrapper.Disconnect();
        udpUserWrapper.Stopped();
        udpNetworkClient.Stop();
    }

    void OnNetworkStopped(IClientUdpNetwork network)
    {
        udpNetworkClient.Start();
        udpUserWrapper.Start(force: wantsIn);
        IsTransportStopped = false;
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
