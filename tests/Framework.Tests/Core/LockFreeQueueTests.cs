/*
 * Tests the queue first on one thread, for order and for null as an ordinary item, then with four
 * producers and two consumers at once. In the concurrent test each item carries its producer and a
 * running number, and a shared counter tells the consumers when everything has arrived. Their
 * lists are then checked for duplicates, order and completeness.
 */
using Emberhold.Framework.Core;
using Xunit;

namespace Emberhold.Framework.Tests.Core;

public class LockFreeQueueTests
{
    [Fact]
    public void DequeuesInOrderIncludingNull()
    {
        var queue = new LockFreeQueue<string?>();
        Assert.False(queue.Dequeue(out _));
        queue.Enqueue("a");
        // The return value of Dequeue, not the item, says whether the queue was empty.
        queue.Enqueue(null);
        Assert.True(queue.Dequeue(out var first));
        queue.Enqueue("c");
        Assert.True(queue.Dequeue(out var second));
        Assert.True(queue.Dequeue(out var third));
        Assert.Equal(["a", null, "c"], [first, second, third]);
        Assert.False(queue.Dequeue(out _));
    }

    [Fact]
    public async Task ConcurrentUseNeitherLosesNorDuplicatesItems()
    {
        const int Producers = 4;
        const int Consumers = 2;
        const int ItemsPerProducer = 100_000;
        var queue = new LockFreeQueue<(int Producer, int Number)>();
        var left = Producers * ItemsPerProducer;

        // Lazy: no producer runs until the sequence is enumerated in WhenAll. Enumerating it a
        // second time would start the producers again.
        var producers = Enumerable
            .Range(0, Producers)
            .Select(producer =>
                Task.Run(() =>
                {
                    for (var number = 0; number < ItemsPerProducer; number++)
                        queue.Enqueue((producer, number));
                })
            );
        // ToArray starts the consumers at once, so they also meet an empty queue, and keeps their
        // tasks for reading the results below.
        var consumers = Enumerable
            .Range(0, Consumers)
            .Select(_ =>
                Task.Run(() =>
                {
                    var received = new List<(int Producer, int Number)>();
                    // An empty queue does not mean the work is over, so consumers spin until all
                    // items are counted as received.
                    while (Volatile.Read(ref left) > 0)
                        if (queue.Dequeue(out var item))
                        {
                            received.Add(item);
                            Interlocked.Decrement(ref left);
                        }

                    return received;
                })
            )
            .ToArray();
        // A lost item would keep the counter above zero and the consumers spinning for good; the
        // timeout turns that into a failure.
        await Task.WhenAll([.. producers, .. consumers]).WaitAsync(TimeSpan.FromSeconds(60));

        var all = new HashSet<(int, int)>();
        foreach (var consumer in consumers)
        {
            var received = await consumer;
            // Add returns false for an item already seen, in this consumer's list or the other's.
            Assert.All(received, item => Assert.True(all.Add(item)));
            // One consumer must see each producer's numbers rising. The order across consumers
            // cannot be told from the lists.
            foreach (var fromOne in received.GroupBy(item => item.Producer, item => item.Number))
                Assert.Equal(fromOne.Order(), fromOne);
        }

        Assert.Equal(Producers * ItemsPerProducer, all.Count);
    }
}
