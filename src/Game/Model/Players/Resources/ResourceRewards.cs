using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

public sealed record StaticResourceRewardResult(string Type, string ResourceId, double Amount) : RewardResult(Type);

/// <summary>Base class of rewards that change one resource of the entity.</summary>
public abstract class ResourceReward(DataNode node) : Reward(node)
{
    [DslField("resource", "resources")]
    public string ResourceId { get; } = node.GetString("resource");

    protected StaticResourceRewardResult Result(double amount) => new(Type, ResourceId, amount);
}

public sealed class StaticResourceReward(DataNode node) : ResourceReward(node)
{
    public double Amount { get; } = node.GetDouble("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Resource(ResourceId).Add(Amount);
        return Result(Amount);
    }
}

public sealed class StaticResourceAmountReward(DataNode node) : ResourceReward(node)
{
    public IAmount Amount { get; } = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Resource(ResourceId).Add(Amount.Generate(entity, arguments));
        return EmptyResult();
    }
}

public sealed class SetResourceReward(DataNode node) : ResourceReward(node)
{
    public double Amount { get; } = node.GetDouble("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Resource(ResourceId).SetAmount(Amount);
        return Result(Amount);
    }
}

public sealed class SetResourceAmountReward(DataNode node) : ResourceReward(node)
{
    public IAmount Amount { get; } = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var amount = Amount.Generate(entity, arguments);
        entity.Resource(ResourceId).SetAmount(amount);
        return Result(amount);
    }
}

/// <summary>Stores the end time of a cooldown in the resource.</summary>
public sealed class CooldownStaticResourceReward(DataNode node) : ResourceReward(node)
{
    public IAmount Period { get; } = node.GetAmount("period", 1);

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Resource(ResourceId).SetAmount(entity.Context.TsNow.Now + Period.Generate(entity, arguments));
        return EmptyResult();
    }
}

public sealed class RecoveryResourceReward(DataNode node) : ResourceReward(node)
{
    readonly IAmount amount = node.GetAmount("amount");
    readonly bool allowOverflow = node.GetBool("allow_overflow");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var resource = entity.Resource<RecoveryResource>(ResourceId);
        var old = resource.GetAmount();
        var wanted = old + amount.Generate(entity, arguments);
        // Never reduce an amount that already exceeds the maximum.
        var value = allowOverflow ? wanted : Math.Min(wanted, Math.Max(resource.MaxAmount, old));
        resource.SetAmount(value);
        return Result(value);
    }
}

/// <summary>Raises the maximum of a resource or of a stat.</summary>
public sealed class LimitedResourceBoostReward(DataNode node) : Reward(node)
{
    [DslAllowedValues("resources", "stats")]
    readonly string resourceCollection = node.GetString("resource_collection", "resources");

    readonly string resource = node.GetString("resource");
    readonly IAmount boost = node.GetAmount("boost", 0);

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var amount = boost.Generate(entity, arguments);
        entity.Get<IResourceCollection>(resourceCollection).Get<LimitedResource>(resource).BoostAmount += amount;
        return new StaticResourceRewardResult(Type, resource, amount);
    }
}

/// <summary>Adds the maximum energy on top of the current amount.</summary>
public sealed class FullEnergyReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var energy = entity.Resource<RecoveryResource>("energy");
        energy.Add(energy.MaxAmount);
        return EmptyResult();
    }
}

/// <param name="Level">The resulting level index.</param>
public sealed record ExperienceRewardResult(string Type, float Amount, int Level) : RewardResult(Type);

/// <summary>Base class of rewards that add experience and award any levels gained.</summary>
public abstract class ExperienceRewardBase(DataNode node) : Reward(node)
{
    readonly bool ignoreModifier = node.GetBool("ignore_modifier");

    [DslField("resource", "resources")]
    public string ResourceId { get; } = node.GetString("resource", "experience");

    protected ExperienceRewardResult Add(double amount, IEntity entity, IArguments arguments, IArguments levelArguments)
    {
        var resource = entity.Resource<ExperienceResource>(ResourceId);
        var oldLevel = resource.CurrentLevelIndex;
        var added = (float)(
            ignoreModifier ? amount : Math.Floor(resource.Modifier.Generate(entity, arguments) * amount)
        );
        resource.Add(added);
        var level = resource.RecountedLevelIndex;
        if (level != oldLevel)
            resource.LevelUp(entity, level, levelArguments);
        return new ExperienceRewardResult(Type, added, level);
    }
}

public sealed class ExperienceReward(DataNode node) : ExperienceRewardBase(node)
{
    public int Amount { get; } = node.GetInt("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        Add(Amount, entity, arguments, arguments);
}
