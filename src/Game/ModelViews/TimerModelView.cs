using Emberhold.Game.Core.Ticking;

namespace Emberhold.Game.ModelViews;

/// <summary>A one-shot countdown, updated by the "timer" system.</summary>
public sealed class TimerModelView(double time) : IDisposable
{
    public event Action? OnComplete;

    /// <summary>Replaces any previous listener.</summary>
    public void AddListener(Action onComplete) => OnComplete = onComplete;

    /// <summary>Advances the timer; returns true once it has expired.</summary>
    public bool Update(double deltaTime)
    {
        time -= deltaTime;
        if (time > 0)
            return false;
        var complete = OnComplete;
        OnComplete = null;
        complete?.Invoke();
        return true;
    }

    public void Dispose() => OnComplete = null;
}

/// <summary>Updates timers and removes the expired ones.</summary>
public sealed class TimerSystem() : System<TimerModelView>("timer")
{
    protected override void Update(TimerModelView item, double deltaTime)
    {
        if (item.Update(deltaTime))
            Remove(item);
    }
}
