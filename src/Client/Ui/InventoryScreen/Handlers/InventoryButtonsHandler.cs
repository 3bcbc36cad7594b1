using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Dialogs.Confirmations;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Handlers;

/// <summary>Adds the item buttons (use, split, delete, take all, put all, merge), the details panel and refusal notices.</summary>
public class InventoryButtonsHandler : InventoryHandler
{
    const string UseButtonTerm = "ui_inventory_use_button";

    readonly InventoryUiContainer ui;
    readonly ItemUser itemUser;
    readonly bool deleteStackLock;
    (IInventoryCell Cell, IInventoryStack Stack)? pendingDelete;

    /// <summary>The selected slot, if its stack was just dropped there and not clicked.</summary>
    IInventoryCell? dropped;

    public InventoryButtonsHandler(
        GameManager manager,
        IMainSceneController sceneController,
        InventoryUiController inventoryUi,
        IInventories? lootInventories = null,
        bool useDoubleClick = false
    )
        : base(
            manager,
            inventoryUi.InventoryViewModel,
            inventoryUi.Container.DragAndDropCellController,
            inventoryUi.Container.LootScroll,
            lootInventories,
            useDoubleClick
        )
    {
        ui = inventoryUi.Container;
        itemUser = new ItemUser(manager, sceneController);
        deleteStackLock =
            manager.LocationsManager.Current is { } location
            && manager.References.LocationsView.GetValueOrDefault(location.Id)?.DeleteStackLock == true;
        ui.Hint.Term = useDoubleClick ? "ui_inventory_hint" : "ui_inventory_drag_hint";
        UntilDisposed.OnClick(ui.UseButton.Button, CallUse);
        UntilDisposed.OnClick(ui.SplitButton.Button, CallSplit);
        UntilDisposed.OnClick(ui.DeleteButton.Button, CallDelete);
        UntilDisposed.OnClick(ui.TakeAllButton.Button, TakeAll);
        UntilDisposed.OnClick(ui.PutAllButton.Button, PutAll);
        UntilDisposed.OnClick(ui.MergeButton.Button, Merge);
        ItemDropFailed += OnDropFailed;
        UntilDisposed.OnSelected(ViewModel.ResourceChanged, OnResourceChanged);
        manager.ModelView.SecondsRate.OnTick += UpdateButtons;
        UntilDisposed.Add(() => manager.ModelView.SecondsRate.OnTick -= UpdateButtons);
        UpdateButtons();
    }

    /// <summary>Raised after every take all, whatever it moved.</summary>
    public event Action? OnTakeAll;

    /// <summary>
    /// The submit key stays on "take all" while there is something to take, unless the player chose an item that has a use. A dropped
    /// stack is selected but not chosen, and a harmful one is used only with the mouse.
    /// </summary>
    public bool IsForLooting { get; init; }

    /// <summary>The screen's own main button. While it can be pressed, the submit key is its key.</summary>
    public Button? MainButton { get; init; }

    /// <summary>Whether the submit key takes everything instead of using the selection.</summary>
    public bool SubmitTakesAll
    {
        get
        {
            var hasLoot = LootInventories is { IsEmpty: false };
            var cell = ViewModel.CurrentSelected.Item ?? (hasLoot ? null : ViewModel.Deselected);
            return cell is null || IsForLooting && (IsHarmful(cell) || hasLoot && (cell == dropped || !HasUse(cell)));
        }
    }

    ConfirmDeleteDialog? DeleteDialog => Manager.OverlayDialogs?.ConfirmDeleteDialog;

    /// <summary>The selected slot, if it holds a stack that the buttons may act on.</summary>
    InventoryCellController? Selected =>
        ViewOf(ViewModel.CurrentSelected.Item) is { CellModel.IsEmpty: false } view && !IsIgnored(view.CellModel)
            ? view
            : null;

    bool CanTransfer => LootInventories is not null && !ViewModel.IsDragging;

    public override void Dispose()
    {
        CancelDelete();
        base.Dispose();
    }

    /// <summary>Uses the selected item for the submit key. Returns false if there is none or it cannot be used.</summary>
    public bool TryUseSelected()
    {
        if (ViewModel.IsDragging || Reselect() is not { } view || !CheckUseButtonActive(view))
            return false;
        Manager.PlaySound(UiSounds.Click);
        if (ItemUser.BehaviourOf(view) == "equip")
            StackEquipBehaviour(view);
        else
            itemUser.Use(view);
        UpdateButtons();
        return true;
    }

    public void CallSplit()
    {
        if (ViewModel.IsDragging || Reselect() is not { Location: { } location } view || !CanSplit(view))
            return;
        Manager.PlaySound(UiSounds.Click);
        view.Inventories.Split(location.PartIndex, location.CellIndex);
    }

    /// <summary>Asks for confirmation; only the stack that was selected at this moment can be deleted by the answer.</summary>
    public void CallDelete()
    {
        if (ViewModel.IsDragging || Reselect() is not { } view || !CanDelete(view))
            return;
        var (inventories, cell, stack) = (view.Inventories, view.CellModel!, view.CellModel!.Stack!);
        var name = Translate(Manager.References.InventoryStackViews[stack.Id].Name);
        if (DeleteDialog?.Ask(name, OnAnswer) != true)
            return;
        Manager.PlaySound(UiSounds.Click);
        pendingDelete = (cell, stack);

        void OnAnswer(bool confirmed)
        {
            pendingDelete = null;
            if (confirmed && cell.Stack == stack && cell.CheckRemove(null))
                inventories.RemoveStack(stack);
        }
    }

    public void TakeAll()
    {
        if (!CanTransfer || LootInventories!.IsEmpty)
            return;
        TakeInventory(LootInventories, Backpack);
        OnTakeAll?.Invoke();
    }

    public void PutAll()
    {
        if (CanTransfer && !Backpack.IsEmpty)
            TakeInventory(Backpack, LootInventories!);
    }

    public void Merge()
    {
        if (!CanTransfer || LootInventories!.IsEmpty)
            return;
        Manager.PlaySound(UiSounds.Click);
        if (!SortInventory.MergeAndSort(LootInventories))
            ui.Frame.Notice.Show(Translate("ui_inventory_already_sorted"));
    }

    /// <summary>Returns the selected slot. Selects a stack again if the last click deselected it.</summary>
    InventoryCellController? Reselect()
    {
        ViewModel.CurrentSelected.Item ??= ViewModel.Deselected;
        return Selected;
    }

    protected virtual bool CheckUseButtonActive(InventoryCellController view) =>
        ItemUser.BehaviourOf(view) == "equip"
            ? view.CellModel!.Stack!.GetDescription().UseBehaviour.Check(itemUser.UseOf(view))
                && FindEquipView(view) is { } target
                && view.CheckDragTo(target)
            : ItemUsage.FindBlocker(itemUser.UseOf(view)) is UseBlocker.None;

    protected virtual bool CanSplit(InventoryCellController view) =>
        view.Location is { } location && view.Inventories.CheckSplit(location.PartIndex, location.CellIndex);

    /// <summary>Moves a stack into the best equipment cell for it, swapping out what is there.</summary>
    protected void StackEquipBehaviour(InventoryCellController view)
    {
        if (FindEquipView(view) is not { } target || CheckIgnore(target.CellModel, view.CellModel))
            return;
        if (view.CheckDragTo(target))
        {
            view.DragTo(target, create: true);
            Manager.PlaySound(UiSounds.TakeLoot);
        }
        else
            OnDropFailed(view.Inventories, target.Inventories, view.CellModel!, target.CellModel!);
    }

    /// <summary>Returns the term of the reason why the source's stack may not lie in the target cell.</summary>
    protected virtual string ExplainWrongSlot(IInventoryCell source, IInventoryCell target) =>
        "ui_inventory_wrong_slot";

    protected void Refuse(string term)
    {
        Manager.PlaySound(UiSounds.Refused);
        ui.Frame.Notice.Show(Translate(term));
    }

    protected override void DropItem(InventoryCellController source, InventoryCellController target, bool create)
    {
        base.DropItem(source, target, create);
        dropped = ViewModel.CurrentSelected.Item;
        UpdateButtons();
    }

    protected override void OnSelected(
        Selection<IInventoryCell> selection,
        IInventoryCell? oldCell,
        IInventoryCell? newCell
    )
    {
        base.OnSelected(selection, oldCell, newCell);
        dropped = null;
        CheckIgnore(newCell);
        UpdateButtons();
    }

    protected override void OnTransferRefused(IInventories target) =>
        Refuse(target == Backpack ? "ui_notify_inventory_is_full" : ButtonsViewTerm("container_is_full_label"));

    bool HasUse(IInventoryCell cell) =>
        ViewOf(cell) is { CellModel.IsEmpty: false } view
        && (
            ItemUser.BehaviourOf(view) == "equip" || ItemUsage.FindBlocker(itemUser.UseOf(view)) != UseBlocker.NotUsable
        );

    bool IsHarmful(IInventoryCell cell) =>
        cell.Stack?.GetDescription() is { Useable: true } item
        && item.UseBehaviour.GetRestoredStats(Manager.Player!).Any(static effect => effect is ("health", < 0));

    bool Restores(IInventoryStack stack) =>
        stack.GetDescription().UseBehaviour.GetRestoredStats(Manager.Player!).Any(static effect => effect.Amount > 0);

    void CallUse() => TryUseSelected();

    bool CanDelete(InventoryCellController view) => !deleteStackLock && view.CellModel!.CheckRemove(null);

    InventoryCellController? FindEquipView(InventoryCellController view) =>
        view.Inventories == Equipment ? null : ViewOf(FindEquipInventoryCell(view.CellModel!.Stack!));

    void TakeInventory(IInventories from, IInventories to)
    {
        if (from.Cells.Sum(cell => Transfer(from, cell, to)) == 0)
        {
            OnTransferRefused(to);
            return;
        }
        Manager.PlaySound(UiSounds.TakeLoot);
        if (to == Backpack && from.Cells.Any(cell => !cell.IsEmpty && !IsIgnored(cell)))
            ui.Frame.Notice.Show(Translate("ui_notify_inventory_is_full_rest"));
    }

    void OnDropFailed(IInventories from, IInventories to, IInventoryCell source, IInventoryCell target) =>
        Refuse(
            source.CheckRemove(target) && target.CheckRemove(source)
                ? ExplainWrongSlot(source, target)
                : "ui_inventory_backpack_in_use"
        );

    void OnResourceChanged(Selection<IInventoryStack> selection, IInventoryStack? previous, IInventoryStack? stack)
    {
        if (pendingDelete is var (cell, asked) && (cell.Stack != asked || !cell.CheckRemove(null)))
            CancelDelete();
        UpdateButtons();
    }

    void CancelDelete()
    {
        if (pendingDelete is not null)
            DeleteDialog?.Hide();
        pendingDelete = null;
    }

    void UpdateButtons()
    {
        var view = Selected;
        var canUse = view is not null && CheckUseButtonActive(view);
        ui.UseButton.ChangeInteractable(canUse);
        ui.UseButton.SetLocalizeTerm(view is null ? UseButtonTerm : ResolveUseButtonTerm(view, canUse));
        ui.SplitButton.ChangeInteractable(view is not null && CanSplit(view));
        ui.DeleteButton.ChangeInteractable(view is not null && CanDelete(view));
        ui.TakeAllButton.ChangeInteractable(LootInventories is { IsEmpty: false });
        ui.MergeButton.ChangeInteractable(LootInventories is { IsEmpty: false });
        ui.PutAllButton.ChangeInteractable(LootInventories is not null && !Backpack.IsEmpty);
        // Both have the submit key: it uses the selection and, without one, takes all.
        var takesAll = SubmitTakesAll;
        ui.UseButton.GetComponent<KeyTip>()?.IsSuppressed = takesAll || MainButton is { IsUsable: true };
        ui.TakeAllButton.GetComponent<KeyTip>()?.IsSuppressed = !takesAll;
        ui.UseButton.SetBackground(takesAll);
        ui.TakeAllButton.SetBackground(canUse && !takesAll);
        if (ViewModel.CurrentSelected.Item?.Stack is { } stack)
            ui.Details.Show(Manager.Player!, stack.Id, stack);
        else
            ui.Details.Clear();
    }

    /// <summary>The item's own verb while it can be used, otherwise the reason why not.</summary>
    string ResolveUseButtonTerm(InventoryCellController view, bool canUse) =>
        canUse
            ? Manager.References.InventoryStackViews[view.CellModel!.Stack!.Id].UseBehaviourButtonText
            : ItemUsage.FindBlocker(itemUser.UseOf(view)) switch
            {
                UseBlocker.Defecation => ButtonsViewTerm("defecate_blocks_use_label"),
                // Items that restore nothing, such as traps, can only be used in a location, and not from a chest.
                UseBlocker.NoEffect when !Restores(view.CellModel!.Stack!) => "ui_inventory_use_not_here",
                UseBlocker.NoEffect => "ui_inventory_use_not_needed",
                UseBlocker.AtWork => "ui_inventory_use_at_work",
                UseBlocker.NotAtHome => "ui_inventory_use_only_at_home",
                UseBlocker.Raid => "ui_builder_raid_notify",
                UseBlocker.NoKennel => "has_no_pet_enclosure_notification",
                UseBlocker.KennelFull => "not_enough_place_for_pet_notification",
                _ => UseButtonTerm,
            };

    string ButtonsViewTerm(string key) =>
        Manager.References.ContentViews["inventory_buttons"].ParamsNode.GetString(key, UseButtonTerm);

    string Translate(string term) => Manager.World.Texts.Translate(term);
}
