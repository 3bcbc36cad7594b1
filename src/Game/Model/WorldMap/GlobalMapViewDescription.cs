using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>Display data of a map and its locations.</summary>
public sealed class GlobalMapViewDescription(string id, DataNode node) : Description(id)
{
    public Descriptions<GlobalMapLocationViewDescription> Locations { get; } =
        CreateDescriptions<GlobalMapLocationViewDescription>(node.GetNode("locations"));
}

public sealed class GlobalMapLocationViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    /// <summary>Shown while travelling to the location.</summary>
    [DslField(type: "sprites")]
    public string LargeIcon { get; } = node.GetString("large_icon");

    /// <summary>Daily minimum and maximum, in degrees.</summary>
    public List<int> Temperature { get; } = node.GetIntList("temperature") is { Count: > 1 } range ? range : [5, 26];

    public string TipsCategory { get; } = node.GetString("tips_category", "default");
}
