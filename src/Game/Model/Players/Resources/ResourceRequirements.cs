using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>Met if the resource is at least the amount.</summary>
public sealed class ResourceRequirement(DataNode node) : Requirement(node)
{
    [DslField("resource", "resources")]
    public string ResourceId { get; } = node.GetString("resource");

    public float Amount { get; } = node.GetFloat("amount");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Resource(ResourceId).GetAmount() >= Amount;
}

public sealed class ResourceAmountRequirement(DataNode node) : Requirement(node)
{
    [DslField("resource", "resources")]
    public string ResourceId { get; } = node.GetString("resource");

    public IAmount Amount { get; } = node.GetAmount("amount");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var resource = entity.Resource(ResourceId);
        return Amount.Generate(entity, arguments) <= resource.GetAmount();
    }
}

public sealed class StaticResourceEqualRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource");

    readonly float amount = node.GetFloat("amount");

    public override bool Check(IEntity entity, IArguments arguments) => entity.Resource(resource).GetAmount() == amount;
}

/// <summary>Met if the timestamp stored in the resource has passed.</summary>
public sealed class CooldownResourceRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Resource(resource).GetAmount() < entity.Context.TsNow.Now;
}

/// <summary>Met if adding the amount stays within the limit for the current period.</summary>
public sealed class ExpiringResourceRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource");

    readonly int amount = node.GetInt("amount");
    readonly int maxAmount = node.GetInt("max_amount");

    public override bool Check(IEntity entity, IArguments arguments) =>
        (long)maxAmount - entity.Resource<ExpiringResource>(resource).GetAmount().ToInt() >= amount;
}

/// <summary>Met if the player's one-based level is at least the given level.</summary>
public class LevelRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource", "experience");

    public int Level { get; } = node.GetInt("level");

    public ExperienceResource GetExperienceResource(IEntity entity) => entity.Resource<ExperienceResource>(resource);

    public override bool Check(IEntity entity, IArguments arguments) =>
        GetExperienceResource(entity).CurrentLevelIndex + 1 >= Level;
}
