/*
 * Links the type names written in migration records to the classes that carry them out.
 * PlayerMigrationManager reads the type of a record and has the factory build an IMigration from
 * it, passing the record and a context, which are the two constructor arguments the migrations
 * take.
 */
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Persistence.Migrations;

/// <summary>
/// A name here is part of the data format: records refer to it as text, so renaming a class is
/// harmless, while changing its string breaks the records that use it.
/// </summary>
sealed class MigrationTypes : TypeTable<IMigration>
{
    /// <summary>
    /// The order of these lines has no bearing on the order in which migrations run, which follows
    /// the list in the static data.
    /// </summary>
    public MigrationTypes()
    {
        // Empties a node but keeps the node itself and the excluded keys, whereas remove_key takes
        // the key away altogether.
        Add<CleanNodeMigration>("clean_node");
        Add<CleanupMigration>("cleanup");
        Add<CompositeMigration>("composite");
        Add<ConditionalChangePlayerResource>("conditional_change_player_resource");
        Add<ExperienceMigration>("experience");
        Add<FixInventoryMigration>("fix_inventory");
        Add<FixKidnapMigration>("fix_kidnap");
        // The name differs from the class, so search for the string and not for the class when
        // tracing a record.
        Add<TutorialMigration>("fix_tutorial");
        Add<HomeFurnitureChestMigration>("home_furniture_chest");
        Add<InitPlayerPerksMigration>("init_player_perks");
        Add<LocationChestsMigration>("location_chests");
        Add<MaintenanceGiftMigration>("maintenance_gift");
        Add<MapEventTimeMigration>("map_event_time");
        Add<MoveSpeedModifierRecountMigration>("move_speed_modifier_recount");
        Add<OldTarvexSubscriptionMigration>("old_tarvex_subscription");
        Add<PlayTimeMigration>("play_time");
        Add<PlayerInventoriesMigration>("player_inventories");
        // Covers the player's side including equipment, up to data version 8. In contrast,
        // remove_inventory_items also reaches into locations, spares equipment and checks no
        // version.
        Add<PlayerRemoveItemsMigration>("player_remove_items");
        // The spelling must match the records letter by letter.
        Add<PostHaloweenMigration>("post_haloween");
        Add<RecountCharactersMoveSpeedMigration>("recount_characters_move_speed");
        Add<RecountPetPerkBoostsMigration>("recount_pet_perks_boosts");
        Add<ReduceHomeChestsMigration>("reduce_home_chests");
        Add<ReduceMapEventsMigration>("reduce_map_events");
        Add<RemoveAllAvatarsMigration>("remove_all_avatars");
        Add<RemoveAvatarsMigration>("remove_avatars");
        Add<RemoveCharacterDescriptionMigration>("remove_character_description");
        Add<RemoveChristmasBuildingsMigration>("remove_christmas_buildings");
        Add<RemoveChristmasItemsMigration>("remove_christmas_items");
        // The choice for worn items that changed the wearer's stats, since it reverts those
        // bonuses as it clears the cell.
        Add<RemoveEquipItemsMigration>("remove_equip_items");
        Add<RemoveExoArmorMigration>("remove_exo_armor");
        Add<ReturnHomeMigration>("return_home");
        Add<RemoveGarageMigration>("remove_garage");
        Add<RemoveInventoryItemsMigration>("remove_inventory_items");
        Add<RemoveKeyMigration>("remove_key");
        Add<RemovePlayerResourcesMigration>("remove_player_resources");
        Add<RemoveShopInboxItemsMigration>("remove_shop_inbox_items");
        Add<RemoveSpikesMigration>("remove_spikes");
        Add<RenameFurnitureDescriptionsMigration>("rename_furniture_descriptions");
        Add<RenameMapEntityMigration>("rename_map_entity");
        Add<RenameResourceKeysMigration>("rename_resources");
        Add<RenameInventoryStacksMigration>("rename_stacks");
        Add<RepairHeavyloadMigration>("repair_heavyload");
        Add<ReplaceAvatarIdsMigration>("replace_avatars");
        Add<ReplaceBehavioursMigration>("replace_behaviours");
        Add<ReplaceBrokenBuildingsMigration>("replace_broken_buildings");
        Add<ReplaceFurnitureBuildingsMigration>("replace_furniture_buildings");
        Add<ResearchPointsMigration>("research_points");
        Add<ResetStatsToDefaultMigration>("reset_stats_to_default");
        // Takes its path as a list with a separate key, while set_path_value takes one dotted
        // string whose last segment is the key.
        Add<SetNodeMigration>("set_node");
        Add<SetPathValueMigration>("set_path_value");
        Add<SetPlayerResourcesMigration>("set_player_resources");
        Add<ShopInboxMigration>("shop_inbox");
        Add<ShopInboxReplaceItemsIdMigration>("shop_inbox_replace_items");
        Add<StacksDurabilityMigration>("stacks_durability");
        Add<TraderLocationMigration>("trader_location");
        Add<TraderRecipesFormatMigration>("trader_recipes_format");
        Add<WarmModifierMigration>("warm_modifier");
        Add<WeaponStandRemoveResourcesMigration>("weapon_stand_remove_resources");
    }
}
