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

/// <summary>Removes every contract from one of the local player's boards.</summary>
public sealed class CancelBoardContractsReward(DataNode node) : Reward(node)
{
    [DslField(type: "contract_boards")]
    readonly string boardId = node.GetString("board_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var board = entity.Context.Player.Get<ContractBoardModels>("contract_boards")[boardId];
        foreach (var contract in board.ContractsCollection.ToList())
        {
            contract.MarkAsPendingCancellation();
            board.RemoveContract(contract);
        }
        return EmptyResult();
    }
}

sealed class ContractRewardTypes : TypeTable<IReward>
{
    public ContractRewardTypes()
    {
        Add<ContractReward>("contract_reward");
        Add<CancelBoardContractsReward>("cancel_board_contracts");
    }
}
