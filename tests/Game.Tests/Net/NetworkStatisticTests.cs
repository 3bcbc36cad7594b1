/*
 * Tests NetworkStatistic on a client UDP network with a fake transport and a clock set by hand.
 * The constructor connects "user" to "host7", the address under which Report injects traffic
 * counters. Latencies go straight to SetLatency, whereas traffic passes through the transport and
 * arrives only with network.Update.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Game.Net.Udp;
using Xunit;

namespace Emberhold.Game.Tests.Net;

public class NetworkStatisticTests
{
    readonly SetNow now = new();
    readonly FakeTransport transport = new();
    readonly ProtocolClientUdpNetwork network;
    readonly NetworkStatistic statistic;

    public NetworkStatisticTests()
    {
        var protocol = new TransportClientUdpProtocol(transport, new MessagePackDecoder(), new MessagePackEncoder());
        network = new ProtocolClientUdpNetwork(protocol, now, 10_000);
        network.Start();
        network.Connect("user", "host", 7, 0);
        statistic = new NetworkStatistic(now, network, "user", 60_000);
    }

    // Latency reports as time:latency, then the query time.
    [Theory]
    [InlineData("0:100 1000:200", 1500, 50, 100)]
    [InlineData("0:100 1000:200", 1500, 70, 200)]
    [InlineData("0:100 1000:200", 41_000, 0, 200)]
    [InlineData("0:100 250:200", 400, 99, 200)]
    [InlineData("0:100 250:200", 300, 99, 100)]
    [InlineData("0:0", 1000, 50, 0)]
    public void PercentilesAreTimeWeighted(string latencies, long time, double level, double expected)
    {
        // At 1500, latency 100 has lasted 1000 and 200 has lasted 500, so level 50 falls on 100
        // and level 70 on 200. By 41,000 the first value has expired. In the 250 cases, the newer
        // latency is ignored after lasting 50 but counts after 150.
        foreach (var pair in latencies.Split(' ').Select(pair => pair.Split(':')))
        {
            now.Set(long.Parse(pair[0]));
            statistic.SetLatency(int.Parse(pair[1]), 2.5f);
        }
        now.Set(time);
        // A lone latency of 0 doesn't count as data, so Check is false.
        Assert.Equal(expected != 0, statistic.Check());
        Assert.Equal(expected, statistic.GetPercentile(level));
        Assert.Equal(2.5, statistic.GetPacketLoss());
    }

    [Fact]
    public void TrafficTotalsPersistAcrossReconnect()
    {
        Report(0, 10, 1, 1000, 100);
        Report(50_000, 20, 2, 2000, 200);
        transport.Disconnect("host7");
        // Delivers the disconnect before the user connects again.
        network.Update();
        network.Connect("user", "host", 7, 0);
        Report(70_000, 10, 0, 500, 50);

        var param = statistic.GetParam();
        // Counters restart with the new connection, so the totals add up: 2000 + 500 and 200 + 50.
        Assert.Equal((2500, 250), (param.IngoingTraffic, param.OutgoingTraffic));
        // The first report has left the window of a minute.
        Assert.Equal((1500, 150), (param.AverageIngoingTraffic, param.AverageOutgoingTraffic));
        // The total is 2 lost of 20 + 10 sent. Within the window it is 2 - 1 lost of (20 - 10) +
        // 10 sent.
        Assert.Equal((2 / 30.0, 1 / 20.0), (param.PacketLost, param.AveragePacketLost));
    }

    [Fact]
    public void TotalsSurviveCounterReset()
    {
        var total = new StatisticParameter();
        var read = new List<uint>();
        // A counter lower than the last one is taken as restarted and added whole: 25 + 3 = 28,
        // then 7 - 3 brings 32.
        foreach (var counter in new uint[] { 10, 25, 3, 7 })
        {
            total.Update(counter);
            read.Add(total.Value);
        }
        Assert.Equal([10u, 25u, 28u, 32u], read);
    }

    void Report(long time, int sent, int lost, int incoming, int outgoing)
    {
        now.Set(time);
        transport.ReportTraffic("host7", sent, lost, incoming, outgoing);
        network.Update();
    }
}
