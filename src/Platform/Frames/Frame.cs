using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Frames;

/// <summary>Waits for awaited code. A cancelled wait ends in a cancelled task, at the same point of the frame.</summary>
public static class Frame
{
    /// <summary>Goes on in the next frame, after its updates.</summary>
    public static Task Next(CancellationToken token = default) => World.Current.Waits.Next.Add(0, token);

    /// <summary>Goes on in this frame after its late updates, before anything is drawn; begun later, in the next frame.</summary>
    public static Task AfterLateUpdate(CancellationToken token = default) => World.Current.Waits.Late.Add(0, token);

    /// <summary>Goes on after the picture of this frame was drawn.</summary>
    public static Task End(CancellationToken token = default) => World.Current.Waits.End.Add(0, token);

    /// <summary>Game time: stands still when frames are clamped.</summary>
    public static Task Seconds(double seconds, CancellationToken token = default)
    {
        var world = World.Current;
        return world.Waits.Next.Add(world.Time.Now + seconds, token);
    }

    /// <summary>Lets a task run by itself; its fault is reported, a cancelled one ends quietly.</summary>
    public static async void Forget(this Task task)
    {
        var world = World.Current;
        try
        {
            await task;
        }
        catch (OperationCanceledException) { }
        catch (Exception fault)
        {
            world.Report(fault, null);
        }
    }
}

/// <summary>Tasks that wait for one point of the frame.</summary>
sealed class FrameWaits(FrameTime time)
{
    public Point Next { get; } = new(time, notInSameFrame: true);

    public Point Late { get; } = new(time);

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

        /// <summary>Continuations run when the main thread is drained, never in here: nothing joins meanwhile.</summary>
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
