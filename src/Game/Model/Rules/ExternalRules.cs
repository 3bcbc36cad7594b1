using System.Runtime.CompilerServices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;

namespace Emberhold.Game.Model.Rules;

// These use a rule of the static data by its id. They look it up each time, since it may be loaded after them.

static class NamedRules
{
    /// <summary>
    /// The rule of that id. When rules name each other in a circle this fails while there is room left on the stack: nothing
    /// could catch its overflow.
    /// </summary>
    public static T Use<T>(this Descriptions<T> rules, string id)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        return rules[id];
    }
}

public sealed class ExternalAmount(DataNode node) : Amount(node)
{
    [DslField(type: "amounts")]
    readonly string id = node.GetString("id");

    public IAmount Amount => References.Instance.Amounts.Use(id);

    public override double Generate(IEntity entity, IArguments arguments) => Amount.Generate(entity, arguments);
}

public sealed class ExternalPrice(DataNode node) : Price(node)
{
    [DslField(type: "prices")]
    readonly string id = node.GetString("id");

    public IPrice Price => References.Instance.Prices.Use(id);

    public override bool Check(IEntity entity, IArguments arguments) => Price.Check(entity, arguments);

    public override Action? Pay(IEntity entity, IArguments arguments) => Price.Pay(entity, arguments);
}

/// <summary>A typing error in an id must not open anything: without its rule it does not hold.</summary>
public sealed class ExternalRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "requirements")]
    readonly string id = node.GetString("id");

    public IRequirement Requirement => References.Instance.Requirements.Use(id);

    public override bool Check(IEntity entity, IArguments arguments)
    {
        if (References.Instance.Requirements.ContainsKey(id))
            return Requirement.Check(entity, arguments);
        AnalyticsService.TrackClientError($"requirement {id} not found");
        return false;
    }
}

/// <summary>Without its rule, the one named "empty" takes its place.</summary>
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
        var isKnown = References.Instance.Rewards.ContainsKey(RewardId);
        if (!isKnown)
            AnalyticsService.TrackClientError($"ExternalReward '{RewardId}' not found!");
        return References.Instance.Rewards.Use(isKnown ? RewardId : "empty").Award(entity, arguments);
    }
}

/// <summary>Does a configured action whether or not its requirement holds, and tells nothing about it.</summary>
public sealed class ActionReward(DataNode node) : Reward(node)
{
    [DslField(type: "actions")]
    readonly string action = node.GetString("action");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        References.Instance.Actions.Use(action).Make(entity, Arguments.None);
        return EmptyResult();
    }
}
