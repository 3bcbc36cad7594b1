using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

/// <summary>A data-driven player action: a requirement, a price and a reward.</summary>
public class ActionDescription(string id, DataNode node) : Description(id)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public IPrice Price { get; } = node.GetDescription<IPrice>("price");

    public IReward Reward { get; } = node.GetDescription<IReward>("reward");

    public bool Check(IEntity entity, IArguments arguments) =>
        Requirement.Check(entity, arguments) && Price.Check(entity, arguments);

    /// <summary>Pays and awards without checking. Refunds the price if the reward throws.</summary>
    public IRewardResult Make(IEntity entity, IArguments arguments)
    {
        var refund = Price.Pay(entity, arguments);
        try
        {
            return Reward.Award(entity, arguments);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"Action '{Id}' was paid for and could not be awarded");
            refund?.Invoke();
            throw;
        }
    }

    /// <summary>Pays and awards if the check passes. Returns whether it did.</summary>
    public bool TryMake(IEntity entity, IArguments arguments)
    {
        if (!Check(entity, arguments))
            return false;
        Make(entity, arguments);
        return true;
    }
}
