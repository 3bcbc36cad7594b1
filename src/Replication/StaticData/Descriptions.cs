using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Emberhold.Replication.Registry;

namespace Emberhold.Replication.StaticData;

/// <summary>A family of descriptions whose class the holder does not know.</summary>
public interface IDescriptions : IEnumerable
{
    int Count { get; }
    IEnumerable<string> Keys { get; }
    bool Contains(string key);
    int GetIndex(string key);
    TResult GetItem<TResult>(string key);
    TResult GetItem<TResult>(int index);
    bool TryGetItem<TResult>(string key, [MaybeNullWhen(false)] out TResult item);
}

public abstract class Descriptions<T> : IReadOnlyCollection<T>, IDescriptions
{
    public abstract int Count { get; }

    public abstract IEnumerable<string> Keys { get; }

    public abstract T this[int index] { get; }

    public T this[string key] => this[GetIndex(key)];

    public abstract bool Contains(string key);

    public abstract int GetIndex(string key);

    public bool TryGetValue(string key, [MaybeNullWhen(false)] out T value) => TryGetItem(key, out value);

    public TResult GetItem<TResult>(string key) => GetItem<TResult>(GetIndex(key));

    public TResult GetItem<TResult>(int index) => (TResult)(object)this[index]!;

    public bool TryGetItem<TResult>(string key, [MaybeNullWhen(false)] out TResult item)
    {
        var exists = Contains(key);
        item = exists ? GetItem<TResult>(key) : default;
        return exists;
    }

    public IEnumerator<T> GetEnumerator() => Enumerable.Range(0, Count).Select(index => this[index]).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Builds each description on first access. A failed build is retried on the next one.</summary>
/// <remarks>The keys are the positions as decimal strings.</remarks>
public sealed class ArrayLazyDescriptions<T>(IFactories factories, List<DescriptionReader> readers) : Descriptions<T>
{
    readonly Dictionary<int, T> items = [];

    public override int Count => readers.Count;

    public override IEnumerable<string> Keys => Enumerable.Range(0, Count).Select(index => $"{index}");

    public override T this[int index] =>
        items.TryGetValue(index, out var item)
            ? item
            : items[index] = factories.Build<T, DescriptionReader>(readers[index]);

    public override bool Contains(string key) => GetIndex(key) is >= 0 and var index && index < Count;

    public override int GetIndex(string key) => int.Parse(key, CultureInfo.InvariantCulture);
}

/// <summary>Descriptions under a fixed, ordered list of distinct keys.</summary>
public abstract class KeyedDescriptions<T>(IEnumerable<string> keys) : Descriptions<T>
{
    readonly OrderedDictionary<string, int> indexes = new(keys.Select(KeyValuePair.Create));

    public override int Count => indexes.Count;

    public override IEnumerable<string> Keys => indexes.Keys;

    public override bool Contains(string key) => indexes.ContainsKey(key);

    public override int GetIndex(string key) => indexes[key];

    protected string GetKey(int index) => indexes.GetAt(index).Key;
}

/// <summary>The records of a dictionary node in document order, each built on first access.</summary>
public sealed class DictionaryLazyDescriptions<T>(IFactories factories, DescriptionReader reader)
    : KeyedDescriptions<T>(reader.Keys)
{
    readonly ArrayLazyDescriptions<T> items = new(factories, [.. reader.Keys.Select(reader.GetNode)]);

    public override T this[int index] => items[index];
}

/// <summary>A view of a collection that is restricted to the given keys, in their order.</summary>
public sealed class ProxyDescriptions<T>(IReadOnlyCollection<T> collection, IEnumerable<string> keys)
    : KeyedDescriptions<T>(keys)
{
    public override T this[int index] => collection[GetKey(index)];
}
