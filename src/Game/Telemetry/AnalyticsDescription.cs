using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Telemetry;

/// <summary>An action run for the player at startup.</summary>
public sealed class AnalyticActionDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Runs only once per device.</summary>
    public bool Once { get; } = node.GetBool("once", true);

    public string ActionId { get; } = node.GetString("action_id");
}

/// <summary>Static data that selects which events are tracked and how they are labelled.</summary>
public sealed class AnalyticsDescription(DataNode node)
{
    /// <summary>Location triggers whose changes are tracked.</summary>
    public HashSet<string> Triggers { get; } = node.GetHashSetList("triggers");

    public HashSet<string> Collections { get; } = node.GetHashSetList("collections");

    /// <summary>Perks whose first use is tracked.</summary>
    public HashSet<string> Perks { get; } = node.GetHashSetList("perks");

    /// <summary>Event labels by location id.</summary>
    [DslField("global_map_location_labels")]
    public IReadOnlyDictionary<string, string> GlobalMapLocationAliases { get; } =
        node.TryGetDictionary("global_map_location_labels");

    [DslField("location_labels")]
    public IReadOnlyDictionary<string, string> LocationAliases { get; } = node.TryGetDictionary("location_labels");

    [DslField("analityc_actions")]
    public IReadOnlyList<AnalyticActionDescription> Actions { get; } =
    [
        .. node.GetNode("analityc_actions")
            .Select(action => new AnalyticActionDescription(action.Key, (DataNode)action.Value!)),
    ];

    [DslField("dialog_loot_analytics")]
    public LootDialogAnalyticsDescription LootDialog { get; } = new(node.TryGetNode("dialog_loot_analytics"));
}

/// <summary>Chests and locations for which opening the loot dialog is tracked.</summary>
public sealed class LootDialogAnalyticsDescription(DataNode node)
{
    readonly HashSet<string> chests = node.GetHashSetList("chests");
    readonly HashSet<string> locations = node.GetHashSetList("locations");

    public bool HasChest(string id) => chests.Contains(id);

    public bool HasLocation(string id) => locations.Contains(id);
}
