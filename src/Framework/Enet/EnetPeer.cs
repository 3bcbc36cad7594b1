using System.Net;

namespace Emberhold.Framework.Enet;

/// <summary>
/// A place for one connection at a host. After a disconnect event the next connection may get the same place.
/// </summary>
public sealed unsafe class EnetPeer
{
    /// <summary>The packet loss that means that every packet is lost.</summary>
    public const uint PacketLossScale = 65536;

    readonly EnetHost host;
    readonly NativeEnet.Peer* peer;

    internal EnetPeer(EnetHost host, NativeEnet.Peer* peer)
    {
        this.host = host;
        this.peer = peer;
    }

    /// <summary>Whatever the owner of the host wants to find again when this peer has an event.</summary>
    public object? Tag { get; set; }

    public IPEndPoint EndPoint => new(Handle->Address.Host, Handle->Address.Port);

    public uint LastRoundTripTime => Handle->LastRoundTripTime;

    public uint PacketLoss => Handle->PacketLoss;

    public uint PacketsSent => Handle->PacketsSent;

    public uint PacketsLost => Handle->PacketsLost;

    public uint IncomingDataTotal => Handle->IncomingDataTotal;

    public uint OutgoingDataTotal => Handle->OutgoingDataTotal;

    NativeEnet.Peer* Handle
    {
        get
        {
            host.ThrowIfDisposed();
            return peer;
        }
    }

    /// <summary>Starts from a known round-trip time in milliseconds, so that the first resends come in good time.</summary>
    public void SetRoundTripTime(int milliseconds)
    {
        var peer = Handle;
        peer->RoundTripTime = peer->LastRoundTripTime = peer->LowestRoundTripTime = (uint)milliseconds;
    }

    /// <summary>The message arrives once and in order, however long it is, or the connection ends.</summary>
    public bool Send(byte channel, ReadOnlySpan<byte> data) => Send(channel, data, NativeEnet.Reliable);

    /// <summary>The message arrives at any time or never.</summary>
    public bool SendUnsequenced(byte channel, ReadOnlySpan<byte> data) => Send(channel, data, NativeEnet.Unsequenced);

    public void Disconnect() => NativeEnet.enet_peer_disconnect(Handle, 0);

    /// <summary>Tells the other end once and brings no event here.</summary>
    public void DisconnectNow() => NativeEnet.enet_peer_disconnect_now(Handle, 0);

    /// <summary>Disconnects after everything that waits has been sent.</summary>
    public void DisconnectLater() => NativeEnet.enet_peer_disconnect_later(Handle, 0);

    /// <summary>Frees the place without a word to the other end.</summary>
    public void Reset() => NativeEnet.enet_peer_reset(Handle);

    /// <summary>
    /// The connection counts as lost when nothing is acknowledged for <paramref name="maximum"/> milliseconds, or for
    /// <paramref name="minimum"/> once a resend waits <paramref name="limit"/> times as long as the first did.
    /// </summary>
    public void SetTimeout(int limit, int minimum, int maximum) =>
        NativeEnet.enet_peer_timeout(Handle, (uint)limit, (uint)minimum, (uint)maximum);

    public void SetThrottle(int interval, int acceleration, int deceleration) =>
        NativeEnet.enet_peer_throttle_configure(Handle, (uint)interval, (uint)acceleration, (uint)deceleration);

    bool Send(byte channel, ReadOnlySpan<byte> data, uint flags)
    {
        var peer = Handle;
        fixed (byte* bytes = data)
        {
            var packet = NativeEnet.enet_packet_create(bytes, (nuint)data.Length, flags);
            if (packet == null)
                return false;
            if (NativeEnet.enet_peer_send(peer, channel, packet) == 0)
                return true;
            NativeEnet.enet_packet_destroy(packet);
            return false;
        }
    }
}
