using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Game.Model.Combat.Abilities;

sealed class AbilityDescriptionTypes : TypeTable<LocationActionDescriptionBase>
{
    public AbilityDescriptionTypes()
    {
        Add<PlayerDamageAreaLocationActionDescription>("player_damage_area");
        Add<PlayerDamageAreaStaticLocationActionDescription>("player_damage_area_static");
        Add<PushCharacterLocationActionDescription>("push_character");
        Add<StunCharacterLocationActionDescription>("stun_character");
        Add<ApplyEffectLocationActionDescription>("apply_effect");
        Add<NoMissPlayerLocationActionDescription>("no_miss_player");
        Add<IncSpeedTrapLocationActionDescription>("inc_speed_trap");
        Add<SimpleLocationActionDescription>("dec_speed_trap");
    }
}

sealed class AbilityTypes : TypeTable<ILocationAction>
{
    public AbilityTypes()
    {
        Add<PlayerDamageAreaLocationAction>("player_damage_area");
        Add<PlayerDamageAreaStaticLocationAction>("player_damage_area_static");
        Add<PushCharacterLocationAction>("push_character");
        Add<StunCharacterLocationAction>("stun_character");
        Add<ApplyEffectLocationAction>("apply_effect");
        Add<NoMissPlayerLocationAction>("no_miss_player");
        Add<IncSpeedTrapLocationAction>("inc_speed_trap");
        Add<DecSpeedTrapLocationAction>("dec_speed_trap");
    }
}
