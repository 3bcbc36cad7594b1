using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Randoms;

namespace Emberhold.Game.Model.Rules;

/// <summary>Comes about as often as the probability says, from never at 0 to always at 1.</summary>
public class ProbabilityReward(DataNode node) : Reward(node)
{
    readonly IAmount probability = node.GetAmount("probability");
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var draw = Draw(entity);
        return probability.Generate(entity, arguments) >= draw ? reward.Award(entity, arguments) : EmptyResult();
    }

    protected virtual float Draw(IEntity entity) => RandomSource.World.Value;
}

/// <summary>The same with a saved source: starting the game anew does not draw anew.</summary>
public sealed class DeterminedProbabilityReward(DataNode node) : ProbabilityReward(node)
{
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    protected override float Draw(IEntity entity) => entity.Draw(random);
}

/// <summary>One of several things to win, as long as its requirement holds.</summary>
public sealed class WeightReward(DataNode node) : RewardDescription(node)
{
    public float Weight { get; } = node.GetFloat("weight");

    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

/// <summary>One of its rewards, the more often the more it weighs.</summary>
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

/// <summary>The same for an entity that draws from its own source and always has something to win.</summary>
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

/// <summary>Several different ones of its rewards, the heavier ones more often and earlier.</summary>
public sealed class WeightSubsetReward(DataNode node) : Reward(node)
{
    readonly List<WeightReward> rewards = node.GetNodeList("rewards").ConvertAll(entry => new WeightReward(entry));

    [DslField(type: "randoms")]
    readonly string random = node.GetString("random", "weight_reward");

    readonly IAmount subsetSize = node.GetAmount("subset_size");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        if (!entity.Context.HasPlayer || !entity.Context.Player.Get<RandomModels>("randoms").ContainsKey(random))
            return EmptyRewardResult.Instance;
        var size = subsetSize.Generate(entity, arguments).ToInt();
        if (size <= 0 || size > rewards.Count)
            return EmptyRewardResult.Instance;
        var model = entity.Context.Player.Get<RandomModels>("randoms")[random];
        var candidates = new List<(IReward Reward, double Key)>();
        foreach (var entry in rewards)
            if (entry.Weight > 0 && entry.Requirement.Check(entity, arguments))
                candidates.Add((entry.Reward, -Math.Log(model.FromRange(0.000001f, 1f, true)) / entry.Weight));
        if (candidates.Count == 0)
            return EmptyRewardResult.Instance;
        // With such keys the smallest ones are a fair choice without putting anything back.
        candidates.Sort((one, other) => one.Key.CompareTo(other.Key));
        return new CompositeRewardResult(
            Type,
            [.. candidates.Take(size).Select(candidate => candidate.Reward.Award(entity, arguments))]
        );
    }
}
