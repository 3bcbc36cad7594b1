using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Replication.Properties;

namespace Emberhold.Replication.Ecs.Collections;

/// <summary>
/// Replicates a variable set of child properties, each under its own id. A delta lists removed keys and the deltas of
/// new and changed children. A key that is removed and re-added within one cycle is sent as a change to the old child.
/// A received change to a child whose removal has not been sent yet is ignored, as the peer will drop it too.
/// </summary>
public abstract class KeyedProperty<T>(string id) : Property(id), IModel, IEnumerable<T>, IDictionaryCollection<T>
    where T : class, IProperty
{
    readonly IValue nullValue = new NullValue();

    // A null item has not been built yet; its snapshot is parked in raw.
    readonly OrderedDictionary<string, T?> items = [];
    readonly Dictionary<string, IValue> raw = [];
    readonly HashSet<string> added = [];
    readonly Dictionary<string, T> removed = [];
    readonly HashSet<string> changed = [];

    // A binary delta leaves its bits in the child's mask, which must not outlast the cycle.
    readonly HashSet<string> received = [];

    public int Count => items.Count;

    public IEnumerable<string> Keys => items.Keys;

    /// <summary>True to build children that arrive in a snapshot only on first access.</summary>
    protected abstract bool IsLazy { get; }

    public virtual T this[string key] => items[key] ?? Load(key, item => item.From(raw[key]));

    public bool Contains(string key) => items.ContainsKey(key);

    public virtual bool TryGetValue(string key, [MaybeNullWhen(false)] out T value)
    {
        value = Contains(key) ? this[key] : null;
        return value is not null;
    }

    public bool Remove(string key)
    {
        if (!Contains(key))
            return false;
        if (!added.Contains(key))
            removed[key] = this[key];
        var item = Detach(key);
        MarkChanges();
        OnRemoved(key, item);
        return true;
    }

    public IEnumerator<T> GetEnumerator() => Keys.ToList().Where(Contains).Select(key => this[key]).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override IValue To(ReplicationSettings settings) =>
        Count == 0
            ? nullValue
            : items.Select(entry => (entry.Key, (entry.Value?.To(settings) ?? raw[entry.Key]).NotNull())).ToValue();

    public override IValue Diff(ReplicationSettings settings) =>
        changed
            .Select(key => (key, this[key].Diff(settings).NotNull()))
            .Concat(removed.Keys.Select(key => (key, nullValue)))
            .ToValue();

    public override void From(IValue value)
    {
        var stale = Keys.ToHashSet();
        foreach (var (key, snapshot) in value.TryAsDictionary())
        {
            var isNew = !stale.Remove(key);
            if (IsLazy && items.GetValueOrDefault(key) is null)
            {
                (items[key], raw[key]) = (null, snapshot);
                if (isNew)
                    Announce(key);
            }
            else
            {
                Apply(key, item => item.From(snapshot));
            }
        }
        Drop(stale);
    }

    public override void Update(IValue value)
    {
        foreach (var (key, diff) in value.AsDictionary())
            if (diff.IsNull)
                Drop(key);
            else if (!removed.ContainsKey(key))
                Apply(key, item => item.Update(diff));
    }

    public override void ToBinary(ReplicationSettings settings, BinaryWriteStream stream) =>
        stream.WriteKeys([.. Keys], key => this[key].ToBinary(settings, stream));

    public override void FromBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        var stale = Keys.ToHashSet();
        foreach (var key in stream.ReadKeys())
        {
            stale.Remove(key);
            Apply(key, item => item.FromBinary(settings, stream));
        }
        Drop(stale);
    }

    public override bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        stream.WriteKeys(removed.Keys);
        stream.WriteKeys(changed, key => this[key].DiffBinary(settings, stream));
        return removed.Count + changed.Count > 0;
    }

    public override void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        Drop(stream.ReadKeys());
        foreach (var key in stream.ReadKeys())
        {
            if (removed.TryGetValue(key, out var item))
            {
                // Skips the bytes, whose layout depends on the child.
                item.UpdateBinary(settings, stream);
                continue;
            }
            received.Add(key);
            Apply(key, item => item.UpdateBinary(settings, stream));
        }
    }

    public override void CompleteChanges()
    {
        base.CompleteChanges();
        foreach (var key in changed.Union(received))
            items.GetValueOrDefault(key)?.CompleteChanges();
        received.Clear();
        removed.Clear();
        changed.Clear();
        added.Clear();
    }

    /// <summary>Creates an empty child whose id is the key.</summary>
    protected abstract T BuildItem(string key);

    /// <summary>Called when a key has arrived from the peer.</summary>
    protected abstract void OnArrived(string key);

    /// <param name="item">Null if the child was never built.</param>
    protected abstract void OnRemoved(string key, T? item);

    /// <summary>Adds a child locally. It is part of the next delta even if it never changes.</summary>
    protected T AddItem(string key)
    {
        var item = BuildItem(key);
        items.Add(key, item);
        if (!removed.Remove(key))
            added.Add(key);
        item.Changed += OnChanged;
        OnChanged(item);
        return item;
    }

    void Apply(string key, Action<T> read)
    {
        if (Contains(key))
        {
            read(this[key]);
            return;
        }
        Load(key, read);
        Announce(key);
    }

    void Announce(string key)
    {
        removed.Remove(key);
        OnArrived(key);
    }

    T Load(string key, Action<T> read)
    {
        var item = BuildItem(key);
        read(item);
        items[key] = item;
        raw.Remove(key);
        item.Changed += OnChanged;
        if (item.IsChanged)
            OnChanged(item);
        return item;
    }

    void Drop(params IEnumerable<string> keys)
    {
        foreach (var key in keys.Where(Contains))
            OnRemoved(key, Detach(key));
    }

    T? Detach(string key)
    {
        items.Remove(key, out var item);
        item?.Changed -= OnChanged;
        raw.Remove(key);
        changed.Remove(key);
        added.Remove(key);
        return item;
    }

    void OnChanged(IProperty property)
    {
        changed.Add(property.Id);
        MarkChanges();
    }
}
