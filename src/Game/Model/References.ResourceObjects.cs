/*
 * Declares what resource objects yield and how they stand in a location as two families, which
 * Build fills separately and record by record.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Gathering;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<ResourceObjectDescription> ResourceObjects { get; } =
        Family.Records<ResourceObjectDescription>("resource_objects");

    public Descriptions<ResourceObjectView> ResourceObjectViews { get; } =
        Family.Records<ResourceObjectView>("resource_object_views");
}
