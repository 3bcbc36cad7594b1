using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.RewardTracks;

public enum ForgivenessMode
{
    CountBased,
    StreakBounded,
}

/// <summary>A sequence of rewards claimed in order.</summary>
public sealed class RewardTrackDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "rewards")]
    public List<string> Steps { get; } = node.GetStringList("steps");

    /// <summary>True if the track can restart after its last step.</summary>
    public bool Repeating { get; } = node.GetBool("repeating");

    public ForgivenessMode ForgivenessMode { get; } =
        node.GetString("forgiveness_mode") == "streak_bounded"
            ? ForgivenessMode.StreakBounded
            : ForgivenessMode.CountBased;

    [DslField(type: "terms")]
    public string TitleTerm { get; } = node.GetString("title_term").Trim();
}

/// <summary>Selects the next track: the first available one whose requirement is met.</summary>
public sealed class RewardTrackSelectorDescription(string id, DataNode node) : Description(id)
{
    public List<RewardTrackSelectorRuleDescription> Rules { get; } =
        node.GetNodeList("rules").ConvertAll(rule => new RewardTrackSelectorRuleDescription(rule));
}

public sealed class RewardTrackSelectorRuleDescription(DataNode node)
{
    [DslField(type: "reward_tracks")]
    public string TrackId { get; } = node.GetString("track_id");

    [DslEntityScope(EntityScope.Player)]
    [DslGivesArgument("player")]
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}
