using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players;

/// <summary>Passes once the given seconds have elapsed since the first launch.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class FirstEnterElapsedTimeRequirement(DataNode node) : Requirement(node)
{
    readonly double time = node.GetDouble("time");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.TsNow.Now - ((Player)entity).FirstLaunchTs >= time;
}

/// <summary>Passes once the given seconds have elapsed since the last purchase.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class LastTransactionElapsedTimeRequirement(DataNode node) : Requirement(node)
{
    public double Time { get; } = node.GetDouble("time");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.TsNow.Now - ((Player)entity).LastTransactionTs >= Time;
}

/// <summary>Passes if the player has made a purchase.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class TransactionsRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => ((Player)entity).TransactionsCount > 0;
}

/// <summary>Passes if the player has received the product at least once.</summary>
public sealed class TransactionRequirement(DataNode node) : Requirement(node)
{
    [DslField("transaction", "transaction")]
    readonly string transactionId = node.GetString("transaction");

    public override bool Check(IEntity entity, IArguments arguments) =>
        GameRoot.Current.HasUsedTransaction(transactionId);
}

/// <summary>The first launch timestamp (not the elapsed time).</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class FirstEnterElapsedTimeAmount(DataNode node) : Amount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) => ((Player)entity).FirstLaunchTs;
}

/// <summary>Shows a notification to the player.</summary>
public sealed class ShowFollowNotifyReward(DataNode node) : Reward(node)
{
    [DslAllowedValues("good", "neutral", "bad")]
    readonly string notifyType = node.GetString("notify_type", "neutral");

    [DslField(type: "terms")]
    readonly string notifyTerm = node.GetString("notify_term");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var type = notifyType switch
        {
            "good" => NotifyHudType.Good,
            "neutral" => NotifyHudType.Neutral,
            _ => NotifyHudType.Bad,
        };
        (entity.Context.Player as Player)?.ShowNotificationMessage(type, notifyTerm);
        return EmptyResult();
    }
}

sealed class PlayerRequirementTypes : TypeTable<IRequirement>
{
    public PlayerRequirementTypes()
    {
        Add<FirstEnterElapsedTimeRequirement>("first_enter_elapsed_time");
        Add<LastTransactionElapsedTimeRequirement>("last_transaction_elapsed_time");
        Add<TransactionRequirement>("transaction");
        Add<TransactionsRequirement>("transactions");
    }
}

sealed class PlayerAmountTypes : TypeTable<IAmount>
{
    public PlayerAmountTypes() => Add<FirstEnterElapsedTimeAmount>("first_enter_elapsed_time");
}

sealed class PlayerRewardTypes : TypeTable<IReward>
{
    public PlayerRewardTypes() => Add<ShowFollowNotifyReward>("show_follow_notify");
}
