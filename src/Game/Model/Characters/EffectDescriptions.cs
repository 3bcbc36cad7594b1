using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Characters;

public abstract class EffectDescription(string id, DataNode node) : TypedDescription(id, node), IEffectDescription
{
    public const string IgnoreStacking = "ignore";

    [DslField("create_view")]
    public bool NeedCreateView { get; } = node.GetBool("create_view");

    [DslAllowedValues("independent", IgnoreStacking)]
    public string Stacking { get; } = node.GetString("stacking", "independent");

    public string StackGroup { get; } = node.GetString("stack_group", id);
}

/// <summary>Does something again and again.</summary>
[DslEntityScope(EntityScope.Character)]
[DslGivesArgument("damage_attribution")]
public class TickEffectDescription(string id, DataNode node) : EffectDescription(id, node)
{
    /// <summary>Seconds between two ticks.</summary>
    [DslField("time", Required = true)]
    public double Time { get; } = node.GetDouble("time");

    public IReward StartReward { get; } = node.TryGetDescription<IReward>("start_reward");

    public IReward StopReward { get; } = node.TryGetDescription<IReward>("stop_reward");

    public IReward TickReward { get; } = node.TryGetDescription<IReward>("tick_reward");

    /// <summary>The count at which it is over.</summary>
    public int Ticks { get; } = node.GetInt("ticks", 1);

    /// <summary>What each tick adds to the count. With 0 it lasts as long as the requirement holds.</summary>
    public int TicksInc { get; } = node.GetInt("ticks_inc");

    public IRequirement ContinueRequirement { get; } = node.TryGetDescription<IRequirement>("continue_requirement");
}

/// <summary>Lasts as long as a state of the character.</summary>
public sealed class StateEffectDescription(string id, DataNode node) : TickEffectDescription(id, node)
{
    [DslField(type: "states")]
    public string StateId { get; } = node.GetString("state_id");
}

[DslEntityScope(EntityScope.Character)]
public sealed class StunEffectDescription(string id, DataNode node) : EffectDescription(id, node)
{
    /// <summary>Seconds.</summary>
    public IAmount Time { get; } = node.GetAmount("time", 1);
}
