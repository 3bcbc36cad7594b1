using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Stacks;

/// <summary>The value of a stack, used for sorting and by raiders.</summary>
public interface IInventoryStackCost : ITypedDescription
{
    /// <summary>The value of one unit at full durability.</summary>
    float Amount { get; }

    double GetAmount(IInventoryStack stack);
}

public class SimpleInventoryStackCost(string id, DataNode node) : TypedDescription(id, node), IInventoryStackCost
{
    public float Amount { get; } = node.GetFloat("amount");

    public virtual double GetAmount(IInventoryStack stack) => Amount * stack.GetAmount();
}

/// <summary>Scales the value by the remaining durability, down to a minimum.</summary>
public sealed class DurabilityInventoryStackCost(string id, DataNode node) : SimpleInventoryStackCost(id, node)
{
    readonly float minAmount = node.GetFloat("min_amount");

    public override double GetAmount(IInventoryStack stack)
    {
        var durable = (IDurabilityInventoryStack)stack;
        // Avoids 0 / 0 for items whose maximum durability is zero.
        var condition = durable.Durability == 0 ? 0 : durable.Durability / (float)durable.GetMaximumDurability();
        return Math.Max(minAmount, Amount * condition);
    }
}
