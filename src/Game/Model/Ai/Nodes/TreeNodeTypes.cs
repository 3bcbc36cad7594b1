using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Ai.Nodes;

sealed class TreeNodeTypes : TypeTable<IBehaviourTreeNode>
{
    public TreeNodeTypes()
    {
        Add<ActivateStateTreeNode>("activate_state");
        Add<AddPointOfInterestTreeNode>("add_point_of_interest");
        Add<AddStatTreeNode>("add_stat");
        Add<AddToPartyTreeNode>("add_to_party");
        Add<AddVarTreeNode>("add_var");
        Add<AnimatorSetIntegerTreeNode>("animator_set_integer");
        Add<AttackTargetBehaviourTreeNode>("attack_target");
        Add<CharacterRequirementTreeNode>("character_requirement");
        Add<CheckVarEqualTreeNode>("check_var_equal");
        Add<CheckVarLesserTreeNode>("check_var_lesser");
        Add<ClearActionsBehaviourTreeNode>("clear_actions");
        Add<ClearEquipmentTreeNode>("clear_equipment");
        Add<ClearLastHitAvatarTreeNode>("clear_last_hit_avatar");
        Add<ClearTargetBehaviourTreeNode>("clear_target");
        Add<ClearToolTreeNode>("clear_tool");
        Add<ComboTreeNode>("combo");
        Add<CompositeBehaviourTreeNode>("composite");
        Add<CounterBehaviourTreeNode>("counter");
        Add<DeactivateStateTreeNode>("deactivate_state");
        Add<DirectMoveToPointOfInterestTreeNode>("direct_move_to_point_of_interest");
        Add<EquipItemTreeNode>("equip_item");
        Add<EquipTagItemTreeNode>("equip_tagged_item");
        Add<ExternalTreeNode>("external");
        Add<FollowTargetBehaviourTreeNode>("follow_target");
        Add<FollowTargetRadiusBehaviourTreeNode>("follow_target_radius");
        Add<HarvestTreeNode>("harvest_resource");
        Add<IndentMoveToPointOfInterestTreeNode>("indent_move_to_point_of_interest");
        Add<InvokeResolverTreeNode>("invoke_resolver");
        Add<AddLocationPointOfInterestTreeNode>("location_add_point_of_interest");
        Add<LocationRequirementTreeNode>("location_requirement");
        Add<LocationRewardTreeNode>("location_reward");
        Add<LookAtTreeNode>("look_at_point");
        Add<LookAtTargetTreeNode>("look_at_target");
        Add<MoveToPointOfInterestTreeNode>("move_to_point_of_interest");
        Add<MoveToUniqueAvatarTreeNode>("move_to_unique_avatar");
        Add<NullBehaviourTreeNode>("null");
        Add<PhraseTreeNode>("phrase");
        Add<PlayerRequirementTreeNode>("player_requirement");
        Add<PlayerRewardTreeNode>("player_reward");
        Add<DetectPlayerRadiusTreeNode>("radius_detect_player");
        Add<DetectTargetTreeNode>("radius_detect_target");
        Add<RandomComboTreeNode>("random_combo");
        Add<RandomPhraseTreeNode>("random_phrase");
        Add<RandomRadiusMoveBehaviourTreeNode>("random_radius_move");
        Add<RandomWeightBehaviorTreeNode>("random_weight");
        Add<RandomWeightByTimeBehaviorTreeNode>("random_weight_by_time");
        Add<DetectTargetRadiusTreeNode>("real_radius_detect_target");
        Add<RemovePointOfInterestTreeNode>("remove_point_of_interest");
        Add<SelfHitTreeNode>("self_hit");
        Add<SetAnimationTreeNode>("set_animation");
        Add<SetLastHitTargetTreeNode>("set_last_hit_target");
        Add<SetLocationTriggerTreeNode>("set_location_trigger");
        Add<SetVarRandomTreeNode>("set_random_var");
        Add<SetStatTreeNode>("set_stat");
        Add<SetTargetPlayerTreeNode>("set_target_player");
        Add<SetToolTreeNode>("set_tool");
        Add<SetVarTreeNode>("set_var");
        Add<SharePartyTargetTreeNode>("share_party_target");
        Add<SpawnAvatarTreeNode>("spawn_avatar");
        Add<StraightFollowTargetBehaviourTreeNode>("straight_follow_target");
        Add<SwitchWeaponTreeNode>("switch_weapon");
        Add<TeleportTreeNode>("teleport");
        Add<UseItemTreeNode>("use_item");
        Add<UseTaggedItemTreeNode>("use_tagged_item");
    }
}

sealed class TreeNodeDescriptionTypes : TypeTable<IBehaviourTreeNodeDescription>
{
    public TreeNodeDescriptionTypes() => AddDescriptionsOf(new TreeNodeTypes());
}
