using System.Buffers;
using System.Globalization;
using System.Text;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

/// <summary>JSON without blanks. A tuple becomes an array, a map an array of keys and values in turn.</summary>
public sealed class JsonEncoder : Encoder
{
    private protected override Stream CreateStream() => new JsonStream();
}

/// <summary>Every value is followed by a comma, and every end takes the last one back.</summary>
sealed class JsonStream : Stream
{
    const int LongestNumber = 32;

    static readonly SearchValues<char> Escaped = SearchValues.Create([
        .. Enumerable.Range(0, ' ').Select(code => (char)code),
        '"',
        '\\',
    ]);

    public override void Write(bool value) => WriteWord(value ? "true"u8 : "false"u8);

    public override void Write(byte value) => WriteNumber(value);

    public override void Write(short value) => WriteNumber(value);

    public override void Write(int value) => WriteNumber(value);

    public override void Write(long value) => WriteNumber(value);

    public override void Write(float value)
    {
        if (float.IsFinite(value))
            WriteNumber(value + 0f, FloatValue.Digits);
        else
            WriteNull();
    }

    public override void Write(double value)
    {
        if (double.IsFinite(value))
            WriteNumber(value + 0d, DoubleValue.Digits);
        else
            WriteNull();
    }

    public override void Write(string? value)
    {
        if (value is null)
        {
            WriteNull();
            return;
        }

        WriteText(value);
        Bytes.Write((byte)',');
    }

    public override void Write(byte[]? value) => Write(value is null ? null : Encoding.UTF8.GetString(value));

    public override void WriteKey(string key)
    {
        WriteText(key);
        Bytes.Write((byte)':');
    }

    public override void BeginDictionary(uint capacity) => Bytes.Write((byte)'{');

    public override void EndDictionary() => End((byte)'}');

    public override void BeginMap(uint capacity) => BeginList(capacity);

    public override void EndMap() => EndList();

    public override void BeginList(uint capacity) => Bytes.Write((byte)'[');

    public override void EndList() => End((byte)']');

    public override void BeginTuple(uint capacity) => BeginList(capacity);

    public override void EndTuple() => EndList();

    public override void WriteAtom(string atom) => Write(atom);

    public override void WriteNull() => WriteWord("null"u8);

    public override byte[] ToArray()
    {
        Bytes.RemoveLast(1);
        return base.ToArray();
    }

    void End(byte bracket)
    {
        if (Bytes.Last == ',')
            Bytes.RemoveLast(1);
        Bytes.Write(bracket);
        Bytes.Write((byte)',');
    }

    void WriteWord(ReadOnlySpan<byte> word)
    {
        Bytes.Write(word);
        Bytes.Write((byte)',');
    }

    void WriteNumber<T>(T value, string? format = null)
        where T : IUtf8SpanFormattable
    {
        value.TryFormat(Bytes.Append(LongestNumber), out var length, format, CultureInfo.InvariantCulture);
        Bytes.RemoveLast(LongestNumber - length);
        Bytes.Write((byte)',');
    }

    void WriteText(ReadOnlySpan<char> text)
    {
        Bytes.Write((byte)'"');
        for (int plain; (plain = text.IndexOfAny(Escaped)) >= 0; text = text[(plain + 1)..])
        {
            WritePlain(text[..plain]);
            WriteEscape(text[plain]);
        }

        WritePlain(text);
        Bytes.Write((byte)'"');
    }

    void WritePlain(ReadOnlySpan<char> text) =>
        Encoding.UTF8.GetBytes(text, Bytes.Append(Encoding.UTF8.GetByteCount(text)));

    void WriteEscape(char character)
    {
        Bytes.Write((byte)'\\');
        switch (character)
        {
            case '\t':
                Bytes.Write((byte)'t');
                break;
            case '\n':
                Bytes.Write((byte)'n');
                break;
            case '\r':
                Bytes.Write((byte)'r');
                break;
            case '"' or '\\':
                Bytes.Write((byte)character);
                break;
            default:
                Bytes.Write("u00"u8);
                ((byte)character).TryFormat(Bytes.Append(2), out _, "x2", CultureInfo.InvariantCulture);
                break;
        }
    }
}
