using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Cells;

namespace Emberhold.Game.Model.Items.Storage;

/// <summary>Combines and sorts the stacks of a container.</summary>
public static class SortInventory
{
    /// <summary>Folds partial stacks together, then sorts. Returns false if nothing changed.</summary>
    public static bool MergeAndSort(IInventories inventories)
    {
        inventories.CallInventoriesChange();
        var cells = SortableCells(inventories);
        var changed = Merge(cells) | Sort(cells);
        inventories.CallInventoriesChanged();
        return changed;
    }

    /// <summary>Orders by sorting order, item cost (both descending), id, then stack cost. Null is an empty cell.</summary>
    public static int CostSort(IInventoryStack? x, IInventoryStack? y)
    {
        var (a, b) = (x?.GetDescription(), y?.GetDescription());
        var order = (b?.SortingOrder ?? 0, b?.StackCost.Amount ?? -1).CompareTo(
            (a?.SortingOrder ?? 0, a?.StackCost.Amount ?? -1)
        );
        if (order == 0)
            order = string.CompareOrdinal(x?.Id, y?.Id);
        return order != 0 ? order : (y?.GetCost() ?? 0).CompareTo(x?.GetCost() ?? 0);
    }

    /// <summary>The cells that take any of the container's stacks, so that every permutation of them is valid.</summary>
    static List<IInventoryCell> SortableCells(IInventories inventories)
    {
        var cells = inventories
            .Cells.Where(cell => cell.Description.IsWritable && cell is not TagInventoryCell)
            .ToList();
        var stacks = cells.Select(cell => cell.Stack).OfType<IInventoryStack>().ToList();
        return cells.FindAll(cell => cell.CheckRemove(null) && stacks.TrueForAll(cell.Check));
    }

    static bool Merge(List<IInventoryCell> cells)
    {
        var changed = false;
        for (var i = 0; i < cells.Count; i++)
        for (var j = i + 1; j < cells.Count; j++)
        {
            if (cells[i].Stack is not { } target || target.GetAmount() >= target.MaxAmount)
                break;
            if (cells[j].Stack is not { } source || !target.CheckMerge(source))
                continue;
            target.Merge(source);
            changed = true;
            if (source.IsEmpty)
                cells[j].Clear();
        }
        return changed;
    }

    static bool Sort(List<IInventoryCell> cells)
    {
        var sorted = cells.Select(cell => cell.Stack).Order(Comparer<IInventoryStack?>.Create(CostSort));
        var moves = cells.Zip(sorted).Where(move => move.First.Stack != move.Second).ToList();
        foreach (var (cell, stack) in moves)
        {
            // A cell changes before it raises its events, so a failing listener must not stop the remaining moves.
            if (!cell.IsEmpty)
                AnalyticsService.RunIsolated(cell.Clear);
            if (stack is not null)
                AnalyticsService.RunIsolated(() => cell.Add(stack));
        }
        return moves.Count > 0;
    }
}
