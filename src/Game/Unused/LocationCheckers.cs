/*
 * Supplies data-driven conditions about an owner, its target and the location, plus three
 * resolvers that queue actions. Each class reads its settings from its DataNode once, at
 * construction, and the checkers then answer through OnCheck from what CheckArgs carries: owner,
 * target, player, location, context and reasoner. Some checkers hand the question on by id to
 * other checkers or resolvers instead of deciding it themselves. The resolvers act on a
 * BattleContext, where the order of cancelling and adding actions matters. The type tables at the
 * end bind the names used in data to the classes.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Checkers;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Resolvers;

namespace Emberhold.Game.Unused;

/// <summary>Makes the target say the speech when the inner checker fails.</summary>
public sealed class EnemySpeechLocationObjectChecker(string id, DataNode node) : WrappingChecker(id, node)
{
    /// <summary>
    /// The inner checker's result is returned unchanged, so wrapping a checker affects only who
    /// speaks.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) => args.Check(InnerChecker);

    protected override void AddSpeech(in CheckArgs args, string term) => args.Reasoner.AddSpeech(term, args.Target);
}

/// <summary>Passes if one of the target's "attack_checkers" passes, or it has none.</summary>
public sealed class CheckTargetToAttack(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// No test for an empty list is made here, so that case is decided inside CheckAny, unlike in
    /// CheckTargetToUse. The ids come from the target's description, so one checker can apply
    /// different conditions to different targets.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.CheckAny(args.Context.GetDescription(args.RequiredTarget).AttackCheckersId);
}

/// <summary>Passes if one of the target's "use" resolvers applies, or it has none.</summary>
public sealed class CheckTargetToUse(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        // Only asks whether a resolver can be found; the one found is dropped and not run here.
        var resolvers = args.Context.GetDescription(args.RequiredTarget).UseResolverIds;
        // The empty list has to be tested first: a search through no resolvers finds none, and
        // that would count as a failure.
        return resolvers.Count == 0
            || args.Context.FindResolver(resolvers, args.Owner, args.Target, args.Reasoner) is not null;
    }
}

/// <summary>All conditions for gathering: something left, a tool, room for the yield, not freezing, and the distance.</summary>
public sealed class LocationResourceGatherChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Id of a further checker, which OnCheck runs last.
    /// </summary>
    [DslField(type: "location_object_checkers", Required = true)]
    readonly string distanceChecker = node.GetString("distance_checker");

    /// <summary>
    /// The tests stop at the first failure, so later ones neither run nor report anything. The null
    /// test must stay ahead of TargetAs, and the distance is looked at only once everything else
    /// allows gathering.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Target is not null
        && args.TargetAs<ResourceObjectModel>().CanUse
        && ToolForLocationResourceChecker.CheckTool(args)
        && InventoryForLocationResourceChecker.CheckInventory(args)
        && !args.IsOwnerIn(StateIds.Freezing)
        && args.Check(distanceChecker);
}

/// <summary>Passes while no screen dialog is shown.</summary>
public sealed class OpenDialogLocationObjectChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// The negated pattern also matches null, so the check passes when Dialogs is null, when there
    /// is no current dialog, and when the current one has IsShow false.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Context.DialogModelView.Dialogs?.CurrentDialog is not { IsShow: true };
}

/// <summary>
/// Changes one end of the inherited distance test: the source is the use point stored on the
/// target, and the owner position passed in is ignored.
/// </summary>
public sealed class UsePointDistanceChecker(string id, DataNode node) : DistanceCheckerBase(id, node)
{
    protected override Vector3 GetSourcePosition(Vector3 ownerPosition, ILocationObject target) =>
        target.GetValue<Vector3>(PropertyKeys.UsePoint);
}

/// <summary>Passes if a living or dead character with one of the avatar ids is near the owner.</summary>
public sealed class AvatarsNearChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Avatar ids that count. With an empty set nobody matches and the check fails.
    /// </summary>
    [DslField(type: "avatars")]
    readonly HashSet<string> avatars = node.GetHashSetList("avatars");

    /// <summary>
    /// Exclusive limit: with 5, a character 4.9 away passes and one exactly 5 away does not. With 0
    /// nobody passes.
    /// </summary>
    readonly float distance = node.GetFloat("distance");

    protected override bool OnCheck(in CheckArgs args)
    {
        var position = args.Owner.GetPosition();
        // One match is enough, so the loop returns at the first. The distance is measured in three
        // dimensions, so a difference in height counts too.
        foreach (var character in args.Location.Characters)
            if (
                avatars.Contains(character.AvatarDescription.Id)
                && Vector3.Distance(character.Position, position) < distance
            )
                return true;
        return false;
    }
}

/// <summary>
/// Passes when all the named inventories of the owner are empty, and therefore also when no names
/// are given.
/// </summary>
public sealed class EmptyInventoryChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>Property names of the owner, such as "inventories" or "equip".</summary>
    readonly List<string> inventoryIds = node.GetStringList("inventory_ids");

    protected override bool OnCheck(in CheckArgs args)
    {
        // Each name must belong to a property that holds IInventories. With "inventories" empty
        // and "equip" holding one item, the first passes and the second ends the loop with false.
        foreach (var inventoryId in inventoryIds)
            if (!args.Owner.GetProperty<IInventories>(inventoryId).IsEmpty)
                return false;
        return true;
    }

    /// <summary>
    /// The speech goes to the owner, whose inventories were tested, whereas
    /// EnemySpeechLocationObjectChecker sends it to the target.
    /// </summary>
    protected override void AddSpeech(in CheckArgs args, string term) => args.Reasoner.AddSpeech(term, args.Owner);
}

/// <summary>
/// Looks at the player's inventories whoever the owner is, so for another character as owner the
/// answer is still about the player.
/// </summary>
public sealed class EmptyPlayerInventoryChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField(type: "player_inventories")]
    readonly List<string> inventoryIds = node.GetStringList("inventory_ids");

    protected override bool OnCheck(in CheckArgs args)
    {
        // The first inventory with something in it decides the result; an empty list of ids
        // passes.
        foreach (var inventoryId in inventoryIds)
            if (!args.Player.PlayerInventories.Get(inventoryId).IsEmpty)
                return false;
        return true;
    }
}

/// <summary>
/// A missing target or one of another class fails the pattern and gives false instead of an
/// exception.
/// </summary>
public sealed class LootObjectEmptyChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Target is LootObjectModel { Inventories.IsEmpty: true };
}

/// <summary>
/// Reads only the weapon's own flag. Whether the character is on a bike is not tested here.
/// </summary>
public sealed class WeaponCanAttackFromBikeChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Character.Weapon.CanAttackFromBike;
}

/// <summary>
/// The answer depends only on whether the context is at home; the target is not consulted.
/// </summary>
public sealed class OpenSafeChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        // A failing check has a side effect: the notification is added to the reasoner before
        // false is returned, so just asking away from home adds it.
        if (!args.Context.IsAtHome)
            args.Reasoner.AddNotification("ui_notify_locked", Reasons.LowPriority);
        return args.Context.IsAtHome;
    }
}

/// <summary>
/// The list names the locations where the check fails. An empty list bans none, and ids must match
/// exactly, including case.
/// </summary>
public sealed class LocationBanChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField(type: "locations")]
    readonly List<string> locationIds = node.GetStringList("location_ids");

    protected override bool OnCheck(in CheckArgs args) => !locationIds.Contains(args.Location.Id);
}

/// <summary>Passes if the trigger of one of the target's components is set.</summary>
public sealed class ComponentTriggerChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField(type: "location_object_component_slots")]
    readonly string componentId = node.GetString("component_id");

    protected override bool OnCheck(in CheckArgs args)
    {
        // The component is found through the target's description, so the location and the target
        // are passed along to tell it whose trigger to read. The slot must hold an
        // ITriggerComponent, or the cast throws.
        var target = args.TargetAs<LocationObjectModel>();
        return ((ITriggerComponent)target.Description.GetComponent(componentId)).CheckTrigger(args.Location, target);
    }
}

/// <summary>
/// Supplies only the predicate for the inherited selection check. It reads the target's CanUse and
/// ignores the player, while NpcBunkerChecker reads the same stat of the owner.
/// </summary>
public sealed class CanUseCharacterModelSelectionChecker(string id, DataNode node)
    : UseCharacterSelectionChecker(id, node)
{
    protected override bool CheckUse(Player player, CharacterModel target) => target.CanUse;
}

/// <summary>Tests the "can_use" stat of the owner, not of the target.</summary>
public sealed class NpcBunkerChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Character.CanUse;
}

/// <summary>
/// Compares the owner's avatar with a single id, exactly and with case, while AvatarsNearChecker
/// searches the characters around the owner for a set of ids.
/// </summary>
public sealed class OwnerAvatarChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField(type: "avatars")]
    readonly string avatarId = node.GetString("avatar_id");

    protected override bool OnCheck(in CheckArgs args) => args.Character.AvatarDescription.Id == avatarId;
}

/// <summary>
/// Reads the flag by property key, so the target need not be cast to a particular class.
/// </summary>
public sealed class CheckTargetIsBombed(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.RequiredTarget.GetValue<bool>(PropertyKeys.IsBombed);
}

/// <summary>
/// The threshold lies in the character; this node's data cannot change it.
/// </summary>
public sealed class CheckCriticalDefecateTime(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Character.IsDefecateMaximum();
}

/// <summary>Cancels the owner's current actions first.</summary>
public sealed class SimpleCancellingResolverDescription(string id, DataNode node) : SimpleResolverDescription(id, node)
{
    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // Has to come before the base call, since cancelling afterwards could also remove what
        // that call has just queued for the owner.
        context.CancelActions(owner);
        base.ResolveAction(context, owner, target);
    }
}

/// <summary>Cancels the owner's current actions and starts a perk slot's cooldown first.</summary>
public sealed class UseSlotResolverDescription(string id, DataNode node) : SimpleResolverDescription(id, node)
{
    /// <summary>
    /// Id of the action that is added ahead of the resolver's own.
    /// </summary>
    [DslField(type: "location_actions", Required = true)]
    readonly string useSlotAction = node.GetString("use_slot_action");

    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // The order is cancel, slot action, base action. Cancelling any later could take the slot
        // action away again.
        context.CancelActions(owner);
        context.AddAction(useSlotAction, owner, target);
        base.ResolveAction(context, owner, target);
    }
}

/// <summary>
/// Queues a whole list of actions for the same owner and target. Unlike the two resolvers above, it
/// cancels nothing first.
/// </summary>
public sealed class MultiActionsResolverDescription(string id, DataNode node)
    : LocationActionResolverDescription(id, node)
{
    [DslField(type: "location_actions")]
    readonly List<string> actions = node.GetStringList("actions");

    protected override void ResolveAction(BattleContext context, ILocationObject owner, ILocationObject? target)
    {
        // Actions are added in list order. An id listed twice is added twice, and an empty list
        // does nothing.
        foreach (var actionId in actions)
            context.AddAction(actionId, owner, target);
    }
}

sealed class UnusedResolverTypes : TypeTable<ILocationActionResolver>
{
    public UnusedResolverTypes()
    {
        Add<SimpleCancellingResolverDescription>("simple_cancelling");
        Add<UseSlotResolverDescription>("use_slot");
        Add<MultiActionsResolverDescription>("multi_actions");
    }
}

sealed class UnusedDistanceCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public UnusedDistanceCheckerTypes()
    {
        Add<UsePointDistanceChecker>("use_point_distance");
        Add<AvatarsNearChecker>("avatar_is_near");
    }
}

sealed class UnusedItemCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public UnusedItemCheckerTypes()
    {
        // Both names lead to the same class, so a change to the gathering conditions affects data
        // that uses either.
        Add<LocationResourceGatherChecker>("gathering_object", "move_to_resource");
        Add<EmptyInventoryChecker>("empty_inventory");
        Add<EmptyPlayerInventoryChecker>("empty_player_inventory");
        Add<LootObjectEmptyChecker>("loot_object_empty");
        Add<WeaponCanAttackFromBikeChecker>("weapon_can_attack_from_bike");
    }
}

sealed class UnusedStateCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public UnusedStateCheckerTypes()
    {
        Add<CheckCriticalDefecateTime>("check_critical_defecate_time");
    }
}

sealed class UnusedSelectionCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public UnusedSelectionCheckerTypes()
    {
        // This name tests the target, the next one the owner, though both read CanUse.
        Add<CanUseCharacterModelSelectionChecker>("character_flag_can_use");
        Add<NpcBunkerChecker>("npc_bunker");
        Add<OwnerAvatarChecker>("owner_avatar");
        Add<CheckTargetIsBombed>("target_is_bombed");
    }
}

sealed class UnusedDialogCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public UnusedDialogCheckerTypes()
    {
        // Yields true while no dialog is shown, the reverse of what the name suggests.
        Add<OpenDialogLocationObjectChecker>("dialog_open");
    }
}

sealed class UnusedCompositeCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public UnusedCompositeCheckerTypes()
    {
        Add<EnemySpeechLocationObjectChecker>("enemy_speech");
        Add<CheckTargetToAttack>("check_target_to_attack");
        Add<CheckTargetToUse>("check_target_to_use");
    }
}

sealed class UnusedLockCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public UnusedLockCheckerTypes()
    {
        Add<OpenSafeChecker>("open_safe");
        Add<LocationBanChecker>("location_ban");
        Add<ComponentTriggerChecker>("component_trigger");
    }
}
