/*
 * Provides behaviour tree nodes that make an agent strike in combos, move, change variables and
 * stats, edit points of interest and detect the player. Descriptions read their settings from a
 * DataNode when constructed, and a node applies its description to the Agent handed to it. Nodes
 * built on InstantTreeNode put their work in Apply, while several others override Run and report
 * SUCCESS, FAIL or RUNNING themselves. Progress that must outlast one Run is kept in node fields,
 * such as the combo index or the character being approached. The tables at the end link text ids
 * to behaviours and nodes.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Unused;

/// <summary>Strikes with one weapon after another. The target's attack resolvers choose the action.</summary>
public abstract class ComboTreeNodeBase<TDescription>(TDescription description, int length)
    : BehaviourTreeNode<TDescription>(description)
{
    /// <summary>
    /// Index of the strike to make next, from 0 up to length. Reaching length means the combo is
    /// over, whether its strikes ran out or GetWeapon ended it early.
    /// </summary>
    int next;

    /// <summary>
    /// Without this reset, a node that has finished a combo would return SUCCESS on its next use
    /// without striking.
    /// </summary>
    public override void Init() => next = 0;

    /// <summary>
    /// Makes at most one strike per call. With two weapons, the first call strikes with index 0 and
    /// returns RUNNING, calls made while the owner is busy only return RUNNING, the next free call
    /// strikes with index 1, and the call after that returns SUCCESS.
    /// </summary>
    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        // Tested before the busy state, so the node reports SUCCESS without waiting for the last
        // strike to play out. A combo of length 0 succeeds on its first call.
        if (next >= length)
            return SUCCESS;
        // Only later strikes wait for the busy state to end; the first one is made even if the
        // owner is already busy.
        if (next > 0 && npc.Owner.States[StateIds.Busy].Activated)
            return RUNNING;
        // The target is looked up again for each strike. Losing it fails the node and leaves the
        // index where it was.
        if (npc.Target is not { } target)
            return FAIL;
        // The index moves on before the weapon is checked, so GetWeapon is asked once for each
        // strike.
        if (GetWeapon(next++) is not { } weapon)
        {
            // Marks the combo as finished. Otherwise another Run without Init would carry on with
            // the strike after the one that was refused.
            next = length;
            return SUCCESS;
        }
        // Facing the target and switching the weapon come before the attack call, so that whatever
        // answers the attack finds the owner already turned and told to use this strike's weapon.
        npc.Owner.Face(target.Position);
        npc.Owner.SwitchDefaultWeapon(weapon, urgent: true);
        target.Events.CallAttack(npc.Owner);
        return RUNNING;
    }

    /// <summary>Returns null to end the combo.</summary>
    protected abstract string? GetWeapon(int strike);
}

public sealed class ComboTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>
    /// Struck in list order. A weapon may be listed more than once to strike with it repeatedly.
    /// </summary>
    [DslField(type: "weapons")]
    public List<string> Strikes { get; } = node.GetStringList("strikes");
}

public sealed class ComboTreeNode(ComboTreeNodeDescription description)
    : ComboTreeNodeBase<ComboTreeNodeDescription>(description, description.Strikes.Count)
{
    /// <summary>
    /// The base class passes only indices below the list's count, so the lookup stays in range.
    /// This override returns no null, so the combo runs through the whole list unless the target is
    /// lost.
    /// </summary>
    protected override string GetWeapon(int strike) => Description.Strikes[strike];
}

public sealed class RandomComboTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>
    /// Maps a weapon to the chance that the combo goes on with it. The order of entries is the
    /// order of strikes, and since the weapon is the key, it can occur only once.
    /// </summary>
    [DslField("strikes", "weapons")]
    public OrderedDictionary<string, float> StrikeProbabilities { get; } = node.GetWeights("strikes");
}

public sealed class RandomComboTreeNode(RandomComboTreeNodeDescription description)
    : ComboTreeNodeBase<RandomComboTreeNodeDescription>(description, description.StrikeProbabilities.Count)
{
    /// <summary>
    /// Draws anew for each strike and compares the draw with that strike's own probability, not
    /// with a sum over the entries. With 0.7, a draw of 0.6 strikes and a draw of 0.8 ends the
    /// combo, dropping the later entries too. The first strike is drawn for as well, so a combo may
    /// end without a blow.
    /// </summary>
    protected override string? GetWeapon(int strike)
    {
        var (weapon, probability) = Description.StrikeProbabilities.GetAt(strike);
        if (probability < RandomSource.World.Value)
            return null;
        Log.Debug($"Attack combo with {weapon}");
        return weapon;
    }
}

public sealed class UseTaggedItemTreeNode(TaggedItemTreeNodeDescription description)
    : UseItemTreeNodeBase<TaggedItemTreeNodeDescription>(description);

public sealed class ClearEquipmentTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>Cell indices in the first equipment part.</summary>
    public HashSet<int> Cells { get; } = [.. node.GetIntList("cells")];
}

/// <summary>Discards worn items.</summary>
public sealed class ClearEquipmentTreeNode(ClearEquipmentTreeNodeDescription description)
    : InstantTreeNode<ClearEquipmentTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc)
    {
        // The set has already merged repeated indices. An index that is negative or past the last
        // cell gives null and is skipped, as is an empty cell; with no equipment parts nothing
        // happens. For example, cells 0, 0 and 9 on a part of four cells clear cell 0 at most.
        foreach (var index in Description.Cells)
            if (
                npc.Owner.Equip.InventoryParts is [var part, ..]
                && part.Cells.ElementAtOrDefault(index) is { IsEmpty: false } cell
            )
                cell.Clear();
    }
}

public sealed class SetVarRandomTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public string Key { get; } = node.GetString("key");

    public Vector2 Range { get; } = node.GetRange("range");
}

public sealed class SetVarRandomTreeNode(SetVarRandomTreeNodeDescription description)
    : InstantTreeNode<SetVarRandomTreeNodeDescription>(description)
{
    /// <summary>
    /// Draws a new value on each application and stores it over the variable's previous one.
    /// </summary>
    protected override void Apply(Agent npc) => npc.Owner.SetVar(Description.Key, Description.Range.Draw());
}

public sealed class CheckVarLesserTreeNodeDescription(DataNode node) : WrappedBehaviourTreeNodeDescription(node)
{
    public string Key { get; } = node.GetString("key");

    /// <summary>
    /// Generated with the npc's own character as the entity, which is why the scope is Character.
    /// </summary>
    [DslEntityScope(EntityScope.Character)]
    public IAmount Amount { get; } = node.GetAmount("amount");
}

public sealed class CheckVarLesserTreeNode(CheckVarLesserTreeNodeDescription description)
    : WrappedBehaviourTreeNode<CheckVarLesserTreeNodeDescription>(description)
{
    /// <summary>
    /// The comparison is strict: with an amount of 3, a variable of 2 meets the condition and a
    /// variable of 3 does not. The amount is generated again on each Run, so the threshold may
    /// shift while the node is active. RunIf receives the outcome and deals with the wrapped node.
    /// </summary>
    public override EBehaviourTreeNodeResult Run(Agent npc) =>
        RunIf(npc.Owner.GetVar(Description.Key) < Description.Amount.Generate(npc.Owner), npc);
}

public sealed class AddStatTreeNode(SetStatTreeNodeDescription description)
    : InstantTreeNode<SetStatTreeNodeDescription>(description)
{
    /// <summary>
    /// Adds to the current amount, so each application counts: a stat of 10 with an Amount of 5 is
    /// set to 15, then to 20. A negative Amount lowers the stat, and a character without the stat
    /// is left alone.
    /// </summary>
    protected override void Apply(Agent npc)
    {
        if (npc.Owner.Stats.TryGetValue(Description.Stat, out var stat))
            stat.SetAmount(stat.GetAmount() + Description.Amount);
    }
}

public sealed class AddLocationPointOfInterestTreeNode(AddPointOfInterestTreeNodeDescription description)
    : InstantTreeNode<AddPointOfInterestTreeNodeDescription>(description)
{
    /// <summary>
    /// Registers the point with the location, not with the owner. RemovePointOfInterestTreeNode
    /// addresses the owner, so the two nodes work on different holders even when their keys are
    /// equal.
    /// </summary>
    protected override void Apply(Agent npc) =>
        npc.Location.AddPointOfInterest(Description.Key, npc.GenerateOnGround(Description.Point));
}

public sealed class RemovePointOfInterestTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public string Key { get; } = node.GetString("key");
}

public sealed class RemovePointOfInterestTreeNode(RemovePointOfInterestTreeNodeDescription description)
    : InstantTreeNode<RemovePointOfInterestTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.RemovePointOfInterest(Description.Key);
}

public sealed class DirectMoveToPointOfInterestTreeNode(MoveToPointOfInterestTreeNodeDescription description)
    : MoveToPointOfInterestTreeNode(description)
{
    /// <summary>
    /// The mode is the one thing that sets this node apart from its base; the description type is
    /// shared, so the same data fields apply.
    /// </summary>
    protected override MoveToPointMode Mode => MoveToPointMode.Direct;
}

public sealed class IndentMoveToPointOfInterestTreeNode(MoveToPointOfInterestTreeNodeDescription description)
    : MoveToPointOfInterestTreeNode(description)
{
    protected override MoveToPointMode Mode => MoveToPointMode.Indent;
}

public sealed class MoveToUniqueAvatarTreeNodeDescription(DataNode node) : MovementTreeNodeDescription(node)
{
    [DslField(type: "avatars")]
    public string Avatar { get; } = node.GetString("avatar");
}

/// <summary>Walks to the first character of an avatar, waiting for one to appear if necessary.</summary>
public sealed class MoveToUniqueAvatarTreeNode(MoveToUniqueAvatarTreeNodeDescription description)
    : WalkTreeNode<MoveToUniqueAvatarTreeNodeDescription>(description)
{
    /// <summary>
    /// Replaces the configured indent while the goal is driving, so the npc stops at this distance
    /// from the driver.
    /// </summary>
    const float DriverIndent = 2;

    /// <summary>
    /// Filled by the first successful lookup and then kept, so later runs approach this same
    /// character even if another with the same avatar appears.
    /// </summary>
    CharacterModel? goal;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        goal ??= npc.Location.FindCharacter(Description.Avatar);
        if (goal is null)
            return RUNNING;
        // A character that lacks the "drive" state counts as not driving.
        var isDriving = goal.States.TryGetValue("drive", out var state) && state.Activated;
        // The approach is rebuilt from the goal's current position on each Run, so the npc keeps
        // heading for a goal that moves.
        return Approach(
            npc,
            new(goal.Position.OnGround(), isDriving ? DriverIndent : Description.Indent, MoveToPointMode.Path)
        );
    }

    /// <summary>
    /// Both ends are put on the ground before the search: the start here, the goal when Run builds
    /// the approach.
    /// </summary>
    protected override Vector3[]? FindPath(Vector3 from, PointApproach approach) =>
        NavMeshHelper.FindPath(from.OnGround(), approach.Point, approach.Indent);
}

public sealed class FollowTargetRadiusBehaviourTreeNodeDescription(DataNode node) : MovementTreeNodeDescription(node)
{
    public float Radius { get; } = node.GetFloat("radius");
}

public sealed class FollowTargetRadiusBehaviourTreeNode(FollowTargetRadiusBehaviourTreeNodeDescription description)
    : SingleFollowTreeNode<FollowTargetRadiusBehaviourTreeNodeDescription>(description)
{
    protected override float Radius => Description.Radius;

    /// <summary>
    /// Starts the follow action from the agent's context, with the npc as owner and the target to
    /// be followed.
    /// </summary>
    protected override void Follow(Agent npc, CharacterModel target) =>
        npc.Context.AddAction(Agent.FollowActionId, npc.Owner, target);
}

public sealed class AnimatorSetIntegerTreeNodeDescription(DataNode node) : AnimationTreeNodeDescription(node)
{
    public int Value { get; } = node.GetInt("value");
}

public sealed class AnimatorSetIntegerTreeNode(AnimatorSetIntegerTreeNodeDescription description)
    : InstantTreeNode<AnimatorSetIntegerTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) =>
        npc.Owner.CallAnimatorSetInteger(Description.AnimationHash, Description.Value);
}

public sealed class ClearToolTreeNode(EmptyTreeNodeDescription description)
    : InstantTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.CallSetTool("");
}

public sealed class RandomWeightByTimeBehaviorTreeNode(RandomWeightBehaviorDescription description)
    : RandomWeightBehaviorTreeNode(description)
{
    /// <summary>
    /// Changes only where the random numbers come from; the weighted choice itself is inherited.
    /// </summary>
    protected override RandomSource Source => AiRandom.ClockSeeded;
}

public sealed class DetectPlayerRadiusTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>
    /// Already squared, because it is compared with a squared distance: for a radius of 10, the
    /// data must say 100.
    /// </summary>
    public float SqrRadius { get; } = node.GetFloat("sqr_radius");

    /// <summary>
    /// Checked on the player, with the npc as "source" and the player as "target".
    /// </summary>
    [DslEntityScope(EntityScope.Character), DslGivesArgument("source", "target")]
    public IRequirement DetectRequirement { get; } = node.GetDescription<IRequirement>("detect_requirement");
}

public sealed class DetectPlayerRadiusTreeNode(DetectPlayerRadiusTreeNodeDescription description)
    : BehaviourTreeNode<DetectPlayerRadiusTreeNodeDescription>(description)
{
    /// <summary>
    /// Kept in a field and passed through Between on each check, instead of creating a new argument
    /// object per Run.
    /// </summary>
    readonly Arguments arguments = new();

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        var player = npc.PlayerCharacter;
        // The cheap tests come first, so the requirement is evaluated only for a living player
        // within range. A player exactly on the radius is still detected. A failed test leaves the
        // npc's present target untouched.
        if (
            player.IsDead
            || npc.SquaredDistanceTo(player) > Description.SqrRadius
            || !Description.DetectRequirement.Check(player, arguments.Between(npc.Owner, player))
        )
            return FAIL;
        npc.Owner.SetPlayerTarget();
        return SUCCESS;
    }
}

public sealed class InvokeResolverTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslField("resolver", "location_object_action_resolvers")]
    public string ResolverId { get; } = node.GetString("resolver");
}

/// <summary>Runs a resolver on the owner's use target.</summary>
public sealed class InvokeResolverTreeNode(InvokeResolverTreeNodeDescription description)
    : BehaviourTreeNode<InvokeResolverTreeNodeDescription>(description)
{
    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        var resolver = npc.References.LocationActionResolversDescriptions[Description.ResolverId];
        var target = npc.Owner.UseTarget.Item;
        // Check guards Resolve: if it refuses, nothing is resolved and the node fails.
        if (!resolver.Check(npc.Context, npc.Owner, target, EmptyReasoner.Default))
            return FAIL;
        resolver.Resolve(npc.Context, npc.Owner, target);
        // Resolving reports RUNNING, not SUCCESS, so a parent that runs the node again makes it
        // check and resolve again.
        return RUNNING;
    }
}

sealed class UnusedBehaviourTypes : TypeTable<IBehaviour, IBehaviourDescription>
{
    public UnusedBehaviourTypes()
    {
        Add<DetectPlayerBehaviour>("detect_player");
        Add<FollowPlayerBehaviour>("follow_player");
        Add<SwitchWeaponFollowBehaviour>("switch_weapon_follow");
        // Names its description type explicitly, unlike the other four entries, which give only
        // the behaviour type.
        Add<SwitchWeaponDetectBehaviour, SwitchWeaponDetectBehaviourDescription>("switch_weapon_detect");
        Add<SwitchWeaponFollowAttackBehaviour>("switch_weapon_follow_attack");
    }
}

/// <summary>
/// Ids do not always mirror class names: DetectPlayerRadiusTreeNode is "radius_detect_player" and
/// SetVarRandomTreeNode is "set_random_var". Search by id when starting from data.
/// </summary>
sealed class UnusedTreeNodeTypes : TypeTable<IBehaviourTreeNode, IBehaviourTreeNodeDescription>
{
    public UnusedTreeNodeTypes()
    {
        Add<AddStatTreeNode>("add_stat");
        Add<AnimatorSetIntegerTreeNode>("animator_set_integer");
        Add<CheckVarLesserTreeNode>("check_var_lesser");
        Add<ClearEquipmentTreeNode>("clear_equipment");
        Add<ClearToolTreeNode>("clear_tool");
        Add<ComboTreeNode>("combo");
        Add<DirectMoveToPointOfInterestTreeNode>("direct_move_to_point_of_interest");
        Add<FollowTargetRadiusBehaviourTreeNode>("follow_target_radius");
        Add<IndentMoveToPointOfInterestTreeNode>("indent_move_to_point_of_interest");
        Add<InvokeResolverTreeNode>("invoke_resolver");
        Add<AddLocationPointOfInterestTreeNode>("location_add_point_of_interest");
        Add<MoveToUniqueAvatarTreeNode>("move_to_unique_avatar");
        Add<DetectPlayerRadiusTreeNode>("radius_detect_player");
        Add<RandomComboTreeNode>("random_combo");
        Add<RandomWeightByTimeBehaviorTreeNode>("random_weight_by_time");
        Add<RemovePointOfInterestTreeNode>("remove_point_of_interest");
        Add<SetVarRandomTreeNode>("set_random_var");
        Add<UseTaggedItemTreeNode>("use_tagged_item");
    }
}
