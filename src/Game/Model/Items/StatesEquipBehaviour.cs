using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Characters;
using Emberhold.Game.Model.Characters.Modifiers;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Resources;

namespace Emberhold.Game.Model.Items;

/// <summary>
/// Changes stats and states of the wearer. All things that change one stat should add to it, or all multiply it: only then it
/// does not matter in which order they are taken off.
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
            // A stat that was multiplied by 0 could never be as it was before.
            .. StatsModifiers
                .Where(stat => stat.Value != 0)
                .Select(stat => new EquippedStatContribution(stat.Key, ModifierOp.PercentMult, stat.Value)),
        ];
    }

    /// <summary>What is added to stats.</summary>
    [DslField(type: "stats")]
    public OrderedDictionary<string, float> Stats { get; }

    /// <summary>What stats are multiplied by.</summary>
    [DslField(type: "stats")]
    public OrderedDictionary<string, float> StatsModifiers { get; }

    /// <summary>Both of them, in their order.</summary>
    public IReadOnlyList<EquippedStatContribution> Contributions { get; }

    protected override void Begin(IEntity entity, IInventoryStack stack)
    {
        foreach (var state in deactivateStates)
            entity.States().Deactivate(state);
        foreach (var state in activateStates)
            entity.States().Activate(state);
        foreach (var (stat, op, value) in Contributions)
        {
            var resource = entity.Stat(stat);
            var amount = resource.GetAmount();
            resource.SetWorn(op == ModifierOp.Flat ? amount + value : amount * value);
        }
    }

    protected override void End(IEntity entity, IInventoryStack stack)
    {
        foreach (var state in activateStates)
            entity.States().Deactivate(state);
        foreach (var (stat, op, value) in Contributions)
        {
            var resource = entity.Stat(stat);
            var amount = resource.GetAmount();
            resource.SetWorn(op == ModifierOp.Flat ? amount - value : amount / value);
        }
    }
}

/// <summary>The same as long as it is not worn out.</summary>
public sealed class DurabilityEquipBehaviour(DataNode node) : StatesEquipBehaviour(node)
{
    protected override bool NeedsDurability => true;
}
