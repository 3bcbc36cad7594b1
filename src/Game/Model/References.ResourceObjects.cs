using Emberhold.Game.Core;
using Emberhold.Game.Model.ResourceObjects;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<ResourceObjectDescription> ResourceObjects { get; } =
        Family.Records<ResourceObjectDescription>("resource_objects");

    public Descriptions<ResourceObjectView> ResourceObjectViews { get; } =
        Family.Records<ResourceObjectView>("resource_object_views");
}
