using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.Rules;

/// <summary>Awards a reward with a probability from 0 to 1.</summary>
public class ProbabilityReward(DataNode node) : Reward(node)
{
    readonly IAmount probability = node.GetAmount("probability");

    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var draw = Draw(entity);
        return probability.Generate(entity, arguments) >= draw ? Reward.Award(entity, arguments) : EmptyResult();
    }

    protected virtual float Draw(IEntity entity) => RandomSource.World.Value;
}

/// <summary>
/// A <see cref="ProbabilityReward"/> that uses a persistent generator, so restarting the game does not reroll.
/// </summary>
public sealed class DeterminedProbabilityReward(DataNode node) : ProbabilityReward(node)
{
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    protected override float Draw(IEntity entity) => entity.Draw(random);
}

/// <summary>An entry of a weighted table, eligible while its requirement is met.</summary>
public sealed class WeightReward(DataNode node) : RewardDescription(node)
{
    public float Weight { get; } = node.GetFloat("weight");

    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

/// <summary>Awards one eligible entry, picked at random by weight.</summary>
public sealed class RandomWeightReward(DataNode node) : Reward(node)
{
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random", "weight_reward");

    public List<WeightReward> Rewards { get; } =
        node.GetNodeList("rewards").ConvertAll(entry => new WeightReward(entry));

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var candidates = Rewards.FindAll(entry => entry.Requirement.Check(entity, arguments));
        if (candidates.Count == 0)
        {
            AnalyticsService.TrackException(
                new InvalidOperationException(
                    $"RandomWeightReward::OnAward rewards amount: '{Rewards.Count}', left after check: '0': ''"
                )
            );
            return EmptyRewardResult.Instance;
        }
        var player = arguments.ContainsKey("player") ? arguments.GetEntity("player") : null;
        var draw = player?.Draw(random) ?? RandomSource.World.Value;
        return candidates[Weights.Pick(candidates, entry => entry.Weight, draw)].Reward.Award(entity, arguments);
    }
}

/// <summary>A weighted pick that uses the entity's own generator. At least one entry must be eligible.</summary>
public sealed class PandoraBoxRandomReward(DataNode node) : Reward(node)
{
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public List<WeightReward> Rewards { get; } =
        node.GetNodeList("rewards").ConvertAll(entry => new WeightReward(entry));

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var candidates = Rewards.FindAll(entry => entry.Requirement.Check(entity, arguments));
        var draw = entity.Draw(random);
        return candidates[Weights.Pick(candidates, entry => entry.Weight, draw)].Reward.Award(entity, arguments);
    }
}

/// <summary>Awards a weighted random sample of its entries, without replacement.</summary>
public sealed class WeightSubsetReward(DataNode node) : Reward(node)
{
    readonly List<WeightReward> rewards = node.GetNodeList("rewards").ConvertAll(entry => new WeightReward(entry));

    [DslField(type: "randoms")]
    readonly string random = node.GetString("random", "weight_reward");

    readonly IAmount subsetSize = node.GetAmount("subset_size");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        if (!entity.Context.HasPlayer || !entity.Context.Player.Randoms().ContainsKey(random))
            return EmptyRewardResult.Instance;
        var size = subsetSize.Generate(entity, arguments).ToInt();
        if (size <= 0 || size > rewards.Count)
            return EmptyRewardResult.Instance;
        var model = entity.Context.Player.Randoms()[random];
        var candidates = new List<(IReward Reward, double Key)>();
        foreach (var entry in rewards)
            if (entry.Weight > 0 && entry.Requirement.Check(entity, arguments))
                candidates.Add((entry.Reward, -Math.Log(model.FromRange(0.000001f, 1f, true)) / entry.Weight));
        if (candidates.Count == 0)
            return EmptyRewardResult.Instance;
        // Efraimidis-Spirakis sampling: the smallest exponential keys form a weighted sample without replacement.
        candidates.Sort((one, other) => one.Key.CompareTo(other.Key));
        return new CompositeRewardResult(
            Type,
            candidates.Take(size).Select(candidate => candidate.Reward).AwardAll(entity, arguments)
        );
    }
}
