using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.Rules;

/// <summary>Picks rewards by index for a caller that stores the picks, such as a shop loot box.</summary>
public interface IRewardsGenerator : ITyped
{
    IReadOnlyList<IReward> Rewards { get; }

    /// <summary>Returns a new list of indexes into <see cref="Rewards"/>.</summary>
    /// <param name="tryNumber">The number of previous attempts.</param>
    /// <param name="gottenIndexes">The indexes picked before.</param>
    List<int> GenerateRewardIndexes(IEntity player, int tryNumber, IReadOnlyCollection<int> gottenIndexes);
}

/// <summary>Base class of generator entries: a reward and its selection data.</summary>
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
    /// <summary>The one-based attempt that yields this reward.</summary>
    public int TryNumber { get; } = node.GetInt("try_number");
}

/// <summary>Picks the rewards assigned to the current attempt, or all of them for the "guaranteed" type.</summary>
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
    public IAmount Probability { get; } = node.GetAmount("probability");
}

/// <summary>Rolls each reward independently.</summary>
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

/// <summary>Picks one reward per attempt by weight, without repeats.</summary>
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
        var remaining = Choose(i => !gottenIndexes.Contains(i));
        var draw = player.Draw(random);
        return remaining.Count > 0
            ? [remaining[Weights.Pick(remaining, i => Entries[i].Weight, draw)]]
            : throw new InvalidOperationException("Location gacha generation reward index error");
    }
}
