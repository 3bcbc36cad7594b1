using System.Collections.Concurrent;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// Synchronization context that runs continuations on the world's thread, whenever the frame calls <see cref="Drain"/>.
/// </summary>
sealed class MainThread(Action<Exception> report) : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> queue = new();
    readonly Thread thread = Thread.CurrentThread;

    public override void Post(SendOrPostCallback d, object? state) => queue.Enqueue((d, state));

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

    /// <summary>Cancels the source so that affected continuations are queued instead of running inline.</summary>
    public void Cancel(CancellationTokenSource source)
    {
        SetSynchronizationContext(null);
        try
        {
            source.Cancel();
        }
        catch (AggregateException exception)
        {
            report(exception);
        }
        finally
        {
            SetSynchronizationContext(this);
        }
    }

    /// <summary>Runs queued callbacks, including those they queue, until none is left.</summary>
    public void Drain()
    {
        while (queue.TryDequeue(out var next))
        {
            try
            {
                next.Call(next.State);
            }
            catch (Exception exception)
            {
                report(exception);
            }
        }
    }
}
