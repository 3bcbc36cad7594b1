using System.Collections;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Routines;

/// <summary>
/// Steps that go on over several frames, owned by a component. The handle of one that has ended is harmless. A fault
/// ends the routine and everything that waits for it; who wants to go on after it reads <see cref="Fault"/> while
/// waiting with <see cref="Wait.Until"/>.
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

    /// <summary>What ended it, if anything went wrong.</summary>
    public Exception? Fault { get; private set; }

    internal bool WaitsForEndOfFrame => waitingFor is Wait.ForEndOfFrame;

    /// <summary>Ends it where it stands. It may stop itself: the rest up to its next wait still runs.</summary>
    public void Stop()
    {
        if (HasEnded)
            return;
        HasEnded = true;
        Owner.Forget(this);
        if (!running)
            TidyUp();
    }

    /// <summary>Goes on if what it waits for has come.</summary>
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

    /// <summary>Runs the finally blocks around the place where it was stopped.</summary>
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
