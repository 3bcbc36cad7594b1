/*
 * Supplies requirements about the player's purchases and a reward that shows a notification. Each
 * rule reads its parameters from its data node once, at construction, and the type tables tie the
 * names written in static data to the classes, so renaming an entry breaks data that uses it.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Players;

/// <summary>Passes if the player has made a purchase.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class TransactionsRequirement(DataNode node) : Requirement(node)
{
    /// <summary>
    /// The direct cast throws for an entity that is not a Player, hence the player scope on the
    /// class.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) => ((Player)entity).TransactionsCount > 0;
}

/// <summary>Passes if the player has received the product at least once.</summary>
public sealed class TransactionRequirement(DataNode node) : Requirement(node)
{
    [DslField("transaction", "transaction")]
    readonly string transactionId = node.GetString("transaction");

    /// <summary>
    /// Ignores the entity and asks the game root, so the answer does not depend on who is checked.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        GameRoot.Current.HasUsedTransaction(transactionId);
}

/// <summary>Shows a notification to the player.</summary>
public sealed class ShowFollowNotifyReward(DataNode node) : Reward(node)
{
    [DslAllowedValues("good", "neutral", "bad")]
    readonly string notifyType = node.GetString("notify_type", "neutral");

    [DslField(type: "terms")]
    readonly string notifyTerm = node.GetString("notify_term");

    /// <summary>
    /// The player comes from the entity's context; without one nothing is shown, and the result is
    /// still empty.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // A missing type has already become "neutral" in the field, so the last case catches "bad"
        // and unrecognised values.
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
        Add<TransactionRequirement>("transaction");
        Add<TransactionsRequirement>("transactions");
    }
}

sealed class PlayerRewardTypes : TypeTable<IReward>
{
    public PlayerRewardTypes() => Add<ShowFollowNotifyReward>("show_follow_notify");
}
