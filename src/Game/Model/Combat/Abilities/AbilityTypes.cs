using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Game.Model.Combat.Abilities;

sealed class AbilityTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public AbilityTypes()
    {
        Add<PlayerDamageAreaLocationAction>("player_damage_area");
        Add<PlayerDamageAreaStaticLocationAction, PlayerDamageAreaStaticLocationActionDescription>(
            "player_damage_area_static"
        );
        Add<PushCharacterLocationAction>("push_character");
        Add<StunCharacterLocationAction>("stun_character");
        Add<ApplyEffectLocationAction>("apply_effect");
        Add<NoMissPlayerLocationAction>("no_miss_player");
        Add<IncSpeedTrapLocationAction>("inc_speed_trap");
        Add<DecSpeedTrapLocationAction>("dec_speed_trap");
    }
}
