using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Amounts;

public sealed class ConditionAmount(DataNode node) : Amount(node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public IAmount TrueAmount { get; } = node.GetAmount("true_amount", 1);

    public IAmount FalseAmount { get; } = node.GetAmount("false_amount", 0);

    public override double Generate(IEntity entity, IArguments arguments) =>
        (Requirement.Check(entity, arguments) ? TrueAmount : FalseAmount).Generate(entity, arguments);
}

/// <summary>Returns the critical amount if the requirement is met or absent, otherwise the regular one.</summary>
public sealed class CriticalAmount(DataNode node) : Amount(node)
{
    readonly IRequirement requirement = node.TryGetDescription<IRequirement>("requirement");
    readonly IAmount regular = node.GetAmount("regular");
    readonly IAmount critical = node.GetAmount("critical");

    public override double Generate(IEntity entity, IArguments arguments) =>
        (requirement.Check(entity, arguments) ? critical : regular).Generate(entity, arguments);
}
