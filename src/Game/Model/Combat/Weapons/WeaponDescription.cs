using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Combat.Weapons;

/// <summary>Attack parameters of a weapon, including unarmed attacks. Times are in seconds.</summary>
public sealed class WeaponDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Wind-up time before the damage.</summary>
    public float AttackDamageTime { get; } = node.GetFloat("attack_damage_time");

    /// <summary>Recovery time after the damage.</summary>
    public float AttackEndingTime { get; } = node.GetFloat("attack_ending_time");

    /// <summary>Weapon durability cost per attack.</summary>
    public int DurabilityPrice { get; } = node.GetInt("durability_price");

    /// <summary>Durability lost per hit by each item the target wears.</summary>
    public int TargetDurabilityPrice { get; } = node.GetInt("target_durability_price", 1);

    [DslField("hit_states")]
    public WeaponHitStateSelector HitStateSelector { get; } = node.GetDescription<WeaponHitStateSelector>("hit_states");

    /// <summary>Cleanliness lost per attack.</summary>
    public IAmount CleanlinessPenalty { get; } = node.GetAmount("cleanliness_penalty", 0);

    [DslField("attack_action", "location_actions")]
    public string AttackActionDescriptionId { get; } = node.GetString("attack_action");

    /// <summary>Decides whether an attack on a target in range hits.</summary>
    public IRequirement WeaponRoundRequirement { get; } =
        ReadRoundRequirement(id, node.TryGetNode("weapon_round_requirement"));

    /// <summary>
    /// A hit is critical if the attacker meets this and the target meets <see cref="CriticalTargetRequirement"/>.
    /// </summary>
    public IRequirement CriticalCharacterRequirement { get; } =
        node.GetDescription<IRequirement>("critical_character_requirement");

    public IRequirement CriticalTargetRequirement { get; } =
        node.GetDescription<IRequirement>("critical_target_requirement");

    /// <summary>Damage multiplier of critical hits.</summary>
    public IAmount CriticalModifier { get; } = node.GetAmount("critical_modifier");

    /// <summary>Damage multiplier of normal hits.</summary>
    public IAmount DefaultModifier { get; } = node.GetAmount("default_modifier");

    /// <summary>Awarded to the attacker.</summary>
    public IReward? SelfReward { get; } = TryGetReward(node, "self_reward");

    /// <summary>Awarded to the target.</summary>
    public IReward TargetReward { get; } = node.TryGetDescription<IReward>("target_reward");

    /// <summary>Applies fatigue to the attacker.</summary>
    public IReward? WeaponFatigueReward { get; } = TryGetReward(node, "weapon_fatigue_reward");

    /// <summary>Danger that an attack adds to the location.</summary>
    [DslField("danger")]
    public IAmount LocationDanger { get; } = node.GetAmount("danger", 0);

    public bool LookAtTarget { get; } = node.GetBool("look_at_target", true);

    /// <summary>Credits kills to the attacker's own last attacker, such as for a powder keg that explodes when struck.</summary>
    public bool CreditsLastAttacker { get; } = node.GetBool("credits_last_attacker");

    public bool CanAttackFromBike { get; } = node.GetBool("can_attack_from_bike");

    public string Category { get; } = node.GetString("category");

    readonly OrderedDictionary<string, float> stats = node.TryGetFloatDictionary("stats");

    /// <summary>Returns a stat such as "damage" or "attack_range", or 0 if it is not defined.</summary>
    public float GetStat(string stat) => stats.GetValueOrDefault(stat);

    static IRequirement ReadRoundRequirement(string id, DataNode requirement)
    {
        if (requirement.Count == 0)
            Log.Debug($"id = {id}");
        return BuildTypedDescription<IRequirement>(requirement);
    }

    static IReward? TryGetReward(DataNode node, string key) =>
        node.ContainsKey(key) ? node.GetDescription<IReward>(key) : null;
}
