using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.Rules.Amounts;

/// <summary>A random integer in an inclusive range.</summary>
public sealed class RangeAmount(DataNode node) : Amount(node)
{
    public int Min { get; } = node.GetInt("min");

    public int Max { get; } = node.GetInt("max");

    /// <summary>Optional id of the entity's persistent generator, which prevents rerolling by restarting.</summary>
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public override double Generate(IEntity entity, IArguments arguments) =>
        random == "" ? RandomSource.World.Range(Min, Max + 1) : entity.Randoms()[random].FromRange(Min, Max + 1, true);
}

public sealed class FloatRangeAmount(DataNode node) : Amount(node)
{
    public float Min { get; } = node.GetFloat("min");

    public float Max { get; } = node.GetFloat("max");

    public override double Generate(IEntity entity, IArguments arguments) => RandomSource.World.Range(Min, Max);
}

public sealed class WeightAmount(DataNode node)
{
    public float Amount { get; } = node.GetFloat("amount");

    public float Weight { get; } = node.GetFloat("weight");
}

/// <summary>A weighted random choice among numbers.</summary>
public sealed class RandomWeightAmount(DataNode node) : Amount(node)
{
    readonly List<WeightAmount> amounts = node.GetNodeList("amounts").ConvertAll(entry => new WeightAmount(entry));

    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var draw = random == "" ? RandomSource.World.Value : entity.Draw(random);
        return amounts[Weights.Pick(amounts, entry => entry.Weight, draw)].Amount;
    }
}

/// <summary>
/// Counts the successes of a series of Bernoulli trials. The trial count is re-evaluated before each trial.
/// </summary>
public sealed class ProbabilityStep(DataNode node) : Amount(node)
{
    readonly IAmount count = node.GetAmount("count");
    readonly IAmount probability = node.GetAmount("probability");

    [DslField("probability_step")]
    readonly float step = node.GetFloat("probability_step");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var chance = probability.Generate(entity, arguments) * step;
        var successes = 0;
        for (var i = 0; i < count.Generate(entity, arguments).ToInt(); i++)
            if (chance > RandomSource.World.Value)
                successes++;
        return successes;
    }
}
