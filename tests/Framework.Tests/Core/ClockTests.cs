/*
 * Checks the two clocks and the tick counter without real waiting. ManualTimeProvider lets a test
 * move wall clock and stopwatch separately, which shows that RealNow follows the first, while
 * SteadyNow starts from it and then advances by the second.
 */
using Emberhold.Framework.Core;
using Xunit;

namespace Emberhold.Framework.Tests.Core;

public class ClockTests
{
    [Fact]
    public void SteadyClockIgnoresWallClockChanges()
    {
        var time = new ManualTimeProvider
        {
            WallClock = DateTimeOffset.FromUnixTimeMilliseconds(5000).AddMicroseconds(500),
        };
        var real = new RealNow(time);
        var steady = new SteadyNow(time);
        Assert.Equal(5000.5, real.Get);
        Assert.Equal(5000.5, steady.Get);

        // The wall clock jumps back four seconds while 250 ms pass on the stopwatch: 5000.5 + 250
        // = 5250.5.
        time.WallClock = DateTimeOffset.FromUnixTimeMilliseconds(1000);
        time.Stopwatch += 250;
        Assert.Equal(1000, real.Get);
        Assert.Equal(5250.5, steady.Get);
    }

    [Fact]
    public void TickTracksElapsedAndTotalTime()
    {
        var tick = new Tick(100);
        tick.Update(16);
        tick.Update(17);
        Assert.Equal((17, 33, 133), (tick.ElapsedTime, tick.TotalTime, tick.Time));
    }

    sealed class ManualTimeProvider : TimeProvider
    {
        public DateTimeOffset WallClock { get; set; }
        public long Stopwatch { get; set; }

        public override DateTimeOffset GetUtcNow() => WallClock;

        /// <summary>
        /// A thousand ticks per second makes one stopwatch unit a millisecond.
        /// </summary>
        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => Stopwatch;
    }
}
