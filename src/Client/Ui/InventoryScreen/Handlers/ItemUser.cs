using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Client.Ui.InventoryScreen.Handlers;

/// <summary>Performs the use button's action, with its sound, notice and dialog.</summary>
sealed class ItemUser(GameManager manager, IMainSceneController scene)
{
    /// <summary>Empty for a stack without a view record.</summary>
    public static string BehaviourOf(InventoryCellController view) => StackView(view)?.UseBehaviour ?? "";

    public ItemUse UseOf(InventoryCellController view) =>
        new(
            manager.Player!,
            manager.LocationsManager.Current,
            manager.Player!.Character,
            view.Inventories,
            view.CellModel!.Stack!
        );

    /// <summary>Expects that <see cref="ItemUsage.FindBlocker"/> has found none.</summary>
    public void Use(InventoryCellController view)
    {
        var stackView = StackView(view)!;
        if (stackView.UseBehaviour == "build")
            Place(view.CellModel!);
        else if (stackView.UseBehaviour != "open_pet_box")
        {
            if (ItemUsage.TryUse(UseOf(view)))
                Announce(view, stackView);
        }
        else if (
            manager.OverlayDialogs?.NewPuppyDialog is { CanBeUsed: true } dialog
            && ItemUsage.OpenPetBox(UseOf(view)) is { } puppy
        )
        {
            dialog.Present(puppy);
            Announce(view, stackView);
        }
    }

    static InventoryStackView? StackView(InventoryCellController view) =>
        view.Manager.References.InventoryStackViews.GetValueOrDefault(view.CellModel!.Stack!.Id);

    void Announce(InventoryCellController view, InventoryStackView used)
    {
        // A window that the use has opened covers the cell.
        if (used.ShowUseNotify && manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count == 0)
            view.ShowNotice("-1", NotifyHudType.Neutral);
        if (used.SoundUse != "")
            manager.PlaySound(used.SoundUse);
    }

    /// <summary>Leaves the screen for build mode, with a draft of the furniture in the cell.</summary>
    void Place(IInventoryCell cell)
    {
        if (scene is not BattleController battle)
            return;
        var builderUi = battle.BattleUiController.Container.BuilderUiController;
        builderUi.Open();
        builderUi.SetEnableInventory(cell);
        battle.DialogsController.HideDialog();
    }
}
