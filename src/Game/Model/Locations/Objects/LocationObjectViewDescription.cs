using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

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

sealed class LocationObjectViewTypes : TypeTable<LocationObjectViewDescription>
{
    public LocationObjectViewTypes()
    {
        Add<LocationObjectViewDescription>("");
        Add<LyingObjectViewDescription>("lying");
    }
}
