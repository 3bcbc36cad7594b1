using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Udp;

namespace Emberhold.Game.Net.Session;

/// <summary>
/// The session as the game has it: a gateway makes accounts and tells where the game server is. When the connection was
/// given up, it asks for another one a few times before it gives up itself.
/// </summary>
public sealed class HttpBtlConnectManager : UdpBtlConnectManager
{
    private readonly IAnalyticsManager _analyticsManager;
    private readonly ConnectionParams _connectionParams;
    private readonly IHttpProtocol _httpProtocol;
    private readonly LogCounter _generateCounter;
    private readonly LogCounter _migrateCounter;
    private readonly LogCounter _channelCounter;

    private int _reconnectCount;
    private IValue? _reconnectAuth;
    private bool _isFirstAuth = true;
    private Call? _call;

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
        _analyticsManager = analyticsManager;
        _connectionParams = connectionParams;
        _httpProtocol = httpProtocol;
        _generateCounter = new LogCounter(CallLogGenerated);
        _migrateCounter = new LogCounter(CallLogMigrated);
        _channelCounter = new LogCounter(CallLogChannel);
    }

    public override void Generate() => Register("generate", _generateCounter, _httpProtocol.Generate);

    public override void Migrate(string uid, string auth) =>
        Register("migrate", _migrateCounter, call => _httpProtocol.Migrate(uid, auth, call));

    public override void Authorize(string uid, IValue auth)
    {
        (LastAuthUid, _reconnectAuth) = (uid, auth);
        _channelCounter.Inc();
        var token = SessionCredential.ToToken(auth);
        Send("channel", OnChannelComplete, call => _httpProtocol.Channel(uid, token, call));
        if (!_isFirstAuth)
            CallOnStartAuthenticated();
        _isFirstAuth = false;
    }

    public override void Update()
    {
        base.Update();
        _httpProtocol.Update();
    }

    public override void ResetConnection()
    {
        base.ResetConnection();
        _reconnectCount = 0;
    }

    /// <summary>Neither a retry nor an answer under way brings the player back after this.</summary>
    public override void Close()
    {
        _reconnectAuth = null;
        _call?.Forget();
        base.Close();
    }

    public override void Dispose()
    {
        _reconnectAuth = null;
        base.Dispose();
        _httpProtocol.Dispose();
    }

    protected override void CallClose(string reason)
    {
        if (_reconnectCount < _connectionParams.HttpMaxCount && reason != ManualClose && _reconnectAuth is { } auth)
        {
            _reconnectCount++;
            Authorize(LastAuthUid, auth);
        }
        else
        {
            base.CallClose(reason);
        }
    }

    private void Register(string method, LogCounter counter, Action<IHttpCallbacks> send)
    {
        counter.Inc();
        Send(
            method,
            answer =>
            {
                _analyticsManager.SendHttpTrack(method, "ack");
                counter.Call();
                OnRegisterComplete(answer);
            },
            send
        );
    }

    /// <summary>Only the newest call counts: asked twice, the gateway must not let in two players.</summary>
    private void Send(string method, Action<IValue> complete, Action<IHttpCallbacks> send)
    {
        _call?.Forget();
        _call = new Call(complete, reason => OnHttpFail(method, reason));
        send(_call);
        _analyticsManager.SendHttpTrack(method, "send");
    }

    private void OnRegisterComplete(IValue answer)
    {
        var uid = answer.TryGetNode("uid").AsString("");
        if (uid != "" && SessionCredential.TryRead(answer.TryGetNode("token").AsString(""), out var auth))
            CallOnGetAuth(uid, auth);
        else
            Fail("register", "invalid_uid_token");
    }

    private void OnChannelComplete(IValue answer)
    {
        _channelCounter.Call();
        var host = answer.TryGetNode("host").AsString("");
        var port = answer.TryGetNode("port").AsInt(-1);
        var token = answer.TryGetNode("token").AsString("");
        if (port == -1 || host == "" || token == "")
        {
            _analyticsManager.SendHttpTrackResult("channel", "fail", "invalid_host");
            Fail("channel_complete", $"invalid_host:{host}:{port}");
            return;
        }
        _analyticsManager.SendHttpTrack("channel", "ack");
        if (IsTransportStopped)
            Fail("channel_complete", "transport_stopping");
        else
            ConnectUdp(host, port, token);
    }

    private void OnHttpFail(string method, string reason)
    {
        _analyticsManager.SendHttpTrackResult(method, "fail", HttpCloseDetailCodec.Strip(reason));
        Fail(method, reason);
    }

    private void Fail(string category, string reason)
    {
        AnalyticsService.TrackClientError($"HttpBtlConnectManager::{category}::{HttpCloseDetailCodec.Strip(reason)}");
        base.CallClose(reason);
    }

    /// <summary>A call to the gateway whose answer somebody waits for, until he loses interest.</summary>
    private sealed class Call(Action<IValue> ack, Action<string> fail) : IHttpCallbacks
    {
        private bool _isForgotten;

        public void Forget() => _isForgotten = true;

        public void Ack(IValue value)
        {
            if (!_isForgotten)
                ack(value);
        }

        public void Fail(string reason)
        {
            if (!_isForgotten)
                fail(reason);
        }
    }
}
