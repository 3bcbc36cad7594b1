/*
 * Supplies the nodes that steer a behaviour graph and the conditions that they ask. Children are
 * built through GraphFields during construction, so the tree is complete before its first tick.
 * Ticks then pass from parent to child, statuses come back up, and OnEnd carries an abort down to
 * the children.
 */
namespace Emberhold.Game.Model.Ai.Graphs;

/// <summary>Runs its children in order for as long as they end with <paramref name="continueOn"/>.</summary>
public abstract class SerialGraphNode(GraphFields fields, NodeStatus continueOn) : GraphNode
{
    readonly List<GraphNode> nodes = fields.GetChildren<GraphNode>("nodes");
    /// <summary>
    /// Index of the child to tick. It is kept between ticks while this node runs, so finished
    /// children are not run again.
    /// </summary>
    int current;

    protected override void OnStart(Agent npc) => current = 0;

    protected override NodeStatus OnUpdate(Agent npc)
    {
        // Several children can finish in one tick. A sequence moves on at once after Success, but
        // returns on Running and resumes at the same child next time.
        for (; current < nodes.Count; current++)
            if (nodes[current].Tick(npc) is var status && status != continueOn)
                return status;
        // Also reached without children: an empty sequence succeeds and an empty selector fails.
        return continueOn;
    }

    /// <summary>
    /// End does nothing on a child that is not running, so calling it on all of them is harmless.
    /// </summary>
    protected override void OnEnd() => nodes.ForEach(static node => node.End());
}

public sealed class SequenceNode(GraphFields fields) : SerialGraphNode(fields, NodeStatus.Success);

public sealed class SelectorNode(GraphFields fields) : SerialGraphNode(fields, NodeStatus.Failure);

/// <summary>Runs its child while a condition holds, and aborts it with a failure otherwise.</summary>
public sealed class WhileNode(GraphFields fields) : GraphNode
{
    readonly IGraphCondition condition = fields.GetChild<IGraphCondition>("condition");
    readonly GraphNode node = fields.GetChild<GraphNode>("node");

    /// <summary>
    /// The condition is tested before each tick of the child. Failure makes GraphNode.Tick call
    /// End, and OnEnd then aborts the child.
    /// </summary>
    protected override NodeStatus OnUpdate(Agent npc) => condition.IsTrue(npc) ? node.Tick(npc) : NodeStatus.Failure;

    protected override void OnEnd() => node.End();
}

/// <summary>Succeeds if a condition holds.</summary>
public sealed class CheckNode(GraphFields fields) : InstantGraphNode
{
    readonly IGraphCondition condition = fields.GetChild<IGraphCondition>("condition");

    protected override bool TryApply(Agent npc) => condition.IsTrue(npc);
}

public sealed class SetIntVariable(GraphFields fields) : InstantGraphNode
{
    readonly Field<int> counter = fields.Get<int>("counter");
    readonly Field<int> value = fields.Get<int>("value");

    /// <summary>
    /// Without a counter field the assignment does nothing and the node fails. A missing value
    /// field reads as 0.
    /// </summary>
    protected override bool TryApply(Agent npc)
    {
        counter.Value = value.Value;
        return counter.IsBound;
    }
}

public sealed class NotCondition(GraphFields fields) : IGraphCondition
{
    readonly IGraphCondition condition = fields.GetChild<IGraphCondition>("condition");

    public bool IsTrue(Agent npc) => !condition.IsTrue(npc);
}

public sealed class AtLeastCondition(GraphFields fields) : IGraphCondition
{
    readonly Field<int> counter = fields.Get<int>("counter");
    readonly Field<int> value = fields.Get<int>("value");

    /// <summary>
    /// Equal numbers pass. A missing field reads as 0, so without a value any counter from 0 up
    /// passes.
    /// </summary>
    public bool IsTrue(Agent npc) => counter.Value >= value.Value;
}
