using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Model.Progression.RewardTracks;

/// <summary>Limits reward track claims to one per UTC day.</summary>
public static class DailyLoginReward
{
    const string AnalyticsSource = "daily_login";
    const double SecondsPerDay = 86400;

    /// <summary>Receives the source, track id, day, cycle and total count of every claim.</summary>
    public static ref Action<string, string, int, int, int> ClaimReporter => ref GameStatics.Current.ClaimReporter;

    public static bool IsNewUtcDay(double nowTs, double lastAdvanceTs) =>
        lastAdvanceTs <= 0 || DayNumber(lastAdvanceTs) < DayNumber(nowTs);

    /// <summary>Previews today's reward, if one can be claimed.</summary>
    public static bool TryPreviewClaim(RewardTrack track, double nowTs, out RewardTrackResolution preview)
    {
        preview = IsNewUtcDay(nowTs, track.LastAdvanceTs) ? track.ResolveNext() : default;
        return preview.Claimed;
    }

    /// <summary>Claims the previewed reward if it is still current.</summary>
    public static bool TryClaimExpected(RewardTrack track, RewardTrackResolution expected, double nowTs)
    {
        if (!IsNewUtcDay(nowTs, track.LastAdvanceTs) || !track.TryClaimExpected(expected, nowTs))
            return false;
        ReportClaimSafely(track);
        return true;
    }

    public static bool TryClaim(RewardTrack track, double nowTs) =>
        TryPreviewClaim(track, nowTs, out var preview) && TryClaimExpected(track, preview, nowTs);

    public static void ReportClaim(string source, string trackId, int day, int cycle, int totalClaimed) =>
        CloudServicesAdapter.Instance.AnalyticsService?.DailyRewardClaim(source, trackId, day, cycle, totalClaimed);

    /// <summary>The reward is already granted, so a telemetry failure must not fail the claim.</summary>
    static void ReportClaimSafely(RewardTrack track)
    {
        try
        {
            ClaimReporter(AnalyticsSource, track.ActiveTrackId, track.Position, track.CycleCount, track.TotalClaimed);
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientError(
                $"DailyLoginReward: claim telemetry failed for track '{track.ActiveTrackId}', day {track.Position} "
                    + $"with {exception.GetType().Name}: {exception.Message}"
            );
        }
    }

    static long DayNumber(double ts) => (long)(ts / SecondsPerDay);
}
