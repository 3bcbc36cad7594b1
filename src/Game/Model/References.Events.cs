using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Events;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<LocationEventActionDescription> LocationEventActions { get; } =
        Family.Rules<LocationEventActionDescription>("location_event_actions");

    public Descriptions<LocationEventDescription> LocationEvents { get; } =
        Family.TypedRecords<LocationEventDescription>("location_events");
}
