/*
 * Fixes the exact text JsonWriter produces for numbers, strings, pairs and collections. The Write
 * helper runs a callback on a new writer and returns the text, and may pass along a callback for
 * reports about numbers JSON cannot hold. Separate tests watch the commas around objects that
 * write nothing and the zeros put in place of non-finite numbers. The last test writes random
 * values from AnyValue, reads them with JsonReader and writes them again, expecting the same text.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Xunit;

namespace Emberhold.Framework.Tests.Data;

public class JsonWriterTests
{
    static string Write(Action<ISerializeWriter> write, Action<string>? report = null)
    {
        // A capacity of 4 is less than most outputs need, so the builder has to grow while
        // writing.
        var writer = new JsonWriter(new CustomStringBuilder(4), report);
        write(writer);
        return writer.GetString();
    }

    /// <summary>
    /// Doubles are rounded to 15 significant digits and floats to 7, so 0.1 + 0.2 gives 0.3 and
    /// 16777216f gives 1.677722E+07. The exponent form starts where the whole part needs more
    /// digits than that: 999999999999999.9 rounds up to 1E+15. Negative zero loses its sign.
    /// Characters outside ASCII are escaped with upper-case hex, while / and 0x7F pass unchanged.
    /// </summary>
    [Theory]
    [InlineData(0.1, "0.1")]
    [InlineData(0.1 + 0.2, "0.3")]
    [InlineData(1 / 3.0, "0.333333333333333")]
    [InlineData(2 / 3.0, "0.666666666666667")]
    [InlineData(1e14, "100000000000000")]
    [InlineData(1e15, "1E+15")]
    [InlineData(999999999999999.9, "1E+15")]
    [InlineData(0.0001, "0.0001")]
    [InlineData(0.00001, "1E-05")]
    [InlineData(123456789012345678.0, "1.23456789012346E+17")]
    [InlineData(-0.0, "0")]
    [InlineData(0.008812338589221555, "0.00881233858922156")]
    [InlineData(1e-300, "9.99999999999999E-301")]
    [InlineData(-1234.5, "-1234.5")]
    [InlineData(1200.0, "1200")]
    [InlineData(0.1f, "0.1")]
    [InlineData(16777216f, "1.677722E+07")]
    [InlineData(7955168.5f, "7955169")]
    [InlineData(10000000f, "1E+07")]
    [InlineData(int.MinValue, "-2147483648")]
    [InlineData(long.MinValue, "-9223372036854775808")]
    [InlineData(true, "true")]
    [InlineData("", "\"\"")]
    [InlineData("x\"y\\", "\"x\\\"y\\\\\"")]
    [InlineData("\t\n\r\b/\x7f", "\"\\t\\n\\r\\u0008/\x7f\"")]
    [InlineData("\u00e9\ud83d\ude00", "\"\\u00E9\\uD83D\\uDE00\"")]
    [InlineData(null, "null")]
    public void WritesExactText(object? value, string expected) =>
        Assert.Equal(expected, Write(writer => writer.WriteAny(value)));

    [Fact]
    public void WritesPairsAndCollections() =>
        Assert.Equal(
            """{"floats":[0.1,2],"doubles":[0.25],"fragments":[{},7],"a":1,"p":[1,2.5,-0.25],"list":["a","b"],"none":[],"map":{"x":0.5,"y":2},"raw":{},"inner":[[],{"n":null}]}""",
            Write(writer =>
            {
                writer.WriteDictionaryStart();
                writer.WriteKeyValue("floats", new List<float> { 0.1f, 2 });
                writer.WriteKeyValue("doubles", new List<double> { 0.25 });
                // A char array is taken as finished JSON and copied without quotes, unlike a
                // string.
                writer.WriteKeyValue("fragments", new List<char[]> { "{}".ToCharArray(), "7".ToCharArray() });
                writer.WriteKeyValue("a", 1);
                writer.WriteKeyValue("p", new Vector3(1, 2.5f, -0.25f));
                writer.WriteKeyValue("list", new List<string> { "a", "b" });
                writer.WriteKeyValue("none", new HashSet<int>());
                writer.WriteKeyValue("map", new Dictionary<string, double> { ["x"] = 0.5, ["y"] = 2 });
                writer.WriteKeyValue("raw", "{}".ToCharArray());
                // WriteKey returns the writer, so a value of any kind can follow it; here an array
                // holding an empty array and a node.
                writer
                    .WriteKey("inner")
                    .WriteAny(
                        new object[]
                        {
                            Array.Empty<int>(),
                            new DataNode { ["n"] = null },
                        }
                    );
                writer.WriteDictionaryEnd();
            })
        );

    /// <summary>
    /// Claims to be serializable but offers only a null object under its key, for which the writer
    /// leaves out key and value alike.
    /// </summary>
    sealed class Missing : ISerializableObject
    {
        public bool IsSerializable => true;

        public void Serialize(ISerializeWriter writer) => writer.WriteKeyValue("missing", (ISerializableObject?)null);
    }

    /// <summary>
    /// Each letter is one step: m writes the skipped object, a writes the pair "a":1. No comma may
    /// stand before the first pair or after the last, and "amma" must have exactly one between its
    /// two pairs.
    /// </summary>
    [Theory]
    [InlineData("ma", """{"a":1}""")]
    [InlineData("amma", """{"a":1,"a":1}""")]
    [InlineData("am", """{"a":1}""")]
    [InlineData("m", "{}")]
    public void SkippedObjectLeavesNoStrayComma(string members, string expected) =>
        Assert.Equal(
            expected,
            Write(writer =>
            {
                writer.WriteDictionaryStart();
                foreach (var member in members)
                    if (member == 'm')
                        writer.WriteValue(new Missing());
                    else
                        writer.WriteKeyValue("a", 1);
                writer.WriteDictionaryEnd();
            })
        );

    [Fact]
    public void NonFiniteNumbersAreWrittenAsZeroAndReported()
    {
        var reports = new List<string>();
        var text = Write(
            writer =>
            {
                // The writer does not check structure: pairs go straight into an array that is
                // never closed, and the expected text shows just that.
                writer.WriteArrayStart();
                writer.WriteKeyValue("health", double.NaN);
                writer.WriteKeyValue("place", new Vector3(float.NegativeInfinity, 1, 1));
            },
            reports.Add
        );
        Assert.Equal("[\"health\":0,\"place\":[0,1,1]", text);
        // The first quoted word of a report is the key. The vector has one bad component and is
        // reported once, under its own key.
        Assert.Equal(["health", "place"], reports.Select(report => report.Split('"')[1]));
    }

    /// <summary>
    /// Pass-through sections must not drift from save to save. Below 1e-6 and above 1e18 the last digit still can, but
    /// the game has no such values.
    /// </summary>
    [Fact]
    public void ReadThenWriteReproducesText()
    {
        var random = new Random(4);
        for (var i = 0; i < 2000; i++)
        {
            var text = Write(writer => writer.WriteAny(AnyValue(random, 0)));
            // Texts are compared, not values, because the first write already rounds to 15 digits.
            // From then on, reading and writing must change nothing.
            Assert.Equal(text, Write(writer => writer.WriteAny(JsonReader.Read(text))));
        }
    }

    /// <summary>
    /// From depth 5 only the seven scalar cases remain, which ends the recursion. Strings are built
    /// from arbitrary UTF-16 units, so control characters and unpaired surrogates occur, and nodes
    /// include an empty key. Case 3 spreads its numbers from tiny ones up to just under 1e17,
    /// across both notations.
    /// </summary>
    static object? AnyValue(Random random, int depth) =>
        random.Next(depth < 5 ? 9 : 7) switch
        {
            0 => null,
            1 => random.Next(2) == 0,
            2 => random.NextInt64(long.MinValue, long.MaxValue),
            3 => random.NextDouble() * Math.Pow(10, random.Next(-5, 18)),
            4 => Math.Round(random.NextDouble() * 1000, random.Next(6)),
            5 => (float)random.NextDouble() * 1000,
            6 => new string([.. Enumerable.Range(0, random.Next(8)).Select(_ => (char)random.Next(0x10000))]),
            7 => Enumerable.Range(0, random.Next(5)).Select(_ => AnyValue(random, depth + 1)).ToList(),
            _ => new DataNode { ["a"] = AnyValue(random, depth + 1), [""] = AnyValue(random, depth + 1) },
        };
}
