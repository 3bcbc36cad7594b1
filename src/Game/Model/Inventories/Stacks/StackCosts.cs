using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories.Stacks;

/// <summary>What a stack is worth. Bags are sorted by it, and raiders look at it.</summary>
public interface IInventoryStackCost : ITypedDescription
{
    /// <summary>For one of it, as good as new.</summary>
    float Amount { get; }

    double GetAmount(IInventoryStack stack);
}

public class SimpleInventoryStackCost(string id, DataNode node) : TypedDescription(id, node), IInventoryStackCost
{
    public float Amount { get; } = node.GetFloat("amount");

    public virtual double GetAmount(IInventoryStack stack) => Amount * stack.GetAmount();
}

/// <summary>Less for what is worn, but never less than a minimum.</summary>
public sealed class DurabilityInventoryStackCost(string id, DataNode node) : SimpleInventoryStackCost(id, node)
{
    readonly float minAmount = node.GetFloat("min_amount");

    public override double GetAmount(IInventoryStack stack)
    {
        var thing = (IDurabilityInventoryStack)stack;
        // What can hold no durability is worth the minimum, and not 0 out of 0.
        var wholeness = thing.Durability == 0 ? 0 : thing.Durability / (float)thing.GetMaximumDurability();
        return Math.Max(minAmount, Amount * wholeness);
    }
}
