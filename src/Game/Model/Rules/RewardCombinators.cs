using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Rules;

/// <summary>Awards several rewards in order; see <see cref="RewardIsolation.AwardAll"/> for those that throw.</summary>
public sealed class CompositeReward(DataNode node) : Reward(node)
{
    public List<IReward> Rewards { get; } = node.GetDescriptionList<IReward>("rewards");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        new CompositeRewardResult(Type, Rewards.AwardAll(entity, arguments));
}

public sealed class RequirementReward(DataNode node) : Reward(node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        Requirement.Check(entity, arguments) ? Reward.Award(entity, arguments) : EmptyResult();
}

public sealed class RequirementElseReward(DataNode node) : Reward(node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public IReward ElseReward { get; } = node.GetDescription<IReward>("else_reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        (Requirement.Check(entity, arguments) ? Reward : ElseReward).Award(entity, arguments);
}

/// <summary>Awards a reward the given number of times.</summary>
public sealed class NumberReward(DataNode node) : Reward(node)
{
    readonly IAmount amount = node.GetAmount("amount");
    readonly IReward reward = node.GetDescription<IReward>("reward");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var times = Math.Max(0, amount.Generate(entity, arguments).ToInt());
        return new CompositeRewardResult(Type, Enumerable.Repeat(reward, times).AwardAll(entity, arguments));
    }
}

public static class RewardIsolation
{
    /// <summary>
    /// Awards the rewards in order. Callers refund or retry after an exception, so a reward may throw only while
    /// nothing has been awarded; a later failure is reported and costs only that reward.
    /// </summary>
    public static List<IRewardResult> AwardAll(this IEnumerable<IReward> rewards, IEntity entity, IArguments arguments)
    {
        var results = new List<IRewardResult>();
        foreach (var reward in rewards)
            results.Add(
                results.TrueForAll(IsUnmet) ? reward.Award(entity, arguments) : reward.AwardIsolated(entity, arguments)
            );
        return results;
    }

    /// <summary>Awards a reward whose failure must not affect what follows.</summary>
    public static IRewardResult AwardIsolated(this IReward reward, IEntity entity, IArguments? arguments = null)
    {
        try
        {
            return reward.Award(entity, arguments ?? Arguments.None);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            return EmptyRewardResult.Instance;
        }
    }

    /// <summary>A reward whose requirement passes returns the result of the inner reward instead.</summary>
    static bool IsUnmet(IRewardResult result) =>
        result is EmptyRewardResult { Type: "requirement" }
        || (result is CompositeRewardResult { RewardResults: var parts } && parts.All(IsUnmet));
}
