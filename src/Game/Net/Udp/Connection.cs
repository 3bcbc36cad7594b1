using Emberhold.Framework.Enet;

namespace Emberhold.Game.Net.Udp;

/// <summary>A connected peer with what was last reported of it.</summary>
internal sealed class Connection(EnetPeer peer)
{
    private StatisticParameter _packetsSent;
    private StatisticParameter _packetsLost;
    private StatisticParameter _incomingDataTotal;
    private StatisticParameter _outgoingDataTotal;

    public EnetPeer Peer => peer;

    public uint RoundTripTime { get; private set; }

    public uint PacketLoss { get; private set; }

    public int PacketsSent => (int)_packetsSent.Value;

    public int PacketsLost => (int)_packetsLost.Value;

    public int IncomingDataTotal => (int)_incomingDataTotal.Value;

    public int OutgoingDataTotal => (int)_outgoingDataTotal.Value;

    /// <summary>True when the round-trip time or the loss changed.</summary>
    public bool UpdateQuality()
    {
        var (roundTripTime, packetLoss) = (peer.LastRoundTripTime, peer.PacketLoss);
        var hasChanged = roundTripTime != RoundTripTime || packetLoss != PacketLoss;
        (RoundTripTime, PacketLoss) = (roundTripTime, packetLoss);
        return hasChanged;
    }

    public void UpdateStatistic()
    {
        _packetsSent.Update(peer.PacketsSent);
        _packetsLost.Update(peer.PacketsLost);
        _incomingDataTotal.Update(peer.IncomingDataTotal);
        _outgoingDataTotal.Update(peer.OutgoingDataTotal);
    }
}
