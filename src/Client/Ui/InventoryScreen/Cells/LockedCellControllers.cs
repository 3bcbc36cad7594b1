/*
 * Two slots that lock themselves by the player's state. Each subscribes in OnBound and calls
 * UpdateLock there once, since the events report just later changes. The source is kept in a field
 * so that OnUnbinding unsubscribes from the same object.
 */
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules.Flags;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>The belt crossbow's slot, locked until the mechanic's quest is done.</summary>
public sealed class CrossbowArrowInventoryCellController : InventoryCellController
{
    BoolFlag flag = null!;

    protected override void OnBound(IInventoryCell cell)
    {
        flag = Manager.Player!.BoolFlags["mechanic_quest_end"];
        flag.Changed += UpdateLock;
        UpdateLock();
    }

    protected override void OnUnbinding(IInventoryCell cell) => flag.Changed -= UpdateLock;

    void UpdateLock() => SetLocked(!flag.IsActive, "ui_equipment_slot_crossbow");
}

/// <summary>The second quick slot, locked without the subscription. A stack left in it can still be taken out.</summary>
public sealed class SubscriptionInventoryCellController : InventoryCellController
{
    IResource subscription = null!;

    protected override void OnBound(IInventoryCell cell)
    {
        subscription = Manager.Player!.Resources["energy_subscription"];
        subscription.AmountChanged += OnAmountChanged;
        // Watched as well, because taking the last stack out without a subscription must lock the
        // slot.
        cell.Changed += UpdateLock;
        UpdateLock(cell);
    }

    protected override void OnUnbinding(IInventoryCell cell)
    {
        subscription.AmountChanged -= OnAmountChanged;
        cell.Changed -= UpdateLock;
    }

    void OnAmountChanged(IResource resource, double oldValue, double newValue) => UpdateLock(CellModel!);

    /// <summary>
    /// With an amount of 0 an empty slot is locked and a filled one stays open; with 1 neither is
    /// locked.
    /// </summary>
    void UpdateLock(IInventoryCell cell) =>
        SetLocked(cell.IsEmpty && subscription.GetAmount() <= 0, "ui_equipment_slot_second_quick");
}
