/*
 * Holds the fixed settings of effects, each read from a data node by a property initializer while
 * the description is built. The base class carries what the effect kinds share, and the tick,
 * state and stun classes add timing, rewards and an end condition. Effects reads Stacking and
 * StackGroup from here before it admits a new effect.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Actors;

public abstract class EffectDescription(string id, DataNode node) : TypedDescription(id, node), IEffectDescription
{
    /// <summary>
    /// Used both in the allowed values below and in Effects.Excludes, so the accepted spelling and
    /// the tested one cannot drift apart.
    /// </summary>
    public const string IgnoreStacking = "ignore";

    [DslField("create_view")]
    public bool NeedCreateView { get; } = node.GetBool("create_view");

    [DslAllowedValues("independent", "refresh", "stack", "stack_refresh", "strongest", IgnoreStacking)]
    public string Stacking { get; } = node.GetString("stacking", "independent");

    /// <summary>
    /// Falls back to the effect's own id, so an "ignore" effect without a group is blocked only by
    /// effects whose group equals that id. Give two effects one group to let either block an
    /// incoming "ignore" effect.
    /// </summary>
    public string StackGroup { get; } = node.GetString("stack_group", id);

    // The following are descriptive; no rule consults them.
    public int MaxStacks { get; } = node.GetInt("max_stacks", 1);

    public List<string> Tags { get; } = node.GetStringList("tags");

    [DslAllowedValues("poison", "bleed", "fire", "gas", "cc")]
    public string? ResistanceChannel { get; } = node.GetString("resistance_channel", null);

    [DslAllowedValues("reduce_duration", "reduce_magnitude", "reduce_both", "binary")]
    public string? ResistanceMode { get; } = node.GetString("resistance_mode", null);
}

/// <summary>A periodic effect.</summary>
[DslEntityScope(EntityScope.Character)]
[DslGivesArgument("damage_attribution")]
public class TickEffectDescription(string id, DataNode node) : EffectDescription(id, node)
{
    /// <summary>Seconds between ticks.</summary>
    [DslField("time", Required = true)]
    public double Time { get; } = node.GetDouble("time");

    public IReward StartReward { get; } = node.TryGetDescription<IReward>("start_reward");

    public IReward StopReward { get; } = node.TryGetDescription<IReward>("stop_reward");

    public IReward TickReward { get; } = node.TryGetDescription<IReward>("tick_reward");

    /// <summary>The tick count at which the effect ends.</summary>
    public int Ticks { get; } = node.GetInt("ticks", 1);

    /// <summary>Added to the count per tick. With 0, the effect lasts while the requirement holds.</summary>
    public int TicksInc { get; } = node.GetInt("ticks_inc");

    /// <summary>
    /// Governs the end when the increment is 0, since the count then never grows towards Ticks.
    /// </summary>
    public IRequirement ContinueRequirement { get; } = node.TryGetDescription<IRequirement>("continue_requirement");
}

/// <summary>An effect that lasts while a character state is active.</summary>
public sealed class StateEffectDescription(string id, DataNode node) : TickEffectDescription(id, node)
{
    [DslField(type: "states")]
    public string StateId { get; } = node.GetString("state_id");
}

/// <summary>
/// The duration is an amount, not a plain number as in tick effects, so it can depend on a rule.
/// </summary>
[DslEntityScope(EntityScope.Character)]
public sealed class StunEffectDescription(string id, DataNode node) : EffectDescription(id, node)
{
    /// <summary>Seconds.</summary>
    public IAmount Time { get; } = node.GetAmount("time", 1);
}
