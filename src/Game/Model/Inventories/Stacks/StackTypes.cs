/*
 * Maps type names from the static data to the classes of stacks, stack descriptions and costs.
 * CreateStack builds a stack by the Type of its description, so a new kind needs the same name in
 * both of the first two tables.
 */
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories.Stacks;

sealed class StackTypes : TypeTable<IInventoryStack>
{
    public StackTypes()
    {
        Add<SingleInventoryStack>("single");
        Add<LimitedInventoryStack>("limited");
        Add<DurabilityInventoryStack>("durability");
    }
}

sealed class StackDescriptionTypes : TypeTable<InventoryStackDescription>
{
    public StackDescriptionTypes()
    {
        Add<InventoryStackDescription>("single");
        Add<LimitedInventoryStackDescription>("limited");
        Add<DurabilityInventoryStackDescription>("durability");
    }
}

sealed class StackCostTypes : TypeTable<IInventoryStackCost>
{
    public StackCostTypes()
    {
        Add<SimpleInventoryStackCost>("", "simple");
        // This cost casts to IDurabilityInventoryStack, so only such stacks can carry either name.
        Add<DurabilityInventoryStackCost>("durability", "weapon");
    }
}
