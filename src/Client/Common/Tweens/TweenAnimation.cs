using System.Collections;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Tweens;

/// <summary>
/// Base class of tweens: interpolates from a start to an end value along a curve. Keeps playing while its object is
/// inactive; only its delays need an active object.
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

    /// <summary>Easing curve over normalised time.</summary>
    public Curve Curve { get; set; } = Curve.EaseInOut;

    public bool AutoPlay { get; set; }

    /// <summary>In seconds, like all durations here.</summary>
    public float Delay { get; set; }

    /// <summary>Delay between the last pass and the finish.</summary>
    public float EndDelay { get; set; }

    /// <summary>Duration of one pass; 0 jumps to the end.</summary>
    public float Duration { get; set; }

    public bool Loop { get; set; }

    /// <summary>Plays a backward pass after each forward pass.</summary>
    public bool PinPong { get; set; }

    /// <summary>Uses local instead of world positions and rotations.</summary>
    public bool InLocal { get; set; }

    protected bool HasPlayed { get; private set; }

    /// <summary>Seconds elapsed in the current pass.</summary>
    protected float Counter { get; set; }

    /// <summary>Eased progress: 0 at the start, 1 at the end.</summary>
    protected float EasedProgress => Curve.Evaluate(Counter / Duration);

    /// <summary>
    /// Plays from the start; the target changes on the first step. An immediate play does not stop a running pass.
    /// </summary>
    public virtual void Play(bool immediately) => Begin(immediately);

    /// <summary>Stops in place and drops the finish callbacks.</summary>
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

    /// <summary>Adds a one-shot callback for the next finish; callbacks run in order.</summary>
    public void AddOnFinish(Action<TweenAnimation> callback)
    {
        if (!IsDestroyed)
            finishCallbacks.Add(callback);
    }

    /// <summary>Finishes now; can be called from an animation event.</summary>
    public void EndPlay()
    {
        IsPlaying = false;
        Finish();
    }

    /// <summary>Applies the end value.</summary>
    protected abstract void OnProcessImmediately();

    /// <summary>Applies the current value.</summary>
    protected abstract void OnProcessUpdate();

    /// <summary>Swaps start and end.</summary>
    protected abstract void PinPongReset();

    /// <summary>Applies the start value.</summary>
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

    protected override void OnAwake()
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
        // Stopped by another tween earlier in this frame.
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

    /// <summary>
    /// Routines do not run on an inactive object, so the delay is skipped there rather than losing the finish.
    /// </summary>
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
        // Swap lists so that callbacks added meanwhile, even by a nested finish, wait for the next one.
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

/// <summary>A tween between two values of a given type.</summary>
public abstract class TweenAnimation<T> : TweenAnimation
    where T : struct
{
    T start;
    T end;

    public T From { get; set; }

    public T To { get; set; }

    public override void Play(bool immediately)
    {
        CaptureEndpoints();
        Begin(immediately);
    }

    /// <summary>Plays from the end to the start.</summary>
    public void PlayInvert(bool immediately = false)
    {
        CaptureEndpoints();
        PinPongReset();
        Begin(immediately);
    }

    protected abstract void Show(T value);

    protected abstract T Interpolate(T from, T to, float t);

    protected virtual T ClampEndpoint(T end) => end;

    /// <summary>Captures the configured endpoints for the next pass.</summary>
    protected virtual void CaptureEndpoints() => (start, end) = (ClampEndpoint(From), ClampEndpoint(To));

    protected override void OnProcessImmediately() => Show(end);

    protected override void OnProcessUpdate() => Show(Interpolate(start, end, EasedProgress));

    protected override void PinPongReset() => (start, end) = (end, start);

    protected override void Reset()
    {
        CaptureEndpoints();
        Show(start);
    }
}
