using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai.Conditions;
using Emberhold.Game.Model.Ai.Nodes;

namespace Emberhold.Game.Model.Ai.Behaviours;

public sealed class StateMachineBehaviourDescription(string id, DataNode node) : BehaviourDescription(id, node)
{
    public string StartNode { get; } = node.GetString("start_node");

    public Descriptions<IBehaviourNodeDescription> Nodes { get; } =
        CreateTypedDescriptions<IBehaviourNodeDescription>(node.GetNode("nodes"));
}

/// <summary>Runs the tree of one named node and switches node when one of its transitions passes.</summary>
public sealed class StateMachineBehaviour : Behaviour<StateMachineBehaviourDescription>
{
    readonly Dictionary<string, IBehaviourNode> nodes;

    public StateMachineBehaviour(StateMachineBehaviourDescription description)
        : base(description)
    {
        nodes = description.Nodes.ToDictionary(pair => pair.Key, pair => AiBuilder.Build<IBehaviourNode>(pair.Value));
        foreach (var id in nodes.Values.SelectMany(node => node.Targets).Append(description.StartNode))
            if (!nodes.ContainsKey(id))
                throw new FormatException($"The state machine \"{description.Id}\" has no node \"{id}\".");
        Reset();
    }

    public event Action<string>? NodeChanged;

    public string CurrentNode { get; private set; } = "";

    public override void Update(double deltaTime, Agent npc)
    {
        if (nodes[CurrentNode].Update(deltaTime, npc) is not { } next)
            return;
        if (npc.PlayerCharacter.EnemyTarget.Item == npc.Owner)
            Log.Debug($"Behaviour of the marked {npc.Owner.AvatarDescription.Id}: {CurrentNode} -> {next}");
        Enter(next);
        NodeChanged?.Invoke(next);
    }

    public override void Reset() => Enter(Description.StartNode);

    public override void Skip() => nodes[CurrentNode].Skip();

    void Enter(string id)
    {
        CurrentNode = id;
        nodes[id].Init();
    }
}

public interface IBehaviourNodeDescription : ITypedDescription;

public sealed class BehaviourNodeDescription(string id, DataNode node)
    : TypedDescription(id, node),
        IBehaviourNodeDescription
{
    /// <summary>Test the transitions before the tree runs instead of after it.</summary>
    public bool CheckBefore { get; } = node.GetBool("check_before");

    /// <summary>Conditions by target node, in order of priority.</summary>
    public Descriptions<IBehaviourNodeConditionDescription> Transitions { get; } =
        CreateRules<IBehaviourNodeConditionDescription>(node.GetNode("transitions"));

    public IBehaviourTreeNodeDescription BehaviourTree { get; } =
        node.GetDescription<IBehaviourTreeNodeDescription>("behaviour_tree");
}

public sealed class ExternalBehaviourNodeDescription(string id, DataNode node)
    : TypedDescription(id, node),
        IBehaviourNodeDescription
{
    [DslField("id", "external_behaviour_nodes")]
    public string NodeId { get; } = node.GetString("id");
}

/// <summary>A state of a <see cref="StateMachineBehaviour"/>.</summary>
public interface IBehaviourNode
{
    IEnumerable<string> Targets { get; }

    void Init();

    /// <summary>Returns the id of the node to switch to, or null to stay.</summary>
    string? Update(double deltaTime, Agent npc);

    void Skip();
}

public class BehaviourNode(BehaviourNodeDescription description) : IBehaviourNode
{
    readonly (string Target, IBehaviourNodeCondition Condition)[] transitions =
    [
        .. description.Transitions.Select(pair => (pair.Key, pair.Value.Build())),
    ];
    readonly IBehaviourTreeNode tree = description.BehaviourTree.Build();

    public IEnumerable<string> Targets => description.Transitions.Keys;

    public void Init()
    {
        foreach (var (_, condition) in transitions)
            condition.Init();
        tree.Init();
    }

    public string? Update(double deltaTime, Agent npc)
    {
        if (description.CheckBefore && CheckTransitions(deltaTime, npc) is { } next)
            return next;
        tree.Run(npc);
        return description.CheckBefore ? null : CheckTransitions(deltaTime, npc);
    }

    public void Skip() => tree.Skip();

    string? CheckTransitions(double deltaTime, Agent npc)
    {
        foreach (var (_, condition) in transitions)
            condition.Update(deltaTime, npc);
        foreach (var (target, condition) in transitions)
            if (condition.Check(npc))
                return target;
        return null;
    }
}

/// <summary>A private copy of a state that several machines share.</summary>
public sealed class ExternalBehaviourNode(ExternalBehaviourNodeDescription description)
    : BehaviourNode(References.Instance.ExternalBehaviourNodes.Get<BehaviourNodeDescription>(description.NodeId));

sealed class BehaviourNodeTypes : TypeTable<IBehaviourNode, IBehaviourNodeDescription>
{
    public BehaviourNodeTypes()
    {
        Add<BehaviourNode, BehaviourNodeDescription>("");
        Add<ExternalBehaviourNode, ExternalBehaviourNodeDescription>("external");
    }
}
