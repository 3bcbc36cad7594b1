using System.Buffers.Binary;
using System.Text;

namespace Emberhold.Framework.Codecs;

/// <summary>
/// Reads the output of a <see cref="BinaryWriteStream"/> in place. A missing item reads as the default. A truncated
/// item is not consumed, except for the length prefix of a string or byte array.
/// </summary>
public sealed class BinaryReadStream(byte[] array)
{
    int position;

    delegate T Reader<out T>(ReadOnlySpan<byte> bytes);

    /// <summary>
    /// Reads a count and yields once per entry, for the caller to read it. Stops as soon as an entry consumes nothing,
    /// so a corrupt count cannot stall the reader.
    /// </summary>
    public IEnumerable<int> ReadEntries()
    {
        TryReadInt(out var count, 0);
        for (int i = 0, start = -1; i < count && position != start; i++)
        {
            start = position;
            yield return i;
        }
    }

    public bool TryReadBool(out bool value, bool defaultValue)
    {
        TryReadByte(out var code, 0);
        value = code == BinaryWriteStream.True || (code != BinaryWriteStream.False && defaultValue);
        return code is BinaryWriteStream.True or BinaryWriteStream.False;
    }

    public bool TryReadByte(out byte value, byte defaultValue) =>
        TryRead(sizeof(byte), bytes => bytes[0], out value, defaultValue);

    public bool TryReadShort(out short value, short defaultValue) =>
        TryRead(sizeof(short), BinaryPrimitives.ReadInt16BigEndian, out value, defaultValue);

    public bool TryReadInt(out int value, int defaultValue) =>
        TryRead(sizeof(int), BinaryPrimitives.ReadInt32BigEndian, out value, defaultValue);

    public bool TryReadLong(out long value, long defaultValue) =>
        TryRead(sizeof(long), BinaryPrimitives.ReadInt64BigEndian, out value, defaultValue);

    public bool TryReadFloat(out float value, float defaultValue) =>
        TryRead(sizeof(float), BinaryPrimitives.ReadSingleBigEndian, out value, defaultValue);

    public bool TryReadDouble(out double value, double defaultValue) =>
        TryRead(sizeof(double), BinaryPrimitives.ReadDoubleBigEndian, out value, defaultValue);

    public bool TryReadString(out string? value, string? defaultValue)
    {
        value = defaultValue;
        return TryReadInt(out var length, 0) && TryRead(length, Encoding.UTF8.GetString, out value, defaultValue);
    }

    public bool TryReadByteArray(out byte[]? value, byte[]? defaultValue)
    {
        value = defaultValue;
        return TryReadInt(out var length, 0) && TryRead(length, bytes => bytes.ToArray(), out value, defaultValue);
    }

    bool TryRead<T>(int length, Reader<T> read, out T value, T defaultValue)
    {
        var isAvailable = length >= 0 && length <= array.Length - position;
        value = isAvailable ? read(array.AsSpan(position, length)) : defaultValue;
        position += isAvailable ? length : 0;
        return isAvailable;
    }
}
