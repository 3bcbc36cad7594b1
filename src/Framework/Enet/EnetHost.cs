using System.Net;
using System.Net.Sockets;

namespace Emberhold.Framework.Enet;

/// <summary>
/// One UDP socket with its peers, over IPv4. Everything here and on the peers belongs to a single thread at a time.
/// </summary>
public sealed unsafe class EnetHost : IDisposable
{
    readonly int channels;
    readonly EnetPeer?[] peers;
    NativeEnet.Host* host;
    NativeEnet.Event happened;

    /// <param name="bind">Where others reach this host; none for a host that only connects to others.</param>
    /// <param name="checksum">Both ends of a connection must agree on it, or they never hear each other.</param>
    public EnetHost(IPEndPoint? bind, int maxPeers, int channels, bool checksum)
    {
        NativeEnet.Initialize();
        this.channels = channels;
        peers = new EnetPeer?[maxPeers];
        var address = bind == null ? default : ToNative(bind);
        host = NativeEnet.enet_host_create(bind == null ? null : &address, (nuint)maxPeers, (nuint)channels, 0, 0);
        if (host == null)
            throw new IOException(bind == null ? "No UDP socket can be opened" : $"UDP port {bind} cannot be opened");
        // Many long messages at once overflow the usual buffer, and each packet lost costs its sender a wait. The system
        // gives as much of this as it allows.
        NativeEnet.enet_socket_set_option(host->Socket, NativeEnet.ReceiveBuffer, 4 << 20);
        if (checksum)
            *(nint*)((byte*)host + NativeEnet.HostChecksum) = NativeEnet.Crc32;
    }

    /// <summary>The port that the system gave, also when the host asked for any.</summary>
    public int Port => Handle->Address.Port;

    NativeEnet.Host* Handle
    {
        get
        {
            ObjectDisposedException.ThrowIf(host == null, this);
            return host;
        }
    }

    /// <summary>Begins a connection; a connect or a disconnect event tells how it went.</summary>
    public EnetPeer Connect(IPEndPoint endpoint)
    {
        var address = ToNative(endpoint);
        var peer = NativeEnet.enet_host_connect(Handle, &address, (nuint)channels, 0);
        return peer == null ? throw new IOException("All peers of the host are in use") : PeerOf(peer);
    }

    /// <summary>
    /// Sends and receives until something happened, for that many milliseconds at most. False when the socket failed.
    /// </summary>
    public bool Service(int milliseconds)
    {
        // Never goes on while something waits to be taken: a disconnect would throw away what was received before it.
        if (happened.Type != 0)
            return true;
        fixed (NativeEnet.Event* next = &happened)
            return NativeEnet.enet_host_service(Handle, next, (uint)milliseconds) >= 0;
    }

    /// <summary>Takes the next thing that <see cref="Service"/> brought.</summary>
    public bool TryTakeEvent(out EnetEvent taken)
    {
        var native = happened;
        happened = default;
        if (native.Type == 0 && NativeEnet.enet_host_check_events(Handle, &native) <= 0)
        {
            taken = default;
            return false;
        }
        byte[] data = [];
        if (native.Packet != null)
        {
            data = new ReadOnlySpan<byte>(native.Packet->Data, (int)native.Packet->Length).ToArray();
            NativeEnet.enet_packet_destroy(native.Packet);
        }
        taken = new EnetEvent((EnetEventKind)native.Type, PeerOf(native.Peer), native.Channel, data);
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

    // A host keeps its peers in fixed places and uses each again and again, so one object a place is enough.
    EnetPeer PeerOf(NativeEnet.Peer* peer) => peers[peer->IncomingPeerId] ??= new EnetPeer(this, peer);

    static NativeEnet.Address ToNative(IPEndPoint endpoint)
    {
        if (endpoint.AddressFamily != AddressFamily.InterNetwork)
            throw new ArgumentException($"{endpoint} is no IPv4 address", nameof(endpoint));
        Span<byte> bytes = stackalloc byte[4];
        endpoint.Address.TryWriteBytes(bytes, out _);
        return new NativeEnet.Address { Host = BitConverter.ToUInt32(bytes), Port = (ushort)endpoint.Port };
    }
}
