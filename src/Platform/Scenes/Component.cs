using System.Collections;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// Behaviour attached to a scene object. It awakes once, when the object first becomes active, and is then enabled and
/// disabled with it. Opt in to frame hooks by implementing <see cref="IStart"/>, <see cref="IFixedStep"/>,
/// <see cref="IUpdate"/> or <see cref="ILateUpdate"/>.
/// </summary>
public abstract class Component : Destroyable
{
    static long created;

    bool enabled = true;
    bool isAwake;
    bool destroyRequested;
    bool isDestroying;
    bool destroyNotified;
    List<Routine>? routines;

    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    public World World => Object.World ?? throw new InvalidOperationException($"{Object.Name} is not in a world");

    /// <summary>The component's own flag, independent of the object's active state.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            Sync();
        }
    }

    /// <summary>True if enabled and active in the hierarchy.</summary>
    public bool IsOn { get; private set; }

    internal long Created { get; } = Interlocked.Increment(ref created);

    internal bool AwaitsStart { get; private set; }

    /// <summary>True if it or an ancestor is pending destruction.</summary>
    internal bool IsPendingDestroy => destroyRequested || Object.IsPendingDestroy;

    internal bool IsPaused => Object.IsPausableInHierarchy && World.Time.IsPaused;

    internal bool ReceivesFrames => IsOn && !IsPendingDestroy;

    protected virtual void OnAwake() { }

    protected virtual void OnEnabled() { }

    protected virtual void OnDisabled() { }

    /// <summary>The object and its hierarchy are still accessible here.</summary>
    protected virtual void OnDestroyed() { }

    public T? GetComponent<T>()
        where T : class => Object.GetComponent<T>();

    /// <summary>
    /// Starts a coroutine and runs it to its first yield. It stops when the object is deactivated or destroyed.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        var routine = new Routine(this, steps);
        if (!Object.ActiveInHierarchy || destroyNotified)
        {
            World.Current.Report($"{Object.Path} is inactive and cannot start a routine", this);
            routine.Stop();
            return routine;
        }
        (routines ??= []).Add(routine);
        World.Routines.Start(routine);
        return routine;
    }

    public void StopRoutines()
    {
        while (routines is { Count: > 0 })
            routines[^1].Stop();
    }

    /// <summary>
    /// Destroys this component at the end of the frame; until then it stays valid but gets no frame hooks.
    /// </summary>
    public void Destroy()
    {
        if (IsDestroyed || destroyRequested)
            return;
        if (Object.World is not { } world)
        {
            DestroyNow();
            return;
        }
        destroyRequested = true;
        world.DestroyLater(this);
    }

    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        isDestroying = true;
        Sync();
        StopRoutines();
        NotifyDestroyed();
        MarkDestroyed();
        Object.Remove(this);
    }

    /// <summary>Called for every component, even one that never awoke.</summary>
    internal virtual void MarkDestroyed() => IsDestroyed = true;

    internal void Forget(Routine routine) => routines?.Remove(routine);

    /// <summary>Calls whichever awake, enabled or disabled hooks the current flags require. Idempotent.</summary>
    internal void Sync()
    {
        // Enabled may be set before the component is attached.
        if (Object?.World is not { } world || IsDestroyed)
            return;
        if (!isAwake && Object.ActiveInHierarchy)
        {
            isAwake = true;
            AwaitsStart = this is IStart;
            if (AwaitsStart)
                Object.AwaitingStart++;
            world.Hooks.Add(this);
            world.Guard(this, static component => component.OnAwake());
        }
        var on = enabled && !isDestroying && Object.ActiveInHierarchy && !IsDestroyed;
        if (on == IsOn)
            return;
        IsOn = on;
        if (on)
            world.Guard(this, static component => component.OnEnabled());
        else
            world.Guard(this, static component => component.OnDisabled());
    }

    internal void StartIfDue()
    {
        if (!AwaitsStart || !ReceivesFrames)
            return;
        AwaitsStart = false;
        Object.AwaitingStart--;
        World.Guard(this, static component => ((IStart)component).Start());
    }

    /// <summary>
    /// Calls the destroyed hook; returns false if it was already called or the component never awoke.
    /// </summary>
    internal bool NotifyDestroyed()
    {
        if (!isAwake || destroyNotified)
            return false;
        destroyNotified = true;
        World.Current.Guard(this, static component => component.OnDestroyed());
        return true;
    }
}
