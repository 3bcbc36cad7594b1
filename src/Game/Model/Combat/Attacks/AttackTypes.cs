using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Game.Model.Combat.Attacks;

sealed class AttackDescriptionTypes : TypeTable<LocationActionDescriptionBase>
{
    public AttackDescriptionTypes()
    {
        Add<SimpleLocationActionDescription>("attack", "empty_attack", "ai_use_current_weapon", "attack_wall");
        Add<WeaponAttackLocationActionDescription>("simple_attack");
        Add<FollowWeaponAttackLocationActionDescription>("follow_attack");
        Add<WeaponAttackEffectLocationActionDescription>("attack_effect");
        Add<AttackAndUseActionLocationActionDescription>("simple_attack_and_use_action");
        Add<RadiusWeaponAttackLocationActionDescription>(
            "radius_attack",
            "self_radius_attack",
            "grenade_launcher_attack"
        );
        Add<GrenadeLauncherAttackPerkLocationActionDescription>("grenade_launcher_attack_perk");
        Add<ConeWeaponAttackLocationActionDescription>("cone_attack");
        Add<ConeWeaponAttackPerkLocationActionDescription>("cone_attack_perk");
        Add<ConeSpawnLocationActionDescription>("cone_attack_spawn");
        Add<BombardierWeaponAttackLocationActionDescription>("bombardier_attack");
        Add<ChargeWeaponAttackLocationActionDescription>("charge_attack");
        Add<MinigunAttackLocationActionDescription>("minigun_attack");
    }
}

sealed class AttackTypes : TypeTable<ILocationAction>
{
    public AttackTypes()
    {
        Add<AttackObjectLocationAction>("attack");
        Add<EmptyAttackObjectLocationAction>("empty_attack");
        Add<AiUseCurrentWeaponLocationAction>("ai_use_current_weapon");
        Add<AttackWallLocationAction>("attack_wall");
        Add<SimpleWeaponAttackLocationAction>("simple_attack");
        Add<AttackEffectLocationAction>("attack_effect");
        Add<AttackAndUseActionLocationAction>("simple_attack_and_use_action");
        Add<RadiusWeaponAttackLocationAction>("radius_attack");
        Add<SelfRadiusWeaponAttackLocationAction>("self_radius_attack");
        Add<GrenadeLauncherWeaponAttackLocationAction>("grenade_launcher_attack");
        Add<GrenadeLauncherAttackPerkLocationAction>("grenade_launcher_attack_perk");
        Add<ConeWeaponAttackLocationAction<ConeWeaponAttackLocationActionDescription>>("cone_attack");
        Add<ConeWeaponAttackPerkLocationAction>("cone_attack_perk");
        Add<ConeSpawnLocationAction>("cone_attack_spawn");
        Add<BombardierWeaponAttackLocationAction>("bombardier_attack");
        Add<ChargeWeaponAttackLocationAction>("charge_attack");
        Add<MinigunAttackLocationAction>("minigun_attack");
    }
}
