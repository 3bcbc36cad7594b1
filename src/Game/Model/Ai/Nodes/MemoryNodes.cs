using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Ai.Nodes;

public sealed class SetVarTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public string Key { get; } = node.GetString("key");

    [DslEntityScope(EntityScope.Character)]
    public IAmount Value { get; } = node.GetAmount("value");
}

public sealed class SetVarTreeNode(SetVarTreeNodeDescription description)
    : InstantTreeNode<SetVarTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) =>
        npc.Owner.SetVar(Description.Key, Description.Value.Generate(npc.Owner));
}

public sealed class AddVarTreeNode(SetVarTreeNodeDescription description)
    : InstantTreeNode<SetVarTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) =>
        npc.Owner.SetVar(Description.Key, npc.Owner.GetVar(Description.Key) + Description.Value.Generate(npc.Owner));
}

public sealed class CheckVarEqualTreeNodeDescription(DataNode node) : WrappedBehaviourTreeNodeDescription(node)
{
    public string Key { get; } = node.GetString("key");

    public double Value { get; } = node.GetDouble("value");
}

public sealed class CheckVarEqualTreeNode(CheckVarEqualTreeNodeDescription description)
    : WrappedBehaviourTreeNode<CheckVarEqualTreeNodeDescription>(description)
{
    public override EBehaviourTreeNodeResult Run(Agent npc) =>
        RunIf(npc.Owner.GetVar(Description.Key) == Description.Value, npc);
}

public sealed class SetStatTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslField(type: "stats")]
    public string Stat { get; } = node.GetString("stat");

    public double Amount { get; } = node.GetDouble("amount");
}

public sealed class SetStatTreeNode(SetStatTreeNodeDescription description)
    : InstantTreeNode<SetStatTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc)
    {
        if (npc.Owner.Stats.TryGetValue(Description.Stat, out var stat))
            stat.SetAmount(Description.Amount);
    }
}

public sealed class StateTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslField(type: "states")]
    public string State { get; } = node.GetString("state");
}

public sealed class ActivateStateTreeNode(StateTreeNodeDescription description)
    : InstantTreeNode<StateTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.States.Activate(Description.State);
}

public sealed class DeactivateStateTreeNode(StateTreeNodeDescription description)
    : InstantTreeNode<StateTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.States.Deactivate(Description.State);
}

public sealed class AddPointOfInterestTreeNodeDescription(DataNode node) : PointTreeNodeDescription(node)
{
    public string Key { get; } = node.GetString("key");
}

public sealed class AddPointOfInterestTreeNode(AddPointOfInterestTreeNodeDescription description)
    : InstantTreeNode<AddPointOfInterestTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) =>
        npc.Owner.SetPointOfInterest(Description.Key, npc.GenerateOnGround(Description.Point));
}
