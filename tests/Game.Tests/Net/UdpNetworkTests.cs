/*
 * Drives the UDP client network through a fake transport and a hand-set clock, so bytes, events
 * and timeouts can be checked exactly. The constructor puts the MessagePack codec between the two,
 * records each subscribed event as a line in `log`, then connects one user and clears the log.
 * Tests queue incoming hex messages on the transport, call `network.Update()` to have them
 * handled, and compare `log` or `transport.Sent`. Timeouts and disconnects also surface through
 * `Update`, so a test that changes the clock or the transport must call it before asserting.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Udp;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public class UdpNetworkTests
{
    const string User = "user";
    /// <summary>
    /// The transport's name for host "host" and port 7, the pair that `Connect` passes, joined
    /// without a separator.
    /// </summary>
    const string Address = "host7";

    readonly FakeTransport transport = new();
    readonly SetNow now = new();
    readonly ProtocolClientUdpNetwork network;
    readonly List<string> log = [];

    public UdpNetworkTests()
    {
        var protocol = new TransportClientUdpProtocol(transport, new MessagePackDecoder(), new MessagePackEncoder());
        // The last argument is the request timeout: `EachRequestCompletesOnce` sees its first
        // request still pending at 9_999 and failed at 10_000.
        network = new ProtocolClientUdpNetwork(protocol, now, 10_000);
        network.Connected += (_, connection) => log.Add($"connected {connection}");
        network.Disconnected += (_, connection) => log.Add($"disconnected {connection}");
        network.Authorized += (_, connection) => log.Add($"authorized {connection}");
        network.ErrorReceived += (_, connection, reason) => log.Add($"error {connection} {reason.AsString()}");
        network.UnreliableRequestReceived += (_, connection, value) => log.Add($"unreliable {connection} {value}");
        network.RequestReceived += (_, connection, value, callbacks) =>
        {
            log.Add($"request {connection} {value.AsString()}");
            // Hands the request's own value back, so that a test can recognise it in the bytes of
            // the response.
            callbacks.Fail(value);
        };
        network.Stopped += _ => log.Add("stopped");
        network.Start();
        Connect();
        // Drops the "connected user" line, so that each test sees only the events it causes
        // itself.
        log.Clear();
    }

    [Fact]
    public void SendsExactBytes()
    {
        network.Authorize(User, "u1", "u1", "t");
        // Request ids count up from 0, so these six calls carry 00 to 05 and land in `Sent[1]` to
        // `Sent[6]`, behind the authorize message.
        for (var i = 0; i < 6; i++)
            network.Request(User, new LongValue(7), new NoCallbacks());
        network.UnreliableRequest(User, new LongValue(300));
        Assert.Equal("host7 94a9617574686f72697a65a27531a27531a174", transport.Sent[0]);
        Assert.Equal("host7 93a772657175657374" + "00" + "07", transport.Sent[1]);
        Assert.Equal("host7 93a772657175657374" + "05" + "07", transport.Sent[6]);
        Assert.Equal("~host7 cd012c", transport.Sent[7]);
    }

    [Theory]
    [InlineData("92aa617574686f72697a656401", "authorized user")]
    [InlineData("91aa617574686f72697a6564", "authorized user")]
    [InlineData("92a56572726f72a16e", "error user n")]
    [InlineData("93a772657175657374cd012ca178", "request user x")]
    [InlineData("92a468657921a16e", null)]
    // An acknowledgement for an unknown request id.
    [InlineData("93a361636b07c0", null)]
    public void RaisesEventsForServerMessages(string received, string? expected)
    {
        transport.Receive(Address, received);
        // The same bytes from an address that was never connected. The expected log has one line
        // at most, so this copy must be ignored.
        transport.Receive("stranger1", received);
        network.Update();
        Assert.Equal(expected == null ? [] : [expected], log);
    }

    [Fact]
    public void ResponseEchoesServerRequestId()
    {
        transport.Receive(Address, "93a772657175657374cd012ca178");
        transport.ReceiveUnreliable(Address, "81a16101");
        network.Update();
        // Everything after the message kind equals the tail of the received request: its id and
        // its value come back unchanged.
        Assert.Equal(["host7 93a8726573706f6e7365cd012ca178"], transport.Sent);
        Assert.Equal("unreliable user {\"a\":1}", log[^1]);
    }

    [Theory]
    [InlineData("c1")]
    [InlineData("93a361636b")]
    [InlineData("91a361636b")]
    [InlineData("07")]
    [InlineData("dd7fffffff")]
    public void MalformedMessageDoesNotDropLaterMessages(string broken)
    {
        transport.Receive(Address, broken);
        transport.Receive(Address, "91aa617574686f72697a6564");
        // The broken message has to leave the queue before the exception escapes. Otherwise the
        // second `Update` would throw again and never reach the valid message behind it.
        Assert.ThrowsAny<Exception>(network.Update);
        network.Update();
        Assert.Equal(["authorized user"], log);
    }

    [Fact]
    public void EachRequestCompletesOnce()
    {
        Request("a");
        Request("b");
        now.Set(1);
        Request("c");
        // Id 1 belongs to "b", the second request. The repeated acknowledgement finds nothing
        // pending and must not report again.
        transport.Receive(Address, "93a361636b01a179");
        transport.Receive(Address, "93a361636b01a179");
        network.Update();
        Assert.Equal(["b ack y"], log);

        now.Set(9_999);
        network.Update();
        Assert.Single(log);
        // Only "a" expires here. "c" was sent at time 1, so it has one unit left and can still
        // take the reply below.
        now.Set(10_000);
        network.Update();
        Assert.Equal(["b ack y", "a fail timeout"], log);

        // A late acknowledgement for the expired "a" is ignored, while the failure with id 2 still
        // reaches "c".
        transport.Receive(Address, "93a361636b00a179");
        transport.Receive(Address, "93a46661696c02a17a");
        network.Update();
        Assert.Equal(["b ack y", "a fail timeout", "c fail z"], log);
    }

    [Fact]
    public void DisconnectFailsPendingRequestsInOrderBeforeEvent()
    {
        Request("a");
        // This callback throws in the middle of the queue. The exception must neither escape from
        // `Update` nor keep "c" and the disconnect event from being reported.
        network.Request(
            User,
            new NullValue(),
            new Callbacks(_ => throw new InvalidOperationException("a broken dialog"))
        );
        Request("c");
        transport.Disconnect(Address);
        network.Update();
        // Fails at once, without another `Update`, because the user is no longer connected.
        Request("d");
        Assert.Equal(["a fail disconnect", "c fail disconnect", "disconnected user", "d fail not_connected"], log);

        transport.Sent.Clear();
        Connect();
        // The id is 00 again although three requests went out earlier, so numbering restarts with
        // a new connection.
        Request("e");
        Assert.Equal(["host7 93a772657175657374" + "00" + "c0"], transport.Sent);
    }

    [Fact]
    public void DuplicateNameOrAddressThrows()
    {
        Assert.Throws<ArgumentException>(() => network.Connect(User, "other", 1, 0));
        // The name is new, but host and port are taken. The refused call must not reserve
        // "second", which the next line connects elsewhere.
        Assert.Throws<ArgumentException>(() => network.Connect("second", "host", 7, 0));
        network.Connect("second", "other", 1, 0);
        network.Update();
        Assert.Equal(["connected second"], log);
    }

    void Connect()
    {
        network.Connect(User, "host", 7, 0);
        network.Update();
    }

    void Request(string name) =>
        network.Request(User, new NullValue(), new Callbacks(text => log.Add($"{name} {text}")));

    sealed class Callbacks(Action<string> report) : ICallbacks
    {
        public void Ack(IValue value) => report($"ack {value.AsString()}");

        public void Fail(IValue value) => report($"fail {value.AsString()}");
    }
}
