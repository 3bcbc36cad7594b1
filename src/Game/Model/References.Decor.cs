using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Generation;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<LocationDecorObjectView> LocationDecorObjectViews { get; } =
        Family.TypedRecords<LocationDecorObjectView>("location_decor_object_views");

    public Descriptions<RandomDecorView> RandomDecorViews { get; } =
        Family.Records<RandomDecorView>("random_decor_views");

    public Descriptions<LocationTriggerObjectView> LocationTriggerObjectViews { get; } =
        Family.Records<LocationTriggerObjectView>("location_trigger_views");
}
