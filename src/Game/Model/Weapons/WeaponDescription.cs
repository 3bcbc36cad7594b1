using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Weapons;

/// <summary>What attacking with something is like, be it an axe or bare hands. Times are in seconds.</summary>
public sealed class WeaponDescription(string id, DataNode node) : Description(id)
{
    /// <summary>From the beginning of an attack to its damage.</summary>
    public float AttackDamageTime { get; } = node.GetFloat("attack_damage_time");

    /// <summary>From the damage to the end.</summary>
    public float AttackEndingTime { get; } = node.GetFloat("attack_ending_time");

    /// <summary>Durability that an attack takes from the weapon.</summary>
    public int DurabilityPrice { get; } = node.GetInt("durability_price");

    /// <summary>Durability that a hit takes from each thing that the target wears.</summary>
    public int TargetDurabilityPrice { get; } = node.GetInt("target_durability_price", 1);

    [DslField("hit_states")]
    public WeaponHitStateSelector HitStateSelector { get; } = node.GetDescription<WeaponHitStateSelector>("hit_states");

    /// <summary>How dirty an attack makes the attacker.</summary>
    public IAmount CleanlinessPenalty { get; } = node.GetAmount("cleanliness_penalty", 0);

    [DslField("attack_action", "location_actions")]
    public string AttackActionDescriptionId { get; } = node.GetString("attack_action");

    /// <summary>Whether a blow or a shot at somebody within reach finds him.</summary>
    public IRequirement WeaponRoundRequirement { get; } =
        node.TryGetDescription<IRequirement>("weapon_round_requirement");

    /// <summary>A hit is critical when this holds for the attacker, and the next for the target.</summary>
    public IRequirement CriticalCharacterRequirement { get; } =
        node.GetDescription<IRequirement>("critical_character_requirement");

    public IRequirement CriticalTargetRequirement { get; } =
        node.GetDescription<IRequirement>("critical_target_requirement");

    /// <summary>The damage of a critical hit is multiplied by it.</summary>
    public IAmount CriticalModifier { get; } = node.GetAmount("critical_modifier");

    /// <summary>The same for any other hit.</summary>
    public IAmount DefaultModifier { get; } = node.GetAmount("default_modifier");

    /// <summary>What an attack brings to the attacker.</summary>
    public IReward? SelfReward { get; } = TryGetReward(node, "self_reward");

    /// <summary>What it brings to the one who was hit.</summary>
    public IReward TargetReward { get; } = node.TryGetDescription<IReward>("target_reward");

    /// <summary>How it tires the attacker.</summary>
    public IReward? WeaponFatigueReward { get; } = TryGetReward(node, "weapon_fatigue_reward");

    /// <summary>How much attention an attack draws.</summary>
    [DslField("danger")]
    public IAmount LocationDanger { get; } = node.GetAmount("danger", 0);

    public bool LookAtTarget { get; } = node.GetBool("look_at_target", true);

    public bool CanAttackFromBike { get; } = node.GetBool("can_attack_from_bike");

    public string Category { get; } = node.GetString("category");

    readonly OrderedDictionary<string, float> stats = node.TryGetFloatDictionary("stats");

    /// <summary>A number such as "damage" or "attack_range"; 0 when the weapon has none of that name.</summary>
    public float GetStat(string stat) => stats.GetValueOrDefault(stat);

    static IReward? TryGetReward(DataNode node, string key) =>
        node.ContainsKey(key) ? node.GetDescription<IReward>(key) : null;
}
