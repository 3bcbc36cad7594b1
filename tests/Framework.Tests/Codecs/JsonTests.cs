/*
 * Pins down which JSON text the encoder writes and what the decoder makes of strict, lenient and
 * malformed text. The table of vectors drives a round trip: a value is encoded, its text compared,
 * the bytes decoded again and the result compared through RecordingStream. Another test holds the
 * encoder's double formatting against AsString over a wide grid of numbers. The last two cover the
 * decoder alone, first with syntax it tolerates, then with input it must refuse through both
 * Decode and TryDecode.
 */
using System.Text;
using System.Text.Json;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Tests.Values;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Codecs;

public class JsonTests
{
    /// <summary>
    /// A long, because the decoder returns whole numbers as LongValue; containers holding it need
    /// no separate read-back value for the number's sake.
    /// </summary>
    static readonly IValue One = new LongValue(1);

    // Value, JSON text, and the decoded value if its type differs.
    public static TheoryData<IValue, string, IValue?> Vectors =>
        new()
        {
            { new ByteValue(5), "5", new LongValue(5) },
            { new LongValue(long.MinValue), "-9223372036854775808", null },
            { new FloatValue(0.1f), "0.1", new DoubleValue(0.1) },
            { new FloatValue(3), "3", new LongValue(3) },
            { new DoubleValue(0.1 + 0.2), "0.3", new DoubleValue(0.3) },
            { new DoubleValue(1e20), "1E+20", null },
            { new DoubleValue(-1.5e-7), "-1.5E-07", null },
            { new DoubleValue(-0.0), "0", new LongValue(0) },
            { new DoubleValue(double.NaN), "null", new NullValue() },
            { new FloatValue(float.NegativeInfinity), "null", new NullValue() },
            { new BoolValue(true), "true", null },
            { new BoolValue(false), "false", null },
            { new NullValue(), "null", null },
            { new StringValue(null), "null", new NullValue() },
            { new StringValue("a\"\t\\b/\r\n"), """ "a\"\t\\b/\r\n" """.Trim(), null },
            { new StringValue("\u0001\u001F\u007Fé😀"), "\"\\u0001\\u001f\u007Fé😀\"", null },
            { new ByteArrayValue([97, 255]), "\"a\uFFFD\"", new StringValue("a\uFFFD") },
            { new AtomValue("a\""), """ "a\"" """.Trim(), new StringValue("a\"") },
            { new ListValue([]), "[]", null },
            {
                new ListValue([One, new TupleValue([One]), new DictionaryValue(new())]),
                "[1,[1],{}]",
                new ListValue([One, new ListValue([One]), new DictionaryValue(new())])
            },
            { new DictionaryValue(new() { ["b"] = One, ["a\"\n"] = One }), """{"b":1,"a\"\n":1}""", null },
            {
                new MapValue(new() { [new AtomValue("a")] = One }),
                """["a",1]""",
                new ListValue([new StringValue("a"), One])
            },
        };

    [Theory]
    [MemberData(nameof(Vectors))]
    public void ValuesRoundTrip(IValue value, string text, IValue? readBack)
    {
        // Stays in force until the method ends, so encoding and decoding both run under it, and
        // 0.1 must still come out with a point.
        using var comma = new CommaCulture();
        var bytes = new JsonEncoder().Encode(value);
        Assert.Equal(text, Encoding.UTF8.GetString(bytes));
        // A null third column means the value must come back with its own type. A value that
        // decodes to null therefore needs an explicit NullValue there.
        Assert.Equal(RecordingStream.Of(readBack ?? value), RecordingStream.Of(new JsonDecoder().Decode(bytes)));
        // The framework's decoder is lenient, so a strict parser checks the same bytes; it throws
        // if the encoder wrote anything but valid JSON.
        JsonDocument.Parse(bytes).Dispose();
    }

    [Fact]
    public void DoubleFastPathMatchesGeneralFormatting()
    {
        var encoder = new JsonEncoder();
        // Eighths are exact in binary, so i = 1 at power 1 gives 0.125. Scaling them from 1e-7
        // upwards covers plain and exponent notation, both signs and zero.
        for (var power = 1e-7; power < 1e17; power *= 10)
        for (var i = -2000; i <= 2000; i++)
        {
            var value = new DoubleValue(i / 8.0 * power);
            Assert.Equal(value.AsString(), Encoding.UTF8.GetString(encoder.Encode(value)));
        }
    }

    [Theory]
    [InlineData("[1 2]", "[1,2]")]
    [InlineData("[,1,,2,]", "[1,2]")]
    [InlineData("""{"a":1,}""", """{"a":1}""")]
    [InlineData("""{"a":1 "b":2, "a":3}""", """{"a":3,"b":2}""")]
    [InlineData(" \t\r\n[ true , null ] ", "[True,null]")]
    [InlineData("1 xyz", "1")]
    [InlineData("truex", "True")]
    [InlineData("-0", "0")]
    [InlineData("+5", "5")]
    [InlineData(".5", "0.5")]
    [InlineData("1.5e3", "1500")]
    [InlineData("18446744073709551615", "1.84467440737096E+19")]
    [InlineData("""["\u00e9\uD83D\ude00","\q","\/\b\f","\u0zZ1"]""", "[\"é😀\",\"\",\"/\b\f\",\"\u0001\"]")]
    public void AcceptsLenientSyntax(string text, string value) =>
        Assert.Equal(value, new JsonDecoder().Decode(Encoding.UTF8.GetBytes(text)).ToString());

    /// <summary>
    /// Messages are compared whole, including the missing space in "index1". Rows with null fix
    /// only the exception type.
    /// </summary>
    [Theory]
    [InlineData("", "Reached end of string unexpectedly")]
    [InlineData("   ", "Reached end of string unexpectedly")]
    [InlineData("[1", "Reached end of string unexpectedly")]
    [InlineData("""{"a":1""", "Reached end of string unexpectedly")]
    [InlineData("]", "Unrecognized token at index1")]
    [InlineData("%", "Could not find token at index 0")]
    [InlineData("trux", "Could not find token at index 0")]
    [InlineData("""{"a" 1}""", "Expected colon at index 6")]
    [InlineData("\"abc", "Unexpectedly reached end of string")]
    [InlineData("\"abc\\", "Unexpectedly reached end of string")]
    [InlineData("\"\\u12", "Unexpectedly reached end of string")]
    [InlineData("1.2.3", null)]
    [InlineData("1e", null)]
    [InlineData("1e999", null)]
    [InlineData("5-3", null)]
    [InlineData("-", null)]
    public void RejectsMalformedInput(string text, string? message)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var error = Assert.Throws<FormatException>(() => new JsonDecoder().Decode(bytes));
        // With a null message the error is compared with itself, which always passes.
        Assert.Equal(message ?? error.Message, error.Message);
        Assert.False(new JsonDecoder().TryDecode(bytes, out _));
    }
}
