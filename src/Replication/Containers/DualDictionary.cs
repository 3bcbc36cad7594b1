using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Replication.Containers;

/// <summary>A one-to-one map that can be searched from either side.</summary>
public sealed class DualDictionary<TFirst, TSecond>
    where TFirst : notnull
    where TSecond : notnull
{
    readonly Dictionary<TFirst, TSecond> firstToSecond = [];
    readonly Dictionary<TSecond, TFirst> secondToFirst = [];

    public IEnumerable<TFirst> FirstItems => firstToSecond.Keys;

    public IEnumerable<TSecond> SecondItems => secondToFirst.Keys;

    public TSecond FirstToSecond(TFirst first) => firstToSecond[first];

    public TFirst SecondToFirst(TSecond second) => secondToFirst[second];

    public bool ContainsFirst(TFirst first) => firstToSecond.ContainsKey(first);

    public bool ContainsSecond(TSecond second) => secondToFirst.ContainsKey(second);

    public bool TryGetFirst(TSecond second, [MaybeNullWhen(false)] out TFirst first) =>
        secondToFirst.TryGetValue(second, out first);

    public bool TryGetSecond(TFirst first, [MaybeNullWhen(false)] out TSecond second) =>
        firstToSecond.TryGetValue(first, out second);

    public void Add(TFirst first, TSecond second)
    {
        if (ContainsSecond(second))
            throw new ArgumentException($"An item with the same key has already been added. Key: {second}");
        firstToSecond.Add(first, second);
        secondToFirst.Add(second, first);
    }

    public bool RemoveFirst(TFirst first) =>
        firstToSecond.Remove(first, out var second) && secondToFirst.Remove(second);

    public bool RemoveSecond(TSecond second) => TryGetFirst(second, out var first) && RemoveFirst(first);
}

/// <summary>Items that can be reached through either of two keys.</summary>
public sealed class DualDictionaryItems<TFirstKey, TSecondKey, TItem>
    where TFirstKey : notnull
    where TSecondKey : notnull
{
    readonly DualDictionary<TFirstKey, TSecondKey> keys = new();
    readonly Dictionary<TFirstKey, TItem> items = [];

    public delegate void Handler(
        DualDictionaryItems<TFirstKey, TSecondKey, TItem> items,
        TFirstKey firstKey,
        TSecondKey secondKey,
        TItem item
    );

    public event Handler? Added;
    public event Handler? Removed;

    public int Count => items.Count;

    public IEnumerable<TFirstKey> FirstKeys => keys.FirstItems;

    public IEnumerable<TSecondKey> SecondKeys => keys.SecondItems;

    public IEnumerable<TItem> Items => items.Values;

    public void Add(TFirstKey firstKey, TSecondKey secondKey, TItem item)
    {
        keys.Add(firstKey, secondKey);
        items.Add(firstKey, item);
        CallAdded(firstKey, secondKey, item);
    }

    public bool ContainsFirst(TFirstKey firstKey) => keys.ContainsFirst(firstKey);

    public bool ContainsSecond(TSecondKey secondKey) => keys.ContainsSecond(secondKey);

    public bool TryGetFirstBySecond(TSecondKey secondKey, [MaybeNullWhen(false)] out TFirstKey firstKey) =>
        keys.TryGetFirst(secondKey, out firstKey);

    public bool TryGetSecondByFirst(TFirstKey firstKey, [MaybeNullWhen(false)] out TSecondKey secondKey) =>
        keys.TryGetSecond(firstKey, out secondKey);

    public TSecondKey GetSecondByFirst(TFirstKey firstKey) => keys.FirstToSecond(firstKey);

    public TFirstKey GetFirstBySecond(TSecondKey secondKey) => keys.SecondToFirst(secondKey);

    public bool TryGetItemByFirst(TFirstKey firstKey, [MaybeNullWhen(false)] out TItem item) =>
        items.TryGetValue(firstKey, out item);

    public bool TryGetItemBySecond(TSecondKey secondKey, [MaybeNullWhen(false)] out TItem item)
    {
        item = default;
        return keys.TryGetFirst(secondKey, out var firstKey) && items.TryGetValue(firstKey, out item);
    }

    public TItem GetItemByFirst(TFirstKey firstKey) => items[firstKey];

    public TItem GetItemBySecond(TSecondKey secondKey) => items[keys.SecondToFirst(secondKey)];

    public bool RemoveByFirst(TFirstKey firstKey)
    {
        if (!items.Remove(firstKey, out var item))
            return false;
        var secondKey = keys.FirstToSecond(firstKey);
        keys.RemoveFirst(firstKey);
        CallRemoved(firstKey, secondKey, item);
        return true;
    }

    public bool RemoveBySecond(TSecondKey secondKey) =>
        keys.TryGetFirst(secondKey, out var firstKey) && RemoveByFirst(firstKey);

    public void CallAdded(TFirstKey firstKey, TSecondKey secondKey, TItem item) =>
        Added?.Invoke(this, firstKey, secondKey, item);

    public void CallRemoved(TFirstKey firstKey, TSecondKey secondKey, TItem item) =>
        Removed?.Invoke(this, firstKey, secondKey, item);
}
