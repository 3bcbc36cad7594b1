/*
 * Shows what a character does while a location action runs: its pose, progress bar, sounds, props
 * and notices. WorkViewTypes ties the type name in a view description to a view class, whose
 * OnInit starts the pose through the character's animator controller. Whatever must be undone is
 * registered right where it begins, in UntilEnd or UntilDisposed. Views that answer something in
 * the middle of the work subscribe to the action's events, and their handlers play the sound or
 * show the notice.
 */
using Emberhold.Client.Scene.Equipment;
using Emberhold.Client.Scene.Gathering;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actions.Scripted;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Timed work on a lying object.</summary>
sealed class ProcessProxyLocationActionView
    : CharacterActionView<ProcessProxyLocationAction, ProcessLocationActionViewDescription>
{
    protected override void OnInit()
    {
        // Stays null when the target is not a LocationObjectModel or has no view in the scene; the
        // progress bar then hangs on the character instead, and no feedback plays.
        var subject = Action.Target is LocationObjectModel target
            ? Objects.LyingLocationObjects.GetValueOrDefault(target)?.Container
            : null;
        FollowSpeed();
        // Both branches end in StartBareHanded, so weapon and tool are hidden either way. A
        // configured AnimationId is hashed and used as the trigger, so it has to name a trigger of
        // the state machine.
        if (ViewDescription.AnimationId == "")
            AnimatorController.UseContainer();
        else
            AnimatorController.StartBareHanded(TextHash.Of(ViewDescription.AnimationId));
        ShowProgress(
            subject?.Transform ?? Character.Transform,
            Action.Description.Duration,
            ViewDescription.BarScale,
            ViewDescription.BarOffset
        );
        PlayUntilEnd(ViewDescription.BarSound);
        // Two description types share this view, so the type is checked again here. The container
        // must also support feedback, and the stop is registered only when the feedback was
        // started.
        if (ViewDescription.Type == "feedback_process_proxy" && subject is IUseFeedbackContainer feedback)
        {
            feedback.PlayFeedback();
            UntilEnd.Add(feedback.StopFeedback);
        }
    }

    protected override void OnActionComplete()
    {
        // A completed action leaves the pose standing unless its description asks for the stop,
        // while a canceled one ends it in any case. The force flag stops it even if the controller
        // has no current action recorded.
        if (Action.IsCanceled || ViewDescription.StopActionStance)
            AnimatorController.StopActionStance(force: true);
    }
}

/// <summary>Timed work on a building.</summary>
abstract class BuildingWorkLocationActionView<TAction> : CharacterActionView<TAction>
    where TAction : BuildingWorkLocationAction
{
    /// <summary>
    /// Looks among the furniture first and then among the grades, anew on each access. The result
    /// is null when neither has the building's id, so users need a fallback.
    /// </summary>
    protected StructureView? StructureView =>
        Manager.References.FurnitureViews.GetValueOrDefault(Action.Building.Description.Id)
        ?? Manager.References.GradesViews.GetValueOrDefault(Action.Building.Description.Id);

    protected override void OnInit()
    {
        AnimatorController.UseContainer();
        StopPoseAtEnd();
        ShowProgress(Action.Description.Duration);
    }
}

sealed class RepairFurnitureLocationActionView : BuildingWorkLocationActionView<RepairFurnitureLocationAction>
{
    protected override void OnInit()
    {
        base.OnInit();
        // Without a structure view the empty list is passed, so the pose and bar of the base class
        // still run.
        Character.Sounds.PlayRandom(StructureView?.RepairSound ?? []);
    }
}

sealed class DisassembleLocationActionView : BuildingWorkLocationActionView<DisassembleBuildingLocationAction>
{
    protected override void OnInit()
    {
        base.OnInit();
        PlayUntilEnd(StructureView?.UnlockSound);
        Action.OnDisassembled += OnDisassembled;
        // Paired with the subscription above, so that the action does not call into this view
        // after its end.
        UntilEnd.Add(() => Action.OnDisassembled -= OnDisassembled);
    }

    void OnDisassembled(IRewardResult result)
    {
        // Other characters dismantle buildings too, but only the player's own result is announced.
        if (!Character.IsPlayer)
            return;
        if (result.Type is "" or "empty")
            NotifyBad("ui_notify_looted_nothing", isLimited: false);
        else
            GatheringNotices.Show(result, Manager.References, Ui);
    }
}

sealed class PlaceItemLocationActionView
    : CharacterActionView<PlaceItemLocationAction, PlaceItemLocationActionViewDescription>
{
    protected override void OnInit()
    {
        BattleController.DialogsController.HideDialog();
        AnimatorController.PlaceTankHeart();
        StopPoseAtEnd();
        if (ViewDescription.CachedItemId == "")
            return;
        // UntilEnd owns the prop from here on and hands it back for setup, so nothing else has to
        // release it.
        var prop = UntilEnd.Add(Take<TankHeartController>(ViewDescription.CachedItemId));
        prop.Init();
        // The two parts are moved under separate hands so that each follows its own. Both hand
        // transforms must be set on the controller by now.
        prop.Container.HearTransform.Object.SetParent(AnimatorController.RightHandTransform!.Object);
        prop.Container.StickTransform.Object.SetParent(AnimatorController.LeftHandTransform!.Object);
    }
}

sealed class UseLyingMinigunLocationActionView : CharacterActionView<UseLyingMinigunLocationAction>
{
    protected override void OnInit()
    {
        // Must precede GatherHands, which reads the speed as it starts the clip; otherwise the
        // speed of the last gathering would carry over.
        AnimatorController.GatherSpeed = 1;
        AnimatorController.GatherHands();
        StopPoseAtEnd();
    }
}

sealed class UseTerminalWatchtowerLocationActionView : CharacterActionView<UseTerminalWatchtowerLocationAction>
{
    protected override void OnInit()
    {
        Action.OnUse += OnUse;
        // Bound to the disposal of the view, not to the end of the action as in
        // DisassembleLocationActionView.
        UntilDisposed.Add(() => Action.OnUse -= OnUse);
    }

    /// <summary>
    /// Reads the loading flag at the moment of use, so the same terminal can give either message.
    /// The action must have a target.
    /// </summary>
    void OnUse() =>
        NotifyBad(
            Action.Target!.GetValue<bool>(PropertyKeys.LoadingComplete)
                ? "ui_notify_new_location_loaded"
                : "ui_notify_new_location_not_loaded"
        );
}

sealed class UseQuickSlotLocationActionView : CharacterActionView<UseQuickSlotLocationAction>
{
    protected override void OnInit()
    {
        Action.OnUse += OnUse;
        Action.OnEquip += OnEquip;
        UntilDisposed.Add(() =>
        {
            Action.OnUse -= OnUse;
            Action.OnEquip -= OnEquip;
        });
    }

    void OnUse()
    {
        // The stack view must be present whenever OnUse is raised, as both its sound and its id
        // are read.
        PlaySound(Action.InventoryStackView!.SoundUse);
        NotifyIfUsedUp(Action.Description.SlotId, Action.InventoryStackView.Id);
    }

    void OnEquip() => PlaySound("sounds_other_take_loot");
}

sealed class WorkViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public WorkViewTypes()
    {
        // Both names create the same view, which tells them apart by ViewDescription.Type. An
        // action view added to this group needs its entry here to be found by name.
        Add<ProcessProxyLocationActionView>("process_proxy", "feedback_process_proxy");
        Add<RepairFurnitureLocationActionView>("repair_furniture");
        Add<DisassembleLocationActionView>("disassemble_building");
        Add<PlaceItemLocationActionView>("place_item");
        Add<UseLyingMinigunLocationActionView>("use_lying_minigun");
        Add<UseTerminalWatchtowerLocationActionView>("use_terminal_watch_tower");
        Add<UseQuickSlotLocationActionView>("use_quick_slot");
    }
}
