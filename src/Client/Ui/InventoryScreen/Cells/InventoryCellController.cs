using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Ui.InventoryScreen.Stacks;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.ModelViews;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>
/// The view of one inventory slot. It is unbound, bound to a cell, or sealed: a spare slot that only passes scrolling on.
/// <see cref="InventoryCellGestures"/> on the same object turns pointer events into view model writes.
/// </summary>
public class InventoryCellController : ControllerBase
{
    /// <summary>A scroll trigger for slots that are not in a scrolling list.</summary>
    public const int NoScrolling = int.MaxValue;

    bool isActive;
    bool isLocked;
    bool isSelected;
    bool showsStack;
    bool showTooltip;
    int scrollTrigger = NoScrolling;

    /// <summary>Raised by a single click on a non-empty slot.</summary>
    public event Action<InventoryCellController>? OnSelected;

    public InventoryCellContainer Container { get; set; } = null!;

    /// <summary>Where guidance finds the item; null for a slot into which the player puts something, such as a station's.</summary>
    public UiAssistScope? AssistScope { get; set; }

    public GameManager Manager { get; private set; } = null!;

    /// <summary>Null while unbound.</summary>
    public InventoryViewModel? ViewModel { get; private set; }

    public IInventories Inventories { get; private set; } = null!;

    /// <summary>Null while unbound or sealed.</summary>
    public IInventoryCell? CellModel { get; private set; }

    public IStackController? StackController { get; private set; }

    public bool Highlighted { get; private set; }

    /// <summary>The cell's current indices; they change when an earlier part of the inventories is removed.</summary>
    public InventoryCellInfo? Location => CellModel is null ? null : Inventories.Locate(CellModel);

    public bool AcceptsGestures => CellModel is not null && isActive && !isLocked;

    /// <summary>Whether a vertical drag scrolls the list instead of moving the stack.</summary>
    public bool NeedScroll => ViewModel is not null && scrollTrigger < Inventories.CellsCount();

    /// <summary>Binds and activates the slot and registers it in the view model. A bound slot keeps its binding.</summary>
    /// <param name="scrollTrigger">The number of cells above which the list scrolls.</param>
    public void Init(
        GameManager manager,
        InventoryViewModel viewModel,
        IInventories inventories,
        IInventoryCell cell,
        int scrollTrigger = NoScrolling,
        bool showTooltip = true
    )
    {
        if (CellModel is not null)
            return;
        viewModel.Slots.Add(cell, this);
        SealedInit(manager, viewModel, inventories, scrollTrigger);
        (CellModel, this.showTooltip, isActive) = (cell, showTooltip, true);
        cell.StackAdded += OnStackChanged;
        cell.StackRemoved += OnStackChanged;
        manager.ModelView.SecondsRate.OnTick += UpdateStack;
        if (cell is TagInventoryCell)
            viewModel.CurrentDragBegin.Selected += OnDragSourceChanged;
        UpdateCell();
        CallInited();
        OnBound(cell);
    }

    public void SealedInit(
        GameManager manager,
        InventoryViewModel viewModel,
        IInventories inventories,
        int scrollTrigger
    )
    {
        if (CellModel is not null)
            return;
        (Manager, ViewModel, Inventories, this.scrollTrigger) = (manager, viewModel, inventories, scrollTrigger);
        Container.Root.Active = true;
        Refresh();
    }

    protected sealed override void OnDispose()
    {
        if (CellModel is { } cell)
        {
            OnUnbinding(cell);
            cell.StackAdded -= OnStackChanged;
            cell.StackRemoved -= OnStackChanged;
            Manager.ModelView.SecondsRate.OnTick -= UpdateStack;
            ViewModel!.CurrentDragBegin.Selected -= OnDragSourceChanged;
            Deselect();
            ViewModel.Slots.Remove(cell);
            ReleaseStack();
        }
        (CellModel, ViewModel) = (null, null);
        isActive = isLocked = isSelected = Highlighted = false;
        Refresh();
    }

    /// <summary>An inactive slot looks blocked and ignores gestures.</summary>
    public void SetActive(bool state) => Set(ref isActive, state);

    /// <summary>Locks the slot: it looks blocked, shows its lock and ignores gestures.</summary>
    public void SetDisabledSprite(bool state) => Set(ref isLocked, state);

    /// <param name="nameTerm">The slot's name; its tooltip adds how to open it.</param>
    protected void SetLocked(bool state, string nameTerm)
    {
        SetDisabledSprite(state);
        Container.Tooltip?.Terms = state ? (nameTerm, $"{nameTerm}_locked") : null;
    }

    public void SetSelect(bool state) => Set(ref isSelected, state);

    /// <summary>False makes the slot look empty while its stack is being dragged.</summary>
    public void SetEnabled(bool state)
    {
        StackController?.SetEnabled(state);
        Set(ref showsStack, state && StackController is not null);
    }

    public void CallSelected() => OnSelected?.Invoke(this);

    public bool CheckDragTo(InventoryCellController target) =>
        target != this
        && target.AcceptsGestures
        && (
            Inventories.CheckDragItemTo(CellModel!, target.CellModel!)
            || BackpackSwap.Check(CellModel!, target.CellModel!)
        );

    /// <summary>Merges the stack into the target's, or swaps the two. Check with <see cref="CheckDragTo"/> first.</summary>
    /// <param name="create">Lets the remainder of a merge go to other cells of the target's inventories.</param>
    public void DragTo(InventoryCellController target, bool create)
    {
        if (BackpackSwap.Check(CellModel!, target.CellModel!))
        {
            BackpackSwap.Swap(CellModel!, target.CellModel!);
            return;
        }
        var (from, to) = (Location!, target.Location!);
        Inventories.DragItemTo(from.PartIndex, from.CellIndex, target.Inventories, to.PartIndex, to.CellIndex, create);
    }

    protected virtual void OnBound(IInventoryCell cell) { }

    protected virtual void OnUnbinding(IInventoryCell cell) { }

    void Set(ref bool field, bool value)
    {
        field = value;
        Refresh();
    }

    void OnStackChanged(IInventoryCell cell, IInventoryStack stack) => UpdateCell();

    void UpdateStack() => StackController?.UpdateStack();

    void OnDragSourceChanged(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? newCell)
    {
        // Reads the channel, not the argument: a handler may already have refused the drag.
        Highlighted =
            selection.Item is { Stack: { } stack } source && source != CellModel && CellModel?.Check(stack) == true;
        Refresh();
    }

    void UpdateCell()
    {
        ReleaseStack();
        if (CellModel!.Stack is { } stack)
            ShowStack(stack);
        else
            Deselect();
        SetEnabled(true);
    }

    void ShowStack(IInventoryStack stack)
    {
        try
        {
            StackController = FactoryManager.Factory.Build<IStackController>(
                stack.Type,
                Manager,
                ViewModel,
                Container,
                stack
            );
            StackController.Init();
            if (AssistScope is { } scope)
                Container.UiAssistTarget?.SetStack(stack.Id, scope, stack);
            Container.Tooltip?.Stack = showTooltip ? stack : null;
        }
        catch (Exception exception)
        {
            // The stack stays in the model; the slot only looks empty.
            AnalyticsService.TrackExceptionWithLog(
                exception,
                $"InventoryCellProxyController Error for '{Manager.GetType().Name}', '{nameof(InventoryViewModel)}', "
                    + $"'{nameof(InventoryCellContainer)}', '{stack.Id}/{stack.Type}/{stack.GetType().Name}' with "
                    + $"'{(stack as IDurabilityInventoryStack)?.Durability}' in cell '{Location?.PartIndex}':'{Location?.CellIndex}'"
            );
            ReleaseStack();
        }
    }

    void ReleaseStack()
    {
        var released = StackController;
        (StackController, showsStack) = (null, false);
        Container.Tooltip?.Stack = null;
        Container.UiAssistTarget?.SetStack("", default);
        released?.Dispose();
    }

    void Deselect()
    {
        if (ViewModel!.Deselected == CellModel)
            ViewModel.Deselected = null;
        if (ViewModel.CurrentSelected.Item == CellModel)
            ViewModel.CurrentSelected.Item = null;
    }

    void Refresh()
    {
        Container.Background.Sprite =
            !AcceptsGestures ? Container.BlockedSprite
            : Highlighted ? Container.HighlightSprite
            : isSelected ? Container.ActiveSprite
            : StackController?.BackgroundSprite ?? Container.InactiveSprite;
        Container.Placeholder?.Active = !showsStack && !isLocked && CellModel is not null;
        Container.LockIcon?.Active = isLocked;
    }
}
