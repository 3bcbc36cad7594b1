using System.Runtime.InteropServices;

namespace Emberhold.Framework.Enet;

/// <summary>P/Invoke bindings for ENet, with offsets of the struct fields that have no accessor.</summary>
static unsafe partial class NativeEnet
{
    const string Library = "libenet.so.7";

    public const uint Reliable = 1;
    public const uint Unsequenced = 2;

    /// <summary>The first <see cref="Peer.State"/> in which the remote end has confirmed the connection.</summary>
    public const int Connected = 5;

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

        [FieldOffset(40)]
        public Peer* Peers;

        [FieldOffset(48)]
        public nuint PeerCount;

        [FieldOffset(10936)]
        public Address ReceivedAddress;

        [FieldOffset(10944)]
        public byte* ReceivedData;

        [FieldOffset(10952)]
        public nuint ReceivedDataLength;

        /// <summary>Callback for every incoming packet.</summary>
        [FieldOffset(10976)]
        public delegate* unmanaged[Cdecl]<Host*, Event*, int> Intercept;

        [FieldOffset(11008)]
        public nuint MaximumPacketSize;

        /// <summary>Messages of a peer that exceed it are not acknowledged, so they arrive again later.</summary>
        [FieldOffset(11016)]
        public nuint MaximumWaitingData;
    }

    [StructLayout(LayoutKind.Explicit, Size = 456)]
    public struct Peer
    {
        /// <summary>Index of the peer's slot in its host.</summary>
        [FieldOffset(26)]
        public ushort IncomingPeerId;

        [FieldOffset(36)]
        public Address Address;

        /// <summary>
        /// Application data: bytes received by <see cref="PacketFilter"/>, or negative if they are not limited.
        /// </summary>
        [FieldOffset(48)]
        public long ReceivedBytes;

        /// <summary>Zero while the slot is free.</summary>
        [FieldOffset(56)]
        public int State;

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

        /// <summary>Circular list: an empty one points to itself.</summary>
        [FieldOffset(240)]
        public void* SentReliableCommands;

        [FieldOffset(272)]
        public void* OutgoingCommands;

        /// <summary>Announced size of the messages that have arrived in part or have not been taken yet.</summary>
        [FieldOffset(448)]
        public nuint TotalWaitingData;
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
