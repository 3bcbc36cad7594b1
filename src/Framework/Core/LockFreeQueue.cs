using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Core;

/// <summary>
/// Lock-free multi-producer, multi-consumer FIFO (Michael-Scott queue). The head is a sentinel node. The tail may lag
/// one node behind, and any thread that notices advances it.
/// </summary>
public sealed class LockFreeQueue<T>
{
    QueueItem head;
    QueueItem tail;

    public LockFreeQueue() => head = tail = new QueueItem(default!);

    public void Enqueue(T item)
    {
        var added = new QueueItem(item);
        while (true)
        {
            var tail = Volatile.Read(ref this.tail);
            var next = Volatile.Read(ref tail.Next);
            if (next is not null)
            {
                Interlocked.CompareExchange(ref this.tail, next, tail);
            }
            else if (Interlocked.CompareExchange(ref tail.Next, added, null) is null)
            {
                Interlocked.CompareExchange(ref this.tail, added, tail);
                return;
            }
        }
    }

    public bool Dequeue([MaybeNullWhen(false)] out T item)
    {
        while (true)
        {
            // Read order matters: a tail read after the head is never behind it.
            var head = Volatile.Read(ref this.head);
            var tail = Volatile.Read(ref this.tail);
            var next = Volatile.Read(ref head.Next);
            if (next is null)
            {
                item = default;
                return false;
            }

            if (head == tail)
            {
                Interlocked.CompareExchange(ref this.tail, next, tail);
                continue;
            }

            item = next.Item;
            if (Interlocked.CompareExchange(ref this.head, next, head) == head)
            {
                // The new sentinel must not keep a large payload alive. Any thread that still reads it has lost the
                // race.
                next.Item = default!;
                return true;
            }
        }
    }

    sealed class QueueItem(T item)
    {
        public T Item = item;
        public QueueItem? Next;
    }
}
