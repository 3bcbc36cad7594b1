/*
 * Behaviour tree leaves that act on the world around an agent: they award rewards, set location
 * triggers, spawn characters and gather resources. Each pairs a description, which reads its
 * settings from the data at construction, with a node that applies them to the agent it is handed.
 * The harvest node overrides Init and Run and keeps a flag between runs; the others are instant
 * nodes that only supply Apply.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Rules;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Model.Ai.Nodes;

public sealed class LocationRewardTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>
    /// The declared scope has to agree with Apply of the node below, which awards this to
    /// npc.Location; change both together.
    /// </summary>
    [DslEntityScope(EntityScope.Location), DslGivesArgument("player", "location", "character")]
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");
}

public sealed class LocationRewardTreeNode(LocationRewardTreeNodeDescription description)
    : InstantTreeNode<LocationRewardTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => Description.Reward.Award(npc.Location, npc.CreateArguments());
}

public sealed class RewardTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>
    /// Here the scope is the player, because the node below awards to npc.Player.
    /// </summary>
    [DslEntityScope(EntityScope.Player), DslGivesArgument("player", "location", "character")]
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");
}

public sealed class PlayerRewardTreeNode(RewardTreeNodeDescription description)
    : InstantTreeNode<RewardTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => Description.Reward.Award(npc.Player, npc.CreateArguments());
}

public sealed class SetLocationTriggerTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public string Trigger { get; } = node.GetString("trigger");

    public bool Value { get; } = node.GetBool("value");
}

public sealed class SetLocationTriggerTreeNode(SetLocationTriggerTreeNodeDescription description)
    : InstantTreeNode<SetLocationTriggerTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Location.SetTrigger(Description.Trigger, Description.Value);
}

public sealed class SpawnAvatarTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>
    /// Reads from this node's own data, not from a child, so the spawn keys stand directly beside
    /// the node's other keys.
    /// </summary>
    [DslEmbedded]
    public NpcSpawn Spawn { get; } = new(node);
}

/// <summary>Spawns characters on every run; wrap it in a "counter" to limit them.</summary>
public sealed class SpawnAvatarTreeNode(SpawnAvatarTreeNodeDescription description)
    : InstantTreeNode<SpawnAvatarTreeNodeDescription>(description)
{
    /// <summary>
    /// The agent's owner goes into the query as its character, and the point gets no arguments. The
    /// list of spawned characters is dropped.
    /// </summary>
    protected override void Apply(Agent npc) =>
        Description.Spawn.Spawn(new(npc.Player, npc.Location, npc.Owner, Arguments.None), "SpawnAvatar:bt");
}

public sealed class HarvestTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslField(type: "resource_objects")]
    public HashSet<string> Resources { get; } = node.GetHashSetList("resources");

    [DslField("distance")]
    public float MaxDistance { get; } = node.GetFloat("distance");
}

/// <summary>Gathers the nearest listed resource once.</summary>
public sealed class HarvestTreeNode(HarvestTreeNodeDescription description)
    : BehaviourTreeNode<HarvestTreeNodeDescription>(description)
{
    /// <summary>
    /// Belongs to this node instance and outlives a single Run, so Init has to clear it before the
    /// node can gather again.
    /// </summary>
    bool started;

    public override void Init() => started = false;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        // Once the action is queued, a run only polls the agent. Idle counts as success, whatever
        // the gathering yielded.
        if (started)
            return npc.IsIdle ? SUCCESS : RUNNING;
        // A busy agent fails before the search is made. Only the nearest match has its tool
        // checked, so a missing tool fails the node even if a farther resource could be gathered.
        if (
            !npc.IsIdle
            || GetClosestResource(npc) is not { } resource
            || !resource.Description.ToolFinder.CheckTool(npc.Owner)
        )
            return FAIL;
        npc.Context.AddAction("gather", npc.Owner, resource);
        started = true;
        return SUCCESS;
    }

    /// <summary>
    /// Scans all resources of the location and returns null if none passes every test. With a
    /// maximum of 10 and resources at 12, 7 and 4, the last one with amount 0, it returns the one
    /// at 7: a rejected resource never lowers the best distance. Of two equally near, the first
    /// wins.
    /// </summary>
    ResourceObjectModel? GetClosestResource(Agent npc)
    {
        ResourceObjectModel? closest = null;
        var best = float.MaxValue;
        foreach (var resource in npc.Location.ResourceObjects)
        {
            var distance = Vector3.Distance(npc.Position, resource.Position);
            if (
                distance < best
                && distance <= Description.MaxDistance
                && resource.Amount >= 1
                && Description.Resources.Contains(resource.Description.Id)
            )
                (closest, best) = (resource, distance);
        }
        return closest;
    }
}
