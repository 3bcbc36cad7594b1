/*
 * Maps type names in item data to stack classes, paired with their descriptions, and to cost
 * classes.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Stacks;

sealed class StackTypes : TypeTable<IInventoryStack, InventoryStackDescription>
{
    public StackTypes()
    {
        Add<SingleInventoryStack>("single");
        Add<LimitedInventoryStack>("limited");
        Add<DurabilityInventoryStack>("durability");
    }
}

sealed class StackCostTypes : TypeTable<IInventoryStackCost>
{
    public StackCostTypes()
    {
        Add<SimpleInventoryStackCost>("", "simple");
        // This cost casts the stack to IDurabilityInventoryStack, so use these names only for
        // items with durability.
        Add<DurabilityInventoryStackCost>("durability", "weapon");
    }
}
