using System.Diagnostics;
using System.Net;
using Emberhold.Framework.Enet;
using Xunit;

namespace Emberhold.Framework.Tests.Enet;

public sealed class EnetHostTests : IDisposable
{
    private readonly EnetHost _server = new(new IPEndPoint(IPAddress.Loopback, 0), 4, 2, checksum: true);
    private readonly EnetHost _client = new(null, 2, 2, checksum: true);

    private readonly Dictionary<EnetHost, Queue<EnetEvent>> _happened;

    public EnetHostTests() => _happened = new() { [_client] = [], [_server] = [] };

    public void Dispose()
    {
        _client.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void LongMessagesArriveWholeBothWays()
    {
        var (toServer, toClient) = Connect();
        Assert.Equal(new IPEndPoint(IPAddress.Loopback, _server.Port), toServer.EndPoint);

        var message = new byte[1 << 20];
        new Random(7).NextBytes(message);
        Assert.True(toServer.Send(0, message));
        var received = Next(_server);
        Assert.Equal((EnetEventKind.Receive, toClient, 0), (received.Kind, received.Peer, received.Channel));
        Assert.True(message.AsSpan().SequenceEqual(received.Data));

        Assert.True(toClient.Send(0, received.Data));
        Assert.True(message.AsSpan().SequenceEqual(Next(_client).Data));
        Assert.True(toServer.PacketsSent > 700, $"{toServer.PacketsSent} packets sent");
        Assert.True(toServer.IncomingDataTotal > message.Length, $"{toServer.IncomingDataTotal} bytes received");
    }

    [Fact]
    public void UnsequencedMessagesCarryTheirChannel()
    {
        var (toServer, _) = Connect();
        toServer.SendUnsequenced(1, [1, 2, 3]);
        var received = Next(_server);
        Assert.Equal(1, received.Channel);
        Assert.Equal([1, 2, 3], received.Data);
    }

    [Fact]
    public void TheLastMessageBeforeADisconnectArrives()
    {
        var (toServer, _) = Connect();
        toServer.Send(0, [1]);
        toServer.DisconnectLater();
        using var end = new CancellationTokenSource();
        var client = new Thread(() =>
        {
            while (!end.IsCancellationRequested)
                _client.Service(1);
        });
        client.Start();
        // Long enough for the message, its receipt and the disconnect.
        _server.Service(200);
        Assert.True(_server.TryTakeEvent(out var taken));
        Assert.Equal([1], taken.Data);
        end.Cancel();
        client.Join();
    }

    [Fact]
    public void EndsWithOneDisconnectOnEachSide()
    {
        var (toServer, toClient) = Connect();
        toServer.Disconnect();
        Assert.Equal((EnetEventKind.Disconnect, toServer), Pair(Next(_client)));
        Assert.Equal((EnetEventKind.Disconnect, toClient), Pair(Next(_server)));
        Assert.False(toServer.Send(0, [1]));
    }

    [Fact]
    public void NeverHearsHostsThatSendNoChecksum()
    {
        using var stranger = new EnetHost(null, 1, 2, checksum: false);
        stranger.Connect(new IPEndPoint(IPAddress.Loopback, _server.Port));
        for (var i = 0; i < 20; i++)
        {
            stranger.Service(5);
            _server.Service(5);
        }
        Assert.False(_server.TryTakeEvent(out _));
        Assert.False(stranger.TryTakeEvent(out _));
    }

    [Fact]
    public void PeersOfAClosedHostFailSafely()
    {
        var (toServer, _) = Connect();
        _client.Dispose();
        Assert.Throws<ObjectDisposedException>(() => toServer.Send(0, [1]));
        Assert.Throws<ObjectDisposedException>(() => _client.Service(0));
    }

    private (EnetPeer ToServer, EnetPeer ToClient) Connect()
    {
        var toServer = _client.Connect(new IPEndPoint(IPAddress.Loopback, _server.Port));
        var toClient = Next(_server);
        Assert.Equal((EnetEventKind.Connect, toServer), Pair(Next(_client)));
        Assert.Equal(EnetEventKind.Connect, toClient.Kind);
        return (toServer, toClient.Peer);
    }

    private EnetEvent Next(EnetHost host)
    {
        var watch = Stopwatch.StartNew();
        while (watch.Elapsed < TimeSpan.FromSeconds(10))
        {
            if (_happened[host].TryDequeue(out var next))
                return next;
            foreach (var (each, happened) in _happened)
            {
                Assert.True(each.Service(1));
                while (each.TryTakeEvent(out var taken))
                    happened.Enqueue(taken);
            }
        }
        throw new TimeoutException("Nothing happened at the host");
    }

    private static (EnetEventKind, EnetPeer) Pair(EnetEvent taken) => (taken.Kind, taken.Peer);
}
