using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Progression.RewardTracks;

/// <summary>The player's progress through the reward tracks.</summary>
public sealed class RewardTrack(IEntity player, RewardTrackResolver resolver, DataNode saved) : IModel
{
    readonly HashSet<string> completedTracks = saved.GetHashSetList("completed_tracks");

    public string ActiveTrackId { get; private set; } = saved.GetString("active_track_id");

    /// <summary>The number of steps claimed on the active track.</summary>
    public int Position { get; private set; } = Math.Max(saved.GetInt("position"), 0);

    /// <summary>The number of times the active track has restarted.</summary>
    public int CycleCount { get; private set; } = Math.Max(saved.GetInt("cycle_count"), 0);

    public double LastAdvanceTs { get; private set; } = saved.GetDouble("last_advance_ts");

    public int TotalClaimed { get; private set; } = Math.Max(saved.GetInt("total_claimed"), 0);

    /// <summary>Non-repeating tracks that have been finished.</summary>
    public IReadOnlySet<string> CompletedTracks => completedTracks;

    /// <summary>The track queued to start after the active one.</summary>
    public string PendingTrackId { get; private set; } = saved.GetString("pending_track_id");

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

    public void SetNextTrack(string trackId)
    {
        PendingTrackId = trackId;
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("active_track_id", ActiveTrackId);
        writer.WriteKeyValue("position", Position);
        writer.WriteKeyValue("cycle_count", CycleCount);
        writer.WriteKeyValue("last_advance_ts", LastAdvanceTs);
        writer.WriteKeyValue("total_claimed", TotalClaimed);
        writer.WriteKeyValue("completed_tracks", completedTracks);
        writer.WriteKeyValue("pending_track_id", PendingTrackId);
        writer.WriteDictionaryEnd();
    }

    bool ApplyResolution(RewardTrackResolution resolution, double nowTs)
    {
        if (resolution.CompletedTrackId != "" && completedTracks.Add(resolution.CompletedTrackId))
            CryptoManager.MarkDirtyAndBumpVersion();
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
        ActiveTrackId = resolution.ActiveTrackId;
        Position = resolution.Position;
        CycleCount = resolution.CycleCount;
        LastAdvanceTs = nowTs;
        TotalClaimed++;
        if (resolution.ConsumedPending)
            PendingTrackId = "";
        CryptoManager.MarkDirtyAndBumpVersion();
        return true;
    }
}
