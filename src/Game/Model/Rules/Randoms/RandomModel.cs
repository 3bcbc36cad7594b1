using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Rules.Randoms;

/// <summary>Describes a named random generator of the player; "type" selects the algorithm.</summary>
public sealed class RandomModelsDescription : TypedDescription
{
    public RandomModelsDescription(string id, DataNode node)
        : base(id, node) => FactoryManager.Factory.Demand<RandomModel>(Type);
}

/// <summary>
/// A random generator with a saved seed, so that restarting the game does not reroll. Without advancing, it repeats the
/// same value.
/// </summary>
public abstract class RandomModel(string id, int seed)
{
    public string Id { get; } = id;

    public int Seed { get; protected set; } = seed == 0 ? RandomSource.World.Range(1, 50000) : seed;

    public float Value => (float)GetDouble(true);

    /// <summary>Returns a value in [0, 1).</summary>
    public abstract double GetDouble(bool advance);

    /// <summary>Returns a value in [0, max), or 0 if max is 0.</summary>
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
        SavedFields.MarkChanged();
    }

    /// <summary>Sine hash of a seed, in [0, 1).</summary>
    public static double Sine(double seed) => ((Math.Sin(seed) * 4294967296).ToLong() & 0xFFFF) / 65536.0;
}

/// <summary>Saves its seed on every advance.</summary>
public sealed class SinRandomModel(string id, int seed) : RandomModel(id, seed)
{
    public override double GetDouble(bool advance)
    {
        if (advance)
            NextSeed();
        return Sine(Seed);
    }
}
