using System.Buffers.Binary;

namespace Emberhold.Framework.Codecs;

/// <summary>
/// Big-endian reader over untrusted bytes. Throws <see cref="FormatException"/> when the input ends early.
/// </summary>
ref struct ByteReader(ReadOnlySpan<byte> bytes, int maxNodes)
{
    ReadOnlySpan<byte> rest = bytes;
    TreeGuard tree = new(maxNodes);

    public byte Byte() => Take(1)[0];

    public short Short() => BinaryPrimitives.ReadInt16BigEndian(Take(2));

    public ushort UShort() => BinaryPrimitives.ReadUInt16BigEndian(Take(2));

    public int Int() => BinaryPrimitives.ReadInt32BigEndian(Take(4));

    public uint UInt() => BinaryPrimitives.ReadUInt32BigEndian(Take(4));

    public long Long() => BinaryPrimitives.ReadInt64BigEndian(Take(8));

    public float Float() => BinaryPrimitives.ReadSingleBigEndian(Take(4));

    public double Double() => BinaryPrimitives.ReadDoubleBigEndian(Take(8));

    public ReadOnlySpan<byte> Take(uint count)
    {
        if (count > rest.Length)
            throw new FormatException();
        var taken = rest[..(int)count];
        rest = rest[(int)count..];
        return taken;
    }

    /// <summary>Reads the type of the next node.</summary>
    public byte Node()
    {
        tree.Add();
        return Byte();
    }

    public void Enter() => tree.Enter();

    public void Leave() => tree.Leave();
}
