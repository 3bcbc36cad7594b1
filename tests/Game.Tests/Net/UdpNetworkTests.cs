using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Udp;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public class UdpNetworkTests
{
    private const string User = "user";
    private const string Address = "host7";

    private readonly FakeTransport _transport = new();
    private readonly SetNow _now = new();
    private readonly ProtocolClientUdpNetwork _network;
    private readonly List<string> _log = [];

    public UdpNetworkTests()
    {
        var protocol = new TransportClientUdpProtocol(_transport, new MessagePackDecoder(), new MessagePackEncoder());
        _network = new ProtocolClientUdpNetwork(protocol, _now, 10_000);
        _network.Connected += (_, connection) => _log.Add($"connected {connection}");
        _network.Disconnected += (_, connection) => _log.Add($"disconnected {connection}");
        _network.Authorized += (_, connection) => _log.Add($"authorized {connection}");
        _network.ErrorReceived += (_, connection, reason) => _log.Add($"error {connection} {reason.AsString()}");
        _network.UnreliableRequestReceived += (_, connection, value) => _log.Add($"unreliable {connection} {value}");
        _network.RequestReceived += (_, connection, value, callbacks) =>
        {
            _log.Add($"request {connection} {value.AsString()}");
            callbacks.Fail(value);
        };
        _network.Stopped += _ => _log.Add("stopped");
        _network.Start();
        Connect();
        _log.Clear();
    }

    [Fact]
    public void SendsExactBytes()
    {
        _network.Authorize(User, "u1", "u1", "t");
        for (var i = 0; i < 6; i++)
            _network.Request(User, new LongValue(7), new NoCallbacks());
        _network.UnreliableRequest(User, new LongValue(300));
        Assert.Equal("host7 94a9617574686f72697a65a27531a27531a174", _transport.Sent[0]);
        Assert.Equal("host7 93a772657175657374" + "00" + "07", _transport.Sent[1]);
        Assert.Equal("host7 93a772657175657374" + "05" + "07", _transport.Sent[6]);
        Assert.Equal("~host7 cd012c", _transport.Sent[7]);
    }

    [Theory]
    [InlineData("92aa617574686f72697a656401", "authorized user")]
    [InlineData("91aa617574686f72697a6564", "authorized user")]
    [InlineData("92a56572726f72a16e", "error user n")]
    [InlineData("93a772657175657374cd012ca178", "request user x")]
    [InlineData("92a468657921a16e", null)]
    // Asks for an answer to nothing that is open.
    [InlineData("93a361636b07c0", null)]
    public void TellsWhatTheServerSays(string received, string? expected)
    {
        _transport.Receive(Address, received);
        _transport.Receive("stranger1", received);
        _network.Update();
        Assert.Equal(expected == null ? [] : [expected], _log);
    }

    [Fact]
    public void AnswersTheServerUnderItsOwnId()
    {
        _transport.Receive(Address, "93a772657175657374cd012ca178");
        _transport.ReceiveUnreliable(Address, "81a16101");
        _network.Update();
        Assert.Equal(["host7 93a8726573706f6e7365cd012ca178"], _transport.Sent);
        Assert.Equal("unreliable user {\"a\":1}", _log[^1]);
    }

    [Theory]
    [InlineData("c1")]
    [InlineData("93a361636b")]
    [InlineData("91a361636b")]
    [InlineData("07")]
    [InlineData("dd7fffffff")]
    public void AMessageThatCannotBeReadCostsOnlyItself(string broken)
    {
        _transport.Receive(Address, broken);
        _transport.Receive(Address, "91aa617574686f72697a6564");
        Assert.ThrowsAny<Exception>(_network.Update);
        _network.Update();
        Assert.Equal(["authorized user"], _log);
    }

    [Fact]
    public void EachRequestEndsOnce()
    {
        Request("a");
        Request("b");
        _now.Set(1);
        Request("c");
        _transport.Receive(Address, "93a361636b01a179");
        _transport.Receive(Address, "93a361636b01a179");
        _network.Update();
        Assert.Equal(["b ack y"], _log);

        _now.Set(9_999);
        _network.Update();
        Assert.Single(_log);
        _now.Set(10_000);
        _network.Update();
        Assert.Equal(["b ack y", "a fail timeout"], _log);

        _transport.Receive(Address, "93a361636b00a179");
        _transport.Receive(Address, "93a46661696c02a17a");
        _network.Update();
        Assert.Equal(["b ack y", "a fail timeout", "c fail z"], _log);
    }

    [Fact]
    public void ALostConnectionFailsItsRequestsFirstAndInOrder()
    {
        Request("a");
        _network.Request(
            User,
            new NullValue(),
            new Answer(_ => throw new InvalidOperationException("a broken dialog"))
        );
        Request("c");
        _transport.Disconnect(Address);
        _network.Update();
        Request("d");
        Assert.Equal(["a fail disconnect", "c fail disconnect", "disconnected user", "d fail not_connected"], _log);

        _transport.Sent.Clear();
        Connect();
        Request("e");
        Assert.Equal(["host7 93a772657175657374" + "00" + "c0"], _transport.Sent);
    }

    [Fact]
    public void ANameOrAnAddressInUseIsRefused()
    {
        Assert.Throws<ArgumentException>(() => _network.Connect(User, "other", 1, 0));
        Assert.Throws<ArgumentException>(() => _network.Connect("second", "host", 7, 0));
        _network.Connect("second", "other", 1, 0);
        _network.Update();
        Assert.Equal(["connected second"], _log);
    }

    private void Connect()
    {
        _network.Connect(User, "host", 7, 0);
        _network.Update();
    }

    private void Request(string name) =>
        _network.Request(User, new NullValue(), new Answer(text => _log.Add($"{name} {text}")));

    private sealed class Answer(Action<string> told) : ICallbacks
    {
        public void Ack(IValue value) => told($"ack {value.AsString()}");

        public void Fail(IValue value) => told($"fail {value.AsString()}");
    }
}
