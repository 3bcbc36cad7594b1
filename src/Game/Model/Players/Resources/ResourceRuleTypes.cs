using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

sealed class ResourceRewardTypes : TypeTable<IReward>
{
    public ResourceRewardTypes()
    {
        Add<StaticResourceReward>("static_resource", "resource", "expiring_resource");
        Add<StaticResourceAmountReward>("static_resource_amount", "resource_amount");
        Add<SetResourceReward>("set_resource");
        Add<SetResourceAmountReward>("set_resource_amount");
        Add<CooldownStaticResourceReward>("cooldown_static_resource");
        Add<RecoveryResourceReward>("recovery_resource");
        Add<LimitedResourceBoostReward>("limited_resource_boost");
        Add<FullEnergyReward>("full_energy");
        Add<ExperienceReward>("experience");
        Add<StatReward>("stat");
        Add<SetStatReward>("set_stat");
    }
}

sealed class ResourceRequirementTypes : TypeTable<IRequirement>
{
    public ResourceRequirementTypes()
    {
        Add<ResourceRequirement>("resource", "static_resource");
        Add<ResourceAmountRequirement>("resource_amount");
        Add<StaticResourceEqualRequirement>("static_resource_equal");
        Add<CooldownResourceRequirement>("cooldown_resource");
        Add<ExpiringResourceRequirement>("expiring_resource");
        Add<LevelRequirement>("level");
        Add<CharacterStatsRequirement>("character_stats");
    }
}

sealed class ResourcePriceTypes : TypeTable<IPrice>
{
    public ResourcePriceTypes()
    {
        Add<ResourcePrice>("static_resource", "limited_resource", "transport_resource", "expiring_resource");
        Add<ResourceAmountPrice>("static_resource_amount", "limited_resource_amount");
    }
}

sealed class ResourceAmountTypes : TypeTable<IAmount>
{
    public ResourceAmountTypes()
    {
        Add<ResourceAmount>("resource", "static_resource");
        Add<StatAmount>("stat");
        Add<LimitedResourceMaximumAmount>("limited_resource_maximum");
        Add<ExperienceResourceLevelAmount>("experience_resource_level");
        Add<ExpiringResourceEndTsAmount>("expiring_resource_end_ts");
    }
}

sealed class ResourceAmountObserverTypes : TypeTable<IAmountObserver>
{
    public ResourceAmountObserverTypes()
    {
        Add<ResourceAmountObserver>("resource");
        Add<EmptyAmountObserver>("limited_resource_maximum");
    }
}

sealed class ResourceRequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public ResourceRequirementObserverTypes()
    {
        Add<ResourceRequirementObserver>("resource", "resource_amount");
        Add<LevelRequirementObserver>("level");
    }
}

sealed class ResourcePriceObserverTypes : TypeTable<IPriceObserver>
{
    public ResourcePriceObserverTypes() => Add<StaticResourcePriceObserver>("static_resource");
}
