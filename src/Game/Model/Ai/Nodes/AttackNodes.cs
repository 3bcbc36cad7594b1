/*
 * Provides the behaviour tree nodes that make an NPC attack, drop its actions, change weapons or
 * hurt itself. Only the attack node spans several runs, with its progress held in flags that Init
 * resets; the others finish in a single run.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Model.Ai.Nodes;

/// <summary>Attacks the target once and waits until the owner is idle again.</summary>
public sealed class AttackTargetBehaviourTreeNode(EmptyTreeNodeDescription description)
    : BehaviourTreeNode<EmptyTreeNodeDescription>(description)
{
    /// <summary>
    /// Cleared only by Init. Without that call a finished node would not attack again but would
    /// return SUCCESS whenever the owner is idle.
    /// </summary>
    bool started;
    bool skipped;

    public override void Init() => started = skipped = false;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        // Tested first, so a skipped node stays RUNNING until the next Init, whether or not its
        // attack has ended, and starts no new one.
        if (skipped)
            return RUNNING;
        if (started)
            return npc.IsIdle ? SUCCESS : RUNNING;
        // These conditions guard only the start; losing the target after the attack has begun does
        // not fail the node.
        if (!npc.IsIdle || npc.Target is not { } target)
            return FAIL;
        npc.Attack(target);
        started = true;
        return RUNNING;
    }

    public override void Skip() => skipped = true;
}

public sealed class ClearActionsBehaviourTreeNode(EmptyTreeNodeDescription description)
    : InstantTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Context.CancelActions(npc.Owner);
}

public sealed class SwitchWeaponTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>
    /// Maps weapon ids to weights, which SwitchWeaponByWeight receives unchanged.
    /// </summary>
    [DslField(type: "weapons")]
    public OrderedDictionary<string, float> Weapons { get; } =
        node.TryGetNode("weapons").ToMap(static (weights, id) => weights.GetFloat(id));
}

public sealed class SwitchWeaponTreeNode(SwitchWeaponTreeNodeDescription description)
    : InstantTreeNode<SwitchWeaponTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.SwitchWeaponByWeight(Description.Weapons);
}

public sealed class SelfHitTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public int Amount { get; } = node.GetInt("amount");
}

public sealed class SelfHitTreeNode(SelfHitTreeNodeDescription description)
    : BehaviourTreeNode<SelfHitTreeNodeDescription>(description)
{
    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        // A dead owner fails the node and takes no further harm.
        if (npc.Owner.IsDead)
            return FAIL;
        npc.Owner.HarmSelf(Description.Amount);
        return SUCCESS;
    }
}
