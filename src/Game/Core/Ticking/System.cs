namespace Emberhold.Game.Core.Ticking;

/// <summary>
/// A system that updates a list of items. The caller that adds an item must remove it. Items added during an update are
/// included in it; removed ones are skipped.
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

    /// <summary>Isolates exceptions, so that one failing item does not stop the other items or later systems.</summary>
    void TryUpdate(T item, double deltaTime)
    {
        try
        {
            Update(item, deltaTime);
        }
        catch (Exception exception)
        {
            // Log each distinct exception once, not every frame.
            if (reported.Add($"{exception.GetType()}{exception.StackTrace}"))
                AnalyticsService.TrackExceptionWithLog(exception, $"System \"{id}\" failed on {item}");
        }
    }
}

/// <summary>A fixed-timestep system: <paramref name="rate"/> steps per second, at most one per frame.</summary>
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
