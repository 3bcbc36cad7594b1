using Emberhold.Framework.Core;

namespace Emberhold.Game.Net.Udp;

/// <summary>
/// Measures one named connection. Each latency sample stands for a tenth of a second in which that latency held, so that
/// a percentile counts time, not reports. Traffic totals go on over reconnects.
/// </summary>
public sealed class NetworkStatistic : INetworkStatistic
{
    private const double PingInterval = 100;
    private const int MaxSamples = 300;

    private readonly INow _now;
    private readonly string _connection;
    private readonly double _averageTime;
    private readonly Queue<double> _latencies = new(MaxSamples);
    private readonly Queue<NetworkParameterTick> _ticks = [];

    private bool _active;
    private double _lastLatency;
    private double _sampledAt;
    private float _packetLoss;
    private double _ping;

    private Traffic _total;
    private Traffic _carried;
    private Traffic _window;
    private double _windowJitter;

    /// <param name="averageTime">Over how many milliseconds traffic is summed up.</param>
    public NetworkStatistic(INow now, IClientUdpNetwork network, string connection, double averageTime)
    {
        _now = now;
        _connection = connection;
        _averageTime = averageTime;
        SetActive(true);
        network.StatisticUpdated += OnStatisticUpdated;
        network.Disconnected += OnDisconnected;
    }

    public bool Check()
    {
        FillSamples();
        return _latencies.Count > 0;
    }

    public void SetActive(bool active)
    {
        if (active == _active)
            return;
        _active = active;
        if (active)
            _sampledAt = _now.Get;
        else
            Clear();
    }

    public void SetLatency(int latency, float packetLoss)
    {
        if (latency > 0 && _active)
        {
            FillSamples();
            _lastLatency = latency;
        }
        _packetLoss = packetLoss;
    }

    public void Clear()
    {
        _latencies.Clear();
        _ticks.Clear();
        _total = _carried = _window = default;
        _windowJitter = 0;
    }

    public NetworkStatisticParam GetParam() =>
        new(
            _ping,
            _total.BytesSent,
            _total.BytesReceived,
            _window.BytesSent,
            _window.BytesReceived,
            (double)_total.PacketsLost / _total.PacketsSent,
            (double)_window.PacketsLost / _window.PacketsSent,
            _windowJitter / _ticks.Count
        );

    public double GetPacketLoss() => _packetLoss;

    public double GetLastPing()
    {
        FillSamples();
        return _latencies.Peek();
    }

    public double GetPercentile(double level)
    {
        if (_latencies.Count == 0)
            return 0;
        var sorted = _latencies.ToArray();
        Array.Sort(sorted);
        return sorted[(int)(sorted.Length / 100.0 * level)];
    }

    private void FillSamples()
    {
        var now = _now.Get;
        if (_lastLatency != 0)
        {
            var missing = Math.Min(Math.Round((now - _sampledAt) / PingInterval), MaxSamples);
            for (var i = 0; i < missing; i++)
            {
                if (_latencies.Count == MaxSamples)
                    _latencies.Dequeue();
                _latencies.Enqueue(_lastLatency);
            }
        }
        _sampledAt = now;
    }

    private void OnStatisticUpdated(
        IClientUdpNetwork network,
        string connection,
        int packetsSent,
        int packetsLost,
        int incomingDataTotal,
        int outgoingDataTotal
    )
    {
        if (connection != _connection)
            return;
        var total = _carried + new Traffic(packetsSent, packetsLost, incomingDataTotal, outgoingDataTotal);
        var jitter = Math.Abs(_ping - _lastLatency);
        var tick = new NetworkParameterTick(total - _total, jitter, _now.Get);
        _total = total;
        _ping = _lastLatency;
        _ticks.Enqueue(tick);
        _window += tick.Traffic;
        _windowJitter += jitter;
        while (tick.Time - _ticks.Peek().Time > _averageTime)
        {
            var old = _ticks.Dequeue();
            _window -= old.Traffic;
            _windowJitter -= old.Jitter;
        }
    }

    // The counters of the next connection begin at 0.
    private void OnDisconnected(IClientUdpNetwork network, string connection)
    {
        if (connection == _connection)
            _carried = _total;
    }

    private readonly record struct Traffic(int PacketsSent, int PacketsLost, int BytesReceived, int BytesSent)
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

    /// <summary>What changed between two reports.</summary>
    private readonly record struct NetworkParameterTick(Traffic Traffic, double Jitter, double Time);
}
