using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Points;
using Emberhold.Platform.Scenes;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Model.Ai.Nodes;

public class MovementTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>Arrival radius around the goal.</summary>
    public float Indent { get; } = node.GetFloat("indent", 0.5f);

    public float SpeedModifier { get; } = node.GetFloat("speed_modifier", 1);
}

/// <summary>Starts path walks until the owner has arrived.</summary>
public abstract class WalkTreeNode<TDescription>(TDescription description)
    : BehaviourTreeNode<TDescription>(description)
    where TDescription : MovementTreeNodeDescription
{
    MovePathLocationAction? move;

    public override void Init() => move = null;

    protected EBehaviourTreeNodeResult Approach(Agent npc, PointApproach approach)
    {
        if (approach.HasArrived(npc.Position))
            return SUCCESS;
        if (move is { CurrentStatus: not LocationActionStatus.Complete })
            return RUNNING;
        if (move is { Stalled: true })
        {
            // Stays idle for one step, so that prey that runs into the player notices that it is cornered.
            move = null;
            return FAIL;
        }
        if (!npc.IsIdle || FindPath(npc.Position, approach) is not { } path)
            return FAIL;
        move = npc.Walk(path, Description.SpeedModifier);
        return RUNNING;
    }

    protected virtual Vector3[]? FindPath(Vector3 from, PointApproach approach) => approach.FindPath(from);
}

public sealed class MoveToPointOfInterestTreeNodeDescription(DataNode node) : MovementTreeNodeDescription(node)
{
    public string Key { get; } = node.GetString("key");
}

public class MoveToPointOfInterestTreeNode(MoveToPointOfInterestTreeNodeDescription description)
    : WalkTreeNode<MoveToPointOfInterestTreeNodeDescription>(description)
{
    protected virtual MoveToPointMode Mode => MoveToPointMode.Path;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (npc.Owner.CheckPointOfInterest(Description.Key))
            return Approach(npc, new(npc.Owner.GetPointOfInterest(Description.Key), Description.Indent, Mode));
        AnalyticsService.TrackClientError($"error_id_53_reason_owner_{npc.Owner.Id}_point_{Description.Key}");
        return FAIL;
    }
}

public sealed class RandomRadiusMoveBehaviourTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public float Radius { get; } = node.GetFloat("radius");

    public float SpeedModifier { get; } = node.GetFloat("speed_modifier", 1);
}

/// <summary>Walks to one random point nearby, unless the path is a long detour.</summary>
public sealed class RandomRadiusMoveBehaviourTreeNode(RandomRadiusMoveBehaviourTreeNodeDescription description)
    : BehaviourTreeNode<RandomRadiusMoveBehaviourTreeNodeDescription>(description)
{
    const float MaxOffset = 0.5f;

    /// <summary>The longest walk, as a multiple of the radius.</summary>
    const float MaxDetour = 2;

    bool started;

    public override void Init() => started = false;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (started)
            return npc.IsIdle ? SUCCESS : RUNNING;
        if (!npc.IsIdle)
            return FAIL;
        var offset =
            Angles.Direction(RandomSource.World.Range(0f, 360)) * RandomSource.World.Range(0, Description.Radius);
        var goal = Agent.Ground(npc.Location.Description.KeepInsideWorkingArea((npc.Position + offset).OnGround()));
        if (
            NavMeshHelper.FindPathToReachablePoint(npc.Position, goal, MaxOffset) is not { } path
            || NavMeshHelper.ComputePathLength(path) > MaxDetour * Description.Radius + MaxOffset
        )
            return FAIL;
        npc.Walk(path, Description.SpeedModifier);
        started = true;
        return RUNNING;
    }
}

/// <summary>Chases the target, retrying until it has been in reach once.</summary>
public sealed class FollowTargetBehaviourTreeNode(MovementTreeNodeDescription description)
    : BehaviourTreeNode<MovementTreeNodeDescription>(description)
{
    FollowTargetLocationAction? chase;

    public override void Init() => chase = null;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (npc.Target is not { } target || chase is null && !npc.IsIdle)
            return FAIL;
        if (npc.Position == target.Position)
            return SUCCESS;
        // A stun ends the chase too, and must not be cut short by the next attempt.
        if (chase is null or { CurrentStatus: LocationActionStatus.Complete, Followed: false } && npc.IsIdle)
            chase = npc.Follow(target, Description.SpeedModifier, Description.Indent);
        return RUNNING;
    }
}

/// <summary>Starts a single chase.</summary>
public abstract class SingleFollowTreeNode<TDescription>(TDescription description)
    : BehaviourTreeNode<TDescription>(description)
{
    bool started;

    protected virtual float Radius => 0;

    public override void Init() => started = false;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (npc.Target is not { } target || !started && !npc.IsIdle)
            return FAIL;
        if (npc.Position == target.Position || Vector3.Distance(npc.Position, target.Position) == Radius)
            return SUCCESS;
        if (!started)
            Follow(npc, target);
        started = true;
        return RUNNING;
    }

    protected abstract void Follow(Agent npc, CharacterModel target);
}

public sealed class StraightFollowTargetBehaviourTreeNode(EmptyTreeNodeDescription description)
    : SingleFollowTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Follow(Agent npc, CharacterModel target) => npc.FollowStraight(target);
}

/// <summary>Turns the view towards the target without changing the model's rotation.</summary>
public sealed class LookAtTargetTreeNode(EmptyTreeNodeDescription description)
    : BehaviourTreeNode<EmptyTreeNodeDescription>(description)
{
    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (npc.Target is not { } target)
            return FAIL;
        npc.Owner.SetLookAngle(new Vector3(0, Angles.YawOf(target.Position - npc.Position), 0));
        return SUCCESS;
    }
}

public class PointTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public IPointOfInterest Point { get; } = node.GetDescription<IPointOfInterest>("point");
}

public sealed class LookAtTreeNode(PointTreeNodeDescription description)
    : InstantTreeNode<PointTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.Face(npc.Generate(Description.Point));
}

public sealed class TeleportTreeNode(PointTreeNodeDescription description)
    : InstantTreeNode<PointTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.SetPosition(npc.Generate(Description.Point), true, true);
}
