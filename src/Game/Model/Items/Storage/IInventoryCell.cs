using Emberhold.Framework.Core;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Items.Storage;

public delegate void InventoryCellHandler(IInventoryCell cell);

public delegate void InventoryCellAddStackHandler(IInventoryCell cell, IInventoryStack stack);

public delegate void InventoryCellRemoveStackHandler(IInventoryCell cell, IInventoryStack stack);

/// <summary>A slot for one stack. Its type determines which items it accepts.</summary>
public interface IInventoryCell : ITyped, IIdentified, IModel
{
    event InventoryCellHandler? Changed;

    event InventoryCellAddStackHandler? StackAdded;

    event InventoryCellRemoveStackHandler? StackRemoved;

    /// <summary>The <see cref="IInventory.Index"/> of the owning part.</summary>
    int InventoryIndex { get; }

    IInventoryStack? Stack { get; }

    InventoryCellDescription Description { get; }

    /// <summary>The owner; null for containers such as chests.</summary>
    IEntity? Entity { get; }

    bool IsEmpty { get; }

    /// <summary>Checks whether the cell accepts the stack, ignoring its current contents.</summary>
    bool Check(IInventoryStack stack);

    /// <summary>Puts a copy of the stack into the empty cell.</summary>
    void Add(IInventoryStack stack);

    /// <summary>Checks whether the stack may be removed, or moved to the other cell if one is given.</summary>
    bool CheckRemove(IInventoryCell? other);

    /// <summary>Removes the stack. The cell must not be empty.</summary>
    void Clear();

    /// <summary>Returns the cell's priority as a destination for the item.</summary>
    int GetPriority(string stackId);

    bool CheckAccessible();

    /// <summary>Puts one cell's stack into another cell, replacing its contents.</summary>
    /// <param name="clearFrom">True to move the stack, false to copy it.</param>
    static void MoveAndReplaceStack(IInventoryCell fromCell, IInventoryCell? toCell, bool clearFrom)
    {
        if (fromCell.Stack is not { } stack)
            return;
        if (clearFrom)
            fromCell.Clear();
        if (toCell is null)
            return;
        if (!toCell.IsEmpty)
            toCell.Clear();
        toCell.Add(stack);
    }
}
