/*
 * Holds general-purpose rules: amounts that round, redirect or fetch numbers, requirements that
 * inspect arguments or the clock, rewards that publish events or pick at random, and a random
 * generator with rollback. Amounts can wrap one another, so a Generate call may pass down through
 * nested amounts with the same entity. The random rewards draw from generators named in data,
 * which keeps their sequence apart from other randomness. The tables at the end register the
 * classes by data name.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Unused;

/// <summary>Rounds to the nearest integer, half to even.</summary>
public sealed class AroundAmount(DataNode node) : InnerAmount(node)
{
    /// <summary>
    /// A tie goes to the even neighbour, so 2.5 gives 2 and 3.5 gives 4. The value is narrowed to
    /// float before rounding.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        MathF.Round((float)Amount.Generate(entity, arguments));
}

public sealed class AroundDownAmount(DataNode node) : InnerAmount(node)
{
    /// <summary>
    /// Floor goes towards negative infinity and does not just cut off the fraction: 2.9 gives 2,
    /// but -2.1 gives -3.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        MathF.Floor((float)Amount.Generate(entity, arguments));
}

/// <summary>
/// Evaluates an amount with the context's arguments, which include the player, instead of the caller's.
/// </summary>
public sealed class EntityArgumentsAmount(DataNode node) : Amount(node)
{
    [DslGivesArgument("player")]
    readonly IAmount amount = node.GetAmount("amount");

    /// <summary>
    /// The entity is passed on unchanged and only the arguments are swapped, so the inner amount
    /// cannot see values that the caller supplied.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        amount.Generate(entity, entity.Context.Arguments);
}

/// <summary>Reads a number from the remote configuration.</summary>
public sealed class RemoteConfigFloatAmount(DataNode node) : Amount(node)
{
    readonly string key = node.GetString("key");
    readonly float fallback = node.GetFloat("fallback");

    /// <summary>
    /// The fallback is used twice: GetFloat receives it, and ?? returns it when there is no remote
    /// configuration service. The value is requested on each call and not cached here.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        CloudServicesAdapter.Instance.RemoteConfigService?.GetFloat(key, fallback) ?? fallback;
}

/// <summary>
/// Assigns the device to a stable A/B test bucket. Without a bucket count, returns the hash of the device id.
/// </summary>
public sealed class StatsServiceIdAmount(DataNode node) : Amount(node)
{
    readonly int amount = node.GetInt("amount");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        // Widening to long before Abs matters for an int hash: Math.Abs(int.MinValue) throws,
        // while the same value as a long gives 2147483648. A non-negative number is needed for the
        // remainder below to be a valid bucket.
        var device = Math.Abs((long)TextHash.Of(StatsServiceAdapter.GetOrCreateDeviceId(World.Current.Preferences)));
        // Buckets run from 0 to amount - 1: a hash of 1234567 with an amount of 10 lands in bucket
        // 7. The zero case also avoids a division by zero.
        return amount == 0 ? device : device % amount;
    }
}

/// <summary>Met if the caller passed no arguments.</summary>
public sealed class NullArgumentRequirement(DataNode node) : Requirement(node)
{
    /// <summary>
    /// Compares with the shared Arguments.None object and does not count entries, so another
    /// argument object that happens to be empty does not match.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) => arguments == Arguments.None;
}

/// <summary>
/// Tests presence only, so an argument holding false or 0 still passes.
/// </summary>
public sealed class ArgumentsKeyRequirement(DataNode node) : Requirement(node)
{
    readonly string key = node.GetString("key");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.ContainsKey(key);
}

/// <summary>
/// The expected value comes from data, so the same class can ask for true or for false.
/// </summary>
public sealed class ArgumentBoolRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly bool value = node.GetBool("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetBool(id) == value;
}

public sealed class ArgumentLongRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly long value = node.GetLong("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetLong(id) == value;
}

/// <summary>
/// The comparison is ordinal and case-sensitive, so "Boss" does not match "boss".
/// </summary>
public sealed class ArgumentStringRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly string value = node.GetString("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetString(id) == value;
}

/// <summary>Like <see cref="ArgumentStringRequirement"/>, with different data keys.</summary>
public sealed class StringArgumentRequirement(DataNode node) : Requirement(node)
{
    readonly string argument = node.GetString("argument");
    readonly string value = node.GetString("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetString(argument) == value;
}

/// <summary>
/// Both settings are argument names, and the values found under them are compared with each other,
/// not with a constant from data.
/// </summary>
public sealed class ArgumentStringsEqualRequirement(DataNode node) : Requirement(node)
{
    [DslField("string1_argument")]
    readonly string first = node.GetString("string1_argument");

    [DslField("string2_argument")]
    readonly string second = node.GetString("string2_argument");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetString(first) == arguments.GetString(second);
}

/// <summary>Met while the current time is within an inclusive interval.</summary>
public sealed class TsIntervalRequirement(DataNode node) : Requirement(node)
{
    public double TsStart { get; } = node.GetDouble("ts_start");

    public double TsEnd { get; } = node.GetDouble("ts_end");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var now = entity.Context.TsNow.Now;
        // With an interval of 100 to 200, both 100 and 200 pass and 200.5 does not. A start later
        // than the end can never be met.
        return TsStart <= now && now <= TsEnd;
    }
}

/// <summary>Publishes a <see cref="CustomEvent"/>.</summary>
public sealed class PublishEventReward(DataNode node) : Reward(node)
{
    readonly string eventId = node.GetString("event_id");
    /// <summary>
    /// Data may leave the amount out, in which case the event counts as 1.
    /// </summary>
    readonly int amount = node.GetInt("amount", 1);

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Without an event bus nothing is published, and the same empty result is returned.
        GameEventBus.Instance?.Publish(new CustomEvent(eventId, amount));
        return EmptyResult();
    }
}

/// <summary>
/// A <see cref="ProbabilityReward"/> that uses a persistent generator, so restarting the game does not reroll.
/// </summary>
public sealed class DeterminedProbabilityReward(DataNode node) : ProbabilityReward(node)
{
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random");

    /// <summary>
    /// Replaces only the source of the random number; what is done with it stays in
    /// ProbabilityReward.
    /// </summary>
    protected override float Draw(IEntity entity) => entity.Draw(random);
}

/// <summary>Awards a weighted random sample of its entries, without replacement.</summary>
public sealed class WeightSubsetReward(DataNode node) : Reward(node)
{
    readonly List<WeightReward> rewards = node.GetNodeList("rewards").ConvertAll(entry => new WeightReward(entry));

    /// <summary>
    /// Entries that leave out "random" use the generator named "weight_reward", so they share one
    /// sequence.
    /// </summary>
    [DslField(type: "randoms")]
    readonly string random = node.GetString("random", "weight_reward");

    readonly IAmount subsetSize = node.GetAmount("subset_size");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Checked before anything is drawn, so a missing player or generator gives an empty result
        // instead of a failed lookup below.
        if (!entity.Context.HasPlayer || !entity.Context.Player.Randoms().ContainsKey(random))
            return EmptyRewardResult.Instance;
        var size = subsetSize.Generate(entity, arguments).ToInt();
        // The size is checked against the configured entries, not the eligible ones. Asking for 4
        // out of 3 awards nothing, and the size is not cut down to 3.
        if (size <= 0 || size > rewards.Count)
            return EmptyRewardResult.Instance;
        var model = entity.Context.Player.Randoms()[random];
        var candidates = new List<(IReward Reward, double Key)>();
        // Zero weights are skipped because they would divide by zero. Entries that fail the test
        // draw no number, so eligibility affects how far the sequence moves. The lower bound keeps
        // Log away from 0, where it is negative infinity. A draw of 0.5 gives 0.693 at weight 1
        // and 0.347 at weight 2, so heavier entries tend to sort first.
        foreach (var entry in rewards)
            if (entry.Weight > 0 && entry.Requirement.Check(entity, arguments))
                candidates.Add((entry.Reward, -Math.Log(model.FromRange(0.000001f, 1f, true)) / entry.Weight));
        if (candidates.Count == 0)
            return EmptyRewardResult.Instance;
        // Efraimidis-Spirakis sampling: the smallest exponential keys form a weighted sample without replacement.
        candidates.Sort((one, other) => one.Key.CompareTo(other.Key));
        // Take returns fewer when fewer are eligible: with 5 entries, a size of 3 and 2
        // candidates, both are awarded. Rewards run in key order, not in data order.
        return new CompositeRewardResult(
            Type,
            candidates.Take(size).Select(candidate => candidate.Reward).AwardAll(entity, arguments)
        );
    }
}

/// <summary>A transactional generator: a series of draws is committed or rolled back as a whole.</summary>
public sealed class SetSinRandomModel(string id, int seed) : RandomModel(id, seed)
{
    /// <summary>
    /// The working position in the sequence. It runs ahead of the base Seed during a series, until
    /// SaveCurrentSeed or ResetSeed settles the difference.
    /// </summary>
    int outerSeed = seed;

    /// <summary>
    /// Advancing happens before the value is computed. From 10, two advancing calls give Sine(11)
    /// and Sine(12), and a call without advance then repeats Sine(12).
    /// </summary>
    public override double GetDouble(bool advance)
    {
        if (advance)
            outerSeed++;
        return Sine(outerSeed);
    }

    /// <summary>
    /// Commits the series by handing the working position to the base class.
    /// </summary>
    public void SaveCurrentSeed() => SaveSeed(outerSeed);

    /// <summary>
    /// Rolls back to Seed, so the next series repeats the same draws. Callers should finish each
    /// series with this or SaveCurrentSeed, or its draws carry on into the next one.
    /// </summary>
    public void ResetSeed() => outerSeed = Seed;
}

sealed class UnusedEventRewardTypes : TypeTable<IReward>
{
    public UnusedEventRewardTypes()
    {
        Add<PublishEventReward>("publish_event");
    }
}

sealed class UnusedRewardTypes : TypeTable<IReward>
{
    public UnusedRewardTypes()
    {
        Add<DeterminedProbabilityReward>("determined_probability");
        Add<WeightSubsetReward>("weight_subset");
    }
}

sealed class UnusedRequirementTypes : TypeTable<IRequirement>
{
    public UnusedRequirementTypes()
    {
        Add<NullArgumentRequirement>("null_argument");
        Add<ArgumentsKeyRequirement>("arguments_key");
        Add<ArgumentBoolRequirement>("argument_bool");
        Add<ArgumentLongRequirement>("argument_long");
        // This and the next entry do the same comparison but read different data keys, "id" here
        // and "argument" there, so the names are not interchangeable in data.
        Add<ArgumentStringRequirement>("argument_string");
        Add<StringArgumentRequirement>("string_argument");
        Add<ArgumentStringsEqualRequirement>("argument_strings_equal");
        Add<TsIntervalRequirement>("ts_interval");
    }
}

sealed class UnusedRandomTypes : TypeTable<RandomModel>
{
    public UnusedRandomTypes()
    {
        Add<SetSinRandomModel>("set_sin");
    }
}

sealed class UnusedAmountTypes : TypeTable<IAmount>
{
    public UnusedAmountTypes()
    {
        Add<AroundAmount>("around");
        Add<AroundDownAmount>("around_down");
        Add<EntityArgumentsAmount>("entity_arguments");
        // The name in data is the short "rc_float", which a search for the class name will not
        // find.
        Add<RemoteConfigFloatAmount>("rc_float");
        Add<StatsServiceIdAmount>("stats_service_id");
    }
}
