using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Ai.Conditions;

sealed class NodeConditionTypes : TypeTable<IBehaviourNodeCondition, IBehaviourNodeConditionDescription>
{
    public NodeConditionTypes()
    {
        Add<AggressionNodeCondition>("aggression");
        Add<AndBehaviourNodeCondition, CompositeBehaviourNodeConditionDescription>("and");
        Add<AvailableLootCorpseBehaviourNodeCondition>("available_loot_corpse");
        Add<AvailablePutTargetBehaviourNodeCondition>("available_put_target");
        Add<CharacterEquipValueNodeCondition>("character_equip_value");
        Add<CharacterRequirementBehaviourNodeCondition>("character_requirement");
        Add<ChargeHasRoomBehaviourNodeCondition>("charge_has_room");
        Add<ContainTaggedStackNodeCondition>("contain_tagged_stack");
        Add<DetectEnemyConeCondition, DetectEnemyConeConditionDescription>("detect_enemy_cone");
        Add<DetectEnemyRadiusCondition>("detect_enemy_radius");
        Add<DetectFurnitureBehaviourNodeCondition>("detect_furniture");
        Add<DetectResourceBehaviourNodeCondition>("detect_resource", "location_resources");
        Add<DistanceToUniqueAvatarCondition>("distance_to_avatar");
        Add<DistanceToPlayerCondition>("distance_to_player");
        Add<ExpiringVarNodeCondition>("expiring_var");
        Add<ExternalNodeCondition, ExternalNodeConditionDescription>("external");
        Add<FalseBehaviourNodeCondition>("false");
        Add<FullInventoryBehaviourNodeCondition>("full_inventories");
        Add<HasPointNodeCondition>("has_point");
        Add<HaveTargetBehaviourNodeCondition>("have_target");
        Add<HaveTargetIsPlayerBehaviourNodeCondition>("have_target_is_player");
        Add<HDStuckInPathToTargetBehaviourNodeCondition, HDStuckInPathToTargetBehaviourNodeConditionDescription>(
            "hd_stuck_in_path_to_target"
        );
        Add<InsideBoundsNodeCondition>("inside_bounds");
        Add<InventoriesItemTagNodeCondition>("inventories_item_tag");
        Add<ItemNodeCondition>("item");
        Add<ItemPlayerNodeCondition>("item_player");
        Add<ItemTagNodeCondition>("item_tag");
        Add<LastHitAvatarNodeCondition>("last_hit_avatar");
        Add<LocationHasPointNodeCondition>("location_has_point");
        Add<LocationHaveAvatarNodeCondition>("location_have_avatar");
        Add<LocationRequirementBehaviourNodeCondition>("location_requirement");
        Add<NoActionsBehaviourNodeCondition>("no_actions");
        Add<NotBehaviourNodeCondition, WrappedBehaviourNodeConditionDescription>("not");
        Add<OnceBehaviourNodeCondition, WrappedBehaviourNodeConditionDescription>("once");
        Add<OrBehaviourNodeCondition, CompositeBehaviourNodeConditionDescription>("or");
        Add<PlayerEquipCondition>("player_equip");
        Add<PlayerEquipStackTagNodeCondition>("player_equip_stack_tag");
        Add<PlayerEquipTagValueNodeCondition>("player_equip_tag_value");
        Add<PlayerEquipValueNodeCondition>("player_equip_value");
        Add<PlayerIsAliveBehaviourNodeCondition>("player_is_alive");
        Add<PlayerRequirementBehaviourNodeCondition>("player_requirement");
        Add<PointOfInterestDistanceCondition>("point_of_interest_distance");
        Add<PointOfInterestPlayerDistanceCondition>("point_of_interest_player_distance");
        Add<ProbabilityNodeCondition>("probability");
        Add<ProbabilityByTimeNodeCondition>("probability_by_time");
        Add<DetectTargetNodeCondition>("radius_detect_target");
        Add<SpecificAvatarsInAvatarRelativeRectangleNodeCondition>("specific_avatars_in_avatar_relative_rectaingle");
        Add<StatNodeCondition>("stat");
        Add<StatAmountNodeCondition>("stat_amount");
        Add<StatMaxNodeCondition>("stat_max");
        Add<StateNodeCondition>("state");
        Add<StuckInPathToTargetBehaviourNodeCondition>("stuck_in_path_to_target");
        Add<TaggedInventorySlotIsEmptyNodeCondition>("tagged_inventory_slot_is_empty");
        Add<TargetEquipRatioNodeCondition>("target_equip_ratio");
        Add<TargetInWeaponRangeBehaviourNodeCondition>("target_in_weapon_range");
        Add<TargetRequirementBehaviourNodeCondition>("target_requirement");
        Add<TimerBehaviourNodeCondition>("timer");
        Add<ToolCondition>("tool");
        Add<TriggerNodeCondition>("trigger");
        Add<TrueBehaviourNodeCondition>("true");
        Add<VarNodeCondition>("var");
        Add<VarEqualNodeCondition>("var_equal");
        Add<VarPeriodNodeCondition>("var_period");
        AddRecord<SimpleBehaviourNodeConditionDescription>("available_loot_target");
    }
}
