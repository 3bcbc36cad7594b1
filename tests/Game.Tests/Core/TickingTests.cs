using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core.Ticking;
using Xunit;

namespace Emberhold.Game.Tests.Core;

public class TickingTests
{
    readonly List<string> log = [];

    [Fact]
    public void ClockEngineAndTimersHandleUnevenFrames()
    {
        var clock = new TsNow(1000, maxAberration: 2);
        var engine = new Engine();
        var timers = new Timers(clock);
        var frames = new PerFrameSystem("frames", this, "a");
        var steps = new FixedRateSystem("steps", rate: 4, this);
        engine.Add(frames);
        engine.Add(steps);
        steps.Add("s");

        // A timer started for the current second fires in the same update; a cancelled one never fires.
        var cancelled = timers.StartTimer(1001, () => log.Add("called off"));
        timers.StartTimer(1002, () => log.Add("two"));
        timers.StartTimer(
            1001,
            () =>
            {
                log.Add("one");
                timers.StartTimer(timers.Now, "at once", log.Add);
            }
        );
        timers.StartTimer(0, () => log.Add("overdue"));

        Frame(0.25);
        AssertLog("frames a 0.25", "overdue");
        // The rate system catches up after a long frame, one step per frame.
        frames.Add("b");
        cancelled.Dispose();
        Frame(0.75);
        AssertLog("frames a 0.75", "frames b 0.75", "steps s 0.25", "one", "at once");
        frames.Remove("a");
        frames.Add("a");
        Frame(0.125);
        AssertLog("frames b 0.125", "steps s 0.25");
        Frame(0.125);
        AssertLog("frames b 0.125", "frames a 0.125", "steps s 0.25");

        // Changes during an update: additions run in it, and a removed system still finishes it.
        frames.Next = () =>
        {
            engine.Remove(steps);
            engine.Add(new PerFrameSystem("late", this, "new"));
            frames.Next = () => frames.Add("c");
        };
        Frame(0.5);
        AssertLog("frames b 0.5", "frames a 0.5", "frames c 0.5", "steps s 0.25", "late new 0.5");
        Assert.Throws<KeyNotFoundException>(() => engine.GetSystem("steps"));
        Assert.Throws<ArgumentException>(() => engine.Add(new PerFrameSystem("late", this)));

        // The clock can overshoot the limit by one frame, then waits for the server.
        Frame(0.5);
        AssertLog("frames b 0.5", "frames a 0.5", "frames c 0.5", "late new 0.5", "two");
        engine.Remove(engine.GetSystem("late"));
        Assert.Equal(1002.25, clock.Now);
        Frame(1);
        AssertLog("frames b 0", "frames a 0", "frames c 0");
        clock.Sync(900);
        Assert.Equal(1002.25, clock.Now);
        clock.Sync(1010);
        engine.SetPaused(true);
        Frame(1);
        AssertLog();
        Assert.Equal(1011, clock.Now);

        void Frame(double time)
        {
            var before = clock.Now;
            clock.Update(time);
            engine.Update(Math.Min(clock.Now - before, time));
            timers.Update();
        }
    }

    [Fact]
    public void StepsAreDroppedWhilePaused()
    {
        var steps = new FixedRateSystem("steps", rate: 4, this);
        steps.Add("s");
        steps.Update(0.75);
        steps.Pause(true);
        steps.Update(0);
        steps.Update(0);
        steps.Pause(false);
        steps.Update(0);
        steps.Update(0);
        AssertLog("steps s 0.25");
    }

    [Fact]
    public void ThrowingItemIsLoggedOnceAndOthersStillUpdate()
    {
        var reports = 0;
        Log.Written += Count;
        var system = new PerFrameSystem("frames", this, "a", "b");
        for (var i = 0; i < 3; i++)
        {
            system.Next = () => throw new InvalidOperationException("item failed");
            system.Update(1);
        }
        Log.Written -= Count;
        AssertLog("frames b 1", "frames b 1", "frames b 1");
        Assert.Equal(1, reports);

        void Count(LogLevel level, string text) => reports += text.Contains("item failed") ? 1 : 0;
    }

    [Fact]
    public void ThrowingTimerIsRemovedAndOthersStillFire()
    {
        var timers = new Timers(new TsNow(5, 0));
        timers.StartTimer(1, () => throw new InvalidOperationException());
        timers.StartTimer(1, () => log.Add("next"));
        Assert.Throws<InvalidOperationException>(timers.Update);
        timers.Update();
        AssertLog("next");
    }

    void AssertLog(params string[] lines)
    {
        Assert.Equal(lines, log);
        log.Clear();
    }

    sealed class PerFrameSystem : System<string>
    {
        readonly TickingTests test;

        public PerFrameSystem(string id, TickingTests test, params string[] items)
            : base(id)
        {
            this.test = test;
            foreach (var item in items)
                Add(item);
        }

        /// <summary>Run once, during the next item update.</summary>
        public Action? Next { get; set; }

        protected override void Update(string item, double deltaTime)
        {
            var next = Next;
            Next = null;
            next?.Invoke();
            test.log.Add($"{Id} {item} {deltaTime}");
        }
    }

    sealed class FixedRateSystem(string id, float rate, TickingTests test) : RateSystem<string>(id, rate)
    {
        protected override void Update(string item, double deltaTime) => test.log.Add($"{Id} {item} {deltaTime}");
    }
}
