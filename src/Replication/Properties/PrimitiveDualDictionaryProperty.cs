/*
 * Adds a reverse index from value to key on top of the replicated map. It overrides Insert, Store
 * and Erase, through which both local writes and incoming data pass, so the index follows either
 * without being sent.
 */
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Properties;

/// <summary>A replicated map that can also be searched by value. Only the forward map is serialized.</summary>
public abstract class PrimitiveDualDictionaryProperty<T>(string id, PropertyItem<T> codec)
    : PrimitiveDictionaryProperty<T>(id, codec)
    where T : notnull
{
    /// <summary>
    /// Names the key that last stored each value.
    /// </summary>
    readonly Dictionary<T, string> keysByValue = [];

    /// <summary>
    /// In a binary delta, a value that moved to a new key is thus released by the old key first.
    /// </summary>
    protected override bool RemovalsComeFirst => true;

    public bool TryGetFirst(T second, [MaybeNullWhen(false)] out string first) =>
        keysByValue.TryGetValue(second, out first);

    public string GetFirst(T second) => keysByValue[second];

    public bool ContainsSecond(T second) => keysByValue.ContainsKey(second);

    public void RemoveSecond(T second)
    {
        // Goes through Remove, so the removal is recorded for the next delta; an unknown value
        // does nothing.
        if (TryGetFirst(second, out var first))
            Remove(first);
    }

    protected override void Insert(string key, T value)
    {
        if (ContainsSecond(value))
            throw new ArgumentException($"An item with the same value has already been added. Value: {value}");
        base.Insert(key, value);
    }

    protected override void Store(string key, T value)
    {
        // Must run before base.Store overwrites the old value, which Unlink needs to find the
        // stale index entry.
        Unlink(key);
        keysByValue[value] = key;
        base.Store(key, value);
    }

    protected override bool Erase(string key)
    {
        Unlink(key);
        return base.Erase(key);
    }

    // While a delta is applied, another key may already have taken over the value.
    void Unlink(string key)
    {
        // Swapping {a: x, b: y} stores a = y first, so y now points to a. Storing b = x must then
        // leave that entry alone.
        if (TryGetValue(key, out var value) && keysByValue.GetValueOrDefault(value) == key)
            keysByValue.Remove(value);
    }
}

public sealed class StringDualDictionaryProperty(string id)
    : PrimitiveDualDictionaryProperty<string>(id, RequiredString)
{
    static readonly PropertyItem<string> RequiredString = new(
        item => new StringValue(item),
        (value, _) => value.AsString(),
        (stream, item) => stream.WriteString(item),
        (stream, out item, _) => stream.TryReadString(out item!, null)
    );
}
