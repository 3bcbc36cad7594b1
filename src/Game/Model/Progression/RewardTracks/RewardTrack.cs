using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Progression.RewardTracks;

/// <summary>The player's progress through the reward tracks.</summary>
public sealed class RewardTrack(IEntity player, RewardTrackResolver resolver, SavedFields saved) : IModel
{
    readonly SavedField<string> activeTrackId = saved.String("active_track_id");
    readonly SavedField<int> position = saved.Int("position").Corrected(static count => Math.Max(count, 0));
    readonly SavedField<int> cycleCount = saved.Int("cycle_count").Corrected(static count => Math.Max(count, 0));
    readonly SavedField<double> lastAdvanceTs = saved.Double("last_advance_ts");
    readonly SavedField<int> totalClaimed = saved.Int("total_claimed").Corrected(static count => Math.Max(count, 0));
    readonly HashSet<string> completedTracks = saved.StringSet("completed_tracks").Value;
    readonly SavedField<string> pendingTrackId = saved.String("pending_track_id");

    public string ActiveTrackId => activeTrackId.Value;

    /// <summary>The number of steps claimed on the active track.</summary>
    public int Position => position.Value;

    /// <summary>The number of times the active track has restarted.</summary>
    public int CycleCount => cycleCount.Value;

    public double LastAdvanceTs => lastAdvanceTs.Value;

    public int TotalClaimed => totalClaimed.Value;

    /// <summary>Non-repeating tracks that have been finished.</summary>
    public IReadOnlySet<string> CompletedTracks => completedTracks;

    /// <summary>The track queued to start after the active one.</summary>
    public string PendingTrackId => pendingTrackId.Value;

    public RewardTrackResolution ResolveNext() =>
        resolver.Resolve(ActiveTrackId, Position, CycleCount, PendingTrackId, completedTracks, player);

    public bool TryPreviewNext(out RewardTrackResolution preview) => (preview = ResolveNext()).Claimed;

    public bool ClaimNext(double nowTs) => ApplyResolution(ResolveNext(), nowTs);

    /// <summary>Claims the previewed reward if it is still the next one.</summary>
    public bool TryClaimExpected(RewardTrackResolution expected, double nowTs)
    {
        var current = ResolveNext();
        if (current == expected)
            return ApplyResolution(current, nowTs);
        AnalyticsService.TrackClientError(
            $"RewardTrack: expected reward '{expected.RewardId}' from track '{expected.ActiveTrackId}' no longer matches "
                + $"current reward '{current.RewardId}' from track '{current.ActiveTrackId}'"
        );
        return false;
    }

    public void SetNextTrack(string trackId) => pendingTrackId.Value = trackId;

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);

    bool ApplyResolution(RewardTrackResolution resolution, double nowTs)
    {
        if (resolution.CompletedTrackId != "" && completedTracks.Add(resolution.CompletedTrackId))
            SavedFields.MarkChanged();
        if (!resolution.Claimed)
        {
            AnalyticsService.TrackClientLog(
                $"RewardTrack: no eligible track to claim (active '{ActiveTrackId}', completed {completedTracks.Count})"
            );
            return false;
        }
        if (!player.Context.References.Rewards.TryGetValue(resolution.RewardId, out var reward))
        {
            AnalyticsService.TrackClientError(
                $"RewardTrack: reward '{resolution.RewardId}' (track '{resolution.ActiveTrackId}') not found"
            );
            return false;
        }
        reward.Award(player, player.Context.Arguments);
        activeTrackId.Value = resolution.ActiveTrackId;
        position.Value = resolution.Position;
        cycleCount.Value = resolution.CycleCount;
        lastAdvanceTs.Value = nowTs;
        totalClaimed.Value++;
        if (resolution.ConsumedPending)
            pendingTrackId.Value = "";
        return true;
    }
}
