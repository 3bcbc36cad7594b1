using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>A double click moves a stack from the bag to the first slot of the station that takes it, and back.</summary>
/// <param name="slots">The station's slots for the player's items.</param>
public sealed class StationHandler(
    GameManager manager,
    IMainSceneController scene,
    InventoryUiController inventoryUi,
    IEnumerable<InventoryCellController> slots
) : InventoryButtonsHandler(manager, scene, inventoryUi, useDoubleClick: true)
{
    protected override void OnDoubleClick(InventoryCellController view)
    {
        if (view.Inventories != Backpack)
        {
            base.OnDoubleClick(view);
            return;
        }
        var stack = view.CellModel!.Stack!;
        var open = slots.Where(slot => CanDrop(view, slot) && slot.CellModel!.Stack?.CheckMerge(stack) != false).ToList();
        if ((open.Find(static slot => !slot.CellModel!.IsEmpty) ?? open.FirstOrDefault()) is not { } target)
        {
            Refuse("ui_inventory_wrong_slot");
            return;
        }
        DropItem(view, target, create: false);
        Manager.PlaySound(UiSounds.TakeLoot);
    }
}
