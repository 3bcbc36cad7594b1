using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Combat.Weapons;

public sealed class CrossBowArrowInventoryStackDescription(string id, DataNode node)
    : LimitedInventoryStackDescription(id, node)
{
    /// <summary>Awarded to the target in addition to the damage.</summary>
    public IReward HitReward { get; } = node.GetDescription<IReward>("hit_reward");

    readonly OrderedDictionary<string, float> stats = node.TryGetFloatDictionary("stats");

    /// <summary>Returns the arrow's bonus to a crossbow stat, such as "damage".</summary>
    public float GetStat(string stat) => stats.GetValueOrDefault(stat);
}

public sealed class CrossBowArrowInventoryStack(CrossBowArrowInventoryStackDescription description, DataNode saved)
    : LimitedInventoryStack(description, saved)
{
    public new CrossBowArrowInventoryStackDescription Description => description;
}
