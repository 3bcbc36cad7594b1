using Emberhold.Framework.Numbers;

namespace Emberhold.Game.Core.Ticking;

/// <summary>Schedules callbacks at whole seconds of game time. Dispose the returned handle to cancel.</summary>
public interface ITimers
{
    /// <summary>The game time in whole seconds.</summary>
    long Now { get; }

    /// <param name="ts">Absolute game time. A past time fires on the next update.</param>
    IDisposable StartTimer(long ts, Action callback);

    /// <summary>Passes <paramref name="state"/> to the callback, which avoids a closure.</summary>
    IDisposable StartTimer<TState>(long ts, TState state, Action<TState> callback);
}

public interface IUpdateTimers : ITimers
{
    void Update();
}

/// <summary>One-shot timers that fire in time order; ties fire in the order they were started.</summary>
public sealed class Timers(ITsNow now) : IUpdateTimers
{
    readonly SortedSet<Timer> timers = [];
    long started;

    public long Now => now.Now.ToLong();

    public IDisposable StartTimer(long ts, Action callback) => StartTimer(ts, callback, static call => call());

    public IDisposable StartTimer<TState>(long ts, TState state, Action<TState> callback)
    {
        var timer = new PayloadTimer<TState>(timers, ts, started++, state, callback);
        timers.Add(timer);
        return timer;
    }

    public void Update()
    {
        var due = Now;
        while (timers.Min is { } next && next.Time <= due)
        {
            timers.Remove(next);
            next.Call();
        }
    }

    abstract class Timer(SortedSet<Timer> timers, long time, long index) : IComparable<Timer>, IDisposable
    {
        public long Time => time;

        long Index => index;

        public abstract void Call();

        public int CompareTo(Timer? other) => (time, index).CompareTo((other!.Time, other.Index));

        public void Dispose() => timers.Remove(this);
    }

    sealed class PayloadTimer<TState>(
        SortedSet<Timer> timers,
        long time,
        long index,
        TState state,
        Action<TState> callback
    ) : Timer(timers, time, index)
    {
        public override void Call() => callback(state);
    }
}
