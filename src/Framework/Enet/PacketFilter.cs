using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Emberhold.Framework.Enet;

/// <summary>
/// Inspects incoming packets before ENet does. ENet keeps what arrives out of order and allocates what a fragment
/// announces, so that a few bytes can cost it megabytes.
/// </summary>
static unsafe class PacketFilter
{
    const int SentTimeFlag = 0x8000;
    const int PeerIdMask = 0xFFF;
    const int ChecksumLength = 4;

    const int CommandMask = 0x0F;
    const int Fragment = 8;
    const int UnreliableFragment = 12;

    /// <summary>ENet splits messages into fragments of at least 500 bytes.</summary>
    const int MinFragmentLength = 400;

    /// <summary>Lengths of the commands by type, without their payload.</summary>
    static ReadOnlySpan<byte> CommandLengths => [0, 8, 48, 44, 8, 4, 6, 8, 24, 8, 12, 16, 24];

    /// <summary>Position of the payload's length in a command; 0 if it has none.</summary>
    static ReadOnlySpan<byte> PayloadLengths => [0, 0, 0, 0, 0, 0, 4, 6, 6, 6, 0, 0, 6];

    /// <summary>Host callback. Returns 1 to ignore the packet.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static int Intercept(NativeEnet.Host* host, NativeEnet.Event* netEvent)
    {
        var packet = new ReadOnlySpan<byte>(host->ReceivedData, (int)host->ReceivedDataLength);
        return IsWithinAllowance(host, packet) && HasPlausibleFragments(packet) ? 0 : 1;
    }

    static bool IsWithinAllowance(NativeEnet.Host* host, ReadOnlySpan<byte> packet)
    {
        if (packet.Length < 2)
            return false;
        var id = BinaryPrimitives.ReadUInt16BigEndian(packet) & PeerIdMask;
        if ((nuint)id >= host->PeerCount)
            return true;
        var peer = host->Peers + id;
        // Only the peer itself may use up its allowance, and only while connected.
        if (
            peer->State == 0
            || peer->Address.Host != host->ReceivedAddress.Host
            || peer->Address.Port != host->ReceivedAddress.Port
        )
            return false;
        if (peer->ReceivedBytes < 0)
            return true;
        peer->ReceivedBytes += packet.Length;
        return peer->ReceivedBytes <= EnetPeer.NewcomerLimit;
    }

    public static bool HasPlausibleFragments(ReadOnlySpan<byte> packet)
    {
        var hasSentTime = (BinaryPrimitives.ReadUInt16BigEndian(packet) & SentTimeFlag) != 0;
        var position = (hasSentTime ? 4 : 2) + ChecksumLength;
        while (position < packet.Length)
        {
            var type = packet[position] & CommandMask;
            var length = type < CommandLengths.Length ? CommandLengths[type] : 0;
            if (length == 0 || length > packet.Length - position)
                return false;
            var command = packet.Slice(position, length);
            if (type is Fragment or UnreliableFragment)
            {
                var count = BinaryPrimitives.ReadUInt32BigEndian(command[8..]);
                var totalLength = BinaryPrimitives.ReadUInt32BigEndian(command[16..]);
                if (count > totalLength / MinFragmentLength + 1)
                    return false;
            }
            var payload = PayloadLengths[type];
            position += length + (payload == 0 ? 0 : BinaryPrimitives.ReadUInt16BigEndian(command[payload..]));
        }
        return true;
    }
}
