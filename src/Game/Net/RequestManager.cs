using System.Globalization;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Net.Udp;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Net;

/// <summary>
/// All traffic with servers: HTTP requests, the session with the game server and its requests, and the server's time.
/// Everything that arrives is told inside its update, the first thing in a frame.
/// </summary>
public sealed class RequestManager(GameBuild build, IAnalyticsManager analyticsManager, TimeProvider time)
    : ManagerBase,
        IServerRequestSender
{
    const int MaxConnections = 2;
    const int ThrottleInterval = 100;
    const int StatisticInterval = 1000;

    readonly Queue<Request> queue = [];
    readonly List<Request> request = [];
    readonly List<Request> requestLoading = [];
    Request? currentRequestLoading;
    TsNow? tsNow;
    bool inited;

    /// <summary>The server's time was heard, in seconds since 1970; the game clock has it already.</summary>
    public event Action<double>? OnUpdateServerTs;

    /// <summary>0 until the server has told it.</summary>
    public double ServerTs { get; private set; }

    /// <summary>The device's own time, in seconds since 1970.</summary>
    public double LocalTs => TextHelper.ConvertToUnixTimestamp(time.GetUtcNow().UtcDateTime);

    /// <summary>The build's check value, for loads and saves.</summary>
    public int SpecInfo => build.SpecInfo;

    /// <summary>The player whose requests may go out. The login sets it.</summary>
    public string UidSocket { get; set; } = "";

    /// <summary>There is one from <see cref="CreateHost"/> on.</summary>
    public IBtlConnectManager? BtlConnectManager { get; private set; }

    public NetworkStatusController? NetworkStatusController { get; private set; }

    /// <summary>Tests bring a server of their own.</summary>
    internal Func<IBtlConnectManager>? NewSession { get; set; }

    public override void Init(IGameRoot game) => inited = true;

    public override void Dispose()
    {
        inited = false;
        NetworkStatusController?.Deactivate();
    }

    public override void OnUpdate()
    {
        if (!inited)
            return;
        BtlConnectManager?.Update();
        UpdateRequests();
        UpdateQueue();
    }

    /// <param name="queue">Waits until those queued before have ended; all others run side by side.</param>
    public void AddRequest(Request request, bool queue = false)
    {
        if (queue)
            this.queue.Enqueue(request);
        else
            this.request.Add(request);
    }

    /// <summary>Keeps the game clock in step with the server from now on.</summary>
    public void StartUpdateTs(TsNow tsNow) => this.tsNow = tsNow;

    /// <summary>Makes the session with the game server. It connects when the login asks for it.</summary>
    public void CreateHost(ConnectionInfo connectionInfo, ConnectionParams connectionParams)
    {
        var gatewayUrl =
            connectionInfo.SocketUrl ?? throw new InvalidDataException("The start configuration names no gateway");
        Run(NewSession?.Invoke() ?? CreateSession(gatewayUrl, connectionInfo, connectionParams));
    }

    HttpBtlConnectManager CreateSession(
        string gatewayUrl,
        ConnectionInfo connectionInfo,
        ConnectionParams connectionParams
    )
    {
        var now = new SteadyNow(time);
        var transport = new EnetClientUdpTransport(
            MaxConnections,
            connectionParams.UpdateTime,
            connectionParams.EnetMinTimeout,
            connectionParams.EnetMaxTimeout,
            ThrottleInterval,
            connectionInfo.UdpChecksumEnabled,
            isStatisticEnabled: false,
            StatisticInterval,
            now
        );
        var gateway = new TransportHttpProtocol(
            new EngineHttpTransport(gatewayUrl, connectionInfo.TimeOut),
            new JsonDecoder()
        );
        return new HttpBtlConnectManager(
            transport,
            analyticsManager,
            gateway,
            now,
            connectionInfo.TimeOut,
            connectionParams
        );
    }

    internal void Run(IBtlConnectManager session)
    {
        BtlConnectManager = session;
        session.LogGenerated += Track("step_08", "generate_authenticate_step");
        session.LogMigrated += Track("step_09", "migrate_authenticate_step");
        session.LogChannel += Track("step_10", "get_channel_step");
        session.LogUdpConnected += Track("step_11", "udp_connected_step");
        session.LogUdpAuthenticated += Track("step_12", "udp_authenticated_step");
        session.OnTsReceive += OnGetTs;
        NetworkStatusController = new NetworkStatusController(session);
        NetworkStatusController.Activate();
    }

    public Task<SocketRequestResult> SendRequestAsync(string requestId, IReadOnlyDictionary<string, string> parameters)
    {
        var source = new TaskCompletionSource<SocketRequestResult>(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            Action<SocketRequestResult> callback = source.SetResult;
            var request = FactoryManager.Factory.Build<SocketRequest>(requestId, parameters, callback);
            if (request.CheckFail(UidSocket))
            {
                var error = request.GetErrorFail();
                AnalyticsService.TrackClientError($"SendSocketRequest error: '{error}'");
                callback(new SocketRequestResult(false, "", error));
            }
            else if (BtlConnectManager is { } session)
            {
                session.AddRequest(request);
            }
            else
            {
                throw new InvalidOperationException($"'{requestId}' was asked for before there is a session");
            }
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            source.SetException(exception);
        }
        return source.Task;
    }

    static bool TryFinish(Request request)
    {
        if (!request.CheckLoaded())
            return false;
        try
        {
            request.CallFinish();
        }
        catch (Exception exception)
        {
            // A fault of whoever asked must not bring the same answer again in the next frame.
            AnalyticsService.TrackException(exception);
        }
        return true;
    }

    void UpdateRequests()
    {
        foreach (var request in request)
        {
            request.Load();
            requestLoading.Add(request);
        }
        request.Clear();
        requestLoading.RemoveAll(TryFinish);
    }

    void UpdateQueue()
    {
        if (currentRequestLoading == null && queue.TryDequeue(out currentRequestLoading))
            currentRequestLoading.Load();
        if (currentRequestLoading != null && TryFinish(currentRequestLoading))
            currentRequestLoading = null;
    }

    Action<int> Track(string step, string name) =>
        count => analyticsManager.SendLoadStepTrack(step, name, count.ToString(CultureInfo.InvariantCulture));

    void OnGetTs(double serverTs)
    {
        if (serverTs <= 0)
            return;
        ServerTs = serverTs;
        tsNow?.Sync(serverTs);
        OnUpdateServerTs?.Invoke(serverTs);
    }
}
