/*
 * Pairs an ENet peer with a copy of its statistics as of the last update. The network loop calls
 * UpdateQuality to learn whether a report is due and UpdateStatistic to refresh the totals, then
 * reads the properties.
 */
using Emberhold.Framework.Enet;

namespace Emberhold.Game.Net.Udp;

/// <summary>A connected peer and its last reported statistics.</summary>
sealed class Connection(EnetPeer peer)
{
    /// <summary>
    /// These fields are used without being created, so they are structs. Marking them readonly
    /// would make Update change a copy.
    /// </summary>
    StatisticParameter packetsSent;
    StatisticParameter packetsLost;
    StatisticParameter incomingDataTotal;
    StatisticParameter outgoingDataTotal;

    public EnetPeer Peer => peer;

    public uint RoundTripTime { get; private set; }

    public uint PacketLoss { get; private set; }

    public int PacketsSent => (int)packetsSent.Value;

    public int PacketsLost => (int)packetsLost.Value;

    public int IncomingDataTotal => (int)incomingDataTotal.Value;

    public int OutgoingDataTotal => (int)outgoingDataTotal.Value;

    /// <summary>Returns true if the round-trip time or packet loss changed.</summary>
    public bool UpdateQuality()
    {
        // Each value is read once, so the compared and the stored numbers are the same.
        var (roundTripTime, packetLoss) = (peer.LastRoundTripTime, peer.PacketLoss);
        var hasChanged = roundTripTime != RoundTripTime || packetLoss != PacketLoss;
        (RoundTripTime, PacketLoss) = (roundTripTime, packetLoss);
        return hasChanged;
    }

    public void UpdateStatistic()
    {
        packetsSent.Update(peer.PacketsSent);
        packetsLost.Update(peer.PacketsLost);
        incomingDataTotal.Update(peer.IncomingDataTotal);
        outgoingDataTotal.Update(peer.OutgoingDataTotal);
    }
}
