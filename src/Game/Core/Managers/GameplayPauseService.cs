namespace Emberhold.Game.Core.Managers;

/// <summary>Means something to the service that gave it, and only once.</summary>
public readonly record struct PauseHandle(int Id);

public interface IGameplayPauseService
{
    bool IsPaused { get; }

    PauseHandle Acquire();

    void Release(PauseHandle handle);
}

/// <summary>The play stands still while anybody holds a pause.</summary>
/// <param name="switches">Told whether to pause: the tick engine, then the input of battles.</param>
public sealed class GameplayPauseService(params Action<bool>[] switches) : IGameplayPauseService
{
    readonly HashSet<int> held = [];
    int lastId;

    public bool IsPaused => held.Count > 0;

    public PauseHandle Acquire()
    {
        held.Add(++lastId);
        if (held.Count == 1)
            Switch();
        return new PauseHandle(lastId);
    }

    public void Release(PauseHandle handle)
    {
        if (held.Remove(handle.Id) && !IsPaused)
            Switch();
    }

    void Switch()
    {
        foreach (var pause in switches)
            pause(IsPaused);
    }
}
