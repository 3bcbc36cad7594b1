using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions;

sealed class LocationActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public LocationActionTypes()
    {
        Add<SimpleLocationAction>("simple", "play_sound", "show_notify_message", "empty", "interact");
        Add<SimpleCharacterLocationAction>("equip_event_npc", "equip_dummy");
        Add<DelayLocationAction<DelayLocationActionDescription>>("delay");
        Add<ProcessProxyLocationAction>("process_proxy");
        AddRecord<SimpleLocationActionDescription>("sync_not_allow");
    }
}
