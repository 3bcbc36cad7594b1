using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Core.Managers;

/// <summary>
/// A background job that completes on the main thread. <see cref="OnFinished"/> can safely read fields written by
/// <see cref="ThreadFunction"/>.
/// </summary>
public abstract class ThreadedJob
{
    Task? task;

    public bool IsDone => task is { IsCompleted: true };

    /// <summary>The exception message if the job failed. A failed job still finishes normally.</summary>
    public string? Error => task?.Exception?.InnerException?.Message;

    public void Start() => task = Task.Run(ThreadFunction);

    /// <summary>
    /// Polls the job and calls <see cref="OnFinished"/> when it is done. Stop polling after the first true.
    /// </summary>
    public bool Update()
    {
        if (!IsDone)
            return false;
        OnFinished();
        return true;
    }

    /// <summary>Yield this from a routine to wait for the job.</summary>
    public Wait WaitFor() => Wait.Until(Update);

    /// <summary>Runs on a worker thread.</summary>
    protected abstract void ThreadFunction();

    /// <summary>Runs on the main thread after the job is done.</summary>
    protected virtual void OnFinished() { }
}
