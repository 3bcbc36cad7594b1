using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

sealed class RewardTypes : TypeTable<IReward>
{
    public RewardTypes()
    {
        Add<EmptyReward>("", "empty");
        Add<CompositeReward>("composite");
        Add<RequirementReward>("requirement");
        Add<RequirementElseReward>("requirement_else");
        Add<ExternalReward>("external");
        Add<ActionReward>("action");
        Add<NumberReward>("number");
        Add<ProbabilityReward>("probability");
        Add<RandomWeightReward>("weight");
        Add<PandoraBoxRandomReward>("pandora_box_random");
        Add<EntityReward>(
            "entity",
            "player_entity",
            "character_entity",
            "building_entity",
            "location_entity",
            "global_map_entity"
        );
        Add<PlayerCharacterReward>("player_character");
    }
}

sealed class RewardsGeneratorTypes : TypeTable<IRewardsGenerator>
{
    public RewardsGeneratorTypes()
    {
        Add<DeterminedRewardsGenerator>("determined", "guaranteed");
        Add<ProbabilityRewardsGenerator>("probability");
        Add<WeightRewardsGenerator>("weight");
    }
}

sealed class RequirementTypes : TypeTable<IRequirement>
{
    public RequirementTypes()
    {
        Add<TrueRequirement>("", "true");
        Add<FalseRequirement>("false", "fail");
        Add<AndRequirement>("and");
        Add<OrRequirement>("or");
        Add<NotRequirement>("not");
        Add<ConditionRequirement>("condition");
        Add<ExternalRequirement>("external");
        Add<GreaterRequirement>("greater");
        Add<OperationRequirement>("operation");
        Add<ProbabilityRequirement>("probability");
        Add<ArgumentDoubleRequirement>("argument_double");
        Add<LocationsRequirement>("locations");
        Add<EntityIdRequirement>("entity_id");
        Add<EntityRequirement>("entity");
        Add<PlayerEntityRequirement>("player_entity");
        Add<LocationEntityRequirement>("location_entity");
        Add<CharacterEntityRequirement>("character_entity");
        Add<PlayerCharacterRequirement>("player_character");
        Add<TsIntervalAmountRequirement>("ts_interval_amount");
        Add<PlatformRequirement>("platform");
        Add<RemoteConfigBoolRequirement>("rc_check");
        Add<DayRequirement>("day", "morning", "evening", "night");
    }
}

sealed class PriceTypes : TypeTable<IPrice>
{
    public PriceTypes()
    {
        Add<FreePrice>("", "free");
        Add<ImpossiblePrice>("impossible");
        Add<ExternalPrice>("external");
        Add<CompositePrice>("composite");
        Add<EntityPrice>("entity");
    }
}
