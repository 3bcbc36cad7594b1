namespace Emberhold.Game.Net.Udp;

/// <summary>How well one connection does.</summary>
public interface INetworkStatistic
{
    /// <summary>Takes in the time since the last sample; true when there is any.</summary>
    bool Check();

    /// <summary>Switching off forgets everything.</summary>
    void SetActive(bool active);

    /// <param name="latency">In milliseconds.</param>
    /// <param name="packetLoss">In percent.</param>
    void SetLatency(int latency, float packetLoss);

    void Clear();

    NetworkStatisticParam GetParam();

    /// <summary>In percent.</summary>
    double GetPacketLoss();

    double GetLastPing();

    /// <summary>The latency that the given share of the last half minute stayed below.</summary>
    /// <param name="level">In percent, below 100.</param>
    double GetPercentile(double level);
}
