/*
 * Binds the type keys in the data to the dialog action classes, one row for each key.
 */
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions.Dialogs;

sealed class DialogActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public DialogActionTypes()
    {
        Add<OpenDialogLocationAction>(
            "open_dialog",
            "open_building_dialog",
            "open_trophy_dialog",
            "use_location_collection"
        );
        Add<OpenPointOnBuildingDialogLocationAction>("open_point_on_building_dialog");
        Add<OpenHunterDialogLocationAction>("hunter_box");
        // The class reads the key back through Description.Type to choose its tab, so renaming
        // "egg_incubator" here alone would open the food tab for eggs.
        Add<OpenIncubatorDialogLocationAction>("egg_incubator", "feeding");
        Add<CustomNotifyDialogLocationAction>("custom_notify_dialog");
        Add<LaboratoryChestNpcAction>("action_laboratory_chest_npc");
        Add<ActionStacksPayLocationAction>("action_stacks_pay");
        Add<OpenLockedLocationDoorLocationAction>("open_locked_location_door");
    }
}
