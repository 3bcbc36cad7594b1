using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Model.Progression.RewardTracks;

/// <summary>Limits reward track claims to one per UTC day.</summary>
public static class DailyLoginReward
{
    const double SecondsPerDay = 86400;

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
