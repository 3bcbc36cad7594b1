/*
 * Lets an AI graph test, pick and chase targets, and maps text ids to the types that do so.
 * Conditions and ChaseTarget take their fields when they are built but read the values on each
 * call, so a target that changes between calls is noticed. Filters judge one candidate at a time,
 * from the positions and senses of the agent passed in. ChaseTarget also carries state from one
 * update to the next: the follow action it has started.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Graphs;

namespace Emberhold.Game.Unused;

public sealed class CancelSpeech : InstantGraphNode
{
    /// <summary>
    /// Reads no fields; the parameter gives this node the same constructor shape as ChaseTarget.
    /// </summary>
    public CancelSpeech(GraphFields _) { }

    protected override bool TryApply(Agent npc)
    {
        npc.Owner.CancelSpeech();
        return true;
    }
}

public sealed class IsTargetInWeaponRange(GraphFields fields) : IGraphCondition
{
    readonly Field<CharacterModel?> target = fields.GetTarget();

    /// <summary>
    /// Without a target the result is false and reach is not tested.
    /// </summary>
    public bool IsTrue(Agent npc) => target.Value is { } character && npc.CanReach(character);
}

public sealed class LastHitByAvatar(GraphFields fields) : IGraphCondition
{
    readonly Field<string> avatarId = fields.GetText("avatar_id", "avatars");

    /// <summary>
    /// If there is no last hitter, the left side is null, which matches no avatar id.
    /// </summary>
    public bool IsTrue(Agent npc) => npc.Owner.LastHitCharacter?.AvatarDescription.Id == avatarId.Value;
}

/// <summary>Makes one attempt to get within reach of the target.</summary>
public sealed class ChaseTarget(GraphFields fields) : GraphNode
{
    readonly Field<CharacterModel?> target = fields.GetTarget();
    /// <summary>
    /// Null until an update starts the follow action. OnEnd clears it, so a later run starts a new
    /// chase instead of reading the result of the old one.
    /// </summary>
    FollowTargetLocationAction? chase;

    protected override NodeStatus OnUpdate(Agent npc)
    {
        // Losing the target fails the node even in mid-chase. Idleness is required only before the
        // chase starts, since afterwards the npc is occupied by this node's own action.
        if (target.Value is not { } quarry || chase is null && !npc.IsIdle)
            return NodeStatus.Failure;
        if (chase is null && npc.CanReach(quarry))
            return NodeStatus.Success;
        if (!npc.HasAction(Agent.FollowActionId))
            return NodeStatus.Failure;
        // Follow is called once per chase; later updates only poll the same action. Once it is
        // complete, Followed decides between success and failure.
        chase ??= npc.Follow(quarry);
        return chase.CurrentStatus != LocationActionStatus.Complete ? NodeStatus.Running
            : chase.Followed ? NodeStatus.Success
            : NodeStatus.Failure;
    }

    protected override void OnEnd() => chase = null;
}

public sealed class ExcludeSelfTargetFilter(DataNode node) : TargetingRule(node), ITargetFilter
{
    public bool Pass(Agent npc, CharacterModel candidate) => candidate != npc.Owner;
}

public sealed class LineOfSightTargetFilter(DataNode node) : TargetingRule(node), ITargetFilter
{
    /// <summary>
    /// A candidate at practically the same position, say 0.0005 away, passes without a sight test.
    /// That includes the npc itself, which ExcludeSelfTargetFilter can drop.
    /// </summary>
    public bool Pass(Agent npc, CharacterModel candidate) =>
        Vector3.Distance(npc.Position, candidate.Position) < 0.001f || npc.CanSee(candidate);
}

sealed class UnusedGraphConditionTypes : TypeTable<IGraphCondition>
{
    public UnusedGraphConditionTypes()
    {
        Add<IsTargetInWeaponRange>("is_target_in_weapon_range");
        Add<LastHitByAvatar>("last_hit_by_avatar");
    }
}

sealed class UnusedGraphNodeTypes : TypeTable<GraphNode>
{
    public UnusedGraphNodeTypes()
    {
        Add<CancelSpeech>("cancel_speech");
        Add<ChaseTarget>("chase_target");
    }
}

sealed class UnusedTargetFilterTypes : TypeTable<ITargetFilter>
{
    public UnusedTargetFilterTypes()
    {
        Add<ExcludeSelfTargetFilter>("exclude_self");
        Add<LineOfSightTargetFilter>("line_of_sight");
    }
}
