namespace Emberhold.Game.Net.Udp;

/// <summary>Snapshot of connection statistics. Ping and jitter are in milliseconds, traffic is in bytes.</summary>
public readonly record struct NetworkStatisticParam(
    double Ping,
    int OutgoingTraffic,
    int IngoingTraffic,
    int AverageOutgoingTraffic,
    int AverageIngoingTraffic,
    double PacketLost,
    double AveragePacketLost,
    double Jitter
);
