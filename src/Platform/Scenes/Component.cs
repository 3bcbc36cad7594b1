using System.Collections;
using Emberhold.Platform.Routines;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// A piece of behaviour on an object. It wakes once, when its object is first active, and is then switched on and off
/// with it. Frame hooks are asked for by interface: <see cref="IStart"/>, <see cref="IFixedStep"/>,
/// <see cref="IUpdate"/>, <see cref="ILateUpdate"/>.
/// </summary>
public abstract class Component : SceneThing
{
    static long created;

    bool enabled = true;
    bool isAwake;
    bool destroyRequested;
    bool isEnding;
    bool wasToldDestroyed;
    List<Routine>? routines;

    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    public World World => Object.World ?? throw new InvalidOperationException($"{Object.Name} is not in a world");

    /// <summary>Own switch, apart from whether the object is active.</summary>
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

    /// <summary>Switched on, and every object above it too.</summary>
    public bool IsOn { get; private set; }

    internal long Created { get; } = Interlocked.Increment(ref created);

    internal bool AwaitsStart { get; private set; }

    /// <summary>It, or something above it, waits to be destroyed.</summary>
    internal bool IsDying => destroyRequested || Object.IsDying;

    /// <summary>What frame hooks ask.</summary>
    internal bool ReceivesFrames => IsOn && !IsDying;

    protected virtual void OnWake() { }

    protected virtual void OnEnabled() { }

    protected virtual void OnDisabled() { }

    /// <summary>Its object and the rest of the tree can still be read here.</summary>
    protected virtual void OnDestroyed() { }

    public T? GetComponent<T>()
        where T : class => Object.GetComponent<T>();

    /// <summary>
    /// Runs the routine up to its first wait, then goes on frame by frame. It dies with the object, or when that is
    /// switched off.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        var routine = new Routine(this, steps);
        if (!Object.ActiveInHierarchy || wasToldDestroyed)
        {
            World.Current.Report($"{Object.Path} is switched off and starts no routine", this);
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

    /// <summary>Destroys it alone, at the end of the frame; until then it stays whole but gets no more frame hooks.</summary>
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
        isEnding = true;
        Sync();
        StopRoutines();
        TellDestroyed();
        MarkDestroyed();
        Object.Remove(this);
    }

    /// <summary>Comes to every component, also to one that never woke.</summary>
    internal virtual void MarkDestroyed() => IsDestroyed = true;

    internal void Forget(Routine routine) => routines?.Remove(routine);

    /// <summary>Brings wake, enabled and disabled in line with the flags as they are now; safe to call at any time.</summary>
    internal void Sync()
    {
        // It may be switched off before it is on any object.
        if (Object?.World is not { } world || IsDestroyed)
            return;
        if (!isAwake && Object.ActiveInHierarchy)
        {
            isAwake = true;
            AwaitsStart = this is IStart;
            if (AwaitsStart)
                Object.AwaitingStart++;
            world.Hooks.Add(this);
            world.Guard(this, static component => component.OnWake());
        }
        var on = enabled && !isEnding && Object.ActiveInHierarchy && !IsDestroyed;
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

    /// <summary>False when it knew, or never woke.</summary>
    internal bool TellDestroyed()
    {
        if (!isAwake || wasToldDestroyed)
            return false;
        wasToldDestroyed = true;
        World.Current.Guard(this, static component => component.OnDestroyed());
        return true;
    }
}
