using Emberhold.Framework.Data;
using Emberhold.Game.Model.Progression.RewardTracks;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.RewardTracks;

public sealed class RewardTrackTests : IDisposable
{
    const double Midnight = 86400 * 20000.0;

    readonly TestGame game = new(
        """
        {
            "rewards": {
                "a": {"type": "note", "text": "a"}, "b": {"type": "note", "text": "b"}, "c": {"type": "note", "text": "c"}
            },
            "reward_tracks": {
                "first": {"steps": ["a", "b"]},
                "ever": {"steps": ["c"], "repeating": true},
                "gift": {"steps": ["b"]},
                "empty": {},
                "broken": {"steps": ["nothing"]}
            },
            "reward_track_selector": {"0": {"rules": [
                {"track_id": "empty"},
                {"track_id": "first", "requirement": {"type": "entity", "entity_id": "nobody", "requirement": {} } },
                {"track_id": "first"},
                {"track_id": "ever"}
            ]} }
        }
        """
    );

    public void Dispose() => game.Dispose();

    [Fact]
    public void DailyClaimsAdvanceThroughTracks()
    {
        var track = Load("{}");
        var claims = new List<string>();
        for (var day = 0; day < 5; day++)
        {
            Assert.True(DailyLoginReward.TryClaim(track, Midnight + 86400 * day + 500));
            Assert.False(DailyLoginReward.TryClaim(track, Midnight + 86400 * day + 80000));
            claims.Add($"{game.Player.TakeNotes()} {track.ActiveTrackId} {track.Position} {track.CycleCount}");
            track = Load(track.ToSavedText());
        }

        Assert.Equal(["a first 1 0", "b first 2 0", "c ever 1 0", "c ever 1 1", "c ever 1 2"], claims);
        Assert.Equal(["first"], track.CompletedTracks);
        Assert.Equal(5, track.TotalClaimed);
    }

    [Theory]
    [InlineData(0, 5, true)]
    [InlineData(Midnight, Midnight + 86399, false)]
    [InlineData(Midnight + 86399, Midnight + 86400, true)]
    [InlineData(Midnight + 86400, Midnight + 86399, false)]
    public void ADayBeginsAtMidnight(double last, double now, bool isNew) =>
        Assert.Equal(isNew, DailyLoginReward.IsNewUtcDay(now, last));

    [Fact]
    public void QueuedTrackStartsAfterTheActiveOne()
    {
        var track = Load("""{"active_track_id": "first", "position": 1, "pending_track_id": "gift"}""");

        Assert.True(DailyLoginReward.TryClaim(track, Midnight));
        Assert.Equal("gift", track.PendingTrackId);
        Assert.True(DailyLoginReward.TryClaim(track, Midnight + 86400));

        Assert.Equal(("gift", ""), (track.ActiveTrackId, track.PendingTrackId));
        // A completed non-repeating track does not start again.
        track.SetNextTrack("gift");
        Assert.True(DailyLoginReward.TryClaim(track, Midnight + 2 * 86400));
        Assert.Equal(("ever", "gift"), (track.ActiveTrackId, track.PendingTrackId));
    }

    [Fact]
    public void StalePreviewIsRejected()
    {
        var track = Load("{}");
        Assert.True(DailyLoginReward.TryPreviewClaim(track, Midnight, out var shown));
        var other = Load("""{"active_track_id": "first", "position": 1}""");
        var saved = other.ToSavedText();

        Assert.False(DailyLoginReward.TryClaimExpected(other, shown, Midnight));

        Assert.Equal(saved, other.ToSavedText());
        Assert.Equal("", game.Player.TakeNotes());
    }

    [Fact]
    public void MissingRewardIsReportedAndDoesNotAdvance()
    {
        var track = Load("""{"active_track_id": "broken", "position": -3}""");

        Assert.False(DailyLoginReward.TryClaim(track, Midnight));

        Assert.Equal((0, 0), (track.Position, track.TotalClaimed));
        Assert.Contains("'nothing'", Assert.Single(game.TakeReports()));
    }

    [Fact]
    public void FailingTelemetryDoesNotFailTheClaim()
    {
        var track = Load("""{"active_track_id": "first"}""");
        DailyLoginReward.ClaimReporter = (_, _, _, _, _) => throw new IOException("offline");

        Assert.True(DailyLoginReward.TryClaim(track, Midnight));

        Assert.EndsWith("track 'first', day 1 with IOException: offline", Assert.Single(game.TakeReports()));
    }

    RewardTrack Load(string saved) =>
        new(
            game.Player,
            new RewardTrackResolver(game.References.RewardTracks, game.References.RewardTrackSelectors["0"].Rules),
            JsonReader.ReadNode(saved)
        );
}
