using Emberhold.Game.Core;
using Emberhold.Game.Model.LocationObjects;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<LocationDescription> Locations { get; } = Family.Records<LocationDescription>("locations");

    public Descriptions<LocationObjectDescription> LocationObjectDescriptions { get; } =
        Family.TypedRecords<LocationObjectDescription>("location_objects");
}
