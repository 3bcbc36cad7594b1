namespace Emberhold.Game.Core.Managers;

/// <summary>Token for one pause request. Releasing it twice has no effect.</summary>
public readonly record struct PauseHandle(int Id);

public interface IGameplayPauseService
{
    bool IsPaused { get; }

    PauseHandle Acquire();

    void Release(PauseHandle handle);
}

/// <summary>Keeps gameplay paused while at least one handle is held.</summary>
/// <param name="switches">Called in order with the new pause state.</param>
public sealed class GameplayPauseService(params Action<bool>[] switches) : IGameplayPauseService
{
    readonly HashSet<int> held = [];
    int lastId;

    public bool IsPaused => held.Count > 0;

    public PauseHandle Acquire()
    {
        held.Add(++lastId);
        if (held.Count == 1)
            NotifySwitches();
        return new PauseHandle(lastId);
    }

    public void Release(PauseHandle handle)
    {
        if (held.Remove(handle.Id) && !IsPaused)
            NotifySwitches();
    }

    void NotifySwitches()
    {
        foreach (var pause in switches)
            pause(IsPaused);
    }
}
