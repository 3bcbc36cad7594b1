/*
 * Provides the weapon attacks that strike a single target. Timing, aiming and wear come from
 * WeaponAttackLocationAction, whose LandBlow calls HitBehaviour only if there is a living target,
 * no wall blocks the aim and the weapon's round requirement passes. Some variants extend that step
 * after the inherited damage and before the durability is deducted, so a blank or missed shot
 * triggers neither their effect nor their follow-up action.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>
/// Uses the inherited blow unchanged; the base class is abstract and cannot be started itself.
/// </summary>
public sealed class SimpleWeaponAttackLocationAction(
    WeaponAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : WeaponAttackLocationAction<WeaponAttackLocationActionDescription>(description, context, owner, target);

public class WeaponAttackEffectLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    [DslField(type: "effects", Required = true)]
    public string EffectId { get; } = node.GetString("effect_id");

    /// <summary>Extra damage as a fraction of the normal damage.</summary>
    public float DamageModifier { get; } = node.GetFloat("damage_modifier");

    /// <summary>Replaces the weapon's durability price.</summary>
    public int DurabilityPrice { get; } = node.GetInt("durability_price");

    public float Delay { get; } = node.GetFloat("delay");
}

/// <summary>A blow that also applies an effect to the target.</summary>
public class AttackEffectLocationAction(
    WeaponAttackEffectLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : WeaponAttackLocationAction<WeaponAttackEffectLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Not scaled by attack speed. With a wind-up of 0.4, a recovery of 0.6 and a delay of 0.3, the
    /// blow lands after 0.7 seconds, while OnInit still books the next attack for 1.0.
    /// </summary>
    protected override float Delay => Description.Delay;

    /// <summary>
    /// Deducted after a hit and after a failed round check, but not after a blank shot.
    /// </summary>
    protected override int DurabilityPrice => Description.DurabilityPrice;

    /// <summary>
    /// The bonus applies on top of a critical hit too. A damage of 15 with a modifier of 0.5 gives
    /// 22.5, which becomes 22.
    /// </summary>
    protected override int CalculateDamage(CharacterModel target, bool critical) =>
        AddBonus(base.CalculateDamage(target, critical), Description.DamageModifier);

    protected override void HitBehaviour(bool critical)
    {
        base.HitBehaviour(critical);
        // Target cannot be null here, because HasTarget has already required a living one.
        Target!.AddEffect(Description.EffectId, Strike.Arguments.GetDamageAttribution());
    }
}

public sealed class PerkAttackEffectLocationActionDescription(string id, DataNode node)
    : WeaponAttackEffectLocationActionDescription(id, node);

/// <summary>An effect blow that waits for its delay twice. It has no type key.</summary>
public sealed class PerkAttackEffectLocationAction(
    PerkAttackEffectLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : AttackEffectLocationAction(description, context, owner, target)
{
    /// <summary>
    /// Doubles only the extra wind-up: a delay of 0.3 adds 0.6 seconds before the blow.
    /// </summary>
    protected override float Delay => 2 * base.Delay;
}

public sealed class AttackAndUseActionLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    [DslField(type: "location_actions", Required = true)]
    public string ActionId { get; } = node.GetString("action_id");

    /// <summary>Checked on the target after the blow.</summary>
    [DslEntityScope(EntityScope.Character)]
    public IRequirement TargetRequirement { get; } = node.TryGetDescription<IRequirement>("target_requirement");
}

/// <summary>A blow that also starts an action, such as a push, on a target that can be stunned.</summary>
public sealed class AttackAndUseActionLocationAction(
    AttackAndUseActionLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : WeaponAttackLocationAction<AttackAndUseActionLocationActionDescription>(description, context, owner, target)
{
    protected override void HitBehaviour(bool critical)
    {
        base.HitBehaviour(critical);
        // Read after the damage, so a stun that is active by then, even one from this blow, holds
        // the action back.
        if (
            !Target!.States[StateIds.Stun].Activated
            && !Target.States[StateIds.StunResist].Activated
            && Description.TargetRequirement.Check(Target, Strike.Arguments)
        )
            Context.AddAction(Description.ActionId, Character, Target);
    }
}
