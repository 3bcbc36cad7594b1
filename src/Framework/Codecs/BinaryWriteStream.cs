using System.Text;

namespace Emberhold.Framework.Codecs;

/// <summary>
/// Writes untagged big-endian values in sequence. The reader must request the same types in the same order.
/// </summary>
public sealed class BinaryWriteStream
{
    internal const byte True = 0xC3;
    internal const byte False = 0xC2;

    readonly ByteWriter stream = new();

    public void WriteBool(bool value) => stream.Write(value ? True : False);

    public void WriteByte(byte value) => stream.Write(value);

    public void WriteShort(short value) => stream.Write(value);

    public void WriteInt(int value) => stream.Write(value);

    public void WriteLong(long value) => stream.Write(value);

    public void WriteFloat(float value) => stream.Write(value);

    public void WriteDouble(double value) => stream.Write(value);

    public void WriteString(string value)
    {
        var length = Encoding.UTF8.GetByteCount(value);
        stream.Write(length);
        Encoding.UTF8.GetBytes(value, stream.Append(length));
    }

    public void WriteByteArray(byte[] value)
    {
        stream.Write(value.Length);
        stream.Write(value.AsSpan());
    }

    public byte[] ToArray() => stream.ToArray();
}
