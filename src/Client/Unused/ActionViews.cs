/*
 * Gives location actions their visible and audible side: effects, poses, speech, a dialog and a
 * flying weapon. A view sets itself up in OnInit, leaves its undo steps in UntilEnd, follows the
 * running action through ObserveUpdate and does closing work in OnActionComplete. Progress,
 * positions and targets stay in the action; the views read them, together with the
 * ViewDescription, and pass the result on to animators, pools and dialogs. The type tables at the
 * end register the views under string keys, grouped by kind of action.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Actions;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Abilities;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Vehicles;
using Emberhold.Game.Unused;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A cloud that travels with its owner.</summary>
public sealed class PlayerDamageAreaLocationActionView
    : CharacterActionView<PlayerDamageAreaLocationAction, PlayerDamageAreaLocationActionViewDescription>
{
    protected override void OnInit()
    {
        var effect = Character
            .World.Assets.FindOrPlaceholder<Template>(ViewDescription.EffectPath)
            .Create(Character.Object);
        // The position is local to the character's object, so the height is measured from the
        // character and the effect needs no update of its own to keep up with it.
        effect.Transform.LocalPosition = new Vector3(0, ViewDescription.Height, 0);
        // The effect is created here and not pooled, so the view has to destroy it; otherwise it
        // would stay on the character after the action.
        UntilEnd.Add(effect.Destroy);
        AnimatorController.Attack(ViewDescription.Animation);
        Character.PlaySound(ViewDescription.Sound);
        StopPoseAtEnd();
    }
}

sealed class ShowNotifyMessageLocationActionView
    : LocationActionView<ILocationAction, ShowNotifyMessageLocationActionViewDescription>
{
    protected override void OnActionComplete()
    {
        // A missing dialog and one that cannot be used now are treated alike: the message is
        // dropped, not queued for later.
        if (Ui.Container.OverlayDialogsController.ShowMessageNotifyDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.SetTerm(ViewDescription.Header, ViewDescription.Text);
        dialog.Show();
    }
}

/// <summary>A rack that can be looted once it is broken.</summary>
sealed class LootWeaponStandLocationActionView : UnlockChestLocationActionView
{
    /// <summary>
    /// At home the rack counts as unlocked whatever its state; at other locations it has to be
    /// broken first.
    /// </summary>
    protected override bool IsUnlocked => BattleController.IsHome || Building.IsBroken;

    /// <summary>
    /// The loot is whatever lies in the input inventories of the building's workbench, so the
    /// building must have the Workbench property.
    /// </summary>
    protected override IInventories GetInventories() =>
        Building.Get<IWorkbench>(PropertyKeys.Workbench).InputInventories;
}

/// <summary>Blends the aiming pose out while a rider lowers the weapon.</summary>
sealed class OnBikeHideWeaponDelayLocationActionView : CharacterActionView<OnBikeHideWeaponDelayLocationAction>
{
    protected override void OnInit()
    {
        // The weight is read anew from the action's progress on each update, so the blend keeps
        // pace with the action and needs no timer here.
        ObserveUpdate(_ => AnimatorController.SetBikeWeaponAimingWeight(Action.GetProgress()));
        // Resets the weight so that the last progress value does not linger on the animator once
        // the view has ended.
        UntilEnd.Add(() => AnimatorController.SetBikeWeaponAimingWeight(0));
    }

    protected override void OnActionComplete() => AnimatorController.SetActionStopTrigger();
}

/// <summary>
/// Holds no movement logic: on completion it only has the character bring its speed up to date.
/// </summary>
sealed class StopCharacterMoveLocationActionView : CharacterActionView<ICharacterLocationAction>
{
    protected override void OnActionComplete() => Character.UpdateSpeed();
}

/// <summary>Ends the pose that the proxied action started.</summary>
sealed class DelayProxyLocationActionView
    : CharacterActionView<DelayProxyLocationAction, ProcessLocationActionViewDescription>
{
    protected override void OnActionComplete() => AnimatorController.StopActionStance(force: true);
}

/// <summary>A lying weapon flies point first at its target.</summary>
sealed class FlyProjectileLocationActionView
    : LocationActionView<FlyProjectileLocationAction, FlyProjectileLocationActionViewDescription>
{
    /// <summary>
    /// Owned by this view from OnInit until it sticks in a target. Null afterwards, which marks
    /// that the target has taken it over.
    /// </summary>
    ThrowEquipmentController? weapon;

    protected override void OnInit()
    {
        weapon = Take<ThrowEquipmentController>(ViewDescription.ProjectilePoolId);
        // The lambda reads the field when it runs, not now. A weapon that found no target is
        // therefore disposed, while one that has stuck in a target is left there.
        UntilEnd.Add(() => weapon?.Dispose());
        weapon.InitCachedObject(Manager);
        weapon.SetDecorationView();
        // The lying object's description must have a "stack" component, as the cast result is used
        // unchecked. Only the stack itself may be null, and then Show is skipped.
        if (((StackComponent)Action.LyingObjectModel.Description.GetComponent("stack")).GetStack() is { } stack)
            weapon.Show(stack);
        // Places the weapon at once, so that it does not wait for the first update at the position
        // it had when taken from the pool.
        Move();
        ObserveUpdate(_ => Move());
    }

    /// <summary>
    /// Position is set before LookAt, because the direction to the target depends on it. On arrival
    /// the weapon is no longer turned and keeps its last heading; if the target has a view, it is
    /// handed to the body part that the action names by index.
    /// </summary>
    void Move()
    {
        weapon!.Transform.Position = Action.CurrentPosition;
        if (!Action.HasArrived)
            weapon.Transform.LookAt(Action.TargetPosition);
        else if (BattleController.Characters.TryGetValue(Action.Target, out var target))
        {
            weapon.StickIn(target.GetPart(Action.PartIndex));
            weapon = null;
        }
    }
}

/// <summary>The driver sometimes remarks on an enemy they have run down.</summary>
sealed class TransportToCharacterImpactReactionLocationActionView
    : LocationActionView<
        TransportToCharacterImpactReactionLocationAction,
        TransportToCharacterImpactReactionLocationActionViewDescription
    >
{
    protected override void OnActionComplete()
    {
        // The tests run from left to right and stop at the first failure, so the random roll is
        // made only when a dead aggressive target, a driver with a view and at least one phrase
        // are all present. With a probability of 0.25, a roll of 0.2 speaks and a roll of 0.6
        // stays silent.
        if (
            Action is { Target: { IsDead: true, Attitude: Attitude.Aggressive }, TransportModel.Driver: { } driver }
            && BattleController.Characters.TryGetValue(driver, out var view)
            && ViewDescription.KillEnemyPhrases is { Count: > 0 } phrases
            && RandomSource.Cosmetic.Range(0f, 1f) <= ViewDescription.SayPhraseAfterKillProbability
        )
            Ui.Speech(
                view.Transform,
                NotifyHudType.Good,
                NotifyHudPriority.Great,
                phrases[RandomSource.Cosmetic.Range(0, phrases.Count)],
                duration: 2,
                offset: 2,
                isTermTranslate: true
            );
    }
}

sealed class UnusedAreaAttackViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public UnusedAreaAttackViewTypes()
    {
        Add<PlayerDamageAreaLocationActionView>("player_damage_area");
    }
}

sealed class UnusedDialogViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public UnusedDialogViewTypes()
    {
        Add<ShowNotifyMessageLocationActionView>("show_notify_message");
    }
}

sealed class UnusedMovementViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public UnusedMovementViewTypes()
    {
        Add<StopCharacterMoveLocationActionView>("character_stop_move");
        Add<OnBikeHideWeaponDelayLocationActionView>("on_bike_hide_weapon_delay");
    }
}

sealed class UnusedLootViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public UnusedLootViewTypes()
    {
        Add<LootWeaponStandLocationActionView>("loot_weapon_stand");
    }
}

sealed class UnusedTransportViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public UnusedTransportViewTypes()
    {
        Add<TransportToCharacterImpactReactionLocationActionView>("transport_to_character_impact");
    }
}

sealed class UnusedPersonalViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public UnusedPersonalViewTypes()
    {
        Add<DelayProxyLocationActionView>("delay_proxy");
    }
}

sealed class UnusedProjectileViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public UnusedProjectileViewTypes()
    {
        Add<FlyProjectileLocationActionView>("fly_projectile");
    }
}
