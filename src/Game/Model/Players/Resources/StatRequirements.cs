using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>Met if the character's stat is at least the amount.</summary>
public sealed class CharacterStatsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "stats")]
    readonly string stat = node.GetString("stat");

    readonly double amount = node.GetDouble("amount");

    public override bool Check(IEntity entity, IArguments arguments) => entity.Stat(stat).GetAmount() >= amount;
}

/// <summary>Met if the stat of the "target" argument is at least the amount.</summary>
[DslRequiresArgument("target")]
public sealed class TargetCharacterStatsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "stats"), DslEntityScope(EntityScope.Character)]
    readonly string stat = node.GetString("stat");

    readonly double amount = node.GetDouble("amount");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity("target")!.Stat(stat).GetAmount() >= amount;
}

public sealed class CharacterStatsAmountRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "stats")]
    readonly string stat = node.GetString("stat");

    readonly IAmount amount = node.GetAmount("amount");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var resource = entity.Stat(stat);
        return resource.GetAmount() >= amount.Generate(entity, arguments);
    }
}

public sealed class StatMaxRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "stats")]
    readonly string stat = node.GetString("stat");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var limited = entity.Stat<LimitedResource>(stat);
        return limited.GetAmount() >= limited.Maximum;
    }
}

/// <summary>Met if a need is at its maximum.</summary>
public sealed class ConsumableResourceConsumed(DataNode node) : Requirement(node)
{
    [DslField(type: "stats")]
    readonly string resource = node.GetString("resource");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var need = entity.Stat<ConsumableResource>(resource);
        return Math.Abs(need.GetAmount() - need.Maximum) < 0.01f;
    }
}
