using System.Collections;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Routines;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tweens;

/// <summary>
/// Leads something from a start to an end, in the time and along the curve that its template sets. It goes on while its
/// object is switched off; only its delays need an object that is on.
/// </summary>
public abstract class TweenAnimation : Component
{
    readonly Action step;
    List<Action<TweenAnimation>> finishCallbacks = [];
    List<Action<TweenAnimation>>? spare;
    bool animates;
    bool attached;
    bool loops;
    bool returns;

    protected TweenAnimation() => step = Step;

    /// <summary>From <see cref="Play"/> until the finish, delays included.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>The way from start to end, over the share of the time that has passed.</summary>
    public Curve Curve { get; set; } = Curve.EaseInOut;

    public bool AutoPlay { get; set; }

    /// <summary>In seconds, like all times here.</summary>
    public float Delay { get; set; }

    /// <summary>Between the last pass and the finish.</summary>
    public float EndDelay { get; set; }

    /// <summary>Of one pass. Without one the end is there at once.</summary>
    public float Duration { get; set; }

    public bool Loop { get; set; }

    /// <summary>After each pass forwards comes one back.</summary>
    public bool PinPong { get; set; }

    /// <summary>Positions and rotations count from the parent, not in the world.</summary>
    public bool InLocal { get; set; }

    protected bool HasPlayed { get; private set; }

    /// <summary>The time that has passed in the current pass.</summary>
    protected float Counter { get; set; }

    /// <summary>How far along it is: 0 at the start, 1 at the end.</summary>
    protected float Passed => Curve.Evaluate(Counter / Duration);

    /// <summary>From the start. The target stays as it is until the first step; with a pass at hand, that goes on beside it.</summary>
    public virtual void Play(bool immediately) => Begin(immediately);

    /// <summary>Stays where it is; nobody hears of a finish.</summary>
    public void Stop()
    {
        Detach();
        animates = false;
        IsPlaying = false;
        StopRoutines();
        finishCallbacks.Clear();
    }

    public void StopAndReset()
    {
        Stop();
        Reset();
    }

    /// <summary>Called once, at the next finish, in the order of adding.</summary>
    public void AddOnFinish(Action<TweenAnimation> callback)
    {
        if (!IsDestroyed)
            finishCallbacks.Add(callback);
    }

    /// <summary>Finishes now; clips may call it.</summary>
    public void EndPlay()
    {
        IsPlaying = false;
        Finish();
    }

    /// <summary>Puts the target at the end.</summary>
    protected abstract void OnProcessImmediately();

    /// <summary>Puts the target where it is by now.</summary>
    protected abstract void OnProcessUpdate();

    /// <summary>Start and end change their roles.</summary>
    protected abstract void PinPongReset();

    /// <summary>Back to the start.</summary>
    protected abstract void Reset();

    protected void Begin(bool immediately)
    {
        HasPlayed = true;
        if (Duration <= 0 || immediately)
        {
            OnProcessImmediately();
            Finish();
            return;
        }
        IsPlaying = true;
        loops = Loop;
        returns = PinPong;
        Counter = 0;
        After(Delay, Attach);
    }

    protected override void OnWake()
    {
        if (AutoPlay)
            Play(false);
    }

    protected override void OnDestroyed() => StopAndReset();

    void Attach()
    {
        animates = true;
        if (attached)
            return;
        attached = true;
        TweeAnimationManager.OnAfterUpdate += step;
    }

    void Detach()
    {
        if (!attached)
            return;
        attached = false;
        TweeAnimationManager.OnAfterUpdate -= step;
    }

    void Step()
    {
        // Stopped by another one in this very frame.
        if (!animates)
            return;
        if (Counter < Duration)
        {
            Counter += World.Time.Delta;
            OnProcessUpdate();
        }
        else if (returns)
        {
            returns = false;
            PinPongReset();
            Counter = 0;
        }
        else if (loops)
        {
            returns = PinPong;
            Reset();
            Counter = 0;
        }
        else
        {
            animates = false;
            Detach();
            After(EndDelay, EndPlay);
        }
    }

    /// <summary>An object that is switched off cannot wait: there it happens at once, or nobody would ever hear of the finish.</summary>
    void After(float seconds, Action then)
    {
        if (seconds > 0 && Object.ActiveInHierarchy)
            StartRoutine(Waiting(seconds, then));
        else
            then();
    }

    static IEnumerator Waiting(float seconds, Action then)
    {
        yield return Wait.Seconds(seconds);
        then();
    }

    void Finish()
    {
        if (finishCallbacks.Count == 0)
            return;
        // Those that are added meanwhile, even by a finish within this one, belong to another list.
        var called = finishCallbacks;
        finishCallbacks = spare ?? [];
        spare = null;
        try
        {
            foreach (var callback in called)
                callback(this);
        }
        finally
        {
            called.Clear();
            spare = called;
        }
    }
}

/// <summary>A tween between two values of a kind.</summary>
public abstract class TweenAnimation<T> : TweenAnimation
    where T : struct
{
    T start;
    T end;

    public T From { get; set; }

    public T To { get; set; }

    public override void Play(bool immediately)
    {
        TakeWay();
        Begin(immediately);
    }

    /// <summary>From the end to the start.</summary>
    public void PlayInvert(bool immediately = false)
    {
        TakeWay();
        PinPongReset();
        Begin(immediately);
    }

    protected abstract void Show(T value);

    protected abstract T Between(T from, T to, float share);

    protected virtual T Limited(T end) => end;

    /// <summary>Goes from now on as its template is set.</summary>
    protected virtual void TakeWay() => (start, end) = (Limited(From), Limited(To));

    protected override void OnProcessImmediately() => Show(end);

    protected override void OnProcessUpdate() => Show(Between(start, end, Passed));

    protected override void PinPongReset() => (start, end) = (end, start);

    protected override void Reset()
    {
        TakeWay();
        Show(start);
    }
}
