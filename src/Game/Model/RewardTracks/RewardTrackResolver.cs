using Emberhold.Game.Core;

namespace Emberhold.Game.Model.RewardTracks;

/// <summary>What the next claim on a track comes to. Two are equal when they bring the same and leave the same behind.</summary>
/// <param name="Claimed">There is something to claim.</param>
/// <param name="Position">The steps of the track that are claimed afterwards.</param>
/// <param name="CycleCount">How often the track has begun anew.</param>
/// <param name="CompletedTrackId">A track that ends with it for good; empty for none.</param>
/// <param name="ConsumedPending">It begins the track that was ordered.</param>
public readonly record struct RewardTrackResolution(
    bool Claimed,
    string ActiveTrackId,
    int Position,
    int CycleCount,
    string RewardId,
    bool ConsumedPending,
    string CompletedTrackId
)
{
    /// <summary>The step that is claimed, counted from 0; -1 for none.</summary>
    public int StepIndex => Claimed ? Position - 1 : -1;
}

/// <summary>Finds out what the next claim would be, and changes nothing.</summary>
public sealed class RewardTrackResolver(
    Descriptions<RewardTrackDescription> tracks,
    IReadOnlyList<RewardTrackSelectorRuleDescription> candidates
)
{
    /// <param name="pendingTrackId">Comes next, whatever the rules say.</param>
    /// <param name="completed">The tracks that were claimed for good.</param>
    public RewardTrackResolution Resolve(
        string activeTrackId,
        int position,
        int cycleCount,
        string pendingTrackId,
        IReadOnlySet<string> completed,
        IEntity player
    )
    {
        var active = Usable(activeTrackId, completed, "");
        if (active is not null && position < active.Steps.Count)
            return Claim(active, position, cycleCount, false, "");

        var completedTrackId = active is { Repeating: false } ? activeTrackId : "";
        if (Usable(pendingTrackId, completed, completedTrackId) is { } pending)
            return Claim(pending, 0, 0, true, completedTrackId);
        if (FirstEligible(completed, completedTrackId, player) is not { } next)
            return new RewardTrackResolution(false, "", 0, 0, "", false, completedTrackId);
        return Claim(next, 0, next == active ? cycleCount + 1 : 0, false, completedTrackId);
    }

    static RewardTrackResolution Claim(
        RewardTrackDescription track,
        int step,
        int cycleCount,
        bool isPending,
        string completedTrackId
    ) => new(true, track.Id, step + 1, cycleCount, track.Steps[step], isPending, completedTrackId);

    RewardTrackDescription? Usable(string trackId, IReadOnlySet<string> completed, string completedTrackId) =>
        tracks.TryGetValue(trackId, out var track)
        && track.Steps.Count > 0
        && (track.Repeating || !completed.Contains(trackId) && trackId != completedTrackId)
            ? track
            : null;

    RewardTrackDescription? FirstEligible(IReadOnlySet<string> completed, string completedTrackId, IEntity player)
    {
        foreach (var rule in candidates)
            if (Usable(rule.TrackId, completed, completedTrackId) is { } track && SafeEligible(rule, player))
                return track;
        return null;
    }

    /// <summary>A rule that fails must not keep the player from the other tracks.</summary>
    static bool SafeEligible(RewardTrackSelectorRuleDescription rule, IEntity player)
    {
        try
        {
            return rule.Requirement.Check(player, player.Context.Arguments);
        }
        catch (Exception fault)
        {
            AnalyticsService.TrackClientError(
                $"RewardTrack: requirement '{rule.Requirement.Type}' could not evaluate during selection: {fault.Message}"
            );
            return false;
        }
    }
}
