using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Model.Ai.Nodes;

/// <summary>Attacks the target once and waits until the owner is idle again.</summary>
public sealed class AttackTargetBehaviourTreeNode(EmptyTreeNodeDescription description)
    : BehaviourTreeNode<EmptyTreeNodeDescription>(description)
{
    bool started;
    bool skipped;

    public override void Init() => started = skipped = false;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (skipped)
            return RUNNING;
        if (started)
            return npc.IsIdle ? SUCCESS : RUNNING;
        if (!npc.IsIdle || npc.Target is not { } target)
            return FAIL;
        npc.Attack(target);
        started = true;
        return RUNNING;
    }

    public override void Skip() => skipped = true;
}

/// <summary>Strikes with one weapon after another. The target's attack resolvers choose the action.</summary>
public abstract class ComboTreeNodeBase<TDescription>(TDescription description, int length)
    : BehaviourTreeNode<TDescription>(description)
{
    int next;

    public override void Init() => next = 0;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (next >= length)
            return SUCCESS;
        if (next > 0 && npc.Owner.States[StateIds.Busy].Activated)
            return RUNNING;
        if (npc.Target is not { } target)
            return FAIL;
        if (GetWeapon(next++) is not { } weapon)
        {
            next = length;
            return SUCCESS;
        }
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
    [DslField(type: "weapons")]
    public List<string> Strikes { get; } = node.GetStringList("strikes");
}

public sealed class ComboTreeNode(ComboTreeNodeDescription description)
    : ComboTreeNodeBase<ComboTreeNodeDescription>(description, description.Strikes.Count)
{
    protected override string GetWeapon(int strike) => Description.Strikes[strike];
}

public sealed class RandomComboTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslField("strikes", "weapons")]
    public OrderedDictionary<string, float> StrikeProbabilities { get; } = node.GetWeights("strikes");
}

public sealed class RandomComboTreeNode(RandomComboTreeNodeDescription description)
    : ComboTreeNodeBase<RandomComboTreeNodeDescription>(description, description.StrikeProbabilities.Count)
{
    protected override string? GetWeapon(int strike)
    {
        var (weapon, probability) = Description.StrikeProbabilities.GetAt(strike);
        if (probability < RandomSource.World.Value)
            return null;
        Log.Debug($"Attack combo with {weapon}");
        return weapon;
    }
}

public sealed class ClearActionsBehaviourTreeNode(EmptyTreeNodeDescription description)
    : InstantTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Context.CancelActions(npc.Owner);
}

public sealed class SwitchWeaponTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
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
        if (npc.Owner.IsDead)
            return FAIL;
        npc.Owner.HarmSelf(Description.Amount);
        return SUCCESS;
    }
}
