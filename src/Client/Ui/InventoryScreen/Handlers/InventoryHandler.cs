using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Handlers;

/// <summary>
/// Turns the gestures reported to an <see cref="InventoryViewModel"/> into inventory operations: selection, double click,
/// and drag and drop. A screen creates one when it opens and disposes it when it closes.
/// </summary>
public class InventoryHandler : IDisposable
{
    readonly DragAndDropCellController dragItem;
    readonly ScrollView? lootScroll;
    HashSet<string> ignoredIds = [];

    /// <param name="lootInventories">The inventories shown beside the backpack, if any.</param>
    public InventoryHandler(
        GameManager manager,
        InventoryViewModel viewModel,
        DragAndDropCellController dragItem,
        ScrollView? lootScroll,
        IInventories? lootInventories,
        bool useDoubleClick
    )
    {
        (Manager, ViewModel, LootInventories) = (manager, viewModel, lootInventories);
        (this.dragItem, this.lootScroll) = (dragItem, lootScroll);
        Character = manager.Player!.Character;
        Equipment = Character.Equip;
        viewModel.UsesDoubleClick = useDoubleClick;
        UntilDisposed.OnSelected(viewModel.CurrentSelected, OnSelected);
        UntilDisposed.OnSelected(viewModel.CurrentDoubleClick, OnDoubleClicked);
        UntilDisposed.OnSelected(viewModel.CurrentDragBegin, OnDragBegin);
        UntilDisposed.OnSelected(viewModel.CurrentDrag, OnDrag);
        UntilDisposed.OnSelected(viewModel.CurrentDrop, OnDrop);
        UntilDisposed.OnSelected(viewModel.CurrentDragEnd, OnDragEnd);
        UntilDisposed.OnSelected(viewModel.ScrollDragBegin, ForwardScroll);
        UntilDisposed.OnSelected(viewModel.ScrollDrag, ForwardScroll);
        UntilDisposed.OnSelected(viewModel.ScrollDragEnd, ForwardScroll);
    }

    /// <summary>Raised after a drop, with the source, the target, the item id and the amount that moved.</summary>
    public event Action<IInventories, IInventories, string, int>? ItemDroped;

    /// <summary>Raised for a refused drop, with the source and target inventories and cells.</summary>
    public event Action<IInventories, IInventories, IInventoryCell, IInventoryCell>? ItemDropFailed;

    /// <summary>Raised when a gesture touches a stack on the ignore list.</summary>
    public event Action<IInventoryCell>? CellIgnored;

    /// <summary>Raised for a stack that did not fit into the backpack.</summary>
    public event Action<IInventoryStack>? LootTakeFailed;

    /// <summary>The equipment that the "equip" button fills, by default the player's own.</summary>
    public IInventories Equipment { get; set; }

    protected Cleanup UntilDisposed { get; } = new();

    protected GameManager Manager { get; }

    protected InventoryViewModel ViewModel { get; }

    protected CharacterModel Character { get; }

    protected IInventories Backpack => Character.Inventories;

    protected IInventories? LootInventories { get; }

    /// <summary>Makes these items inert: they cannot be moved, swapped, used or deleted.</summary>
    public void SetIgnorList(params IEnumerable<string> stackIds) => ignoredIds = [.. stackIds];

    /// <summary>Tests the ignore list and raises <see cref="CellIgnored"/> on a hit.</summary>
    /// <param name="reportedCell">The cell to report instead of the tested one.</param>
    public bool CheckIgnore(IInventoryCell? cell, IInventoryCell? reportedCell = null)
    {
        if (!IsIgnored(cell))
            return false;
        CellIgnored?.Invoke(reportedCell ?? cell!);
        return true;
    }

    /// <summary>Returns the equipment cell with the highest priority for the stack; the first wins a tie.</summary>
    public TagInventoryCell? FindEquipInventoryCell(IInventoryStack stack) =>
        Equipment
            .Cells.OfType<TagInventoryCell>()
            .Where(cell => cell.Check(stack) && cell.GetPriority(stack.Id) >= 0)
            .MaxBy(cell => cell.GetPriority(stack.Id));

    public virtual void Dispose()
    {
        ViewModel.EndDrag();
        ViewModel.Deselected = null;
        ViewModel.CurrentSelected.Item = null;
        UntilDisposed.Dispose();
    }

    protected bool IsIgnored(IInventoryCell? cell) => cell?.Stack is { } stack && ignoredIds.Contains(stack.Id);

    protected InventoryCellController? ViewOf(IInventoryCell? cell) =>
        cell is null ? null : ViewModel.Slots.GetValueOrDefault(cell);

    protected virtual void OnSelected(
        Selection<IInventoryCell> selection,
        IInventoryCell? oldCell,
        IInventoryCell? newCell
    )
    {
        if (newCell is not null)
            ViewModel.Deselected = null;
        ViewOf(oldCell)?.SetSelect(false);
        ViewOf(selection.Item)?.SetSelect(true);
    }

    /// <summary>Moves a non-empty cell's stack between the backpack and the other inventories.</summary>
    protected virtual void OnDoubleClick(InventoryCellController view)
    {
        if ((view.Inventories == Backpack ? LootInventories : Backpack) is not { } target)
            return;
        if (Transfer(view.Inventories, view.CellModel!, target) > 0)
            Manager.PlaySound(UiSounds.TakeLoot);
        else
            OnTransferRefused(target);
    }

    /// <summary>Called when a transfer moved nothing.</summary>
    protected virtual void OnTransferRefused(IInventories target) { }

    protected virtual bool CanDrop(InventoryCellController source, InventoryCellController target) =>
        source.CheckDragTo(target);

    /// <param name="create">Lets the remainder of a merge go to other cells of the target's inventories.</param>
    protected virtual void DropItem(InventoryCellController source, InventoryCellController target, bool create)
    {
        var (from, to) = (source.Inventories, target.Inventories);
        var (sourceCell, targetCell) = (source.CellModel!, target.CellModel!);
        var stack = sourceCell.Stack!;
        var amount = stack.GetAmount();
        source.DragTo(target, create);
        ItemDroped?.Invoke(from, to, stack.Id, amount - RemainingAmount(sourceCell, stack));
        ViewModel.CurrentSelected.Item = ViewOf(targetCell) is null || targetCell.IsEmpty ? null : targetCell;
    }

    /// <summary>
    /// Moves as much of a cell's stack as fits into the target, and returns that amount. A stack on its way into the backpack
    /// fills the quick slots first.
    /// </summary>
    protected int Transfer(IInventories from, IInventoryCell cell, IInventories to)
    {
        if (cell.Stack is not { } stack || CheckIgnore(cell) || !cell.CheckRemove(null))
            return 0;
        var amount = stack.GetAmount();
        if (to == Backpack && from != Character.Equip && stack is LimitedInventoryStack)
            stack.ChangeAmount(Character.FillQuickSlots(stack.Id, amount) - amount);
        if (to.AddToWritable(stack).Result)
            from.RemoveStack(stack);
        else if (to == Backpack)
            LootTakeFailed?.Invoke(stack);
        return amount - RemainingAmount(cell, stack);
    }

    static int RemainingAmount(IInventoryCell cell, IInventoryStack stack) =>
        cell.Stack == stack ? stack.GetAmount() : 0;

    void OnDoubleClicked(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? cell)
    {
        if (ViewOf(cell) is not { CellModel.IsEmpty: false } view || CheckIgnore(cell))
            return;
        try
        {
            OnDoubleClick(view);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "InventoryHandler::OnDoubleClickError");
        }
    }

    void OnDragBegin(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? cell)
    {
        if (ViewOf(cell) is not { } view)
            return;
        ViewModel.Deselected = null;
        if (CheckIgnore(cell))
        {
            selection.Item = null;
            return;
        }
        dragItem.Init(view.Container);
        dragItem.SetActive(true);
        view.SetEnabled(false);
    }

    void OnDrag(Selection<PointerEvent> selection, PointerEvent? previous, PointerEvent? pointer)
    {
        if (pointer is not null)
            dragItem.MoveTo(pointer.Position);
    }

    void OnDrop(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? cell)
    {
        if (
            ViewOf(ViewModel.CurrentDragBegin.Item) is not { CellModel.IsEmpty: false } source
            || ViewOf(cell) is not { } target
            || source == target
            || CheckIgnore(cell)
        )
            return;
        if (CanDrop(source, target))
            DropItem(source, target, create: true);
        else
            ItemDropFailed?.Invoke(source.Inventories, target.Inventories, source.CellModel!, cell!);
    }

    void OnDragEnd(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? cell)
    {
        ViewOf(cell)?.SetEnabled(true);
        dragItem.SetActive(false);
    }

    void ForwardScroll(Selection<PointerEvent> channel, PointerEvent? previous, PointerEvent? pointer)
    {
        if (channel == ViewModel.ScrollDragBegin)
            lootScroll?.BeginDrag(pointer!);
        else if (channel == ViewModel.ScrollDrag)
            lootScroll?.Drag(pointer!);
        else
            lootScroll?.EndDrag(pointer!);
    }
}
