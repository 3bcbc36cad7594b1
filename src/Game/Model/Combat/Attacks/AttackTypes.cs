/*
 * Maps string keys to the attack actions: the player's attack button, the approach to an enemy,
 * blows by AI and weapons, and attacks on walls. Each key must be unique to tell the actions
 * apart, and the constructor fills the whole table.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Game.Model.Combat.Attacks;

sealed class AttackTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public AttackTypes()
    {
        Add<AttackObjectLocationAction>("attack");
        Add<EmptyAttackObjectLocationAction>("empty_attack");
        Add<ApproachEnemyLocationAction>("approach_enemy");
        Add<AiUseCurrentWeaponLocationAction>("ai_use_current_weapon");
        Add<AttackWallLocationAction>("attack_wall");
        Add<SimpleWeaponAttackLocationAction>("simple_attack");
        Add<AttackEffectLocationAction>("attack_effect");
        Add<AttackAndUseActionLocationAction>("simple_attack_and_use_action");
        Add<RadiusWeaponAttackLocationAction>("radius_attack");
        // Uses the same description class as the radius attack, so both read the same fields and
        // differ only in victims and reward.
        Add<SelfRadiusWeaponAttackLocationAction>("self_radius_attack");
        Add<GrenadeLauncherWeaponAttackLocationAction>("grenade_launcher_attack");
        Add<GrenadeLauncherAttackPerkLocationAction, GrenadeLauncherAttackPerkLocationActionDescription>(
            "grenade_launcher_attack_perk"
        );
        // The action is generic, so the entry has to fix its description type.
        Add<ConeWeaponAttackLocationAction<ConeWeaponAttackLocationActionDescription>>("cone_attack");
        Add<ConeWeaponAttackPerkLocationAction>("cone_attack_perk");
        Add<ConeSpawnLocationAction>("cone_attack_spawn");
        Add<AimedShotLocationAction>("aimed_shot");
        Add<BombardierWeaponAttackLocationAction>("bombardier_attack");
        Add<ChargeWeaponAttackLocationAction>("charge_attack");
        Add<MinigunAttackLocationAction>("minigun_attack");
    }
}
