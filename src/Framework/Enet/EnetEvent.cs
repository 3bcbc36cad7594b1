namespace Emberhold.Framework.Enet;

public enum EnetEventKind
{
    None,
    Connect,
    Disconnect,
    Receive,
}

/// <summary>What happened to a peer. Only a received message has a channel and data.</summary>
public readonly record struct EnetEvent(EnetEventKind Kind, EnetPeer Peer, byte Channel, byte[] Data);
