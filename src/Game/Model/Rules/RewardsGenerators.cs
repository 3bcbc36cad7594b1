using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Randoms;

namespace Emberhold.Game.Model.Rules;

/// <summary>Chooses among rewards for somebody who keeps what was chosen, such as a box of the shop.</summary>
public interface IRewardsGenerator : ITyped
{
    IReadOnlyList<IReward> Rewards { get; }

    /// <summary>The places in <see cref="Rewards"/> of the chosen ones, in a new list.</summary>
    /// <param name="tryNumber">How often the player has tried before.</param>
    /// <param name="gottenIndexes">The places that were chosen before.</param>
    List<int> GenerateRewardIndexes(IEntity player, int tryNumber, IReadOnlyCollection<int> gottenIndexes);
}

/// <summary>A reward to choose, and what the choice needs to know about it.</summary>
public abstract class RewardDescription(DataNode node)
{
    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");
}

public abstract class RewardsGenerator<TEntry>(DataNode node, Converter<DataNode, TEntry> build) : IRewardsGenerator
    where TEntry : RewardDescription
{
    public string Type { get; } = node.GetString("type");

    public IReadOnlyList<IReward> Rewards => Entries.ConvertAll(entry => entry.Reward);

    [DslField("rewards")]
    protected List<TEntry> Entries { get; } = node.GetNodeList("rewards").ConvertAll(build);

    public abstract List<int> GenerateRewardIndexes(
        IEntity player,
        int tryNumber,
        IReadOnlyCollection<int> gottenIndexes
    );

    protected List<int> Choose(Func<int, bool> isChosen) => [.. Enumerable.Range(0, Entries.Count).Where(isChosen)];
}

public sealed class DeterminedRewardDescription(DataNode node) : RewardDescription(node)
{
    /// <summary>The try that gives it, from 1.</summary>
    public int TryNumber { get; } = node.GetInt("try_number");
}

/// <summary>Every reward at its own try; all at every try when they are "guaranteed".</summary>
public sealed class DeterminedRewardsGenerator(DataNode node)
    : RewardsGenerator<DeterminedRewardDescription>(node, entry => new DeterminedRewardDescription(entry))
{
    public override List<int> GenerateRewardIndexes(
        IEntity player,
        int tryNumber,
        IReadOnlyCollection<int> gottenIndexes
    ) => Choose(i => Type == "guaranteed" || Entries[i].TryNumber == tryNumber + 1);
}

public sealed class ProbabilityRewardDescription(DataNode node) : RewardDescription(node)
{
    public IAmount Probability { get; } = node.GetDescription<IAmount>("probability");
}

/// <summary>Draws for each reward by itself.</summary>
public sealed class ProbabilityRewardsGenerator(DataNode node)
    : RewardsGenerator<ProbabilityRewardDescription>(node, entry => new ProbabilityRewardDescription(entry))
{
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public override List<int> GenerateRewardIndexes(
        IEntity player,
        int tryNumber,
        IReadOnlyCollection<int> gottenIndexes
    ) =>
        Choose(i =>
        {
            var draw = player.Draw(random);
            return Entries[i].Probability.Generate(player, new Arguments { ["reward_index"] = i }) >= draw;
        });
}

/// <summary>One reward at a time, the more likely the more it weighs, and none twice.</summary>
public sealed class WeightRewardsGenerator(DataNode node)
    : RewardsGenerator<WeightReward>(node, entry => new WeightReward(entry))
{
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public override List<int> GenerateRewardIndexes(
        IEntity player,
        int tryNumber,
        IReadOnlyCollection<int> gottenIndexes
    )
    {
        var rest = Choose(i => !gottenIndexes.Contains(i));
        var draw = player.Draw(random);
        return rest.Count > 0
            ? [rest[Weights.Pick(rest, i => Entries[i].Weight, draw)]]
            : throw new InvalidOperationException("Location gacha generation reward index error");
    }
}
