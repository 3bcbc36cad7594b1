/*
 * A stack with a variable amount, and the description that sets its maximum. Changes to the
 * amount, including both sides of a merge, go through ChangeAmount, which keeps the limits and
 * raises the events.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Stacks;

public class LimitedInventoryStackDescription(string id, DataNode node) : InventoryStackDescription(id, node)
{
    [DslField("max_amount", Required = true)]
    public int MaxAmount { get; } = node.GetInt("max_amount");
}

/// <summary>
/// A stack of a countable item, such as berries. One that was saved before its maximum was lowered keeps its amount but
/// takes no more.
/// </summary>
public class LimitedInventoryStack(LimitedInventoryStackDescription description, DataNode saved)
    : InventoryStack<LimitedInventoryStackDescription>(description)
{
    /// <summary>
    /// A missing amount is expected to read as zero, and a negative one becomes zero.
    /// </summary>
    int amount = Math.Max(0, saved.GetInt("amount"));

    public override int MaxAmount => Description.MaxAmount;

    public override bool IsEmpty => amount == 0;

    public override int GetAmount() => amount;

    /// <summary>
    /// With 8 of 10, adding 5 stores 10 and returns 3; removing 10 stores 0 and returns -2. A stack
    /// at 15 of 10 has 15 as its upper limit, so it can shrink but not grow. The sum is done in
    /// long so that a large diff cannot overflow.
    /// </summary>
    public override int ChangeAmount(int diff)
    {
        var oldAmount = amount;
        amount = (int)Math.Clamp((long)oldAmount + diff, 0, Math.Max(MaxAmount, oldAmount));
        if (amount != oldAmount)
            CallAmountChanged(oldAmount, amount);
        return diff + oldAmount - amount;
    }

    public override bool CheckMerge(IInventoryStack other) => other.GetType() == GetType() && other.Id == Id;

    public override void Merge(IInventoryStack other)
    {
        // With 8 of 10 and 5 in the other stack, 2 move and 3 stay there. An overfull stack has
        // negative room, which clamps to 0.
        var moved = Math.Clamp(MaxAmount - amount, 0, other.GetAmount());
        ChangeAmount(moved);
        other.ChangeAmount(-moved);
    }

    protected override DataNode GetState() => new() { ["amount"] = amount };
}
