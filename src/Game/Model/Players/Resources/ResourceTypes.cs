using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Players.Resources;

sealed class ResourceDescriptionTypes : TypeTable<IResourceDescription>
{
    public ResourceDescriptionTypes()
    {
        Add<StaticResourceDescription>("static_resource");
        Add<LimitedResourceDescription>("limited_resource");
        Add<RecoveryResourceDescription>("recovery_resource");
        Add<ConsumableResourceDescription>("consumable_resource");
        Add<ExperienceResourceDescription>("experience");
        Add<ExpiringResourceDescription>("expiring_resource");
    }
}

sealed class ResourceTypes : TypeTable<IResource>
{
    public ResourceTypes()
    {
        Add<StaticResource>("static_resource");
        Add<LimitedResource>("limited_resource");
        Add<RecoveryResource>("recovery_resource");
        Add<ConsumableResource>("consumable_resource");
        Add<ExperienceResource>("experience");
        Add<ExpiringResource>("expiring_resource");
    }
}
