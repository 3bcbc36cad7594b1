using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Dialogs;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.Scene.Actions;

sealed class OpenSimpleDialogLocationActionView : CharacterActionView<OpenDialogLocationAction>
{
    protected override void OnActionComplete() =>
        OpenDialog(
            Action.Description.DialogId,
            new Dictionary<string, object?>(Action.Description.DialogParams) { ["target_object"] = Action.Target }
        );
}

sealed class OpenWorkBenchDialogLocationActionView : CharacterActionView<OpenDialogLocationAction>
{
    protected override void OnActionComplete() =>
        OpenDialog(
            Action.Description.DialogId,
            new() { ["workbench"] = Action.Target!.GetProperty<IWorkbench>(PropertyKeys.Workbench) }
        );
}

sealed class OpenTropohyDialogLocationActionView : CharacterActionView<OpenDialogLocationAction>
{
    protected override void OnActionComplete() => OpenDialog("trophy", new() { ["building"] = Action.Target });
}

sealed class EquipDummyLocationActionView : CharacterActionView<SimpleCharacterLocationAction>
{
    protected override void OnActionComplete() => OpenDialog("equip_dummy", new() { ["building"] = Action.Target });
}

sealed class EquipEventNpcLocationActionView : CharacterActionView<SimpleCharacterLocationAction>
{
    protected override void OnActionComplete() =>
        OpenDialog(
            "equip_npc",
            new() { ["character_controller"] = BattleController.Characters[(CharacterModel)Action.Target!] }
        );
}

sealed class UseTraderLocationActionView : CharacterActionView<UseCharacterLocationAction>
{
    protected override void OnActionComplete() => OpenDialog("trade");
}

sealed class UseHealerLocationActionView : CharacterActionView<UseCharacterLocationAction>
{
    protected override void OnActionComplete() => Ui.Container.OverlayDialogsController.HealerDialog?.Show();
}

sealed class UseMechanicLocationActionView : CharacterActionView<UseCharacterLocationAction>
{
    protected override void OnActionComplete() => OpenDialog("mechanic");
}

/// <summary>A building site to which items are brought.</summary>
sealed class UseCollectionLocationActionView : CharacterActionView<UseCollectionLocationAction>
{
    protected override void OnActionComplete()
    {
        var collection = Action.Building.Get<BuildingCollection>("collection");
        if (collection.IsCompleted)
            return;
        OpenDialog(
            ViewDescription.Type == "use_bunker_door_collection"
                ? "bunker"
                : Manager.References.CollectionViews[collection.Description.Id].DialogID,
            new()
            {
                ["collection"] = collection,
                ["complete_fx"] =
                    BattleController.BuilderController.GetBuildingController(Action.Building) as ICollectionCompleteFx,
            }
        );
    }
}

/// <summary>A decor at which the items of one of the player's collections are handed in.</summary>
sealed class UseLocationCollectionLocationActionView : CharacterActionView<OpenDialogLocationAction>
{
    protected override void OnActionComplete()
    {
        if (
            Objects.LocationDecors.GetValueOrDefault(Action.Target!) is LocationDecorCollectionController
            {
                Collection: { IsCompleted: false } collection
            } stand
        )
            OpenDialog(
                Manager.References.CollectionViews[collection.Description.Id].DialogID,
                new() { ["collection"] = collection, ["complete_fx"] = stand }
            );
    }
}

/// <summary>Disables the HUD for a dialog that its action opens.</summary>
sealed class BlockUILocationActionView : LocationActionView<ILocationAction, SimpleLocationActionViewDescription>
{
    protected override void OnInit() => Ui.DisableUiTillInventoryHide();
}

sealed class DialogViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public DialogViewTypes()
    {
        Add<OpenSimpleDialogLocationActionView>("open_dialog");
        Add<OpenWorkBenchDialogLocationActionView>("open_building_dialog");
        Add<OpenTropohyDialogLocationActionView>("open_trophy_dialog");
        Add<EquipDummyLocationActionView>("equip_dummy");
        Add<EquipEventNpcLocationActionView>("equip_event_npc");
        Add<UseTraderLocationActionView>("use_trader");
        Add<UseHealerLocationActionView>("use_healer");
        Add<UseMechanicLocationActionView>("mechanic");
        Add<UseCollectionLocationActionView>("use_collection", "use_bunker_door_collection");
        Add<UseLocationCollectionLocationActionView>("use_location_collection");
        Add<BlockUILocationActionView>("block_ui");
    }
}
