/*
 * Tests the containers, promises and geometry helpers that the replication code builds on. The
 * tree and heap are compared step by step with SortedSet as the reference, and a comparison count
 * checks the tree's balance. The other tests use small cases with results worked out by hand.
 */
using Emberhold.Replication.Containers;
using Emberhold.Replication.Geometry;
using Xunit;

namespace Emberhold.Replication.Tests;

public sealed class ContainerTests
{
    [Fact]
    public void TreeAndHeapAgreeWithASortedSet()
    {
        var random = new Random(1);
        // With this comparison the heap's GetMax returns the smallest item, so it is compared with
        // expected.Min.
        var (expected, tree, heap) = (
            new SortedSet<int>(),
            new AvlTree<int>(Comparer<int>.Default),
            new BinarySetHeap<int>((a, b) => a - b)
        );
        for (var i = 0; i < 5000; i++)
        {
            // Each seventh step picks the current minimum, so the heap often loses its top. An
            // empty set yields 0, which is then added.
            var item = i % 7 == 0 ? expected.Min : random.Next(200);
            // Every draw toggles an item: a new one is added, and one already present is removed
            // from all three.
            Assert.Equal(expected.Add(item), tree.Add(item) is var isNew && isNew);
            if (isNew)
            {
                heap.Insert(item);
            }
            else
            {
                Assert.True(expected.Remove(item) && tree.Delete(item));
                heap.Remove(item);
            }
            tree.GetMin(out var min);
            tree.GetMax(out var max);
            // An empty SortedSet of int reports 0 for both ends, so the heap is not asked then and
            // 0 stands in.
            Assert.Equal((expected.Min, expected.Max, expected.Min), (min, max, heap.IsEmpty ? 0 : heap.GetMax()));
        }
    }

    [Fact]
    public void TreeStaysShallowForSortedInput()
    {
        var comparisons = 0;
        var tree = new AvlTree<int>(
            Comparer<int>.Create(
                (a, b) =>
                {
                    comparisons++;
                    return a - b;
                }
            )
        );
        // 1023 = 2^10 - 1 items fill exactly ten levels. The largest lies at the bottom, so
        // finding it takes ten comparisons, where an unbalanced chain would need 1023.
        for (var i = 0; i < 1023; i++)
            tree.Add(i);
        comparisons = 0;

        Assert.True(tree.Contains(1022));
        Assert.Equal(10, comparisons);
    }

    [Fact]
    public void RejectedPairLeavesBothSidesUntouched()
    {
        var items = new DualDictionaryItems<int, string, char>();
        items.Add(1, "one", 'a');

        // The second key is taken, and the first key 2 must not remain as half a pair.
        Assert.Throws<ArgumentException>(() => items.Add(2, "one", 'b'));

        Assert.False(items.ContainsFirst(2));
        Assert.True(items.RemoveBySecond("one"));
        Assert.Empty(items.FirstKeys);
    }

    [Fact]
    public void PromiseChainsResultsButNotErrors()
    {
        var (source, inner, failing) = (
            new Deferred<int, string>(),
            new Deferred<int, string>(),
            new Deferred<int, string>()
        );
        var scaled = source.Then<int, string>(result => result * 10);
        // The callback returns a promise, so chained takes its outcome from inner and not from
        // source.
        var chained = source.Then(() => (IPromise<int, string>)inner);
        var stopped = failing.Then<int, string>(() => 1);

        source.Resolve(2);
        inner.Reject("inner");
        failing.Reject("outer");

        Assert.Equal((20, "inner"), (scaled.Result, chained.Error));
        // The error is not passed on: stopped leaves the pending state but is neither resolved nor
        // rejected.
        Assert.False(stopped.IsPending || stopped.IsResolved || stopped.IsRejected);
    }

    /// <summary>
    /// The cases cover the inside, a corner, the bottom edge and the slanted edge x + y = 4, where
    /// (4, 4) falls on (2, 2).
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1, 1)]
    [InlineData(-1, -2, 0, 0)]
    [InlineData(2, -3, 2, 0)]
    [InlineData(4, 4, 2, 2)]
    public void FindsTheClosestPointOfATriangle(float x, float y, float closestX, float closestY)
    {
        var closest = MathsUtils.ClosestPointOnTriangle(new(0, 0), new(4, 0), new(0, 4), new(x, y));

        Assert.InRange(Vector2D.Distance(closest, new(closestX, closestY)), 0, 1e-5);
    }

    /// <summary>
    /// Headings to the left are negative, -90 and not 270.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 90)]
    [InlineData(0, -1, 180)]
    [InlineData(-1, 0, -90)]
    public void HeadingsRunClockwiseFromUp(float x, float y, float heading)
    {
        Assert.Equal(heading, Vector2D.DirectionAngle(new(x, y)), 1e-4);
        Assert.InRange(Vector2D.Distance(Vector2D.AngleToDirection(heading), new(x, y)), 0, 1e-5);
    }
}
