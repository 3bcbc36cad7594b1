using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Actors.Pets;

/// <summary>The amounts receive the box's "gender", "rank" and "max_rank" as arguments.</summary>
public sealed class PetBoxInventoryStackDescription(string id, DataNode node) : InventoryStackDescription(id, node)
{
    /// <summary>The stack id of the young pet inside.</summary>
    [DslField(type: "inventory_stacks")]
    public string Stack { get; } = node.GetString("stack");

    public IAmount GenderAmount { get; } = node.GetAmount("gender_amount");

    public IAmount RankAmount { get; } = node.GetAmount("rank_amount");

    public IAmount MaxRankAmount { get; } = node.GetAmount("max_rank_amount");

    /// <summary>Awarded when the box is opened.</summary>
    [DslGivesArgument("workbench", "inventories")]
    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");
}

/// <summary>An unopened box with a pet.</summary>
public sealed class PetBoxInventoryStack(PetBoxInventoryStackDescription description, DataNode saved)
    : InventoryStack<PetBoxInventoryStackDescription>(description)
{
    public string Color { get; set; } = saved.GetString("color");

    public int Gender { get; set; } = saved.GetInt("gender");

    public int Rank { get; set; } = saved.GetInt("rank");

    public int MaxRank { get; set; } = saved.GetInt("max_rank");

    protected override DataNode GetState() =>
        new()
        {
            ["color"] = Color,
            ["gender"] = Gender,
            ["rank"] = Rank,
            ["max_rank"] = MaxRank,
        };
}
