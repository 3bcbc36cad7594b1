using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Items;

public sealed class MechanicRecipeDescription(string id, DataNode node) : Description(id)
{
    /// <summary>How many he makes at a time.</summary>
    public int RewardAmount { get; } = node.GetInt("reward_amount");

    /// <summary>What he needs for that.</summary>
    [DslField(type: "inventory_stacks")]
    public IReadOnlyDictionary<string, int> Price { get; } = node.GetIntDictionary("price");
}
