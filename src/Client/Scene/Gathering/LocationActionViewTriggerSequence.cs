namespace Emberhold.Client.Scene.Gathering;

/// <param name="Time">Seconds from the start of the action view.</param>
public sealed record LocationActionViewTrigger(float Time, Action Action)
{
    public void Call() => Action();
}

/// <summary>Fires timed callbacks in order, at most one per update. Triggers with the same time keep the order they were added in.</summary>
public sealed class LocationActionViewTriggerSequence
{
    readonly List<LocationActionViewTrigger> triggers = [];
    bool hasStarted;
    float elapsedTime;
    int next;

    public void Add(float time, Action action)
    {
        if (hasStarted)
            throw new InvalidOperationException("You cannot add new elements after Update() call");
        triggers.Insert(
            triggers.FindLastIndex(trigger => trigger.Time <= time) + 1,
            new LocationActionViewTrigger(time, action)
        );
    }

    public void Update(float deltaTime)
    {
        hasStarted = true;
        elapsedTime += deltaTime;
        if (next < triggers.Count && elapsedTime >= triggers[next].Time)
            triggers[next++].Call();
    }
}
