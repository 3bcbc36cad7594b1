using System.Diagnostics;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Udp;

namespace Emberhold.LocalServer.Tests;

/// <summary>The real client network stack, driven by a polling loop instead of game frames.</summary>
public sealed class TestClient : IDisposable
{
    const string User = "user";
    readonly IHttpProtocol gateway;
    readonly EnetClientUdpTransport transport;
    readonly ProtocolClientUdpNetwork network;

    public TestClient(string gatewayUrl, int timeout = 30_000)
    {
        gateway = new TransportHttpProtocol(new EngineHttpTransport(gatewayUrl, timeout), new JsonDecoder());
        // The timeouts for other servers end connections when the test machine is busy.
        var parameters = new ConnectionParams(isServerEmbedded: true);
        transport = new EnetClientUdpTransport(
            maxConnections: 2,
            parameters.UpdateTime,
            parameters.EnetMinTimeout,
            parameters.EnetMaxTimeout,
            throttleInterval: 100,
            isChecksumEnabled: true,
            isStatisticEnabled: false,
            statisticUpdateTime: 1000,
            new SteadyNow(TimeProvider.System)
        );
        var protocol = new TransportClientUdpProtocol(transport, new MessagePackDecoder(), new MessagePackEncoder());
        network = new ProtocolClientUdpNetwork(protocol, new SteadyNow(TimeProvider.System), timeout);
        network.Connected += (_, _) => Events.Add("connected");
        network.Authorized += (_, _) => Events.Add("authorized");
        network.ErrorReceived += (_, _, reason) => Events.Add(reason.AsString());
        network.Disconnected += (_, _) => Events.Add("disconnected");
        network.Stopped += _ => Events.Add("stopped");
        network.RequestReceived += (_, _, value, _) => ServerTimes.Add(value[1].AsLong());
        network.Start();
    }

    public List<string> Events { get; } = [];

    public List<long> ServerTimes { get; } = [];

    public IClientUdpNetwork Network => network;

    public string ChannelToken { get; private set; } = "";

    /// <summary>An upload of random letters.</summary>
    public static IValue[] Save(int length)
    {
        var random = new Random(5);
        var bytes = new byte[length];
        for (var i = 0; i < length; i++)
            bytes[i] = (byte)random.Next('A', 'Z' + 1);
        return
        [
            new StringValue("google_set"),
            new NullValue(),
            new ByteArrayValue(bytes),
            new LongValue(Crc32.Compute(bytes)),
        ];
    }

    public void Dispose()
    {
        gateway.Dispose();
        if (Events.LastOrDefault() != "stopped")
        {
            network.Stop();
            Wait("stopped");
        }
    }

    public (string Uid, string Token) Generate()
    {
        var reply = Call(gateway.Generate);
        return (reply["uid"].AsString(), reply["token"].AsString());
    }

    /// <summary>Requests a channel, connects and authorizes.</summary>
    /// <param name="port">Overrides the server's port, to go through a proxy.</param>
    public void Join((string Uid, string Token) account, int? port = null)
    {
        RequestLogin(account, port);
        Wait("authorized");
    }

    /// <summary>Like <see cref="Join"/>, but does not wait for the server's answer.</summary>
    public void RequestLogin((string Uid, string Token) account, int? port = null)
    {
        var channel = Call(callbacks => gateway.Channel(account.Uid, account.Token, callbacks));
        Connect(port ?? channel["port"].AsInt());
        ChannelToken = channel["token"].AsString();
        Authorize(account.Uid, ChannelToken);
    }

    public void Connect(int port)
    {
        network.Connect(User, "127.0.0.1", port, 0);
        Wait("connected");
    }

    public void Authorize(string uid, string token) => network.Authorize(User, uid, uid, token);

    public Reply Send(params IValue[] message)
    {
        var reply = new Reply();
        network.Request(User, new ListValue([.. message]), reply);
        return reply;
    }

    public void SendRaw(int port, byte[] message) => transport.Send("127.0.0.1" + port, message);

    public Reply SendAndWait(params IValue[] message)
    {
        var reply = Send(message);
        Until(() => reply.Value != null, "an answer");
        return reply;
    }

    public IValue Request(params IValue[] message)
    {
        var reply = SendAndWait(message);
        return reply.IsAck ? reply.Value! : throw new InvalidOperationException(reply.Value!.AsString());
    }

    public void Wait(string eventName) => Until(() => Events.Contains(eventName), eventName);

    public void Until(Func<bool> isDone, string description)
    {
        var watch = Stopwatch.StartNew();
        while (!isDone())
        {
            if (watch.Elapsed > TimeSpan.FromMinutes(2))
                throw new TimeoutException($"Waited for {description} after {string.Join(", ", Events)}");
            network.Update();
            gateway.Update();
            Thread.Sleep(1);
        }
    }

    IValue Call(Action<IHttpCallbacks> call)
    {
        var reply = new Reply();
        call(reply);
        Until(() => reply.Value != null, "the gateway");
        return reply.IsAck ? reply.Value! : throw new InvalidOperationException(reply.Value!.AsString());
    }

    public sealed class Reply : ICallbacks, IHttpCallbacks
    {
        public IValue? Value { get; private set; }

        public bool IsAck { get; private set; }

        public void Ack(IValue value) => (Value, IsAck) = (value, true);

        public void Fail(IValue value) => Value = value;

        public void Fail(string reason) => Value = new StringValue(reason);
    }
}
