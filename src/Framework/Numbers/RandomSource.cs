using System.Numerics;

namespace Emberhold.Framework.Numbers;

/// <summary>
/// A random generator whose draws depend on its seed alone and whose state can be saved and put back. Draw for what may
/// change the world from <see cref="World"/>, for looks and sounds from <see cref="Looks"/>: then a picture more or less
/// never changes what happens.
/// </summary>
public sealed class RandomSource(int seed)
{
    public static readonly RandomSource World = new(Environment.TickCount);
    public static readonly RandomSource Looks = new(Environment.TickCount + 1);

    /// <summary>All there is to it: put back, the same draws follow.</summary>
    public ulong State { get; set; } = Begin(seed);

    /// <summary>A number from 0 to 1, both included.</summary>
    public float Value => (Next() >> 8) / (float)0xFFFFFF;

    public void Seed(int seed) => State = Begin(seed);

    /// <summary>A whole number from the lower bound up to but not the upper one. Equal bounds give the lower.</summary>
    public int Range(int lower, int upper) =>
        upper > lower ? (int)(lower + (long)((ulong)Next() * (ulong)((long)upper - lower) >> 32)) : lower;

    /// <summary>A number between the bounds, both included.</summary>
    public float Range(float lower, float upper) => lower + (upper - lower) * Value;

    // A step of PCG32: a long period and even draws from one 64-bit number, which is easy to save.
    uint Next()
    {
        var state = State;
        State = state * 6364136223846793005 + 1442695040888963407;
        return BitOperations.RotateRight((uint)((state >> 18 ^ state) >> 27), (int)(state >> 59));
    }

    // Spreads the seed over all bits: neighbouring seeds would otherwise begin with nearly the same draws.
    static ulong Begin(int seed)
    {
        var state = (uint)seed + 0x9E3779B97F4A7C15;
        state = (state ^ state >> 30) * 0xBF58476D1CE4E5B9;
        state = (state ^ state >> 27) * 0x94D049BB133111EB;
        return state ^ state >> 31;
    }
}
