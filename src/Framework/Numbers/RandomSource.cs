using System.Numerics;

namespace Emberhold.Framework.Numbers;

/// <summary>
/// Deterministic PCG32 random generator with savable state. Use <see cref="World"/> for gameplay and
/// <see cref="Cosmetic"/> for visuals and sound, so that presentation never affects the simulation. Each thread has its own two.
/// </summary>
public sealed class RandomSource(int seed)
{
    [field: ThreadStatic]
    public static RandomSource World => field ??= new(Environment.TickCount);

    [field: ThreadStatic]
    public static RandomSource Cosmetic => field ??= new(Environment.TickCount + 1);

    /// <summary>The complete generator state. Restoring it replays the same sequence.</summary>
    public ulong State { get; set; } = MixSeed(seed);

    /// <summary>A random number in [0, 1].</summary>
    public float Value => (Next() >> 8) / (float)0xFFFFFF;

    public void Seed(int seed) => State = MixSeed(seed);

    /// <summary>Returns an integer in [lower, upper), or the lower bound if the range is empty.</summary>
    public int Range(int lower, int upper) =>
        upper > lower ? (int)(lower + (long)((ulong)Next() * (ulong)((long)upper - lower) >> 32)) : lower;

    /// <summary>Returns a number in [lower, upper].</summary>
    public float Range(float lower, float upper) => lower + (upper - lower) * Value;

    // One PCG32 step.
    uint Next()
    {
        var state = State;
        State = state * 6364136223846793005 + 1442695040888963407;
        return BitOperations.RotateRight((uint)((state >> 18 ^ state) >> 27), (int)(state >> 59));
    }

    // SplitMix64 finalizer: without it, adjacent seeds would start with similar values.
    static ulong MixSeed(int seed)
    {
        var state = (uint)seed + 0x9E3779B97F4A7C15;
        state = (state ^ state >> 30) * 0xBF58476D1CE4E5B9;
        state = (state ^ state >> 27) * 0x94D049BB133111EB;
        return state ^ state >> 31;
    }
}
