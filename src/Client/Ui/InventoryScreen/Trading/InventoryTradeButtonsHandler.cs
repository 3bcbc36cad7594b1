using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Traders;

namespace Emberhold.Client.Ui.InventoryScreen.Trading;

/// <summary>Lets only the wanted goods onto the trader's counter, where they can be neither used nor split.</summary>
public sealed class InventoryTradeButtonsHandler(
    GameManager manager,
    IMainSceneController sceneController,
    InventoryUiController inventoryUi,
    PlayerTraderModel trader
) : InventoryButtonsHandler(manager, sceneController, inventoryUi)
{
    // A swap also moves the target's stack into the source cell.
    protected override bool CanDrop(InventoryCellController source, InventoryCellController target) =>
        base.CanDrop(source, target)
        && Accepts(target, source.CellModel!.Stack)
        && Accepts(source, target.CellModel!.Stack);

    // Overflow must not spill into the counter's other cells, which want other goods.
    protected override void DropItem(InventoryCellController source, InventoryCellController target, bool create) =>
        base.DropItem(source, target, create && !IsOnCounter(target));

    protected override bool CheckUseButtonActive(InventoryCellController view) =>
        !IsOnCounter(view) && base.CheckUseButtonActive(view);

    protected override bool CanSplit(InventoryCellController view) => !IsOnCounter(view) && base.CanSplit(view);

    protected override string ExplainWrongSlot(IInventoryCell source, IInventoryCell target) =>
        ViewOf(target) is { } view && IsOnCounter(view) && OrderOf(view)?.ItemId == source.Stack?.Id
            ? "ui_inventory_too_worn"
            : base.ExplainWrongSlot(source, target);

    IInventoryItemOrder? OrderOf(InventoryCellController view) =>
        trader.RecipePriceItems?.ElementAtOrDefault(view.Location!.CellIndex);

    bool IsOnCounter(InventoryCellController view) => view.Inventories == trader.Inventories;

    bool Accepts(InventoryCellController view, IInventoryStack? stack) =>
        stack is null || !IsOnCounter(view) || OrderOf(view)?.CheckStackQuality(stack) == true;
}
