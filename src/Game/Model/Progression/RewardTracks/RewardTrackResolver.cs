using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Progression.RewardTracks;

/// <summary>The outcome of the next claim, compared by value.</summary>
/// <param name="Claimed">True if there is a reward to claim.</param>
/// <param name="Position">The number of claimed steps after the claim.</param>
/// <param name="CycleCount">The number of times the track has restarted.</param>
/// <param name="CompletedTrackId">The track that this claim marks as completed; empty for none.</param>
/// <param name="ConsumedPending">True if the claim starts the queued track.</param>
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
    /// <summary>The zero-based index of the claimed step; -1 for none.</summary>
    public int StepIndex => Claimed ? Position - 1 : -1;
}

/// <summary>Computes the next claim without side effects.</summary>
public sealed class RewardTrackResolver(
    Descriptions<RewardTrackDescription> tracks,
    IReadOnlyList<RewardTrackSelectorRuleDescription> candidates
)
{
    /// <param name="pendingTrackId">The queued track, which takes priority over the selector rules.</param>
    /// <param name="completed">The finished non-repeating tracks.</param>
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

    /// <summary>A requirement that throws must not block the other tracks.</summary>
    static bool SafeEligible(RewardTrackSelectorRuleDescription rule, IEntity player)
    {
        try
        {
            return rule.Requirement.Check(player, player.Context.Arguments);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientError(
                $"RewardTrack: requirement '{rule.Requirement.Type}' could not evaluate during selection: {exception.Message}"
            );
            return false;
        }
    }
}
