using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Items.Storage;

public delegate void InventoriesChangedHandler(IInventories inventories);

public delegate void InventoriesAddInventoryHandler(IInventories inventories, IInventory inventory);

public delegate void InventoriesRemoveInventoryHandler(IInventories inventories, IInventory inventory);

/// <summary>The result of <see cref="IInventories.Add"/>.</summary>
/// <param name="Result">True if everything fit; otherwise the remainder stays in the caller's stack.</param>
/// <param name="AddedCellInfo">The cell that received a new stack, or null.</param>
public readonly record struct InventoriesAddInfo(bool Result, InventoryCellInfo? AddedCellInfo = null);

/// <summary>A cell with its part index and its index within the part.</summary>
public sealed record InventoryCellInfo(int PartIndex, int CellIndex, IInventoryCell Cell);

/// <summary>
/// A container of items, such as a bag or the equipment: parts hold cells, and cells hold stacks. Parts and cells are
/// addressed by their current index. Searches run in part order, then cell order.
/// </summary>
public interface IInventories : IModel
{
    /// <summary>Raised before a change.</summary>
    event InventoriesChangedHandler? InventoryChange;

    /// <summary>Raised after a change, and additionally for each affected cell.</summary>
    event InventoriesChangedHandler? InventoryChanged;

    event InventoriesAddInventoryHandler? InventoryAdded;

    event InventoriesRemoveInventoryHandler? InventoryRemoved;

    IReadOnlyList<IInventory> InventoryParts { get; }

    /// <summary>A snapshot of the cells of all parts, safe to iterate while parts are added or removed.</summary>
    IReadOnlyList<IInventoryCell> Cells { get; }

    bool IsEmpty { get; }

    /// <summary>Returns the live stacks, not copies.</summary>
    List<T> GetStacksById<T>(string stackId)
        where T : IInventoryStack;

    /// <summary>Returns the live stacks with an item tag, skipping tag cells whose tag is in the ignore list.</summary>
    List<T> GetStacksByTag<T>(string itemTag, IReadOnlyCollection<string>? ignoreTags)
        where T : IInventoryStack;

    /// <summary>Checks that the other parts have at least as many cells as are occupied now.</summary>
    bool CheckRemoveInventory(int index);

    void AddInventory(IInventory inventory);

    /// <summary>Removes the part together with its contents.</summary>
    void RemoveInventory(int index);

    void RemoveInventories();

    /// <summary>Checks whether any writable cell, empty or not, accepts the stack.</summary>
    bool CheckAddStack(IInventoryStack stack);

    bool CheckStackAmount(string stackId, int amount);

    bool CheckStackOrder(IInventoryItemOrder itemOrder);

    /// <summary>
    /// Tops up stacks of the same item, then copies the remainder into an empty cell. Merging reduces the given stack;
    /// no cell keeps a reference to it.
    /// </summary>
    InventoriesAddInfo Add(IInventoryStack stack);

    /// <summary>Returns all stacks except those of the excluded items.</summary>
    List<IInventoryStack> GetLoot(IReadOnlySet<string> disableDrop);

    /// <summary>Removes up to the given amount.</summary>
    void RemoveStackAmount(string stackId, int amount);

    void RemoveStackByOrder(IInventoryItemOrder itemOrder);

    bool CheckRemoveStack(int inventoryIndex, int cellIndex);

    void RemoveStack(int inventoryIndex, int cellIndex);

    /// <summary>Removes this stack instance, if present.</summary>
    void RemoveStack(IInventoryStack stack);

    bool CheckSplit(int inventoryIndex, int cellIndex);

    /// <summary>Moves half of the stack, rounded down, into a free cell.</summary>
    void Split(int inventoryIndex, int cellIndex);

    bool CheckDragItemTo(
        int fromInventoryIndex,
        int fromCellIndex,
        IInventories toInventories,
        int toInventoryIndex,
        int toCellIndex
    );

    bool CheckDragItemTo(IInventoryCell cellFrom, IInventoryCell cellTo);

    /// <summary>Merges a stack into the target cell's stack, or swaps the two.</summary>
    /// <param name="create">Allows the overflow to go to other cells of the target inventories.</param>
    void DragItemTo(
        int fromInventoryIndex,
        int fromCellIndex,
        IInventories toInventories,
        int toInventoryIndex,
        int toCellIndex,
        bool create
    );

    /// <summary>Checks whether the whole stack fits into a single existing stack.</summary>
    bool CheckMerge(IInventoryStack stack);

    int CellsCount();

    int CellsCount(int inventoryIndex);

    /// <summary>Counts the cells that accept the stack.</summary>
    int CellsCount(IInventoryStack stack);

    int OccupiedCellsCount();

    int OccupiedCellsCount(IInventoryStack stack);

    int OccupiedCellsCount(int inventoryIndex);

    int FreeCellsCount();

    int FreeCellsCount(int inventoryIndex);

    int FreeCellsCount(IInventoryStack stack);

    /// <summary>Returns how many more units of the stack's item fit.</summary>
    int StackAmountFreeSpace(IInventoryStack stack);

    void ClearCells();

    int StackAmount(string stackId);

    int StackAmount(IInventoryItemOrder itemOrder);

    /// <summary>Raises <see cref="InventoryChange"/>; for callers that modify cells directly.</summary>
    void CallInventoriesChange();

    void CallInventoriesChanged();

    /// <summary>Changes the amount in one cell, if it holds that item.</summary>
    void AddStackAmount(string stackId, int addAmount, int partId, int cellId);

    /// <summary>Moves all stacks, reducing durability by the given fraction of the maximum.</summary>
    /// <returns>False if anything was left behind. Nothing moves when the target has too few free cells.</returns>
    bool TryMoveTo(IInventories inventoryTo, double durabilityModifier);

    /// <summary>Like <see cref="Add"/>, but uses only writable cells.</summary>
    InventoriesAddInfo AddToWritable(IInventoryStack stack);
}
