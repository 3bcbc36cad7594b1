namespace Emberhold.Game.Net.Udp;

/// <summary>Quality statistics of one connection.</summary>
public interface INetworkStatistic
{
    /// <summary>Brings the samples up to date and returns whether there are any.</summary>
    bool Check();

    /// <summary>Deactivating clears the statistics.</summary>
    void SetActive(bool active);

    /// <param name="latency">In milliseconds.</param>
    /// <param name="packetLoss">In percent.</param>
    void SetLatency(int latency, float packetLoss);

    void Clear();

    NetworkStatisticParam GetParam();

    /// <summary>In percent.</summary>
    double GetPacketLoss();

    double GetLastPing();

    /// <summary>Returns a latency percentile over the last 30 seconds.</summary>
    /// <param name="level">In percent, below 100.</param>
    double GetPercentile(double level);
}
