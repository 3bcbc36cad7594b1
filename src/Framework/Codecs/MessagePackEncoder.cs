/*
 * Writes values as MessagePack, each led by a format byte that holds or precedes its length.
 * Containers state their count up front and have no end mark, so the End methods do nothing and
 * the capacity given to a Begin method must equal the number of entries that follow. Strings, byte
 * arrays and containers share the WriteHeader methods, which pick the smallest length field that
 * fits.
 */
using System.Text;
using static Emberhold.Framework.Codecs.MessagePackCode;

namespace Emberhold.Framework.Codecs;

/// <summary>MessagePack encoder. All messages on the game server connection use this format.</summary>
public sealed class MessagePackEncoder : Encoder
{
    private protected override Stream CreateStream() => new MessagePackStream();
}

sealed class MessagePackStream : Stream
{
    public override void Write(bool value) => Bytes.Write(value ? True : False);

    public override void Write(byte value) => WriteInteger(value);

    public override void Write(short value) => WriteInteger(value);

    public override void Write(int value) => WriteInteger(value);

    public override void Write(long value) => WriteInteger(value);

    public override void Write(float value)
    {
        Bytes.Write(Real32);
        Bytes.Write(value);
    }

    public override void Write(double value)
    {
        Bytes.Write(Real64);
        Bytes.Write(value);
    }

    public override void Write(string? value)
    {
        if (value is null)
        {
            WriteNull();
            return;
        }

        // The header needs the length in UTF-8 bytes, not in characters, and must be written
        // before the text.
        var length = Encoding.UTF8.GetByteCount(value);
        // The low five bits of the code hold lengths up to 31. An empty string is the single byte
        // 0xA0.
        if (length <= 31)
            Bytes.Write((byte)(FixedStr + length));
        else
            WriteHeader((uint)length, Str8, Str16, Str32);
        Encoding.UTF8.GetBytes(value, Bytes.Append(length));
    }

    public override void Write(byte[]? value)
    {
        if (value is null)
        {
            WriteNull();
            return;
        }

        WriteHeader((uint)value.Length, Bin8, Bin16, Bin32);
        Bytes.Write(value);
    }

    public override void WriteKey(string key) => Write(key);

    public override void BeginDictionary(uint capacity)
    {
        // Only four bits are free for the count here, hence 15. Maps have no code with an 8-bit
        // count, so 16 entries already take the 16-bit one.
        if (capacity <= 15)
            Bytes.Write((byte)(FixedMap + capacity));
        else
            WriteHeader(capacity, Map16, Map32);
    }

    public override void EndDictionary() { }

    /// <summary>
    /// A map has the same form as a dictionary, but its keys may be written with any Write method.
    /// </summary>
    public override void BeginMap(uint capacity) => BeginDictionary(capacity);

    public override void EndMap() { }

    public override void BeginList(uint capacity)
    {
        if (capacity <= 15)
            Bytes.Write((byte)(FixedArray + capacity));
        else
            WriteHeader(capacity, Array16, Array32);
    }

    public override void EndList() { }

    public override void BeginTuple(uint capacity) => BeginList(capacity);

    public override void EndTuple() { }

    public override void WriteAtom(string atom) => Write(atom);

    public override void WriteNull() => Bytes.Write(Nil);

    /// <summary>
    /// For strings and byte arrays, which also have a code with an 8-bit length. A length of 200
    /// takes two bytes of header; 300 goes on to the 16-bit code.
    /// </summary>
    void WriteHeader(uint count, byte code8, byte code16, byte code32)
    {
        if (count > byte.MaxValue)
        {
            WriteHeader(count, code16, code32);
            return;
        }

        Bytes.Write(code8);
        Bytes.Write((byte)count);
    }

    void WriteHeader(uint count, byte code16, byte code32)
    {
        if (count <= ushort.MaxValue)
        {
            Bytes.Write(code16);
            // The cast keeps the 16 bits, so 40000 is written correctly although it is negative as
            // a short.
            Bytes.Write((short)count);
        }
        else
        {
            Bytes.Write(code32);
            Bytes.Write((int)count);
        }
    }

    // Uses the shortest encoding, regardless of the source type's width.
    void WriteInteger(long value)
    {
        // Each case relies on the smaller ranges above it. Non-negative numbers take the unsigned
        // codes, which reach twice as far: 200 becomes 0xCC 0xC8, while -100 becomes 0xD0 0x9C.
        // The source type is lost, so an int of 5 is decoded as a ByteValue.
        switch (value)
        {
            case >= -32 and <= 127:
                // The low byte is the format code itself: -1 becomes 0xFF, within the
                // NegativeFixed range.
                Bytes.Write((byte)value);
                break;
            case >= 0 and <= byte.MaxValue:
            case < 0 and >= sbyte.MinValue:
                Bytes.Write(value < 0 ? SignedInt8 : UnsignedInt8);
                Bytes.Write((byte)value);
                break;
            case >= 0 and <= ushort.MaxValue:
            case < 0 and >= short.MinValue:
                Bytes.Write(value < 0 ? SignedInt16 : UnsignedInt16);
                Bytes.Write((short)value);
                break;
            case >= 0 and <= uint.MaxValue:
            case < 0 and >= int.MinValue:
                Bytes.Write(value < 0 ? SignedInt32 : UnsignedInt32);
                Bytes.Write((int)value);
                break;
            default:
                Bytes.Write(value < 0 ? SignedInt64 : UnsignedInt64);
                Bytes.Write(value);
                break;
        }
    }
}
