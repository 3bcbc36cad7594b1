using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Modifiers;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Items;

/// <summary>
/// Modifies the wearer's stats and states. Items that affect the same stat should all add or all multiply; otherwise
/// the result depends on the unequip order.
/// </summary>
public class StatesEquipBehaviour : EquipBehaviour
{
    [DslField(type: "states")]
    readonly List<string> activateStates;

    [DslField(type: "states")]
    readonly List<string> deactivateStates;

    public StatesEquipBehaviour(DataNode node)
    {
        Stats = node.TryGetFloatDictionary("stats");
        StatsModifiers = node.TryGetFloatDictionary("stats_modifiers");
        activateStates = node.GetStringList("activate_states");
        deactivateStates = node.GetStringList("deactivate_states");
        Contributions =
        [
            .. Stats.Select(stat => new EquippedStatContribution(stat.Key, ModifierOp.Flat, stat.Value)),
            // Multiplying by 0 could not be reverted.
            .. StatsModifiers
                .Where(stat => stat.Value != 0)
                .Select(stat => new EquippedStatContribution(stat.Key, ModifierOp.PercentMult, stat.Value)),
        ];
    }

    /// <summary>Additive stat modifiers.</summary>
    [DslField(type: "stats")]
    public OrderedDictionary<string, float> Stats { get; }

    /// <summary>Multiplicative stat modifiers.</summary>
    [DslField(type: "stats")]
    public OrderedDictionary<string, float> StatsModifiers { get; }

    /// <summary>The additive modifiers followed by the multiplicative ones.</summary>
    public IReadOnlyList<EquippedStatContribution> Contributions { get; }

    /// <summary>Applies the stat modifiers without touching states.</summary>
    public void AddStats(IEntity entity)
    {
        foreach (var (stat, op, value) in Contributions)
        {
            var resource = entity.Stat(stat);
            var amount = resource.GetAmount();
            resource.SetRounded(op == ModifierOp.Flat ? amount + value : amount * value);
        }
    }

    public void RemoveStats(IEntity entity)
    {
        foreach (var (stat, op, value) in Contributions)
        {
            var resource = entity.Stat(stat);
            var amount = resource.GetAmount();
            resource.SetRounded(op == ModifierOp.Flat ? amount - value : amount / value);
        }
    }

    protected override void Begin(IEntity entity, IInventoryStack stack)
    {
        foreach (var state in deactivateStates)
            entity.States().Deactivate(state);
        foreach (var state in activateStates)
            entity.States().Activate(state);
        AddStats(entity);
    }

    protected override void End(IEntity entity, IInventoryStack stack)
    {
        foreach (var state in activateStates)
            entity.States().Deactivate(state);
        RemoveStats(entity);
    }
}

/// <summary>A <see cref="StatesEquipBehaviour"/> that is suspended at zero durability.</summary>
public sealed class DurabilityEquipBehaviour(DataNode node) : StatesEquipBehaviour(node)
{
    protected override bool NeedsDurability => true;
}
