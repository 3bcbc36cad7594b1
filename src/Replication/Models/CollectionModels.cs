/*
 * Wraps replicated sets and dictionaries as models of an entity. Reads and edits go straight to
 * the inner property, Data, which holds the content. The set and the dual dictionary also raise
 * ModelChanged, from their own edit methods for local changes and through Data.Updated for remote
 * ones. History raises no event of its own, and Transactions raises Added only from Add.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Core;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Properties;

namespace Emberhold.Replication.Models;

public sealed class StringSetModel : Model<StringSetProperty>, ICollection<string?>
{
    /// <summary>
    /// The set property raises Updated only after remote data has replaced its content, so the
    /// local edit methods below must raise ModelChanged themselves.
    /// </summary>
    public StringSetModel(string id, IEntity entity)
        : base(entity, new(id)) => Data.Updated += _ => CallModelChanged();

    /// <summary>Raised after every local edit and remote update.</summary>
    public event Action<StringSetModel>? ModelChanged;

    public int Count => Data.Count;

    public bool IsReadOnly => false;

    /// <summary>
    /// Adding an item that is already present leaves the set as it was, yet still marks the
    /// property as changed and raises ModelChanged.
    /// </summary>
    public void Add(string? item)
    {
        Data.Add(item);
        CallModelChanged();
    }

    public bool Remove(string? item)
    {
        // The result is kept so that the event can run before returning. ModelChanged is raised
        // even when nothing was removed: Remove("a") on an empty set returns false and still
        // notifies.
        var isRemoved = Data.Remove(item);
        CallModelChanged();
        return isRemoved;
    }

    public void Clear()
    {
        Data.Clear();
        CallModelChanged();
    }

    public bool Contains(string? item) => Data.Contains(item);

    public void CopyTo(string?[] array, int arrayIndex) => Data.CopyTo(array, arrayIndex);

    public IEnumerator<string?> GetEnumerator() => Data.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void CallModelChanged() => ModelChanged?.Invoke(this);
}

public sealed class StringDualDictionary : Model<StringDualDictionaryProperty>
{
    public StringDualDictionary(string id, IEntity entity)
        : base(entity, new(id)) => Data.Updated += _ => CallModelChanged();

    /// <summary>Raised after every local edit and remote update.</summary>
    public event Action<StringDualDictionary>? ModelChanged;

    public IEnumerable<string> FirstValues => Data.Keys;

    public IEnumerable<string> SecondValues => Data.Values;

    /// <summary>
    /// The first value is the key of the inner dictionary and the second is its value. After
    /// Add("a", "b"), this finds "a" from "b", and TryGetSecond finds "b" from "a".
    /// </summary>
    public bool TryGetFirst(string second, [MaybeNullWhen(false)] out string first) =>
        Data.TryGetFirst(second, out first);

    public bool TryGetSecond(string first, [MaybeNullWhen(false)] out string second) =>
        Data.TryGetValue(first, out second);

    public string GetFirst(string second) => Data.GetFirst(second);

    public string GetSecond(string first) => Data[first];

    public bool ContainsFirst(string first) => Data.ContainsKey(first);

    public bool ContainsSecond(string second) => Data.ContainsSecond(second);

    public void Add(string first, string second) => Edit(() => Data.Add(first, second));

    public void RemoveFirst(string first) => Edit(() => Data.Remove(first));

    public void RemoveSecond(string second) => Edit(() => Data.RemoveSecond(second));

    public void Clear() => Edit(Data.Clear);

    public void CallModelChanged() => ModelChanged?.Invoke(this);

    /// <summary>
    /// Runs the edit before the event, so handlers see the new content. If the edit throws,
    /// ModelChanged is not raised.
    /// </summary>
    void Edit(Action edit)
    {
        edit();
        CallModelChanged();
    }
}

/// <summary>Versions by user id.</summary>
public sealed class History(string id, IEntity entity) : Model<LongDictionaryProperty>(entity, new(id))
{
    public IEnumerable<string> Keys => Data.Keys;

    /// <summary>
    /// Writes go to Data without a model event, so code that caches versions has to watch the
    /// property itself.
    /// </summary>
    public long this[string uid]
    {
        get => Data[uid];
        set => Data[uid] = value;
    }

    public void Add(string uid, long version) => Data.Add(uid, version);

    public bool TryGet(string uid, out long version) => Data.TryGetValue(uid, out version);

    public bool Remove(string uid) => Data.Remove(uid);
}

public sealed record TransactionDescription(string Id, long ExpBonus) : IIdentified;

/// <summary>Enumerates its keys.</summary>
public sealed class Transactions(string id, IEntity entity, TransactionDescription description)
    : DescribedModel<LongDictionaryProperty, TransactionDescription>(entity, description, new(id)),
        IEnumerable<string>
{
    /// <summary>Raised for local additions only.</summary>
    public event Action<Transactions>? Added;

    public int Count => Data.Count;

    /// <summary>
    /// Setting a value here bypasses Added; only Add announces a transaction.
    /// </summary>
    public long this[string key]
    {
        get => Data[key];
        set => Data[key] = value;
    }

    public void Add(string key, long value)
    {
        // Stores the entry first, so Added handlers can already read it. An exception from
        // Data.Add leaves the event unraised.
        Data.Add(key, value);
        CallAdded();
    }

    public bool Remove(string key) => Data.Remove(key);

    public bool Contains(string key) => Data.ContainsKey(key);

    public IEnumerator<string> GetEnumerator() => Data.Keys.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void CallAdded() => Added?.Invoke(this);
}
