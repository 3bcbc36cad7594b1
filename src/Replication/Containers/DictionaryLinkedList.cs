using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Replication.Containers;

/// <summary>A map that keeps insertion order and removes in O(1).</summary>
public sealed class DictionaryLinkedList<TKey, TValue>
    where TKey : notnull
{
    readonly Dictionary<TKey, LinkedListNode<TValue>> nodes = [];
    readonly LinkedList<TValue> list = [];

    public int Count => nodes.Count;

    /// <summary>The oldest value. Throws if the map is empty.</summary>
    public TValue First => list.First();

    public IEnumerable<TValue> Values => list;

    public void Add(TKey key, TValue value)
    {
        var node = new LinkedListNode<TValue>(value);
        nodes.Add(key, node);
        list.AddLast(node);
    }

    public bool Remove(TKey key)
    {
        if (!nodes.Remove(key, out var node))
            return false;
        list.Remove(node);
        return true;
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        value = nodes.TryGetValue(key, out var node) ? node.Value : default;
        return node is not null;
    }

    public void Clear()
    {
        nodes.Clear();
        list.Clear();
    }
}
