/*
 * Keeps a string-keyed map in step between a writer and its receivers. Local writes (indexer, Add,
 * Remove, Clear) change the map through Store, Insert or Erase, then record the key and call
 * MarkChanges. Incoming data (From, Update and their binary forms) uses the same three methods
 * without recording, then raises Updated. To and ToBinary write the whole map; Diff and DiffBinary
 * write only the recorded keys, until CompleteChanges empties the record. Subclasses supply a
 * codec and may override the three methods to maintain extra state.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Properties;

/// <summary>A map of primitives that tracks which keys were set or removed in the current cycle.</summary>
public abstract class PrimitiveDictionaryProperty<T>(string id, PropertyItem<T> codec)
    : Property(id),
        IDictionary<string, T>
{
    /// <summary>
    /// One shared instance stands for an empty map in To and for each removal in Diff.
    /// </summary>
    readonly IValue nullValue = new NullValue();
    readonly Dictionary<string, T> items = [];
    /// <summary>
    /// Each key in here is also in items, because the delta writers look its value up there.
    /// </summary>
    readonly HashSet<string> changed = [];
    /// <summary>
    /// Keys in here are absent from items, so a key is never both changed and removed.
    /// </summary>
    readonly HashSet<string> removed = [];

    /// <summary>Raised after remote data has been applied.</summary>
    public event Action<IDictionary<string, T>>? Updated;

    public int Count => items.Count;

    public bool IsReadOnly => false;

    public ICollection<string> Keys => items.Keys;

    public ICollection<T> Values => items.Values;

    /// <summary>Order of the two sections in a binary delta.</summary>
    protected virtual bool RemovalsComeFirst => false;

    public T this[string key]
    {
        get => items[key];
        set
        {
            Store(key, value);
            AddToChanged(key);
        }
    }

    public void Add(string key, T value)
    {
        // Insert throws on a duplicate before anything is recorded.
        Insert(key, value);
        AddToChanged(key);
    }

    public void Add(KeyValuePair<string, T> item) => Add(item.Key, item.Value);

    public bool Remove(string key)
    {
        // An absent key leaves no trace: nothing is recorded and no change is marked.
        if (!Erase(key))
            return false;
        removed.Add(key);
        MarkChanges();
        return true;
    }

    public bool Remove(KeyValuePair<string, T> item) => Contains(item) && Remove(item.Key);

    public void Clear()
    {
        // Iterates over a copy, since Keys is a live view of the dictionary that Remove shrinks.
        foreach (var key in Keys.ToList())
            Remove(key);
    }

    public bool ContainsKey(string key) => items.ContainsKey(key);

    public bool Contains(KeyValuePair<string, T> item) => items.Contains(item);

    public bool TryGetValue(string key, [MaybeNullWhen(false)] out T value) => items.TryGetValue(key, out value);

    public void CopyTo(KeyValuePair<string, T>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<string, T>>)items).CopyTo(array, arrayIndex);

    public IEnumerator<KeyValuePair<string, T>> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override IValue To(ReplicationSettings settings) => Count == 0 ? nullValue : Keys.Select(Entry).ToValue();

    /// <summary>
    /// Setting "a" to 1 and then removing it yields only (a, null); setting it to 2 afterwards
    /// yields only (a, 2). NotNull keeps a stored null from being read as a removal by Update.
    /// </summary>
    public override IValue Diff(ReplicationSettings settings) =>
        changed
            .Select(key => (key, codec.ToValue(items[key]).NotNull()))
            .Concat(removed.Select(key => (key, nullValue)))
            .ToValue();

    public override void From(IValue value)
    {
        // A snapshot replaces the content, so pending changes to the old entries are dropped too.
        EraseAll();
        foreach (var (key, item) in value.TryAsDictionary())
            Insert(key, codec.FromValue(item, default!));
        CallUpdated();
    }

    public override void Update(IValue value)
    {
        foreach (var (key, item) in value.AsDictionary())
            if (item.IsNull)
                Erase(key);
            else
                Store(key, codec.FromValue(item, default!));
        CallUpdated();
    }

    public override void ToBinary(ReplicationSettings settings, BinaryWriteStream stream) => WriteItems(stream, Keys);

    public override void FromBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        EraseAll();
        ReadItems(stream, Insert);
        CallUpdated();
    }

    public override bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        // Both sections are written even when empty, as a count of 0, because UpdateBinary expects
        // two. The result tells whether either held a key.
        if (RemovalsComeFirst)
            stream.WriteKeys(removed);
        WriteItems(stream, changed);
        if (!RemovalsComeFirst)
            stream.WriteKeys(removed);
        return changed.Count + removed.Count > 0;
    }

    public override void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        // The section order must mirror DiffBinary, or removed keys would be read as entries with
        // payloads.
        if (!RemovalsComeFirst)
            ReadItems(stream, Store);
        foreach (var key in stream.ReadKeys())
            Erase(key);
        if (RemovalsComeFirst)
            ReadItems(stream, Store);
        CallUpdated();
    }

    public override void CompleteChanges()
    {
        // Without this, the next delta would repeat the same keys.
        changed.Clear();
        removed.Clear();
        base.CompleteChanges();
    }

    /// <summary>
    /// Called after a whole snapshot or delta has been applied, so handlers do not see it half
    /// done.
    /// </summary>
    public void CallUpdated() => Updated?.Invoke(this);

    /// <summary>Adds an entry without recording it. Throws if the key exists.</summary>
    protected virtual void Insert(string key, T value)
    {
        if (ContainsKey(key))
            throw new ArgumentException($"An item with the same key has already been added. Key: {key}");
        // Calls the virtual Store, so a subclass's bookkeeping runs for inserts as well.
        Store(key, value);
    }

    /// <summary>Sets an entry without recording it.</summary>
    protected virtual void Store(string key, T value)
    {
        items[key] = value;
        // A key removed and then set again must not stay listed, or a receiver that applies
        // removals last would erase the new value.
        removed.Remove(key);
    }

    /// <summary>Removes an entry without recording it, and forgets any pending change to it.</summary>
    protected virtual bool Erase(string key)
    {
        // A key left in the set would make the items lookup in Diff and DiffBinary throw.
        changed.Remove(key);
        return items.Remove(key);
    }

    void EraseAll()
    {
        // Erases key by key instead of clearing items, so that overrides of Erase and the changed
        // set keep up.
        foreach (var key in Keys.ToList())
            Erase(key);
    }

    void AddToChanged(string key)
    {
        changed.Add(key);
        MarkChanges();
    }

    (string, IValue) Entry(string key) => (key, codec.ToValue(items[key]));

    void WriteItems(BinaryWriteStream stream, ICollection<string> keys) =>
        stream.WriteKeys(keys, key => codec.Write(stream, items[key]));

    void ReadItems(BinaryReadStream stream, Action<string, T> store)
    {
        // ReadKeys is lazy: each payload must be read before the next key is requested, so the
        // keys cannot be collected first. An entry whose payload fails to read is skipped.
        foreach (var key in stream.ReadKeys())
            if (codec.TryRead(stream, out var item, default!))
                store(key, item);
    }
}

public sealed class BoolDictionaryProperty(string id) : PrimitiveDictionaryProperty<bool>(id, PropertyItem.Bool);

public sealed class ByteDictionaryProperty(string id) : PrimitiveDictionaryProperty<byte>(id, PropertyItem.Byte);

public sealed class ShortDictionaryProperty(string id) : PrimitiveDictionaryProperty<short>(id, PropertyItem.Short);

public sealed class IntDictionaryProperty(string id) : PrimitiveDictionaryProperty<int>(id, PropertyItem.Int);

public sealed class LongDictionaryProperty(string id) : PrimitiveDictionaryProperty<long>(id, PropertyItem.Long);

public sealed class FloatDictionaryProperty(string id) : PrimitiveDictionaryProperty<float>(id, PropertyItem.Float);

public sealed class DoubleDictionaryProperty(string id) : PrimitiveDictionaryProperty<double>(id, PropertyItem.Double);

/// <summary>
/// Values may be null here, which is the case NotNull handles in Diff.
/// </summary>
public sealed class StringDictionaryProperty(string id) : PrimitiveDictionaryProperty<string?>(id, PropertyItem.String);
