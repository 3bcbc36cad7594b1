using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class ResourceAmount(DataNode node) : Amount(node)
{
    [DslField(type: "resources")]
    public string Resource { get; } = node.GetString("resource");

    public override double Generate(IEntity entity, IArguments arguments) => entity.Resource(Resource).GetAmount();
}

public sealed class StatAmount(DataNode node) : Amount(node)
{
    [DslField(type: "stats")]
    public string Stat { get; } = node.GetString("stat");

    public override double Generate(IEntity entity, IArguments arguments) => entity.Stat(Stat).GetAmount();
}

public sealed class LimitedResourceMaximumAmount(DataNode node) : Amount(node)
{
    readonly string resource = node.GetString("resource");

    [DslAllowedValues("resources", "stats")]
    readonly string property = node.GetString("property", "resources");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Get<IResourceCollection>(property).Get<LimitedResource>(resource).Maximum;
}

/// <summary>The zero-based level index.</summary>
public sealed class ExperienceResourceLevelAmount(DataNode node) : Amount(node)
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Resource<ExperienceResource>(resource).CurrentLevelIndex;
}

public sealed class ExpiringResourceEndTsAmount(DataNode node) : Amount(node)
{
    [DslField(type: "resources")]
    readonly string expiringResource = node.GetString("expiring_resource");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var resource = entity.Resource<ExpiringResource>(expiringResource);
        if (resource.Period == 0)
            return resource.Begin;
        var periods = ((entity.Context.TsNow.Now - resource.Begin) / resource.Period).ToInt() + 1;
        return resource.Begin + resource.Period * periods;
    }
}
