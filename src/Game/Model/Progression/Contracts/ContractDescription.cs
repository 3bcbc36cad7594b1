using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Contracts;

/// <summary>A timed task on a contract board, which the player accepts, completes and turns in for a reward.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class ContractDescription : TypedDescription
{
    [DslField("complete_player_reward", Required = true)]
    readonly List<ExternalReward> completePlayerRewards;

    public ContractDescription(string id, DataNode node)
        : base(id, node)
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

    /// <summary>Time limit in seconds from posting.</summary>
    public double Time { get; }

    public int Hardness { get; }

    /// <summary>Awarded on acceptance.</summary>
    public IReward AcceptPlayerReward { get; }

    /// <summary>Reward pools. One reward is picked from each when the contract is posted.</summary>
    public IReadOnlyList<CompositeReward> CompletePlayerReward =>
        completePlayerRewards.ConvertAll(named => (CompositeReward)References.Instance.Rewards[named.RewardId]);

    /// <summary>Awarded to the board on completion.</summary>
    [DslField("board_reward")]
    [DslEntityScope(EntityScope.External)]
    [DslGivesArgument("player")]
    public IReward ContractBoardReward { get; }

    /// <summary>The quests to complete.</summary>
    [DslField("quests", "quests")]
    public List<string> QuestsId { get; }

    /// <summary>The first of its quests, which represents it in lists; empty if it has none.</summary>
    public string MainQuestId => QuestsId.FirstOrDefault("");

    /// <summary>The item to deliver; for display only.</summary>
    [DslField("fetch_item", "inventory_stacks")]
    public string FetchItemId { get; }
}

/// <summary>Display data of the contract with the same id.</summary>
public sealed class ContractViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField(type: "terms")]
    public string Caption { get; } = node.GetString("caption");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");
}

sealed class ContractViewDescriptionTypes : TypeTable<ContractViewDescription>
{
    public ContractViewDescriptionTypes() => Add<ContractViewDescription>("default");
}
