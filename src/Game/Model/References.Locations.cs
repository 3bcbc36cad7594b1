using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Combat.Traps;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<LocationDescription> Locations { get; } = Family.Records<LocationDescription>("locations");

    public Descriptions<LocationViewDescription> LocationsView { get; } =
        Family.Records<LocationViewDescription>("locations_view");

    public Descriptions<LocationObjectDescription> LocationObjectDescriptions { get; } =
        Family.TypedRecords<LocationObjectDescription>("location_objects");

    public Descriptions<IObjectComponent> LocationObjectComponents { get; } =
        Family.TypedRecords<IObjectComponent>("location_object_components");

    public Descriptions<ILocationObjectChecker> LocationObjectCheckers { get; } =
        Family.TypedRecords<ILocationObjectChecker>("location_object_checkers");

    public Descriptions<ILocationActionResolver> LocationActionResolversDescriptions { get; } =
        Family.TypedRecords<ILocationActionResolver>("location_object_action_resolvers");

    public Descriptions<TrapDescription> Traps { get; } = Family.TypedRecords<TrapDescription>("traps");

    public Descriptions<TrapViewDescription> TrapsView { get; } =
        Family.TypedRecords<TrapViewDescription>("traps_view");
}
