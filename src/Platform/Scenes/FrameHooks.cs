namespace Emberhold.Platform.Scenes;

/// <summary>Called once, before any other frame hook reaches the object.</summary>
public interface IStart
{
    void Start();
}

/// <summary>Called at a fixed 60 Hz, before the physics step.</summary>
public interface IFixedStep
{
    void FixedStep(float seconds);
}

public interface IUpdate
{
    /// <summary>Lower values run first, ties in creation order. The game's managers use negative values.</summary>
    int UpdateOrder => 0;

    void Update();
}

/// <summary>Animation hook, called between Update and LateUpdate.</summary>
public interface IAnimated
{
    /// <summary>Lower values run first. Animators and clips use 0; post-processing such as IK uses more.</summary>
    int AnimationOrder => 0;

    void Animate();
}

/// <summary>Called after all updates, routines and animation, when positions are final.</summary>
public interface ILateUpdate
{
    void LateUpdate();
}

/// <summary>The ordered components of one frame phase. Components added during a pass run from the next one.</summary>
sealed class HookList<T>(World world, Action<T> call, Func<T, int>? order = null)
    where T : class
{
    readonly List<Entry> entries = [];
    readonly List<Entry> pending = [];

    readonly record struct Entry(Component Component, T Hook, int Order) : IComparable<Entry>
    {
        public int CompareTo(Entry other) =>
            Order != other.Order ? Order.CompareTo(other.Order) : Component.Created.CompareTo(other.Component.Created);
    }

    public void Add(Component component)
    {
        if (component is T hook)
            pending.Add(new Entry(component, hook, order?.Invoke(hook) ?? 0));
    }

    public void Run()
    {
        MergePending();
        var destroyed = 0;
        for (var i = 0; i < entries.Count; i++)
        {
            var (component, hook, _) = entries[i];
            if (component.IsDestroyed)
            {
                destroyed++;
                continue;
            }
            if (!component.ReceivesFrames)
                continue;
            component.Object.RunStarts();
            if (!component.ReceivesFrames || component.IsPaused)
                continue;
            try
            {
                call(hook);
            }
            catch (Exception exception)
            {
                world.Report(exception, component);
            }
        }
        if (destroyed > 0)
            entries.RemoveAll(static entry => entry.Component.IsDestroyed);
    }

    void MergePending()
    {
        if (pending.Count == 0)
            return;
        pending.Sort();
        var sorted = entries.Count == 0 || entries[^1].CompareTo(pending[0]) < 0;
        entries.AddRange(pending);
        pending.Clear();
        if (!sorted)
            entries.Sort();
    }
}

/// <summary>All frame hooks of a world.</summary>
sealed class FrameHooks(World world)
{
    readonly List<Component> awaitingStart = [];
    readonly HookList<IFixedStep> steps = new(world, static hook => hook.FixedStep(FrameTime.Step));
    readonly HookList<IUpdate> updates = new(world, static hook => hook.Update(), static hook => hook.UpdateOrder);
    readonly HookList<IAnimated> animations = new(
        world,
        static hook => hook.Animate(),
        static hook => hook.AnimationOrder
    );
    readonly HookList<ILateUpdate> lateUpdates = new(world, static hook => hook.LateUpdate());

    public void Add(Component component)
    {
        if (component.AwaitsStart)
            awaitingStart.Add(component);
        steps.Add(component);
        updates.Add(component);
        animations.Add(component);
        lateUpdates.Add(component);
    }

    public void Start()
    {
        var count = awaitingStart.Count;
        for (var i = 0; i < count; i++)
            if (awaitingStart[i].ReceivesFrames)
                awaitingStart[i].Object.RunStarts();
        awaitingStart.RemoveAll(static component => !component.AwaitsStart || component.IsDestroyed);
    }

    public void Step() => steps.Run();

    public void Update() => updates.Run();

    public void Animate() => animations.Run();

    public void LateUpdate() => lateUpdates.Run();
}
