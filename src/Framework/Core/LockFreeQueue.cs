using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Core;

/// <summary>
/// First in, first out, for any number of threads at both ends; nobody ever waits for a lock. A linked list whose head
/// is an emptied item, and whose tail may lag behind by the one item that is just being added: whoever meets that moves
/// the tail on.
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
            // In this order: a tail read after the head is never behind it.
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
                // The new head must not keep a save or a picture alive. Whoever reads it now has lost the race.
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
