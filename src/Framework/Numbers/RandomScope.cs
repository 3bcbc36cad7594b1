namespace Emberhold.Framework.Numbers;

/// <summary>
/// Until it ends, what is drawn for the world depends on a seed alone; after that the draws go on as if nothing had
/// happened.
/// </summary>
public sealed class RandomScope : IDisposable
{
    readonly ulong state = RandomSource.World.State;

    public RandomScope(int seed) => RandomSource.World.Seed(seed);

    /// <summary>Goes on from where another scope was left.</summary>
    public RandomScope(ulong state) => RandomSource.World.State = state;

    public void Dispose() => RandomSource.World.State = state;
}
