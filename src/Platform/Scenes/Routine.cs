using System.Collections;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// A coroutine owned by a component. A finished handle is safe to use. An exception ends the routine and all routines
/// waiting on it; to survive one, wait with <see cref="Wait.Until"/> and inspect <see cref="Exception"/>.
/// </summary>
public sealed class Routine
{
    readonly IEnumerator steps;
    object? waitingFor;
    double due;
    long dueFrame;
    bool running;

    internal Routine(Component owner, IEnumerator steps)
    {
        Owner = owner;
        this.steps = steps;
    }

    public Component Owner { get; }

    public bool HasEnded { get; private set; }

    /// <summary>The exception that ended it, or null.</summary>
    public Exception? Exception { get; private set; }

    internal bool WaitsForEndOfFrame => waitingFor is Wait.ForEndOfFrame;

    /// <summary>Stops the routine. If it stops itself, it still runs to its next yield.</summary>
    public void Stop()
    {
        if (HasEnded)
            return;
        HasEnded = true;
        Owner.Forget(this);
        if (!running)
            DisposeIterator();
    }

    /// <summary>Skips a frame without using up the wait.</summary>
    internal void Postpone(FrameTime time) => due += waitingFor is Wait.ForRealSeconds ? time.RealDelta : time.Delta;

    /// <summary>Resumes the routine if its wait is over.</summary>
    internal void Continue(World world)
    {
        if (Owner.IsPendingDestroy || world.Time.Frame < dueFrame)
            return;
        switch (waitingFor)
        {
            case Wait.ForSeconds when world.Time.Now < due:
            case Wait.ForRealSeconds when world.Time.RealNow < due:
            case Routine { HasEnded: false }:
            case Task { IsCompleted: false }:
                return;
            case Routine { Exception: { } exception }:
                End(exception);
                return;
            case Task { IsFaulted: true } task:
                Fail(world, task.Exception.InnerException ?? task.Exception);
                return;
            case Wait.ForCondition condition:
                try
                {
                    if (!condition.Predicate())
                        return;
                }
                catch (Exception exception)
                {
                    Fail(world, exception);
                    return;
                }
                break;
        }
        Advance(world);
    }

    internal void Advance(World world)
    {
        running = true;
        try
        {
            var more = steps.MoveNext();
            running = false;
            if (HasEnded)
            {
                DisposeIterator();
                return;
            }
            if (!more)
            {
                End(null);
                return;
            }
            waitingFor = steps.Current;
            dueFrame = WaitsForEndOfFrame ? 0 : world.Time.Frame + 1;
            due = waitingFor switch
            {
                Wait.ForSeconds wait => world.Time.Now + wait.Length,
                Wait.ForRealSeconds wait => world.Time.RealNow + wait.Length,
                null or Wait or Routine or Task => 0,
                _ => throw new InvalidOperationException($"A routine cannot wait for a {waitingFor.GetType().Name}"),
            };
        }
        catch (Exception exception)
        {
            running = false;
            Fail(world, exception);
        }
    }

    /// <summary>Disposes the iterator, which runs pending finally blocks.</summary>
    void DisposeIterator()
    {
        try
        {
            (steps as IDisposable)?.Dispose();
        }
        catch (Exception exception)
        {
            World.Current.Report(exception, Owner);
        }
    }

    void Fail(World world, Exception exception)
    {
        End(exception);
        world.Report(exception, Owner);
    }

    void End(Exception? exception)
    {
        Exception = exception;
        Stop();
    }
}
