/*
 * Pins down the byte layout of the binary streams and how the reader behaves on bad input. The
 * table pairs a write with its read, the expected bytes and the value, and the other tests feed
 * hand-made bytes to the reader. A failed read must return false with the caller's default, and
 * the byte read after it shows how far the reader has moved.
 */
using Emberhold.Framework.Codecs;
using Xunit;

namespace Emberhold.Framework.Tests.Codecs;

public class BinaryStreamTests
{
    /// <summary>
    /// Numbers are big-endian, and strings and byte arrays follow a four-byte length. The length
    /// counts UTF-8 bytes, not characters: "é" has length 2. The read functions turn a failure into
    /// null, which no row expects as its value.
    /// </summary>
    public static TheoryData<Action<BinaryWriteStream>, Func<BinaryReadStream, object?>, string, object> Items =>
        new()
        {
            { s => s.WriteBool(true), s => s.TryReadBool(out var v, false) ? v : null, "C3", true },
            { s => s.WriteBool(false), s => s.TryReadBool(out var v, true) ? v : null, "C2", false },
            { s => s.WriteByte(200), s => s.TryReadByte(out var v, 7) ? v : null, "C8", (byte)200 },
            { s => s.WriteShort(0x1234), s => s.TryReadShort(out var v, 7) ? v : null, "1234", (short)0x1234 },
            { s => s.WriteInt(-2), s => s.TryReadInt(out var v, 7) ? v : null, "FFFFFFFE", -2 },
            { s => s.WriteLong(1), s => s.TryReadLong(out var v, 7) ? v : null, "0000000000000001", 1L },
            { s => s.WriteFloat(1), s => s.TryReadFloat(out var v, 7) ? v : null, "3F800000", 1f },
            { s => s.WriteDouble(1), s => s.TryReadDouble(out var v, 7) ? v : null, "3FF0000000000000", 1d },
            { s => s.WriteString("é"), s => s.TryReadString(out var v, "z") ? v : null, "00000002C3A9", "é" },
            { s => s.WriteString(""), s => s.TryReadString(out var v, "z") ? v : null, "00000000", "" },
            {
                s => s.WriteByteArray([1, 2]),
                s => s.TryReadByteArray(out var v, null) ? v : null,
                "000000020102",
                new byte[] { 1, 2 }
            },
        };

    [Theory]
    [MemberData(nameof(Items))]
    public void ItemsRoundTripAndTruncatedItemsFail(
        Action<BinaryWriteStream> write,
        Func<BinaryReadStream, object?> read,
        string hex,
        object value
    )
    {
        var stream = new BinaryWriteStream();
        write(stream);
        write(stream);
        var bytes = stream.ToArray();
        Assert.Equal(hex + hex, Convert.ToHexString(bytes));

        // Cutting the last byte leaves the first item whole and the second one short. For a bool
        // nothing of the second is left, and for the empty string three of its four length bytes.
        var reader = new BinaryReadStream(bytes[..^1]);
        Assert.Equal(value, read(reader));
        Assert.Null(read(reader));
    }

    /// <summary>
    /// In the first two rows the length, 5 or FFFFFFFF, exceeds the single byte left, so the four
    /// length bytes are consumed and 61 is read next. The last row is too short to hold a length,
    /// so nothing is consumed and the next byte is its first, 0.
    /// </summary>
    [Theory]
    [InlineData("0000000561", 0x61)]
    [InlineData("FFFFFFFF61", 0x61)]
    [InlineData("000061", 0)]
    public void TruncatedStringReturnsDefaultAndConsumesOnlyItsLength(string hex, byte next)
    {
        var reader = new BinaryReadStream(Convert.FromHexString(hex));
        Assert.False(reader.TryReadString(out var text, "default"));
        Assert.Equal("default", text);
        Assert.True(reader.TryReadByte(out var value, 7));
        Assert.Equal(next, value);
    }

    [Fact]
    public void InvalidBoolReturnsDefaultAndIsConsumed()
    {
        // 1 is neither C2 nor C3, the two bytes that stand for a bool.
        var reader = new BinaryReadStream([1, 2]);
        Assert.False(reader.TryReadBool(out var flag, true));
        Assert.True(flag);
        Assert.True(reader.TryReadByte(out var next, 0));
        Assert.Equal(2, next);
    }
}
