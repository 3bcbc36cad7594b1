using System.Net;

namespace Emberhold.Framework.Enet;

/// <summary>
/// A connection slot of a host. After a disconnect event the slot may be reused for another connection.
/// </summary>
public sealed unsafe class EnetPeer
{
    /// <summary>The <see cref="PacketLoss"/> value that means 100 %.</summary>
    public const uint PacketLossScale = 65536;

    /// <summary>
    /// Bytes that a remote peer may send to a host with <see cref="EnetHost.LimitNewcomers"/> until it is trusted. An
    /// authorization takes about 500, with all headers.
    /// </summary>
    public const int NewcomerLimit = 4096;

    readonly EnetHost host;
    readonly NativeEnet.Peer* peer;
    long undeliveredBytes;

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

    /// <summary>An untrusted peer that has reached <see cref="NewcomerLimit"/> is not heard any more.</summary>
    public bool IsTrusted
    {
        get => Handle->ReceivedBytes < 0;
        set => Handle->ReceivedBytes = value ? -1 : 0;
    }

    public bool IsOverLimit => Handle->ReceivedBytes > NewcomerLimit;

    /// <summary>Size of the incoming messages that are incomplete, not taken yet or held.</summary>
    public long WaitingBytes => (long)Handle->TotalWaitingData;

    /// <summary>Bytes sent since the remote end had last acknowledged everything.</summary>
    public long UndeliveredBytes
    {
        get
        {
            var peer = Handle;
            if (
                peer->OutgoingCommands == &peer->OutgoingCommands
                && peer->SentReliableCommands == &peer->SentReliableCommands
            )
                undeliveredBytes = 0;
            return undeliveredBytes;
        }
    }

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

    /// <summary>
    /// Counts a message that has been taken but not processed as waiting, so that the remote end cannot send without limit.
    /// </summary>
    public void Hold(int bytes) => Handle->TotalWaitingData += (nuint)bytes;

    /// <summary>Ends a <see cref="Hold"/> on the same connection.</summary>
    public void Release(int bytes) => Handle->TotalWaitingData -= (nuint)bytes;

    public void Disconnect() => NativeEnet.enet_peer_disconnect(Handle, 0);

    /// <summary>
    /// Notifies the remote end once, without raising a local disconnect event. An address that has not confirmed its
    /// connection may be forged and is sent nothing.
    /// </summary>
    public void DisconnectNow()
    {
        if (Handle->State < NativeEnet.Connected)
            NativeEnet.enet_peer_reset(peer);
        else
            NativeEnet.enet_peer_disconnect_now(peer, 0);
        IsTrusted = false;
    }

    /// <summary>Disconnects after all queued packets have been sent.</summary>
    public void DisconnectLater() => NativeEnet.enet_peer_disconnect_later(Handle, 0);

    /// <summary>Frees the slot without notifying the remote end.</summary>
    public void Reset()
    {
        NativeEnet.enet_peer_reset(Handle);
        IsTrusted = false;
    }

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
            {
                undeliveredBytes += data.Length;
                return true;
            }
            NativeEnet.enet_packet_destroy(packet);
            return false;
        }
    }
}
