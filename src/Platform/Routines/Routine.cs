using System.Collections;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Routines;

/// <summary>
/// A coroutine owned by a component. A finished handle is safe to use. An exception ends the routine and all routines
/// waiting on it; to survive one, wait with <see cref="Wait.Until"/> and inspect <see cref="Fault"/>.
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
    public Exception? Fault { get; private set; }

    internal bool WaitsForEndOfFrame => waitingFor is Wait.ForEndOfFrame;

    /// <summary>Stops the routine. If it stops itself, it still runs to its next yield.</summary>
    public void Stop()
    {
        if (HasEnded)
            return;
        HasEnded = true;
        Owner.Forget(this);
        if (!running)
            TidyUp();
    }

    /// <summary>Resumes the routine if its wait is over.</summary>
    internal void Continue(World world)
    {
        if (Owner.IsDying || world.Time.Frame < dueFrame)
            return;
        switch (waitingFor)
        {
            case Wait.ForSeconds when world.Time.Now < due:
            case Wait.ForRealSeconds when world.Time.RealNow < due:
            case Routine { HasEnded: false }:
            case Task { IsCompleted: false }:
                return;
            case Routine { Fault: { } fault }:
                End(fault);
                return;
            case Task { IsFaulted: true } task:
                Fail(world, task.Exception.InnerException ?? task.Exception);
                return;
            case Wait.ForCondition condition:
                try
                {
                    if (!condition.Holds())
                        return;
                }
                catch (Exception fault)
                {
                    Fail(world, fault);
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
                TidyUp();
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
        catch (Exception fault)
        {
            running = false;
            Fail(world, fault);
        }
    }

    /// <summary>Disposes the iterator, which runs pending finally blocks.</summary>
    void TidyUp()
    {
        try
        {
            (steps as IDisposable)?.Dispose();
        }
        catch (Exception fault)
        {
            World.Current.Report(fault, Owner);
        }
    }

    void Fail(World world, Exception fault)
    {
        End(fault);
        world.Report(fault, Owner);
    }

    void End(Exception? fault)
    {
        Fault = fault;
        Stop();
    }
}
