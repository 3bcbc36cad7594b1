/*
 * Ties the general interaction actions to their type names, where several names may share one
 * class and so behave alike in code, differing only through their descriptions and targets.
 */
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions.Interaction;

sealed class InteractionActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public InteractionActionTypes()
    {
        Add<UseObjectLocationAction>("use_target");
        Add<GatheringLocationAction>("gather");
        Add<CharacterAutoLocationAction>("character_auto");
        Add<UseCharacterLocationAction>("character_use_default", "use_trader", "use_healer", "mechanic");
        Add<UseLocationCampfireLocationAction>("use_location_campfire");
        Add<UseTerminalWatchtowerLocationAction>("use_terminal_watch_tower");
        Add<UnlockLootObjectLocationAction>("unlock_loot_object", "unlock_chest");
        Add<OpenLocationDoorLocationAction>("open_location_door");
        Add<UseTriggerDoorLocationAction>("use_trigger_door");
        Add<OpenUnlockedLootObjectLocationAction>(
            "open_unlocked_loot_object",
            "open_unlocked_chest",
            "open_gradable_chest"
        );
        Add<OpenUnlockedLootObjectLocationAction>("loot_container", "loot_weapon_stand");
        Add<UseLyingMinigunLocationAction>("use_lying_minigun");
        // The description type is named explicitly because this action's generic base is closed
        // over SimpleLocationActionDescription, while its constructor needs the pet-specific
        // description with the rewards and waypoint names.
        Add<PetLootLocationAction, PetLootLocationActionDescription>("pet_loot");
        Add<UseQuickSlotLocationAction>("use_quick_slot");
    }
}
