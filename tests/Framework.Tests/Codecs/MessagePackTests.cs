/*
 * Checks the MessagePack encoder and decoder against fixed bytes and against the MessagePack
 * package. The vectors fix the exact bytes of each value and the type it decodes to, while further
 * tests feed the decoder malformed input and valid but longer encodings. For the comparison with
 * the package, RandomTree builds a tree, which is written once through PackageWriter, an IStream
 * that forwards each call to the package, and once through the encoder. Both outputs must be the
 * same, and must survive decoding and encoding again.
 */
using System.Buffers;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Tests.Values;
using Emberhold.Framework.Values;
using MessagePack;
using Xunit;

namespace Emberhold.Framework.Tests.Codecs;

public class MessagePackTests
{
    /// <summary>
    /// A byte, because the decoder picks the type from the encoding and reads 01 as ByteValue; list
    /// and dictionary vectors can then be read back unchanged.
    /// </summary>
    static readonly IValue One = new ByteValue(1);

    // Value, encoded bytes, and the decoded value if its type differs.
    public static TheoryData<IValue, string, IValue?> Vectors =>
        new()
        {
            { new ByteValue(127), "7F", null },
            { new ShortValue(128), "CC80", new ByteValue(128) },
            { new ByteValue(255), "CCFF", null },
            { new IntValue(256), "CD0100", null },
            { new IntValue(65535), "CDFFFF", null },
            { new LongValue(65536), "CE00010000", null },
            { new LongValue(uint.MaxValue), "CEFFFFFFFF", null },
            { new LongValue(1L << 32), "CF0000000100000000", null },
            { new LongValue(-1), "FF", new IntValue(-1) },
            { new IntValue(-32), "E0", null },
            { new IntValue(-33), "D0DF", null },
            { new IntValue(-128), "D080", null },
            { new ShortValue(-129), "D1FF7F", null },
            { new ShortValue(short.MinValue), "D18000", null },
            { new IntValue(-32769), "D2FFFF7FFF", null },
            { new IntValue(int.MinValue), "D280000000", null },
            { new LongValue(int.MinValue - 1L), "D3FFFFFFFF7FFFFFFF", null },
            { new LongValue(long.MinValue), "D38000000000000000", null },
            { new FloatValue(1), "CA3F800000", null },
            { new DoubleValue(1), "CB3FF0000000000000", null },
            { new BoolValue(false), "C2", null },
            { new BoolValue(true), "C3", null },
            { new NullValue(), "C0", null },
            { new StringValue(null), "C0", new NullValue() },
            { new ByteArrayValue(null), "C0", new NullValue() },
            { new StringValue(""), "A0", null },
            { new StringValue("é"), "A2C3A9", null },
            { new StringValue("\uD800"), "A3EFBFBD", new StringValue("\uFFFD") },
            { new AtomValue("ok"), "A26F6B", new StringValue("ok") },
            { new ByteArrayValue([]), "C400", null },
            { new ByteArrayValue([1, 255]), "C40201FF", null },
            { new ListValue([]), "90", null },
            { new TupleValue([One, new ListValue([One])]), "92019101", new ListValue([One, new ListValue([One])]) },
            { new DictionaryValue(new()), "80", null },
            { new DictionaryValue(new() { ["b"] = One, ["a"] = new NullValue() }), "82A16201A161C0", null },
            {
                new MapValue(new() { [new IntValue(-5)] = One, [new BoolValue(true)] = One }),
                "82FB01C301",
                new DictionaryValue(new() { ["-5"] = One, ["True"] = One })
            },
        };

    /// <summary>
    /// The size of a number decides its encoding, not its declared type: ShortValue(128) becomes
    /// CC80, which reads back as a byte. Negative numbers come back as int at the least, so
    /// LongValue(-1) is written as FF and read as IntValue(-1). Map keys turn into text on
    /// decoding, giving "-5" and "True".
    /// </summary>
    [Theory]
    [MemberData(nameof(Vectors))]
    public void ValuesRoundTripInShortestEncoding(IValue value, string bytes, IValue? readBack)
    {
        Assert.Equal(bytes, Convert.ToHexString(new MessagePackEncoder().Encode(value)));
        // The extra 00 byte would itself be a valid value. The decoder must stop after the first
        // value and leave it alone.
        Assert.Equal(
            RecordingStream.Of(readBack ?? value),
            RecordingStream.Of(new MessagePackDecoder().Decode(Convert.FromHexString(bytes + "00")))
        );
    }

    /// <summary>
    /// Lengths are claims that the input may not back up: D905 announces five bytes of text but
    /// three follow, and DDFFFFFFFF announces over four billion items. Since keys become text, the
    /// text "1" and the number 1 collide as the same key. The second argument serves only as the
    /// failure message.
    /// </summary>
    [Theory]
    [InlineData("", "nothing")]
    [InlineData("C1", "the byte that is never used")]
    [InlineData("D40102", "an extension")]
    [InlineData("C70101FF", "a long extension")]
    [InlineData("CD01", "half a number")]
    [InlineData("D905616263", "a text longer than the input")]
    [InlineData("C6FFFFFFFF00", "bytes longer than memory")]
    [InlineData("DDFFFFFFFF01", "a list longer than the input")]
    [InlineData("DFFFFFFFFFA16101", "a dictionary longer than the input")]
    [InlineData("82A16101A16102", "a key twice")]
    [InlineData("82A131010102", "a key twice, once as a number")]
    [InlineData("81C001", "a null key")]
    [InlineData("819001", "a list as a key")]
    public void RejectsMalformedInput(string bytes, string because) =>
        Assert.False(new MessagePackDecoder().TryDecode(Convert.FromHexString(bytes), out _), because);

    [Fact]
    public void DecodesNonCanonicalEncodings()
    {
        var decoder = new MessagePackDecoder();
        // The largest unsigned 64-bit number does not fit a long and wraps to -1 instead of being
        // rejected.
        Assert.Equal("long -1", RecordingStream.Of(decoder.Decode(Convert.FromHexString("CFFFFFFFFFFFFFFFFF"))));
        // Five in the nine-byte form stays a long, though the encoder would write it as the single
        // byte 05 and that would decode as a byte.
        Assert.Equal("long 5", RecordingStream.Of(decoder.Decode(Convert.FromHexString("D30000000000000005"))));
        // FF cannot occur in UTF-8, so it is replaced by U+FFFD rather than refused.
        Assert.Equal("text '\uFFFD'", RecordingStream.Of(decoder.Decode(Convert.FromHexString("A1FF"))));
    }

    [Fact]
    public void OutputMatchesMessagePackPackage()
    {
        // The fixed seed repeats the same trees on each run, so a failure can be reproduced.
        var random = new Random(1);
        var encoder = new MessagePackEncoder();
        for (var i = 0; i < 300; i++)
        {
            var tree = RandomTree.Next(random);
            var expected = new PackageWriter();
            tree.Write(expected);
            var bytes = encoder.Encode(tree);
            Assert.Equal(Convert.ToHexString(expected.ToArray()), Convert.ToHexString(bytes));
            // Decoding may change types, such as tuple to list or atom to string, so the trees
            // themselves cannot be compared. Their bytes can, because such pairs share one
            // encoding.
            Assert.Equal(bytes, encoder.Encode(new MessagePackDecoder().Decode(bytes)));
        }
    }

    /// <summary>Encodes a tree with the MessagePack package, for comparison.</summary>
    sealed class PackageWriter : IStream
    {
        /// <summary>
        /// Collects the output of all calls for one tree; a second tree needs a new PackageWriter,
        /// or its bytes would follow the first.
        /// </summary>
        readonly ArrayBufferWriter<byte> bytes = new();

        public void Write(bool value) => Pack((ref writer) => writer.Write(value));

        public void Write(byte value) => Pack((ref writer) => writer.Write(value));

        public void Write(short value) => Pack((ref writer) => writer.Write(value));

        public void Write(int value) => Pack((ref writer) => writer.Write(value));

        public void Write(long value) => Pack((ref writer) => writer.Write(value));

        public void Write(float value) => Pack((ref writer) => writer.Write(value));

        public void Write(double value) => Pack((ref writer) => writer.Write(value));

        public void Write(string? value) => Pack((ref writer) => writer.Write(value));

        public void Write(byte[]? value) => Pack((ref writer) => writer.Write(value));

        /// <summary>
        /// Keys have no form of their own in MessagePack and are ordinary strings before their
        /// values.
        /// </summary>
        public void WriteKey(string key) => Write(key);

        public void BeginDictionary(uint capacity) => Pack((ref writer) => writer.WriteMapHeader(capacity));

        /// <summary>
        /// Nothing to write: the header already gave the number of entries, and the format has no
        /// end marker. The other End methods are empty for the same reason.
        /// </summary>
        public void EndDictionary() { }

        /// <summary>
        /// Maps and dictionaries share one header, as tuples and lists do, so the difference is
        /// lost in the bytes.
        /// </summary>
        public void BeginMap(uint capacity) => BeginDictionary(capacity);

        public void EndMap() { }

        public void BeginList(uint capacity) => Pack((ref writer) => writer.WriteArrayHeader(capacity));

        public void EndList() { }

        public void BeginTuple(uint capacity) => BeginList(capacity);

        public void EndTuple() { }

        public void WriteAtom(string atom) => Write(atom);

        public void WriteNull() => Pack((ref writer) => writer.WriteNil());

        public byte[] ToArray() => bytes.WrittenSpan.ToArray();

        /// <summary>
        /// A delegate of its own is needed because MessagePackWriter is a ref struct passed by
        /// reference, which the standard Action types cannot express.
        /// </summary>
        delegate void Action(ref MessagePackWriter writer);

        /// <summary>
        /// A ref struct cannot be kept in a field of this class, so each call creates a writer over
        /// the shared buffer.
        /// </summary>
        void Pack(Action write)
        {
            var writer = new MessagePackWriter(bytes);
            write(ref writer);
            // The writer holds back its bytes until flushed; without this they would be missing
            // from the buffer.
            writer.Flush();
        }
    }
}
