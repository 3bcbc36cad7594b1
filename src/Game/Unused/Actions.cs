/*
 * Defines location actions, the descriptions that configure them from data nodes, and the tables
 * that register them under string keys. An action receives its description, the battle context, an
 * owner and a target through its constructor. One-shot actions do their work in OnInit or OnStart
 * and call Complete from OnStart, while timed ones count deltaTime in Update until their delay is
 * used up. States held for the duration are released in Completed or Disposed, so a change to the
 * activating side needs the same change there. Effects reach the game through the context: the
 * player, the location model, the overlay dialogs and the referenced game actions.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.CharacterStates;
using Emberhold.Game.Model.Actions.Dialogs;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Unused;

/// <summary>
/// Toggles a character state by returning the inverse of the value it is given: an active state
/// yields false, an inactive one true.
/// </summary>
public sealed class CharacterStateSwitchLocationAction(
    CharacterStateChangeLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : CharacterStateChangeLocationAction(description, context, owner, target)
{
    protected override bool GetNewValue(bool isActive) => !isActive;
}

/// <summary>
/// Configures both the plain timed state and its perk variant. The delay is held as the id of an
/// amount, not as a number, and is resolved only when an action is constructed.
/// </summary>
public sealed class ChracterActivateDelayDeactivateLocationActionDescription(string id, DataNode node)
    : CharacterStateChangeLocationActionDescription(id, node)
{
    /// <summary>The amount that gives the duration in seconds; a negative result means no time limit.</summary>
    [DslField("delay_amount", "amounts")]
    public string Delay { get; } = node.GetString("delay_amount");
}

/// <summary>Holds a state active for a time, or until something else changes it.</summary>
public class CharacterStateActivateDelayDeactivateLocationAction(
    ChracterActivateDelayDeactivateLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
)
    : CharacterLocationAction<ChracterActivateDelayDeactivateLocationActionDescription>(
        description,
        context,
        owner,
        target
    )
{
    /// <summary>
    /// Generated once for this owner, when the action is constructed, so the limit stays fixed
    /// while the action runs.
    /// </summary>
    readonly double delay = context.References.Amounts[description.Delay].Generate(owner);
    double elapsed;

    /// <summary>
    /// Adds up frame time until the generated delay is reached. With a delay of 2 and steps of 0.5,
    /// the fourth call completes the action. A delay of 0 completes on the first call, while a
    /// negative one fails the first test each time and leaves the ending to a state change.
    /// </summary>
    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (delay >= 0 && elapsed >= delay)
            Complete();
    }

    /// <summary>
    /// The state is activated before the watch is set up, so the action's own change is already
    /// made when it begins to look for changes by others.
    /// </summary>
    protected override void OnInit()
    {
        Activate(Description.StateId);
        CompleteOnChange(Description.StateId);
    }

    /// <summary>
    /// Release is tied to disposal and not to the timer, so it does not depend on which cause ended
    /// the action. Subclasses inherit it and need no release of their own.
    /// </summary>
    protected override void Disposed() => Deactivate(Description.StateId);
}

/// <summary>Suspends the target's AI for a delay.</summary>
public sealed class DisableCharacterBehaviourLocationAction(
    DelayLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    CharacterModel target
) : LocationObjectAction<DelayLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    /// <summary>
    /// Narrows the type of the base property. The constructor takes the target as a CharacterModel,
    /// which is what makes the cast hold.
    /// </summary>
    public new CharacterModel Target => (CharacterModel)base.Target!;

    /// <summary>
    /// Returns early until the delay has passed, and then ends the pause exactly once through
    /// Complete. A delay of 0 ends it on the first call.
    /// </summary>
    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (elapsed < Description.Delay)
            return;
        // The behaviour is skipped before Complete, and so before Completed hands the character
        // back to its AI.
        Target.Behaviour.Skip();
        Complete();
    }

    /// <summary>
    /// Clearing this flag is what suspends the AI. Completed sets it again, so the two overrides
    /// must stay a pair.
    /// </summary>
    protected override void OnInit() => Target.IsAiDriven.Value = false;

    protected override void Completed() => Target.IsAiDriven.Value = true;
}

/// <summary>Keeps a rider's weapon drawn for a delay after an attack.</summary>
/// <param name="remaining">Seconds of the delay that are left.</param>
public sealed class OnBikeHideWeaponDelayLocationAction(
    DelayLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target,
    float remaining
) : CharacterLocationAction<DelayLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Starts with the whole delay left. The primary constructor also accepts a smaller remainder:
    /// with a delay of 4 and 1 second remaining, GetProgress begins at 0.25.
    /// </summary>
    public OnBikeHideWeaponDelayLocationAction(
        DelayLocationActionDescription description,
        BattleContext context,
        CharacterModel owner,
        ILocationObject? target
    )
        : this(description, context, owner, target, description.Delay) { }

    /// <summary>Falls from 1 to 0.</summary>
    public float GetProgress() => Description.Delay > 0 ? remaining / Description.Delay : 0;

    public override void Update(double deltaTime)
    {
        // Called before the subtraction, so whatever reads GetProgress during this call still sees
        // the value from before this frame's time is taken off.
        CallOnUpdate(deltaTime);
        remaining -= (float)deltaTime;
        if (remaining <= 0)
            Complete();
    }

    /// <summary>
    /// A change of the attack-pressed state ends the delay early, without waiting for the
    /// countdown.
    /// </summary>
    protected override void OnInit() => CompleteOnChange(StateIds.AttackPressed);

    /// <summary>
    /// The attacking state is dropped here for both endings, the countdown running out and the
    /// change of the attack-pressed state.
    /// </summary>
    protected override void Completed() => Deactivate(StateIds.Attacking);
}

/// <summary>
/// Gives the base class the two parts it asks for: which overlay dialog to use, and how to fill it.
/// The content comes from the description's id, and the game is not paused while the message is up.
/// </summary>
public sealed class MessageNotifyDialogLocationAction(
    OverlayDialogLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
)
    : OverlayDialogLocationActionBase<OverlayDialogLocationActionDescription, IMessageDialog>(
        description,
        context,
        owner,
        target
    )
{
    protected override IMessageDialog? GetDialog(IOverlayDialogs dialogs) => dialogs.ShowMessageNotifyDialog;

    protected override void SetupDialog(IMessageDialog dialog) => dialog.Setup(Description.ContentId, pauseGame: false);
}

/// <summary>Tells the player that the target needs a newer version of the game.</summary>
public sealed class NotAllowNotifyDialogLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
)
    : OverlayDialogLocationActionBase<SimpleLocationActionDescription, IMessageDialog>(
        description,
        context,
        owner,
        target
    )
{
    /// <summary>
    /// Uses the same dialog as the message action above; only the source of the text differs.
    /// </summary>
    protected override IMessageDialog? GetDialog(IOverlayDialogs dialogs) => dialogs.ShowMessageNotifyDialog;

    /// <summary>
    /// Caption and message are fixed text keys, translated at the moment the dialog is set up. That
    /// is why a simple description without a content id is enough here.
    /// </summary>
    protected override void SetupDialog(IMessageDialog dialog) =>
        dialog.SetText(
            World.Current.Texts.Translate("ui_update_game_dialog_caption"),
            World.Current.Texts.Translate("ui_sync_update_game_dialog_message")
        );
}

/// <summary>Marks the building tutorial complete and shows its closing notice.</summary>
public sealed class ShowTutorialLocationLeaveDialogLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Progress is recorded first and does not depend on the notice. If there is no dialog
    /// controller, or the dialog cannot be used now, the notice is left out and the action still
    /// completes.
    /// </summary>
    protected override void OnStart()
    {
        Context.Player.SetFoundationTutorialComplete();
        if (Context.DialogModelView.OverlayDialogsController?.CustomNotifyDialog is { CanBeUsed: true } dialog)
        {
            // The content is set up before Show, so the dialog already holds it when it appears.
            dialog.Setup("builder_tutorial_notify_dialog");
            dialog.Show();
        }
        Complete();
    }
}

/// <summary>
/// Opens the special offer dialog if the controller exists and the dialog can be used, and
/// otherwise does nothing. Either way it completes in the same call, so it does not wait for the
/// player to close the dialog.
/// </summary>
public sealed class ShowSpecialOfferDialogLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        if (
            Context.DialogModelView.OverlayDialogsController?.SpecialOfferBuyDialogController is
            { CanBeUsed: true } dialog
        )
            dialog.Show();
        Complete();
    }
}

public sealed class ShowGiftDialogLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>
    /// Id of an entry in the referenced game actions, not of a location action. Its TryMake decides
    /// whether the gift is given.
    /// </summary>
    [DslField("action", "actions", Required = true)]
    public string ActionId { get; } = node.GetString("action");

    [DslField(type: "content_view")]
    public string Content { get; } = node.GetString("content");
}

/// <summary>Grants a gift if its action's check passes, and announces it.</summary>
public sealed class ShowGiftDialogLocationAction(
    ShowGiftDialogLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<ShowGiftDialogLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// TryMake both checks and performs the referenced action for the player, without arguments.
    /// When it returns false the method leaves before touching the dialog, so no gift is announced
    /// that was not granted.
    /// </summary>
    protected override void OnInit()
    {
        if (!Context.References.Actions[Description.ActionId].TryMake(Context.Player, Arguments.None))
            return;
        // By now the gift has been granted, so a missing controller or dialog only skips the
        // announcement.
        var dialog = Context.DialogModelView.OverlayDialogsController?.GoToShopGiftWeaponDialog;
        dialog?.Show();
        dialog?.SetContent(Description.Content);
    }

    /// <summary>
    /// Completes whether or not the check in OnInit passed, so a refused gift does not keep the
    /// action alive.
    /// </summary>
    protected override void OnStart() => Complete();
}

/// <summary>A delay that also holds the "soft_lock" state.</summary>
public sealed class UseSoftLockLocationAction(
    DelayLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : DelayLocationAction<DelayLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        base.OnStart();
        // The base start may already have completed the action. Activating the state after that
        // would leave it held, because its release in Completed would already be past.
        if (!IsComplete)
            Activate(StateIds.SoftLock);
    }

    protected override void Completed()
    {
        base.Completed();
        Deactivate(StateIds.SoftLock);
    }
}

/// <summary>
/// Ends stealth in OnInit, then clears the d-pad speed and completes in OnStart. It holds no state,
/// so it does not keep the character still afterwards.
/// </summary>
public sealed class StopCharacterMoveLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnInit() => Deactivate(StateIds.Stealth);

    protected override void OnStart()
    {
        Character.ClearDpadSpeed();
        Complete();
    }
}

/// <summary>A timed state that also ends when the player changes a perk.</summary>
public sealed class PerkChangeStateDelayLocationAction(
    ChracterActivateDelayDeactivateLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterStateActivateDelayDeactivateLocationAction(description, context, owner, target)
{
    /// <summary>
    /// The base call activates the state and watches it; the perk observer then adds a third way to
    /// end, next to the delay and a change of the state. All three lead to Complete, and the
    /// inherited Disposed releases the state.
    /// </summary>
    protected override void OnInit()
    {
        base.OnInit();
        ObservePerkChanges(Complete);
    }
}

/// <summary>
/// Adds a busy time to the proxy description, whose base supplies the id of the action to start.
/// </summary>
public sealed class DelayProxyLocationActionDescription(string id, DataNode node)
    : ProxyLocationActionDescription(id, node)
{
    /// <summary>Seconds that the character stays busy.</summary>
    public double Delay { get; } = node.GetDouble("delay");
}

/// <summary>Starts another action immediately and keeps the character busy for a delay.</summary>
public sealed class DelayProxyLocationAction(
    DelayProxyLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<DelayProxyLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    /// <summary>
    /// Measures only this action's own delay and does not look at the started action. A delay of 0
    /// or less completes on the first call, unlike the timed state above, where a negative delay
    /// means no limit.
    /// </summary>
    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (elapsed >= Description.Delay)
            Complete();
    }

    /// <summary>
    /// Hands the other action to the context with the same owner and target, so it runs as a
    /// separate action. Busy then takes the place of the default state for the length of the delay.
    /// </summary>
    protected override void OnStart()
    {
        Context.AddAction(Description.ProxyActionId, Owner, Target);
        Activate(StateIds.Busy);
        Deactivate(StateIds.Default);
    }

    /// <summary>
    /// Reverses the exchange made in OnStart. Both states must be handled in both places, or the
    /// character would stay busy or be left without its default state.
    /// </summary>
    protected override void Completed()
    {
        Deactivate(StateIds.Busy);
        Activate(StateIds.Default);
    }
}

/// <summary>
/// Names a trigger of the location and the value to write to it, so one action type can both set
/// and clear triggers.
/// </summary>
public sealed class SetTriggerLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public string TriggerId { get; } = node.GetString("trigger_id");

    public bool State { get; } = node.GetBool("state");
}

public sealed class SetTriggerLocationAction(
    SetTriggerLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<SetTriggerLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Writes the value from the description to the location model and completes at once; nothing
    /// is restored afterwards.
    /// </summary>
    protected override void OnStart()
    {
        Context.LocationModel.SetTrigger(Description.TriggerId, Description.State);
        Complete();
    }
}

/// <summary>
/// Holds the id of a component that is looked up on the target's description when the action
/// starts.
/// </summary>
public sealed class ActivateTriggerComponentLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "location_object_component_slots")]
    public string ComponentId { get; } = node.GetString("component_id");
}

/// <summary>
/// Switches on a trigger component of the target. The value is fixed to true here, whereas the
/// action above takes it from data.
/// </summary>
public sealed class ActivateTriggerComponentLocationAction(
    ActivateTriggerComponentLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    LocationObjectModel target
) : LocationObjectAction<ActivateTriggerComponentLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        var model = (LocationObjectModel)Target!;
        // The id must name a component that implements ITriggerComponent, since one of another
        // type makes the cast throw. The component is found through the description and not the
        // object itself, so the next call passes the location and the model to say where it
        // applies.
        var component = (ITriggerComponent)model.Description.GetComponent(Description.ComponentId);
        component.SetTrigger(Context.LocationModel, model, true);
        Complete();
    }
}

public sealed class AddOwnerPointOfInterestLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public string PointId { get; } = node.GetString("point_id");
}

/// <summary>Stores the owner's position as a named point of the location.</summary>
public sealed class AddOwnerPointOfInterestLocationAction(
    AddOwnerPointOfInterestLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<AddOwnerPointOfInterestLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// The owner's position is read once, at the start. The action then completes, so it does not
    /// update the point if the owner moves later.
    /// </summary>
    protected override void OnStart()
    {
        Context.LocationModel.AddPointOfInterest(Description.PointId, Owner.GetPosition());
        Complete();
    }
}

/// <summary>Asks a bunker's doorkeeper to open the hard-mode door.</summary>
public sealed class NpcBunkerLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Turns the owner to the target, then tries the door action with arguments built from the
    /// context. The result is not used here, so a refused attempt ends the action in the same way
    /// as a successful one.
    /// </summary>
    protected override void OnInit()
    {
        FaceTarget();
        Context.References.Actions["bunker_a_hardmode_door"].TryMake(Context.Player, Context.CreateArguments());
    }

    protected override void OnStart() => Complete();
}

/// <summary>Removes the target after a delay, unless it is already gone.</summary>
public sealed class RemoveTargetLocationObjectLocationAction(
    DelayLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    LocationObjectModel target
) : DelayLocationAction<DelayLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// The index is looked up only when the delay is over, because the list can change in the
    /// meantime and an earlier index could point to another object. If the target is no longer in
    /// the list, nothing is removed and the base completion still runs.
    /// </summary>
    protected override void Completed()
    {
        var objects = Context.LocationModel.LocationObjects;
        if (objects.TryGetIndex((LocationObjectModel)Target!, out var index))
            objects.RemoveItem(index);
        base.Completed();
    }
}

public sealed class FlyProjectileLocationActionViewDescription(string id, DataNode node)
    : SimpleLocationActionViewDescription(id, node)
{
    public string ProjectilePoolId { get; } = node.GetString("projectile_pool_id");
}

/// <summary>
/// Pairs a probability with the list of phrases it applies to, both read from the same node.
/// </summary>
public sealed class TransportToCharacterImpactReactionLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    public float SayPhraseAfterKillProbability { get; } = node.GetFloat("say_phrase_after_kill_probability");

    [DslField("kill_phrases", "terms")]
    public List<string> KillEnemyPhrases { get; } = node.GetStringList("kill_phrases");
}

public sealed class PlayerDamageAreaLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    [DslField(type: "templates")]
    public string EffectPath { get; } = node.GetString("effect_path");

    /// <summary>Height at which the effect follows its owner.</summary>
    public float Height { get; } = node.GetFloat("height");

    /// <summary>Hit state of the owner's attack animation.</summary>
    public int Animation { get; } = node.GetInt("animation");

    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");
}

/// <summary>
/// Both texts are marked as required, unlike the fields of the other view descriptions here.
/// </summary>
public sealed class ShowNotifyMessageLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    [DslField(type: "terms", Required = true)]
    public string Header { get; } = node.GetString("header");

    [DslField(type: "terms", Required = true)]
    public string Text { get; } = node.GetString("text");
}

/// <summary>
/// Registers an action class under a string key. The key is written out and not derived from the
/// class name, so renaming the class leaves it unchanged.
/// </summary>
sealed class UnusedLocationActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedLocationActionTypes()
    {
        Add<DelayProxyLocationAction>("delay_proxy");
    }
}

/// <summary>
/// Holds the perk variant of the timed state; its base class is registered separately, among the
/// state actions, under its own key.
/// </summary>
sealed class UnusedPerkActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedPerkActionTypes()
    {
        Add<PerkChangeStateDelayLocationAction>("perk_state_delay");
    }
}

/// <summary>
/// View tables take one type parameter because they register descriptions alone; the action tables
/// also name the description base class.
/// </summary>
sealed class UnusedLocationActionViewDescriptionTypes : TypeTable<LocationActionViewDescriptionBase>
{
    public UnusedLocationActionViewDescriptionTypes()
    {
        Add<ShowNotifyMessageLocationActionViewDescription>("show_notify_message");
    }
}

/// <summary>
/// Registers the view descriptions for projectiles, impact reactions and damage areas.
/// </summary>
sealed class UnusedCombatActionViewDescriptionTypes : TypeTable<LocationActionViewDescriptionBase>
{
    public UnusedCombatActionViewDescriptionTypes()
    {
        Add<FlyProjectileLocationActionViewDescription>("fly_projectile");
        Add<TransportToCharacterImpactReactionLocationActionViewDescription>("transport_to_character_impact");
        Add<PlayerDamageAreaLocationActionViewDescription>("player_damage_area");
    }
}

/// <summary>
/// Registers the toggle and the timed actions that hold or release character states. A new action
/// of this kind needs an entry here besides its class.
/// </summary>
sealed class UnusedStateActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedStateActionTypes()
    {
        Add<CharacterStateSwitchLocationAction>("character_state_switch");
        Add<CharacterStateActivateDelayDeactivateLocationAction>("character_state_activate_delay_deactivate");
        Add<DisableCharacterBehaviourLocationAction>("temporary_disable_character_behaviour");
        Add<OnBikeHideWeaponDelayLocationAction>("on_bike_hide_weapon_delay");
    }
}

/// <summary>
/// Two of these keys, the message and the not-allowed notice, lead to the same dialog with
/// different text sources.
/// </summary>
sealed class UnusedDialogActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedDialogActionTypes()
    {
        Add<MessageNotifyDialogLocationAction>("message_notify_dialog");
        Add<ShowGiftDialogLocationAction>("show_gift_dialog");
        Add<ShowSpecialOfferDialogLocationAction>("show_special_offer_dialog");
        Add<NotAllowNotifyDialogLocationAction>("not_allow_notify_dialog");
        Add<ShowTutorialLocationLeaveDialogLocationAction>("show_tutorial_location_leave_dialog");
    }
}

sealed class UnusedMovementActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedMovementActionTypes()
    {
        Add<StopCharacterMoveLocationAction>("character_stop_move");
    }
}

sealed class UnusedInteractionActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedInteractionActionTypes()
    {
        Add<UseSoftLockLocationAction>("use_soft_lock");
    }
}

/// <summary>
/// Registers the actions that change the location or try a game action. Apart from the delayed
/// removal, they complete in OnStart.
/// </summary>
sealed class UnusedScriptedActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedScriptedActionTypes()
    {
        Add<SetTriggerLocationAction>("set_trigger");
        Add<ActivateTriggerComponentLocationAction>("activate_trigger_component");
        Add<AddOwnerPointOfInterestLocationAction>("add_owner_point_of_interest");
        Add<NpcBunkerLocationAction>("npc_bunker");
        Add<RemoveTargetLocationObjectLocationAction>("remove_target_location_object");
    }
}
