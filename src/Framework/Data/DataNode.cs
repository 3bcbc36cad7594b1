/*
 * Keeps key-value pairs in an array in insertion order and finds keys by linear search, or through
 * a dictionary from key to array position once the node has more than 16 entries. Access by key
 * goes through IndexOf, and Append stores new keys and builds the dictionary when the seventeenth
 * entry arrives. The array is the authority: the dictionary is either null or matches it exactly,
 * so code that moves entries must drop or rebuild it. Enumeration walks the array and throws if
 * the count has changed.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Data;

/// <summary>
/// Insertion-ordered map used for static data, saves, server responses and dialog parameters. Values are null, bool,
/// long, double, string, a nested node or a <see cref="List{T}"/> of these. Read it with the getters in
/// <see cref="RawNodeExtension"/>.
/// </summary>
public class DataNode : IDictionary<string, object?>
{
    // A linear search beats hashing for a few keys, and most nodes are small.
    const int MaxLinearSearchCount = 16;

    /// <summary>
    /// Slots below Count are in use; the rest are spare capacity and hold default pairs.
    /// </summary>
    KeyValuePair<string, object?>[] entries;
    /// <summary>
    /// Null while Count is at most MaxLinearSearchCount; above that it maps each key to its slot in
    /// entries.
    /// </summary>
    Dictionary<string, int>? positions;

    public DataNode() => entries = [];

    public DataNode(int capacity) => entries = capacity == 0 ? [] : new KeyValuePair<string, object?>[capacity];

    public int Count { get; private set; }

    public virtual bool IsReadOnly => false;

    /// <summary>A copy, so the node may be modified while the keys are enumerated.</summary>
    public ICollection<string> Keys => [.. this.Select(entry => entry.Key)];

    public ICollection<object?> Values => [.. this.Select(entry => entry.Value)];

    public virtual object? this[string key]
    {
        get =>
            TryGetValue(key, out var value)
                ? value
                : throw new KeyNotFoundException($"The given key '{key}' was not present in the dictionary.");
        set
        {
            // An existing key keeps its place in the order and Count stays the same, so values may
            // be overwritten while the node is enumerated.
            var position = IndexOf(key);
            if (position >= 0)
                entries[position] = new(key, value);
            else
                Append(key, value);
        }
    }

    public virtual void Add(string key, object? value)
    {
        if (IndexOf(key) >= 0)
            throw new ArgumentException($"An item with the same key has already been added. Key: {key}");
        Append(key, value);
    }

    public virtual bool Remove(string key)
    {
        var position = IndexOf(key);
        if (position < 0)
            return false;
        // Count drops first, so it also gives the last used slot. Removing position 1 of 5 makes
        // Count 4, moves the 3 later entries down by one and clears slot 4, which releases its key
        // and value.
        Count--;
        Array.Copy(entries, position + 1, entries, position, Count - position);
        entries[Count] = default;
        // The shift changed the positions of all later entries, so the index is discarded and, for
        // a node that is still large, rebuilt in full.
        positions = null;
        if (Count > MaxLinearSearchCount)
            BuildIndex();
        return true;
    }

    public void Clear()
    {
        entries = [];
        positions = null;
        Count = 0;
    }

    public virtual bool TryGetValue(string key, [MaybeNullWhen(false)] out object? value)
    {
        var position = IndexOf(key);
        value = position >= 0 ? entries[position].Value : null;
        return position >= 0;
    }

    /// <summary>
    /// Goes through the virtual TryGetValue, as the indexer's getter does, so one override governs
    /// all three.
    /// </summary>
    public bool ContainsKey(string key) => TryGetValue(key, out _);

    public Enumerator GetEnumerator()
    {
        // Runs before the enumerator records Count, so an override can still add entries here
        // without triggering the modification check.
        OnEnumerate();
        return new(this);
    }

    /// <summary>Called before the entries are enumerated.</summary>
    protected virtual void OnEnumerate() { }

    IEnumerator<KeyValuePair<string, object?>> IEnumerable<KeyValuePair<string, object?>>.GetEnumerator() =>
        GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void ICollection<KeyValuePair<string, object?>>.Add(KeyValuePair<string, object?> item) =>
        Add(item.Key, item.Value);

    /// <summary>
    /// Values are compared with Equals on boxed objects: a long 1 does not match an int 1, and
    /// lists match by reference.
    /// </summary>
    bool ICollection<KeyValuePair<string, object?>>.Contains(KeyValuePair<string, object?> item) =>
        TryGetValue(item.Key, out var value) && Equals(value, item.Value);

    bool ICollection<KeyValuePair<string, object?>>.Remove(KeyValuePair<string, object?> item) =>
        ((ICollection<KeyValuePair<string, object?>>)this).Contains(item) && Remove(item.Key);

    void ICollection<KeyValuePair<string, object?>>.CopyTo(KeyValuePair<string, object?>[] array, int arrayIndex) =>
        Array.Copy(entries, 0, array, arrayIndex, Count);

    int IndexOf(string key)
    {
        ArgumentNullException.ThrowIfNull(key);
        if (positions is not null)
            return positions.TryGetValue(key, out var position) ? position : -1;
        for (var i = 0; i < Count; i++)
            if (entries[i].Key == key)
                return i;
        return -1;
    }

    void Append(string key, object? value)
    {
        // Capacity grows 0, 4, 8, 16, 32. The minimum of 4 is needed because doubling an empty
        // array gives 0.
        if (Count == entries.Length)
            Array.Resize(ref entries, Math.Max(4, Count * 2));
        entries[Count] = new(key, value);
        // Count is still the slot just filled, so this must come before the increment. Callers
        // have checked that the key is absent.
        positions?.Add(key, Count);
        Count++;
        if (positions is null && Count > MaxLinearSearchCount)
            BuildIndex();
    }

    void BuildIndex()
    {
        positions = new(entries.Length);
        for (var i = 0; i < Count; i++)
            positions.Add(entries[i].Key, i);
    }

    /// <summary>Allocation-free enumerator in insertion order.</summary>
    public struct Enumerator(DataNode node) : IEnumerator<KeyValuePair<string, object?>>
    {
        readonly int count = node.Count;
        int position = -1;

        public readonly KeyValuePair<string, object?> Current => node.entries[position];

        readonly object IEnumerator.Current => Current;

        /// <summary>
        /// The count is compared before the position moves. With 2 entries the position goes from
        /// -1 to 0 and 1, and the third call returns false.
        /// </summary>
        public bool MoveNext() =>
            count == node.Count
                ? ++position < count
                : throw new InvalidOperationException("The node was modified during enumeration.");

        readonly void IEnumerator.Reset() => throw new NotSupportedException();

        public readonly void Dispose() { }
    }
}
