using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Ai.Nodes;

public enum EBehaviourTreeNodeResult
{
    RUNNING,
    SUCCESS,
    FAIL,
}

public interface IBehaviourTreeNodeDescription : ITyped;

public abstract class BehaviourTreeNodeDescription(DataNode node) : IBehaviourTreeNodeDescription
{
    public string Type { get; } = node.GetString("type");
}

public sealed class EmptyTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node);

/// <summary>A behaviour tree node, run on each step of the state that holds it.</summary>
public interface IBehaviourTreeNode
{
    /// <summary>Called whenever the state is entered.</summary>
    void Init();

    EBehaviourTreeNodeResult Run(Agent npc);

    /// <summary>Abandons the work in progress.</summary>
    void Skip();
}

public abstract class BehaviourTreeNode<TDescription>(TDescription description) : IBehaviourTreeNode
{
    protected TDescription Description => description;

    public virtual void Init() { }

    public abstract EBehaviourTreeNodeResult Run(Agent npc);

    public virtual void Skip() { }
}

/// <summary>A node that finishes its work in one step and cannot fail.</summary>
public abstract class InstantTreeNode<TDescription>(TDescription description)
    : BehaviourTreeNode<TDescription>(description)
{
    public sealed override EBehaviourTreeNodeResult Run(Agent npc)
    {
        Apply(npc);
        return EBehaviourTreeNodeResult.SUCCESS;
    }

    protected abstract void Apply(Agent npc);
}

public abstract class WrappedBehaviourTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public IBehaviourTreeNodeDescription Node { get; } = node.GetDescription<IBehaviourTreeNodeDescription>("node");
}

/// <summary>A decorator with one child.</summary>
public abstract class WrappedBehaviourTreeNode<TDescription>(TDescription description)
    : BehaviourTreeNode<TDescription>(description)
    where TDescription : WrappedBehaviourTreeNodeDescription
{
    protected IBehaviourTreeNode Node { get; } = description.Node.Build();

    public override void Init() => Node.Init();

    protected EBehaviourTreeNodeResult RunIf(bool condition, Agent npc) =>
        condition ? Node.Run(npc) : EBehaviourTreeNodeResult.FAIL;
}
