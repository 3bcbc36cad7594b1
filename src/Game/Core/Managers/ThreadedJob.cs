using Emberhold.Platform.Routines;

namespace Emberhold.Game.Core.Managers;

/// <summary>
/// Work for another thread whose result the main thread takes up. What <see cref="ThreadFunction"/> leaves in fields,
/// <see cref="OnFinished"/> may read.
/// </summary>
public abstract class ThreadedJob
{
    Task? work;

    public bool IsDone => work is { IsCompleted: true };

    /// <summary>Why the work failed; a failed job is finished like any other.</summary>
    public string? Error => work?.Exception?.InnerException?.Message;

    public void Start() => work = Task.Run(ThreadFunction);

    /// <summary>Finishes the job once it is done; whoever calls it stops at the first true.</summary>
    public bool Update()
    {
        if (!IsDone)
            return false;
        OnFinished();
        return true;
    }

    /// <summary>What a routine yields to go on when the job is finished.</summary>
    public Wait WaitFor() => Wait.Until(Update);

    /// <summary>The work, on another thread.</summary>
    protected abstract void ThreadFunction();

    /// <summary>What remains to be done on the main thread.</summary>
    protected virtual void OnFinished() { }
}
