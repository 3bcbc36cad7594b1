/*
 * Tests the two opposite operations on value trees: Diff finds what a newer value changes, and
 * Merge applies a value on top of an older one. The Pairs table covers single values and mixed
 * containers, and a larger example feeds the result of Diff into Merge. Expected results are
 * compared as printed text, where <a> is an atom and "a" a string.
 */
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Values;

public class MergeAndDiffTests
{
    /// <summary>
    /// Rows that need equal but separate objects create a new IntValue(1) instead of reusing this
    /// one.
    /// </summary>
    static readonly IValue One = new IntValue(1);
    static readonly IValue Two = new IntValue(2);

    // Older value, newer value, expected diff ("=" for none), expected merge result.
    public static TheoryData<IValue, IValue, string, string> Pairs =>
        new()
        {
            { One, new IntValue(1), "=", "1" },
            { One, new LongValue(1), "1", "1" },
            { new DoubleValue(0), new DoubleValue(-0.0), "=", "0" },
            { new DoubleValue(double.NaN), new DoubleValue(double.NaN), "NaN", "NaN" },
            { new StringValue("a"), new AtomValue("a"), "=", "<a>" },
            { new ByteArrayValue([1]), new ByteArrayValue([1]), "=", "<<1>>" },
            { new ByteArrayValue([1]), new ByteArrayValue([2]), "<<2>>", "<<2>>" },
            { new NullValue(), new NullValue(), "=", "null" },
            { new NullValue(), One, "1", "1" },
            { new ListValue([One, Two]), new TupleValue([One, Two]), "=", "(1,2)" },
            { new ListValue([One, Two]), new ListValue([One, One]), "[1,1]", "[1,1]" },
            { new ListValue([One]), new ListValue([One, Two]), "[1,2]", "[1,2]" },
            { Table(("a", One)), Table(("a", new IntValue(1))), "=", "{\"a\":1}" },
            { Table(("a", One)), new NullValue(), "null", "null" },
            { Table(("a", One)), Table(("a", new NullValue())), "{\"a\":null}", "{\"a\":null}" },
            { Table(("a", One)), Map(("a", Two)), "{<a>:2}", "{\"a\":2}" },
            { Map(("a", One), ("b", One)), Table(("b", Two)), "{\"b\":2}", "{<a>:1,<b>:2}" },
            {
                Map(("a", One)),
                new ListValue([new StringValue("a"), Two, new StringValue("c"), One]),
                "[\"a\",2,\"c\",1]",
                "{<a>:2,\"c\":1}"
            },
        };

    /// <summary>
    /// Int 1 and long 1 differ although they print alike, and NaN counts as changed even against
    /// NaN. A tuple with the items of a list gives no diff, yet Merge returns the newer tuple.
    /// Lists are replaced whole, whereas dictionaries and maps merge by key and keep the older
    /// container's type. A map also accepts a flat list of keys and values, in which the string "a"
    /// finds the atom a.
    /// </summary>
    [Theory]
    [MemberData(nameof(Pairs))]
    public void DiffAndMergeProduceExpectedValues(IValue older, IValue newer, string change, string merged)
    {
        Assert.Equal(change != "=", older.Diff(newer, out var diff));
        // Without a difference the out value must be null, which prints here as "=".
        Assert.Equal(change, diff?.ToString() ?? "=");
        Assert.Equal(merged, older.Merge(newer).ToString());
    }

    [Fact]
    public void DiffIsMinimalAndMergesToNewerTree()
    {
        var older = Table(
            ("gone", One),
            ("a", One),
            ("b", new ListValue([One, Two])),
            ("c", Table(("x", One), ("y", Two))),
            ("also gone", One)
        );
        var newer = Table(
            ("new", Two),
            ("c", Table(("z", One), ("y", One), ("x", One))),
            ("b", new ListValue([One, One])),
            ("a", One)
        );
        var before = older.ToString();

        Assert.True(older.Diff(newer, out var diff));
        // Entries follow the newer table's order, then removed keys come as null. Inside c, the
        // unchanged x is left out.
        Assert.Equal(
            "{\"new\":2,\"c\":{\"z\":1,\"y\":1},\"b\":[1,1],\"gone\":null,\"also gone\":null}",
            diff.ToString()
        );
        // Both removals share one null object.
        Assert.Same(diff["gone"], diff["also gone"]);
        // Merge keeps the older key order and appends new keys. Removed keys stay with a null
        // value, so the result isn't identical to the newer table.
        Assert.Equal(
            "{\"gone\":null,\"a\":1,\"b\":[1,1],\"c\":{\"x\":1,\"y\":1,\"z\":1},\"also gone\":null,\"new\":2}",
            older.Merge(diff).ToString()
        );
        // Diff and Merge must leave their input untouched, nested tables included.
        Assert.Equal(before, older.ToString());
    }

    [Fact]
    public void MergingNonMapIntoMapThrows()
    {
        // A dictionary refuses a list, unlike the map in the last row of Pairs.
        Assert.Throws<InvalidCastException>(() => Table(("a", One)).Merge(new ListValue([One])));
        Assert.Throws<InvalidCastException>(() => Map(("a", One)).Merge(One));
    }

    static DictionaryValue Table(params (string Key, IValue Value)[] entries) =>
        new(new(entries.Select(entry => KeyValuePair.Create(entry.Key, entry.Value))));

    /// <summary>
    /// The type arguments are spelled out because inference would make the key type AtomValue, not
    /// IValue.
    /// </summary>
    static MapValue Map(params (string Key, IValue Value)[] entries) =>
        new(new(entries.Select(entry => KeyValuePair.Create<IValue, IValue>(new AtomValue(entry.Key), entry.Value))));
}
