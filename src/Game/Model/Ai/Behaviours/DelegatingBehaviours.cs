using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Ai.Behaviours;

public sealed class RequirementElseBehaviourDescription(string id, DataNode node) : BehaviourDescription(id, node)
{
    public ITargetSelectorDescription RequirementTarget { get; } =
        node.GetDescription<ITargetSelectorDescription>("requirement_target");

    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public IBehaviourDescription Regular { get; } =
        BuildTypedDescription<IBehaviourDescription>("regular", node.GetNode("regular"));

    public IBehaviourDescription Critical { get; } =
        BuildTypedDescription<IBehaviourDescription>("critical", node.GetNode("critical"));
}

/// <summary>Steps "critical" while a requirement holds for the selected character, otherwise "regular".</summary>
public sealed class RequirementElseBehaviour(RequirementElseBehaviourDescription description)
    : Behaviour<RequirementElseBehaviourDescription>(description)
{
    readonly ITargetSelector selector = AiBuilder.Build<ITargetSelector>(description.RequirementTarget);
    readonly IBehaviour regular = description.Regular.Build();
    readonly IBehaviour critical = description.Critical.Build();

    public override void Update(double deltaTime, Agent npc)
    {
        selector.Update(npc);
        (Description.Requirement.Check(selector.Target!, Arguments.None) ? critical : regular).Update(deltaTime, npc);
    }

    public override void Reset()
    {
        critical.Reset();
        regular.Reset();
    }

    public override void Skip()
    {
        critical.Skip();
        regular.Skip();
    }
}

public sealed class ExternalBehaviourDescription(string id, DataNode node) : BehaviourDescription(id, node)
{
    [DslField("id", "behaviours")]
    public string BehaviourId { get; } = node.GetString("id");
}

/// <summary>A private copy of a shared behaviour.</summary>
public sealed class ExternalBehaviour(ExternalBehaviourDescription description)
    : Behaviour<ExternalBehaviourDescription>(description)
{
    public IBehaviour Behaviour { get; } = References.Instance.Behaviours[description.BehaviourId].Build();

    public override void Update(double deltaTime, Agent npc) => Behaviour.Update(deltaTime, npc);

    public override void Reset() => Behaviour.Reset();

    public override void Skip() => Behaviour.Skip();
}
