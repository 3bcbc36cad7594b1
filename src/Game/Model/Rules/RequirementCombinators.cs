using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.Rules;

public abstract class CompositeRequirement(DataNode node) : Requirement(node)
{
    public List<IRequirement> Requirements { get; } = node.GetDescriptionList<IRequirement>("requirements");
}

/// <summary>Logical AND, with short-circuit evaluation.</summary>
public sealed class AndRequirement(DataNode node) : CompositeRequirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments)
    {
        foreach (var requirement in Requirements)
            if (!requirement.Check(entity, arguments))
                return false;
        return true;
    }
}

/// <summary>Logical OR, with short-circuit evaluation.</summary>
public sealed class OrRequirement(DataNode node) : CompositeRequirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments)
    {
        foreach (var requirement in Requirements)
            if (requirement.Check(entity, arguments))
                return true;
        return false;
    }
}

public sealed class NotRequirement(DataNode node) : Requirement(node)
{
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public override bool Check(IEntity entity, IArguments arguments) => !Requirement.Check(entity, arguments);
}

public sealed class ConditionRequirement(DataNode node) : Requirement(node)
{
    readonly IRequirement requirement = node.GetDescription<IRequirement>("requirement");
    readonly IRequirement trueRequirement = node.GetDescription<IRequirement>("true_requirement");
    readonly IRequirement falseRequirement = node.GetDescription<IRequirement>("false_requirement");

    public override bool Check(IEntity entity, IArguments arguments) =>
        (requirement.Check(entity, arguments) ? trueRequirement : falseRequirement).Check(entity, arguments);
}

public sealed class GreaterRequirement(DataNode node) : Requirement(node)
{
    public IAmount First { get; } = node.GetAmount("first");

    public IAmount Second { get; } = node.GetAmount("second");

    public override bool Check(IEntity entity, IArguments arguments) =>
        First.Generate(entity, arguments) > Second.Generate(entity, arguments);
}

/// <summary>Compares two amounts with a data-defined operator.</summary>
public sealed class OperationRequirement(DataNode node) : Requirement(node)
{
    public IAmount First { get; } = node.GetAmount("first", 0);

    public IAmount Second { get; } = node.GetAmount("second", 0);

    [DslField("operation")]
    public Comprasion Comprasion { get; } = node.GetDescription<Comprasion>("operation");

    public override bool Check(IEntity entity, IArguments arguments) =>
        Comprasion.Check(First.Generate(entity, arguments), Second.Generate(entity, arguments));
}

/// <summary>Met with the given probability; never at 0.</summary>
public sealed class ProbabilityRequirement(DataNode node) : Requirement(node)
{
    readonly IAmount probability = node.GetAmount("probability");

    /// <summary>Optional id of the entity's persistent generator, which prevents rerolling by restarting.</summary>
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var draw = random == "" ? RandomSource.World.Value : entity.Draw(random);
        return probability.Generate(entity, arguments) > draw;
    }
}
