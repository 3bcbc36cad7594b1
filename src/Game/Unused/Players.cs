/*
 * Defines rules over players, characters and their resources, stats, experience and timestamps.
 * Requirements answer yes or no, amounts compute a number, and rewards change the entity and
 * return a result object. Settings are read from a DataNode at construction, while the entity's
 * resources are looked up on each call, so a rule sees the values of that moment. The TypeTable
 * subclasses at the end register the rules by data name, with separate tables for requirements,
 * amounts and rewards.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Unused;

/// <summary>Passes once the given seconds have elapsed since the first launch.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class FirstEnterElapsedTimeRequirement(DataNode node) : Requirement(node)
{
    readonly double time = node.GetDouble("time");

    /// <summary>
    /// With a first launch at 1000 and a time of 60, this passes from 1060 onwards, that second
    /// included. The cast means the entity has to be a Player; another kind throws.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.TsNow.Now - ((Player)entity).FirstLaunchTs >= time;
}

/// <summary>Passes once the given seconds have elapsed since the last purchase.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class LastTransactionElapsedTimeRequirement(DataNode node) : Requirement(node)
{
    public double Time { get; } = node.GetDouble("time");

    /// <summary>
    /// A new purchase that moves LastTransactionTs forward restarts the wait, so this can go from
    /// met back to unmet. With a time of 60, a purchase at 1000 keeps it unmet until 1060.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.TsNow.Now - ((Player)entity).LastTransactionTs >= Time;
}

/// <summary>The first launch timestamp (not the elapsed time).</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class FirstEnterElapsedTimeAmount(DataNode node) : Amount(node)
{
    /// <summary>
    /// A caller that wants elapsed time has to subtract this value from the current time. The
    /// entity must be a Player, as the cast demands.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) => ((Player)entity).FirstLaunchTs;
}

/// <summary>The experience span of the current level.</summary>
public sealed class DeltaExperienceLevelAmount(DataNode node) : Amount(node)
{
    [DslField(type: "resources")]
    readonly string experienceResource = node.GetString("experience_resource");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var experience = entity.Resource<ExperienceResource>(experienceResource);
        // The index is zero-based and is used directly to address Levels.
        var level = experience.CurrentLevelIndex;
        var end = experience.Levels[level].ExperienceAmount;
        // ExperienceAmount is treated as a running total, so the span is the difference between
        // neighbours. With totals of 100, 250 and 450, index 1 gives 250 - 100 = 150. Index 0 has
        // no level before it, so its own total of 100 is the span, and the test keeps the code
        // from reading index -1.
        return level < 1 ? end : end - experience.Levels[level - 1].ExperienceAmount;
    }
}

/// <summary>Met if a vehicle resource, such as fuel, is at least the amount.</summary>
public sealed class TransportResourceRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource");
    readonly double amount = node.GetDouble("amount");

    /// <summary>
    /// Reads the resource from the entity it is given, with no step here that finds a vehicle, so
    /// the caller decides whose resource is compared. An amount equal to the threshold passes.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) => entity.Resource(resource).GetAmount() >= amount;
}

/// <summary>
/// Met at exactly one level, so it becomes unmet again once the player moves past it.
/// </summary>
public sealed class LevelEqualRequirement(DataNode node) : LevelRequirement(node)
{
    /// <summary>
    /// Level counts from one while the index counts from zero, hence the + 1: a Level of 3 matches
    /// index 2, and no other.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        GetExperienceResource(entity).CurrentLevelIndex + 1 == Level;
}

/// <summary>Adds to or subtracts from a vehicle resource.</summary>
public sealed class TransportResourceReward(DataNode node) : ResourceReward(node)
{
    readonly int amount = node.GetInt("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The sign of the amount decides the direction, so -5 takes 5 away. The empty result means
        // the caller gets no amount to report.
        entity.Resource(ResourceId).Add(amount);
        return EmptyResult();
    }
}

/// <summary>Adds to the resource named by an argument.</summary>
public sealed class ArgumentResourceReward(DataNode node) : Reward(node)
{
    /// <summary>
    /// Holds the name of an argument, not a resource id. With a key of "res" and an argument res =
    /// "wood", the award goes to the resource "wood", so one rule can serve several resources.
    /// </summary>
    [DslField("key")]
    public string ResourceKey { get; } = node.GetString("key");

    public double Amount { get; } = node.GetDouble("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Resource(arguments.GetString(ResourceKey)).Add(Amount);
        return new StaticResourceRewardResult(Type, ResourceKey, Amount);
    }
}

/// <summary>Scales the time left on a stored timestamp: 0 ends it, 0.5 halves it.</summary>
public sealed class IncTsResourceReward(DataNode node) : ResourceReward(node)
{
    readonly float multiplier = node.GetFloat("multiplier");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var resource = entity.Resource(ResourceId);
        var ts = resource.GetAmount();
        var now = entity.Context.TsNow.Now;
        // Scales the distance from now, not the timestamp itself. With now 1000, a stored 1600 and
        // a multiplier of 0.5, the new value is 1000 + 600 * 0.5 = 1300; a multiplier of 2 gives
        // 2200. A timestamp already past is scaled the same way, so 900 with 0.5 becomes 950.
        resource.SetAmount(now + (ts - now) * multiplier);
        return Result(ts);
    }
}

/// <summary>
/// Sets the amount to zero outright, so the award does not depend on how much was there before.
/// </summary>
public sealed class ClearResourceReward(DataNode node) : ResourceReward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Resource(ResourceId).SetAmount(0);
        return EmptyResult();
    }
}

/// <summary>
/// Switches the infinite flag both ways: true turns it on and false turns it off. No duration is
/// kept here, so ending the effect takes a second award with the opposite value.
/// </summary>
public sealed class RecoveryResourceInfiniteReward(DataNode node) : ResourceReward(node)
{
    readonly bool value = node.GetBool("value");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The typed lookup asks for a RecoveryResource, so the id in the data has to name a
        // resource of that kind.
        entity.Resource<RecoveryResource>(ResourceId).IsInfinite = value;
        return EmptyResult();
    }
}

/// <summary>Adds a computed amount of experience. Level rewards do not receive the arguments.</summary>
public sealed class ExperienceAmountReward(DataNode node) : ExperienceRewardBase(node)
{
    public IAmount Amount { get; } = node.GetAmount("amount");

    /// <summary>
    /// The amount itself is computed with the caller's arguments; Arguments.None is passed
    /// separately as the last parameter. The result is narrowed to float for Add.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments) =>
        Add((float)Amount.Generate(entity, arguments), entity, arguments, Arguments.None);
}

/// <summary>Met if the stat of the "target" argument is at least the amount.</summary>
[DslRequiresArgument("target")]
public sealed class TargetCharacterStatsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "stats"), DslEntityScope(EntityScope.Character)]
    readonly string stat = node.GetString("stat");

    readonly double amount = node.GetDouble("amount");

    /// <summary>
    /// Reads the stat of the target and ignores the entity passed in. The ! is a compile-time mark
    /// with no check at run time, so the caller must supply "target", as the attribute on the class
    /// declares.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity("target")!.Stat(stat).GetAmount() >= amount;
}

/// <summary>
/// Compares a stat with a computed threshold instead of a fixed number.
/// </summary>
public sealed class CharacterStatsAmountRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "stats")]
    readonly string stat = node.GetString("stat");

    readonly IAmount amount = node.GetAmount("amount");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var resource = entity.Stat(stat);
        // The threshold is generated on each check with the same entity and arguments, so it can
        // move with the entity's state. Equality passes.
        return resource.GetAmount() >= amount.Generate(entity, arguments);
    }
}

/// <summary>
/// Needs a stat that has a maximum, hence the LimitedResource lookup. The maximum is read on each
/// check, so raising it can make a full stat count as not full.
/// </summary>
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
        // The tolerance absorbs float rounding, so with a maximum of 100 a value of 99.995 counts
        // as full and 99.9 does not. The distance is taken both ways, so 100.5 does not pass
        // either, unlike in StatMaxRequirement, which uses >=.
        return Math.Abs(need.GetAmount() - need.Maximum) < 0.01f;
    }
}

/// <summary>Adds a new stat to the entity.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class AddStatReward(DataNode node) : Reward(node)
{
    readonly string statId = node.GetString("stat_id");
    /// <summary>
    /// Both nodes are kept raw and turned into objects only when the reward is awarded.
    /// </summary>
    readonly DataNode statDescription = node.GetNode("stat_description");
    readonly DataNode statInitNode = node.GetNode("stat_init_node");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // A new description and a new resource are built for each award, so entities given the
        // same reward do not share one stat object. The description has to come first because
        // Build takes it along with the initial node.
        var description = Description.BuildTypedDescription<IResourceDescription>(statId, statDescription);
        entity.Get<IResourceCollection>("stats").AddItem(statId, ResourceCollection.Build(description, statInitNode));
        return EmptyRewardResult.Instance;
    }
}

/// <summary>Fully heals the player's character unless it is dead.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class FullHealthReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var health = entity.CharacterEntity().Stat<LimitedResource>(StatIds.Health);
        // Zero health counts as dead here, so the reward never revives: 30 of 100 becomes 100,
        // while 0 stays 0. The same kind of result is returned either way, so the caller cannot
        // tell the cases apart from it.
        if (health.GetAmount() > 0)
            health.SetAmount(health.Maximum);
        return EmptyResult();
    }
}

sealed class UnusedPlayerRequirementTypes : TypeTable<IRequirement>
{
    public UnusedPlayerRequirementTypes()
    {
        Add<FirstEnterElapsedTimeRequirement>("first_enter_elapsed_time");
        Add<LastTransactionElapsedTimeRequirement>("last_transaction_elapsed_time");
    }
}

sealed class UnusedPlayerAmountTypes : TypeTable<IAmount>
{
    public UnusedPlayerAmountTypes()
    {
        // The requirement table above uses this same name. There it stands for a test of elapsed
        // seconds, here for the raw timestamp, so the table consulted decides the meaning.
        Add<FirstEnterElapsedTimeAmount>("first_enter_elapsed_time");
    }
}

sealed class UnusedResourceRewardTypes : TypeTable<IReward>
{
    public UnusedResourceRewardTypes()
    {
        Add<ArgumentResourceReward>("argument_resource");
        Add<IncTsResourceReward>("inc_ts");
        // One class serves two data names, so a change to ClearResourceReward affects both.
        Add<ClearResourceReward>("clear_counter_static_resource", "transport_resource_clear");
        Add<TransportResourceReward>("transport_resource");
        Add<RecoveryResourceInfiniteReward>("recovery_resource_infinite");
        Add<ExperienceAmountReward>("experience_amount");
        Add<AddStatReward>("add_stat");
        Add<FullHealthReward>("full_health");
    }
}

sealed class UnusedResourceRequirementTypes : TypeTable<IRequirement>
{
    public UnusedResourceRequirementTypes()
    {
        Add<TransportResourceRequirement>("transport_resource");
        Add<LevelEqualRequirement>("level_equal");
        Add<TargetCharacterStatsRequirement>("target_character_stats");
        Add<CharacterStatsAmountRequirement>("character_stats_amount");
        Add<StatMaxRequirement>("stat_max");
        // The data name is shorter than the class name, so search for "resource_consumed" to find
        // its uses in data.
        Add<ConsumableResourceConsumed>("resource_consumed");
    }
}

sealed class UnusedResourceAmountTypes : TypeTable<IAmount>
{
    public UnusedResourceAmountTypes()
    {
        Add<DeltaExperienceLevelAmount>("delta_experience_level");
    }
}
