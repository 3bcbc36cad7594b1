using Emberhold.Framework.Data;
using Emberhold.Game.Model.Locations.Resolvers;
using Emberhold.Game.Model.Progression.Supplies;

namespace Emberhold.Game.Checks;

/// <summary>Records that the code looks up by a fixed id. Without one, the first use throws. Add those of new code.</summary>
static class NamedRecords
{
    static readonly Dictionary<string, string> Ids = new()
    {
        ["actions"] = """
            bunker_a_hardmode_door clear_recipes daily_reward diary_button_click diary_dialog_click
            energy_subscription_activate energy_subscription_cancel mend_equipment refill_energy stealth_switch_off
            stealth_switch_on use_cleanliness use_defecate
            """,
        ["amounts"] = "revive_heal_percent transfer_equip_modifier transfer_inventory_modifier",
        ["bool_flags"] = "0",
        ["buttons_view"] = "emotions_button shop_button",
        ["content_view"] = """
            acceptance_award_message allow_notifications_dialog ambush_notify_dialog break_walls_notify_dialog
            builder_button builder_tutorial_notify_dialog camera_parameters dogs_enclosure_workbench
            egg_incubator_dialog experience_bar feeding_dialog global_map_location_requirements inbox_item
            incubator_egg_message_box incubator_feed_message_box inventory_buttons new_puppy_dialog pet_box_to_inbox
            pet_inventory_message_box pet_perk_rarity_color_sets pet_perks pets_dialog puppy_grown_up_dialog
            rate_us_dialog reset_energy_dialog special_offer_buy_dialog tiers trophy_dialog
            """,
        ["errand_guides"] = "furniture site targets travel",
        ["hunters_box"] = "0",
        ["location_actions"] = """
            arrow_hit arrow_miss attack_wall cancel_character_move_action character_leave_location
            character_sneak_activate character_sneak_deactivate deactivate_pressed_state flare follow_bounced_target
            gather player_leave_location siege stop_moving use_quick_slot use_second_quick_slot
            """,
        ["requirements"] = """
            chest_christmas_tree dog_box_use global_map_dialogs_tutorial healer_check_use is_hunted
            show_diary_dialog transfer_equip_on_death_requirement transfer_inventory_on_death_requirement true_requirement
            visible_shop_battle_pass_button witch_zombie_kill
            """,
        ["reward_track_selector"] = "0",
        ["rewards"] = """
            hide_scene_reward reset_location_character reset_player_character show_scene_reward spawn_pets
            """,
        ["weapon_stat_amounts"] = "attack_range attack_speed damage",
        ["weapons"] = "crossbow",
    };

    public static IEnumerable<string> FindMissing(DataNode document) =>
        from entry in Required().Distinct()
        where !document.TryGetNode(entry.Family).ContainsKey(entry.Id)
        select $"{entry.Family}/{entry.Id}: the code looks this record up, and it is missing";

    static IEnumerable<(string Family, string Id)> Required()
    {
        foreach (var (family, ids) in Ids)
        foreach (var id in ids.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            yield return (family, id);
        foreach (var (main, control) in FixedActionsResolverDescription.Sequences.Values)
        foreach (var id in main.Append(control).OfType<string>())
            yield return ("location_actions", id);
        foreach (var action in Enum.GetValues<SupplyAction>())
            yield return ("errand_guides", SupplyStep.GetGuide(action));
    }
}
