/*
 * Writes values as compact UTF-8 JSON into the byte buffer inherited from Stream. Each finished
 * value is followed by a comma, so no method needs to know whether another value comes. End
 * removes the comma before a closing bracket, and ToArray removes the one after the outermost
 * value. Numbers pass through Format and strings through WriteText, which both reserve room for
 * the longest result and give back what is unused.
 */
using System.Buffers;
using System.Globalization;
using System.Text;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

/// <summary>Compact JSON encoder. A tuple becomes an array, a map an array of alternating keys and values.</summary>
public sealed class JsonEncoder : Encoder
{
    private protected override Stream CreateStream() => new JsonStream();
}

/// <summary>Writes a comma after every value; closing a container removes the last one.</summary>
sealed class JsonStream : Stream
{
    const int MaxNumberLength = 32;

    /// <summary>
    /// The control characters below the space, the quote and the backslash. Other characters,
    /// including non-ASCII ones, are written as they are.
    /// </summary>
    static readonly SearchValues<char> Escaped = SearchValues.Create([
        .. Enumerable.Range(0, ' ').Select(code => (char)code),
        '"',
        '\\',
    ]);

    public override void Write(bool value) => Bytes.Write(value ? "true,"u8 : "false,"u8);

    public override void Write(byte value) => WriteNumber(value);

    public override void Write(short value) => WriteNumber(value);

    public override void Write(int value) => WriteNumber(value);

    public override void Write(long value) => WriteNumber(value);

    public override void Write(float value)
    {
        // Adding zero turns negative zero into zero. JSON has no notation for NaN and infinity, so
        // they become null.
        if (float.IsFinite(value))
            WriteNumber(value + 0f, FloatValue.Digits);
        else
            WriteNull();
    }

    public override void Write(double value)
    {
        // Fast path: most numbers have at most three decimals, and general formatting is many times slower.
        var thousandths = Math.Round(value * 1000);
        // 1.25 gives 1250, which divides back to exactly 1.25. NaN fails the first comparison and
        // infinity the second; the bound also keeps the cast to long in range.
        if (thousandths / 1000 == value && Math.Abs(thousandths) < 1e15)
            WriteThousandths((long)thousandths);
        else if (double.IsFinite(value))
            WriteNumber(value, DoubleValue.Digits);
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

        WriteText(value, ',');
    }

    /// <summary>
    /// JSON has no binary type, so the bytes are written as UTF-8 text.
    /// </summary>
    public override void Write(byte[]? value) => Write(value is null ? null : Encoding.UTF8.GetString(value));

    public override void WriteKey(string key) => WriteText(key, ':');

    /// <summary>
    /// The capacity is not needed in JSON, where a bracket marks the end.
    /// </summary>
    public override void BeginDictionary(uint capacity) => Bytes.Write((byte)'{');

    public override void EndDictionary() => End((byte)'}');

    public override void BeginMap(uint capacity) => BeginList(capacity);

    public override void EndMap() => EndList();

    public override void BeginList(uint capacity) => Bytes.Write((byte)'[');

    public override void EndList() => End((byte)']');

    public override void BeginTuple(uint capacity) => BeginList(capacity);

    public override void EndTuple() => EndList();

    public override void WriteAtom(string atom) => Write(atom);

    public override void WriteNull() => Bytes.Write("null,"u8);

    /// <summary>
    /// Must be called once, after the outermost value is complete, since it takes a byte off the
    /// buffer.
    /// </summary>
    public override byte[] ToArray()
    {
        Bytes.RemoveLast(1);
        return base.ToArray();
    }

    void End(byte bracket)
    {
        // An empty container ends in its opening bracket instead and has no comma to remove.
        if (Bytes.Last == ',')
            Bytes.RemoveLast(1);
        Bytes.Write(bracket);
        Bytes.Write((byte)',');
    }

    /// <summary>
    /// 1250 is split into 1 and 250. Format writes 1250 for the decimals, the point replaces its 1,
    /// and dropping the zero leaves 1.25. The sign is written separately because -50 has the whole
    /// part 0, which would lose it.
    /// </summary>
    void WriteThousandths(long value)
    {
        if (value < 0)
            Bytes.Write((byte)'-');
        var (whole, decimals) = Math.DivRem(Math.Abs(value), 1000);
        Format(whole);
        if (decimals > 0)
        {
            // The leading 1 preserves leading zeros and is then overwritten with the decimal point.
            Format(1000 + decimals)[0] = (byte)'.';
            while (Bytes.Last == '0')
                Bytes.RemoveLast(1);
        }
        Bytes.Write((byte)',');
    }

    void WriteNumber<T>(T value, string? format = null)
        where T : IUtf8SpanFormattable
    {
        Format(value, format);
        Bytes.Write((byte)',');
    }

    /// <summary>
    /// Returns the span that starts at the first character written, so that WriteThousandths can
    /// overwrite it.
    /// </summary>
    Span<byte> Format<T>(T value, string? format = null)
        where T : IUtf8SpanFormattable
    {
        var buffer = Bytes.Append(MaxNumberLength);
        value.TryFormat(buffer, out var length, format, CultureInfo.InvariantCulture);
        Bytes.RemoveLast(MaxNumberLength - length);
        return buffer;
    }

    /// <summary>Writes a quoted, escaped string followed by <paramref name="next"/>.</summary>
    void WriteText(ReadOnlySpan<char> text, char next)
    {
        Bytes.Write((byte)'"');
        for (int plain; (plain = text.IndexOfAny(Escaped)) >= 0; text = text[(plain + 1)..])
        {
            var escape = text[plain] switch
            {
                '\t' => 't',
                '\n' => 'n',
                '\r' => 'r',
                < ' ' => 'u',
                var character => character,
            };
            WritePlain(text[..plain], '\\', escape);
            if (escape == 'u')
                Format((int)text[plain], "x4");
        }
        WritePlain(text, '"', next);
    }

    void WritePlain(ReadOnlySpan<char> text, char end, char next)
    {
        // A UTF-16 code unit takes at most three bytes in UTF-8.
        var buffer = Bytes.Append(3 * text.Length + 2);
        var length = Encoding.UTF8.GetBytes(text, buffer);
        buffer[length++] = (byte)end;
        buffer[length++] = (byte)next;
        // For one two-byte character, five bytes are reserved, four are used and one is given
        // back.
        Bytes.RemoveLast(buffer.Length - length);
    }
}
