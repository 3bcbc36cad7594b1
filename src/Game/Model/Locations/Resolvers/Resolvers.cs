/*
 * Translates interactions into action ids that are added to the battle context. The base class
 * calls ResolveAction, and each resolver picks its ids from a fixed table, its data, or the state
 * of the owner or target. Most of the logic lies in that choice, as the actions themselves run
 * elsewhere. ResolverTypes links the type names in the data to the classes, and takes those of the
 * fixed sequences straight from their table.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Resolvers;

/// <summary>Starts a sequence of actions that its "type" determines.</summary>
public sealed class FixedActionsResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    /// <summary>
    /// Sequences that start with this id cancel what is going on before they add their own actions.
    /// </summary>
    const string Cancel = BattleContext.CancelActionId;

    /// <summary>By type: the actions for the main runner, in order, then the one for the control runner.</summary>
    internal static readonly Dictionary<string, (string[] Main, string? Control)> Sequences = new()
    {
        ["use_target"] = ([Cancel, "activate_pressed_state"], "use_target"),
        ["attack_button"] = ([Cancel, "activate_attack_pressed_state"], "attack"),
        ["empty_attack"] = ([Cancel, "activate_attack_pressed_state"], "empty_attack"),
        ["move_to_point_path"] = (["set_point_path", "move_path"], null),
        ["move_to_resource_object_path"] = (["set_use_target_path", "move_path"], null),
        ["use_defecate"] = ([Cancel, "disable_actions", "activate_pressed_state", "defecate"], null),
        ["character_auto"] = ([Cancel, "use_left_slot", "character_auto"], null),
        ["character_healing"] = ([Cancel, "use_left_slot", "character_healing"], null),
        ["character_zoom_out"] = ([Cancel, "use_left_slot", "character_zoom_out"], null),
        ["character_hunting"] = ([Cancel, "use_right_slot", "character_hunting"], null),
        ["character_roll"] = ([Cancel, "use_right_slot", "character_roll"], null),
        ["character_speed_up"] = ([Cancel, "use_right_slot", "character_speed_up"], null),
        ["crossbow_use_default"] = (["use_crossbow_slot"], null),
        ["prepare_to_throw_item"] = (["prepare_to_throw_item"], null),
        ["prepare_to_throw_second_item"] = (["prepare_to_throw_second_item"], null),
        ["throw_item"] = (["throw_quick_item"], null),
        ["throw_second_item"] = (["throw_second_quick_item"], null),
        ["empty_throw_item"] = (["empty_throw_quick_item"], null),
        ["empty_throw_second_item"] = (["empty_throw_second_quick_item"], null),
        ["throw_item_collision"] = (["throw_item_collision"], null),
    };

    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // Both sequences begin with a cancel, so a repeated press on the same target would
        // interrupt the work already running on it. Without a target there is nothing to compare,
        // and the full sequence is added.
        if (Type is "use_target" or "attack_button" && target is not null && IsWorkedOn(context, owner, target))
        {
            // The attack loop goes on with the next shot for as long as the button is held.
            if (Type == "attack_button")
                context.AddAction("activate_attack_pressed_state", owner, target);
            // For "use_target" this leaves the running work alone and adds nothing here.
            return;
        }
        // The key exists for each type registered from this table. For example, "attack_button"
        // adds the cancel and "activate_attack_pressed_state" to the main runner, then "attack" to
        // the control runner.
        var (main, control) = Sequences[Type];
        foreach (var actionId in main)
            context.AddAction(actionId, owner, target);
        if (control is not null)
            context.AddControlAction(control, owner, target);
    }

    /// <summary>
    /// All three conditions must hold for one and the same action: it is running, belongs to this
    /// owner and has this target. Another character's work on the target does not count, nor does
    /// the owner's work on something else.
    /// </summary>
    static bool IsWorkedOn(BattleContext context, ILocationObject owner, ILocationObject target) =>
        context.LocationModel.Actions.Current.Any(action =>
            action is ICharacterLocationAction { CurrentStatus: LocationActionStatus.Running } work
            && work.Character == owner
            && work.WorkTarget == target
        );
}

public class SimpleResolverDescription(string id, DataNode node) : LocationActionResolverDescription(id, node)
{
    [DslField("action", "location_actions", Required = true)]
    public string ActionId { get; } = node.GetString("action");

    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target) =>
        context.AddAction(ActionId, owner, target);
}

/// <summary>
/// Adds a configurable set-path action and then "move_path", the same two steps as the "move_to"
/// sequences of the fixed table.
/// </summary>
public sealed class MoveToBoundsPathResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    /// <summary>The set-path action.</summary>
    [DslField(type: "location_actions")]
    readonly string action = node.GetString("action", "bounds_path");

    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // This has to come before "move_path", which follows the path set here.
        context.AddAction(action, owner, target);
        context.AddAction("move_path", owner, target);
    }
}

/// <summary>
/// Toggles sneaking, so one button serves both to start and to stop it.
/// </summary>
public sealed class LocationActionCharacterSneakResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // Cancels through a direct call, not by adding the cancel action as the fixed sequences
        // do.
        context.CancelActions(owner);
        context.AddAction("use_right_slot", owner, target);
        // Read after the cancel call, so the choice rests on the state that the call leaves
        // behind. An activated stealth state leads to "character_sneak_deactivate", otherwise to
        // "character_sneak_activate".
        var isSneaking = owner.GetStates()[StateIds.Stealth].Activated;
        context.AddAction(isSneaking ? "character_sneak_deactivate" : "character_sneak_activate", owner, target);
    }
}

/// <summary>Starts the attack action of the owner's current weapon.</summary>
public sealed class AttackTargetResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    /// <summary>
    /// The weapon is read at the time of resolving, so a change of weapon changes the action. The
    /// owner has to be a character, or the cast throws.
    /// </summary>
    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target) =>
        context.AddAction(((CharacterModel)owner).Weapon.AttackActionDescriptionId, owner, target);
}

/// <summary>
/// Picks a separate leave action for the player's own character, since other characters can be
/// owners too.
/// </summary>
public sealed class CharacterLeaveLocationActionResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target) =>
        context.AddAction(
            owner == context.Player.Character ? "player_leave_location" : "character_leave_location",
            owner,
            target
        );
}

public sealed class QuickUseDefaultResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    readonly string slot = node.GetString("slot");

    /// <summary>
    /// Any slot value other than "quick" selects the second quick slot.
    /// </summary>
    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target) =>
        context.AddAction(slot == "quick" ? "use_quick_slot" : "use_second_quick_slot", owner, target);
}

/// <summary>Attacks a structure with the first of its destruct tools that the owner carries.</summary>
public sealed class SiegeObjectResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    /// <summary>
    /// Needs a building as target and a character as owner. If the owner carries no suitable tool,
    /// no siege action is added.
    /// </summary>
    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // The found tool only supplies an id here. Its siege action comes from the tool
        // descriptions, so different tools can start different actions.
        if (((IBuilding)target!).FindDestructTool((CharacterModel)owner, out var tool, out _))
            context.AddAction(context.References.Tools[tool.Id].SiegeAction, owner, target);
    }
}

sealed class ResolverTypes : TypeTable<ILocationActionResolver>
{
    public ResolverTypes()
    {
        // Registering the keys of the table means that a new entry in Sequences becomes a usable
        // type without a change here.
        Add<FixedActionsResolverDescription>([.. FixedActionsResolverDescription.Sequences.Keys]);
        Add<SimpleResolverDescription>("simple", "deactivate_state");
        Add<MoveToBoundsPathResolverDescription>("move_to_bounds_path");
        Add<LocationActionCharacterSneakResolverDescription>("character_sneak");
        Add<AttackTargetResolverDescription>("attack_target");
        Add<CharacterLeaveLocationActionResolverDescription>("character_leave_location");
        Add<QuickUseDefaultResolverDescription>("quick_use_default");
        Add<SiegeObjectResolverDescription>("wall_siege", "furniture_siege");
    }
}
