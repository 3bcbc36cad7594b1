using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen;

/// <summary>The shared state of a set of inventory grids: cell views write gestures to it and a handler reacts.</summary>
public sealed class InventoryViewModel : IInventorySelection
{
    /// <summary>The view of every bound cell.</summary>
    public Dictionary<IInventoryCell, InventoryCellController> Slots { get; } = [];

    /// <summary>Written when a displayed stack appears, disappears or changes its amount.</summary>
    public Selection<IInventoryStack> ResourceChanged { get; } = new();

    public Selection<IInventoryCell> CurrentSelected { get; } = new();

    /// <summary>
    /// The cell that the last click deselected. The keys still act on its stack until that leaves the cell or a drag begins.
    /// </summary>
    public IInventoryCell? Deselected { get; set; }

    public Selection<IInventoryCell> CurrentDoubleClick { get; } = new();

    /// <summary>The cell that a drag was released over; written before <see cref="CurrentDragEnd"/>.</summary>
    public Selection<IInventoryCell> CurrentDrop { get; } = new();

    /// <summary>The cell whose stack is being dragged; null outside a drag.</summary>
    public Selection<IInventoryCell> CurrentDragBegin { get; } = new();

    /// <summary>The cell on which the finished drag began.</summary>
    public Selection<IInventoryCell> CurrentDragEnd { get; } = new();

    /// <summary>Written at every move of a dragged stack; null outside a drag.</summary>
    public Selection<PointerEvent> CurrentDrag { get; } = new();

    // A drag on a cell that scrolls the list instead of moving a stack.

    public Selection<PointerEvent> ScrollDragBegin { get; } = new();

    public Selection<PointerEvent> ScrollDrag { get; } = new();

    public Selection<PointerEvent> ScrollDragEnd { get; } = new();

    /// <summary>Whether the open screen moves a stack on a double click.</summary>
    public bool UsesDoubleClick { get; set; }

    public bool IsDragging => CurrentDragBegin.Item is not null;

    /// <summary>Ends the drag in progress, if any, without moving anything.</summary>
    public void EndDrag()
    {
        if (CurrentDragBegin.Item is not { } cell)
            return;
        CurrentDragEnd.Item = cell;
        CurrentDrag.Item = null;
        CurrentDragBegin.Item = null;
    }

    public bool TryGetCellScope(IInventoryCell cell, out UiAssistScope scope)
    {
        var isBound = Slots.TryGetValue(cell, out var view);
        scope = view?.AssistScope ?? UiAssistScope.PlayerInventory;
        return isBound;
    }
}
