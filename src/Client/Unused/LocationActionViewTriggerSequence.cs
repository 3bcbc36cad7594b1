namespace Emberhold.Client.Unused;

/// <param name="Time">Seconds from the start of the action view.</param>
public sealed record LocationActionViewTrigger(float Time, Action Action)
{
    public void Call() => Action();
}

/// <summary>Fires timed callbacks in order. Triggers with the same time keep the order they were added in.</summary>
public class LocationActionTriggerSequence
{
    readonly List<LocationActionViewTrigger> triggers = [];
    bool hasStarted;
    float elapsedTime;
    int next;

    protected virtual int MaxTriggersPerUpdate => int.MaxValue;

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
        for (
            var left = MaxTriggersPerUpdate;
            left > 0 && next < triggers.Count && elapsedTime >= triggers[next].Time;
            left--
        )
            triggers[next++].Call();
    }
}

/// <summary>Fires at most one trigger per update, so that a long frame does not bunch them up.</summary>
public sealed class LocationActionViewTriggerSequence : LocationActionTriggerSequence
{
    protected override int MaxTriggersPerUpdate => 1;
}
