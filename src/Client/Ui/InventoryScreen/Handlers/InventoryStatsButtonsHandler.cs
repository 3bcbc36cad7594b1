using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.InventoryScreen.Cells;

namespace Emberhold.Client.Ui.InventoryScreen.Handlers;

/// <summary>On the character screen a double click, or a drop on the figure, equips or unequips an item.</summary>
public sealed class InventoryStatsButtonsHandler : InventoryButtonsHandler
{
    public InventoryStatsButtonsHandler(
        GameManager manager,
        IMainSceneController sceneController,
        InventoryUiController inventoryUi,
        DragRotator figure
    )
        : base(manager, sceneController, inventoryUi, useDoubleClick: true)
    {
        figure.Dropped += OnDroppedOnFigure;
        UntilDisposed.Add(() => figure.Dropped -= OnDroppedOnFigure);
    }

    protected override void OnDoubleClick(InventoryCellController view)
    {
        Manager.PlaySound(UiSounds.Click);
        if (view.Inventories == Backpack)
            PutOn(view);
        // A worn backpack could end up inside itself, so it comes off only by dragging.
        else if (!view.CellModel!.Stack!.GetDescription().Tags.Contains("backpack"))
            base.OnDoubleClick(view);
    }

    void OnDroppedOnFigure()
    {
        if (
            ViewOf(ViewModel.CurrentDragBegin.Item) is { CellModel.IsEmpty: false } view
            && view.Inventories == Backpack
        )
            PutOn(view);
    }

    /// <summary>Equips an item. Food and medicine go into a quick slot, but never replace another item there.</summary>
    void PutOn(InventoryCellController view)
    {
        var stack = view.CellModel!.Stack!;
        if (
            ItemUser.BehaviourOf(view) != "equip"
            && FindEquipInventoryCell(stack) is { Stack: { } held }
            && (held.Id != stack.Id || held.CheckMerge(stack) && held.GetAmount() >= held.MaxAmount)
        )
        {
            // The notice names the submit key, which acts on the selection.
            ViewModel.CurrentSelected.Item = view.CellModel;
            Refuse("ui_inventory_quick_slots_taken");
        }
        else
            StackEquipBehaviour(view);
    }
}
