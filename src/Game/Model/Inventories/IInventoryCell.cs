using Emberhold.Framework.Core;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Inventories;

public delegate void InventoryCellHandler(IInventoryCell cell);

public delegate void InventoryCellAddStackHandler(IInventoryCell cell, IInventoryStack stack);

public delegate void InventoryCellRemoveStackHandler(IInventoryCell cell, IInventoryStack stack);

/// <summary>A place for one stack. Its kind decides what may lie there.</summary>
public interface IInventoryCell : ITyped, IIdentified, IModel
{
    event InventoryCellHandler? Changed;

    event InventoryCellAddStackHandler? StackAdded;

    event InventoryCellRemoveStackHandler? StackRemoved;

    /// <summary>The <see cref="IInventory.Index"/> of the part in which it was built.</summary>
    int InventoryIndex { get; }

    IInventoryStack? Stack { get; }

    InventoryCellDescription Description { get; }

    /// <summary>The owner. Chests and the like have none.</summary>
    IEntity? Entity { get; }

    bool IsEmpty { get; }

    /// <summary>Whether such a stack may lie here, be the cell empty or not.</summary>
    bool Check(IInventoryStack stack);

    /// <summary>Puts a copy of the stack into the empty cell.</summary>
    void Add(IInventoryStack stack);

    /// <summary>Whether the stack may leave, towards the other cell if there is one.</summary>
    bool CheckRemove(IInventoryCell? other);

    /// <summary>Drops the stack, which has to be there.</summary>
    void Clear();

    /// <summary>How much this cell wants such a stack.</summary>
    int GetPriority(string stackId);

    bool CheckAccessible();

    /// <summary>Puts the stack of one cell into another, in the place of what lies there.</summary>
    /// <param name="clearFrom">Take it out of the first cell; otherwise it stays there as well.</param>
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
