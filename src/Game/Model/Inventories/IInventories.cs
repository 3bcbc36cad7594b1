using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories;

public delegate void InventoriesChangedHandler(IInventories inventories);

public delegate void InventoriesAddInventoryHandler(IInventories inventories, IInventory inventory);

public delegate void InventoriesRemoveInventoryHandler(IInventories inventories, IInventory inventory);

/// <summary>What <see cref="IInventories.Add"/> came to.</summary>
/// <param name="Result">Everything found room. Otherwise the rest is still in the stack of the caller.</param>
/// <param name="AddedCellInfo">The cell that got a new stack, if one did.</param>
public readonly record struct InventoriesAddInfo(bool Result, InventoryCellInfo? AddedCellInfo = null);

/// <summary>A cell and its place: that of the part, and that of the cell in it.</summary>
public sealed record InventoryCellInfo(int PartIndex, int CellIndex, IInventoryCell Cell);

/// <summary>
/// Everything that an owner holds in one place, such as his bag or what he wears: parts with cells with stacks. Parts and
/// cells are named by their present places. Every search goes through the parts in order, and through the cells of each.
/// </summary>
public interface IInventories : IModel
{
    /// <summary>Comes before a change, for whoever has to finish something first.</summary>
    event InventoriesChangedHandler? InventoryChange;

    /// <summary>Comes after a change, and once more for each cell that it touched.</summary>
    event InventoriesChangedHandler? InventoryChanged;

    event InventoriesAddInventoryHandler? InventoryAdded;

    event InventoriesRemoveInventoryHandler? InventoryRemoved;

    IReadOnlyList<IInventory> InventoryParts { get; }

    /// <summary>Those of all parts, as they are now: whoever walks them is not disturbed when a part comes or goes.</summary>
    IReadOnlyList<IInventoryCell> Cells { get; }

    bool IsEmpty { get; }

    /// <summary>The stacks themselves, not copies.</summary>
    List<T> GetStacksById<T>(string stackId)
        where T : IInventoryStack;

    /// <summary>The same by a tag of the item, without what lies in cells for one of the other tags.</summary>
    List<T> GetStacksByTag<T>(string itemTag, IReadOnlyCollection<string>? ignoreTags)
        where T : IInventoryStack;

    /// <summary>Whether as many cells as are needed would be left without that part.</summary>
    bool CheckRemoveInventory(int index);

    void AddInventory(IInventory inventory);

    /// <summary>What lies in the part goes with it.</summary>
    void RemoveInventory(int index);

    void RemoveInventories();

    /// <summary>Whether the player may put such a stack into any cell, be it empty or not.</summary>
    bool CheckAddStack(IInventoryStack stack);

    bool CheckStackAmount(string stackId, int amount);

    bool CheckStackOrder(IInventoryItemOrder itemOrder);

    /// <summary>
    /// Fills up the stacks of the same item and puts the rest into an empty cell. The given stack shrinks, and no cell
    /// keeps it.
    /// </summary>
    InventoriesAddInfo Add(IInventoryStack stack);

    /// <summary>Every stack but those of some items.</summary>
    List<IInventoryStack> GetLoot(IReadOnlySet<string> disableDrop);

    /// <summary>Removes as much as there is, up to the amount.</summary>
    void RemoveStackAmount(string stackId, int amount);

    void RemoveStackByOrder(IInventoryItemOrder itemOrder);

    bool CheckRemoveStack(int inventoryIndex, int cellIndex);

    void RemoveStack(int inventoryIndex, int cellIndex);

    /// <summary>Removes this very stack, if it is here.</summary>
    void RemoveStack(IInventoryStack stack);

    bool CheckSplit(int inventoryIndex, int cellIndex);

    /// <summary>Puts the smaller half of the stack into a free cell.</summary>
    void Split(int inventoryIndex, int cellIndex);

    bool CheckDragItemTo(
        int fromInventoryIndex,
        int fromCellIndex,
        IInventories toInventories,
        int toInventoryIndex,
        int toCellIndex
    );

    bool CheckDragItemTo(IInventoryCell cellFrom, IInventoryCell cellTo);

    /// <summary>Merges a stack into that of another cell, or exchanges the two.</summary>
    /// <param name="create">What does not fit into the cell may go elsewhere in the other inventories.</param>
    void DragItemTo(
        int fromInventoryIndex,
        int fromCellIndex,
        IInventories toInventories,
        int toInventoryIndex,
        int toCellIndex,
        bool create
    );

    /// <summary>Whether the whole stack fits into one of the stacks.</summary>
    bool CheckMerge(IInventoryStack stack);

    int CellsCount();

    int CellsCount(int inventoryIndex);

    /// <summary>The cells in which such a stack may lie.</summary>
    int CellsCount(IInventoryStack stack);

    int OccupiedCellsCount();

    int OccupiedCellsCount(IInventoryStack stack);

    int OccupiedCellsCount(int inventoryIndex);

    int FreeCellsCount();

    int FreeCellsCount(int inventoryIndex);

    int FreeCellsCount(IInventoryStack stack);

    /// <summary>How much of the item of this stack still fits.</summary>
    int StackAmountFreeSpace(IInventoryStack stack);

    void ClearCells();

    int StackAmount(string stackId);

    int StackAmount(IInventoryItemOrder itemOrder);

    /// <summary>Raises <see cref="InventoryChange"/> for whoever changes the cells himself.</summary>
    void CallInventoriesChange();

    void CallInventoriesChanged();

    /// <summary>Changes the amount in one cell, if it holds that item.</summary>
    void AddStackAmount(string stackId, int addAmount, int partId, int cellId);

    /// <summary>Moves everything, and wears what can be worn by that part of its durability.</summary>
    /// <returns>
    /// False when something stayed here: everything, if there are too few free cells, or else what no cell would take.
    /// </returns>
    bool TryMoveTo(IInventories inventoryTo, double durabilityModifier);

    /// <summary>Like <see cref="Add"/>, but only where the player may put something himself.</summary>
    InventoriesAddInfo AddToWritable(IInventoryStack stack);
}
