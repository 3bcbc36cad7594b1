using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Rules;

/// <summary>Awards several rewards in order. If one throws, the rest are skipped and the earlier ones stay.</summary>
public sealed class CompositeReward(DataNode node) : Reward(node)
{
    public List<IReward> Rewards { get; } = node.GetDescriptionList<IReward>("rewards");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        new CompositeRewardResult(Type, Rewards.ConvertAll(reward => reward.Award(entity, arguments)));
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
        var results = new List<IRewardResult>();
        for (var remaining = amount.Generate(entity, arguments).ToInt(); remaining > 0; remaining--)
            results.Add(reward.Award(entity, arguments));
        return new CompositeRewardResult(Type, results);
    }
}
