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
