/*
 * Turns the latency and traffic reports of one connection into percentiles, averages and totals.
 * Latency comes in through SetLatency and is spread over time as repeated samples, while traffic
 * arrives as events from the network and is kept both as a running total and as a sliding window
 * of deltas. The two meet in the traffic handler, which derives ping and jitter from the latest
 * latency at each report. GetPercentile reads the samples as they stand, so call Check first to
 * bring them up to date.
 */
using Emberhold.Framework.Core;

namespace Emberhold.Game.Net.Udp;

/// <summary>
/// Collects statistics for one named connection. Latency is resampled every 100 ms, so percentiles are time-weighted.
/// Traffic totals persist across reconnects.
/// </summary>
public sealed class NetworkStatistic : INetworkStatistic
{
    const double PingInterval = 100;
    /// <summary>
    /// 300 samples of 100 ms make up the 30 seconds that percentiles cover.
    /// </summary>
    const int MaxSamples = 300;

    readonly INow now;
    readonly string connection;
    readonly double averageTime;
    readonly Queue<double> latencies = new(MaxSamples);
    readonly Queue<NetworkParameterTick> ticks = [];

    bool active;
    double lastLatency;
    double sampledAt;
    float packetLoss;
    double ping;

    Traffic total;
    /// <summary>
    /// Totals of the earlier connections, added to the counters of the current one.
    /// </summary>
    Traffic carried;
    Traffic window;
    double windowJitter;

    /// <summary>Starts collecting.</summary>
    /// <param name="averageTime">Length of the sliding traffic window in milliseconds.</param>
    public NetworkStatistic(INow now, IClientUdpNetwork network, string connection, double averageTime)
    {
        this.now = now;
        this.connection = connection;
        this.averageTime = averageTime;
        SetActive(true);
        network.StatisticUpdated += OnStatisticUpdated;
        network.Disconnected += OnDisconnected;
    }

    public bool Check()
    {
        FillSamples();
        return latencies.Count > 0;
    }

    public void SetActive(bool active)
    {
        // A repeated activation must not move sampledAt, or the time since the last sample would
        // be lost.
        if (active == this.active)
            return;
        this.active = active;
        if (active)
            sampledAt = now.Get;
        else
            Clear();
    }

    public void SetLatency(int latency, float packetLoss)
    {
        if (latency > 0 && active)
        {
            // Fill the elapsed time with the old latency before replacing it, since the new value
            // holds only from now on.
            FillSamples();
            lastLatency = latency;
        }
        this.packetLoss = packetLoss;
    }

    public void Clear()
    {
        latencies.Clear();
        ticks.Clear();
        total = carried = window = default;
        windowJitter = 0;
    }

    public NetworkStatisticParam GetParam() =>
        new(
            ping,
            total.BytesSent,
            total.BytesReceived,
            window.BytesSent,
            window.BytesReceived,
            (double)total.PacketsLost / total.PacketsSent,
            (double)window.PacketsLost / window.PacketsSent,
            windowJitter / ticks.Count
        );

    public double GetPacketLoss() => packetLoss;

    public double GetLastPing()
    {
        FillSamples();
        return latencies.Peek();
    }

    public double GetPercentile(double level)
    {
        if (latencies.Count == 0)
            return 0;
        var sorted = latencies.ToArray();
        Array.Sort(sorted);
        // With 300 samples and level 95 the index is 285; level 100 would give 300, one past the
        // end.
        return sorted[(int)(sorted.Length / 100.0 * level)];
    }

    void FillSamples()
    {
        var now = this.now.Get;
        if (lastLatency != 0)
        {
            // A gap of 300 ms adds 3 samples. The cap keeps a long pause from looping beyond one
            // full queue.
            var missing = Math.Min(Math.Round((now - sampledAt) / PingInterval), MaxSamples);
            for (var i = 0; i < missing; i++)
            {
                if (latencies.Count == MaxSamples)
                    latencies.Dequeue();
                latencies.Enqueue(lastLatency);
            }
        }
        sampledAt = now;
    }

    void OnStatisticUpdated(
        IClientUdpNetwork network,
        string connection,
        int packetsSent,
        int packetsLost,
        int incomingDataTotal,
        int outgoingDataTotal
    )
    {
        if (connection != this.connection)
            return;
        // If 500 bytes were carried over and this connection reports 40, the total is 540. The
        // tick below holds just the growth since the last report.
        var total = carried + new Traffic(packetsSent, packetsLost, incomingDataTotal, outgoingDataTotal);
        var jitter = Math.Abs(ping - lastLatency);
        var tick = new NetworkParameterTick(total - this.total, jitter, now.Get);
        this.total = total;
        ping = lastLatency;
        ticks.Enqueue(tick);
        window += tick.Traffic;
        windowJitter += jitter;
        // The tick just added has age 0, so with a non-negative averageTime the loop ends before
        // the queue is empty and Peek stays valid. Dropped ticks are subtracted to keep the window
        // sums in step with the queue.
        while (tick.Time - ticks.Peek().Time > averageTime)
        {
            var old = ticks.Dequeue();
            window -= old.Traffic;
            windowJitter -= old.Jitter;
        }
    }

    // The next connection's counters start at 0.
    void OnDisconnected(IClientUdpNetwork network, string connection)
    {
        if (connection == this.connection)
            carried = total;
    }

    readonly record struct Traffic(int PacketsSent, int PacketsLost, int BytesReceived, int BytesSent)
    {
        public static Traffic operator +(Traffic a, Traffic b) =>
            new(
                a.PacketsSent + b.PacketsSent,
                a.PacketsLost + b.PacketsLost,
                a.BytesReceived + b.BytesReceived,
                a.BytesSent + b.BytesSent
            );

        public static Traffic operator -(Traffic a, Traffic b) =>
            new(
                a.PacketsSent - b.PacketsSent,
                a.PacketsLost - b.PacketsLost,
                a.BytesReceived - b.BytesReceived,
                a.BytesSent - b.BytesSent
            );
    }

    /// <summary>Delta between two reports.</summary>
    readonly record struct NetworkParameterTick(Traffic Traffic, double Jitter, double Time);
}
