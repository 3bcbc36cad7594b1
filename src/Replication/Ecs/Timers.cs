using Emberhold.Framework.Core;
using Emberhold.Replication.Containers;

namespace Emberhold.Replication.Ecs;

/// <summary>A one-shot timer.</summary>
public interface ITimer
{
    event Action<ITimer>? Elapsed;

    void Start();

    void Stop();
}

public abstract class Timers(INow clock)
{
    /// <summary>Raised after every pass with the time that it used.</summary>
    public event Action<long>? Updated;

    public long Now => (long)clock.Get;

    /// <summary>Creates a timer that is due at the given time, without starting it.</summary>
    public abstract ITimer BuildTimer(long ts);

    protected void CallUpdated(long now) => Updated?.Invoke(now);
}

/// <summary>Provides the time, but its timers never fire.</summary>
public sealed class EmptyTimers(INow clock) : Timers(clock)
{
    readonly EmptyTimer timer = new();

    public override ITimer BuildTimer(long ts) => timer;

    sealed class EmptyTimer : ITimer
    {
        public event Action<ITimer>? Elapsed
        {
            add { }
            remove { }
        }

        public void Start() { }

        public void Stop() { }
    }
}

/// <summary>Fires timers by due time. Among equals, the one started last fires first.</summary>
public sealed class UpdateTimers(INow clock) : Timers(clock)
{
    readonly AvlTree<UpdateTimer> started = new(
        Comparer<UpdateTimer>.Create((a, b) => (a.Time, b.StartNumber).CompareTo((b.Time, a.StartNumber)))
    );
    long startCount;

    public override ITimer BuildTimer(long ts) => new UpdateTimer(this, ts);

    public void Update()
    {
        var now = Now;
        while (started.GetMin(out var timer) && timer.Time <= now)
            timer.Fire();
        CallUpdated(now);
    }

    sealed class UpdateTimer(UpdateTimers owner, long time) : ITimer
    {
        public event Action<ITimer>? Elapsed;

        public long Time => time;

        public long StartNumber { get; private set; }

        public void Start()
        {
            if (owner.started.Contains(this))
                return;
            StartNumber = ++owner.startCount;
            owner.started.Add(this);
        }

        public void Stop() => owner.started.Delete(this);

        public void Fire()
        {
            try
            {
                Elapsed?.Invoke(this);
            }
            finally
            {
                // A throwing timer must not stay first in line and block the others.
                Stop();
            }
        }
    }
}
