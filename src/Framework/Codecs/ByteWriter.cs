using System.Buffers.Binary;

namespace Emberhold.Framework.Codecs;

/// <summary>A growing run of bytes, numbers most significant byte first.</summary>
internal sealed class ByteWriter
{
    private byte[] _bytes = new byte[256];
    private int _length;

    /// <summary>Room for that many more bytes, already counted as written.</summary>
    public Span<byte> Append(int count)
    {
        var start = _length;
        var end = checked(start + count);
        if (end > _bytes.Length)
            Array.Resize(ref _bytes, Math.Max(end, (int)Math.Min(2L * _bytes.Length, Array.MaxLength)));
        _length = end;
        return _bytes.AsSpan(start, count);
    }

    public void Write(byte value) => Append(1)[0] = value;

    public void Write(short value) => BinaryPrimitives.WriteInt16BigEndian(Append(2), value);

    public void Write(int value) => BinaryPrimitives.WriteInt32BigEndian(Append(4), value);

    public void Write(long value) => BinaryPrimitives.WriteInt64BigEndian(Append(8), value);

    public void Write(float value) => BinaryPrimitives.WriteSingleBigEndian(Append(4), value);

    public void Write(double value) => BinaryPrimitives.WriteDoubleBigEndian(Append(8), value);

    public void Write(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Append(bytes.Length));

    public byte Last => _bytes[_length - 1];

    public void RemoveLast(int count) => _length -= count;

    public void Clear() => _length = 0;

    public byte[] ToArray() => _bytes.AsSpan(0, _length).ToArray();
}
