/*
 * Drives two ENet hosts, a client and a server, over the loopback address to check delivery,
 * disconnects, limits on received data and the packet filter. The tests pump the hosts by hand:
 * Service runs both and queues their events, and Next repeats it until the wanted host has one.
 * Connect performs the handshake and takes both Connect events, so a test starts with empty
 * queues. One test services the client on a thread of its own and therefore bypasses these
 * helpers.
 */
using System.Diagnostics;
using System.Net;
using Emberhold.Framework.Enet;
using Xunit;

namespace Emberhold.Framework.Tests.Enet;

public sealed class EnetHostTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port, which the tests read back from server.Port. Client
    /// and server both use checksums, since a host without them cannot connect.
    /// </summary>
    readonly EnetHost server = new(new IPEndPoint(IPAddress.Loopback, 0), 4, 2, checksum: true);
    readonly EnetHost client = new(null, 2, 2, checksum: true);

    /// <summary>
    /// Holds one queue per host, because waiting for one host's event also collects the other's,
    /// which must be kept for a later Next.
    /// </summary>
    readonly Dictionary<EnetHost, Queue<EnetEvent>> events;

    public EnetHostTests() => events = new() { [client] = [], [server] = [] };

    public void Dispose()
    {
        // PeersOfDisposedHostThrow has already disposed the client by now, so a second Dispose
        // must do no harm.
        client.Dispose();
        server.Dispose();
    }

    [Fact]
    public void LargeMessagesArriveIntactInBothDirections()
    {
        var (toServer, toClient) = Connect();
        Assert.Equal(new IPEndPoint(IPAddress.Loopback, server.Port), toServer.EndPoint);

        // One mebibyte is far more than a datagram holds, so the message has to be split and put
        // together again. The fixed seed repeats the same bytes in each run.
        var message = new byte[1 << 20];
        new Random(7).NextBytes(message);
        Assert.True(toServer.Send(0, message));
        var received = Next(server);
        Assert.Equal((EnetEventKind.Receive, toClient, 0), (received.Kind, received.Peer, received.Channel));
        Assert.True(message.AsSpan().SequenceEqual(received.Data));
        // ENet resets both counters every few seconds, and the transfer can take that long under load.
        Assert.InRange(toServer.PacketsSent, 1u, 100_000u);

        Assert.True(toClient.Send(0, received.Data));
        Assert.True(message.AsSpan().SequenceEqual(Next(client).Data));
        Assert.InRange(toServer.IncomingDataTotal, 1u, 100u << 20);
    }

    [Fact]
    public void UnsequencedMessagesCarryTheirChannel()
    {
        var (toServer, _) = Connect();
        // Uses channel 1 because a lost channel number would likely show up as 0.
        toServer.SendUnsequenced(1, [1, 2, 3]);
        var received = Next(server);
        Assert.Equal(1, received.Channel);
        Assert.Equal([1, 2, 3], received.Data);
    }

    [Fact]
    public void DisconnectLaterDeliversQueuedMessage()
    {
        var (toServer, _) = Connect();
        toServer.Send(0, [1]);
        toServer.DisconnectLater();
        using var end = new CancellationTokenSource();
        // The client needs its own thread so that it can answer while the server blocks in
        // Service. Until that thread has ended, nothing else may service the client, so this test
        // must not call Next. The local name hides the field, hence this.client.
        var client = new Thread(() =>
        {
            while (!end.IsCancellationRequested)
                this.client.Service(1);
        });
        client.Start();
        try
        {
            // Allow several rounds for the message, its acknowledgement and the disconnect.
            var netEvent = default(EnetEvent);
            // Stops at the first event, which must be the message: had the disconnect overtaken
            // it, the data would not match. The wait is at most 50 times 200 ms, or 10 seconds.
            for (var attempt = 0; attempt < 50 && netEvent.Kind == EnetEventKind.None; attempt++)
            {
                server.Service(200);
                server.TryTakeEvent(out netEvent);
            }
            Assert.Equal([1], netEvent.Data);
        }
        finally
        {
            // The thread must have ended before Dispose frees the host it is servicing.
            end.Cancel();
            client.Join();
        }
    }

    [Fact]
    public void DisconnectRaisesOneEventOnEachSide()
    {
        var (toServer, toClient) = Connect();
        toServer.Disconnect();
        Assert.Equal((EnetEventKind.Disconnect, toServer), Pair(Next(client)));
        Assert.Equal((EnetEventKind.Disconnect, toClient), Pair(Next(server)));
        // Sending to a disconnected peer returns false, whereas a peer of a disposed host throws.
        Assert.False(toServer.Send(0, [1]));
    }

    [Fact]
    public void IgnoresHostsWithoutChecksum()
    {
        using var stranger = new EnetHost(null, 1, 2, checksum: false);
        stranger.Connect(new IPEndPoint(IPAddress.Loopback, server.Port));
        // Twenty rounds give the connection request time to arrive, so the lack of events on both
        // sides means it was ignored and not merely slow.
        for (var i = 0; i < 20; i++)
        {
            stranger.Service(5);
            server.Service(5);
        }
        Assert.False(server.TryTakeEvent(out _));
        Assert.False(stranger.TryTakeEvent(out _));
    }

    [Fact]
    public void UntrustedPeersCannotSendMoreThanTheirLimit()
    {
        // Set before connecting, so that the client's peer already falls under the limit.
        server.LimitNewcomers();
        var (toServer, toClient) = Connect();
        toServer.Send(0, new byte[1000]);
        Assert.Equal(1000, Next(server).Data.Length);

        toServer.Send(0, new byte[100_000]);
        var watch = Stopwatch.StartNew();
        // The first 1000 bytes were delivered as usual. This message is too much for an untrusted
        // peer, so the loop waits for the limit to be reached instead of for an event.
        while (!toClient.IsOverLimit && watch.Elapsed < TimeSpan.FromMinutes(1))
            Service();
        Assert.InRange(toClient.WaitingBytes, 0, 100_000);
        Assert.Empty(events[server]);

        // Trusting the peer lets the same message finish. It arrives whole, so the limit delays
        // data and does not drop it.
        toClient.IsTrusted = true;
        Assert.Equal(100_000, Next(server).Data.Length);
    }

    [Fact]
    public void MessagesWaitWhileEarlierOnesAreHeld()
    {
        server.MaxMessageSize = 10_000;
        var (toServer, toClient) = Connect();
        toServer.Send(0, new byte[10_000]);
        Next(server);
        // A message of the full permitted size was just delivered. Holding that many bytes now
        // keeps back even a single byte, until the same amount is released.
        toClient.Hold(10_000);
        toServer.Send(0, [1]);
        // Fifty rounds are ample for one byte on loopback, so an empty queue shows that the
        // message is held.
        for (var i = 0; i < 50; i++)
            Service();
        Assert.Empty(events[server]);

        toClient.Release(10_000);
        Assert.Equal([1], Next(server).Data);
    }

    [Fact]
    public void DeliveredBytesAreForgotten()
    {
        var (_, toClient) = Connect();
        toClient.Send(0, new byte[1000]);
        toClient.Send(0, new byte[500]);
        // Both messages count from the moment they are sent, 1000 + 500, before any host is
        // serviced.
        Assert.Equal(1500, toClient.UndeliveredBytes);
        Next(client);
        Next(client);
        // The client having its messages is not enough: the acknowledgements may need further
        // rounds to travel back to the server.
        for (var i = 0; i < 100 && toClient.UndeliveredBytes > 0; i++)
            Service();
        Assert.Equal(0, toClient.UndeliveredBytes);
    }

    // Header, checksum and commands. A fragment announces a count at byte 8 and the message's length at byte 16.
    [Theory]
    [InlineData(
        "0000 00000000 88000001 0001 0001 00000002 00000000 00000320 00000000 78",
        true,
        "two fragments of 400 bytes"
    )]
    [InlineData(
        "0000 00000000 88000001 0001 0001 00100000 00000000 00000001 00000000 78",
        false,
        "a million of one byte"
    )]
    [InlineData(
        "8000 1234 00000000 05000001 8C000001 0001 0000 00100000 00000000 00000001 00000000",
        false,
        "after a ping"
    )]
    [InlineData("0000 00000000 86000001 0003 616263 05000002", true, "a message and a ping")]
    [InlineData("0000 00000000 88000001", false, "a command that ends early")]
    [InlineData("0000 00000000 0F000001", false, "an unknown command")]
    public void PacketFilterRejectsImplausibleFragments(string packet, bool isAccepted, string because)
    {
        // The spaces only separate the fields. In the first row 0x320 is 800 bytes over 2
        // fragments, or 400 each; in the second 0x100000 fragments share one byte. The row with a
        // ping in front shows that later commands are checked too, and the row "616263" that a
        // command's payload must be skipped to find the next one.
        var bytes = Convert.FromHexString(packet.Replace(" ", ""));
        Assert.True(isAccepted == PacketFilter.HasPlausibleFragments(bytes), because);
    }

    [Fact]
    public void PeersOfDisposedHostThrow()
    {
        var (toServer, _) = Connect();
        // The peer object outlives its host here, so it must notice the disposal itself and
        // refuse.
        client.Dispose();
        Assert.Throws<ObjectDisposedException>(() => toServer.Send(0, [1]));
        Assert.Throws<ObjectDisposedException>(() => client.Service(0));
    }

    (EnetPeer ToServer, EnetPeer ToClient) Connect()
    {
        // ToServer belongs to the client host and ToClient to the server host; they are the two
        // ends of one connection. Waiting for the server also pumps the client, whose Connect
        // event stays queued for the line after.
        var toServer = client.Connect(new IPEndPoint(IPAddress.Loopback, server.Port));
        var toClient = Next(server);
        Assert.Equal((EnetEventKind.Connect, toServer), Pair(Next(client)));
        Assert.Equal(EnetEventKind.Connect, toClient.Kind);
        return (toServer, toClient.Peer);
    }

    EnetEvent Next(EnetHost host)
    {
        // The queue is looked at before servicing, so an event collected earlier returns at once.
        // The minute is only a bound for slow machines.
        var watch = Stopwatch.StartNew();
        while (watch.Elapsed < TimeSpan.FromMinutes(1))
        {
            if (events[host].TryDequeue(out var next))
                return next;
            Service();
        }
        throw new TimeoutException("Timed out waiting for a host event");
    }

    void Service()
    {
        // Inside the loop, events is the queue of the current host and hides the field. One call
        // to Service can leave several events, so they are taken until none remain.
        foreach (var (host, events) in events)
        {
            Assert.True(host.Service(1));
            while (host.TryTakeEvent(out var netEvent))
                events.Enqueue(netEvent);
        }
    }

    static (EnetEventKind, EnetPeer) Pair(EnetEvent netEvent) => (netEvent.Kind, netEvent.Peer);
}
