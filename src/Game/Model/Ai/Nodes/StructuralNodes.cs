using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Model.Ai.Nodes;

public sealed class NullBehaviourTreeNode(EmptyTreeNodeDescription description)
    : BehaviourTreeNode<EmptyTreeNodeDescription>(description)
{
    public override EBehaviourTreeNodeResult Run(Agent npc) => SUCCESS;
}

public sealed class CompositeBehaviourTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public List<IBehaviourTreeNodeDescription> Nodes { get; } =
        node.GetDescriptionList<IBehaviourTreeNodeDescription>("nodes");
}

/// <summary>Runs every child on every step. Fails if one failed, otherwise runs while one is running.</summary>
public sealed class CompositeBehaviourTreeNode(CompositeBehaviourTreeNodeDescription description)
    : BehaviourTreeNode<CompositeBehaviourTreeNodeDescription>(description)
{
    readonly List<IBehaviourTreeNode> nodes = description.Nodes.ConvertAll(AiBuilder.Build);

    public override void Init() => nodes.ForEach(static node => node.Init());

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        var result = SUCCESS;
        foreach (var node in nodes)
            if (node.Run(npc) is not SUCCESS and var outcome && result != FAIL)
                result = outcome;
        return result;
    }

    public override void Skip() => nodes.ForEach(static node => node.Skip());
}

public sealed class CounterBehaviourTreeNodeDescription(DataNode node) : WrappedBehaviourTreeNodeDescription(node)
{
    public int Count { get; } = node.GetInt("count");
}

/// <summary>Runs its child for a limited number of steps.</summary>
public sealed class CounterBehaviourTreeNode(CounterBehaviourTreeNodeDescription description)
    : WrappedBehaviourTreeNode<CounterBehaviourTreeNodeDescription>(description)
{
    int counted;

    public override void Init()
    {
        base.Init();
        counted = 0;
    }

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (counted >= Description.Count)
            return SUCCESS;
        counted++;
        return Node.Run(npc);
    }
}

public sealed class ExternalTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslField("node", "behaviour_tree_nodes")]
    public string BehaviourId { get; } = node.GetString("node");
}

/// <summary>A private copy of a shared tree.</summary>
public sealed class ExternalTreeNode(ExternalTreeNodeDescription description)
    : BehaviourTreeNode<ExternalTreeNodeDescription>(description)
{
    readonly IBehaviourTreeNode node = References.Instance.BehaviourTreeNodes[description.BehaviourId].Build();

    public override void Init() => node.Init();

    public override EBehaviourTreeNodeResult Run(Agent npc) => node.Run(npc);

    public override void Skip() => node.Skip();
}

public sealed class WeightBehaviorDescription(DataNode node)
{
    public float Weight { get; } = node.GetFloat("weight");

    public IBehaviourTreeNodeDescription Behavior { get; } =
        node.GetDescription<IBehaviourTreeNodeDescription>("behavior");
}

public sealed class RandomWeightBehaviorDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public List<WeightBehaviorDescription> Nodes { get; } =
        node.GetNodeList("nodes").ConvertAll(entry => new WeightBehaviorDescription(entry));
}

/// <summary>Runs one child, drawn anew by weight on every step.</summary>
public class RandomWeightBehaviorTreeNode(RandomWeightBehaviorDescription description)
    : BehaviourTreeNode<RandomWeightBehaviorDescription>(description)
{
    readonly List<IBehaviourTreeNode> nodes = description.Nodes.ConvertAll(entry => entry.Behavior.Build());
    readonly float total = description.Nodes.Sum(entry => entry.Weight);

    protected virtual RandomSource Source => RandomSource.World;

    public override void Init() => nodes.ForEach(static node => node.Init());

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        var (draw, sum) = (Source.Value, 0f);
        for (var i = 0; i < nodes.Count; i++)
            if (i == nodes.Count - 1 || draw <= (sum += Description.Nodes[i].Weight) / total)
                return nodes[i].Run(npc);
        return FAIL;
    }
}

public sealed class RequirementTreeNodeDescription(DataNode node) : WrappedBehaviourTreeNodeDescription(node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");
}

/// <summary>Runs its child only while a requirement holds.</summary>
public abstract class RequirementTreeNode(RequirementTreeNodeDescription description)
    : WrappedBehaviourTreeNode<RequirementTreeNodeDescription>(description)
{
    Arguments? arguments;

    public override EBehaviourTreeNodeResult Run(Agent npc) =>
        RunIf(Description.Requirement.Check(GetEntity(npc), arguments ??= npc.CreateArguments()), npc);

    protected abstract IEntity GetEntity(Agent npc);
}

public sealed class CharacterRequirementTreeNode(RequirementTreeNodeDescription description)
    : RequirementTreeNode(description)
{
    protected override IEntity GetEntity(Agent npc) => npc.Owner;
}

public sealed class LocationRequirementTreeNode(RequirementTreeNodeDescription description)
    : RequirementTreeNode(description)
{
    protected override IEntity GetEntity(Agent npc) => npc.Location;
}

public sealed class PlayerRequirementTreeNode(RequirementTreeNodeDescription description)
    : RequirementTreeNode(description)
{
    protected override IEntity GetEntity(Agent npc) => npc.Player;
}
