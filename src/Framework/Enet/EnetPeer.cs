using System.Net;

namespace Emberhold.Framework.Enet;

/// <summary>
/// A connection slot of a host. After a disconnect event the slot may be reused for another connection.
/// </summary>
public sealed unsafe class EnetPeer
{
    /// <summary>The <see cref="PacketLoss"/> value that means 100 %.</summary>
    public const uint PacketLossScale = 65536;

    readonly EnetHost host;
    readonly NativeEnet.Peer* peer;

    internal EnetPeer(EnetHost host, NativeEnet.Peer* peer)
    {
        this.host = host;
        this.peer = peer;
    }

    /// <summary>User data for the host's owner.</summary>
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

    /// <summary>Seeds the round-trip time estimate, so that the first retransmissions are well timed.</summary>
    public void SetRoundTripTime(int milliseconds)
    {
        var peer = Handle;
        peer->RoundTripTime = peer->LastRoundTripTime = peer->LowestRoundTripTime = (uint)milliseconds;
    }

    /// <summary>Sends a reliable, ordered message of any length.</summary>
    public bool Send(byte channel, ReadOnlySpan<byte> data) => Send(channel, data, NativeEnet.Reliable);

    /// <summary>Sends an unreliable, unordered message.</summary>
    public bool SendUnsequenced(byte channel, ReadOnlySpan<byte> data) => Send(channel, data, NativeEnet.Unsequenced);

    public void Disconnect() => NativeEnet.enet_peer_disconnect(Handle, 0);

    /// <summary>Notifies the remote end once, without raising a local disconnect event.</summary>
    public void DisconnectNow() => NativeEnet.enet_peer_disconnect_now(Handle, 0);

    /// <summary>Disconnects after all queued packets have been sent.</summary>
    public void DisconnectLater() => NativeEnet.enet_peer_disconnect_later(Handle, 0);

    /// <summary>Frees the slot without notifying the remote end.</summary>
    public void Reset() => NativeEnet.enet_peer_reset(Handle);

    /// <summary>
    /// The connection times out after <paramref name="maximum"/> ms without an acknowledgement, or after
    /// <paramref name="minimum"/> ms once the retransmission timeout has grown by a factor of <paramref name="limit"/>.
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
