using System.Runtime.InteropServices;

namespace Emberhold.Framework.Enet;

/// <summary>P/Invoke bindings for ENet, with offsets of the struct fields that have no accessor.</summary>
static unsafe partial class NativeEnet
{
    const string Library = "libenet.so.7";

    public const uint Reliable = 1;
    public const uint Unsequenced = 2;

    /// <summary>The socket option for the size of the receive buffer.</summary>
    public const int ReceiveBuffer = 3;

    /// <summary>Offset of the host's checksum callback, a public field without a setter.</summary>
    public const int HostChecksum = 2704;

    static readonly bool Ready = enet_initialize() == 0;

    public static readonly nint Crc32 = NativeLibrary.GetExport(
        NativeLibrary.Load(Library, typeof(NativeEnet).Assembly, null),
        "enet_crc32"
    );

    public static void Initialize()
    {
        if (!Ready)
            throw new InvalidOperationException("ENet cannot be initialised");
    }

    /// <summary>IPv4 address in network byte order, port in host byte order.</summary>
    [StructLayout(LayoutKind.Sequential)]
    public struct Address
    {
        public uint Host;
        public ushort Port;
    }

    [StructLayout(LayoutKind.Explicit)]
    public struct Host
    {
        [FieldOffset(0)]
        public int Socket;

        [FieldOffset(4)]
        public Address Address;
    }

    [StructLayout(LayoutKind.Explicit)]
    public struct Peer
    {
        /// <summary>Index of the peer's slot in its host.</summary>
        [FieldOffset(26)]
        public ushort IncomingPeerId;

        [FieldOffset(36)]
        public Address Address;

        [FieldOffset(96)]
        public uint IncomingDataTotal;

        [FieldOffset(100)]
        public uint OutgoingDataTotal;

        [FieldOffset(124)]
        public uint PacketsSent;

        [FieldOffset(128)]
        public uint PacketsLost;

        [FieldOffset(132)]
        public uint PacketLoss;

        [FieldOffset(184)]
        public uint LastRoundTripTime;

        [FieldOffset(188)]
        public uint LowestRoundTripTime;

        [FieldOffset(200)]
        public uint RoundTripTime;
    }

    [StructLayout(LayoutKind.Sequential)]
    public struct Packet
    {
        public nuint ReferenceCount;
        public uint Flags;
        public byte* Data;
        public nuint Length;
    }

    [StructLayout(LayoutKind.Sequential)]
    public struct Event
    {
        public int Type;
        public Peer* Peer;
        public byte Channel;
        public uint Data;
        public Packet* Packet;
    }

    [LibraryImport(Library)]
    private static partial int enet_initialize();

    [LibraryImport(Library)]
    public static partial int enet_socket_set_option(int socket, int option, int value);

    [LibraryImport(Library)]
    public static partial Host* enet_host_create(
        Address* address,
        nuint peers,
        nuint channels,
        uint bytesIn,
        uint bytesOut
    );

    [LibraryImport(Library)]
    public static partial void enet_host_destroy(Host* host);

    [LibraryImport(Library)]
    public static partial Peer* enet_host_connect(Host* host, Address* address, nuint channels, uint data);

    [LibraryImport(Library)]
    public static partial int enet_host_service(Host* host, Event* result, uint timeout);

    [LibraryImport(Library)]
    public static partial int enet_host_check_events(Host* host, Event* result);

    [LibraryImport(Library)]
    public static partial Packet* enet_packet_create(byte* data, nuint length, uint flags);

    [LibraryImport(Library)]
    public static partial void enet_packet_destroy(Packet* packet);

    [LibraryImport(Library)]
    public static partial int enet_peer_send(Peer* peer, byte channel, Packet* packet);

    [LibraryImport(Library)]
    public static partial void enet_peer_reset(Peer* peer);

    [LibraryImport(Library)]
    public static partial void enet_peer_disconnect(Peer* peer, uint data);

    [LibraryImport(Library)]
    public static partial void enet_peer_disconnect_now(Peer* peer, uint data);

    [LibraryImport(Library)]
    public static partial void enet_peer_disconnect_later(Peer* peer, uint data);

    [LibraryImport(Library)]
    public static partial void enet_peer_timeout(Peer* peer, uint limit, uint minimum, uint maximum);

    [LibraryImport(Library)]
    public static partial void enet_peer_throttle_configure(
        Peer* peer,
        uint interval,
        uint acceleration,
        uint deceleration
    );
}
