/*
 * Tests the strict JSON reader: the .NET type and value each kind of text yields, the position and
 * wording of syntax errors, and the limits on value count and nesting. Read returns any value as
 * an object, while ReadNode expects an object at the top and returns it as a node.
 */
using Emberhold.Framework.Data;
using Xunit;

namespace Emberhold.Framework.Tests.Data;

public class JsonReaderTests
{
    /// <summary>
    /// A boxed long does not equal a boxed double, so the types count too. Whole numbers are long
    /// as far as they fit; 9223372036854775808 is one too large and becomes a double, as does 1.0
    /// because of its fraction. NaN and the infinities are accepted although standard JSON has no
    /// such numbers.
    /// </summary>
    [Theory]
    [InlineData("0", 0L)]
    [InlineData(" -17 ", -17L)]
    [InlineData("9223372036854775807", long.MaxValue)]
    [InlineData("-9223372036854775808", long.MinValue)]
    [InlineData("9223372036854775808", 9223372036854775808.0)]
    [InlineData("1.0", 1.0)]
    [InlineData("-0.1", -0.1)]
    [InlineData("123456.789", 123456.789)]
    [InlineData("0.1234567890123456789", 0.1234567890123456789)]
    [InlineData("1e3", 1000.0)]
    [InlineData("1.5E-7", 1.5e-7)]
    [InlineData("NaN", double.NaN)]
    [InlineData("-Infinity", double.NegativeInfinity)]
    [InlineData("true", true)]
    [InlineData("null", null)]
    [InlineData("\"\"", "")]
    [InlineData("\"a/b\\/\\\"\\\\\\t\\u00e9\"", "a/b/\"\\\t\u00e9")]
    public void ReadsEachKindOfValue(string text, object? expected) => Assert.Equal(expected, JsonReader.Read(text));

    /// <summary>
    /// A lone surrogate stays as it is; converting it to UTF-8 and back would turn it into U+FFFD.
    /// </summary>
    [Fact]
    public void PreservesUnpairedSurrogates() => Assert.Equal("\ud83d", JsonReader.Read("\"\\uD83D\""));

    [Fact]
    public void DuplicateKeyKeepsFirstPositionAndLastValue()
    {
        var node = JsonReader.ReadNode("""{"b": 1, "a": [{"x": []}, {}], "b": 2}""");
        Assert.Equal(["b", "a"], node.Keys);
        Assert.Equal(2, node.GetInt("b"));
        // The overwritten "b" must not disturb what stands between its two occurrences.
        Assert.Empty(node.GetArray("a").GetNode(0).GetArray("x"));
    }

    [Theory]
    [InlineData("", "line 1, column 1")]
    [InlineData("{\"a\": 1,\n \"b\" 2}", "line 2, column 6: \":\"")]
    [InlineData("{\"a\": 1,}", "line 1, column 9: a key")]
    [InlineData("[1 2]", "line 1, column 4: \",\" or \"]\"")]
    [InlineData("[1,]", "line 1, column 4")]
    [InlineData("[1", "line 1, column 3")]
    [InlineData("{\"a", "line 1, column 3: the end of the text")]
    [InlineData("\"a\\", "the end of the text")]
    [InlineData("\"\\x\"", "escape")]
    [InlineData("\"\\u12\"", "escape")]
    [InlineData("-", "a value")]
    [InlineData("1e+", "a number")]
    [InlineData("tru", "a value")]
    [InlineData("{} {}", "nothing more")]
    public void SyntaxErrorsReportLineAndColumn(string text, string expectedMessage) =>
        Assert.Contains(expectedMessage, Assert.Throws<FormatException>(() => JsonReader.Read(text)).Message);

    [Fact]
    public void ValuesAreLimited()
    {
        // The list, its two objects and the number 1 make four values; the key is not counted.
        Assert.IsType<List<object?>>(JsonReader.Read("[{}, {\"a\": 1}]", maxValues: 4));
        Assert.Throws<FormatException>(() => JsonReader.Read("[{}, {\"a\": 1}]", maxValues: 3));
    }

    [Fact]
    public void ExcessiveNestingIsRejected()
    {
        // A stack overflow cannot be caught and would end the test process, so the reader has to
        // stop with an ordinary exception first. A depth of 1000 must still work.
        Assert.Throws<FormatException>(() => JsonReader.Read(new string('[', 1_000_000)));
        Assert.IsType<List<object?>>(JsonReader.Read(new string('[', 1000) + new string(']', 1000)));
    }
}
