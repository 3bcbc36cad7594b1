/*
 * Feeds damaged and hostile bytes to the MessagePack, ETF and JSON decoders and to the binary form
 * of property trees. Corrupt supplies the random damage from valid input, while the nesting and
 * density tests repeat a small fragment a million times after a fixed start. Decoders must report
 * failure through their return value, so an exception fails the test. The random generators have a
 * fixed seed, so a failure comes back on the next run with the same number of inputs.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Codecs;

public class DamagedInputTests
{
    // For a long run: DAMAGED_INPUTS=10000000 dotnet run -c Release --project tests/Framework.Tests
    static readonly int Inputs = int.Parse(Environment.GetEnvironmentVariable("DAMAGED_INPUTS") ?? "20000");

    public static TheoryData<Format> Formats =>
        [
            new Format("message_pack", new MessagePackDecoder(), new MessagePackEncoder()),
            new Format("etf", new EtfDecoder(), new EtfEncoder()),
            new Format("json", new JsonDecoder(), new JsonEncoder()),
        ];

    [Theory]
    [MemberData(nameof(Formats))]
    public void FuzzedInputFailsToDecodeOrRoundTrips(Format format)
    {
        var random = new Random(1);
        var decoded = 0;
        var input = Array.Empty<byte>();
        for (var i = 0; i < Inputs; i++)
        {
            // One encoded tree serves 16 rounds of damage, so Corrupt must leave its input
            // unchanged.
            if (i % 16 == 0)
                input = format.Encode(RandomTree.Next(random, 2));
            // Damage may make the input unreadable, which is a valid outcome. What can still be
            // read must survive the steps below.
            if (!format.TryDecode(Corrupt(input, random), out var value))
                continue;
            decoded++;
            var bytes = format.Encode(value);
            Assert.True(format.TryDecode(bytes, out var again));
            // Compares encoded bytes, not the damaged input, because a decoder may accept forms
            // that the encoder would write differently.
            Assert.Equal(bytes, format.Encode(again));
        }

        TestContext.Current.TestOutputHelper?.WriteLine($"{decoded} of {Inputs} could be read as {format.Id}");
        // If nothing or everything could be decoded, the loop would have tested only one of the
        // two outcomes.
        Assert.InRange(decoded, 1, Inputs - 1);
    }

    /// <summary>
    /// Each opening starts a container whose first item is the next opening, such as 91, a
    /// MessagePack array of one, or 5B, the JSON bracket. Maps get an empty key first. The start is
    /// written once: ETF has its version byte 83 there.
    /// </summary>
    public static TheoryData<IDecoder, string, string> Openings =>
        new()
        {
            { new MessagePackDecoder(), "", "91" },
            { new MessagePackDecoder(), "", "81A0" },
            { new EtfDecoder(), "83", "6801" },
            { new EtfDecoder(), "83", "6C00000001" },
            { new EtfDecoder(), "83", "74000000016B0000" },
            { new JsonDecoder(), "", "5B" },
            { new JsonDecoder(), "", "7B22223A" },
        };

    [Theory]
    [MemberData(nameof(Openings))]
    public void ExcessiveNestingIsRejected(IDecoder decoder, string start, string opening)
    {
        // A million levels would overflow the stack of a decoder that recursed without a limit,
        // and .NET ends the whole process on that instead of throwing.
        var bytes = Convert.FromHexString(start + string.Concat(Enumerable.Repeat(opening, 1_000_000)));
        Assert.False(decoder.TryDecode(bytes, out _));
    }

    // A list of the smallest possible items: each takes a hundred times the memory of its input.
    public static TheoryData<IDecoder, string, string> DenseLists =>
        new()
        {
            { new MessagePackDecoder(), "DD01C9C380", "80" },
            { new MessagePackDecoder(), "DD01C9C380", "90" },
            { new MessagePackDecoder(), "DD01C9C380", "81A0C0" },
            { new EtfDecoder(), "836C01C9C380", "7400000000" },
            { new EtfDecoder(), "836C01C9C380", "6800" },
            { new JsonDecoder(), "5B", "7B7D" },
            { new JsonDecoder(), "5B", "7B22223A317D" },
        };

    [Theory]
    [MemberData(nameof(DenseLists))]
    public void MillionsOfTinyValuesAreRejectedWithinBoundedMemory(IDecoder decoder, string start, string item)
    {
        var bytes = Convert.FromHexString(start + string.Concat(Enumerable.Repeat(item, 1_000_000)));
        // Taken after the input is built, so that only the decoder's own allocations count. The
        // counter adds up all that this thread allocates, including what is collected meanwhile.
        // The limit is 32 MiB, about 33 bytes for each of the million items.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.False(decoder.TryDecode(bytes, out _));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 32 << 20);
    }

    [Fact]
    public void FuzzedPropertyDeltasDoNotThrow()
    {
        var random = new Random(1);
        var settings = new ReplicationSettings();
        var root = new ArrayProperty("root");
        root.AddProperty(new BoolProperty("bool", true));
        root.AddProperty(new StringProperty("text")).Value = "some text";
        root.AddProperty(new ValueProperty("value")).Value = new StringValue("more text");
        root.AddProperty(new ArrayProperty("below")).AddProperty(new DoubleProperty("number", 1)).Value = 2;
        var stream = new BinaryWriteStream();
        // The values set above differ from the initial ones, so that the delta has changes to
        // damage.
        root.DiffBinary(settings, stream);
        var changes = stream.ToArray();
        for (var i = 0; i < Inputs; i++)
        {
            // The tree is not reset between rounds, so damage is applied on top of what earlier
            // rounds left. Writing it out at the end shows that such a tree can still be
            // serialized.
            root.UpdateBinary(settings, new BinaryReadStream(Corrupt(changes, random)));
            root.FromBinary(settings, new BinaryReadStream(Corrupt(changes, random)));
            root.ToBinary(settings, new BinaryWriteStream());
        }
    }

    // Returns random bytes after a valid first byte, or the input with a few bytes changed and possibly truncated.
    static byte[] Corrupt(byte[] input, Random random)
    {
        if (random.Next(8) == 0)
        {
            // Keeping the first byte lets the noise get past a check of the format's opening byte.
            // The input must therefore not be empty.
            var noise = new byte[random.Next(1, 64)];
            random.NextBytes(noise);
            noise[0] = input[0];
            return noise;
        }

        // The range makes a copy, even at full length. One time in four it is cut to between 0 and
        // Length - 1 bytes, so the result can be empty.
        var bytes = input[..(random.Next(4) == 0 ? random.Next(input.Length) : input.Length)];
        // Counts down to 0 inclusive, which gives one to four writes. They may hit the same place
        // or write the value already there.
        for (var i = random.Next(4); i >= 0 && bytes.Length > 0; i--)
            bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
        return bytes;
    }
}
