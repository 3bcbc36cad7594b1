using System.Collections.Concurrent;

namespace Emberhold.Platform.Frames;

/// <summary>
/// Where awaited code goes on: the world's own thread, at the places in the frame where <see cref="Drain"/> is called.
/// </summary>
sealed class MainThread(Action<Exception> report) : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> waiting = new();
    readonly Thread thread = Thread.CurrentThread;

    public override void Post(SendOrPostCallback d, object? state) => waiting.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (Thread.CurrentThread == thread)
        {
            d(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Post(
            _ =>
            {
                try
                {
                    d(state);
                }
                finally
                {
                    done.Set();
                }
            },
            null
        );
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Awaited code that this ends goes on when the frame gets there, never inside this call.</summary>
    public void Cancel(CancellationTokenSource source)
    {
        SetSynchronizationContext(null);
        try
        {
            source.Cancel();
        }
        catch (AggregateException faults)
        {
            report(faults);
        }
        finally
        {
            SetSynchronizationContext(this);
        }
    }

    /// <summary>Runs what is due, and what that makes due, until nothing is left.</summary>
    public void Drain()
    {
        while (waiting.TryDequeue(out var next))
        {
            try
            {
                next.Call(next.State);
            }
            catch (Exception fault)
            {
                report(fault);
            }
        }
    }
}
