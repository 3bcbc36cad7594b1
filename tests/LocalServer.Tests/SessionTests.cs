using System.Diagnostics;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Udp;
using Emberhold.Game.Telemetry;
using Xunit;

namespace Emberhold.LocalServer.Tests;

public sealed class SessionTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");
    readonly GameServer server;
    readonly LossyProxy network;
    readonly HttpBtlConnectManager session;
    string uid = "";

    public SessionTests()
    {
        FactoryManager.Init();
        server = new GameServer(new ServerOptions { DataFolder = folder.FullName, References = () => [] });
        network = new LossyProxy(server.UdpPort);
        var now = new SteadyNow(TimeProvider.System);
        var gateway = new EngineHttpTransport(server.StartUrl.Replace("config", "gateway"), 30_000);
        session = new HttpBtlConnectManager(
            new EnetClientUdpTransport(2, 10, 100, 5000, 100, true, false, 1000, now),
            new AnalyticsManager(),
            new ProxyingGateway(new TransportHttpProtocol(gateway, new JsonDecoder()), network.Port),
            now,
            3_000,
            new ConnectionParams()
        );
    }

    public void Dispose()
    {
        session.Dispose();
        network.Dispose();
        server.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void NoSaveIsLostOnLossyNetwork()
    {
        session.OnGetAuth += (uid, auth) => session.Authorize(this.uid = uid, auth);
        session.Generate();
        Until(() => session.IsAuthenticated, "the player");

        (network.DropRate, network.DelayRate, network.DuplicateRate) = (0.1, 0.1, 0.1);
        Save(Text(200_000, 'a'));
        network.DropRate = 0.5;
        var ended = 0;
        for (var i = 0; i < 10; i++)
            SendRequest("save", Text(50_000, (char)('b' + i)), _ => ended++);
        var watch = Stopwatch.StartNew();
        Until(() => ended == 10 || watch.Elapsed > TimeSpan.FromSeconds(8), "some bad seconds");
        (network.DropRate, network.DelayRate, network.DuplicateRate) = (0, 0, 0);
        Until(() => ended == 10, "every answer");

        Save(Text(200_000, 'z'));
        var loaded = "";
        SendRequest("load", "", result => loaded = result.Result);
        Until(() => loaded != "", "the save");
        Assert.Equal($$"""{"data":"{{Text(200_000, 'z')}}"}""", loaded[..1] + loaded[loaded.IndexOf("\"data\"")..]);
    }

    static string Text(int length, char letter) => new(letter, length);

    /// <summary>Retries until the server confirms, as the game does.</summary>
    void Save(string data)
    {
        for (var isSaved = false; !isSaved; )
        {
            var hasEnded = false;
            SendRequest("save", data, result => (hasEnded, isSaved) = (true, result.Success));
            Until(() => hasEnded, "the end of a save");
        }
    }

    void SendRequest(string id, string data, Action<SocketRequestResult> callback)
    {
        var parameters = new Dictionary<string, string>
        {
            ["crc"] = "1",
            ["uid"] = uid,
            ["data"] = data,
        };
        session.AddRequest(FactoryManager.Factory.Build<SocketRequest>(id, parameters, callback));
    }

    void Until(Func<bool> isDone, string description)
    {
        var watch = Stopwatch.StartNew();
        while (!isDone())
        {
            if (watch.Elapsed > TimeSpan.FromMinutes(3))
                throw new TimeoutException($"Waited for {description}");
            session.Update();
            Thread.Sleep(1);
        }
    }

    /// <summary>Gateway decorator that routes the connection through the lossy proxy.</summary>
    sealed class ProxyingGateway(IHttpProtocol gateway, int port) : IHttpProtocol
    {
        public void Generate(IHttpCallbacks callbacks) => gateway.Generate(callbacks);

        public void Migrate(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
            gateway.Migrate(uid, authorizationInfo, callbacks);

        public void Channel(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
            gateway.Channel(uid, authorizationInfo, new PortOverride(callbacks, port));

        public void Update() => gateway.Update();

        public void Dispose() => gateway.Dispose();

        sealed class PortOverride(IHttpCallbacks callbacks, int port) : IHttpCallbacks
        {
            public void Ack(IValue value) =>
                callbacks.Ack(value.Merge(new DictionaryValue(new() { ["port"] = new IntValue(port) })));

            public void Fail(string reason) => callbacks.Fail(reason);
        }
    }
}
