using System.Runtime.CompilerServices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Rules;

// References to named rules. They are resolved on each use, because the target may be loaded later.

static class NamedRules
{
    /// <summary>
    /// Looks up a rule by id. A circular reference throws a catchable exception instead of overflowing the stack.
    /// </summary>
    public static T Resolve<T>(this Descriptions<T> rules, string id)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        return rules[id];
    }
}

public sealed class ExternalAmount(DataNode node) : Amount(node)
{
    [DslField(type: "amounts")]
    readonly string id = node.GetString("id");

    public IAmount AmountFor(IEntity entity) => entity.Context.References.Amounts.Resolve(id);

    public override double Generate(IEntity entity, IArguments arguments) =>
        AmountFor(entity).Generate(entity, arguments);
}

public sealed class ExternalPrice(DataNode node) : Price(node)
{
    [DslField(type: "prices")]
    readonly string id = node.GetString("id");

    public override bool Check(IEntity entity, IArguments arguments) => PriceFor(entity).Check(entity, arguments);

    public override Action? Pay(IEntity entity, IArguments arguments) => PriceFor(entity).Pay(entity, arguments);

    IPrice PriceFor(IEntity entity) => entity.Context.References.Prices.Resolve(id);
}

/// <summary>Checks a named requirement. Fails closed: an unknown id is reported and not met.</summary>
public sealed class ExternalRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "requirements")]
    readonly string id = node.GetString("id");

    public IRequirement RequirementFor(IEntity entity) => entity.Context.References.Requirements.Resolve(id);

    public override bool Check(IEntity entity, IArguments arguments)
    {
        if (entity.Context.References.Requirements.ContainsKey(id))
            return RequirementFor(entity).Check(entity, arguments);
        AnalyticsService.TrackClientError($"requirement {id} not found");
        return false;
    }
}

/// <summary>Awards a named reward, or the one named "empty" if the id is unknown.</summary>
public sealed class ExternalReward : Reward
{
    [DslField("id", "rewards")]
    public string RewardId { get; }

    public ExternalReward(DataNode node)
        : base(node)
    {
        RewardId = node.GetString("id");
        if (RewardId == "")
            AnalyticsService.TrackClientError("ExternalReward: RewardId is empty");
    }

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var isKnown = entity.Context.References.Rewards.ContainsKey(RewardId);
        if (!isKnown)
            AnalyticsService.TrackClientError($"ExternalReward '{RewardId}' not found!");
        return entity.Context.References.Rewards.Resolve(isKnown ? RewardId : "empty").Award(entity, arguments);
    }
}

/// <summary>Runs a named action without checking its requirement, and returns an empty result.</summary>
public sealed class ActionReward(DataNode node) : Reward(node)
{
    [DslField(type: "actions")]
    readonly string action = node.GetString("action");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Context.References.Actions.Resolve(action).Make(entity, Arguments.None);
        return EmptyResult();
    }
}
