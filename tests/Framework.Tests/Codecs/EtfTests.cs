/*
 * Checks the codec for Erlang's external term format against fixed bytes, malformed input and,
 * where it is installed, Erlang itself. The vectors are the common ground: one test encodes and
 * decodes them here, and another has Erlang read and rewrite the same bytes. Encoding picks the
 * smallest integer form that fits, whatever the type of the value, so some values come back as
 * another type and their rows name it. Input starts with the version byte 83, followed by one
 * term.
 */
using System.Diagnostics;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Tests.Values;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Codecs;

public class EtfTests
{
    /// <summary>
    /// Encoded as 6101: the tag of a small integer, then its value.
    /// </summary>
    static readonly IValue One = new ByteValue(1);

    // Value, encoded bytes, and the decoded value if its type differs.
    public static TheoryData<IValue, string, IValue?> Vectors =>
        new()
        {
            { new IntValue(5), "836105", new ByteValue(5) },
            { new LongValue(255), "8361FF", new ByteValue(255) },
            { new IntValue(256), "836200000100", null },
            { new ShortValue(-1), "8362FFFFFFFF", new IntValue(-1) },
            { new LongValue(int.MinValue), "836280000000", new IntValue(int.MinValue) },
            { new LongValue(1L << 31), "836E040000000080", null },
            { new LongValue(int.MinValue - 1L), "836E040101000080", null },
            { new LongValue(1L << 40), "836E0600000000000001", null },
            { new LongValue(long.MaxValue), "836E0800FFFFFFFFFFFFFF7F", null },
            { new LongValue(long.MinValue), "836E08010000000000000080", null },
            { new FloatValue(0.5f), "83463FE0000000000000", new DoubleValue(0.5) },
            { new DoubleValue(-1.1), "8346BFF199999999999A", null },
            { new BoolValue(true), "8364000474727565", null },
            { new BoolValue(false), "8364000566616C7365", null },
            { new NullValue(), "83640009756E646566696E6564", null },
            { new StringValue(null), "83640009756E646566696E6564", new NullValue() },
            { new ByteArrayValue(null), "83640009756E646566696E6564", new NullValue() },
            { new StringValue("ab"), "836B00026162", null },
            { new StringValue("é"), "836B0002C3A9", null },
            { new AtomValue("ok"), "836400026F6B", null },
            { new AtomValue("\u0101k"), "836400023F6B", new AtomValue("?k") },
            { new ByteArrayValue([]), "836D00000000", null },
            { new ByteArrayValue([1, 255]), "836D0000000201FF", null },
            { new ListValue([]), "836A", null },
            { new ListValue([new IntValue(256), new AtomValue("a")]), "836C000000026200000100640001616A", null },
            { new TupleValue([]), "836800", null },
            { new TupleValue([One, new TupleValue([One])]), "836802610168016101", null },
            { new DictionaryValue(new()), "837400000000", null },
            {
                new DictionaryValue(new() { ["a"] = One, ["b"] = new ListValue([]) }),
                "8374000000026B00016161016B0001626A",
                null
            },
            {
                new MapValue(new() { [new IntValue(7)] = One, [new AtomValue("uid")] = One }),
                "837400000002610761016400037569646101",
                new DictionaryValue(new() { ["7"] = One, ["uid"] = One })
            },
        };

    /// <summary>
    /// LongValue(1L &lt;&lt; 31) shows the layout of large integers: it is one too big for the
    /// four-byte form 62, so it becomes 6E, the byte count 04, the sign 00 and the magnitude
    /// 00000080 with its lowest byte first. The sign is 01 for negative numbers.
    /// </summary>
    [Theory]
    [MemberData(nameof(Vectors))]
    public void TermsRoundTrip(IValue value, string bytes, IValue? readBack)
    {
        Assert.Equal(bytes, Convert.ToHexString(new EtfEncoder().Encode(value)));
        // The extra 00 shows that the decoder stops at the end of the term and accepts bytes after
        // it.
        Assert.Equal(
            RecordingStream.Of(readBack ?? value),
            RecordingStream.Of(new EtfDecoder().Decode(Convert.FromHexString(bytes + "00")))
        );
    }

    [Fact]
    public void EncodesLargeTuplesAndRejectsOversizedStrings()
    {
        var encoder = new EtfEncoder();
        // 255 is the most that the one-byte count after tag 68 can hold. One more item switches to
        // tag 69 with a four-byte count, 00000100.
        var items = Enumerable.Repeat(One, 255).ToList();
        Assert.Equal("8368FF6101", Convert.ToHexString(encoder.Encode(new TupleValue(items))[..5]));
        items.Add(One);
        var bytes = encoder.Encode(new TupleValue(items));
        Assert.Equal("8369000001006101", Convert.ToHexString(bytes[..8]));
        Assert.Equal(256, new EtfDecoder().Decode(bytes).Count);

        // The length field has 16 bits and counts bytes, so at most 65535 fit. 32768 times "é" is
        // 65536 bytes in UTF-8, one too many, although the number of characters would fit.
        Assert.Throws<ArgumentException>(() => encoder.Encode(new StringValue(new('é', 32768))));
        Assert.Throws<ArgumentException>(() => encoder.Encode(new AtomValue(new('a', 65536))));
        // The same encoder must work after a failure, with nothing left over from the rejected
        // values.
        Assert.Equal("836105", Convert.ToHexString(encoder.Encode(new ByteValue(5))));
    }

    /// <summary>
    /// The second argument says what is wrong and is shown if the input is accepted. In the list
    /// with a tail, one item 6101 is followed by 6102 where the empty list 6A must stand. The
    /// oversized number announces nine bytes of magnitude, one more than 64 bits can hold.
    /// </summary>
    [Theory]
    [InlineData("", "nothing")]
    [InlineData("6105", "no version")]
    [InlineData("83", "no term")]
    [InlineData("8376000161", "a newer atom")]
    [InlineData("836C0000000161016102", "a list with a tail")]
    [InlineData("836C000000016101", "a list without an end")]
    [InlineData("836D000000056162", "bytes longer than the input")]
    [InlineData("836DFFFFFFFF6162", "bytes longer than memory")]
    [InlineData("8369FFFFFFFF6101", "a tuple longer than the input")]
    [InlineData("836E0900000000000000000001", "a number of more than 64 bits")]
    [InlineData("8374000000026B00016161016B0001616101", "a key twice")]
    [InlineData("8374000000016A6101", "a list as a key")]
    public void RejectsMalformedInput(string bytes, string because) =>
        Assert.False(new EtfDecoder().TryDecode(Convert.FromHexString(bytes), out _), because);

    [Fact]
    public void InteroperatesWithErlang()
    {
        Assert.SkipUnless(File.Exists("/usr/bin/erl"), "Erlang is not installed");

        // Only the encoded column is sent, so Erlang judges the bytes and not the values.
        string[] ours = [.. Vectors.Select(row => row.Data.Item2)];
        // Reads each argument as a term and prints it encoded again, then prints a term built in
        // Erlang. Minor version 1 keeps floats in the eight-byte form 46 and atoms under tag 64,
        // as in the vectors. The final halt ends the process, without which reading its output to
        // the end would never return.
        const string Script = """
            Write = fun(Term) -> binary:encode_hex(term_to_binary(Term, [{minor_version, 1}])) end,
            [io:format("~s~n", [Write(binary_to_term(binary:decode_hex(list_to_binary(Hex))))])
                || Hex <- init:get_plain_arguments()],
            io:format("~s~n", [Write({login, <<"id">>, [1000, -5, 1.5, true], #{a => undefined}, "text", 1 bsl 40})]),
            halt().
            """;
        // What follows -extra reaches the script as plain arguments and is not taken for options
        // of Erlang.
        using var erlang = Process.Start(
            new ProcessStartInfo("/usr/bin/erl", ["-noshell", "-eval", Script, "-extra", .. ours])
            {
                RedirectStandardOutput = true,
            }
        )!;
        var lines = erlang.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);

        // All lines but the last are the vectors, which must come back byte for byte and in order.
        Assert.Equal(ours, lines[..^1]);
        // The last line goes the other way, from Erlang's encoder to this decoder: the binary "id"
        // becomes the bytes 105 and 100, undefined becomes null, and 1 bsl 40 is 1099511627776.
        Assert.Equal(
            "(<login>,<<105,100>>,[1000,-5,1.5,True],{\"a\":null},\"text\",1099511627776)",
            new EtfDecoder().Decode(Convert.FromHexString(lines[^1])).ToString()
        );
    }
}
