using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Client.Ui.InventoryScreen.Handlers;

/// <summary>The reason why an item cannot be used now.</summary>
enum UseBlocker
{
    None,
    NotUsable,

    /// <summary>The item's own check fails, e.g. food for a character that is not hungry.</summary>
    NoEffect,
    NotAtHome,
    Raid,
    NoKennel,
    KennelFull,
    Defecation,
}

/// <summary>Checks and performs the use of an item from the inventory screen.</summary>
sealed class ItemUser(GameManager manager, IMainSceneController scene)
{
    readonly CharacterModel character = manager.Player!.Character;

    bool NotDefecate =>
        character.Stat<ConsumableResource>("defecate") is var need
        && need.GetAmount() < need.Maximum
        && !character.States["defecating"].Activated;

    /// <summary>Empty for a stack without a view record.</summary>
    public static string BehaviourOf(InventoryCellController view) => StackView(view)?.UseBehaviour ?? "";

    public bool PassesUseCheck(InventoryCellController view) =>
        view.CellModel!.Stack!.GetDescription().UseBehaviour.Check(UseOf(view));

    public UseBlocker FindBlocker(InventoryCellController view)
    {
        if (BehaviourOf(view) is "build" or "open_pet_box" && !scene.IsHome)
            return UseBlocker.NotAtHome;
        var blocker = BehaviourOf(view) switch
        {
            "build" when view.Inventories != character.Bag() => UseBlocker.NotUsable,
            "build" => BuilderButtonController.IsRaided(manager.Player!) ? UseBlocker.Raid : UseBlocker.None,
            _ when !view.CellModel!.Stack!.GetDescription().Useable => UseBlocker.NotUsable,
            "use" => UseBlocker.None,
            "open_pet_box" => FindKennel() is not { } kennel ? UseBlocker.NoKennel
            : kennel.OutputInventories.FreeCellsCount() == 0 ? UseBlocker.KennelFull
            : UseBlocker.None,
            _ => UseBlocker.NotUsable,
        };
        return blocker != UseBlocker.None ? blocker
            : !PassesUseCheck(view) ? UseBlocker.NoEffect
            : !NotDefecate ? UseBlocker.Defecation
            : UseBlocker.None;
    }

    /// <summary>Does not check whether the item can be used.</summary>
    public void Use(InventoryCellController view)
    {
        if (BehaviourOf(view) == "build")
            Place(view.CellModel!);
        else if (BehaviourOf(view) == "open_pet_box")
            UsePetBox(view);
        else
            Consume(view);
    }

    void Consume(InventoryCellController view)
    {
        var stackView = StackView(view)!;
        view.CellModel!.Stack!.GetDescription().UseBehaviour.Use(UseOf(view));
        if (stackView.ShowUseNotify)
            view.ShowNotice($"-1 {manager.World.Texts.Translate(stackView.Name)}", NotifyHudType.Neutral);
        if (stackView.SoundUse != "")
            manager.PlaySound(stackView.SoundUse);
    }

    static InventoryStackView? StackView(InventoryCellController view) =>
        view.Manager.References.InventoryStackViews.GetValueOrDefault(view.CellModel!.Stack!.Id);

    static PetWorkbench? FindKennel() =>
        GameRoot
            .Current.Location?.Builder()
            .Furnitures.Values.Select(static piece => (piece as WorkbenchFurnitureBuilding)?.Workbench)
            .OfType<PetWorkbench>()
            .FirstOrDefault();

    void UsePetBox(InventoryCellController view)
    {
        var box = (PetBoxInventoryStack)view.CellModel!.Stack!;
        if (
            manager.OverlayDialogs?.NewPuppyDialog is not { CanBeUsed: true } dialog
            || FindKennel()?.AddChildPet(manager.Player!, box).AddedCellInfo is not { } added
        )
            return;
        Consume(view);
        dialog.Present((ChildPetInventoryStack)added.Cell.Stack!);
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

    ItemUse UseOf(InventoryCellController view) =>
        new(manager.Player!, GameRoot.Current.Location, character, view.Inventories, view.CellModel!.Stack!);
}
