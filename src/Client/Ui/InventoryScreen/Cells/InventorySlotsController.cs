using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>Binds a set of slots to the cells of one <see cref="IInventories"/> and follows parts being added and removed.</summary>
public sealed class InventorySlotsController : ControllerBase
{
    GameManager manager = null!;
    IInventories inventories = null!;
    InventoryViewModel viewModel = null!;
    bool showTooltip;

    /// <summary>Raised after the slots were bound anew, which may have changed how many are shown.</summary>
    public event Action? Bound;

    public SceneObject Root { get; set; } = null!;

    /// <summary>Filled with the cells in order; the spare ones are sealed.</summary>
    public List<InventoryCellController> Cells { get; set; } = [];

    /// <summary>Slots reserved for the equipment cell with a tag; hidden if there is no such cell.</summary>
    public Dictionary<string, InventoryCellController> TaggedCells { get; set; } = [];

    /// <summary>Adds one more slot to the grid. Without it, cells beyond the last slot are not shown.</summary>
    public Func<InventoryCellController>? AddCell { get; set; }

    /// <summary>The number of cells above which vertical drags scroll the list.</summary>
    public int ScrollTrigger { get; set; } = InventoryCellController.NoScrolling;

    public UiAssistScope AssistScope { get; set; }

    /// <summary>Shows occupied against total cells.</summary>
    public CustomText? CapacityLabel { get; set; }

    /// <summary>Slots beyond this count are hidden unless they are needed.</summary>
    public int MinSlots { get; set; }

    /// <summary>Set for input devices that step from slot to slot, of which the game has none.</summary>
    public bool NavigationFocus { get; set; }

    public void Init(
        GameManager manager,
        IInventories inventories,
        InventoryViewModel viewModel,
        bool showTooltip = true
    )
    {
        Dispose();
        (this.manager, this.inventories, this.viewModel, this.showTooltip) = (
            manager,
            inventories,
            viewModel,
            showTooltip
        );
        inventories.InventoryAdded += OnPartsChanged;
        inventories.InventoryRemoved += OnPartsChanged;
        UntilDisposed.Add(() =>
        {
            inventories.InventoryAdded -= OnPartsChanged;
            inventories.InventoryRemoved -= OnPartsChanged;
            foreach (var view in Cells.Concat(TaggedCells.Values))
                view.Dispose();
        });
        UntilDisposed.OnInventory(inventories, ShowCapacity);
        CallInited();
        Bind();
        ShowCapacity(inventories);
    }

    void OnPartsChanged(IInventories changed, IInventory part) => Bind();

    void ShowCapacity(IInventories changed) =>
        CapacityLabel?.Text = $"{inventories.OccupiedCellsCount()} / {inventories.CellsCount()}";

    void Bind()
    {
        var wanted = AssignSlots();
        // Unbind first: a cell that moves to another slot may be registered only once.
        foreach (var view in Cells.Concat(TaggedCells.Values))
            if (view.CellModel is null || view.CellModel != wanted.GetValueOrDefault(view))
                view.Dispose();
        foreach (var (view, cell) in wanted)
        {
            view.AssistScope = AssistScope;
            view.Init(manager, viewModel, inventories, cell, ScrollTrigger, showTooltip);
        }
        foreach (var (index, view) in Cells.Index())
        {
            view.SealedInit(manager, viewModel, inventories, ScrollTrigger);
            view.Container.Root.Active = index < MinSlots || wanted.ContainsKey(view);
        }
        foreach (var view in TaggedCells.Values)
            view.Container.Root.Active = wanted.ContainsKey(view);
        Bound?.Invoke();
    }

    Dictionary<InventoryCellController, IInventoryCell> AssignSlots()
    {
        var slots = new Dictionary<InventoryCellController, IInventoryCell>();
        var next = 0;
        foreach (var cell in inventories.Cells)
        {
            if (
                cell is TagInventoryCell tagged
                && TaggedCells.TryGetValue(tagged.Tag, out var view)
                && slots.TryAdd(view, cell)
            )
                continue;
            if (next == Cells.Count && AddCell is not null)
                Cells.Add(AddCell());
            if (next < Cells.Count)
                slots.Add(Cells[next++], cell);
        }
        return slots;
    }
}
