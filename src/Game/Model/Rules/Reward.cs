using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

public abstract class Reward(DataNode node) : IReward
{
    public static readonly IReward EmptyReward = new EmptyReward(new DataNode { ["type"] = "empty" });

    public string Type { get; } = node.GetString("type");

    public abstract IRewardResult Award(IEntity entity, IArguments arguments);

    /// <summary>For rewards that have nothing to tell.</summary>
    protected EmptyRewardResult EmptyResult() => new(Type);
}

public sealed class EmptyReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments) => EmptyResult();
}
