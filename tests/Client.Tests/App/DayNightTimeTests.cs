/*
 * Checks how DayNightTimeManager turns an hour into a phase, raises change events and yields a
 * temperature. Tests add the component to a fresh TestWorld, set the time directly or through Init
 * with a stub game, and call Tick where time has to move. By the expected hours, a game day lasts
 * 3600 seconds of game clock, so 150 seconds make one hour.
 */
using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

public class DayNightTimeTests
{
    /// <summary>
    /// Game root and clock in one object, so a test moves time by setting Now.
    /// </summary>
    sealed class Game : IGameRoot, ITsNow
    {
        public References References => throw new NotSupportedException();

        public ITsNow TsNow => this;

        public DayNightState DayState => throw new NotSupportedException();

        public string Platform => throw new NotSupportedException();

        public IEntity? Player => null;

        public IEntity? Location => null;

        public double Now { get; set; }

        public PlayClock PlayClock => throw new NotSupportedException();
    }

    [Theory]
    [InlineData(4.99f, DayNightState.Night)]
    [InlineData(5, DayNightState.Morning)]
    [InlineData(10.99f, DayNightState.Morning)]
    [InlineData(11, DayNightState.Day)]
    [InlineData(18, DayNightState.Evening)]
    [InlineData(21, DayNightState.Night)]
    [InlineData(0, DayNightState.Night)]
    public void HourMapsToDayPhase(float hours, DayNightState state)
    {
        using var test = new TestWorld();
        var clock = test.World.Scene.Create("game").AddComponent<DayNightTimeManager>();
        clock.SetCurrentTime(hours);
        Assert.Equal(state, clock.CurrentState);
    }

    [Fact]
    public void FollowsGameClockAfterInitAndRaisesEvents()
    {
        using var test = new TestWorld();
        // 9000 seconds are two and a half game days, which gives 12 h. The later steps of 1050 and
        // 450 seconds add 7 and 3 hours, to 19 h and 22 h.
        var game = new Game { Now = 7200 + 1800 };
        var clock = test.World.Scene.Create("game").AddComponent<DayNightTimeManager>();
        var events = new List<string>();
        clock.OnChangeState += () => events.Add(clock.CurrentState.ToString());
        clock.OnChangeDay += isDay => events.Add(isDay ? "day begins" : "night begins");
        clock.SetDeviceTime(true, 3);
        test.Tick();
        Assert.Equal(3, clock.CurrentTime);

        clock.Init(game);
        test.Tick();
        Assert.Equal(12, clock.CurrentTime, 1e-4f);
        game.Now += 3600 * 7 / 24.0;
        test.Tick();
        game.Now += 3600 * 3 / 24.0;
        test.Tick();
        // Evening brings no day event because it still counts as day. The phase change is raised
        // ahead of the day change.
        Assert.Equal(["Night", "night begins", "Day", "day begins", "Evening", "Night", "night begins"], events);

        clock.EnableTimer(false);
        game.Now += 1800;
        test.Tick();
        Assert.Equal(22, clock.CurrentTime, 1e-3f);
    }

    [Fact]
    public void FreeRunningTimeWrapsAtMidnight()
    {
        using var test = new TestWorld();
        var clock = test.World.Scene.Create("game").AddComponent<DayNightTimeManager>();
        clock.Init(new Game());
        clock.SetDeviceTime(false, 23.9f);
        clock.DayNightCycleSpeed = 1;
        for (var i = 0; i < 4; i++)
            test.Tick(0.1);
        // Following the stub, whose Now stays 0, would give 0 h instead.
        Assert.Equal(0.1f, clock.CurrentTime, 1e-3f);
    }

    [Theory]
    [InlineData(0.5f, 10)]
    [InlineData(1.2f, 30)]
    [InlineData(0.24f, 0)]
    public void TemperatureFollowsCurve(float factor, int degrees)
    {
        using var test = new TestWorld();
        var clock = test.World.Scene.Create("game").AddComponent<DayNightTimeManager>();
        // With one key the hour does not matter. Factor 0.5 gives -10 + 0.5 * 40 = 10, while 1.2
        // would give 38 but is held at 30.
        clock.TemperatureCurve = new Curve([new CurveKey(0, factor)]);
        Assert.Equal(degrees, clock.GetTemperature(-10, 30));
    }
}
