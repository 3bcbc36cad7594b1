using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;

namespace Emberhold.Game.Model.Items.Storage;

public sealed class Inventories : IInventories
{
    readonly List<IInventory> parts = [];

    // Saved parts that the static data no longer defines; preserved in case they return.
    readonly List<DataNode> unknown = [];

    // Copy-on-write: replaced whenever a part is added or removed.
    IInventoryCell[] cells = [];

    /// <param name="entity">The owner; null for containers such as chests.</param>
    /// <param name="saved">Null creates a container with no parts.</param>
    public Inventories(IEntity? entity = null, DataNode? saved = null)
    {
        saved ??= EmptyRaw.Default;
        foreach (var (key, _) in saved)
        {
            var part = saved.GetNode(key);
            var id = part.GetString("id");
            if (References.Instance.Inventories.TryGetValue(id, out var description))
                AttachPart(new Inventory(entity, parts.Count, description, part.TryGetNode("inventory")));
            else
            {
                AnalyticsService.TrackClientError($"Inventories: inventory with id '{id}' not found.");
                unknown.Add(part);
            }
        }
    }

    public event InventoriesChangedHandler? InventoryChange;

    public event InventoriesChangedHandler? InventoryChanged;

    public event InventoriesAddInventoryHandler? InventoryAdded;

    public event InventoriesRemoveInventoryHandler? InventoryRemoved;

    public IReadOnlyList<IInventory> InventoryParts => parts;

    public IReadOnlyList<IInventoryCell> Cells => cells;

    public bool IsEmpty => OccupiedCellsCount() == 0;

    /// <summary>True if a save would contain any parts, known to the static data or not.</summary>
    public bool HasSavedParts => parts.Count + unknown.Count > 0;

    public void CallInventoriesChange() => InventoryChange?.Invoke(this);

    public void CallInventoriesChanged() => InventoryChanged?.Invoke(this);

    public void AddInventory(IInventory inventory)
    {
        CallInventoriesChange();
        AttachPart(inventory);
        InventoryAdded?.Invoke(this, inventory);
        CallInventoriesChanged();
    }

    public void RemoveInventory(int index)
    {
        CallInventoriesChange();
        var part = parts[index];
        part.Changed -= OnInventoryChanged;
        parts.RemoveAt(index);
        CollectCells();
        InventoryRemoved?.Invoke(this, part);
        CallInventoriesChanged();
    }

    public void RemoveInventories()
    {
        for (var i = parts.Count - 1; i >= 0; i--)
            RemoveInventory(i);
    }

    public bool CheckRemoveInventory(int index) => cells.Length - parts[index].Cells.Count >= OccupiedCellsCount();

    public List<T> GetStacksById<T>(string stackId)
        where T : IInventoryStack
    {
        var found = new List<T>();
        foreach (var cell in cells)
            if (cell.Stack is { } stack && stack.Id == stackId)
                found.Add((T)stack);
        return found;
    }

    public List<T> GetStacksByTag<T>(string itemTag, IReadOnlyCollection<string>? ignoreTags)
        where T : IInventoryStack
    {
        var found = new List<T>();
        foreach (var cell in cells)
            if (
                cell.Stack is { } stack
                && stack.GetDescription().Tags.Contains(itemTag)
                && !(cell is TagInventoryCell { Tag: var tag } && ignoreTags?.Contains(tag) == true)
            )
                found.Add((T)stack);
        return found;
    }

    public List<IInventoryStack> GetLoot(IReadOnlySet<string> disableDrop)
    {
        var loot = new List<IInventoryStack>();
        foreach (var cell in cells)
            if (cell.Stack is { } stack && !disableDrop.Contains(stack.Id))
                loot.Add(stack);
        return loot;
    }

    public InventoriesAddInfo Add(IInventoryStack stack)
    {
        CallInventoriesChange();
        foreach (var cell in cells)
            TopUp(cell, stack);
        return AddRemainder(stack, writableOnly: false);
    }

    public InventoriesAddInfo AddToWritable(IInventoryStack stack)
    {
        CallInventoriesChange();
        // Within each part, topping up stops at the first read-only cell.
        foreach (var part in parts.ToArray())
        foreach (var cell in part.Cells.TakeWhile(cell => cell.Description.IsWritable))
            TopUp(cell, stack);
        return AddRemainder(stack, writableOnly: true);
    }

    public bool CheckAddStack(IInventoryStack stack)
    {
        foreach (var cell in cells)
            if (cell.Check(stack) && cell.Description.IsWritable)
                return true;
        return false;
    }

    public bool CheckMerge(IInventoryStack stack)
    {
        foreach (var cell in cells)
            if (FreeSpaceIn(cell, stack) >= stack.GetAmount())
                return true;
        return false;
    }

    public int StackAmountFreeSpace(IInventoryStack stack)
    {
        var space = stack.MaxAmount * FreeCellsCount(stack);
        foreach (var cell in cells)
            space += Math.Max(0, FreeSpaceIn(cell, stack));
        return space;
    }

    public int StackAmount(string stackId)
    {
        var amount = 0;
        foreach (var cell in cells)
            if (cell.Stack is { } stack && stack.Id == stackId)
                amount += stack.GetAmount();
        return amount;
    }

    public int StackAmount(IInventoryItemOrder itemOrder)
    {
        var amount = 0;
        foreach (var cell in cells)
            if (cell.Stack is { } stack && itemOrder.CheckStackQuality(stack))
                amount += stack.GetAmount();
        return amount;
    }

    public bool CheckStackAmount(string stackId, int amount) => StackAmount(stackId) >= amount;

    public bool CheckStackOrder(IInventoryItemOrder itemOrder) => StackAmount(itemOrder) >= itemOrder.Amount;

    public void RemoveStackAmount(string stackId, int amount) => Remove(stack => stack.Id == stackId, amount);

    public void RemoveStackByOrder(IInventoryItemOrder itemOrder) =>
        Remove(itemOrder.CheckStackQuality, itemOrder.Amount);

    public void AddStackAmount(string stackId, int addAmount, int partId, int cellId)
    {
        CallInventoriesChange();
        var cell = CellAt(partId, cellId);
        if (cell.Stack is { } stack && stack.Id == stackId)
            if (stack.GetAmount() + addAmount < 1)
                cell.Clear();
            else
                stack.ChangeAmount(addAmount);
        CallInventoriesChanged();
    }

    public bool CheckRemoveStack(int inventoryIndex, int cellIndex) =>
        CellAt(inventoryIndex, cellIndex).CheckRemove(null);

    public void RemoveStack(int inventoryIndex, int cellIndex)
    {
        CallInventoriesChange();
        ClearCell(CellAt(inventoryIndex, cellIndex));
        CallInventoriesChanged();
    }

    public void RemoveStack(IInventoryStack stack)
    {
        CallInventoriesChange();
        if (Array.Find(cells, cell => cell.Stack == stack) is not { } cell)
            return;
        cell.Clear();
        CallInventoriesChanged();
    }

    public void ClearCells()
    {
        CallInventoriesChange();
        foreach (var cell in cells)
            ClearCell(cell);
        CallInventoriesChanged();
    }

    public bool CheckSplit(int inventoryIndex, int cellIndex) =>
        CellAt(inventoryIndex, cellIndex) is { Stack: { } stack, Description.IsWritable: true }
        && stack.GetAmount() > 1
        && FindEmptyCell(stack, writableOnly: true) is not null;

    public void Split(int inventoryIndex, int cellIndex)
    {
        CallInventoriesChange();
        if (!CheckSplit(inventoryIndex, cellIndex))
            return;
        var stack = CellAt(inventoryIndex, cellIndex).Stack!;
        var target = FindEmptyCell(stack, writableOnly: true)!.Cell;
        var amount = stack.GetAmount();
        var half = stack.Clone();
        stack.ChangeAmount(-amount / 2);
        half.ChangeAmount(amount / 2 - amount);
        target.Add(half);
        CallInventoriesChanged();
    }

    public bool CheckDragItemTo(
        int fromInventoryIndex,
        int fromCellIndex,
        IInventories toInventories,
        int toInventoryIndex,
        int toCellIndex
    ) =>
        CheckDragItemTo(
            CellAt(fromInventoryIndex, fromCellIndex),
            toInventories.InventoryParts[toInventoryIndex].Cells[toCellIndex]
        );

    public bool CheckDragItemTo(IInventoryCell cellFrom, IInventoryCell cellTo)
    {
        if (
            cellFrom.Stack is not { } stack
            || !cellFrom.CheckRemove(cellTo)
            || !cellTo.Description.IsWritable
            || !cellTo.Check(stack)
        )
            return false;
        if (cellTo.Stack is not { } other)
            return true;
        // Stacks that cannot merge are swapped.
        return cellTo.CheckRemove(cellFrom)
            && cellFrom.Check(other)
            && (other.CheckMerge(stack) || cellFrom.Description.IsWritable);
    }

    public void DragItemTo(
        int fromInventoryIndex,
        int fromCellIndex,
        IInventories toInventories,
        int toInventoryIndex,
        int toCellIndex,
        bool create
    )
    {
        var isOtherContainer = toInventories != this;
        CallInventoriesChange();
        if (isOtherContainer)
            toInventories.CallInventoriesChange();

        var from = CellAt(fromInventoryIndex, fromCellIndex);
        var to = toInventories.InventoryParts[toInventoryIndex].Cells[toCellIndex];
        if (from.Stack is not { } stack || to.Stack is not { } other || !other.CheckMerge(stack))
            Swap(from, to);
        else
        {
            other.Merge(stack);
            if (stack.IsEmpty || isOtherContainer && create && toInventories.Add(stack).Result)
                RemoveStack(fromInventoryIndex, fromCellIndex);
        }

        CallInventoriesChanged();
        if (isOtherContainer)
            toInventories.CallInventoriesChanged();
    }

    public bool TryMoveTo(IInventories inventoryTo, double durabilityModifier)
    {
        if (inventoryTo.FreeCellsCount() < OccupiedCellsCount())
            return false;
        foreach (var cell in cells)
        {
            if (cell.Stack is not { } stack)
                continue;
            var durable = stack as IDurabilityInventoryStack;
            durable?.ReduceDurabilityByFractionOfMax(durabilityModifier);
            if (durable is { IsBroken: true } || inventoryTo.Add(stack).Result)
                ClearCell(cell);
        }
        return IsEmpty;
    }

    public int CellsCount() => cells.Length;

    public int CellsCount(int inventoryIndex) => parts[inventoryIndex].Cells.Count;

    public int CellsCount(IInventoryStack stack)
    {
        var count = 0;
        foreach (var cell in cells)
            if (cell.Check(stack))
                count++;
        return count;
    }

    public int OccupiedCellsCount()
    {
        var count = 0;
        foreach (var cell in cells)
            if (!cell.IsEmpty)
                count++;
        return count;
    }

    public int OccupiedCellsCount(IInventoryStack stack)
    {
        var count = 0;
        foreach (var cell in cells)
            if (!cell.IsEmpty && cell.Check(stack))
                count++;
        return count;
    }

    public int OccupiedCellsCount(int inventoryIndex) => parts[inventoryIndex].Cells.Count(cell => !cell.IsEmpty);

    public int FreeCellsCount() => CellsCount() - OccupiedCellsCount();

    public int FreeCellsCount(int inventoryIndex) => CellsCount(inventoryIndex) - OccupiedCellsCount(inventoryIndex);

    public int FreeCellsCount(IInventoryStack stack) => CellsCount(stack) - OccupiedCellsCount(stack);

    public void Serialize(ISerializeWriter writer) => Serialize(writer, []);

    /// <summary>Writes the parts of another container before its own.</summary>
    public void Serialize(ISerializeWriter writer, IEnumerable<IInventory> first)
    {
        var position = 0;
        writer.WriteDictionaryStart();
        foreach (var part in first.Concat(parts))
            writer.WriteKeyValue(NextKey(), part);
        foreach (var part in unknown)
            writer.WriteKey(NextKey()).WriteDict(part);
        writer.WriteDictionaryEnd();

        string NextKey() => position++.ToString(CultureInfo.InvariantCulture);
    }

    void AttachPart(IInventory part)
    {
        parts.Add(part);
        CollectCells();
        part.Changed += OnInventoryChanged;
    }

    void CollectCells() => cells = [.. parts.SelectMany(part => part.Cells)];

    void OnInventoryChanged(IInventory part) => CallInventoriesChanged();

    IInventoryCell CellAt(int inventoryIndex, int cellIndex) => parts[inventoryIndex].Cells[cellIndex];

    InventoryCellInfo? FindEmptyCell(IInventoryStack stack, bool writableOnly)
    {
        for (var i = 0; i < parts.Count; i++)
        for (var j = 0; j < parts[i].Cells.Count; j++)
        {
            var cell = parts[i].Cells[j];
            if (cell.IsEmpty && cell.Check(stack) && (cell.Description.IsWritable || !writableOnly))
                return new InventoryCellInfo(i, j, cell);
        }
        return null;
    }

    static void TopUp(IInventoryCell cell, IInventoryStack stack)
    {
        if (!stack.IsEmpty && cell.Stack is { } held && cell.Check(stack) && held.CheckMerge(stack))
            held.Merge(stack);
    }

    InventoriesAddInfo AddRemainder(IInventoryStack stack, bool writableOnly)
    {
        var hasMerged = stack.IsEmpty;
        var target = hasMerged ? null : FindEmptyCell(stack, writableOnly);
        target?.Cell.Add(stack);
        CallInventoriesChanged();
        return new InventoriesAddInfo(hasMerged || target is not null, target);
    }

    /// <summary>Returns the free space in the cell's stack, or -1 if it cannot take the item.</summary>
    static int FreeSpaceIn(IInventoryCell cell, IInventoryStack stack) =>
        cell.Stack is { } held && held.Id == stack.Id && cell.Check(stack) ? held.MaxAmount - held.GetAmount() : -1;

    void Remove(Predicate<IInventoryStack> matches, int amount)
    {
        CallInventoriesChange();
        foreach (var cell in cells)
        {
            if (amount < 1)
                break;
            if (cell.Stack is not { } stack || !matches(stack))
                continue;
            var held = stack.GetAmount();
            if (amount < held)
                stack.ChangeAmount(-amount);
            else
                cell.Clear();
            amount -= held;
        }
        CallInventoriesChanged();
    }

    static void Swap(IInventoryCell from, IInventoryCell to)
    {
        // A workbench may have used it up at this moment.
        if (from.Stack is not { } stack)
            return;
        from.Clear();
        if (to.Stack is { } other)
        {
            to.Clear();
            from.Add(other);
        }
        to.Add(stack);
    }

    static void ClearCell(IInventoryCell cell)
    {
        if (!cell.IsEmpty)
            cell.Clear();
    }
}
