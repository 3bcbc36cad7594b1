using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Randoms;

namespace Emberhold.Game.Model.Rules;

public abstract class CompositeRequirement(DataNode node) : Requirement(node)
{
    public List<IRequirement> Requirements { get; } = node.GetDescriptionList<IRequirement>("requirements");
}

/// <summary>All of them; the first that fails is the last that is asked.</summary>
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

/// <summary>Any of them; the first that passes is the last that is asked.</summary>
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
    public IAmount First { get; } = node.GetDescription<IAmount>("first");

    public IAmount Second { get; } = node.GetDescription<IAmount>("second");

    public override bool Check(IEntity entity, IArguments arguments) =>
        First.Generate(entity, arguments) > Second.Generate(entity, arguments);
}

/// <summary>Compares two amounts in the way that the data says.</summary>
public sealed class OperationRequirement(DataNode node) : Requirement(node)
{
    public IAmount First { get; } = node.GetAmount("first", 0);

    public IAmount Second { get; } = node.GetAmount("second", 0);

    [DslField("operation")]
    public Comprasion Comprasion { get; } = node.GetDescription<Comprasion>("operation");

    public override bool Check(IEntity entity, IArguments arguments) =>
        Comprasion.Check(First.Generate(entity, arguments), Second.Generate(entity, arguments));
}

/// <summary>Passes about as often as the probability says, and never at 0.</summary>
public sealed class ProbabilityRequirement(DataNode node) : Requirement(node)
{
    readonly IAmount probability = node.GetAmount("probability");

    /// <summary>The saved source of the entity that draws, if it shall not change with a new start.</summary>
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var draw = random == "" ? RandomSource.World.Value : entity.Draw(random);
        return probability.Generate(entity, arguments) > draw;
    }
}
