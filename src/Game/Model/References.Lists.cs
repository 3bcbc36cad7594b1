using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Assets;

namespace Emberhold.Game.Model;

// Standalone lists: names, words and curves.
public sealed partial class References
{
    /// <summary>Names for opponents.</summary>
    public IReadOnlyList<string> Names { get; } =
        Content.ReadText("names", ".txt")?.Split('\n', StringSplitOptions.RemoveEmptyEntries) ?? [];

    /// <summary>Curves referenced by rules and sounds, such as the speed profile of a roll.</summary>
    public CurvesReferences CurveReferences { get; } = new();

    /// <summary>Words forbidden in clan names.</summary>
    public HashSet<string> ClanBadwords => clanBadwords.Value;

    readonly SingleFamily<HashSet<string>> clanBadwords = new("badwords", node => node.GetHashSetList("clan"));

    /// <summary>Groups of avatars that share a behaviour, by group name.</summary>
    public IReadOnlyDictionary<string, HashSet<string>> ExternalBehaviorAvatars => behaviourAvatars.Value;

    readonly SingleFamily<OrderedDictionary<string, HashSet<string>>> behaviourAvatars = new(
        "external_behaviour_avatars",
        node => node.ToMap(static (groups, id) => groups.GetHashSetList(id))
    );

    /// <summary>Settings of the notifications shown while the game is closed.</summary>
    public DataNode Notifications => notifications.Value;

    readonly SingleFamily<DataNode> notifications = new("notifications", node => node);

    /// <summary>The analytics events to send and their names.</summary>
    public AnalyticsDescription Analytics => analytics.Value;

    readonly SingleFamily<AnalyticsDescription> analytics = new("analytics", node => new AnalyticsDescription(node));
}
