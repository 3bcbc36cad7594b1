using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Contracts;

/// <summary>A task on a board: take it, do it in time, and come back for the payment.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ContractDescription : Description
{
    [DslField("complete_player_reward", Required = true)]
    readonly List<ExternalReward> completePlayerRewards;

    public ContractDescription(string id, DataNode node)
        : base(id)
    {
        Time = node.GetDouble("time");
        Hardness = node.GetInt("hardness");
        AcceptPlayerReward = node.GetDescription<IReward>("accept_player_reward");
        completePlayerRewards = node.GetNodeList("complete_player_reward")
            .ConvertAll(reward => new ExternalReward(reward));
        ContractBoardReward = node.GetDescription<IReward>("board_reward");
        QuestsId = node.GetStringList("quests");
        FetchItemId = node.GetString("fetch_item");
    }

    /// <summary>Seconds from when it is put up.</summary>
    public double Time { get; }

    public int Hardness { get; }

    /// <summary>For taking it.</summary>
    public IReward AcceptPlayerReward { get; }

    /// <summary>Of each of these the player gets one reward, which is chosen when the contract is put up.</summary>
    public IReadOnlyList<CompositeReward> CompletePlayerReward =>
        completePlayerRewards.ConvertAll(named => (CompositeReward)References.Instance.Rewards[named.RewardId]);

    /// <summary>For the board.</summary>
    [DslField("board_reward")]
    [DslEntityScope(EntityScope.External)]
    [DslGivesArgument("player")]
    public IReward ContractBoardReward { get; }

    /// <summary>What has to be done.</summary>
    [DslField("quests", "quests")]
    public List<string> QuestsId { get; }

    /// <summary>What has to be brought, for whoever shows it.</summary>
    [DslField("fetch_item", "inventory_stacks")]
    public string FetchItemId { get; }
}

/// <summary>How it is shown. It has the same id.</summary>
public sealed class ContractViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Caption { get; } = node.GetString("caption");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");
}
