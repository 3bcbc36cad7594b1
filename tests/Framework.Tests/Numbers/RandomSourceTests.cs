/*
 * Checks the seeded random source: replaying a saved state, the bounds and evenness of its ranges,
 * and RandomScope, which reseeds the shared World source for a while and then restores it.
 */
using Emberhold.Framework.Numbers;
using Xunit;

namespace Emberhold.Framework.Tests.Numbers;

public class RandomSourceTests
{
    [Fact]
    public void RestoredStateReplaysSequence()
    {
        var random = new RandomSource(5);
        // One draw before saving, so that the state differs from a freshly seeded one.
        random.Range(0, 10);
        var state = random.State;
        // The array is filled at once, whereas the sequences below draw only while the assertion
        // reads them. The state must therefore be set before each assertion.
        int[] first = [.. Enumerable.Range(0, 20).Select(_ => random.Range(-1000, 1000))];
        random.Seed(6);
        Assert.NotEqual(first, Enumerable.Range(0, 20).Select(_ => random.Range(-1000, 1000)));
        random.State = state;
        Assert.Equal(first, Enumerable.Range(0, 20).Select(_ => random.Range(-1000, 1000)));
    }

    [Fact]
    public void IntRangeIsUniformAndExcludesUpperBound()
    {
        var random = new RandomSource(1);
        var counts = new int[5];
        for (var i = 0; i < 50_000; i++)
            counts[random.Range(-2, 3) + 2]++;
        // Five values share 50,000 draws, so about 10,000 each, with 5 percent leeway.
        Assert.All(counts, count => Assert.InRange(count, 9_500, 10_500));
        // An empty range returns its lower bound.
        Assert.Equal(7, random.Range(7, 7));
        // The width of this range does not fit an int.
        Assert.InRange(random.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1);
    }

    [Fact]
    public void FloatRangeStaysWithinBounds()
    {
        var random = new RandomSource(1);
        var draws = Enumerable.Range(0, 10_000).Select(_ => random.Range(-1f, 3f)).ToList();
        Assert.InRange(draws.Min(), -1, -0.99f);
        Assert.InRange(draws.Max(), 2.99f, 3);
    }

    [Fact]
    public void ScopeIsDeterministicAndRestoresState()
    {
        RandomSource.World.Seed(5);
        // A separate source with the same seed tells what World must return next if the scopes
        // leave no trace.
        var next = new RandomSource(5).Range(0, 1000);
        var (first, second) = (Draw(), Draw());
        Assert.Equal(first, second);
        Assert.Equal(next, RandomSource.World.Range(0, 1000));

        static (int, int) Draw()
        {
            using var scope = new RandomScope(77);
            var before = RandomSource.World.Range(0, 1000);
            using (new RandomScope(78))
                RandomSource.World.Range(0, 1000);
            // The result is computed before the outer scope is disposed, so this draw still
            // belongs to it.
            return (before, RandomSource.World.Range(0, 1000));
        }
    }
}
