/*
 * Maps type ids from data to the bow, crossbow and flare gun classes that handle them.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Game.Model.Combat.Projectiles;

sealed class ProjectileTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public ProjectileTypes()
    {
        Add<BowAttackLocationAction>("bow_attack");
        Add<BowAttackPerkLocationAction, BowWeaponAttackPerkLocationActionDescription>("bow_attack_perk");
        Add<CrossBowWeaponAttackLocationAction>("crossbow_attack");
        Add<UseCrossbowSlotLocationAction, UseCrossbowSlotLocationActionDescription>("use_crossbow_slot");
        Add<FlaregunAttackLocationAction>("flaregun_attack");
        // These ids get a description only, with no action class; the flare's action, for one, is
        // constructed directly by the flare gun attack.
        AddRecord<SimpleLocationActionDescription>("arrow_hit", "arrow_miss");
        AddRecord<ArrowAttackLocationActionDescription>("bow");
        AddRecord<FlareLocationActionDescription>("flare");
    }
}
