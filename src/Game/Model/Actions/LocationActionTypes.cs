using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions;

sealed class LocationActionDescriptionTypes : TypeTable<LocationActionDescriptionBase>
{
    public LocationActionDescriptionTypes()
    {
        Add<SimpleLocationActionDescription>("simple", "play_sound", "show_notify_message", "empty", "interact");
        Add<SimpleLocationActionDescription>("equip_event_npc", "equip_dummy", "sync_not_allow");
        Add<DelayLocationActionDescription>("delay");
        Add<DelayProxyLocationActionDescription>("delay_proxy");
        Add<ProcessProxyLocationActionDescription>("process_proxy");
    }
}

sealed class LocationActionTypes : TypeTable<ILocationAction>
{
    public LocationActionTypes()
    {
        Add<SimpleLocationAction>("simple", "play_sound", "show_notify_message", "empty", "interact");
        Add<SimpleCharacterLocationAction>("equip_event_npc", "equip_dummy");
        Add<DelayLocationAction<DelayLocationActionDescription>>("delay");
        Add<DelayProxyLocationAction>("delay_proxy");
        Add<ProcessProxyLocationAction>("process_proxy");
    }
}
