/*
 * Registers the string keys of the area damage, push and stun actions, so that adding an ability
 * of this kind means adding its key in the constructor.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Game.Model.Combat.Abilities;

sealed class AbilityTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public AbilityTypes()
    {
        Add<PlayerDamageAreaLocationAction>("player_damage_area");
        // Names the description class explicitly, because this action reads fields beyond those of
        // the plain area.
        Add<PlayerDamageAreaStaticLocationAction, PlayerDamageAreaStaticLocationActionDescription>(
            "player_damage_area_static"
        );
        Add<PushCharacterLocationAction>("push_character");
        Add<StunCharacterLocationAction>("stun_character");
    }
}
