using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Model.RewardTracks;

/// <summary>Lets a track be claimed once a day. A day begins at midnight in UTC, for everybody.</summary>
public static class DailyLoginReward
{
    const double SecondsPerDay = 86400;

    public static bool IsNewUtcDay(double nowTs, double lastAdvanceTs) =>
        lastAdvanceTs <= 0 || DayNumber(lastAdvanceTs) < DayNumber(nowTs);

    /// <summary>What he can claim today.</summary>
    public static bool TryPreviewClaim(RewardTrack track, double nowTs, out RewardTrackResolution preview)
    {
        preview = IsNewUtcDay(nowTs, track.LastAdvanceTs) ? track.ResolveNext() : default;
        return preview.Claimed;
    }

    /// <summary>Claims what he was shown.</summary>
    public static bool TryClaimExpected(RewardTrack track, RewardTrackResolution expected, double nowTs)
    {
        if (!IsNewUtcDay(nowTs, track.LastAdvanceTs) || !track.TryClaimExpected(expected, nowTs))
            return false;
        CloudServicesAdapter.Instance.AnalyticsService?.DailyRewardClaim(
            "daily_login",
            track.ActiveTrackId,
            track.Position,
            track.CycleCount,
            track.TotalClaimed
        );
        return true;
    }

    static long DayNumber(double ts) => (long)(ts / SecondsPerDay);
}
