namespace Emberhold.Platform.Scenes;

/// <summary>Awaitable points in the frame. A cancelled wait completes as cancelled at that same point.</summary>
public static class Frame
{
    /// <summary>Resumes in the next frame, after its updates.</summary>
    public static Task Next(CancellationToken token = default) => World.Current.Waits.Next.Add(0, token);

    /// <summary>Resumes after this frame has been rendered.</summary>
    public static Task End(CancellationToken token = default) => World.Current.Waits.End.Add(0, token);

    /// <summary>Waits in game time, which is clamped during long frames.</summary>
    public static Task Seconds(double seconds, CancellationToken token = default)
    {
        var world = World.Current;
        return world.Waits.Next.Add(world.Time.Now + seconds, token);
    }

    /// <summary>Fire and forget: reports the task's exception and ignores cancellation.</summary>
    public static async void Forget(this Task task)
    {
        var world = World.Current;
        try
        {
            await task;
        }
        catch (OperationCanceledException) { }
        catch (Exception exception)
        {
            world.Report(exception, null);
        }
    }
}

/// <summary>Tasks waiting for each point of the frame.</summary>
sealed class FrameWaits(FrameTime time)
{
    public Point Next { get; } = new(time, notInSameFrame: true);

    public Point End { get; } = new(time);

    internal sealed class Point(FrameTime time, bool notInSameFrame = false)
    {
        readonly List<Wait> waits = [];

        readonly record struct Wait(TaskCompletionSource Source, double Due, long From, CancellationToken Token);

        public Task Add(double due, CancellationToken token)
        {
            if (token.IsCancellationRequested)
                return Task.FromCanceled(token);
            var source = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            waits.Add(new Wait(source, due, notInSameFrame ? time.Frame + 1 : time.Frame, token));
            return source.Task;
        }

        /// <summary>
        /// Continuations run later, when the main thread is drained, so the list cannot change during the loop.
        /// </summary>
        public void Complete()
        {
            if (waits.Count == 0)
                return;
            var kept = 0;
            for (var i = 0; i < waits.Count; i++)
            {
                var wait = waits[i];
                if (wait.Token.IsCancellationRequested)
                    wait.Source.TrySetCanceled(wait.Token);
                else if (wait.From <= time.Frame && wait.Due <= time.Now)
                    wait.Source.TrySetResult();
                else
                    waits[kept++] = wait;
            }
            waits.RemoveRange(kept, waits.Count - kept);
        }
    }
}
