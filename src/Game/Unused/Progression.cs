/*
 * Supplies rewards that act on contract boards, quest counters and reward tracks, plus one quest
 * assist type. The rewards read an id or argument name from data or fix it in code, then find the
 * model through the entity or its context when awarded. Each area has its own TypeTable that
 * registers its class by data name.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Unused;

/// <summary>Removes every contract from one of the local player's boards.</summary>
public sealed class CancelBoardContractsReward(DataNode node) : Reward(node)
{
    [DslField(type: "contract_boards")]
    readonly string boardId = node.GetString("board_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The board comes from the context's player, not from the entity passed in, so the award
        // reaches the same board whichever entity of that context triggers it.
        var board = entity.Context.Player.Get<ContractBoardModels>("contract_boards")[boardId];
        // ToList takes a snapshot, because RemoveContract changes the board during the loop and
        // enumerating the live collection could throw.
        foreach (var contract in board.ContractsCollection.ToList())
        {
            // The mark is set before removal, so code that runs during RemoveContract already sees
            // the contract as pending cancellation.
            contract.MarkAsPendingCancellation();
            board.RemoveContract(contract);
        }
        return EmptyResult();
    }
}

/// <summary>
/// Adds no behaviour to its base; it exists as a type of its own so that its data name has a class
/// to map to.
/// </summary>
public sealed class ConsumeLegacyTutorialPulsationAssistDescription(DataNode node) : UiTargetAssistDescription(node);

/// <summary>Counts the damage of the hit that awards it.</summary>
public sealed class QuestCounterIncFromDamageReward(DataNode node) : QuestCounterIncReward(node)
{
    /// <summary>
    /// Changes only the name of the argument to count from, so whoever awards this has to pass
    /// "result_damage".
    /// </summary>
    protected override string AmountArgument => "result_damage";
}

/// <summary>Queues a track to start after the player's current one.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class RewardTrackStartReward(DataNode node) : Reward(node)
{
    [DslField(type: "reward_tracks")]
    public string Track { get; } = node.GetString("track");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The slot is fixed to the daily login track, and Track only names what follows it. The
        // current track is not replaced here.
        entity.Get<RewardTrack>("daily_login_reward_track").SetNextTrack(Track);
        return EmptyResult();
    }
}

sealed class UnusedContractRewardTypes : TypeTable<IReward>
{
    public UnusedContractRewardTypes()
    {
        Add<CancelBoardContractsReward>("cancel_board_contracts");
    }
}

sealed class UnusedQuestAssistDescriptionTypes : TypeTable<QuestAssistDescription>
{
    public UnusedQuestAssistDescriptionTypes()
    {
        Add<ConsumeLegacyTutorialPulsationAssistDescription>("consume_legacy_tutorial_pulsation");
    }
}

sealed class UnusedQuestRewardTypes : TypeTable<IReward>
{
    public UnusedQuestRewardTypes()
    {
        Add<QuestCounterIncFromDamageReward>("quest_counter_inc_from_damage");
    }
}

sealed class UnusedRewardTrackRewardTypes : TypeTable<IReward>
{
    public UnusedRewardTrackRewardTypes()
    {
        Add<RewardTrackStartReward>("reward_track_start");
    }
}
