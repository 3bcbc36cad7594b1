using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Randoms;

/// <summary>A named random source of the player; its "type" is the way in which it draws.</summary>
public sealed class RandomModelsDescription : TypedDescription
{
    public RandomModelsDescription(string id, DataNode node)
        : base(id, node) => FactoryManager.Factory.Demand<RandomModel>(Type);
}

/// <summary>
/// A random source whose seed is saved, so that starting the game anew does not draw anew. Draws that do not advance it give
/// the same value every time.
/// </summary>
public abstract class RandomModel(string id, int seed)
{
    public string Id { get; } = id;

    public int Seed { get; protected set; } = seed == 0 ? RandomSource.World.Range(1, 50000) : seed;

    public float Value => (float)GetDouble(true);

    /// <summary>From 0 up to but not 1.</summary>
    public abstract double GetDouble(bool advance);

    /// <summary>From 0 up to but not the given number, and 0 for 0.</summary>
    public int GetInt(int max, bool advance)
    {
        if (max < 0)
            throw new ArgumentOutOfRangeException(nameof(max), max, "max must be >= 0");
        return (GetDouble(advance) * max).ToInt();
    }

    public int FromRange(int min, int max, bool advance) => min + GetInt(max - min, advance);

    public float FromRange(float min, float max, bool advance) => (float)(GetDouble(advance) * (max - min)) + min;

    public double FromRange(double min, double max, bool advance) => (max - min) * GetDouble(advance) + min;

    public void NextSeed() => SaveSeed(Seed + 1);

    protected void SaveSeed(int seed)
    {
        Seed = seed;
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    /// <summary>The draw that belongs to a seed, from 0 up to but not 1.</summary>
    public static double Sine(double seed) => ((Math.Sin(seed) * 4294967296).ToLong() & 0xFFFF) / 65536.0;
}

/// <summary>Every draw that advances it is saved.</summary>
public sealed class SinRandomModel(string id, int seed) : RandomModel(id, seed)
{
    public override double GetDouble(bool advance)
    {
        if (advance)
            NextSeed();
        return Sine(Seed);
    }
}

/// <summary>Draws on trial: they are kept or taken back together.</summary>
public sealed class SetSinRandomModel(string id, int seed) : RandomModel(id, seed)
{
    int outerSeed = seed;

    public override double GetDouble(bool advance)
    {
        if (advance)
            outerSeed++;
        return Sine(outerSeed);
    }

    public void SaveCurrentSeed() => SaveSeed(outerSeed);

    public void ResetSeed() => outerSeed = Seed;
}
