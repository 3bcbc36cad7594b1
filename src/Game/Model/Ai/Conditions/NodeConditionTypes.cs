using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Ai.Conditions;

sealed class NodeConditionTypes : TypeTable<IBehaviourNodeCondition, IBehaviourNodeConditionDescription>
{
    public NodeConditionTypes()
    {
        Add<AndBehaviourNodeCondition, CompositeBehaviourNodeConditionDescription>("and");
        Add<ChargeHasRoomBehaviourNodeCondition>("charge_has_room");
        Add<DetectResourceBehaviourNodeCondition>("detect_resource", "location_resources");
        Add<DistanceToPlayerCondition>("distance_to_player");
        Add<ExternalNodeCondition, ExternalNodeConditionDescription>("external");
        Add<FalseBehaviourNodeCondition>("false");
        Add<HasPointNodeCondition>("has_point");
        Add<HaveTargetBehaviourNodeCondition>("have_target");
        Add<HaveTargetIsPlayerBehaviourNodeCondition>("have_target_is_player");
        Add<HDStuckInPathToTargetBehaviourNodeCondition, HDStuckInPathToTargetBehaviourNodeConditionDescription>(
            "hd_stuck_in_path_to_target"
        );
        Add<InsideBoundsNodeCondition>("inside_bounds");
        Add<InventoriesItemTagNodeCondition>("inventories_item_tag");
        Add<ItemNodeCondition>("item");
        Add<LastHitAvatarNodeCondition>("last_hit_avatar");
        Add<LocationRequirementBehaviourNodeCondition>("location_requirement");
        Add<NoActionsBehaviourNodeCondition>("no_actions");
        Add<NotBehaviourNodeCondition, WrappedBehaviourNodeConditionDescription>("not");
        Add<OnceBehaviourNodeCondition, WrappedBehaviourNodeConditionDescription>("once");
        Add<OrBehaviourNodeCondition, CompositeBehaviourNodeConditionDescription>("or");
        Add<PlayerIsAliveBehaviourNodeCondition>("player_is_alive");
        Add<PlayerRequirementBehaviourNodeCondition>("player_requirement");
        Add<PointOfInterestDistanceCondition>("point_of_interest_distance");
        Add<PointOfInterestPlayerDistanceCondition>("point_of_interest_player_distance");
        Add<ProbabilityNodeCondition>("probability");
        Add<DetectTargetNodeCondition>("radius_detect_target");
        Add<SpecificAvatarsInAvatarRelativeRectangleNodeCondition>("specific_avatars_in_avatar_relative_rectaingle");
        Add<StatNodeCondition>("stat");
        Add<StatAmountNodeCondition>("stat_amount");
        Add<StatMaxNodeCondition>("stat_max");
        Add<StateNodeCondition>("state");
        Add<StuckInPathToTargetBehaviourNodeCondition>("stuck_in_path_to_target");
        Add<TargetInWeaponRangeBehaviourNodeCondition>("target_in_weapon_range");
        Add<TargetRequirementBehaviourNodeCondition>("target_requirement");
        Add<TimerBehaviourNodeCondition>("timer");
        Add<ToolCondition>("tool");
        Add<TriggerNodeCondition>("trigger");
        Add<TrueBehaviourNodeCondition>("true");
        Add<VarNodeCondition>("var");
        AddRecord<SimpleBehaviourNodeConditionDescription>("available_loot_target");
    }
}
