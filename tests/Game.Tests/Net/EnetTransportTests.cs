using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Emberhold.Framework.Core;
using Emberhold.Framework.Enet;
using Emberhold.Game.Net.Udp;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public sealed class EnetTransportTests : IDisposable
{
    readonly EnetHost server = new(new IPEndPoint(IPAddress.Loopback, 0), 4, 3, checksum: false);
    readonly EnetClientUdpTransport transport = new(2, 1, 100, 5000, 100, false, true, 0, new SetNow());
    readonly List<string> told = [];
    readonly List<EnetEvent> atServer = [];

    public EnetTransportTests()
    {
        transport.Connected += (_, address) => told.Add($"connected {address}");
        transport.Disconnected += (_, address) => told.Add($"disconnected {address}");
        transport.Received += (_, _, bytes) => told.Add($"received {bytes.Length}");
        transport.UnreliableReceived += (_, _, bytes) => told.Add($"unreliable {bytes.Length}");
        transport.Stopped += _ => told.Add("stopped");
        Assert.True(transport.Start());
    }

    string Address => $"127.0.0.1{server.Port}";

    public void Dispose()
    {
        transport.Stop();
        Until(() => told.Contains("stopped"));
        server.Dispose();
    }

    [Fact]
    public void EachChannelHasItsMeaning()
    {
        Connect();
        var peer = atServer[0].Peer;
        peer.Send(2, [1]);
        peer.Send(0, [1, 2]);
        Until(() => told.Count == 2);
        peer.SendUnsequenced(1, [1, 2, 3]);
        Until(() => told.Count == 3);
        Assert.Equal([$"connected {Address}", "received 2", "unreliable 3"], told);

        transport.Send(Address, [1]);
        transport.Send("elsewhere1", [1, 2]);
        transport.DisconnectLater(Address);
        Until(() => atServer.Count == 3);
        Assert.Equal([1], atServer[1].Data);
        Assert.Equal(EnetEventKind.Disconnect, atServer[2].Kind);
    }

    [Theory]
    [InlineData("nowhere.invalid", 7)]
    [InlineData("127.0.0.1", 70_000)]
    [InlineData("127.0.0.1", -1)]
    [InlineData("::1", 7)]
    public void AnAddressThatCannotBeReachedIsDisconnected(string host, int port)
    {
        transport.Connect(host, port, 0);
        Until(() => told.Count > 0);
        Assert.Equal([$"disconnected {host}{port}"], told);
        Connect();
    }

    [Fact]
    public void AnAttemptThatNobodyAnswersEndsInTime()
    {
        using var silent = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var hasty = new EnetClientUdpTransport(1, 1, 100, 300, 100, false, false, 0, new SetNow());
        var isOver = false;
        hasty.Disconnected += (_, _) => isOver = true;
        hasty.Start();
        hasty.Connect("127.0.0.1", ((IPEndPoint)silent.Client.LocalEndPoint!).Port, 0);
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    hasty.Update();
                    return isOver;
                },
                TimeSpan.FromSeconds(5)
            )
        );
        hasty.Stop();
    }

    [Fact]
    public void AStrangerAtTheClientsPortDisturbsNothing()
    {
        Connect();
        using var stranger = new EnetHost(null, 1, 2, checksum: false);
        stranger.Connect(atServer[0].Peer.EndPoint).SetTimeout(1, 1, 200);
        var events = new List<EnetEventKind>();
        Until(() =>
        {
            stranger.Service(1);
            while (stranger.TryTakeEvent(out var taken))
                events.Add(taken.Kind);
            return events.Contains(EnetEventKind.Disconnect);
        });
        atServer[0].Peer.Send(0, [1, 2]);
        Until(() => told.Count == 2);
        Assert.Equal("received 2", told[1]);
    }

    void Connect()
    {
        transport.Connect("127.0.0.1", server.Port, 0);
        Until(() => told.Contains($"connected {Address}") && atServer.Count > 0);
    }

    void Until(Func<bool> isDone)
    {
        var watch = Stopwatch.StartNew();
        while (!isDone())
        {
            Assert.True(watch.Elapsed < TimeSpan.FromSeconds(20), string.Join(", ", told));
            transport.Update();
            server.Service(1);
            while (server.TryTakeEvent(out var taken))
                atServer.Add(taken);
        }
    }
}
