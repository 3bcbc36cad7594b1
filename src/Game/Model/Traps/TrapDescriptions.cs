using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Traps;

/// <summary>Something that works on whoever steps into it.</summary>
public abstract class TrapDescription(string id, DataNode node) : TypedDescription(id, node)
{
    public IAmount Damage { get; } = node.GetAmount("damage", 0);
}

/// <summary>Works for a time, again and again, and rests in between. Times are in seconds.</summary>
public sealed class PeriodTrapDescription(string id, DataNode node) : TrapDescription(id, node)
{
    /// <summary>How long it rests.</summary>
    public double Cooldown { get; } = node.GetDouble("cooldown");

    /// <summary>How long it works.</summary>
    public double Time { get; } = node.GetDouble("time");

    /// <summary>From one harm to the next while it works.</summary>
    public double Delay { get; } = node.GetDouble("delay", 1);

    /// <summary>Who wears one of these is spared.</summary>
    [DslField(type: "inventory_stacks")]
    public List<string> Equip { get; } = node.GetStringList("equip");

    /// <summary>Durability that it loses instead.</summary>
    public int EquipReceiveDamage { get; } = node.GetInt("equip_receive_damage", 1);
}

/// <summary>Holds back whoever is in it.</summary>
public sealed class SpeedTrapDescription(string id, DataNode node) : TrapDescription(id, node)
{
    /// <summary>What is left of his speed.</summary>
    public IAmount SlowSpeed { get; } = node.GetAmount("slow_speed", 0.5);
}

/// <summary>Puts characters into a state.</summary>
public sealed class StateActivatorDescription(string id, DataNode node) : TrapDescription(id, node)
{
    [DslField(type: "states")]
    public string State { get; } = node.GetString("state");

    /// <summary>Only these feel it.</summary>
    [DslField("avatars", "avatars")]
    public HashSet<string> AvatarsFilter { get; } = node.GetHashSetList("avatars");
}

/// <summary>Awards those who step in and out.</summary>
public sealed class TriggerTrapDescription(string id, DataNode node) : TrapDescription(id, node)
{
    public IRequirement TargetEnterRequirement { get; } =
        node.TryGetDescription<IRequirement>("target_enter_requirement");

    public IReward TargetEnterReward { get; } = node.TryGetDescription<IReward>("target_enter_reward");

    public IRequirement TargetExitRequirement { get; } =
        node.TryGetDescription<IRequirement>("target_exit_requirement");

    public IReward TargetExitReward { get; } = node.TryGetDescription<IReward>("target_exit_reward");
}

public sealed class TrapViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField("sound", "audio_views", Required = true)]
    public string SoundId { get; } = node.GetString("sound");
}

sealed class TrapDescriptionTypes : TypeTable<TrapDescription>
{
    public TrapDescriptionTypes()
    {
        Add<PeriodTrapDescription>("period");
        Add<SpeedTrapDescription>("speed");
        Add<StateActivatorDescription>("state_activator");
        Add<TriggerTrapDescription>("trigger");
    }
}

sealed class TrapViewDescriptionTypes : TypeTable<TrapViewDescription>
{
    public TrapViewDescriptionTypes() => Add<TrapViewDescription>("simple");
}
