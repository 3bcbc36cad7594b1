using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.RewardTracks;

/// <summary>Rewards that a player claims one after the other.</summary>
public sealed class RewardTrackDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "rewards")]
    public List<string> Steps { get; } = node.GetStringList("steps");

    /// <summary>It can begin anew. Others are claimed once in a lifetime.</summary>
    public bool Repeating { get; } = node.GetBool("repeating");

    [DslField(type: "terms")]
    public string TitleTerm { get; } = node.GetString("title_term").Trim();
}

/// <summary>Chooses the track that follows when one has ended: the first that is left and whose requirement holds.</summary>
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
