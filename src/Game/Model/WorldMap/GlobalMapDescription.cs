using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>A world map: travel speeds, locations and timed events.</summary>
public sealed class GlobalMapDescription(string id, DataNode node) : Description(id)
{
    public const string DefaultId = "0";

    /// <summary>Walking speed in map units per second.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IAmount MinSpeed { get; } = node.GetAmount("min_speed", 0);

    /// <summary>Running speed in map units per second.</summary>
    public float MaxSpeed { get; } = node.GetFloat("max_speed");

    /// <summary>Seconds of running that one unit of energy buys.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IAmount SecondsPerEnergy { get; } = node.GetAmount("seconds_per_energy");

    /// <summary>Event ids by spawn group. Each spawn pass places at most one event per group.</summary>
    public OrderedDictionary<string, HashSet<string>> EventGroups { get; } =
        node.GetNode("event_groups").ToMap(static (groups, group) => groups.GetHashSetList(group));

    public Descriptions<GlobalMapEventDescription> Events { get; } =
        CreateTypedDescriptions<GlobalMapEventDescription>(node.GetNode("events"));

    public Descriptions<CodeLocationDescription> CodeLocations { get; } =
        CreateDescriptions<CodeLocationDescription>(node.GetNode("code_locations"));

    public GlobalMapPointsDescription MapPoints { get; } = new(node.GetNode("map_points"));

    public Descriptions<GlobalMapLocationDescription> Locations { get; } =
        CreateTypedDescriptions<GlobalMapLocationDescription>(node.GetNode("locations"));

    /// <summary>Awarded each time the player leaves a location for the map.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IReward EnterMapReward { get; } = node.GetDescription<IReward>("enter_map_reward");

    /// <summary>Returns the map location that a level belongs to. A siege only borrows its levels.</summary>
    public GlobalMapLocationDescription FindPlace(string locationId) =>
        Locations.Values.First(place => !place.IsSiege && place.Levels.Contains(locationId));

    /// <summary>Id of the player's seeded random source that event spawning draws from.</summary>
    [DslField(type: "randoms")]
    public string Random { get; } = node.GetString("random");
}
