using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Ai.Conditions;

public sealed class TrueBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => true;
}

public sealed class FalseBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => false;
}

/// <summary>Forwards the life cycle to its children, so that timers keep counting even if they are not checked.</summary>
public abstract class CompositeBehaviourNodeCondition(List<IBehaviourNodeConditionDescription> children)
    : IBehaviourNodeCondition
{
    readonly List<IBehaviourNodeCondition> conditions = children.ConvertAll(AiBuilder.Build);

    public virtual void Init() => conditions.ForEach(static condition => condition.Init());

    public abstract bool Check(Agent npc);

    public void Update(double deltaTime, Agent npc)
    {
        foreach (var condition in conditions)
            condition.Update(deltaTime, npc);
    }

    /// <summary>Returns whether a child gives the answer, stopping at the first that does.</summary>
    protected bool AnyIs(bool answer, Agent npc)
    {
        foreach (var condition in conditions)
            if (condition.Check(npc) == answer)
                return true;
        return false;
    }
}

public sealed class CompositeBehaviourNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public List<IBehaviourNodeConditionDescription> Conditions { get; } =
        node.GetDescriptionList<IBehaviourNodeConditionDescription>("conditions");
}

public sealed class AndBehaviourNodeCondition(CompositeBehaviourNodeConditionDescription description)
    : CompositeBehaviourNodeCondition(description.Conditions)
{
    public override bool Check(Agent npc) => !AnyIs(false, npc);
}

public sealed class OrBehaviourNodeCondition(CompositeBehaviourNodeConditionDescription description)
    : CompositeBehaviourNodeCondition(description.Conditions)
{
    public override bool Check(Agent npc) => AnyIs(true, npc);
}

public sealed class WrappedBehaviourNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public IBehaviourNodeConditionDescription Condition { get; } =
        node.GetDescription<IBehaviourNodeConditionDescription>("condition");
}

public sealed class NotBehaviourNodeCondition(WrappedBehaviourNodeConditionDescription description)
    : CompositeBehaviourNodeCondition([description.Condition])
{
    public override bool Check(Agent npc) => AnyIs(false, npc);
}

/// <summary>Checks its child once per visit of the state and repeats the answer.</summary>
public sealed class OnceBehaviourNodeCondition(WrappedBehaviourNodeConditionDescription description)
    : CompositeBehaviourNodeCondition([description.Condition])
{
    bool? result;

    public override void Init()
    {
        result = null;
        base.Init();
    }

    public override bool Check(Agent npc) => result ??= AnyIs(true, npc);
}

public sealed class ExternalNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "behaviour_tree_conditions")]
    public string Condition { get; } = node.GetString("condition");
}

/// <summary>A private copy of a shared condition.</summary>
public sealed class ExternalNodeCondition(ExternalNodeConditionDescription description)
    : CompositeBehaviourNodeCondition([References.Instance.BehaviourTreeConditions[description.Condition]])
{
    public override bool Check(Agent npc) => AnyIs(true, npc);
}

public sealed class ProbabilityNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public float Probability { get; } = node.GetFloat("probability");
}

public sealed class ProbabilityNodeCondition(ProbabilityNodeConditionDescription description)
    : BehaviourNodeCondition<ProbabilityNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => RandomSource.World.Value <= Description.Probability;
}

public sealed class TimerBehaviourNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    public Vector2 TimeRange { get; } = node.GetRange("time_range");
}

/// <summary>Passes once a random time has elapsed since the state was entered.</summary>
public sealed class TimerBehaviourNodeCondition(TimerBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<TimerBehaviourNodeConditionDescription>(description)
{
    double remaining;

    public override void Init() => remaining = Description.TimeRange.Draw();

    public override bool Check(Agent npc) => remaining <= 0;

    public override void Update(double deltaTime, Agent npc) => remaining -= deltaTime;
}

public sealed class RequirementBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");
}

public abstract class WrappedRequirementBehaviourNodeCondition(RequirementBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<RequirementBehaviourNodeConditionDescription>(description)
{
    Arguments? arguments;

    public override bool Check(Agent npc) =>
        Description.Requirement.Check(GetEntity(npc), arguments ??= npc.CreateArguments());

    protected abstract IEntity GetEntity(Agent npc);
}

public sealed class LocationRequirementBehaviourNodeCondition(RequirementBehaviourNodeConditionDescription description)
    : WrappedRequirementBehaviourNodeCondition(description)
{
    protected override IEntity GetEntity(Agent npc) => npc.Location;
}

public sealed class PlayerRequirementBehaviourNodeCondition(RequirementBehaviourNodeConditionDescription description)
    : WrappedRequirementBehaviourNodeCondition(description)
{
    protected override IEntity GetEntity(Agent npc) => npc.Player;
}

public sealed class TargetRequirementBehaviourNodeCondition(RequirementBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<RequirementBehaviourNodeConditionDescription>(description)
{
    readonly Arguments arguments = new();

    public override bool Check(Agent npc) =>
        npc.Target is { } target && Description.Requirement.Check(target, arguments.Between(npc.Owner, target));
}
