namespace Emberhold.Replication.Containers;

/// <summary>An indexed binary heap: each item occurs once and can be removed or reprioritized in O(log n).</summary>
/// <param name="comparator">Negative if the first item belongs nearer the top.</param>
public sealed class BinarySetHeap<T>(Comparison<T> comparator)
    where T : notnull
{
    readonly List<T> heap = [];
    readonly Dictionary<T, int> indexes = [];

    public bool IsEmpty => heap.Count == 0;

    /// <summary>Returns the top item.</summary>
    public T GetMax() => heap[0];

    public void RemoveMax() => Remove(GetMax());

    public void Insert(T item)
    {
        indexes.Add(item, heap.Count);
        heap.Add(item);
        Heapify(heap.Count - 1);
    }

    public void Remove(T item)
    {
        var index = indexes[item];
        Swap(index, heap.Count - 1);
        heap.RemoveAt(heap.Count - 1);
        indexes.Remove(item);
        if (index < heap.Count)
            Heapify(index);
    }

    /// <summary>Restores the order after the item's priority has changed.</summary>
    public void Update(T item) => Heapify(indexes[item]);

    public void Clear()
    {
        heap.Clear();
        indexes.Clear();
    }

    void Heapify(int index)
    {
        for (; index > 0 && Precedes(index, (index - 1) / 2); index = (index - 1) / 2)
            Swap(index, (index - 1) / 2);
        for (var child = 2 * index + 1; child < heap.Count; index = child, child = 2 * index + 1)
        {
            if (child + 1 < heap.Count && Precedes(child + 1, child))
                child++;
            if (!Precedes(child, index))
                return;
            Swap(index, child);
        }
    }

    bool Precedes(int a, int b) => comparator(heap[a], heap[b]) < 0;

    void Swap(int a, int b)
    {
        (heap[a], heap[b]) = (heap[b], heap[a]);
        indexes[heap[a]] = a;
        indexes[heap[b]] = b;
    }
}
