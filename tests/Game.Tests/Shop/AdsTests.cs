/*
 * Checks when a rewarded video may be offered and what its end sets off. The test class itself
 * plays the video provider: the ads manager calls Show, which hands back a task that stays open
 * until the test completes or fails it. The outcome is then read from two places, the notes that
 * actions leave with the player and the events the manager raised.
 */
using Emberhold.Game.Shop;
using Emberhold.Game.Telemetry;
using Xunit;

namespace Emberhold.Game.Tests.Shop;

public sealed class AdsTests : IRewardedVideos, IDisposable
{
    readonly TestGame game = new(
        """
        {
            "actions": {
                "rest": {"requirement": {}, "price": {}, "reward": {"type": "note", "text": "rested"}},
                "heal": {"requirement": {}, "price": {}, "reward": {"type": "note", "text": "healed"}},
                "go": {"requirement": {}, "price": {}, "reward": {"type": "note", "text": "gone"}},
                "never": {"requirement": {"type": "false"}, "price": {}, "reward": {"type": "note", "text": "never"}}
            }
        }
        """
    );
    /// <summary>
    /// Holds one source per video, in the order of the calls to Show, so shown[0] belongs to the
    /// first ad a test started.
    /// </summary>
    readonly List<TaskCompletionSource<VideoEnd>> shown = [];
    readonly List<string> events = [];
    readonly AdsManager ads;

    public AdsTests()
    {
        ads = new AdsManager(game, new AnalyticsManager(), this) { IsEnabled = true };
        ads.OnAwardedForAds += id => events.Add($"{id} awarded");
        ads.OnAdsSkipped += id => events.Add($"{id} skipped");
        ads.OnAdsFailed += id => events.Add($"{id} failed");
    }

    public bool IsAvailable { get; set; } = true;

    public Task<VideoEnd> Show(string placementId)
    {
        shown.Add(new TaskCompletionSource<VideoEnd>());
        return shown[^1].Task;
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(VideoEnd.Completed, "rested gone", "rest awarded")]
    [InlineData(VideoEnd.Skipped, "gone", "rest skipped")]
    [InlineData(VideoEnd.Unknown, "gone", "")]
    [InlineData(null, "", "rest failed")]
    public async Task OnlyACompletedVideoRunsTheAction(VideoEnd? end, string notes, string expected)
    {
        // The action go runs after the video however it ended: gone appears for Completed, Skipped
        // and Unknown, but not when the task from Show throws.
        var showing = ads.ShowRewardedAd("rest", "camp", "go", null);
        if (end is { } how)
            shown[0].SetResult(how);
        else
            shown[0].SetException(new IOException("nothing to show"));
        await showing;
        Assert.Equal((notes, expected), (game.Player.TakeNotes(), string.Join(' ', events)));
    }

    [Fact]
    public async Task ConcurrentVideosRunTheirOwnActions()
    {
        // Both videos are open at once. TakeNotes empties the notes, so the second check sees
        // healed without the earlier rested.
        var rest = ads.ShowRewardedAd("rest", "camp", null, null);
        var heal = ads.ShowRewardedAd("heal", "healer", null, null);
        shown[0].SetResult(VideoEnd.Completed);
        await rest;
        Assert.Equal("rested", game.Player.TakeNotes());
        shown[1].SetResult(VideoEnd.Completed);
        await heal;
        Assert.Equal("healed", game.Player.TakeNotes());
    }

    [Theory]
    [InlineData("rest", true, true, true)]
    [InlineData("never", true, true, false)]
    [InlineData("rest", false, true, false)]
    [InlineData("rest", true, false, false)]
    public void AdIsOfferedOnlyWhenAvailableEnabledAndAllowed(
        string action,
        bool isAvailable,
        bool isEnabled,
        bool expected
    )
    {
        (IsAvailable, ads.IsEnabled) = (isAvailable, isEnabled);
        Assert.Equal(expected, ads.CheckAd(action));
        // The task is dropped because nothing ends the video here; awaiting it would hang in the
        // row where the ad is shown.
        _ = ads.ShowRewardedAd(action, "camp", null, null);
        Assert.Equal(expected ? 1 : 0, shown.Count);
    }
}
