using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Combat.Traps;

/// <summary>Base class of traps: areas that affect the characters inside them.</summary>
public abstract class TrapDescription(string id, DataNode node) : TypedDescription(id, node)
{
    public IAmount Damage { get; } = node.GetAmount("damage", 0);
}

/// <summary>A trap that alternates between active and idle phases. Times are in seconds.</summary>
public sealed class PeriodTrapDescription(string id, DataNode node) : TrapDescription(id, node)
{
    /// <summary>Duration of the idle phase.</summary>
    public double Cooldown { get; } = node.GetDouble("cooldown");

    /// <summary>Duration of the active phase.</summary>
    public double Time { get; } = node.GetDouble("time");

    /// <summary>Seconds between damage ticks while active.</summary>
    public double Delay { get; } = node.GetDouble("delay", 1);

    /// <summary>Seconds at the start of the active phase that are harmless, so that the player can step out.</summary>
    public double Warning { get; } = node.GetDouble("warning");

    /// <summary>Damage ticks per active phase that can hurt; 0 for no limit.</summary>
    public int MaxHits { get; } = node.GetInt("max_hits");

    /// <summary>Items that protect their wearer from the trap.</summary>
    [DslField(type: "inventory_stacks")]
    public List<string> Equip { get; } = node.GetStringList("equip");

    /// <summary>Durability that the protecting item loses instead.</summary>
    public int EquipReceiveDamage { get; } = node.GetInt("equip_receive_damage", 1);
}

/// <summary>A trap that slows characters.</summary>
public sealed class SpeedTrapDescription(string id, DataNode node) : TrapDescription(id, node)
{
    /// <summary>Movement speed multiplier.</summary>
    public IAmount SlowSpeed { get; } = node.GetAmount("slow_speed", 0.5);
}

/// <summary>A trap that awards rewards on enter and exit.</summary>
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
        Add<TriggerTrapDescription>("trigger");
    }
}

sealed class TrapViewDescriptionTypes : TypeTable<TrapViewDescription>
{
    public TrapViewDescriptionTypes() => Add<TrapViewDescription>("simple");
}
