using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Items;

public sealed class MechanicRecipeDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Units produced per batch.</summary>
    public int RewardAmount { get; } = node.GetInt("reward_amount");

    /// <summary>Ingredients per batch.</summary>
    [DslField(type: "inventory_stacks")]
    public IReadOnlyDictionary<string, int> Price { get; } = node.GetIntDictionary("price");
}
