using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Game.Model.Combat.Projectiles;

sealed class ProjectileDescriptionTypes : TypeTable<LocationActionDescriptionBase>
{
    public ProjectileDescriptionTypes()
    {
        Add<SimpleLocationActionDescription>("arrow_hit", "arrow_miss");
        Add<ArrowAttackLocationActionDescription>("bow", "bow_attack", "crossbow_attack");
        Add<BowWeaponAttackPerkLocationActionDescription>("bow_attack_perk");
        Add<UseCrossbowSlotLocationActionDescription>("use_crossbow_slot");
        Add<FlaregunWeaponAttackLocationActionDescription>("flaregun_attack");
        Add<FlareLocationActionDescription>("flare");
        Add<FlyProjectileLocationActionDescription>("fly_projectile");
        Add<ProjectileDamageLocationActionDescription>("projectile_damage");
    }
}

sealed class ProjectileTypes : TypeTable<ILocationAction>
{
    public ProjectileTypes()
    {
        Add<BowAttackLocationAction>("bow_attack");
        Add<BowAttackPerkLocationAction>("bow_attack_perk");
        Add<CrossBowWeaponAttackLocationAction>("crossbow_attack");
        Add<UseCrossbowSlotLocationAction>("use_crossbow_slot");
        Add<FlaregunAttackLocationAction>("flaregun_attack");
        Add<FlyProjectileLocationAction>("fly_projectile");
        Add<ProjectileDamageLocationAction>("projectile_damage");
    }
}
