using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Locations.Bushes;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<LocationActionDescriptionBase> LocationActions { get; } =
        Family.TypedRecords<LocationActionDescriptionBase>("location_actions");

    public Descriptions<LootObjectDescription> LootObjects { get; } =
        Family.Records<LootObjectDescription>("loot_objects");

    public Descriptions<LootObjectView> LootObjectViews { get; } =
        Family.TypedRecords<LootObjectView>("loot_object_views");

    public Descriptions<LocationCampfireDescription> LocationCampfires { get; } =
        Family.Records<LocationCampfireDescription>("location_campfires");

    public Descriptions<BushObjectDescription> BushObjects { get; } =
        Family.Records<BushObjectDescription>("bush_objects");

    public Descriptions<BushObjectView> BushObjectViews { get; } = Family.Records<BushObjectView>("bush_object_views");

    public Descriptions<LocationObjectViewDescription> LocationObjectsViews { get; } =
        Family.TypedRecords<LocationObjectViewDescription>("location_objects_view");
}
