/*
 * Runs the gateway half of the session. Generate and Migrate obtain an account and raise
 * OnGetAuth, but do not connect. Authorize asks for a channel, whose host, port and token go to
 * ConnectUdp in the base class. When that connection closes, CallClose repeats Authorize with the
 * remembered uid and credential until the retry limit is reached. A failed gateway call instead
 * ends the session at once through Fail.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Udp;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Net.Session;

/// <summary>
/// Session that uses the HTTP gateway to create accounts and locate the game server. When the connection closes, it
/// requests a new channel a few times before giving up.
/// </summary>
public sealed class HttpBtlConnectManager : UdpBtlConnectManager
{
    /// <summary>
    /// Reason of a server that has accepted the account's login from elsewhere. Reconnecting would end that session in turn.
    /// </summary>
    const string SignedInElsewhere = "not_authorize";

    readonly IAnalyticsManager analyticsManager;
    readonly ConnectionParams connectionParams;
    readonly IHttpProtocol httpProtocol;
    readonly LogCounter generateCounter;
    readonly LogCounter migrateCounter;
    readonly LogCounter channelCounter;

    /// <summary>
    /// Reconnects since the last reset. The base class calls ResetConnection after each successful
    /// authorization, so the limit applies to reconnects in a row.
    /// </summary>
    int reconnectCount;
    /// <summary>
    /// Credential for the next reconnect; while it is null, CallClose does not retry.
    /// </summary>
    IValue? reconnectAuth;
    bool isFirstAuth = true;
    PendingCall? call;

    public HttpBtlConnectManager(
        IClientUdpTransport transport,
        IAnalyticsManager analyticsManager,
        IHttpProtocol httpProtocol,
        INow now,
        int timeout,
        ConnectionParams connectionParams
    )
        : base(transport, analyticsManager, now, timeout, connectionParams)
    {
        this.analyticsManager = analyticsManager;
        this.connectionParams = connectionParams;
        this.httpProtocol = httpProtocol;
        generateCounter = new LogCounter(CallLogGenerated);
        migrateCounter = new LogCounter(CallLogMigrated);
        channelCounter = new LogCounter(CallLogChannel);
    }

    public override void Generate() => Register("generate", generateCounter, httpProtocol.Generate);

    public override void Migrate(string uid, string auth) =>
        Register("migrate", migrateCounter, call => httpProtocol.Migrate(uid, auth, call));

    /// <summary>
    /// Stores the uid and credential before the call, because OnChannelComplete connects with
    /// LastAuthUid and CallClose repeats both. Automatic reconnects also come through here, so they
    /// raise OnStartAuthenticated too.
    /// </summary>
    public override void Authorize(string uid, IValue auth)
    {
        (LastAuthUid, reconnectAuth) = (uid, auth);
        channelCounter.Inc();
        var token = SessionCredential.ToToken(auth);
        Send("channel", OnChannelComplete, call => httpProtocol.Channel(uid, token, call));
        if (!isFirstAuth)
            CallOnStartAuthenticated();
        isFirstAuth = false;
    }

    public override void Update()
    {
        base.Update();
        httpProtocol.Update();
    }

    public override void ResetConnection()
    {
        base.ResetConnection();
        reconnectCount = 0;
    }

    /// <summary>Also cancels retries and pending gateway calls, so that nothing reconnects afterwards.</summary>
    public override void Close()
    {
        reconnectAuth = null;
        call?.Cancel();
        base.Close();
    }

    public override void Dispose()
    {
        // Has to come before base.Dispose, which closes with "dispose". CallClose does not exclude
        // that reason, so a remaining credential could start a new channel call.
        reconnectAuth = null;
        base.Dispose();
        httpProtocol.Dispose();
    }

    protected override void CallClose(string reason)
    {
        // With a limit of 3, the first three closes in a row each request a channel and the fourth
        // is reported. OnClosed is not raised by a close that is retried.
        if (
            reconnectCount < connectionParams.HttpMaxCount
            && reason is not (ManualClose or SignedInElsewhere)
            && reconnectAuth is { } auth
        )
        {
            reconnectCount++;
            Authorize(LastAuthUid, auth);
        }
        else
        {
            base.CallClose(reason);
        }
    }

    /// <summary>
    /// The counter reports on the first answer, even if OnRegisterComplete then rejects its
    /// content.
    /// </summary>
    void Register(string method, LogCounter counter, Action<IHttpCallbacks> send)
    {
        counter.Inc();
        Send(
            method,
            answer =>
            {
                analyticsManager.SendHttpTrack(method, "ack");
                counter.Call();
                OnRegisterComplete(answer);
            },
            send
        );
    }

    /// <summary>Supersedes the previous call, so that two requests cannot log in two accounts.</summary>
    void Send(string method, Action<IValue> complete, Action<IHttpCallbacks> send)
    {
        call?.Cancel();
        call = new PendingCall(complete, reason => OnHttpFail(method, reason));
        send(call);
        analyticsManager.SendHttpTrack(method, "send");
    }

    void OnRegisterComplete(IValue answer)
    {
        var uid = answer.TryGetNode("uid").AsString("");
        // The token must decode as well, because Authorize needs the credential value and not its
        // text.
        if (uid != "" && SessionCredential.TryRead(answer.TryGetNode("token").AsString(""), out var auth))
            CallOnGetAuth(uid, auth);
        else
            Fail("register", "invalid_uid_token");
    }

    void OnChannelComplete(IValue answer)
    {
        // Runs before the checks, so an answer without a usable host also ends the count. If two
        // calls fail and the third is answered, 3 is reported.
        channelCounter.Call();
        var host = answer.TryGetNode("host").AsString("");
        var port = answer.TryGetNode("port").AsInt(-1);
        var token = answer.TryGetNode("token").AsString("");
        // The defaults stand for missing fields, so an answer without a port fails as
        // "invalid_host" with port -1.
        if (port == -1 || host == "" || token == "")
        {
            analyticsManager.SendHttpTrackResult("channel", "fail", "invalid_host");
            Fail("channel_complete", $"invalid_host:{host}:{port}");
            return;
        }
        analyticsManager.SendHttpTrack("channel", "ack");
        // The transport may have stopped while the call was pending, for example through Pause.
        if (IsTransportStopped)
            Fail("channel_complete", "transport_stopping");
        else
            ConnectUdp(host, port, token);
    }

    void OnHttpFail(string method, string reason)
    {
        analyticsManager.SendHttpTrackResult(method, "fail", HttpCloseDetailCodec.Strip(reason));
        Fail(method, reason);
    }

    void Fail(string category, string reason)
    {
        AnalyticsService.TrackClientError($"HttpBtlConnectManager::{category}::{HttpCloseDetailCodec.Strip(reason)}");
        // Uses the base method because the override here could answer a gateway failure with
        // another channel call. The reason is passed on unstripped, so its encoded detail is still
        // there for listeners.
        base.CallClose(reason);
    }

    /// <summary>A cancellable gateway call.</summary>
    sealed class PendingCall(Action<IValue> ack, Action<string> fail) : IHttpCallbacks
    {
        bool isCanceled;

        /// <summary>
        /// Does not abort the gateway call, only drops its outcome when it arrives.
        /// </summary>
        public void Cancel() => isCanceled = true;

        public void Ack(IValue value)
        {
            if (!isCanceled)
                ack(value);
        }

        public void Fail(string reason)
        {
            if (!isCanceled)
                fail(reason);
        }
    }
}
