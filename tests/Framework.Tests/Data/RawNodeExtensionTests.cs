/*
 * Checks the typed getters that read values out of a JSON node: which conversions succeed, what
 * they yield and which exception they throw. A table pairs a key and a getter call with the
 * expected result, and one theory runs it against a single shared node. An expected value that is
 * a Type stands for an exception that must be thrown. The facts after it cover the collection
 * getters and the rule that reading leaves defaults and missing nodes unchanged.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.Framework.Tests.Data;

public class RawNodeExtensionTests
{
    /// <summary>
    /// The node is static and shared by the tests, so they may only read from it. Several keys
    /// repeat their own text value, such as "1,5", so that a row of the table shows what is being
    /// converted.
    /// </summary>
    static readonly DataNode Node = JsonReader.ReadNode(
        """
        {"null": null, "true": true, "half": 2.5, "next": 3.5, "minus": -2.5, "big": 3000000000, "zero": 0,
         "12": "12", " TRUE ": " TRUE ", "yes": "yes", "1.5": "1.5", "1,5": "1,5", "map": {"a": 1}, "many": 1e20,
         "third": 0.33333333333333331, "list": [1, true, null, "x"], "1,2": [1, 2], "1,2,3": [1, 2, 3],
         "1,2,3,4": [1, 2, 3, 4], "twice": ["a", "b", "a"], "maps": [{"n": 0}, {"n": 1}, {"n": 2}],
         "rows": [[1, 2, 3], [4, 5, 6, 7]], "hex": "f80", "long hex": "10203040", "no hex": "12345g"}
        """
    );

    /// <summary>
    /// The default stands in for a missing key, not for a null value: GetInt with default 7 gives 7
    /// for "missing" but 0 for "null". Halves round to the even neighbour, so 2.5 becomes 2, 3.5
    /// becomes 4 and -2.5 becomes -2. Text made from a double keeps 15 digits. GetVector3 falls
    /// back to its default unless the list has three numbers. Short hex doubles each digit, so
    /// "f80" reads as ff, 88, 00, or 255, 136, 0. Write expected values in the getter's return
    /// type, as -2L for GetLong, because a boxed int does not equal a boxed long.
    /// </summary>
    public static TheoryData<string, Func<DataNode, string, object?>, object> Conversions() =>
        new()
        {
            { "missing", (node, key) => node.GetInt(key, 7), 7 },
            { "null", (node, key) => node.GetInt(key, 7), 0 },
            { "half", (node, key) => node.GetInt(key), 2 },
            { "next", (node, key) => node.GetInt(key), 4 },
            { "minus", (node, key) => node.GetLong(key), -2L },
            { "12", (node, key) => node.GetInt(key), 12 },
            { "true", (node, key) => node.GetInt(key), 1 },
            { "big", (node, key) => node.GetInt(key), typeof(OverflowException) },
            { "big", (node, key) => node.GetLong(key), 3000000000L },
            { "map", (node, key) => node.GetInt(key), typeof(InvalidCastException) },
            { "half", (node, key) => node.GetFloat(key), 2.5f },
            { "1.5", (node, key) => node.GetFloat(key), 1.5f },
            { "1.5", (node, key) => node.GetDouble(key), 1.5 },
            { "1,5", (node, key) => node.GetDouble(key), typeof(FormatException) },
            { "big", (node, key) => node.GetDouble(key), 3e9 },
            { "null", (node, key) => node.GetBool(key, true), false },
            { "half", (node, key) => node.GetBool(key), true },
            { "zero", (node, key) => node.GetBool(key, true), false },
            { " TRUE ", (node, key) => node.GetBool(key), true },
            { "yes", (node, key) => node.GetBool(key), typeof(FormatException) },
            { "missing", (node, key) => node.GetString(key, "there"), "there" },
            { "true", (node, key) => node.GetString(key), "True" },
            { "12", (node, key) => node.GetString(key), "12" },
            { "many", (node, key) => node.GetString(key), "1E+20" },
            { "third", (node, key) => node.GetString(key), "0.333333333333333" },
            { "null", (node, key) => node.GetString(key), typeof(ArgumentNullException) },
            { "null", (node, key) => node.GetIntList(key), typeof(ArgumentNullException) },
            { "yes", (node, key) => node.GetIntList(key), typeof(InvalidCastException) },
            { "yes", (node, key) => node.GetObjectList(key) is null, true },
            { "yes", (node, key) => node.GetNode(key), typeof(InvalidCastException) },
            { "missing", (node, key) => node.GetNode(key), typeof(KeyNotFoundException) },
            { "missing", (node, key) => EmptyRaw.Default.GetNode(key) is null, true },
            { "missing", (node, key) => node.TryGetNode(key) == EmptyRaw.Default, true },
            { "1,2", (node, key) => node.GetVector2(key), new Vector2(1, 2) },
            { "1,2", (node, key) => node.GetVector3(key, Vector3.One), Vector3.One },
            { "1,2,3,4", (node, key) => node.GetVector3(key, Vector3.One), Vector3.One },
            { "1,2,3", (node, key) => node.GetVector4(key), typeof(ArgumentOutOfRangeException) },
            { "1,2,3", (node, key) => node.GetColor(key), new Color(1, 2, 3, 1) },
            { "1,2,3", (node, key) => node.GetColor32(key), new Color32(1, 2, 3, 255) },
            { "1,2,3,4", (node, key) => node.GetColor32(key), new Color32(1, 2, 3, 4) },
            { "hex", (node, key) => node.GetColorHex(key), (Color)new Color32(255, 136, 0) },
            { "long hex", (node, key) => node.GetColorHex(key), (Color)new Color32(16, 32, 48, 64) },
            { "no hex", (node, key) => node.GetColorHex(key, new Color(1, 1, 1)), new Color(1, 1, 1) },
        };

    [Theory]
    [MemberData(nameof(Conversions))]
    public void GettersConvertOrThrowNamingTheKey(string key, Func<DataNode, string, object?> read, object expected)
    {
        // A Type here means the row expects a failure, so this table cannot express a getter that
        // returns a Type.
        if (expected is not Type exceptionType)
        {
            Assert.Equal(expected, read(Node, key));
            return;
        }
        // Record.Exception gives null when nothing is thrown, which then fails the type check
        // below.
        var thrown = Record.Exception(() => read(Node, key));
        // IsType wants this exact class; a derived exception does not pass.
        Assert.IsType(exceptionType, thrown);
        // The message has to contain the key, so that a bad value can be found in the data. The
        // row exempted from this is GetVector4 on a list of three numbers.
        if (exceptionType != typeof(ArgumentOutOfRangeException))
            Assert.Contains(key, thrown.Message);
    }

    [Fact]
    public void CollectionGettersConvertElements()
    {
        // A null element turns into empty text, whereas GetString on a null value throws.
        Assert.Equal(["1", "True", "", "x"], Node.GetStringList("list"));
        // The second "a" is dropped, as the result is a set.
        Assert.Equal(["a", "b"], Node.GetHashSetList("twice"));
        // The second row has four numbers and the surplus 7 is ignored, while GetVector3 on a list
        // of four returns its default.
        Assert.Equal([new Vector3(1, 2, 3), new Vector3(4, 5, 6)], Node.GetVector3List("rows"));
        Assert.Equal(1, Node.TryGetIntDictionary("map")["a"]);
        // Index 2 is the last of three maps. Indices beyond either end, 5 and -1 below, give an
        // empty node instead of throwing.
        Assert.Equal(2, Node.GetArray("maps").TryGetNode(2).GetInt("n"));
        Assert.Empty(Node.GetArray("maps").TryGetNode(5));
        Assert.Empty(Node.GetArray("maps").TryGetNode(-1));
    }

    [Fact]
    public void SharedDefaultSetIsNotModified()
    {
        HashSet<string> shared = ["c"];
        // The result joins the node's "a" and "b" with the default's "c". It is sorted first
        // because a set promises no order.
        Assert.Equal(["a", "b", "c"], Node.GetHashSetList("twice", shared).Order());
        Assert.Equal(["c"], shared);
    }

    [Fact]
    public void NodeForMissingKeyIsDetached()
    {
        var node = new DataNode();
        // The parent does not have "child", and the node handed back is not attached to it, so the
        // value written here never reaches the parent. A caller that wants to keep the child has
        // to store it itself.
        node.GetOrCreateNode("child")["a"] = 1;
        node.TryGetNode("child")["a"] = 1;
        Assert.Empty(node);
        // The write through TryGetNode must not show up in the shared empty node either, or later
        // lookups of missing keys would find "a".
        Assert.Empty(EmptyRaw.Default);
    }
}
