using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Udp;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Net;

/// <summary>
/// Logs in to the game server with the stored credentials or a new account, then downloads the player's save.
/// </summary>
public sealed class AuthenticationManager(
    RequestManager requestManager,
    IAnalyticsManager analyticsManager,
    IConnectionDialogs dialogs,
    IGameFlow game,
    AuthDataFileStorage storage,
    TimeProvider time
) : IDisposable
{
    const int MaxLoadAttempts = 6;
    static readonly TimeSpan LockRetryDelay = TimeSpan.FromSeconds(1);
    static readonly TimeSpan PingReportInterval = TimeSpan.FromMinutes(5);

    CancellationTokenSource? pingReport;
    bool enableStatistics;
    bool playerInited;
    bool initScene;
    bool firstAuth;
    bool isAuthSaved = true;
    bool isFallbackUidReported;

    // The login file's credentials, kept until the server has accepted a login.
    (string Uid, IValue Auth)? storedLogin;

    bool isNeedLoadSave;
    int loadGeneration;

    // Not reset by reconnects, so that the player never waits indefinitely.
    int loadAttempts;
    bool wasLoaded;
    bool isLoadingProgress;

    /// <summary>
    /// Raised with the server's load response. "data" holds the packed save, and is missing for a new player.
    /// </summary>
    public event Action<DataNode>? OnGetData;
    public event Action? OnAuthenticatedSuccess;

    /// <summary>True if no credentials were stored and a new account was requested.</summary>
    public bool IsNewPlayer { get; private set; }

    // Legacy account credentials, still present in saves.
    public string ObsoleteUid { get; private set; } = "";

    public string ObsoleteAuth { get; private set; } = "";

    /// <summary>Account id; empty until an account exists.</summary>
    public string UidSocket => requestManager.UidSocket;

    public IValue? AuthSocket { get; private set; }

    /// <summary>True once the player has chosen to switch to another account's progress.</summary>
    public bool IsReloadPending { get; private set; }

    public bool IsReloading => IsReloadPending || isLoadingProgress;

    IBtlConnectManager Session =>
        requestManager.BtlConnectManager ?? throw new InvalidOperationException("There is no session to log in to");

    public void Dispose()
    {
        pingReport?.Cancel();
        if (requestManager.BtlConnectManager is not { } session)
            return;
        Unsubscribe(session);
        session.Close();
    }

    public void LoadSocketAuthFromDisk()
    {
        if (storage.GetSocketAuth() is ({ Length: > 0 } uid, { IsNull: false } auth))
            storedLogin = (requestManager.UidSocket, AuthSocket) = (uid, auth);
    }

    /// <summary>
    /// Connects and logs in. Credentials from the save are tried first and replace the login file only once the server
    /// accepts them; if it rejects them, the file's are tried.
    /// </summary>
    public void ConnectAndAuthenticateToBtl(
        string obsoleteUid,
        string obsoleteAuth,
        string socketUid,
        IValue? socketAuth,
        bool loadSave
    )
    {
        isNeedLoadSave = loadSave;
        loadAttempts = 0;
        (ObsoleteUid, ObsoleteAuth) = (obsoleteUid, obsoleteAuth);
        if (obsoleteUid != "" && obsoleteAuth != "")
            requestManager.UidSocket = "";
        if (socketUid != "" && socketAuth is { IsNull: false })
            UseUnverifiedAuth(socketUid, socketAuth);

        // The player may retry while the session is still reconnecting.
        Unsubscribe(Session);
        Session.OnConnected += Authorize;
        Session.OnGetAuth += OnGetAuth;
        Session.OnAuthenticated += OnAuthenticated;
        Session.OnClosed += OnClosed;
        Session.Connect();
    }

    /// <summary>Logs in again after the session has closed, and restarts the scene.</summary>
    public void Connect()
    {
        initScene = true;
        ConnectAndAuthenticateToBtl(ObsoleteUid, ObsoleteAuth, UidSocket, AuthSocket, isNeedLoadSave);
    }

    /// <summary>Called when a scene is shown: from then on a reconnect restarts the scene.</summary>
    public void SetInitedPlayer() => playerInited = true;

    public void SetEnableStatistics(bool enableStatistics) => this.enableStatistics = enableStatistics;

    /// <summary>Marks an account switch as pending.</summary>
    public void BeginReload() => IsReloadPending = !isLoadingProgress;

    /// <summary>Switches accounts: unloads the scene, logs in again and downloads that account's save.</summary>
    /// <param name="auth">The account's credential token.</param>
    /// <returns>False if the switch was refused.</returns>
    public bool LoadProgress(string uid, string auth)
    {
        IsReloadPending = false;
        if (BetaMode.IsActive)
        {
            AnalyticsService.TrackClientLog("[BETA] progress reload refused");
            return false;
        }
        if (isLoadingProgress || uid == "" || !SessionCredential.TryRead(auth, out var credential))
            return false;
        isLoadingProgress = true;
        Reload(uid, credential).Forget();
        return true;
    }

    async Task Reload(string uid, IValue auth)
    {
        // Invalidates any load still in flight for the previous account.
        loadGeneration++;
        await game.UnloadScene();
        Unsubscribe(Session);
        UseUnverifiedAuth(uid, auth);
        await Close(Session);
        ConnectAndAuthenticateToBtl("", "", UidSocket, AuthSocket, loadSave: true);
    }

    static async Task Close(IBtlConnectManager session)
    {
        var closed = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        void Complete(string reason) => closed.TrySetResult();
        session.OnClosed += Complete;
        // A connection attempt that succeeds discards a pending close.
        session.OnAuthenticated += session.Close;
        session.Close();
        if (session.UdpUserWrapper.ConnectState != UdpConnectState.Closed)
            await closed.Task;
        session.OnClosed -= Complete;
        session.OnAuthenticated -= session.Close;
    }

    void Unsubscribe(IBtlConnectManager session)
    {
        session.OnConnected -= Authorize;
        session.OnGetAuth -= OnGetAuth;
        session.OnAuthenticated -= OnAuthenticated;
        session.OnClosed -= OnClosed;
    }

    void Authorize()
    {
        Session.Statistic.SetActive(enableStatistics);
        pingReport?.Cancel();
        if (enableStatistics)
        {
            pingReport = new CancellationTokenSource();
            CheckPing(Session.Statistic, pingReport.Token).Forget();
        }
        IsNewPlayer |= UidSocket == "";
        if (!firstAuth)
            analyticsManager.SendLoadStepTrack(
                "step_09",
                UidSocket == "" ? "generate_authenticate_step" : "authenticate_step",
                "0"
            );
        firstAuth = true;
        if (UidSocket == "")
            Session.Generate();
        else
            Session.Authorize(UidSocket, AuthSocket!);
    }

    void OnGetAuth(string uid, IValue authorizationInfo)
    {
        if (!isFallbackUidReported)
            analyticsManager.SendAuthFallbackUserIdGenerated("no_device_socket");
        isFallbackUidReported = true;
        SetNewSocketAuth(uid, authorizationInfo);
        Session.Authorize(uid, authorizationInfo);
    }

    void UseUnverifiedAuth(string uid, IValue auth) =>
        (requestManager.UidSocket, AuthSocket, isAuthSaved) = (uid, auth, false);

    void SetNewSocketAuth(string uid, IValue auth)
    {
        (requestManager.UidSocket, AuthSocket) = (uid, auth);
        isAuthSaved = storage.SaveSocketAuth(uid, auth);
    }

    void OnAuthenticated()
    {
        storedLogin = null;
        // Also retries a failed write (full disk): without the file, the next launch would create another account.
        if (!isAuthSaved)
            SetNewSocketAuth(UidSocket, AuthSocket!);
        if (initScene && playerInited)
            game.RestartScene();
        initScene = false;
        OnAuthenticatedSuccess?.Invoke();
        if (isNeedLoadSave)
            LoadSave(++loadGeneration).Forget();
    }

    // Stays subscribed, because the session may still reconnect.
    void OnClosed(string reason)
    {
        pingReport?.Cancel();
        analyticsManager.DisconnectEvent(
            DisconnectReason.Classify(reason),
            game.LoadCompleted ? "in_session" : "boot",
            playerInited
        );
        if (reason == "unauthenticated")
            FallBackToStoredLogin();
    }

    void FallBackToStoredLogin()
    {
        if (storedLogin is not var (uid, auth))
            return;
        storedLogin = null;
        if (uid == UidSocket && SessionCredential.ToToken(auth) == SessionCredential.ToToken(AuthSocket!))
            return;
        Log.Warning("The server rejected the save's credentials; trying the login file");
        UseUnverifiedAuth(uid, auth);
        Session.ResetConnection();
        Session.Connect();
    }

    /// <summary>Downloads the save, with retries.</summary>
    /// <param name="generation">Generation number; responses are ignored once a newer load has started.</param>
    async Task LoadSave(int generation)
    {
        var parameters = new Dictionary<string, string>
        {
            ["crc"] = requestManager.SpecInfo.ToString(CultureInfo.InvariantCulture),
        };
        var wait = LockRetryDelay;
        for (var isRetry = false; loadAttempts < MaxLoadAttempts; isRetry = true)
        {
            if (isRetry && wait > TimeSpan.Zero)
                await Task.Delay(wait, time);
            if (generation != loadGeneration)
                return;
            loadAttempts++;
            var result = await requestManager.SendRequestAsync("load", parameters);
            if (generation != loadGeneration)
                return;
            if (!result.Success)
            {
                wait = result.Error is "load_lock" or "save_lock" or "migration_lock" ? LockRetryDelay : TimeSpan.Zero;
                continue;
            }
            AnalyticsService.TrackClientLog("AuthManager.OnLoadProgress");
            if (Parse(result.Result) is not { } data)
                continue;
            switch (data.GetValue("error"))
            {
                case null or "":
                    CallGetData(data);
                    return;
                case "invalid_checksum":
                    dialogs.ShowUpdateGame();
                    return;
            }
        }
        if (!wasLoaded)
            analyticsManager.SendLoadStepTrack("step_14", "load_get_data_step_fail", "fail");
        dialogs.ShowConnectionNotFound("14");
    }

    static DataNode? Parse(string text)
    {
        try
        {
            return text == "" ? null : JsonReader.ReadNode(text);
        }
        catch (FormatException exception)
        {
            AnalyticsService.TrackException(exception);
            return null;
        }
    }

    void CallGetData(DataNode data)
    {
        isNeedLoadSave = false;
        isLoadingProgress = false;
        IsReloadPending = false;
        wasLoaded = true;
        OnGetData?.Invoke(data);
    }

    async Task CheckPing(INetworkStatistic statistic, CancellationToken token)
    {
        while (true)
        {
            await Task.Delay(PingReportInterval, time, token);
            if (statistic.Check())
                analyticsManager.PingEvent(Math.Round(statistic.GetPercentile(50), 4), statistic.GetPacketLoss());
            statistic.Clear();
        }
    }
}
