using Emberhold.Framework.Core;
using Xunit;

namespace Emberhold.Framework.Tests.Core;

public class ClockTests
{
    [Fact]
    public void Setting_the_calendar_back_leaves_the_steady_clock_alone()
    {
        var machine = new Machine { Calendar = DateTimeOffset.FromUnixTimeMilliseconds(5000).AddMicroseconds(500) };
        var real = new RealNow(machine);
        var steady = new SteadyNow(machine);
        Assert.Equal(5000.5, real.Get);
        Assert.Equal(5000.5, steady.Get);

        machine.Calendar = DateTimeOffset.FromUnixTimeMilliseconds(1000);
        machine.Stopwatch += 250;
        Assert.Equal(1000, real.Get);
        Assert.Equal(5250.5, steady.Get);
    }

    [Fact]
    public void A_tick_tells_the_last_step_and_the_sum()
    {
        var tick = new Tick(100);
        tick.Update(16);
        tick.Update(17);
        Assert.Equal((17, 33, 133), (tick.ElapsedTime, tick.TotalTime, tick.Time));
    }

    sealed class Machine : TimeProvider
    {
        public DateTimeOffset Calendar { get; set; }
        public long Stopwatch { get; set; }

        public override DateTimeOffset GetUtcNow() => Calendar;

        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => Stopwatch;
    }
}
