using System.Globalization;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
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
/// Owns all server traffic: HTTP requests, the game server session and server time. Callbacks run inside its update, at
/// the start of the frame.
/// </summary>
public sealed class RequestManager(GameBuild build, IAnalyticsManager analyticsManager, TimeProvider time)
    : ManagerBase,
        IServerRequestSender
{
    const int MaxConnections = 2;
    const int ThrottleInterval = 100;
    const int StatisticInterval = 1000;

    readonly Queue<Request> queue = [];
    readonly Queue<Request> request = [];
    readonly List<Request> requestLoading = [];
    Request? currentRequestLoading;
    TsNow? tsNow;
    bool inited;

    /// <summary>Raised with the server time in Unix seconds, after the game clock has been synchronized.</summary>
    public event Action<double>? OnUpdateServerTs;

    /// <summary>Last server time in Unix seconds; 0 until one is received.</summary>
    public double ServerTs { get; private set; }

    /// <summary>Device time in Unix seconds.</summary>
    public double LocalTs => TextHelper.ConvertToUnixTimestamp(time.GetUtcNow().UtcDateTime);

    /// <summary>Build checksum sent with loads and saves.</summary>
    public int SpecInfo => build.SpecInfo;

    /// <summary>Id of the account whose requests may be sent. Set at login.</summary>
    public string UidSocket { get; set; } = "";

    /// <summary>Null until <see cref="CreateHost"/>.</summary>
    public IBtlConnectManager? BtlConnectManager { get; private set; }

    public NetworkStatusController? NetworkStatusController { get; private set; }

    /// <summary>Session factory override for tests.</summary>
    internal Func<IBtlConnectManager>? SessionFactory { get; set; }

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

    /// <summary>Schedules a request.</summary>
    /// <param name="queue">Runs it after the previously queued requests; other requests run concurrently.</param>
    public void AddRequest(Request request, bool queue = false)
    {
        if (queue)
            this.queue.Enqueue(request);
        else
            this.request.Enqueue(request);
    }

    /// <summary>Starts synchronizing the game clock with the server.</summary>
    public void StartUpdateTs(TsNow tsNow) => this.tsNow = tsNow;

    public void StopUpdateTs() => tsNow = null;

    /// <summary>Creates the game server session without connecting it.</summary>
    public void CreateHost(ConnectionInfo connectionInfo, ConnectionParams connectionParams)
    {
        var gatewayUrl =
            connectionInfo.SocketUrl ?? throw new InvalidDataException("The start configuration names no gateway");
        Run(SessionFactory?.Invoke() ?? CreateSession(gatewayUrl, connectionInfo, connectionParams));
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
                throw new InvalidOperationException($"'{requestId}' was requested before the session was created");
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
        // A throwing callback must not be invoked again next frame.
        AnalyticsService.RunIsolated(request.CallFinish);
        return true;
    }

    void UpdateRequests()
    {
        // Dequeued first, so that a request that cannot start is not started again every frame.
        while (request.TryDequeue(out var next))
        {
            next.Load();
            requestLoading.Add(next);
        }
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
