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

    // The game's minimum timeout of 100 ms ends connections when the test machine is busy.
    readonly EnetClientUdpTransport transport = new(2, 1, 60_000, 60_000, 100, false, true, 0, new SetNow());
    readonly List<string> clientEvents = [];
    readonly List<EnetEvent> serverEvents = [];

    public EnetTransportTests()
    {
        transport.Connected += (_, address) => clientEvents.Add($"connected {address}");
        transport.Disconnected += (_, address) => clientEvents.Add($"disconnected {address}");
        transport.Received += (_, _, bytes) => clientEvents.Add($"received {bytes.Length}");
        transport.UnreliableReceived += (_, _, bytes) => clientEvents.Add($"unreliable {bytes.Length}");
        transport.Stopped += _ => clientEvents.Add("stopped");
        Assert.True(transport.Start());
    }

    string Address => $"127.0.0.1{server.Port}";

    public void Dispose()
    {
        transport.Stop();
        Until(() => clientEvents.Contains("stopped"));
        server.Dispose();
    }

    [Fact]
    public void ChannelsMapToReliableAndUnreliableEvents()
    {
        Connect();
        var peer = serverEvents[0].Peer;
        peer.Send(2, [1]);
        peer.Send(0, [1, 2]);
        Until(() => clientEvents.Count == 2);
        peer.SendUnsequenced(1, [1, 2, 3]);
        Until(() => clientEvents.Count == 3);
        Assert.Equal([$"connected {Address}", "received 2", "unreliable 3"], clientEvents);

        transport.Send(Address, [1]);
        transport.Send("elsewhere1", [1, 2]);
        transport.DisconnectLater(Address);
        Until(() => serverEvents.Count == 3);
        Assert.Equal([1], serverEvents[1].Data);
        Assert.Equal(EnetEventKind.Disconnect, serverEvents[2].Kind);
    }

    [Theory]
    [InlineData("nowhere.invalid", 7)]
    [InlineData("127.0.0.1", 70_000)]
    [InlineData("127.0.0.1", -1)]
    [InlineData("::1", 7)]
    public void UnreachableAddressRaisesDisconnected(string host, int port)
    {
        transport.Connect(host, port, 0);
        Until(() => clientEvents.Count > 0);
        Assert.Equal([$"disconnected {host}{port}"], clientEvents);
        Connect();
    }

    [Fact]
    public void UnansweredConnectTimesOut()
    {
        using var silent = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var shortTimeoutTransport = new EnetClientUdpTransport(1, 1, 100, 300, 100, false, false, 0, new SetNow());
        var isOver = false;
        shortTimeoutTransport.Disconnected += (_, _) => isOver = true;
        shortTimeoutTransport.Start();
        shortTimeoutTransport.Connect("127.0.0.1", ((IPEndPoint)silent.Client.LocalEndPoint!).Port, 0);
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    shortTimeoutTransport.Update();
                    return isOver;
                },
                TimeSpan.FromMinutes(1)
            )
        );
        shortTimeoutTransport.Stop();
    }

    [Fact]
    public void ServerThatSendsMoreThanIsTakenIsDisconnected()
    {
        Connect();
        for (var i = 0; i < 3; i++)
            serverEvents[0].Peer.Send(0, new byte[8 << 20]);
        // The client's main thread is busy.
        while (serverEvents.Count == 1)
            UpdateServer();
        Assert.Equal(EnetEventKind.Disconnect, serverEvents[1].Kind);
        Until(() => clientEvents.Count == 3);
        Assert.Equal([$"connected {Address}", $"received {8 << 20}", $"disconnected {Address}"], clientEvents);
    }

    [Fact]
    public void ConnectAfterNetworkThreadFailureIsNotLost()
    {
        Connect();
        transport.Stopped += _ => transport.Start();
        transport.Disconnected += (_, address) =>
        {
            if (address == Address)
                transport.Connect("127.0.0.1", server.Port, 0);
        };
        // The host has room for two.
        transport.Connect("127.0.0.1", 1, 0);
        transport.Connect("127.0.0.1", 2, 0);

        Assert.Throws<IOException>(() => Until(() => false));
        Until(() => clientEvents.Count(name => name == $"connected {Address}") == 2);
    }

    [Fact]
    public void UnsolicitedConnectionIsRejected()
    {
        Connect();
        using var stranger = new EnetHost(null, 1, 2, checksum: false);
        stranger.Connect(serverEvents[0].Peer.EndPoint).SetTimeout(1, 1, 200);
        var events = new List<EnetEventKind>();
        Until(() =>
        {
            stranger.Service(1);
            while (stranger.TryTakeEvent(out var netEvent))
                events.Add(netEvent.Kind);
            return events.Contains(EnetEventKind.Disconnect);
        });
        serverEvents[0].Peer.Send(0, [1, 2]);
        Until(() => clientEvents.Count == 2);
        Assert.Equal("received 2", clientEvents[1]);
    }

    void Connect()
    {
        transport.Connect("127.0.0.1", server.Port, 0);
        Until(() => clientEvents.Contains($"connected {Address}") && serverEvents.Count > 0);
        serverEvents[0].Peer.SetTimeout(64, 60_000, 60_000);
    }

    void Until(Func<bool> isDone)
    {
        var watch = Stopwatch.StartNew();
        while (!isDone())
        {
            Assert.True(watch.Elapsed < TimeSpan.FromMinutes(2), string.Join(", ", clientEvents));
            transport.Update();
            UpdateServer();
        }
    }

    void UpdateServer()
    {
        server.Service(1);
        while (server.TryTakeEvent(out var netEvent))
            serverEvents.Add(netEvent);
    }
}
