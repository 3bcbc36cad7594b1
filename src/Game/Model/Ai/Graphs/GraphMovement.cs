/*
 * Lets a behaviour graph walk an NPC to a point of interest, change its weapon and attack.
 * MoveToPoint and AttackTarget start an action through the agent, return Running, and look at its
 * progress on later updates. What they remember lasts for one run: OnEnd clears it, so that the
 * next run starts a new action.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Ai.Graphs;

// These nodes start location actions and watch them. An aborted node leaves its action running.

public sealed class MoveToPoint(GraphFields fields) : GraphNode
{
    readonly Field<string> pointId = fields.GetText("point_id");
    readonly Field<float> indent = fields.Get("indent", 0.5f);
    readonly Field<float> speedModifier = fields.Get("speed_modifier", 1f);
    readonly Field<MoveToPointMode> mode = fields.Get<MoveToPointMode>("mode");
    /// <summary>
    /// Null until this run has started a walk. It is kept after the walk completes, because the
    /// next one needs to know whether it stalled.
    /// </summary>
    MovePathLocationAction? move;

    protected override NodeStatus OnUpdate(Agent npc)
    {
        if (pointId.Value == "")
            return NodeStatus.Failure;
        // Tested on each update, so a point that disappears during the walk fails the node as
        // well.
        if (!npc.Owner.CheckPointOfInterest(pointId.Value))
        {
            AnalyticsService.TrackClientError($"bt_move_poi_missing_{npc.Owner.Id}_{pointId.Value}");
            return NodeStatus.Failure;
        }
        // A completed walk does not mean arrival. It falls through to the distance test below, and
        // a new path is sought if the NPC stopped short.
        if (move is { CurrentStatus: not LocationActionStatus.Complete })
            return NodeStatus.Running;
        var approach = new PointApproach(
            npc.Owner.GetPointOfInterest(pointId.Value).OnGround(),
            indent.Value,
            mode.Value
        );
        // Comes before the checks for idleness and a path, so an NPC that already stands at the
        // point succeeds even when it is busy.
        if (approach.HasArrived(npc.Position))
            return NodeStatus.Success;
        var start = npc.Position.OnGround();
        // A partial path is enough if it ends near the point.
        var path =
            approach.Mode == MoveToPointMode.Path
                ? NavMeshHelper.FindPath(start, approach.Point, approach.Indent)
                : approach.FindPath(start);
        if (!npc.IsIdle || path is null || !npc.HasAction(Agent.MoveActionId))
            return NodeStatus.Failure;
        // Paths avoid obstacles but not characters, so a new one would end at the same character again.
        move = npc.Walk(path, speedModifier.Value, ignoresCollisions: move is { Stalled: true });
        return NodeStatus.Running;
    }

    protected override void OnEnd() => move = null;
}

/// <summary>Replaces the owner's unarmed weapon, and with it the attack that <see cref="AttackTarget"/> makes.</summary>
public sealed class SwitchWeapon(GraphFields fields) : InstantGraphNode
{
    readonly Field<string> weapon = fields.GetText("weapon", "weapons");

    protected override bool TryApply(Agent npc)
    {
        // An unknown weapon id fails the node and leaves the present weapon in place.
        if (!npc.References.Weapons.ContainsKey(weapon.Value))
            return false;
        npc.Owner.SwitchDefaultWeapon(weapon.Value, urgent: true);
        return true;
    }
}

public sealed class AttackTarget(GraphFields fields) : GraphNode
{
    readonly Field<CharacterModel?> target = fields.GetTarget();
    bool started;

    protected override NodeStatus OnUpdate(Agent npc)
    {
        // Once the attack has started only idleness counts, so a target that is cleared or changed
        // meanwhile does not fail the node.
        if (started)
            return npc.IsIdle ? NodeStatus.Success : NodeStatus.Running;
        // The action required is that of the weapon held now, so an earlier weapon switch changes
        // what is checked here.
        if (!npc.IsIdle || target.Value is not { } victim || !npc.HasAction(npc.Owner.Weapon.AttackActionDescriptionId))
            return NodeStatus.Failure;
        npc.Attack(victim);
        started = true;
        return NodeStatus.Running;
    }

    protected override void OnEnd() => started = false;
}
