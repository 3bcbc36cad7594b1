using System.Diagnostics;
using System.Net;
using Emberhold.Framework.Core;
using Emberhold.Framework.Enet;
using Emberhold.Game.Net.Udp;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class EnetTransportTests : IDisposable
{
    private readonly EnetHost _server = new(new IPEndPoint(IPAddress.Loopback, 0), 4, 3, checksum: false);
    private readonly EnetClientUdpTransport _transport = new(2, 1, 100, 5000, 100, false, true, 0, new SetNow());
    private readonly List<string> _told = [];
    private readonly List<EnetEvent> _atServer = [];

    public EnetTransportTests()
    {
        _transport.Connected += (_, address) => _told.Add($"connected {address}");
        _transport.Disconnected += (_, address) => _told.Add($"disconnected {address}");
        _transport.Received += (_, _, bytes) => _told.Add($"received {bytes.Length}");
        _transport.UnreliableReceived += (_, _, bytes) => _told.Add($"unreliable {bytes.Length}");
        _transport.Stopped += _ => _told.Add("stopped");
        Assert.True(_transport.Start());
    }

    private string Address => $"127.0.0.1{_server.Port}";

    public void Dispose()
    {
        _transport.Stop();
        Until(() => _told.Contains("stopped"));
        _server.Dispose();
    }

    [Fact]
    public void EachChannelHasItsMeaning()
    {
        Connect();
        var peer = _atServer[0].Peer;
        peer.Send(2, [1]);
        peer.Send(0, [1, 2]);
        Until(() => _told.Count == 2);
        peer.SendUnsequenced(1, [1, 2, 3]);
        Until(() => _told.Count == 3);
        Assert.Equal([$"connected {Address}", "received 2", "unreliable 3"], _told);

        _transport.Send(Address, [1]);
        _transport.Send("elsewhere1", [1, 2]);
        _transport.DisconnectLater(Address);
        Until(() => _atServer.Count == 3);
        Assert.Equal([1], _atServer[1].Data);
        Assert.Equal(EnetEventKind.Disconnect, _atServer[2].Kind);
    }

    [Theory]
    [InlineData("nowhere.invalid", 7)]
    [InlineData("127.0.0.1", 70_000)]
    [InlineData("127.0.0.1", -1)]
    [InlineData("::1", 7)]
    public void AnAddressThatCannotBeReachedIsDisconnected(string host, int port)
    {
        _transport.Connect(host, port, 0);
        Until(() => _told.Count > 0);
        Assert.Equal([$"disconnected {host}{port}"], _told);
        Connect();
    }

    [Fact]
    public void AStrangerAtTheClientsPortDisturbsNothing()
    {
        Connect();
        using var stranger = new EnetHost(null, 1, 2, checksum: false);
        stranger.Connect(_atServer[0].Peer.EndPoint).SetTimeout(1, 1, 200);
        var events = new List<EnetEventKind>();
        Until(() =>
        {
            stranger.Service(1);
            while (stranger.TryTakeEvent(out var taken))
                events.Add(taken.Kind);
            return events.Contains(EnetEventKind.Disconnect);
        });
        _atServer[0].Peer.Send(0, [1, 2]);
        Until(() => _told.Count == 2);
        Assert.Equal("received 2", _told[1]);
    }

    private void Connect()
    {
        _transport.Connect("127.0.0.1", _server.Port, 0);
        Until(() => _told.Contains($"connected {Address}") && _atServer.Count > 0);
    }

    private void Until(Func<bool> isDone)
    {
        var watch = Stopwatch.StartNew();
        while (!isDone())
        {
            Assert.True(watch.Elapsed < TimeSpan.FromSeconds(20), string.Join(", ", _told));
            _transport.Update();
            _server.Service(1);
            while (_server.TryTakeEvent(out var taken))
                _atServer.Add(taken);
        }
    }
}
