using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Loot;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Unlocking or opening a container: a pose, a progress bar and a sound, then the loot dialog.</summary>
abstract class UnlockLootObjectLocationActionViewBase : CharacterActionView<UnlockLootObjectLocationAction>
{
    protected double Duration => Action.UnlockDuration;

    protected virtual bool IsUnlocked => Action.IsUnlocked;

    protected virtual bool NeedsTime => !IsUnlocked && Duration > 0;

    protected override void OnInit()
    {
        FollowSpeed();
        if (Action.IsComplete)
            return;
        PlayAnimation();
        if (NeedsTime)
            ShowUnlocking();
    }

    protected override void OnActionComplete()
    {
        AnimatorController.StopActionStance(force: true);
        if (IsUnlocked && Character.IsPlayer)
            OnUnlocked();
    }

    protected virtual void PlayAnimation() => AnimatorController.UseContainer();

    /// <summary>Shows the progress bar and plays the unlocking sound.</summary>
    protected abstract void ShowUnlocking();

    protected abstract void OnUnlocked();
}

class UnlockLootObjectLocationActionView : UnlockLootObjectLocationActionViewBase
{
    LootObjectModel Loot => (LootObjectModel)Action.Target!;

    protected override void ShowUnlocking()
    {
        var view = Manager.References.LootObjectViews[Loot.LocationObjectId];
        ShowProgress(
            Objects.LocationLoots[Loot].Container.UseTransform,
            Duration,
            view.LootProgressBarScale,
            view.LootProgressBarOffset
        );
        PlayUntilEnd(view.UnlockSounds.ElementAtOrDefault(Loot.TemplateIndex));
    }

    protected override void OnUnlocked() => LootDialogs.Open(BattleController, Loot);
}

sealed class DigOutLocationActionView : UnlockLootObjectLocationActionView
{
    protected override void PlayAnimation() => AnimatorController.DigOut();
}

/// <summary>A pet digs; its own behaviour plays the animation.</summary>
sealed class UnlockPetLootLocationActionView : UnlockLootObjectLocationActionView
{
    protected override bool NeedsTime => true;

    protected override void PlayAnimation() { }
}

sealed class ConveyorLocationActionView : CharacterActionView<ConveyorLocationAction>
{
    protected override void OnActionComplete() => LootDialogs.Open(BattleController, (LootObjectModel)Action.Target!);
}

/// <summary>Storage furniture. At home it opens without unlocking.</summary>
class UnlockChestLocationActionView : UnlockLootObjectLocationActionViewBase
{
    protected IBuilding Building => (IBuilding)Action.Target!;

    protected override bool IsUnlocked => BattleController.IsHome || base.IsUnlocked;

    StructureView StructureView => Manager.References.FurnitureViews[Building.Description.Id];

    protected override void OnInit()
    {
        // The player's own chest is locked again, or raiders would find it open.
        if (BattleController.IsHome && Action.UnlockModel.IsUnlocked)
            Action.UnlockModel.Lock();
        base.OnInit();
    }

    protected override void PlayAnimation()
    {
        if (!IsUnlocked)
            base.PlayAnimation();
    }

    protected override void ShowUnlocking()
    {
        ShowProgress(
            BattleController.BuilderController.GetBuildingController(Building)?.Transform ?? Character.Transform,
            Duration,
            StructureView.LootProgressBarScale,
            StructureView.LootProgressBarOffset
        );
        PlayUntilEnd(StructureView.UnlockSound);
    }

    protected override void OnUnlocked()
    {
        var title = Translate(
            Manager.References.InventoryStackViews.GetValueOrDefault(Building.Description.Id)?.Name
                ?? StructureView.Name
        );
        var parameters = LootDialogs.Parameters(
            GetInventories(),
            StructureView.LootTitleSprite,
            title,
            StructureView.AnalyticsTag
        );
        if (Building is ContainerFurnitureBuilding && ViewDescription.Type != "loot_container")
            parameters["building"] = Building;
        if (ViewDescription.Type == "open_gradable_chest")
            parameters["gradable"] = true;
        OpenDialog(LootDialogs.DialogId, parameters);
        PlaySound(StructureView.LootSound);
    }

    protected virtual IInventories GetInventories() => ((ContainerFurnitureBuilding)Building).Inventories;
}

/// <summary>Looting a corpse.</summary>
sealed class UseCharacterLocationActionView : CharacterActionView<UseCharacterLocationAction>
{
    protected override void OnActionComplete()
    {
        if (!BattleController.Characters.TryGetValue(Action.TargetCharacter, out var target))
            return;
        target.IsSearched = true;
        OpenDialog(
            LootDialogs.DialogId,
            LootDialogs.Parameters(
                target.Model.Inventories,
                target.AvatarView.LootIcon,
                target.DisplayName,
                "character"
            )
        );
        PlaySound(target.AvatarView.LootSound);
        var dialogs = BattleController.DialogsController;
        if (dialogs.CurrentDialog is not null)
            dialogs.OnCurrentDialogHide += OnDialogHidden;

        // The dialog outlives this view, so the handler removes itself.
        void OnDialogHidden(DialogController dialog)
        {
            dialogs.OnCurrentDialogHide -= OnDialogHidden;
            if (target.IsExistOnBattle)
                target.CallOnUseless();
        }
    }
}

static class LootDialogs
{
    public const string DialogId = "loot";

    public static Dictionary<string, object?> Parameters(
        IInventories inventories,
        string icon,
        string title,
        string source
    ) =>
        new()
        {
            ["inventories"] = inventories,
            ["title_icon"] = icon,
            ["title_label"] = title,
            ["loot_source"] = source,
        };

    /// <summary>Shows a loot object's contents. Its lid opens for good, so one at home, which needs no unlocking, stays closed.</summary>
    public static void Open(BattleController battle, LootObjectModel loot)
    {
        var view = battle.Manager.References.LootObjectViews[loot.LocationObjectId];
        if (loot.UnlockModel.IsUnlocked)
            battle.LocationController.ObjectsCollection.LocationLoots.GetValueOrDefault(loot)?.SetOpen(fromInit: false);
        battle.OpenDialog(
            DialogId,
            Parameters(loot.Inventories, view.LootTitleSprite, battle.World.Texts.Translate(view.Name), "loot")
        );
        battle.LocationController.PlaySound(view.LootSounds.ElementAtOrDefault(loot.TemplateIndex) ?? "");
    }
}

sealed class LootViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public LootViewTypes()
    {
        Add<UnlockLootObjectLocationActionView>("unlock_loot_object", "open_unlocked_loot_object");
        Add<DigOutLocationActionView>("dig_out_loot_object");
        Add<UnlockPetLootLocationActionView>("pet_loot");
        Add<ConveyorLocationActionView>("conveyor");
        Add<UnlockChestLocationActionView>(
            "unlock_chest",
            "open_unlocked_chest",
            "open_gradable_chest",
            "loot_container"
        );
        Add<UseCharacterLocationActionView>("character_use_default");
    }
}
