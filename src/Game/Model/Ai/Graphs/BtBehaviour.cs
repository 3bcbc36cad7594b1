/*
 * Lets an NPC run a behaviour graph as one of its behaviours. BtBehaviour loads the asset named in
 * its description, builds its own graph from it and ticks that graph on each Update. Reset and
 * Skip abort the running nodes but leave the blackboard as it is. Saving code reaches the
 * blackboard through IBehaviourBlackboardSync, whose GetFromBehaviour looks inside external
 * behaviours.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai.Behaviours;

namespace Emberhold.Game.Model.Ai.Graphs;

public sealed class BtBehaviourDescription(string id, DataNode node) : BehaviourDescription(id, node)
{
    [DslField("graph", "graphs")]
    public string GraphPath { get; } = node.GetString("graph");
}

/// <summary>A behaviour whose blackboard is saved with the character.</summary>
public interface IBehaviourBlackboardSync
{
    void SerializeBlackboard(ISerializeWriter writer, BlackboardDescription.BlackboardScope scope);

    void LoadBlackboard(DataNode node, BlackboardDescription.BlackboardScope scope);

    /// <summary>
    /// Unwraps nested external behaviours one by one, and returns null if the innermost one has no
    /// blackboard to sync.
    /// </summary>
    static IBehaviourBlackboardSync? GetFromBehaviour(IBehaviour behaviour) =>
        behaviour is ExternalBehaviour external
            ? GetFromBehaviour(external.Behaviour)
            : behaviour as IBehaviourBlackboardSync;
}

/// <summary>Runs a private instance of a behaviour graph. Without a graph it does nothing.</summary>
public sealed class BtBehaviour : Behaviour<BtBehaviourDescription>, IBehaviourBlackboardSync
{
    /// <summary>
    /// The parsed asset is cached and shared, while nodes and blackboard are built per instance. A
    /// missing asset is only reported, but one that the graph cannot be built from throws here.
    /// </summary>
    public BtBehaviour(BtBehaviourDescription description)
        : base(description)
    {
        if (BehaviourGraph.Load(description.GraphPath) is { } asset)
            Graph = new BehaviourGraph(asset);
        else
            AnalyticsService.TrackClientError($"BtBehaviour: graph not found at '{description.GraphPath}'.");
    }

    public BehaviourGraph? Graph { get; }

    /// <summary>
    /// Once the graph has finished, the next update starts it again from the root.
    /// </summary>
    public override void Update(double deltaTime, Agent npc) => Graph?.Tick(npc);

    public override void Reset() => Graph?.End();

    public override void Skip() => Graph?.End();

    /// <summary>
    /// Without a graph, an empty dictionary is written, so the writer gets a value either way.
    /// </summary>
    public void SerializeBlackboard(ISerializeWriter writer, BlackboardDescription.BlackboardScope scope) =>
        BlackboardSerializer.SerializeBlackboard(writer, Graph?.Blackboard ?? new([]), scope);

    public void LoadBlackboard(DataNode node, BlackboardDescription.BlackboardScope scope)
    {
        if (Graph is not null)
            BlackboardSerializer.LoadBlackboard(node, Graph.Blackboard, scope);
    }
}
