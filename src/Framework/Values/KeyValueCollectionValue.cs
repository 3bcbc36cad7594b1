/*
 * Implements the keyed containers of the value tree and the delta scheme for them. The generic
 * base holds lookup, Merge and Diff, while the subclasses supply key conversion, a view of another
 * value as pairs and a factory for results. Diff descends into nested containers and keeps only
 * changed keys, with a null value for a removed one. Merge lays such a delta, or a full tree, over
 * a copy, so the current node stays as it was.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Values;

/// <summary>Ordered key-value pairs. Wraps the dictionary without copying it.</summary>
public abstract class KeyValueCollectionValue<T>(OrderedDictionary<T, IValue> items)
    : Value,
        IEnumerable<KeyValuePair<T, IValue>>
    where T : notnull
{
    protected OrderedDictionary<T, IValue> Items => items;

    public override IEnumerable<KeyValuePair<string, IValue>> TryAsDictionary() => AsDictionary();

    public override IEnumerable<KeyValuePair<IValue, IValue>> TryAsMap() => AsMap();

    /// <summary>
    /// Throws if the key is absent, unlike TryGetNode, which gives a NullValue.
    /// </summary>
    public override IValue this[string key] => items[ToKey(key)];

    public override IValue this[IValue key] => items[ToKey(key)];

    public override IValue TryGetNode(string key) => Find(ToKey(key));

    public override IValue TryGetNode(IValue key) => Find(ToKey(key));

    public override bool TryGetValue(string key, [NotNullWhen(true)] out IValue? value) =>
        items.TryGetValue(ToKey(key), out value);

    public override bool TryGetValue(IValue key, [NotNullWhen(true)] out IValue? value) =>
        items.TryGetValue(ToKey(key), out value);

    public override bool Contains(string key) => items.ContainsKey(ToKey(key));

    public override bool Contains(IValue key) => items.ContainsKey(ToKey(key));

    public override int Count => items.Count;

    public override IValue Merge(IValue newer)
    {
        // Null replaces the container as a whole, which is how a removed nested container ends up
        // as null in the merged tree.
        if (newer.IsNull)
            return newer;

        // A shallow copy: children the newer tree does not mention are shared by both trees, which
        // relies on nodes being immutable.
        var merged = new OrderedDictionary<T, IValue>(items);
        // Keys on both sides merge recursively, so {a:{b:1,c:2}} overlaid with {a:{c:3}} gives
        // {a:{b:1,c:3}}. Known keys keep their position and new ones go to the end.
        foreach (var (key, value) in ToKeyValueCollection(newer))
            merged[key] = merged.TryGetValue(key, out var old) ? old.Merge(value) : value;
        return FromKeyValueCollection(merged);
    }

    public override bool Diff(IValue newer, [NotNullWhen(true)] out IValue? diff)
    {
        // A value that is not a container with the same key type cannot be expressed as key
        // changes, so it becomes the delta itself.
        diff = newer is KeyValueCollectionValue<T> other ? Changes(other.Items) : newer;
        return diff is not null;
    }

    public IEnumerator<KeyValuePair<T, IValue>> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected abstract T ToKey(string key);

    protected abstract T ToKey(IValue key);

    protected abstract IEnumerable<KeyValuePair<T, IValue>> ToKeyValueCollection(IValue value);

    protected abstract IValue FromKeyValueCollection(OrderedDictionary<T, IValue> collection);

    /// <summary>
    /// Returning a node instead of a null reference lets callers chain lookups through missing
    /// keys.
    /// </summary>
    IValue Find(T key) => items.TryGetValue(key, out var value) ? value : new NullValue();

    /// <summary>
    /// From {a:1,b:2} to {a:1,c:3} the delta is {c:3,b:null}: the unchanged key is left out, and
    /// removals follow additions and changes.
    /// </summary>
    IValue? Changes(OrderedDictionary<T, IValue> newer)
    {
        var changes = new OrderedDictionary<T, IValue>();
        foreach (var (key, value) in newer)
        {
            if (!items.TryGetValue(key, out var old))
                changes.Add(key, value);
            else if (old.Diff(value, out var change))
                changes.Add(key, change);
        }

        var removed = new NullValue();
        foreach (var (key, _) in items)
            if (!newer.ContainsKey(key))
                changes.Add(key, removed);
        // Null instead of an empty container tells Diff that nothing changed, so a parent leaves
        // this key out of its own delta.
        return changes.Count == 0 ? null : FromKeyValueCollection(changes);
    }
}

public sealed class DictionaryValue(OrderedDictionary<string, IValue> items) : KeyValueCollectionValue<string>(items)
{
    public override IEnumerable<KeyValuePair<string, IValue>> AsDictionary() => Items;

    /// <summary>
    /// Wrapping the keys as values is what lets a dictionary be merged into a MapValue, which reads
    /// the newer tree through AsMap.
    /// </summary>
    public override IEnumerable<KeyValuePair<IValue, IValue>> AsMap() =>
        Items.Select(entry => KeyValuePair.Create<IValue, IValue>(new StringValue(entry.Key), entry.Value));

    public override IEnumerable<string> Keys => Items.Keys;

    public override void Write(IStream stream)
    {
        stream.BeginDictionary((uint)Count);
        foreach (var (key, value) in Items)
        {
            // Keys are plain strings with a stream call of their own, whereas MapValue writes its
            // keys as ordinary values.
            stream.WriteKey(key);
            value.Write(stream);
        }

        stream.EndDictionary();
    }

    public override string ToString() =>
        $"{{{string.Join(',', Items.Select(entry => $"\"{entry.Key}\":{entry.Value}"))}}}";

    protected override string ToKey(string key) => key;

    /// <summary>
    /// A key that cannot be converted to a string throws, also when it comes through TryGetValue or
    /// Contains.
    /// </summary>
    protected override string ToKey(IValue key) => key.AsString();

    protected override IEnumerable<KeyValuePair<string, IValue>> ToKeyValueCollection(IValue value) =>
        value.AsDictionary();

    protected override IValue FromKeyValueCollection(OrderedDictionary<string, IValue> collection) =>
        new DictionaryValue(collection);
}

/// <summary>
/// Map with keys of any type, usually atoms. A string key matches a string or an atom, never a number.
/// </summary>
public sealed class MapValue(OrderedDictionary<IValue, IValue> items) : KeyValueCollectionValue<IValue>(items)
{
    /// <summary>
    /// Keys are converted during enumeration, so one without a string form throws there and not at
    /// the call.
    /// </summary>
    public override IEnumerable<KeyValuePair<string, IValue>> AsDictionary() =>
        Items.Select(entry => KeyValuePair.Create(entry.Key.AsString(), entry.Value));

    public override IEnumerable<KeyValuePair<IValue, IValue>> AsMap() => Items;

    public override IEnumerable<string> Keys => Items.Keys.Select(key => key.AsString());

    public override void Write(IStream stream)
    {
        stream.BeginMap((uint)Count);
        foreach (var (key, value) in Items)
        {
            key.Write(stream);
            value.Write(stream);
        }

        stream.EndMap();
    }

    public override string ToString() => $"{{{string.Join(',', Items.Select(entry => $"{entry.Key}:{entry.Value}"))}}}";

    /// <summary>
    /// The dictionary finds entries through Equals and GetHashCode, so a StringValue must compare
    /// and hash like the atom it is meant to match.
    /// </summary>
    protected override IValue ToKey(string key) => new StringValue(key);

    protected override IValue ToKey(IValue key) => key;

    protected override IEnumerable<KeyValuePair<IValue, IValue>> ToKeyValueCollection(IValue value) => value.AsMap();

    protected override IValue FromKeyValueCollection(OrderedDictionary<IValue, IValue> collection) =>
        new MapValue(collection);
}
