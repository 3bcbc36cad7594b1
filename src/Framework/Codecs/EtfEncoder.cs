using System.Numerics;
using System.Text;

namespace Emberhold.Framework.Codecs;

/// <summary>Erlang external term format (ETF), used for credentials on disk and in gateway calls.</summary>
public sealed class EtfEncoder : Encoder
{
    private protected override Stream CreateStream() => new EtfStream();
}

sealed class EtfStream : Stream
{
    public EtfStream() => Bytes.Write(EtfTag.Version);

    public override void Clear()
    {
        base.Clear();
        Bytes.Write(EtfTag.Version);
    }

    public override void Write(bool value) => WriteAtom(value ? EtfTag.True : EtfTag.False);

    public override void Write(byte value)
    {
        Bytes.Write(EtfTag.SmallInteger);
        Bytes.Write(value);
    }

    public override void Write(short value) => Write((int)value);

    public override void Write(int value)
    {
        if (value is >= 0 and <= byte.MaxValue)
        {
            Write((byte)value);
            return;
        }

        Bytes.Write(EtfTag.Integer);
        Bytes.Write(value);
    }

    public override void Write(long value)
    {
        if (value is >= int.MinValue and <= int.MaxValue)
        {
            Write((int)value);
            return;
        }

        // Sign and magnitude, least significant digit first, as few digits as will do.
        var magnitude = value < 0 ? 0 - (ulong)value : (ulong)value;
        var digits = 8 - (BitOperations.LeadingZeroCount(magnitude) / 8);
        Bytes.Write(EtfTag.SmallBig);
        Bytes.Write((byte)digits);
        Bytes.Write(value < 0 ? (byte)1 : (byte)0);
        for (; magnitude != 0; magnitude >>= 8)
            Bytes.Write((byte)magnitude);
    }

    public override void Write(float value) => Write((double)value);

    public override void Write(double value)
    {
        Bytes.Write(EtfTag.NewFloat);
        Bytes.Write(value);
    }

    public override void Write(string? value)
    {
        if (value is null)
            WriteNull();
        else
            WriteKey(value);
    }

    public override void Write(byte[]? value)
    {
        if (value is null)
        {
            WriteNull();
            return;
        }

        Bytes.Write(EtfTag.Binary);
        Bytes.Write(value.Length);
        Bytes.Write(value.AsSpan());
    }

    public override void WriteKey(string key) => WriteText(EtfTag.String, Encoding.UTF8, key);

    public override void BeginDictionary(uint capacity)
    {
        Bytes.Write(EtfTag.Map);
        Bytes.Write((int)capacity);
    }

    public override void EndDictionary() { }

    public override void BeginMap(uint capacity) => BeginDictionary(capacity);

    public override void EndMap() { }

    public override void BeginList(uint capacity)
    {
        if (capacity == 0)
            return;
        Bytes.Write(EtfTag.List);
        Bytes.Write((int)capacity);
    }

    // Nil is both the empty list and the tail of a non-empty one.
    public override void EndList() => Bytes.Write(EtfTag.Nil);

    public override void BeginTuple(uint capacity)
    {
        if (capacity <= byte.MaxValue)
        {
            Bytes.Write(EtfTag.SmallTuple);
            Bytes.Write((byte)capacity);
        }
        else
        {
            Bytes.Write(EtfTag.LargeTuple);
            Bytes.Write((int)capacity);
        }
    }

    public override void EndTuple() { }

    public override void WriteAtom(string atom) => WriteText(EtfTag.Atom, Encoding.ASCII, atom);

    public override void WriteNull() => WriteAtom(EtfTag.Undefined);

    void WriteText(byte tag, Encoding encoding, string text)
    {
        var length = encoding.GetByteCount(text);
        if (length > ushort.MaxValue)
            throw new ArgumentException("The text is too long for this format.", nameof(text));
        Bytes.Write(tag);
        Bytes.Write((short)length);
        encoding.GetBytes(text, Bytes.Append(length));
    }
}
