using Emberhold.Game.Core;
using Emberhold.Game.Model.LocationObjects;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<LocationObjectDescription> LocationObjectDescriptions { get; } =
        Family.TypedRecords<LocationObjectDescription>("location_objects");
}
