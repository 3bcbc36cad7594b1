using System.Buffers.Binary;

namespace Emberhold.Framework.Codecs;

/// <summary>Growable big-endian byte buffer.</summary>
sealed class ByteWriter
{
    const int InitialCapacity = 256;

    /// <summary>A larger buffer is not kept for reuse.</summary>
    const int MaxKeptCapacity = 1 << 20;

    byte[] bytes = new byte[InitialCapacity];
    int length;

    /// <summary>
    /// Reserves <paramref name="count"/> bytes, which count as written, and returns them for the caller to fill.
    /// </summary>
    public Span<byte> Append(int count)
    {
        var start = length;
        if (count > bytes.Length - start)
            Grow(count);
        length += count;
        return bytes.AsSpan(start, count);
    }

    public void Write(byte value)
    {
        if (length == bytes.Length)
            Grow(1);
        bytes[length++] = value;
    }

    public void Write(short value) => BinaryPrimitives.WriteInt16BigEndian(Append(2), value);

    public void Write(int value) => BinaryPrimitives.WriteInt32BigEndian(Append(4), value);

    public void Write(long value) => BinaryPrimitives.WriteInt64BigEndian(Append(8), value);

    public void Write(float value) => BinaryPrimitives.WriteSingleBigEndian(Append(4), value);

    public void Write(double value) => BinaryPrimitives.WriteDoubleBigEndian(Append(8), value);

    public void Write(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Append(bytes.Length));

    public byte Last => bytes[length - 1];

    public void RemoveLast(int count) => length -= count;

    public void Clear()
    {
        length = 0;
        if (bytes.Length > MaxKeptCapacity)
            bytes = new byte[InitialCapacity];
    }

    public byte[] ToArray() => bytes.AsSpan(0, length).ToArray();

    void Grow(int count)
    {
        var needed = checked(length + count);
        Array.Resize(ref bytes, Math.Max(needed, (int)Math.Min(2L * bytes.Length, Array.MaxLength)));
    }
}
