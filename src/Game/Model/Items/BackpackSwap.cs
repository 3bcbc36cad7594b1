/*
 * Exchanges the worn backpack for one lying in the bag, even while the worn one is full and could
 * not be taken off by itself. Check makes sure that both are backpacks and that the contents will
 * fit; Swap then moves everything without testing again, so nothing may change between the two
 * calls.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items;

/// <summary>Replaces the worn backpack by one from the bag, which takes over the contents.</summary>
public static class BackpackSwap
{
    public static bool Check(IInventoryCell source, IInventoryCell target)
    {
        if (
            source.Stack is not { } next
            || target is not EquipInventoryCell { Stack: { } worn, Entity: { } wearer }
            || FindBehaviour(wearer, next) is not { } behaviour
            || FindBehaviour(wearer, worn) is null
            || !target.Check(next)
        )
            return false;
        var bag = wearer.Bag();
        // The new backpack frees a cell and the old one needs one, so the occupied count stays the
        // same. With 14 of 20 cells occupied, 8 of the 20 in the old backpack and 4 in the new, 14
        // <= 20 - 8 + 4 holds; with 17 occupied it fails.
        return bag.Cells.Contains(source)
            && bag.InventoryParts.Count > BackpackEquipBehaviour.PartIndex
            && bag.OccupiedCellsCount()
                <= bag.CellsCount()
                    - bag.CellsCount(BackpackEquipBehaviour.PartIndex)
                    + wearer.Context.References.Inventories[behaviour.BackpackInventoryId].Cells.Count;
    }

    /// <summary>Expects that <see cref="Check"/> has passed.</summary>
    public static void Swap(IInventoryCell source, IInventoryCell target)
    {
        var bag = target.Entity!.Bag();
        var next = source.Stack!;
        source.Clear();
        List<IInventoryStack> moved = [target.Stack!];
        foreach (var cell in bag.InventoryParts[BackpackEquipBehaviour.PartIndex].Cells)
            if (cell.Stack is { } stack)
            {
                moved.Add(stack);
                cell.Clear();
            }
        // The order matters: clearing the target takes the old part away, so its cells must be
        // empty by now, and adding the new backpack brings the cells that the collected stacks
        // need.
        target.Clear();
        target.Add(next);
        moved.ForEach(stack => bag.Add(stack));
    }

    static BackpackEquipBehaviour? FindBehaviour(IEntity wearer, IInventoryStack stack) =>
        (wearer.Context.References.Items.GetValueOrDefault(stack.Id) as EquipItemDescription)?.EquipBehaviour
        as BackpackEquipBehaviour;
}
