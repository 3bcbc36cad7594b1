namespace Emberhold.Framework.Enet;

public enum EnetEventKind
{
    None,
    Connect,
    Disconnect,
    Receive,
}

/// <summary>A peer event. Channel and data are set only for <see cref="EnetEventKind.Receive"/>.</summary>
public readonly record struct EnetEvent(EnetEventKind Kind, EnetPeer Peer, byte Channel, byte[] Data);
