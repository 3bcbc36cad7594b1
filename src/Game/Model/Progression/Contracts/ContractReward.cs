using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Contracts;

public sealed record ContractRewardResult(string Type, string ContractId) : RewardResult(Type);

/// <summary>Returns a contract id as its result, for the caller to post on a board.</summary>
public sealed class ContractReward(DataNode node) : Reward(node)
{
    [DslField(type: "contracts")]
    readonly string contractId = node.GetString("contract_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        new ContractRewardResult(Type, contractId);
}

sealed class ContractRewardTypes : TypeTable<IReward>
{
    public ContractRewardTypes()
    {
        Add<ContractReward>("contract_reward");
    }
}
