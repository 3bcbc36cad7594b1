/*
 * Replicates a list or set as one unit, without tracking single items. Local edits change the
 * collection and then mark the property as changed, and encoding writes all items as a value or as
 * binary. Incoming snapshots and deltas take the same path: clear, refill, then raise Updated.
 * Local edits do not raise Updated, so a model that wants to report them must do so itself.
 */
using System.Collections;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Properties;

/// <summary>A list or set that is replicated as a leaf: every delta carries all items.</summary>
public abstract class CollectionProperty<TCollection, TValue>(
    string id,
    TCollection collection,
    PropertyItem<TValue> codec
) : Property(id), ICollection<TValue>
    where TCollection : ICollection<TValue>
{
    readonly IValue nullValue = new NullValue();

    /// <summary>Raised after remote data has replaced the content.</summary>
    public event Action<ICollection<TValue>>? Updated;

    public int Count => Collection.Count;

    public bool IsReadOnly => Collection.IsReadOnly;

    /// <summary>
    /// Subclasses that edit this directly must call MarkChanges afterwards, or the edit will not be
    /// replicated.
    /// </summary>
    protected TCollection Collection { get; } = collection;

    public void Add(TValue item)
    {
        // A set ignores a duplicate here, but the property is marked as changed all the same.
        Collection.Add(item);
        MarkChanges();
    }

    public void Clear()
    {
        Collection.Clear();
        MarkChanges();
    }

    public bool Remove(TValue item)
    {
        var isRemoved = Collection.Remove(item);
        // Removing an absent item changes nothing, so no delta is needed.
        if (isRemoved)
            MarkChanges();
        return isRemoved;
    }

    public bool Contains(TValue item) => Collection.Contains(item);

    public void CopyTo(TValue[] array, int arrayIndex) => Collection.CopyTo(array, arrayIndex);

    public IEnumerator<TValue> GetEnumerator() => Collection.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// An empty collection becomes null, which lets a parent's sparse snapshot leave it out. Diff
    /// still gives an empty list, because a delta has to tell the receiver that the content was
    /// cleared.
    /// </summary>
    public override IValue To(ReplicationSettings settings) => Count == 0 ? nullValue : Diff(settings);

    public override IValue Diff(ReplicationSettings settings) => new ListValue([.. Collection.Select(codec.ToValue)]);

    public override void From(IValue value)
    {
        Collection.Clear();
        foreach (var item in value.TryAsList())
            Collection.Add(codec.FromValue(item, default!));
        // Raised after the refill, so handlers see the complete new content.
        Updated?.Invoke(this);
    }

    public override void Update(IValue value) => From(value);

    public override void ToBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        // The count comes first, then the items. FromBinary reads in the same order, so the two
        // must change together.
        stream.WriteInt(Count);
        foreach (var item in Collection)
            codec.Write(stream, item);
    }

    /// <summary>
    /// A delta has the same layout as a snapshot. It returns true even for an empty collection,
    /// since the count is still written.
    /// </summary>
    public override bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        ToBinary(settings, stream);
        return true;
    }

    public override void FromBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        Collection.Clear();
        // An entry whose item cannot be read is skipped, so the result may hold fewer items than
        // there were entries.
        foreach (var _ in stream.ReadEntries())
            if (codec.TryRead(stream, out var item, default!))
                Collection.Add(item);
        Updated?.Invoke(this);
    }

    public override void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream) =>
        FromBinary(settings, stream);
}

/// <summary>
/// Each property gets its own new set with the default comparer, so strings that differ in case are
/// separate items.
/// </summary>
public abstract class SetProperty<T>(string id, PropertyItem<T> codec)
    : CollectionProperty<HashSet<T>, T>(id, [], codec);

public sealed class StringSetProperty(string id) : SetProperty<string?>(id, PropertyItem.String);
