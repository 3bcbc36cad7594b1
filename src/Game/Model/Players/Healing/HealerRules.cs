/*
 * Lets data-driven rules reach the player's healer offer. The rewards draw or close it, the
 * requirement and the amount read it, and all of them go through entity.Healer(). The three type
 * tables at the end map the names used in data to these classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Healing;

/// <summary>Draws a new offer.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class HealerReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Healer().Generate();
        return EmptyResult();
    }
}

/// <summary>Closes the offer.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class HealerCompleteReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Healer().Complete();
        return EmptyResult();
    }
}

/// <summary>
/// Holds once the offer has been closed; Generate resets this when it draws the next one.
/// </summary>
[DslEntityScope(EntityScope.Player)]
public sealed class HealerCompleteRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => entity.Healer().Completed;
}

/// <summary>Time at which the offer was drawn.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class HealerTsAmount(DataNode node) : Amount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) => entity.Healer().LastTs;
}

sealed class HealerRewardTypes : TypeTable<IReward>
{
    public HealerRewardTypes()
    {
        Add<HealerReward>("healer");
        // Both names create the same reward, so data may close an offer as completed or as failed,
        // and the model does not record which.
        Add<HealerCompleteReward>("healer_complete", "healer_fail");
    }
}

sealed class HealerRequirementTypes : TypeTable<IRequirement>
{
    public HealerRequirementTypes() => Add<HealerCompleteRequirement>("healer_complete");
}

/// <summary>
/// A name in this table is part of the data format: renaming it would break data that uses it.
/// </summary>
sealed class HealerAmountTypes : TypeTable<IAmount>
{
    public HealerAmountTypes() => Add<HealerTsAmount>("healer_ts");
}
