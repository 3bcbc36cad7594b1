using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

public abstract class Reward(DataNode node) : IReward
{
    public static readonly IReward EmptyReward = new EmptyReward(new DataNode { ["type"] = "empty" });

    // Cached, because effects award many times per second.
    readonly EmptyRewardResult emptyResult = new(node.GetString("type"));

    public string Type => emptyResult.Type;

    public abstract IRewardResult Award(IEntity entity, IArguments arguments);

    /// <summary>Returns the result for rewards that carry no data.</summary>
    protected EmptyRewardResult EmptyResult() => emptyResult;
}

public sealed class EmptyReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments) => EmptyResult();
}
