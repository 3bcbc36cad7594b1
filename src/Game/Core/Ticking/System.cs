namespace Emberhold.Game.Core.Ticking;

/// <summary>
/// A system that does the same to each of its items. Whoever adds an item takes it out again. Items may come and go in
/// the middle of a pass: new ones are still reached by it, removed ones no longer.
/// </summary>
public abstract class System<T>(string id) : ISystem
    where T : notnull
{
    readonly List<T> items = [];
    readonly List<T> removed = [];
    readonly HashSet<T> skipped = [];
    readonly HashSet<string> reported = [];
    bool paused;

    public string Id => id;

    public void Add(T item) => items.Add(item);

    public void Remove(T item)
    {
        removed.Add(item);
        skipped.Add(item);
    }

    public void Pause(bool pause) => paused = pause;

    public virtual void Update(double deltaTime)
    {
        if (paused)
            return;
        for (var i = 0; i < items.Count; i++)
            if (!skipped.Contains(items[i]))
                TryUpdate(items[i], deltaTime);
        foreach (var item in removed)
            items.Remove(item);
        removed.Clear();
        skipped.Clear();
    }

    protected abstract void Update(T item, double deltaTime);

    /// <summary>One bear with a broken mind must not stop all others, nor the systems after this one.</summary>
    void TryUpdate(T item, double deltaTime)
    {
        try
        {
            Update(item, deltaTime);
        }
        catch (Exception fault)
        {
            // Frame after frame the same fault: said once.
            if (reported.Add($"{fault.GetType()}{fault.StackTrace}"))
                AnalyticsService.TrackExceptionWithLog(fault, $"System \"{id}\" failed on {item}");
        }
    }
}

/// <summary>A system that takes steps of one length, <paramref name="rate"/> of them a second, at most one a frame.</summary>
public abstract class RateSystem<T>(string id, float rate) : System<T>(id)
    where T : notnull
{
    readonly float period = 1 / rate;
    double elapsed;

    public override void Update(double deltaTime)
    {
        if (elapsed >= period)
        {
            base.Update(period);
            elapsed -= period;
        }
        elapsed += deltaTime;
    }
}
