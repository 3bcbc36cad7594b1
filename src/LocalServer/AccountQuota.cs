using System.Buffers.Binary;
using System.Net;

namespace Emberhold.LocalServer;

/// <summary>Limits the number of accounts created from one address. Thread-safe.</summary>
sealed class AccountQuota(TimeProvider time)
{
    const int AccountsPerHour = 20;

    readonly Dictionary<UInt128, int> created = [];
    long hourStart;

    public bool TryTake(IPAddress address)
    {
        lock (created)
        {
            if (time.GetElapsedTime(hourStart) >= TimeSpan.FromHours(1))
            {
                created.Clear();
                hourStart = time.GetTimestamp();
            }
            var network = Network(address);
            var count = created.GetValueOrDefault(network);
            if (count >= AccountsPerHour)
                return false;
            created[network] = count + 1;
            return true;
        }
    }

    /// <summary>An IPv4 address, or the first 64 bits of an IPv6 address: one customer has all addresses below them.</summary>
    static UInt128 Network(IPAddress address)
    {
        var mapped = address.MapToIPv6();
        var network = BinaryPrimitives.ReadUInt128BigEndian(mapped.GetAddressBytes());
        return mapped.IsIPv4MappedToIPv6 ? network : network >> 64;
    }
}
