using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Players.Resources;

sealed class ResourceTypes : TypeTable<IResource, IResourceDescription>
{
    public ResourceTypes()
    {
        Add<StaticResource>("static_resource");
        Add<LimitedResource>("limited_resource");
        Add<RecoveryResource>("recovery_resource");
        Add<ConsumableResource>("consumable_resource");
        Add<ExperienceResource>("experience");
        Add<ExpiringResource>("expiring_resource");
        Add<PlayTimeResource>("play_time_resource");
    }
}
