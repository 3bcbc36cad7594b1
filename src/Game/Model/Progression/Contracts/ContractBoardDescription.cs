using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Progression.Contracts;

/// <summary>A notice board that posts contracts and has a level of its own.</summary>
[DslEntityScope(EntityScope.External)]
public sealed class ContractBoardDescription : TypedDescription
{
    public ContractBoardDescription(string id, DataNode node)
        : base(id, node)
    {
        ExperienceResourceId = node.GetString("experience_resource_id");
        NumContracts = node.GetAmount("num_contracts");
        LevelAmount = node.GetAmount("level_amount");
        ContractsRewards = node.GetNode("contracts_pool")
            .ToMap((pools, key) => new RandomWeightReward(pools.GetNode(key)));
        ResourcesDescription = CreateTypedDescriptions<IResourceDescription>(node.GetNode("resources"));
        if (node.ContainsKey("refresh_action"))
            RefreshAction = new ActionDescription("refresh_action", node.GetNode("refresh_action"));
    }

    public string ExperienceResourceId { get; }

    /// <summary>The number of contracts posted at a time.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IAmount NumContracts { get; }

    /// <summary>The board's zero-based level index.</summary>
    public IAmount LevelAmount { get; }

    /// <summary>Pools that each supply at most one posted contract. Saves refer to them by index.</summary>
    [DslField("contracts_pool")]
    public OrderedDictionary<string, RandomWeightReward> ContractsRewards { get; }

    [DslField("resources")]
    [DslGivesArgument("player")]
    public Descriptions<IResourceDescription> ResourcesDescription { get; }

    /// <summary>The requirement and price of replacing all contracts; its reward is not used.</summary>
    [DslEntityScope(EntityScope.Player)]
    public ActionDescription? RefreshAction { get; }

    public bool IsRefreshable => RefreshAction is not null;

    public List<ExperienceLevelDescription> Levels =>
        ((ExperienceResourceDescription)ResourcesDescription[ExperienceResourceId]).Levels;

    public int GetLevel(IEntity board) => LevelAmount.Generate(board).ToInt();

    public bool IsLastLevel(IEntity board) => GetLevel(board) >= Levels.Count - 1;
}

/// <summary>Display data of the board with the same id.</summary>
public sealed class ContractBoardViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField(type: "terms")]
    public string Caption { get; } = node.GetString("caption");

    [DslField("experience_resource")]
    public string ExperienceResourceId { get; } = node.GetString("experience_resource");
}

sealed class ContractBoardViewDescriptionTypes : TypeTable<ContractBoardViewDescription>
{
    public ContractBoardViewDescriptionTypes() => Add<ContractBoardViewDescription>("default");
}
