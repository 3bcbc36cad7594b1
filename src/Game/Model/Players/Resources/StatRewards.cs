using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>Adds to a stat, clamping the result at 0.</summary>
public class StatReward(DataNode node) : Reward(node)
{
    [DslField("resource", "stats")]
    public string Stat { get; } = node.GetString("resource");

    public IAmount Amount { get; } = node.GetAmount("amount", 0);

    public sealed override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Change(entity.Stat(Stat), Amount.Generate(entity, arguments));
        return EmptyResult();
    }

    protected virtual void Change(IResource stat, double amount) =>
        stat.SetAmount(Math.Max(stat.GetAmount() + amount, 0));
}

public sealed class SetStatReward(DataNode node) : StatReward(node)
{
    protected override void Change(IResource stat, double amount) => stat.SetAmount(amount);
}
