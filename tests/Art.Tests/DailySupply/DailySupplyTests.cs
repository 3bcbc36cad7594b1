using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.DailySupply;

public sealed class DailySupplyTests : ScreenFixture
{
    DailyLoginSupplyDialogStartup Startup => Scene.Game.DailySupply;

    RewardTrack Track => Player.DailyLoginRewardTrack;

    bool IsPaused => Scene.Game.PauseService.IsPaused;

    [Fact]
    public void CalendarWaitsForTheTutorialAndPaysOncePerRun()
    {
        var amber = Player.Resources["donut"].GetAmount();
        Assert.False(Startup.TryShowOnce());

        var view = Show();
        Press(Key.Enter);
        Assert.Equal((true, 0), (IsPaused, Track.TotalClaimed));
        Run(0.6);
        Press(Key.Escape);
        Click(PositionOf(view.TakeButton), times: 2);
        Press(Key.Enter);
        Run(0.3);
        Assert.True(view.CellGrid.GetView(0).Overlay.StatusBadge!.Active);
        Run(1);

        Assert.Equal((false, false, 1), (view.Exists(), IsPaused, Track.TotalClaimed));
        Assert.Equal(amber + 5, Player.Resources["donut"].GetAmount());
        Assert.False(Startup.TryShowOnce());
        Assert.False(new DailyLoginSupplyDialogStartup(Scene.Game).TryShowOnce());
    }

    [Fact]
    public void ClaimMadeElsewhereClosesTheCalendarWithoutPaying()
    {
        var view = Show();
        Run(0.6);
        DailyLoginReward.TryClaim(Track, Player.TimeNow);

        Press(Key.Enter);
        Run(0.6);

        Assert.Equal((false, false, 1), (view.Exists(), IsPaused, Track.TotalClaimed));
        Assert.Contains("expected claim was rejected", Assert.Single(Errors));
        Errors.Clear();
    }

    [Theory]
    [InlineData(0.1, false, true)]
    [InlineData(0.6, false, false)]
    [InlineData(0.6, true, true)]
    [InlineData(0.6, true, false)]
    public void QuitOrSceneChangeReleasesThePause(double seconds, bool isClaiming, bool quits)
    {
        var view = Show();
        Run(seconds);
        if (isClaiming)
            Press(Key.Enter);

        if (quits)
            Startup.Dispose();
        else
            Scene.Game.ModelView.DialogsModel.SetOverlayDialogs(null);

        Assert.False(IsPaused);
        Run(1);
        Assert.Equal((false, isClaiming ? 1 : 0), (view.Exists(), Track.TotalClaimed));
    }

    [Fact]
    public void EveryShippedDayHasAPictureAndItsState()
    {
        foreach (var id in Player.References.RewardTracks.Keys)
        {
            var claim = new RewardTrackResolution(true, id, 4, 0, "", false, "");
            Assert.True(new DailyLoginSupplyDialogDataBuilder(Player).TryBuild(claim, out var data));
            Assert.Equal("CCCTFFF", string.Concat(data.Days.Select(day => $"{day.State}"[0])));
            Assert.Equal(["Day 3", "Today", "Day 5"], data.Days.Skip(2).Take(3).Select(day => day.Label));
            Assert.All(data.Days, day => Assert.NotNull(day.Visual.TooltipItem));
        }
    }

    [Theory]
    [InlineData(false, "first_days")]
    [InlineData(true, "every_week")]
    public void FirstDaysAreNotOfferedAfterTheEnding(bool isOver, string expected)
    {
        Player.Resources["tier"].SetAmount(1);
        if (isOver)
        {
            Player.Quests["quest_19_hearth"].Activate();
            Player.Quests["quest_19_hearth"].IncCounter(Player, 1);
        }
        Assert.Equal(expected, Track.ResolveNext().ActiveTrackId);
    }

    [Theory]
    [InlineData("CTF", 5, "C0 T1 F2 F0 F1")]
    [InlineData("CTF", 2, "C0 T1")]
    [InlineData("CC", 3, "F0 F1 F0")]
    [InlineData("CTF", 1, null)]
    [InlineData("F", 0, null)]
    public void PreviewRepeatsItsPicturesAndMustIncludeToday(string sample, int dayCount, string? expected)
    {
        var fixture = new DailyLoginSupplyPreviewFixture([
            .. sample.Select(
                static (state, index) =>
                    new DailyLoginSupplyDayData("", (DailyLoginSupplyDayState)"CTF".IndexOf(state), new(null, index))
            ),
        ]);

        if (expected is null)
            Assert.Throws<ArgumentOutOfRangeException>(() => fixture.BuildData(dayCount));
        else
            Assert.Equal(
                expected,
                string.Join(
                    ' ',
                    fixture.BuildData(dayCount).Days.Select(static day => $"{$"{day.State}"[0]}{day.Visual.Count}")
                )
            );
    }

    [Fact]
    public void GateIsEvaluatedOnceAndFailsOpen()
    {
        List<string> exposures = [];
        var closed = new DailyLoginCalendarGate(
            () => Description.BuildTypedDescription<IRequirement>(new DataNode { ["type"] = "false" }),
            (group, origin) => exposures.Add($"{group} {origin}")
        );
        var broken = new DailyLoginCalendarGate(() => throw new IOException(), (group, _) => exposures.Add(group));

        Assert.Equal((false, false, true), (closed.IsOpen, closed.IsOpen, broken.IsOpen));
        Assert.Equal(["off none"], exposures);
        Assert.Contains("could not be resolved", Assert.Single(Errors));
        Errors.Clear();
    }

    DailyLoginSupplyDialogView Show()
    {
        Player.BoolFlags["tutorial_complete"].SetActive(true);
        Player.Resources["tier"].SetAmount(1);
        Assert.True(Startup.TryShowOnce());
        return Scene.Overlays.DialogsCanvas!.GetComponentsInChildren<DailyLoginSupplyDialogView>().Single();
    }
}
