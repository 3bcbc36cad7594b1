using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Tests.Net;

/// <summary>A real session whose gateway, game server and clock are driven by the test.</summary>
public sealed class TestSession : IHttpProtocol
{
    const string Address = "host7";
    readonly Queue<(string Call, IHttpCallbacks Callbacks)> calls = [];
    readonly MessagePackDecoder decoder = new();
    readonly MessagePackEncoder encoder = new();

    public TestSession()
    {
        Manager = new HttpBtlConnectManager(
            Transport,
            new AnalyticsManager(),
            this,
            Now,
            10_000,
            new ConnectionParams()
        );
        Manager.OnConnected += () => Events.Add("connected");
        Manager.OnUserConnecting += () => Events.Add("connecting");
        Manager.OnStartAuthenticated += () => Events.Add("again");
        Manager.OnAuthenticated += () => Events.Add("authenticated");
        Manager.OnGetAuth += (uid, auth) => Events.Add($"account {uid} {auth}");
        Manager.OnTsReceive += time => Events.Add($"time {time}");
        Manager.OnClosed += reason => Events.Add($"closed {reason}");
        Manager.UdpUserWrapper.Disconnected += () => Events.Add("lost");
    }

    public FakeTransport Transport { get; } = new();

    public SetNow Now { get; } = new();

    public HttpBtlConnectManager Manager { get; }

    public List<string> Events { get; } = [];

    /// <summary>Returns and clears the recorded events.</summary>
    public string TakeEvents()
    {
        var taken = string.Join(", ", Events);
        Events.Clear();
        return taken;
    }

    public void Frame() => Manager.Update();

    public void Advance(int milliseconds) => Now.Set((long)Now.Get + milliseconds);

    /// <summary>Returns the oldest pending gateway call.</summary>
    public string PeekCall() => calls.TryPeek(out var call) ? call.Call : "";

    /// <summary>Completes the oldest pending gateway call.</summary>
    public void AckCall(string json) =>
        calls.Dequeue().Callbacks.Ack(new JsonDecoder().Decode(Encoding.UTF8.GetBytes(json)));

    public void FailCall(string reason) => calls.Dequeue().Callbacks.Fail(reason);

    public void GiveChannel() => AckCall("""{"host":"host","port":7,"token":"key"}""");

    /// <summary>Delivers a message from the game server.</summary>
    public void Receive(params IValue[] message) =>
        Transport.Receive(Address, Convert.ToHexString(encoder.Encode(new ListValue([.. message]))));

    public void Receive(params string[] message) => Receive([.. message.Select(text => new StringValue(text))]);

    public void ReceiveTime(long milliseconds) =>
        Receive(
            new StringValue("request"),
            new LongValue(0),
            new ListValue([new StringValue("ping"), new LongValue(milliseconds)])
        );

    /// <summary>Drops the connection.</summary>
    public void DropConnection() => Transport.Drop(Address);

    /// <summary>Returns and clears the messages sent to the server.</summary>
    public List<IValue> TakeSent()
    {
        var sent = Transport.Sent.ConvertAll(line => decoder.Decode(Convert.FromHexString(line.Split(' ')[1])));
        Transport.Sent.Clear();
        return sent;
    }

    /// <summary>Logs in as "me".</summary>
    public void Join()
    {
        Manager.Authorize("me", new StringValue("secret"));
        GiveChannel();
        Frame();
        Receive("authorized");
        Frame();
        TakeEvents();
        TakeSent();
    }

    void IHttpProtocol.Generate(IHttpCallbacks callbacks) => calls.Enqueue(("generate", callbacks));

    void IHttpProtocol.Migrate(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        calls.Enqueue(("migrate", callbacks));

    void IHttpProtocol.Channel(string uid, string authorizationInfo, IHttpCallbacks callbacks) =>
        calls.Enqueue(($"channel {uid} {authorizationInfo}", callbacks));

    void IHttpProtocol.Update() { }

    void IDisposable.Dispose()
    {
        while (calls.TryDequeue(out var call))
            call.Callbacks.Fail("canceled");
    }
}
