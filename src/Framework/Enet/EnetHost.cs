using System.Net;
using System.Net.Sockets;

namespace Emberhold.Framework.Enet;

/// <summary>An ENet host: one IPv4 UDP socket and its peers. Neither the host nor its peers are thread-safe.</summary>
public sealed unsafe class EnetHost : IDisposable
{
    readonly int channels;
    readonly EnetPeer?[] peers;
    NativeEnet.Host* host;
    NativeEnet.Event pendingEvent;

    /// <summary>Opens the socket.</summary>
    /// <param name="bind">Endpoint to listen on; null for a client.</param>
    /// <param name="checksum">Must match on both ends, or all packets are dropped.</param>
    public EnetHost(IPEndPoint? bind, int maxPeers, int channels, bool checksum)
    {
        NativeEnet.Initialize();
        this.channels = channels;
        peers = new EnetPeer?[maxPeers];
        var address = bind == null ? default : ToNative(bind);
        host = NativeEnet.enet_host_create(bind == null ? null : &address, (nuint)maxPeers, (nuint)channels, 0, 0);
        if (host == null)
            throw new IOException(bind == null ? "No UDP socket can be opened" : $"UDP port {bind} cannot be opened");
        // Bursts of large messages overflow the default buffer, and every lost packet costs a retransmission timeout.
        // The OS may clamp this size.
        NativeEnet.enet_socket_set_option(host->Socket, NativeEnet.ReceiveBuffer, 4 << 20);
        if (checksum)
            *(nint*)((byte*)host + NativeEnet.HostChecksum) = NativeEnet.Crc32;
    }

    /// <summary>
    /// Largest message in bytes. A peer may have that much waiting; further messages are received once it is taken.
    /// </summary>
    public int MaxMessageSize
    {
        set => Handle->MaximumPacketSize = Handle->MaximumWaitingData = (nuint)value;
    }

    /// <summary>Ignores malformed packets, and all packets of untrusted peers above their limit. Needs checksums.</summary>
    public void LimitNewcomers() => Handle->Intercept = &PacketFilter.Intercept;

    public int SlotCount => peers.Length;

    /// <summary>The bound port, also when port 0 was requested.</summary>
    public int Port => Handle->Address.Port;

    NativeEnet.Host* Handle
    {
        get
        {
            ObjectDisposedException.ThrowIf(host == null, this);
            return host;
        }
    }

    /// <summary>
    /// Returns the peer in a slot, or null if the slot is free. A connection takes a slot before its connect event, and
    /// an unfinished one never raises any.
    /// </summary>
    public EnetPeer? PeerAt(int slot)
    {
        var peer = Handle->Peers + slot;
        return peer->State == 0 ? null : PeerOf(peer);
    }

    /// <summary>Starts connecting. The result arrives as a connect or disconnect event.</summary>
    public EnetPeer Connect(IPEndPoint endpoint)
    {
        var address = ToNative(endpoint);
        var peer = NativeEnet.enet_host_connect(Handle, &address, (nuint)channels, 0);
        return peer == null ? throw new IOException("All peers of the host are in use") : PeerOf(peer);
    }

    /// <summary>
    /// Sends and receives until an event occurs or the timeout elapses. Returns false on a socket error.
    /// </summary>
    public bool Service(int milliseconds)
    {
        // Do not service while an event is pending: a disconnect would discard the packets received before it.
        if (pendingEvent.Type != 0)
            return true;
        fixed (NativeEnet.Event* next = &pendingEvent)
            return NativeEnet.enet_host_service(Handle, next, (uint)milliseconds) >= 0;
    }

    /// <summary>Dequeues the next event produced by <see cref="Service"/>.</summary>
    public bool TryTakeEvent(out EnetEvent netEvent)
    {
        var native = pendingEvent;
        pendingEvent = default;
        if (native.Type == 0 && NativeEnet.enet_host_check_events(Handle, &native) <= 0)
        {
            netEvent = default;
            return false;
        }
        byte[] data = [];
        if (native.Packet != null)
        {
            data = new ReadOnlySpan<byte>(native.Packet->Data, (int)native.Packet->Length).ToArray();
            NativeEnet.enet_packet_destroy(native.Packet);
        }
        var peer = PeerOf(native.Peer);
        if (native.Type == (int)EnetEventKind.Disconnect)
            peer.IsTrusted = false;
        netEvent = new EnetEvent((EnetEventKind)native.Type, peer, native.Channel, data);
        return true;
    }

    public void Dispose()
    {
        if (host != null)
        {
            NativeEnet.enet_host_destroy(host);
            host = null;
        }
    }

    internal void ThrowIfDisposed() => ObjectDisposedException.ThrowIf(host == null, this);

    // ENet reuses a fixed array of peer slots, so one wrapper per slot is enough.
    EnetPeer PeerOf(NativeEnet.Peer* peer) => peers[peer->IncomingPeerId] ??= new EnetPeer(this, peer);

    static NativeEnet.Address ToNative(IPEndPoint endpoint)
    {
        if (endpoint.AddressFamily != AddressFamily.InterNetwork)
            throw new ArgumentException($"{endpoint} is not an IPv4 address", nameof(endpoint));
        Span<byte> bytes = stackalloc byte[4];
        endpoint.Address.TryWriteBytes(bytes, out _);
        return new NativeEnet.Address { Host = BitConverter.ToUInt32(bytes), Port = (ushort)endpoint.Port };
    }
}
