using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Presentation data of the location object type with the same id.</summary>
public class LocationObjectViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Icons by checker id. The first checker that passes overrides the default icon.</summary>
    [DslField(type: "location_object_checkers", ValueType = "sprites")]
    readonly OrderedDictionary<string, string> useIconsSwitch = node.TryGetDictionary("use_icons_switch");

    /// <summary>Extra scene controllers: the component slot that each controller type is built for.</summary>
    [DslField(ValueType = "location_object_component_slots")]
    public OrderedDictionary<string, string> AdditionalComponents { get; } =
        node.TryGetDictionary("additional_components");

    [DslField(type: "sprites")]
    protected string UseIcon { get; } = node.GetString("use_icon");

    /// <summary>Returns the sprite path for the use button while the object is the player's use target.</summary>
    public virtual string GetUseIcon(BattleContext context, ILocationObject locationObject)
    {
        foreach (var (checkerId, icon) in useIconsSwitch)
            if (
                context.References.LocationObjectCheckers.TryGetValue(checkerId, out var checker)
                && checker.Check(context, context.Player.Character, locationObject, EmptyReasoner.Default)
            )
                return icon;
        return UseIcon;
    }
}

public sealed class LyingObjectViewDescription(string id, DataNode node) : LocationObjectViewDescription(id, node)
{
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");
}

/// <summary>Storage furniture: away from home it must be broken open first.</summary>
public sealed class ChestObjectViewDescription(string id, DataNode node) : LocationObjectViewDescription(id, node)
{
    [DslField(type: "sprites")]
    readonly string siegeIcon = node.GetString("siege_icon");

    public override string GetUseIcon(BattleContext context, ILocationObject locationObject) =>
        context.IsAtHome || ((IBuilding)locationObject).IsBroken ? UseIcon : siegeIcon;
}

public sealed class UseBuildingObjectViewDesction(string id, DataNode node) : LocationObjectViewDescription(id, node)
{
    [DslField(type: "sprites")]
    readonly string repairIcon = node.GetString("repair_icon");

    [DslField(type: "sprites")]
    readonly string enemyUseIcon = node.GetString("enemy_use_icon");

    [DslField(type: "sprites")]
    readonly string siegeIcon = node.GetString("siege_icon");

    public override string GetUseIcon(BattleContext context, ILocationObject locationObject) =>
        (context.IsAtHome, ((IBuilding)locationObject).IsBroken) switch
        {
            (true, true) => repairIcon,
            (true, false) => UseIcon,
            (false, true) => enemyUseIcon,
            (false, false) => siegeIcon,
        };
}

sealed class LocationObjectViewTypes : TypeTable<LocationObjectViewDescription>
{
    public LocationObjectViewTypes()
    {
        Add<LocationObjectViewDescription>("");
        Add<LyingObjectViewDescription>("lying");
        Add<ChestObjectViewDescription>("chest");
        Add<UseBuildingObjectViewDesction>("building");
    }
}
