/*
 * Turns lists and maps held in loosely typed data nodes into typed collections, and deep-copies
 * nodes. A list getter passes a converter to ReadList, which checks that the stored value is a
 * list and runs each element through Read, so that a failed conversion names the key. ReadRows
 * repeats this for lists of lists, and ReadMap does the same for maps, keeping their order. Unless
 * a method says otherwise, a missing key gives an empty result, while a null stored in place of
 * the list or map throws.
 */
namespace Emberhold.Framework.Data;

// Each getter returns a new collection owned by the caller, which is empty if the key is missing.
public static partial class RawNodeExtension
{
    /// <summary>Deep copy.</summary>
    public static DataNode Copy(this DataNode node)
    {
        var copy = new DataNode(node.Count);
        foreach (var (key, value) in node)
            copy[key] = CopyValue(value);
        return copy;
    }

    /// <summary>
    /// Recurses through nodes and lists, so that editing a nested container in the copy leaves the
    /// source alone. For {"a": [1, {"b": 2}]} the outer node, the list and the inner node are all
    /// new. Other values are carried over as they are.
    /// </summary>
    static object? CopyValue(object? value) =>
        value switch
        {
            DataNode node => node.Copy(),
            List<object?> list => list.ConvertAll(CopyValue),
            _ => value,
        };

    /// <summary>
    /// [1, "2", null, 2.5] reads as 1, 2, 0, 2: null becomes 0 and 2.5 rounds to the even
    /// neighbour.
    /// </summary>
    public static List<int> GetIntList(this DataNode node, string key) => ReadList(node, key, RawValue.ToInt);

    public static List<float> GetFloatList(this DataNode node, string key) => ReadList(node, key, RawValue.ToFloat);

    public static List<long> GetLongList(this DataNode node, string key) => ReadList(node, key, RawValue.ToLong);

    public static List<double> GetDoubleList(this DataNode node, string key) => ReadList(node, key, RawValue.ToDouble);

    /// <summary>Reads elements that already are of the type, without conversion.</summary>
    public static List<T> GetTypedList<T>(this DataNode node, string key) =>
        ReadList(node, key, static value => value is T element ? element : throw new InvalidCastException());

    /// <summary>
    /// Each row becomes one set, so [["a", "a"], ["b"]] gives two sets of one string each.
    /// </summary>
    public static List<HashSet<string>> GetListHashSetString(this DataNode node, string key) =>
        ReadRows(node, key, RawValue.ToText).ConvertAll(row => row.ToHashSet());

    public static List<bool> GetBoolList(this DataNode node, string key) => ReadList(node, key, RawValue.ToBool);

    public static List<byte> GetByteList(this DataNode node, string key) => ReadList(node, key, RawValue.ToByte);

    /// <summary>
    /// A null element becomes an empty string, whereas a null entry in TryGetDictionary throws.
    /// </summary>
    public static List<string> GetStringList(this DataNode node, string key) => ReadList(node, key, RawValue.ToText);

    /// <summary>
    /// If the key is missing, the caller gets the defaultValue instance itself, not a copy.
    /// </summary>
    public static List<string> GetStringList(this DataNode node, string key, List<string> defaultValue) =>
        node.ContainsKey(key) ? node.GetStringList(key) : defaultValue;

    /// <summary>
    /// As lets null through, so a null element stays in the result as null.
    /// </summary>
    public static List<DataNode> GetNodeList(this DataNode node, string key) =>
        ReadList(node, key, value => As<DataNode>(key, value));

    public static HashSet<string> GetHashSetList(this DataNode node, string key) => [.. node.GetStringList(key)];

    /// <summary>Returns the union of the stored strings and the defaults, without modifying the defaults.</summary>
    public static HashSet<string> GetHashSetList(this DataNode node, string key, HashSet<string> defaultValue) =>
        node.ContainsKey(key) ? [.. defaultValue, .. node.GetStringList(key)] : defaultValue;

    public static List<int> GetIntList(this List<object?> list, int id) =>
        id < list.Count ? ReadList(id, list[id], RawValue.ToInt) : [];

    public static List<float> GetFloatList(this List<object?> list, int id) =>
        id < list.Count ? ReadList(id, list[id], RawValue.ToFloat) : [];

    /// <summary>
    /// The id must be inside the list, or the indexer throws.
    /// </summary>
    public static List<string> GetStringList(this List<object?> list, int id) =>
        ReadList(id, list[id], RawValue.ToText);

    public static OrderedDictionary<string, string> TryGetDictionary(this DataNode node, string key) =>
        ReadMap(node, key, Text);

    public static OrderedDictionary<string, int> TryGetIntDictionary(this DataNode node, string key) =>
        ReadMap(node, key, (keyOrIndex, value) => Read(keyOrIndex, value, RawValue.ToInt));

    /// <summary>Like <see cref="TryGetIntDictionary"/>, but throws if the key is missing.</summary>
    public static OrderedDictionary<string, int> GetIntDictionary(this DataNode node, string key)
    {
        // Called only for its exception: TryGetIntDictionary alone would turn a missing key into
        // an empty map.
        node.GetNode(key);
        return node.TryGetIntDictionary(key);
    }

    public static OrderedDictionary<string, float> TryGetFloatDictionary(this DataNode node, string key) =>
        ReadMap(node, key, (keyOrIndex, value) => Read(keyOrIndex, value, RawValue.ToFloat));

    /// <summary>
    /// Maps each key of a node to a value, preserving order: <c>node.GetNode("places").ToMap((places, id) =>
    /// places.GetVector3(id))</c>.
    /// </summary>
    public static OrderedDictionary<string, T> ToMap<T>(this DataNode node, Func<DataNode, string, T> read)
    {
        // The callback gets the node and the key instead of the value, so it can use the getters
        // that take a key.
        var result = new OrderedDictionary<string, T>(node.Count);
        foreach (var (key, _) in node)
            result.Add(key, read(node, key));
        return result;
    }

    /// <summary>
    /// An error about the map itself names its key; one about an entry names the entry's own key.
    /// </summary>
    static OrderedDictionary<string, T> ReadMap<T>(DataNode node, string key, Func<object, object?, T> read)
    {
        var result = new OrderedDictionary<string, T>();
        if (node.TryGetValue(key, out var value))
            foreach (var (name, entry) in As<DataNode>(key, value) ?? throw NullValueError(key))
                result.Add(name, read(name, entry));
        return result;
    }

    static List<List<T>> ReadRows<T>(DataNode node, string key, Func<object?, T> convert) =>
        (node.GetObjectList(key) ?? throw NullValueError(key)).ConvertAll(row => ReadList(key, row, convert));

    static List<T> ReadList<T>(DataNode node, string key, Func<object?, T> convert) =>
        node.TryGetValue(key, out var value) ? ReadList(key, value, convert) : [];

    /// <summary>
    /// An error names the key or index of the list, not the position of the element, and one bad
    /// element fails the whole read.
    /// </summary>
    static List<T> ReadList<T>(object keyOrIndex, object? value, Func<object?, T> convert)
    {
        // As passes null through, so null has to be stopped here, before Count is read.
        var source = As<List<object?>>(keyOrIndex, value) ?? throw NullValueError(keyOrIndex);
        var result = new List<T>(source.Count);
        foreach (var element in source)
            result.Add(Read(keyOrIndex, element, convert));
        return result;
    }
}
