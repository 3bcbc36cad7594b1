namespace Emberhold.Framework.Numbers;

/// <summary>
/// Seeds <see cref="RandomSource.World"/> for the scope's lifetime and restores its previous state on dispose.
/// </summary>
public sealed class RandomScope : IDisposable
{
    readonly ulong state = RandomSource.World.State;

    public RandomScope(int seed) => RandomSource.World.Seed(seed);

    /// <summary>Resumes from a saved generator state.</summary>
    public RandomScope(ulong state) => RandomSource.World.State = state;

    public void Dispose() => RandomSource.World.State = state;
}
