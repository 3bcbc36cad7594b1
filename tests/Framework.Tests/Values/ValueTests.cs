/*
 * Describes the common interface of values by applying the same accessors to one sample of each
 * kind. Kinds holds the samples and Accessors one row per operation, with one result for each
 * sample. Evaluate runs an accessor and turns its result or exception into text, so that a row can
 * be compared as a single string. Further tests cover lists read as pairs, equality, and a string
 * value that holds null.
 */
using System.Collections;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Values;

/// <summary>
/// Null is more tolerant than the other kinds without keys: Contains, TryGetValue, Keys and Count
/// treat it as an empty container, while a number or string throws. Its indexers throw nonetheless.
/// TryGetNode throws for none of the samples and returns a null value on a miss, so a call such as
/// AsInt(7) can be chained to it.
/// </summary>
public class ValueTests
{
    /// <summary>
    /// The order of the samples is the order of results in each row. The dictionary has text keys,
    /// so int 5 and long 5 both find "5". The map's keys are an atom and an int: the string "b"
    /// finds the atom, but neither "5" nor long 5 finds int 5.
    /// </summary>
    static readonly IValue[] Kinds =
    [
        new NullValue(),
        new IntValue(5),
        new StringValue("é"),
        new ByteArrayValue([1, 255]),
        new TupleValue([new IntValue(5), new AtomValue("x")]),
        new DictionaryValue(new() { ["b"] = new IntValue(1), ["5"] = new IntValue(2) }),
        new MapValue(new() { [new AtomValue("b")] = new IntValue(1), [new IntValue(5)] = new IntValue(2) }),
    ];

    // Results for null, number, string, bytes, tuple, dictionary and map. "-" is an invalid cast, "?" a missing item.
    public static TheoryData<string, Func<IValue, object?>, string> Accessors =>
        new()
        {
            { "int", v => v.AsInt(), "- | 5 | bad | - | - | - | -" },
            { "int or 7", v => v.AsInt(7), "7 | 5 | 7 | 7 | 7 | 7 | 7" },
            { "text", v => v.AsString(), "- | 5 | é | \u0001\uFFFD | - | - | -" },
            { "text or z", v => v.AsString("z"), "z | 5 | é | \u0001\uFFFD | z | z | z" },
            { "bytes", v => v.AsByteArray(), "- | - | 195 169 | 1 255 | - | - | -" },
            {
                "try bytes",
                v => v.TryAsByteArray(out var b) ? b : b is null,
                "True | True | 195 169 | 1 255 | True | True | True"
            },
            { "list", v => v.AsList(), "- | - | - | - | 5 <x> | - | -" },
            { "try list", v => v.TryAsList(), " |  |  |  | 5 <x> |  | " },
            { "dictionary", v => v.AsDictionary(), "- | - | - | - | - | [b, 1] [5, 2] | [b, 1] [5, 2]" },
            { "try dictionary", v => v.TryAsDictionary(), " |  |  |  |  | [b, 1] [5, 2] | [b, 1] [5, 2]" },
            { "map", v => v.AsMap(), "- | - | - | - | [5, <x>] | [\"b\", 1] [\"5\", 2] | [<b>, 1] [5, 2]" },
            { "try map", v => v.TryAsMap(), " |  |  |  | [5, <x>] | [\"b\", 1] [\"5\", 2] | [<b>, 1] [5, 2]" },
            { "[1]", v => v[1], "- | - | - | - | <x> | - | -" },
            { "[2]", v => v[2], "- | - | - | - | ? | - | -" },
            { "['b']", v => v["b"], "- | - | - | - | - | 1 | 1" },
            { "['5']", v => v["5"], "- | - | - | - | - | 2 | ?" },
            { "[5]", v => v[new IntValue(5)], "- | - | - | - | - | 2 | 2" },
            { "[5L]", v => v[new LongValue(5)], "- | - | - | - | - | 2 | ?" },
            { "[null]", v => v[new NullValue()], "- | - | - | - | - | - | ?" },
            { "node 1", v => v.TryGetNode(1), "null | null | null | null | <x> | null | null" },
            { "node 2", v => v.TryGetNode(2), "null | null | null | null | null | null | null" },
            { "node -1", v => v.TryGetNode(-1), "null | null | null | null | null | null | null" },
            { "node 'b'", v => v.TryGetNode("b"), "null | null | null | null | null | 1 | 1" },
            { "node 'z'", v => v.TryGetNode("z").AsInt(7), "7 | 7 | 7 | 7 | 7 | 7 | 7" },
            { "node 5", v => v.TryGetNode(new IntValue(5)), "null | null | null | null | null | 2 | 2" },
            { "value 'b'", v => v.TryGetValue("b", out var b) ? b : b is null, "True | - | - | - | - | 1 | 1" },
            { "value 'z'", v => v.TryGetValue("z", out var z) ? z : z is null, "True | - | - | - | - | True | True" },
            {
                "value 5",
                v => v.TryGetValue(new IntValue(5), out var b) ? b : b is null,
                "True | - | - | - | - | 2 | 2"
            },
            { "has 'b'", v => v.Contains("b"), "False | - | - | - | - | True | True" },
            { "has 'é'", v => v.Contains(new StringValue("é")), "False | - | - | - | - | False | False" },
            { "keys", v => v.Keys, " | - | - | - | - | b 5 | b 5" },
            { "count", v => v.Count, "0 | - | - | - | 2 | 2 | 2" },
            { "is null", v => v.IsNull, "True | False | False | False | False | False | False" },
            { "log", v => v.ToString(), "null | 5 | \"é\" | <<1,255>> | (5,<x>) | {\"b\":1,\"5\":2} | {<b>:1,5:2}" },
            {
                "written",
                RecordingStream.Of,
                "null | int 5 | text 'é' | bytes 01FF | tuple 2 int 5 atom x end"
                    + " | dictionary 2 'b': int 1 '5': int 2 end | map 2 atom b int 1 int 5 int 2 end"
            },
        };

    /// <summary>
    /// Text and bytes convert through UTF-8: "é" becomes 195 169, and 255, which is invalid there,
    /// becomes the replacement character. A null result prints as nothing, which explains the empty
    /// columns of the "try" rows. A tuple can be read as a map by taking its items in pairs, here 5
    /// and x. The name is put on both sides so that a failure shows which accessor it was.
    /// </summary>
    [Theory]
    [MemberData(nameof(Accessors))]
    public void AccessorsConvertOrThrowForEachType(string name, Func<IValue, object?> accessor, string expected) =>
        Assert.Equal($"{name}: {expected}", $"{name}: {string.Join(" | ", Kinds.Select(k => Evaluate(k, accessor)))}");

    [Fact]
    public void OddLengthListYieldsCompletePairsThenThrows()
    {
        // AsMap builds its pairs while being enumerated, so neither this call nor the first pair
        // fails. The second pair has the key 3 but no value.
        using var pairs = new ListValue([new IntValue(1), new IntValue(2), new IntValue(3)]).AsMap().GetEnumerator();
        Assert.True(pairs.MoveNext());
        Assert.Throws<ArgumentOutOfRangeException>(() => pairs.MoveNext());
    }

    [Fact]
    public void EqualityComparesTypeAndContent()
    {
        IValue[] values =
        [
            new IntValue(5),
            new IntValue(5),
            new LongValue(5),
            new ByteValue(5),
            new StringValue("5"),
            new AtomValue("5"),
            new DoubleValue(double.NaN),
            new DoubleValue(double.NaN),
            new DoubleValue(0),
            new DoubleValue(-0.0),
            new NullValue(),
            new NullValue(),
            new ByteArrayValue([1]),
            new ByteArrayValue([1]),
            new ListValue([]),
            new ListValue([]),
        ];
        // Values with the same number must be equal. Int, long and byte 5 differ, but a string
        // equals an atom of the same text, NaN equals NaN, and 0 equals -0.0. The last six have a
        // number each: separate nulls, byte arrays and lists are unequal even with the same
        // content.
        int[] group = [0, 0, 1, 2, 3, 3, 4, 4, 5, 5, 6, 7, 8, 9, 10, 11];
        // Comparing all pairs in both directions also covers symmetry and a value against itself.
        for (var i = 0; i < values.Length; i++)
        for (var j = 0; j < values.Length; j++)
        {
            Assert.Equal(group[i] == group[j], values[i].Equals(values[j]));
            // Equal values need equal hash codes; unequal ones may collide.
            Assert.True(group[i] != group[j] || values[i].GetHashCode() == values[j].GetHashCode());
        }
    }

    [Fact]
    public void NullStringStaysNull()
    {
        var absent = new StringValue(null);
        // The default is not used here, because the conversion to string succeeds and yields the
        // null it holds.
        Assert.Null(absent.AsString("default"));
        Assert.Equal(7, absent.AsInt(7));
        // Without a default, null text gives a different exception than text that isn't a number.
        Assert.Throws<ArgumentNullException>(() => absent.AsInt());
        Assert.Equal("null", absent.ToString());
    }

    static string Evaluate(IValue value, Func<IValue, object?> accessor)
    {
        try
        {
            // String has to come before IEnumerable, or its characters would be printed one by one
            // with spaces. A null result reaches the last case and becomes empty text.
            return accessor(value) switch
            {
                IValue node => node.ToString()!,
                string text => text,
                IEnumerable items => string.Join(' ', items.Cast<object>()),
                var other => $"{other}",
            };
        }
        catch (InvalidCastException)
        {
            return "-";
        }
        catch (FormatException)
        {
            // Covers a kind that allows the conversion but has unsuitable content, such as "é"
            // read as an int.
            return "bad";
        }
        catch (Exception e) when (e is KeyNotFoundException or ArgumentOutOfRangeException)
        {
            // A missing key and an index past the end share one mark.
            return "?";
        }
    }
}
