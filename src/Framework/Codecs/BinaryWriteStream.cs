using System.Text;

namespace Emberhold.Framework.Codecs;

/// <summary>
/// Items one after the other, numbers most significant byte first, with nothing that tells what they are: whoever
/// reads them asks for the same kinds in the same order.
/// </summary>
public sealed class BinaryWriteStream
{
    internal const byte True = 0xC3;
    internal const byte False = 0xC2;

    private readonly ByteWriter _stream = new();

    public void WriteBool(bool value) => _stream.Write(value ? True : False);

    public void WriteByte(byte value) => _stream.Write(value);

    public void WriteShort(short value) => _stream.Write(value);

    public void WriteInt(int value) => _stream.Write(value);

    public void WriteLong(long value) => _stream.Write(value);

    public void WriteFloat(float value) => _stream.Write(value);

    public void WriteDouble(double value) => _stream.Write(value);

    public void WriteString(string value)
    {
        var length = Encoding.UTF8.GetByteCount(value);
        _stream.Write(length);
        Encoding.UTF8.GetBytes(value, _stream.Append(length));
    }

    public void WriteByteArray(byte[] value)
    {
        _stream.Write(value.Length);
        _stream.Write(value.AsSpan());
    }

    public byte[] ToArray() => _stream.ToArray();
}
