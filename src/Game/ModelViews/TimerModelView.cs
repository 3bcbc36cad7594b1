using Emberhold.Game.Core.Ticking;

namespace Emberhold.Game.ModelViews;

/// <summary>Does something once its seconds have run down. The system "timer" counts them.</summary>
public sealed class TimerModelView(double time) : IDisposable
{
    public event Action? OnComplete;

    /// <summary>Takes the place of whoever listened before.</summary>
    public void AddListener(Action onComplete) => OnComplete = onComplete;

    /// <summary>Whether the time is over.</summary>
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

/// <summary>Counts the timers down and lets go of those that are over.</summary>
public sealed class TimerSystem() : System<TimerModelView>("timer")
{
    protected override void Update(TimerModelView item, double deltaTime)
    {
        if (item.Update(deltaTime))
            Remove(item);
    }
}
